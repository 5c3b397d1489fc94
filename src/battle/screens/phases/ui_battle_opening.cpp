/*
 * Writes both fighters' names and icons when PreBattleOpening arrives, a different message from
 * the OnBattleOpening that sets the panel's animator going.
 */
#include "battle/screens/phases/ui_battle_opening.h"

#include "battle/screens/phases/panel_animators.h"
#include "battle/screens/sides.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"

namespace Tavro::Gameplay::Halvane {

void UIBattleOpening::Describe(Engine::Type<UIBattleOpening>& type) {
    using Self = UIBattleOpening;
    type.Fields(TAVRO_MEMBERS(Self, _animatorController, _playerName, _playerIcon, _enemyName, _enemyIcon));
}

void UIBattleOpening::OnCreate() {
    MessageSystem::MessageCmd::PreBattleOpening.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { RefreshInfo(); });
}

void UIBattleOpening::RefreshInfo() {
    // Nobody has lost yet, so isDefeated keeps its default and both sides get the regular icon.
    ShowFighter(/*isOwnSide=*/true, _playerName, _playerIcon);
    ShowFighter(/*isOwnSide=*/false, _enemyName, _enemyIcon);
}

}  // namespace Tavro::Gameplay::Halvane
