/*
 * Lets the player watch battles of others and decides whether a battle that arrives is still
 * wanted. The page that asks passes through three steps: SendReqJoin keeps it in _asking,
 * OnEventJoin copies it to _joined when the server agrees, and TakeBattle uses it up when the
 * battle comes. The buttons of ObserverRegister work apart from this, with text commands and a
 * flag of their own.
 */
#include "battle/session/observer_agent.h"

#include <algorithm>

#include "flow/scenes/multi_scene_manager.h"
#include "records/subsystem_category.h"
#include "services/console/command_router.h"
#include "services/console/console_line.h"
#include "services/of_player.h"

namespace Tavro::Gameplay::Halvane {

HVObserverAgent::HVObserverAgent() : GameAgent(SubsystemCategory::HVObserverSystem) {
    using namespace ObserverCode;
    Handle({Record(RespRegister, "OnRespRegister", &HVObserverAgent::OnRespRegister),
            Record(RespUnregister, "OnRespUnregister", &HVObserverAgent::OnRespUnregister),
            Record(RespJoin, "OnRespJoin", &HVObserverAgent::OnRespJoin),
            Record(EventJoin, "OnEventJoin", &HVObserverAgent::OnEventJoin).Answering(ReqJoin)});
}

void HVObserverAgent::SendReqRegister(int64_t playerId) {
    Request(ObserverCode::ReqRegister, HVObserverPayload::PlayerId::Create(playerId),
            "[HVObserverAgent.SendReqRegister] playerId = {0}", playerId);
}

void HVObserverAgent::SendReqUnregister() {
    Request(ObserverCode::ReqUnregister, "[HVObserverAgent.SendReqUnregister]");
}

void HVObserverAgent::SendReqJoin(int64_t playerId, int64_t battlefieldUid, const std::string& tarServerName,
                                  const Foundation::Tracked* page) {
    // An empty optional means that no page asked, while a Ref whose Get gives null means that one
    // asked and has gone. TakeBattle needs that difference. A new request replaces the page of the
    // one before.
    _asking = page ? Page(page) : std::nullopt;
    Request(ObserverCode::ReqJoin, HVObserverPayload::ReqJoin::Create(playerId, battlefieldUid, tarServerName),
            "[HVObserverAgent.SendReqJoin] playerId = {0}, battlefieldUid = {1}, tarServerName = {2}", playerId,
            battlefieldUid, tarServerName);
}

void HVObserverAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words)
        .On("ReqRegister", this, &HVObserverAgent::SendReqRegister)
        .On("ReqUnregister", this, &HVObserverAgent::SendReqUnregister)
        .On("ReqJoin", [this](int64_t playerId, int64_t battlefieldUid, const std::string& tarServerName) {
            // A pointer to the method would not carry its default argument, so the lambda makes
            // the call without a page.
            SendReqJoin(playerId, battlefieldUid, tarServerName);
        });
}

// What one player asked for or gave up must not decide over the battles of the next.
void HVObserverAgent::ForgetPlayer() {
    GivenUpId = 0;
    _asking.reset();
    _joined.reset();
}

bool HVObserverAgent::TakeBattle(const HVInitInfoData& battle) {
    // Ends the wait that OnEventJoin prolonged, whatever the verdict below.
    StopAwaiting(ObserverCode::ReqJoin);
    // Taken out at once, so that a page judges one battle and not the ones after it.
    const Page page = std::exchange(_joined, std::nullopt);
    const auto isFoughtBy = [&battle](int64_t playerId) {
        return std::ranges::count(battle.Fighters, playerId, &HVPlayerInfoData::PlayerId) > 0;
    };
    // The player's own fight is taken whatever page or given-up player is noted.
    if (isFoughtBy(OwnPlayerId())) return true;
    // With a page, its being there decides alone. Without one, GivenUpId does: if it is 7, a
    // battle of 7 against 9 is refused and one of 8 against 9 is taken; 0 refuses none.
    return page ? page->Get() != nullptr : GivenUpId == 0 || !isFoughtBy(GivenUpId);
}

void HVObserverAgent::OnRespRegister(const HVObserverPayloadResp& answer) {
    OnRespRegisterAck(answer.AckCode);
    Log().Debug("[HVObserverAgent.OnRespRegister] {0}", answer.AckCode);
}

void HVObserverAgent::OnRespUnregister(const HVObserverPayloadResp& answer) {
    OnRespUnregisterAck(answer.AckCode);
    Log().Debug("[HVObserverAgent.OnRespUnregister] {0}", answer.AckCode);
}

void HVObserverAgent::OnRespJoin(const HVObserverPayloadResp& answer) {
    Log().Debug("[HVObserverAgent.OnRespJoin] {0}", answer.AckCode);
    // A success is not the end of the request, as OnEventJoin still has to follow; only a refusal
    // stops the wait here.
    if (answer.AckCode != HVObserverAck::Success) StopAwaiting(ObserverCode::ReqJoin);
}

void HVObserverAgent::OnEventJoin(const HVObserverPayloadResp& answer) {
    Log().Debug("[HVObserverAgent.OnEventJoin] {0}", answer.AckCode);
    const bool isLetIn = answer.AckCode == HVObserverAck::Success;
    // A refusal also clears the page of an earlier join, which would otherwise judge the next
    // battle. This is settled before the listeners of OnEventJoinAck are called.
    _joined = isLetIn ? _asking : std::nullopt;
    if (isLetIn) KeepAwaiting(ObserverCode::ReqJoin);  // now the battle is to come
    OnEventJoinAck(answer.AckCode);
}

// The local struct gives OfPlayer a type that nothing else can name. The result is a reference
// because registering and unregistering write through it.
bool& ObserverRegister::IsObserverInQueue() {
    struct Queue {
        bool HasPlayer = false;
    };
    return Core::OfPlayer<Queue>().HasPlayer;
}

void ObserverRegister::RegisterObserver() {
    HVSimpleCmdAgent::Send("PreRegisterObserver");
    IsObserverInQueue() = true;
}

void ObserverRegister::UnregisterObserver() {
    HVSimpleCmdAgent::Send("UnregisterObserver");
    IsObserverInQueue() = false;
}

void ObserverRegister::OnStart() { StartRoutine(Restore()); }

// Waits frame by frame until the scenes have loaded, then raises exactly one of the two events, or
// neither if InitStart is off.
Engine::Routine ObserverRegister::Restore() {
    while (Framework::MultiSceneManager::Instance()->Progress() < 1)
        co_await Engine::NextFrame();
    if (!InitStart) co_return;
    if (IsObserverInQueue()) {
        _eventEnable(true);
    } else {
        _eventDisable(false);
    }
}

void ObserverRegister::Describe(Engine::Type<ObserverRegister>& type) {
    type.Fields(TAVRO_MEMBERS(ObserverRegister, InitStart, _eventEnable, _eventDisable));
    type.Operation("RegisterObserver", &ObserverRegister::RegisterObserver);
    type.Operation("UnregisterObserver", &ObserverRegister::UnregisterObserver);
}

}  // namespace Tavro::Gameplay::Halvane
