/*
 * Makes sure that the ground object can take drops and clicks, then shifts it along z to suit the
 * player's camp. OnStart does both once; SwitchGroundPosition can be called again and gives the
 * same result, since it sets z outright.
 */
#include "battle/views/field/drop_area.h"

#include "battle/session/battle_agent.h"
#include "battle/session/hand/card_game_manager.h"
#include "battle/views/field/field_config.h"
#include "engine/physics/collider.h"

namespace Tavro::Gameplay::Halvane {

void DragAndDropController::Describe(Engine::Type<DragAndDropController>& type) {
    type.Fields(TAVRO_MEMBERS(DragAndDropController, _playGround));
}

void DragAndDropController::OnStart() {
    if (!_playGround) return;
    SceneDropable = _playGround->Get<DropableItem>();
    if (!SceneDropable) SceneDropable = _playGround->AddComponent<DropableItem>();
    SceneClickable = _playGround->Get<ClickableObj>();
    if (!SceneClickable) SceneClickable = _playGround->AddComponent<ClickableObj>();
    SwitchGroundPosition();
}

void DragAndDropController::SwitchGroundPosition() {
    const auto* box = _playGround ? _playGround->Get<Engine::BoxCollider>() : nullptr;
    const HVCamp camp = HVBattleAgent::Instance().PlayerCamp();
    if (!box || (camp != HVCamp::Player1 && camp != HVCamp::Player2)) return;
    // Counts on a box centred on its object and a field centred on 0. A box 40 deep on a field 30
    // long gives 5: for Player1 it then spans -15 to 25, flush with the end at -15.
    const float overhang = (box->Size().z - BattleFieldBuilderConfig::Instance().BattleAreaSize.y) / 2;
    Engine::Vec3 position = _playGround->Position();
    position.z = camp == HVCamp::Player1 ? overhang : -overhang;
    _playGround->SetPosition(position);
}

}  // namespace Tavro::Gameplay::Halvane
