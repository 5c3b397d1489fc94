/*
 * Answers what the account's header asks: the server's time, a change of the presented hero, and
 * the account's values. The time is told without a player; the other two work on the requesting
 * player's record. The values join the player's progress with the first row of the account level
 * table.
 */
#include "devserver/services/entry/header_service.h"

#include "records/account_payloads.h"

namespace Tavro::DevServer {

using namespace Gameplay::Common;

HeaderService::HeaderService(World& world) : GameService(world, SubsystemCategory::PlayerManager) {
    On(CheckServerTimeRespCmdHelper::RequestCode, CheckServerTimeRespCmdHelper::Code, &HeaderService::CheckServerTime)
        .NeedsPlayer = false;
    // A refusal carries false and hero 0, in the same form as a success.
    On(ChangePresentHeroReqCmdHelper::Code, ChangePresentHeroRespCmdHelper::Code, &HeaderService::ChangePresentHero)
        .Acks.Write = [](int32_t, const Params&) { return ChangePresentHeroRespCmdHelper::CreatePayload(false, 0); };
    On(GetPlayerInfoRequestReqCmdHelper::Code, GetPlayerInfoRequestRespCmdHelper::Code, &HeaderService::GetPlayerInfo)
        .Acks.Write = [](int32_t, const Params&) {
        return Params{{0, false}};
    };
}

Answer HeaderService::CheckServerTime(const Request&) {
    return CheckServerTimeRespCmdHelper::CreatePayload(World::Now().Ticks());
}

Answer HeaderService::ChangePresentHero(const Request& request) {
    int32_t heroId = 0;
    Request::Require(ChangePresentHeroReqCmdHelper::ParsePayload(request.Parameters, heroId));
    request.Me().PresentHeroId = heroId;
    return ChangePresentHeroRespCmdHelper::CreatePayload(true, heroId);
}

/// Tells all values, whichever were asked for. Nothing in the game raises the level.
Answer HeaderService::GetPlayerInfo(const Request& request) {
    using enum PlayerInfoDataPropertyLongType;
    const Player& me = request.Me();
    const auto& progress = me.Progress;
    // The table needs at least one row. Level and the most action points come from it and not from
    // the player.
    const auto& level = _world.Tables.AccountLevels.Data().front();
    // Action points are half the maximum, rounded down, plus the player's own: with a maximum of
    // 121 and 5 of their own, 60 + 5 = 65. The last recovery is always put four minutes before the
    // request, so a client that asks at 12:00 is told 11:56, however often it asks.
    const LongInfoTable numbers{{Level, level.Lv},
                                {Exp, 0},
                                {AP, ActionPointsOf(me, level.MaxAP)},
                                {APMax, level.MaxAP},
                                {APLastRecoverTime, World::Now().Ticks() - 4 * Foundation::TimeSpan::PerMinute},
                                {Dirt, progress.Dust},
                                {Gold, progress.Money},
                                {Diamond, progress.Diamond},
                                {PurchaseDiamond, progress.PurchaseDiamond},
                                {FreeDiamond, progress.FreeDiamond},
                                {PresentHeroID, me.PresentHeroId},
                                {GuildID, progress.GuildId},
                                {GuildPrivilege, progress.GuildPrivilege}};
    // The guild's name is kept in the player's summary, not in the player's record, so this relies
    // on a summary for every player who gets here.
    const StringInfoTable texts{
        {PlayerInfoDataPropertyStringType::PlayerName, me.Name},
        {PlayerInfoDataPropertyStringType::GuildName, _world.Players.Summary(me.Id)->GuildName}};
    return GetPlayerInfoRequestRespCmdHelper::CreatePayload(numbers, texts);
}

}  // namespace Tavro::DevServer
