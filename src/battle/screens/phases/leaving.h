#pragma once

#include "framework/message_cmd.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// Holds the battle's last phase until the player taps, or has let enough time pass.
class UIBattleLeave : public Engine::Component, public MessageSystem::ICheckReady {
public:
    bool IsReady() const override { return _isReady; }
    bool IsAnimFinishing() const { return _delayTime < 0; }
    /// A tap that comes too early shortens the wait by a second.
    void BattleLeave();

    static void Describe(Engine::Type<UIBattleLeave>& type);

private:
    void OnCreate() override;
    Engine::Routine WaitBattleLeave();

    Engine::Ref<Engine::Text> _leaveText;
    float _delayTime = 0;  // counts down
    bool _isActiveAutoLeave = false;
    float _autoLeaveTime = 30;
    bool _isReady = false;
};

/// Leaves a replay or an observed battle before its end.
class UIBattleQuitButton : public Engine::Component {
public:
    /// An observer leaves once the server has answered.
    void BattleQuit();
    void BattleQuitAction();

    static void Describe(Engine::Type<UIBattleQuitButton>& type);

private:
    void OnCreate() override;
};

}  // namespace Tavro::Gameplay::Halvane
