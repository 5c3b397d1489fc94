#include "battle/screens/hud/switches.h"

#include "battle/views/preload/art_scene_choice.h"
#include "engine/canvas/toggle.h"
#include "flow/machine/game_flow.h"

namespace Tavro::Gameplay::Halvane {

void UIBattleFullScreen::Describe(Engine::Type<UIBattleFullScreen>& type) {
    type.Fields(TAVRO_MEMBERS(UIBattleFullScreen, CheckName, CheckValue));
}

void UIBattleFullScreen::OnCreate() {
    const auto* flow = GameFlow::Controller();
    if (flow && flow->GetBool(CheckName)) Object().SetActive(CheckValue);
}

void UISelectBattleArtSceneHelper::Describe(Engine::Type<UISelectBattleArtSceneHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UISelectBattleArtSceneHelper, BattleArtSceneID));
    type.Operation("Destroy", &UISelectBattleArtSceneHelper::Destroy);
}

void UISelectBattleArtSceneHelper::OnCreate() {
    _toggle = Object().Get<Engine::Toggle>();
    if (_toggle) _toggle->OnValueChanged.Add(this, &UISelectBattleArtSceneHelper::OnValueChangedHandler);
}

void UISelectBattleArtSceneHelper::OnValueChangedHandler(bool isOn) {
    if (isOn) BattleArtSceneUtility::AssignNextArtSceneBySceneID(BattleArtSceneID, /*isForce=*/true);
}

void UISelectBattleArtSceneHelper::Destroy() {
    if (_toggle) _toggle->OnValueChanged.Remove(this, &UISelectBattleArtSceneHelper::OnValueChangedHandler);
    _toggle = nullptr;
}

}  // namespace Tavro::Gameplay::Halvane
