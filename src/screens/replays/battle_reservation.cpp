/*
 * Brings the servers' one reservation into line with the player's wish, one request at a time.
 * SetTarget records the wish and Follow sends the next request. An answer or a timeout reaches
 * End, which updates the state and calls Follow again until wish and reservation agree.
 */
#include "screens/replays/battle_reservation.h"

#include <utility>

#include "framework/delay_do_helper.h"
#include "net/session/service_agent.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

BattleReservation::BattleReservation() {
    HVObserverAgent& observers = HVObserverAgent::Instance();
    observers.OnRespRegisterAck.Add(this, [this](HVObserverAck ack) {
        if (_request && _request->IsToKeep) End(ack, ack == HVObserverAck::Success);
    });
    observers.OnRespUnregisterAck.Add(this, [this](HVObserverAck ack) {
        if (_request && !_request->IsToKeep) End(ack, /*isKept=*/false);  // a refusal says that there was none
    });
    Core::IGameServerConnection::OnForgetPlayer().Add(this, [this] {
        _wanted = _kept = 0;
        _request.reset();
    });
}

BattleReservation& BattleReservation::Current() { return Engine::Game::Current().System<BattleReservation>(); }

void BattleReservation::SetTarget(int64_t playerId) {
    _wanted = playerId;
    Follow();
}

// With _kept at 7 and a new wish for 9, it sends an unregister; once End has zeroed _kept, the
// next pass registers 9.
void BattleReservation::Follow() {
    HVObserverAgent::Instance().GivenUpId = _wanted == _kept ? 0 : _kept;
    if (!_request && _wanted != _kept) {
        _request.emplace().IsToKeep = _kept == 0;
        if (_kept) {
            HVObserverAgent::Instance().SendReqUnregister();
        } else {
            HVObserverAgent::Instance().SendReqRegister(_kept = _wanted);
        }
        // Silence may hide a reservation, so _kept stays; a register that went unanswered is then
        // undone by an unregister.
        const auto onSilence = [this] { End(HVObserverAck::UnknownError, /*isKept=*/true); };
        Framework::DelayDoHelper::DelayDoAction({&*_request, onSilence},
                                                Core::ServiceSystem::ServiceAgent::LongestPause);
    }
    OnTarget();
}

void BattleReservation::End(HVObserverAck ack, bool isKept) {
    const bool isWanted = _request->IsToKeep && _wanted == _kept;
    _request.reset();
    if (isWanted && ack != HVObserverAck::Success) _wanted = 0;
    if (!isKept) _kept = 0;
    // Runs before OnAnswer, so that listeners find the next step already taken.
    Follow();
    if (isWanted) OnAnswer(ack);
}

}  // namespace Tavro::Gameplay::Halvane
