#include "services/login/pipeline/state_process.h"

#include "foundation/clock.h"
#include "framework/debug_logger.h"

namespace Tavro::GameModel::LoginSystem {

using Framework::DebugLogger;

void StateBase::OnEnter(Report onStateFinish) {
    _onStateFinish = std::move(onStateFinish);
    StopWaiting();
    Begin();
}

void StateBase::OnUpdate(float seconds) {
    if (!_waited) return;
    if (*_waited < TimeoutSeconds) {
        *_waited += seconds;
        return;
    }
    DebugLogger::LogError("[{0}.OnTimeout] Timeout.", Name());
    Fail(MessageTitle::Login, LoginMessages::Instance().GetTimeOutMessage());
}

Foundation::Handler<void()> StateBase::GetStateFinishEvent(bool isStateSuccess) const {
    return [report = _onStateFinish, isStateSuccess] { report.Notify(isStateSuccess); };
}

void StateBase::Finish(bool isStateSuccess) {
    StopWaiting();
    _onStateFinish.Notify(isStateSuccess);
}

void StateBase::Fail(MessageTitle title, const std::string& content) {
    StopWaiting();
    auto& messages = LoginMessages::Instance();
    messages.IfCanShowMessages(messages.GetMessageTitle(title), content, GetStateFinishEvent(false));
}

/// Shared by the runner and its routine, either of which may end first.
struct StateProcess::Run {
    bool IsCancelled = false;
    std::shared_ptr<IState> Current;

    void Leave() {
        if (const auto state = std::exchange(Current, nullptr)) state->OnExit();
    }
};

Engine::Routine StateProcess::StartStatesProcess(Finished onFinish, std::vector<std::shared_ptr<IState>> states) {
    Cancel();
    _run = std::make_shared<Run>();
    return Steps(_run, std::move(onFinish), std::move(states));
}

void StateProcess::Cancel() {
    if (!_run) return;
    _run->IsCancelled = true;
    std::exchange(_run, nullptr)->Leave();
}

Engine::Routine StateProcess::Steps(std::shared_ptr<Run> run, Finished onFinish,
                                    std::vector<std::shared_ptr<IState>> states) {
    if (!onFinish) co_return DebugLogger::LogError("[StateProcess.CheckOnFinishIsNull] onFinish is null.");
    if (states.empty()) co_return DebugLogger::LogError("[StateProcess.StartStatesProcess] No any state exist.");

    for (const auto& state : states) {
        if (run->IsCancelled) co_return;
        // Each entry has its own, so a message that is confirmed late can't fail the state that runs by then.
        const auto result = std::make_shared<std::optional<bool>>();
        run->Current = state;
        state->OnEnter([result](bool isSuccess) {
            if (!*result) *result = isSuccess;
        });
        while (!*result && !run->IsCancelled) {
            state->OnUpdate(Foundation::Clock::Current().DeltaTime());
            co_await Engine::NextFrame();
        }
        if (run->IsCancelled) co_return;
        run->Leave();
        if (**result && state != states.back()) continue;
        onFinish.Notify(**result, state.get());
        break;
    }
    LoginMessages::Instance().IfCanShowUIWaiting(false);
}

}  // namespace Tavro::GameModel::LoginSystem
