#pragma once

#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

/// Tells the screens, once a tick, how many seconds the battle has left.
class BattleTimeHelper : public Engine::Component {
public:
    float RemainTime() const { return _remainTime; }
    static void Describe(Engine::Type<BattleTimeHelper>&) {}

private:
    void OnUpdate() override;

    float _remainTime = 0;
    int32_t _tickCache = 0;
};

/// Slows or stops the game's time when a scene asks for it by message.
class BattleTimeScaleHelper : public Engine::Component {
public:
    float TimeScale = 1;  ///< for the scene's author; nothing reads it

    static void Describe(Engine::Type<BattleTimeScaleHelper>& type);

private:
    void OnCreate() override;
    void SetTimeScaleAction(float scale);
};

}  // namespace Tavro::Gameplay::Halvane
