/*
 * Asks the servers to start or cancel a search for a match, and takes the game flow into the
 * battle. The three requests go through Ask, which keeps one waiting callback per kind, and the
 * matching answer hands its ack to that callback. Start and cancellation of a battle come unasked
 * and go out as events. BattleStart is separate from these: it starts a routine that waits for the
 * scenes and then sets the flow's parameters.
 */
#include "services/agents/match_agent.h"

#include "flow/machine/game_flow.h"
#include "flow/scenes/multi_scene_manager.h"
#include "framework/extension_tools.h"
#include "framework/singleton.h"
#include "records/subsystem_category.h"
#include "services/console/console_line.h"

namespace Tavro::Gameplay::Halvane {

HVMatchAgent::HVMatchAgent() : GameAgent(SubsystemCategory::HVMatchSystem) {
    using namespace MatchCode;
    Handle({
        Answer<HVMatchPayloadResp>(RespMatchFree, "OnRespMatchFree", &HVMatchAgent::OnRespMatchFree),
        Answer<HVMatchPayloadResp>(RespMatchRank, "OnRespMatchRank", &HVMatchAgent::OnRespMatchRank),
        Answer<HVMatchPayloadResp>(RespCancelMatch, "OnRespCancelMatch", &HVMatchAgent::OnRespCancelMatch),
        Signal(EventBattleStart, &HVMatchAgent::OnEventBattleStart),
        Signal(EventBattleCanceled, &HVMatchAgent::OnEventBattleCanceled),
    });
}

void HVMatchAgent::SendReqMatchFree(Callback callback) {
    Ask(MatchCode::ReqMatchFree, "MatchFree", _callbackReqMatchFree, std::move(callback));
}

void HVMatchAgent::SendReqMatchRank(Callback callback) {
    Ask(MatchCode::ReqMatchRank, "MatchRank", _callbackReqMatchRank, std::move(callback));
}

void HVMatchAgent::SendReqCancelMatch(Callback callback) {
    Ask(MatchCode::ReqCancelMatch, "CancelMatch", _callbackReqCancelMatch, std::move(callback));
}

// The pending parameter is the member that belongs to this kind, so the kinds don't block one
// another. A refused callback is dropped without being called. A request made without a callback
// leaves the member empty and so doesn't bar the next one.
void HVMatchAgent::Ask(CommandCode code, std::string_view kind, Callback& pending, Callback callback) {
    Log().Debug("[HVMatchAgent.SendReq{0}]", kind);
    // A screen that closed before its answer came, as in a relogin, must not bar the next one.
    if (pending && !pending.IsGone())
        return Log().Error("[HVMatchAgent.SendReq{0}] still waiting _callbackReq{0}", kind);
    // Stored before the send, so that it is in place whenever the answer comes.
    pending = std::move(callback);
    Send(code);
}

void HVMatchAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words)
        .On("ReqMatchFree", [this] { SendReqMatchFree(); })
        .On("ReqMatchRank", [this] { SendReqMatchRank(); })
        .On("ReqCancelMatch", [this] { SendReqCancelMatch(); });
}

// Ask refuses a request while its member holds a live callback, so the member itself is passed on
// here and not a copy.
void HVMatchAgent::OnRespMatchFree(HVMatchAck ack) { Core::Extensions::DoOnce(_callbackReqMatchFree, ack); }
void HVMatchAgent::OnRespMatchRank(HVMatchAck ack) { Core::Extensions::DoOnce(_callbackReqMatchRank, ack); }
void HVMatchAgent::OnRespCancelMatch(HVMatchAck ack) { Core::Extensions::DoOnce(_callbackReqCancelMatch, ack); }

void HVMatchAgent::OnEventBattleStart() {
    Log().Debug("[HVMatchAgent.OnEventBattleStart]");
    OnEventBattleStartCallback();
}

void HVMatchAgent::OnEventBattleCanceled() {
    Log().Debug("[HVMatchAgent.OnEventBattleCanceled]");
    // The event brings no ack of its own, so listeners are given TimeoutCanceled as the reason.
    OnEventBattleCanceledCallback(HVMatchAck::TimeoutCanceled);
}

void HVMatchAgent::BattleStart(GameplayMode mode, Foundation::Handler<void()> onSceneLoaded) {
    Framework::SingletonHost::StartRoutine(WaitSceneStateAndBattleStart(mode, std::move(onSceneLoaded)));
}

// The parameters are taken by value because the routine goes on over several frames, long after
// its caller has returned. It is static and uses nothing of the agent.
Engine::Routine HVMatchAgent::WaitSceneStateAndBattleStart(GameplayMode mode,
                                                           Foundation::Handler<void()> onSceneLoaded) {
    while (Framework::MultiSceneManager::Instance()->Progress() < 1)
        co_await Engine::NextFrame();
    if (onSceneLoaded.IsGone()) co_return;  // the battle has ended before it could be entered
    // The callback comes before the flow is looked at, so a change it makes there, such as
    // entering the tutorial, still counts below.
    onSceneLoaded.Notify();

    const auto flow = GameFlow::Controller();
    if (!flow || flow->GetBool(GameFlow::EnterTutorial)) co_return;
    // The mode is set before EnterGameplay, so the flow already knows the type when the flag goes
    // up. Replay, for instance, is passed as 3.
    flow->SetInteger(GameFlow::GameplayType, static_cast<int32_t>(mode));
    flow->SetBool(GameFlow::EnterGameplay, true);
    // From a broadcast room the flow needs the broadcast flag on top of the gameplay one, again
    // with its type set first.
    if (flow->GetBool(GameFlow::EnterBroadcastRoom)) {
        flow->SetInteger(GameFlow::BroadcastType, 0);
        flow->SetBool(GameFlow::EnterBroadcast, true);
    }
}

}  // namespace Tavro::Gameplay::Halvane
