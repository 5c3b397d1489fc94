#pragma once

#include <string>

#include "engine/core/component.h"

namespace Tavro::Engine {
class Toggle;
}

namespace Tavro::Gameplay::Halvane {

/// Switches its object when a parameter of the game flow is set: by default, off in augmented reality.
class UIBattleFullScreen : public Engine::Component {
public:
    std::string CheckName = "IsAR";
    bool CheckValue = false;

    static void Describe(Engine::Type<UIBattleFullScreen>& type);

private:
    void OnCreate() override;
};

/// Makes the toggle of its object choose the arena of the next battle.
class UISelectBattleArtSceneHelper : public Engine::Component {
public:
    int32_t BattleArtSceneID = 0;

    void OnValueChangedHandler(bool isOn);
    /// Lets go of the toggle.
    void Destroy();

    static void Describe(Engine::Type<UISelectBattleArtSceneHelper>& type);

private:
    void OnCreate() override;

    Engine::Ref<Engine::Toggle> _toggle;
};

}  // namespace Tavro::Gameplay::Halvane
