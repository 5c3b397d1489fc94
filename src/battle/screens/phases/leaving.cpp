#include "battle/screens/phases/leaving.h"

#include "battle/session/battle_agent.h"
#include "engine/canvas/text.h"
#include "flow/machine/game_flow.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIBattleLeave::Describe(Engine::Type<UIBattleLeave>& type) {
    using Self = UIBattleLeave;
    type.Fields(TAVRO_MEMBERS(Self, _leaveText, _delayTime, _isActiveAutoLeave, _autoLeaveTime));
    type.Operation("BattleLeave", &Self::BattleLeave);
}

void UIBattleLeave::OnCreate() {
    MessageSystem::MessageCmd::PostBattleEnding.AddListener(this,
                                                            [this](const MessageSystem::ReadyCollector& collector) {
                                                                collector(this);
                                                                StartRoutine(WaitBattleLeave());
                                                            });
}

Engine::Routine UIBattleLeave::WaitBattleLeave() {
    while (_delayTime >= 0) {
        _delayTime -= Foundation::Clock::Current().DeltaTime();
        if (_delayTime >= 0) co_await Engine::NextFrame();
    }
    // Also when it was a tap that ended the wait.
    if (_leaveText) _leaveText->Object().SetActive(true);
    if (!_isActiveAutoLeave) co_return;
    co_await Engine::Seconds(_autoLeaveTime);
    BattleLeave();
}

void UIBattleLeave::BattleLeave() {
    if (IsAnimFinishing()) {
        _isReady = true;
    } else {
        _delayTime -= 1;
    }
}

// --- Quitting ---

void UIBattleQuitButton::Describe(Engine::Type<UIBattleQuitButton>& type) {
    type.Operation("BattleQuit", &UIBattleQuitButton::BattleQuit);
}

void UIBattleQuitButton::OnCreate() {
    HVBattleAgent::Instance().OnQuitObserverEvent.Add(this, [this] {
        // It may be about a battle that was given up before it came, and ends no replay.
        if (HVBattleAgent::Instance().Mode == GameplayMode::Observer) BattleQuitAction();
    });
}

void UIBattleQuitButton::BattleQuit() {
    auto& agent = HVBattleAgent::Instance();
    if (agent.Mode == GameplayMode::Replay) BattleQuitAction();
    if (agent.Mode == GameplayMode::Observer) agent.SendReqQuitObserver();
}

void UIBattleQuitButton::BattleQuitAction() {
    auto& agent = HVBattleAgent::Instance();
    if (agent.Mode == GameplayMode::Replay) agent.OnReplayCommand({"SetBattleEnd"});
    if (agent.Mode == GameplayMode::Observer) agent.OnObserverCommand({"SetBattleEnd"});
    if (auto* flow = GameFlow::Controller()) flow->SetBool(GameFlow::EnterGameplay, false);
}

}  // namespace Tavro::Gameplay::Halvane
