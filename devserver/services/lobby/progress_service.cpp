/*
 * Keeps the player's general record: it answers questions about it, changes the name, hands out
 * timed rewards, moves the story forward and books the results of battles. Requests reach the
 * methods through the bindings in the constructor, while battle results come in through
 * OnBattleEnded, which also fills the progress that GetGridReward later spends. The daily, grid
 * and newbie rewards check and update their own timer or counter, then share GiveEventReward,
 * which looks up the row, draws the loot and sends the record. Ranked battles go on to CountRanked
 * for score, season and daily Orb.
 */
#include "devserver/services/lobby/progress_service.h"

#include "devserver/battles/battle_report.h"
#include "devserver/rules/ladder.h"
#include "devserver/rules/loot.h"
#include "devserver/rules/names.h"
#include "devserver/services/entry/console_service.h"
#include "devserver/store/accounts.h"
#include "devserver/world/inventory.h"
#include "devserver/world/mailbox.h"
#include "devserver/world/seasons.h"
#include "foundation/clock.h"
#include "simulation/catalogue/event_rewards.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;

namespace {

// Makes the same lookup as GiveEventReward, so that callers can tell whether a next step exists
// before they move a counter to it.
bool HasStep(int32_t rankStage, HVEventRewardType event, int32_t step) {
    return HVEventRewardDataMgr::TryGetRewardData(rankStage, event, step, false) != nullptr;
}

const Rows::ScenarioAttrData* SectionOf(const Tables& tables, int32_t chapter, int32_t section) {
    return tables.Story.TryGetData(
        [=](const auto& row) { return row.Character == chapter && row.SubLevel == section; });
}

void SendStory(const Request& request) {
    const auto& progress = request.Me().Progress;
    request.Then(MiscDataCode::EventScenarioState,
                 PayloadOf(HVScenarioInfoData{progress.ScenarioProgressMain, progress.ScenarioProgressSub,
                                              progress.ScenarioProgressState}));
}

/// What others may know: rank, guild and picture.
HVMiscDataInfoData PublicPartOf(const HVMiscDataInfoData& progress) {
    // A field not named here keeps its default value, so a new field of the record stays private
    // until it is added.
    return {.RankScore = progress.RankScore,
            .RankScoreMaxThisSeason = progress.RankScoreMaxThisSeason,
            .RankScoreMaxAllTime = progress.RankScoreMaxAllTime,
            .RankStage = progress.RankStage,
            .RankStageMax = progress.RankStageMax,
            .GuildId = progress.GuildId,
            .GuildPrivilege = progress.GuildPrivilege,
            .SelectedHeadIconId = progress.SelectedHeadIconId};
}

/// Points that lead through the stages, a pack for each new one, and for so many wins a day Orb.
void CountRanked(World& world, Player& player, const BattleReport::Fighter& own,
                 const BattleReport::Fighter& opponent) {
    auto& progress = player.Progress;
    // Taken at the start, so the score change and the Orb both follow the stage held before Score
    // runs.
    const auto& stage = world.Tables.Stage(progress.RankStage);
    Seasons::SendReward(world, player);  // before the new season's state takes its place
    progress.ArenaSeasonRewardState = Fought;
    // A battle without a winner stops here: no score, no counted win, no Orb.
    if (!own.HasWon && !opponent.HasWon) return;

    // Losers are scored too; the change is worked out from both fighters' scores, the result and
    // whether the opponent was a computer.
    Seasons::Score(
        world, player,
        progress.RankScore + ScoreChange(stage, own.RankScore, opponent.RankScore, own.HasWon, opponent.IsComputer));
    if (!own.HasWon) return;

    Seasons::CountWin(world, player.Id, own.Profession);
    // The count belongs to the day of the last rewarded win, so the first win on another date
    // starts again from 0.
    if (progress.DailyWinRewardLastChange.Date() != World::Now().Date()) progress.DailyWinRewardCount = 0;
    // With a limit of 3, the fourth win of a day ends here. It has already been scored and counted
    // for the season.
    if (progress.DailyWinRewardCount >= HVGeneralParam::WinnerRewardLimit) return;
    ++progress.DailyWinRewardCount;
    progress.DailyWinRewardLastChange = World::Now();
    Inventory::Give(world, player, {HVCurrencyType::Orb, stage.WinOrb});
}

}  // namespace

ProgressService::ProgressService(World& world, ConsoleService& console)
    : GameService(world, SubsystemCategory::HVMiscDataSystem,
                  Acks::Of<HVMiscDataAck>(&HVMiscDataRespPayloadHelper::CreatePayload)),
      _console(console) {
    using namespace MiscDataCode;
    On(ReqRetrieve, RespRetrieve, &ProgressService::Retrieve);
    On(ReqPing, RespPing, [](const Request&) { return Answer(); });
    On(ReqRetrieveWinCount, RespRetrieveWinCount, &ProgressService::RetrieveWinCount);
    On(ReqChangeName, RespChangeName, &ProgressService::ChangeName);
    On(ReqRetrieveVoucher, RespRetrieveVoucher, &ProgressService::RetrieveVoucher);
    On(ReqRetrieveServerTime, RespRetrieveServerTime, &ProgressService::RetrieveServerTime);
    On(ReqGetAccountPriority, RespGetAccountPriority, &ProgressService::GetAccountPriority);
    On(ReqQueryPlayer, RespQueryPlayer, &ProgressService::QueryPlayer);
    On(ReqGetDailyReward, RespGetDailyReward, &ProgressService::GetDailyReward);
    On(ReqGetGridReward, RespGetGridReward, &ProgressService::GetGridReward);
    On(ReqGetNewbieReward, RespGetNewbieReward, &ProgressService::GetNewbieReward);
    On(ReqSetTutorialProgress, RespSetTutorialProgress, &ProgressService::SetTutorialProgress);
    On(ReqPassScenarioLevel, RespPassScenarioLevel, &ProgressService::PassScenarioLevel);
    On(ReqGetScenarioLevelReward, RespGetScenarioLevelReward, &ProgressService::GetScenarioLevelReward);
    On(ReqSetVarskBound, RespSetVarskBound, &ProgressService::SetMemberBound);
    On(ReqGetSeasonReward, RespGetSeasonReward, &ProgressService::GetSeasonReward);
    On(ReqExeLoginGmCmds, RespExeLoginGmCmds, &ProgressService::RunLoginCommands);
    On(ReqReadRankStageMax, RespReadRankStageMax, [](const Request& request) {
        request.Me().Progress.RankStageMaxRead = request.Me().Progress.RankStageMax;
        return Answer();
    });
    On(ReqSetValidPlayer, Command::None, [](const Request& request) {
        request.Me().Progress.IsValidPlayer = true;
        return Answer();
    });
}

// --- Questions ---

Answer ProgressService::Retrieve(const Request& request) {
    // Comes before TellProgress so that the record sent out already holds whatever the season
    // reward changed.
    Seasons::SendReward(_world, request.Me());
    _world.TellProgress(request.Me());
    return {};
}

Answer ProgressService::RetrieveWinCount(const Request& request) {
    request.Then(MiscDataCode::EventRetrieveWinCount, PayloadOf(HVWinCountInfoDataList{request.Me().WinCounts}));
    return {};
}

Answer ProgressService::RetrieveVoucher(const Request& request) {
    request.Then(MiscDataCode::EventRetrieveVoucher, PayloadOf(HVVoucherInfoDataList{request.Me().Vouchers}));
    return {};
}

Answer ProgressService::RetrieveServerTime(const Request& request) {
    // Sends World::Now, against which the cooldowns are checked, together with the clock's UTC
    // time.
    request.Then(MiscDataCode::EventRetrieveServerTime,
                 HVMiscDataPayload::EventRetrieveServerTime::Create(World::Now(), Clock::Current().UtcNow()));
    return {};
}

Answer ProgressService::GetAccountPriority(const Request& request) {
    request.Then(MiscDataCode::EventGetAccountPriority,
                 HVMiscDataPayload::EventGetAccountPriority::Create(request.Me().Priority));
    return {};
}

Answer ProgressService::QueryPlayer(const Request& request) {
    const Player* player = _world.Players.Find(request.Read<HVMiscDataPayload::PlayerId, int64_t>());
    if (!player) return HVMiscDataAck::NoData;
    HVPlayerOnQueryInfoData profile{.PlayerId = player->Id,
                                    .PlayerName = player->Name,
                                    .CardCount = std::ssize(player->Cards),
                                    .MiscData = PublicPartOf(player->Progress),
                                    .Deck = player->SelectedDeck(),
                                    .WinCountList = HVWinCountInfoDataList{player->WinCounts},
                                    .RankScoreRank = Seasons::PlaceOf(_world, *player)};
    // The deck holds ids alone, so the matching card entries are added from the player's
    // collection. An id without an owned card is skipped.
    for (const int32_t id : profile.Deck->CardList) {
        if (const auto* card = FindEntry(player->Cards, &HVCardInfoData::CardId, id)) profile.CardList.push_back(*card);
    }
    request.Then(MiscDataCode::EventQueryPlayer, PayloadOf(profile));
    return {};
}

// --- Changes ---

Answer ProgressService::ChangeName(const Request& request) {
    const auto name = request.Read<HVMiscDataPayload::ChangeName, std::string>();
    Player& me = request.Me();
    if (JudgeName(name, LongestPlayerName) != NameVerdict::Good) return HVMiscDataAck::CheckValidStringFailed;
    // IdOf gives 0 when nobody bears the name. Finding the player's own id is no clash, which lets
    // the next check see an unchanged name.
    if (const int64_t bearer = _world.Players.IdOf(name); bearer != 0 && bearer != me.Id)
        return HVMiscDataAck::UseNameFailed;
    // An unchanged name succeeds without touching the cooldown, so it neither fails during one nor
    // starts one.
    if (name == me.Name) return {};
    if (World::Now() < me.Progress.LastChangeNameTime + HVGeneralParam::ChangeNameCd)
        return HVMiscDataAck::InChangeNameCd;
    me.Name = name;
    me.Progress.LastChangeNameTime = World::Now();
    return {};
}

Answer ProgressService::SetTutorialProgress(const Request& request) {
    request.Me().Progress.TutorialProgress = request.Read<HVMiscDataPayload::TutorialProgress, int32_t>();
    return {};
}

Answer ProgressService::RunLoginCommands(const Request& request) {
    if (request.Me().Priority != Gameplay::Common::AccountPriority::Admin) return HVMiscDataAck::AccountPriorityTooLow;
    for (const std::string& line : HVGeneralParam::GmCommandsOnLogin)
        _console.Run(request, line);
    return {};
}

// --- Rewards ---

Answer ProgressService::GiveEventReward(Player& player, int32_t rankStage, HVEventRewardType event, int32_t step) {
    const auto* reward = HVEventRewardDataMgr::TryGetRewardData(rankStage, event, step, false);
    if (!reward) return HVMiscDataAck::NoEventRewardData;
    if (!Inventory::Reward(_world, player,
                           DrawReward(_world.Tables, reward->RewardType, reward->RewardArg, _world.Chance)))
        return HVMiscDataAck::GetRewardFailed;
    // Callers have already moved their timers and counters, so the record sent here shows the new
    // values.
    _world.TellProgress(player);
    return {};
}

Answer ProgressService::GetDailyReward(const Request& request) {
    auto& progress = request.Me().Progress;
    if (World::Now() < progress.DailyRewardTime) return HVMiscDataAck::GetRewardCoolingDown;
    // Copied before the level moves on, because both the wait and the reward go by the step being
    // claimed now.
    const int32_t level = progress.DailyRewardLevel;
    const auto& hours = HVGeneralParam::DailyRewardCoolDownTime;
    // Level 1 uses the first entry, and levels past the end keep using the last: with 4 entries,
    // level 6 is clamped to 4 and reads index 3. The clamp also lifts a level below 1 to the first
    // entry.
    progress.DailyRewardTime =
        World::Now() + TimeSpan{hours.at(static_cast<size_t>(std::clamp<int64_t>(level, 1, std::ssize(hours)) - 1)) *
                                TimeSpan::PerHour};
    // Past the last step it starts again: with 7 steps, level 7 is followed by 1.
    progress.DailyRewardLevel = HasStep(progress.RankStage, HVEventRewardType::DailyReward, level + 1) ? level + 1 : 1;
    return GiveEventReward(request.Me(), progress.RankStage, HVEventRewardType::DailyReward, level);
}

Answer ProgressService::GetGridReward(const Request& request) {
    auto& progress = request.Me().Progress;
    if (World::Now() < progress.GridRewardTime) return HVMiscDataAck::GetRewardCoolingDown;
    // OnBattleEnded fills this count and caps it at GridRewardMax, so nothing is carried over when
    // it goes back to 0.
    if (progress.GridRewardProgress < HVGeneralParam::GridRewardMax) return HVMiscDataAck::GetRewardNotCompleted;
    progress.GridRewardProgress = 0;
    return GiveEventReward(request.Me(), progress.RankStage, HVEventRewardType::GridReward, 1);
}

/// One on each day on which the player comes, whatever the rank.
Answer ProgressService::GetNewbieReward(const Request& request) {
    // Newbie rows are looked up under stage 1 for everyone, so the player's own RankStage plays no
    // part.
    constexpr int32_t anyStage = 1;
    auto& progress = request.Me().Progress;
    if (World::Now() < progress.NewbieRewardTime) return HVMiscDataAck::GetRewardCoolingDown;
    // The old value is the step to hand out now; the record already points to the next.
    const int32_t day = progress.NewbieRewardLevel++;
    // The next step opens at midnight, not 24 hours later: after a claim at 23:00 it is one hour
    // away. When no step is left, the year 3000 keeps the cooldown check closed.
    progress.NewbieRewardTime = HasStep(anyStage, HVEventRewardType::NewbieReward, day + 1)
                                    ? World::Now().Date() + TimeSpan::FromDays(1)
                                    : DateTime(3000, 1, 1);
    return GiveEventReward(request.Me(), anyStage, HVEventRewardType::NewbieReward, day);
}

Answer ProgressService::GetSeasonReward(const Request& request) {
    Player& me = request.Me();
    if (me.Progress.ArenaSeasonRewardState != RewardAvailable) return HVMiscDataAck::CannotGetSeasonReward;
    if (!Inventory::Reward(_world, me, Seasons::TakeReward(_world, me))) return HVMiscDataAck::GiveSeasonRewardFailed;
    _world.TellProgress(me);
    return {};
}

Answer ProgressService::SetMemberBound(const Request& request) {
    Player& me = request.Me();
    if (std::exchange(me.Progress.IsGiveVarskBoundReward, true)) return HVMiscDataAck::AlreadyGiveVarskBoundReward;
    const auto account = Accounts(_world.Store).ById(request.From.MemberId());
    if (!account || !account->IsBound()) return HVMiscDataAck::SendVarskBoundRewardFailed;
    // This gift goes to the mailbox instead of straight into the inventory like the other rewards
    // here.
    Mailbox(_world, me.Id)
        .AddGifts(HVGeneralParam::VarskRewardMail, {{HVGeneralParam::VarskRewardId, HVGeneralParam::VarskRewardNum}});
    _world.TellProgress(me);
    return {};
}

// --- The story. Its battles run in the client alone, whose word is taken ---

Answer ProgressService::PassScenarioLevel(const Request& request) {
    if (std::exchange(request.Me().Progress.ScenarioProgressState, RewardWaits) != NotWon)
        return HVMiscDataAck::InvalidScenarioState;
    SendStory(request);
    return {};
}

Answer ProgressService::GetScenarioLevelReward(const Request& request) {
    Player& me = request.Me();
    auto& progress = me.Progress;
    // This state is set only when no section follows, so it means that the whole story is done.
    if (progress.ScenarioProgressState == RewardTaken) return HVMiscDataAck::AlreadyGetScenarioReward;
    if (progress.ScenarioProgressState != RewardWaits) return HVMiscDataAck::InvalidScenarioState;
    const auto* won = SectionOf(_world.Tables, progress.ScenarioProgressMain, progress.ScenarioProgressSub);
    if (!won) return HVMiscDataAck::NoScenarioData;
    // Given before the story moves on, so a failure leaves the section and its state as they were
    // and the reward can be asked for again.
    if (!Inventory::Reward(_world, me,
                           DrawQuestRewards(won->RewardType, won->RewardNum, progress.RankStageMax, _world.Chance)))
        return HVMiscDataAck::GetScenarioRewardFailed;

    // If chapter 2 ends with section 5, the search for section 6 fails and section 1 of chapter 3
    // is tried. Sections must therefore be numbered without gaps and each chapter must begin with
    // 1, or part of the story is not reached.
    const auto* next = SectionOf(_world.Tables, won->Character, won->SubLevel + 1);
    if (!next) next = SectionOf(_world.Tables, won->Character + 1, 1);
    progress.ScenarioProgressState = next ? NotWon : RewardTaken;
    // At the end of the story the chapter and section stay on the last one.
    if (next) {
        progress.ScenarioProgressMain = next->Character;
        progress.ScenarioProgressSub = next->SubLevel;
    }
    SendStory(request);
    return {};
}

// --- Battles ---

void ProgressService::OnBattleEnded(const BattleReport& report) {
    const bool isRanked = report.Type == MatchType::Ranked;
    for (const BattleReport::Fighter* own : report.Counted()) {
        Player& player = _world.Players.Get(own->PlayerId);
        ++player.BattleCount;
        if (isRanked ? HVGeneralParam::EnableGridRewardOnRank : HVGeneralParam::EnableGridRewardOnFree) {
            int32_t& cells = player.Progress.GridRewardProgress;
            // With a maximum of 30, a player at 28 who gains 5 stands at 30.
            cells = std::min(cells + own->Cells, HVGeneralParam::GridRewardMax);
        }
        // Professions and the kinds AllWins and EarlyWins share one list under one key, so their
        // values must not overlap. The entry is made on the first win of its kind.
        const auto count = [&player](int32_t kind) {
            ++EnsureEntry(player.WinCounts, &HVWinCountInfoData::StatisticsType, kind).WinCount;
        };
        // An early win raises three counts: the profession's, AllWins and EarlyWins.
        if (own->HasWon) {
            count(own->Profession);
            count(AllWins);
            if (report.HasEndedEarly) count(EarlyWins);
        }
        if (isRanked) CountRanked(_world, player, *own, report.OpponentOf(*own));
    }
}

}  // namespace Tavro::DevServer
