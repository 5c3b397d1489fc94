#include "devserver/services/social/presence_service.h"

#include "devserver/battles/arena.h"
#include "devserver/battles/battle.h"
#include "records/presence_records.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

PresenceService::PresenceService(World& world, Arena& arena)
    : GameService(world, SubsystemCategory::HVPlayerActivitySystem, Acks::Of<HVPlayerActivityProxyAck>([](auto ack) {
                      return PayloadOf(HVPlayerActivityRespSearchInfoData{
                          .AckCode = ack, .PlayerDatas = WireArray<HVPlayerActivityData>::Empty()});
                  })),
      _arena(arena) {
    On(HVPlayerActivityProxyCommand::ReqSearch, HVPlayerActivityProxyCommand::RespSearch, &PresenceService::Search);
}

/// Computer players are always there. Ids that nobody has are left out.
Answer PresenceService::Search(const Request& request) {
    constexpr size_t mostIds = 200;
    const auto ids = request.Record<HVPlayerActivityReqSearchInfoData>().PlayerIds;
    Request::Require(ids.size() <= mostIds);
    auto found = WireArray<HVPlayerActivityData>::Empty();
    for (const int64_t id : ids) {
        const auto player = _world.Players.Summary(id);
        if (!player) continue;
        const Battle* battle = _arena.FoughtBy(id);
        found.push_back({.IsOnline = player->IsComputer || _world.Clients.SessionOf(id) != nullptr,
                         .PlayerId = id,
                         .PlayerName = player->Name,
                         .HeadIconId = player->HeadIconId,
                         .IsBattling = battle != nullptr,
                         .BattleFieldUid = battle ? battle->Uid() : 0,
                         .ServerName = DevServer::ServerName,
                         .RankStage = player->RankStage,
                         .RankScore = player->RankScore,
                         .GuildId = player->GuildId,
                         .GuildName = player->GuildName,
                         .GuildPrivilege = static_cast<int32_t>(player->Privilege),
                         .GuildJoinTime = player->GuildJoinTime});
    }
    return PayloadOf(HVPlayerActivityRespSearchInfoData{.PlayerDatas = found});
}

}  // namespace Tavro::DevServer
