/*
 * Declares the component that subscribes on creation and fills the opening panel with both sides.
 */
#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

class UIBattleOpeningAnimator;

/// Presents the two fighters.
class UIBattleOpening : public Engine::Component {
public:
    // Reads the fighters anew on each call; what isn't known keeps its present look.
    void RefreshInfo();

    static void Describe(Engine::Type<UIBattleOpening>& type);

private:
    void OnCreate() override;

    Engine::Ref<UIBattleOpeningAnimator> _animatorController;
    Engine::Ref<Engine::Text> _playerName, _enemyName;
    Engine::Ref<Engine::CanvasImage> _playerIcon, _enemyIcon;
};

}  // namespace Tavro::Gameplay::Halvane
