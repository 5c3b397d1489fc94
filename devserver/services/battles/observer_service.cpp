#include "devserver/services/battles/observer_service.h"

#include "devserver/battles/arena.h"
#include "devserver/battles/battle.h"
#include "records/match_records.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

namespace {
Params ObserverAnswer(HVObserverAck ack) { return PayloadOf(HVObserverPayloadResp{ack}); }
bool HasSeatLeft(const Battle& battle) { return battle.Observers().size() < Battle::MostObservers; }
}  // namespace

ObserverService::ObserverService(World& world, Arena& arena)
    : GameService(world, SubsystemCategory::HVObserverSystem, Acks::Of<HVObserverAck>(ObserverAnswer)), _arena(arena) {
    using namespace ObserverCode;
    On(ReqRegister, RespRegister, &ObserverService::Register);
    On(ReqUnregister, RespUnregister, &ObserverService::Unregister);
    On(ReqJoin, RespJoin, &ObserverService::Join).RefusalEvent = EventJoin;
}

Answer ObserverService::Register(const Request& request) {
    const auto targetId = request.Read<HVObserverPayload::PlayerId, int64_t>();
    if (_arena.IsEngaged(request.PlayerId)) return HVObserverAck::Busy;
    if (_targets.contains(request.PlayerId)) return HVObserverAck::AlreadyRegistered;
    if (targetId == request.PlayerId || !_world.Players.Summary(targetId)) return HVObserverAck::NoTarPlayer;
    if (Battle* battle = _arena.FoughtBy(targetId); battle && !battle->HasEnded()) {
        if (!HasSeatLeft(*battle)) return HVObserverAck::TooManyObserver;
        _arena.AddObserver(*battle, request.PlayerId);
        return {};
    }
    const auto waiting =
        std::ranges::count_if(_targets, [targetId](const auto& entry) { return entry.second == targetId; });
    if (static_cast<size_t>(waiting) >= Battle::MostObservers) return HVObserverAck::TooManyObserver;
    _targets[request.PlayerId] = targetId;
    return {};
}

Answer ObserverService::Unregister(const Request& request) {
    return _targets.erase(request.PlayerId) > 0 ? HVObserverAck::Success : HVObserverAck::NotRegistered;
}

Answer ObserverService::Join(const Request& request) {
    int64_t targetId = 0, uid = 0;
    std::string serverName;
    Request::Require(HVObserverPayload::ReqJoin::Parse(request.Parameters, targetId, uid, serverName));
    if (_arena.IsEngaged(request.PlayerId)) return HVObserverAck::Busy;
    if (!_world.Players.Summary(targetId)) return HVObserverAck::NoTarPlayer;
    Battle* battle = _arena.FoughtBy(targetId);
    if (!battle || battle->HasEnded()) return HVObserverAck::NoBattlefieldOnPlayer;
    if (battle->Uid() != uid) return HVObserverAck::BattlefieldUidCheckFailed;
    if (!HasSeatLeft(*battle)) return HVObserverAck::TooManyObserver;
    request.Then(ObserverCode::EventJoin, ObserverAnswer(HVObserverAck::Success));
    _arena.AddObserver(*battle, request.PlayerId);
    return {};
}

void ObserverService::OnBattleStarted(Battle& battle) {
    _world.RestoreOnFailure(_targets);
    for (const auto& [observer, target] : std::map(_targets)) {
        const bool isFree = !_arena.IsEngaged(observer) && !_arena.WatchedBy(observer);
        if (!isFree || !HasSeatLeft(battle) || (target != Anybody && !battle.HasFighter(target))) continue;
        if (target != Anybody) _targets.erase(observer);
        _arena.AddObserver(battle, observer);
    }
}

}  // namespace Tavro::DevServer
