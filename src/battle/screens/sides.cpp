/*
 * Maps the battle's camps to the own and the other side that screens draw. Fighter and profession
 * lookups go through CampOfSide, whereas CurrentShares orders its pair by the camp that the field
 * is seen from and IsOwnDeploy asks the mode's adapter. Lookups that find nothing give null, an
 * empty optional or zeros, which callers have to expect.
 */
#include "battle/screens/sides.h"

#include "battle/session/battle_agent.h"
#include "battle/session/modes/battle_adapter.h"
#include "battle/views/viewpoint.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "simulation/catalogue/catalogue.h"
#include "ui/game_system_config.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

HVCamp CampOfSide(bool isOwnSide) {
    return isOwnSide ? HVBattleAgent::Instance().PlayerCamp() : HVBattleAgent::Instance().EnemyCamp();
}

TerritoryShares CurrentShares() {
    const GridShares cells = BaseAdapter::Instance().GetGridPercent();
    if (cells.Total <= 0) return {};
    // With 120 of 400 cells this is 30. Each side is measured against all cells and not against
    // the other side, so the two need not add up to 100.
    const auto share = [&](int32_t held) { return static_cast<float>(held) * 100 / static_cast<float>(cells.Total); };
    // Only the view from Player2 swaps the pair; any other view takes Player1 as the own side.
    if (SeenFromCamp() == HVCamp::Player2) return {share(cells.GridP2), share(cells.GridP1)};
    return {share(cells.GridP1), share(cells.GridP2)};
}

const ProfessionElement* ProfessionOfSide(bool isOwnSide) {
    const auto* status = HVBattleAgent::Instance().TryGetPlayerBattleStatusByCamp(CampOfSide(isOwnSide));
    return status ? GameSystemConfig::Instance().GetProfessionElement(static_cast<HVProfession>(status->Profession))
                  : nullptr;
}

void ShowFighter(bool isOwnSide, const Engine::Ref<Engine::Text>& name, const Engine::Ref<Engine::CanvasImage>& icon,
                 bool isDefeated) {
    if (const auto* player = HVBattleAgent::Instance().TryGetPlayerInfoDataByCamp(CampOfSide(isOwnSide)))
        UISafeSet::SetText(name, player->PlayerName);
    // Looked up apart from the player, so a missing profession costs the picture but not the name.
    const auto* profession = ProfessionOfSide(isOwnSide);
    if (!profession || profession->CharacterIcon.empty()) return;
    // A defeated fighter's picture is named after HalfImage: "Knight" there would give
    // "Knight_Defeated".
    Core::UI::SetPicture(icon, isDefeated ? profession->HalfImage + "_Defeated" : profession->CharacterIcon,
                         SpriteSystem::SpriteType::Character);
}

bool IsOwnDeploy(const HVDeployInfoData& deploy) {
    return BaseAdapter::Instance().CheckOwnSide(static_cast<HVCamp>(deploy.OwnCamp));
}

const HVCardData* CardOfDeploy(const HVDeployInfoData& deploy) {
    if (!deploy.Card) return nullptr;
    return HVUnitDataMgr::GetCardData(deploy.Card->CardId, deploy.Card->CardLevel, /*isStrictMode=*/true);
}

CardGameManager* PlayersHand() {
    // The hand belongs to BattleAdapter alone, so under any other adapter the cast yields null.
    const auto* adapter = dynamic_cast<const BattleAdapter*>(&BaseAdapter::Instance());
    return adapter ? adapter->CardGameManager() : nullptr;
}

std::optional<Engine::Vec3> ScreenPointOfField(const Engine::Vec3& world) {
    const auto* camera = Engine::RenderSystem::Current().MainCamera();
    if (!camera) return std::nullopt;
    // Going through two dimensions drops the depth of the projected point, so the result lies at a
    // depth of 0.
    return Engine::Vec3(Engine::Vec2(camera->WorldToScreen(world)), 0);
}

}  // namespace Tavro::Gameplay::Halvane
