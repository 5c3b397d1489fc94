#include "devserver/services/battles/battle_service.h"

#include "devserver/battles/arena.h"
#include "devserver/battles/battle.h"
#include "records/battle_payloads.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

namespace {

/// The client waits for an answer with the serial of its request.
Params RefuseDeploy(int32_t ack, const Params& request) {
    int32_t card = 0, x = 0, y = 0, target = 0, serial = 0;
    int64_t uid = 0;
    HVBattlePayload::ReqDeploy::Parse(request, card, x, y, target, uid, serial);
    return HVBattlePayload::RespDeploy::Create(static_cast<HVBattleAck>(ack), uid, serial, card);
}

}  // namespace

BattleService::BattleService(World& world, Arena& arena)
    : GameService(world, SubsystemCategory::HVBattleSystem, Acks::Plain<HVBattleAck>()), _arena(arena) {
    using namespace BattleCode;
    On(ReqDeploy, RespDeploy, &BattleService::Deploy).Acks.Write = RefuseDeploy;
    On(ReqReinit, RespReinit, &BattleService::Rejoin);
    On(ReqCheckBattling, RespCheckBattling, &BattleService::CheckBattling);
    On(ReqEmoji, RespEmoji, &BattleService::Emoji);
    On(ReqTickComplement, RespTickComplement, &BattleService::TickComplement);
    On(ReqQuitObserver, RespQuitObserver, &BattleService::QuitObserving);
    On(ReqClientLoadDone, Command::None, &BattleService::OnLoaded);
}

Answer BattleService::Deploy(const Request& request) {
    Battle* battle = _arena.FoughtBy(request.PlayerId);
    if (!battle) return _arena.WatchedBy(request.PlayerId) ? HVBattleAck::NoPermission : HVBattleAck::NoBattleField;
    if (battle->HasEnded()) return HVBattleAck::BattleFieldDisposed;
    const HVBattleAck ack = battle->OnDeploy(request.PlayerId, request.Parameters);
    return ack == HVBattleAck::Success ? Answer::Later() : Answer(ack);
}

Answer BattleService::CheckBattling(const Request& request) {
    return _arena.FoughtBy(request.PlayerId) ? HVBattleAck::Success : HVBattleAck::NoBattleField;
}

Answer BattleService::Rejoin(const Request& request) {
    Battle* battle = _arena.FoughtBy(request.PlayerId);
    if (!battle || battle->HasEnded()) return HVBattleAck::NoBattleField;
    battle->Welcome(request.PlayerId);
    return {};
}

Answer BattleService::Emoji(const Request& request) {
    const auto emojiId = request.Read<HVBattlePayload::EmojiId, int32_t>();
    Battle* battle = _arena.FoughtBy(request.PlayerId);
    if (!battle) return HVBattleAck::NoBattleField;
    battle->OnEmoji(request.PlayerId, emojiId);
    return {};
}

Answer BattleService::TickComplement(const Request& request) {
    const auto firstTick = request.Read<HVBattlePayload::ReqTickComplement, int32_t>();
    const Battle* battle = _arena.FoughtBy(request.PlayerId);
    if (!battle) battle = _arena.WatchedBy(request.PlayerId);
    if (!battle) return HVBattleAck::NoBattleField;
    request.Then(BattleCode::EventTickComplement, PayloadOf(battle->PlayedSince(firstTick)));
    return {};
}

/// Also when the battle has just ended: the client leaves only on the event.
Answer BattleService::QuitObserving(const Request& request) {
    if (_arena.FoughtBy(request.PlayerId)) return HVBattleAck::NoPermission;
    if (Battle* battle = _arena.WatchedBy(request.PlayerId)) battle->Dismiss(request.PlayerId);
    request.Then(BattleCode::EventQuitObserver);
    return {};
}

/// Whoever has loaded only after the battle's end starts too, and sees how it went. This also comes in the client's own
/// battles, which run already.
Answer BattleService::OnLoaded(const Request& request) {
    if (Battle* battle = _arena.FoughtBy(request.PlayerId)) {
        battle->OnLoaded(request.PlayerId);
    } else {
        request.Then(BattleCode::EventAllFightersReady);
    }
    return {};
}

void BattleService::OnLeft(int64_t playerId) {
    for (Battle* battle : {_arena.FoughtBy(playerId), _arena.WatchedBy(playerId)}) {
        if (battle) battle->Dismiss(playerId);
    }
}

}  // namespace Tavro::DevServer
