/*
 * Deals quests to a player as calendar cycles pass, advances them through battles or word from the
 * client, and pays for finished ones. DealDue works out which cycles are due and Draw picks a
 * quest for each; exchanging and buying use Draw as well. Battles arrive in OnBattleEnded, which
 * has CountFor turn them into points, and Advance adds the points and notifies the player. Two
 * values in the record drive the dealing: MaxCreateQuestTime tells how far cycles are settled, and
 * QuestsDealt sets the level of the next quest.
 */
#include "devserver/services/lobby/quest_service.h"

#include "devserver/battles/battle_report.h"
#include "devserver/rules/loot.h"
#include "devserver/world/inventory.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;
using Foundation::TimeSpan;
using Rows::QuestKind;

namespace {

constexpr int32_t RankedOnly = 1, CycleId = 1;

// Returns how far one battle advances a quest, 0 when its mode or profession does not fit.
int32_t CountFor(const Rows::QuestAttrData& quest, const BattleReport& report, const BattleReport::Fighter& own) {
    if (quest.ConditionMode == RankedOnly && report.Type != MatchType::Ranked) return 0;
    if (quest.ConditionJob != 0 && quest.ConditionJob != own.Profession) return 0;
    // A QuestArg of 0 accepts every element; any other value must match the card's.
    const auto played = [&](HVUnitType type) {
        return static_cast<int32_t>(std::ranges::count_if(own.Played, [&](const BattleReport::Card& card) {
            return card.Type == type && (quest.QuestArg == 0 || quest.QuestArg == static_cast<int32_t>(card.Element));
        }));
    };
    switch (static_cast<QuestKind>(quest.QuestType)) {
        case QuestKind::Played: return 1;
        case QuestKind::Won: return own.HasWon;
        case QuestKind::Monsters: return played(HVUnitType::Monster);
        case QuestKind::Totems: return played(HVUnitType::Totem);
        case QuestKind::Spells: return played(HVUnitType::Spell);
        case QuestKind::Cells: return own.Cells;
        case QuestKind::TouchDowns: return own.TouchDowns;
        // Battles give nothing here; ProgressByClient advances these quests.
        case QuestKind::ToldByClient: break;
    }
    return 0;
}

HVQuestInfoData* QuestNamedBy(const Request& request) {
    return FindEntry(request.Me().Quests, &HVQuestInfoData::QuestId, request.Read<HVQuestPayload::QuestId, int32_t>());
}

bool HasRoomForQuest(const Player& player) { return std::ssize(player.Quests) < HVGeneralParam::QuestNumMax; }

/// When the next cycle after that time begins.
std::optional<DateTime> CycleAfter(const Calendar& calendar, DateTime time) {
    // The first lookup may return a cycle already running at that time; the search then goes on
    // from its end. A start equal to the given time counts as begun, which is what moves DealDue
    // forward when it passes the last start back in.
    auto cycle = calendar.From(Activity::QuestCycle, CycleId, time);
    if (cycle && cycle->Start <= time) cycle = calendar.From(Activity::QuestCycle, CycleId, cycle->End);
    return cycle ? std::optional(cycle->Start.WithKind(Foundation::DateTimeKind::Unspecified)) : std::nullopt;
}

}  // namespace

QuestService::QuestService(World& world)
    : GameService(world, SubsystemCategory::HVQuestSystem, Acks::Plain<HVQuestAck>()) {
    using namespace QuestCode;
    On(ReqRetrieve, RespRetrieve, &QuestService::Retrieve);
    On(ReqGetReward, RespGetReward, &QuestService::GetReward);
    On(ReqChangeQuest, RespChangeQuest, &QuestService::ChangeQuest);
    On(ReqNextQuestTime, RespNextQuestTime, &QuestService::NextQuestTime);
    On(ReqGetChangeQuestPeriod, RespGetChangeQuestPeriod, &QuestService::GetChangeQuestPeriod);
    On(ReqBuyQuest, RespBuyQuest, &QuestService::BuyQuest);
    On(ReqProgressByClient, RespProgressByClient, &QuestService::ProgressByClient);
}

std::optional<HVQuestInfoData> QuestService::Draw(Player& player) {
    const int32_t stage = player.Progress.RankStage;
    const auto feed = _world.Tables.QuestFeed.GetDataList([stage](const auto& row) { return row.Rank == stage; });
    if (feed.empty()) return std::nullopt;
    // The feed repeats: with 3 rows and 7 quests dealt, index 1 gives the level.
    const int32_t level = feed[static_cast<size_t>(player.QuestsDealt) % feed.size()]->QuestLevel;

    // Of a lower level when the player holds all of this one.
    const auto& quests = _world.Tables.Quests.Data();
    for (int32_t wanted = level; wanted > 0; --wanted) {
        std::vector<int32_t> weights;
        for (const auto& quest : quests) {
            const bool fits = !quest.IsRemove && quest.QuestLevel == wanted && quest.QuestRank <= stage &&
                              !FindEntry(player.Quests, &HVQuestInfoData::QuestId, quest.ID);
            // Quests that do not fit get weight 0 instead of being left out, so the index drawn is
            // also the index in the quest table.
            weights.push_back(fits ? quest.QuestWeight : 0);
        }
        if (const auto drawn = DrawByWeight(weights, _world.Chance)) {
            // Exchanged and bought quests come through here too, so they also move the feed on.
            ++player.QuestsDealt;
            return HVQuestInfoData{.QuestId = quests[*drawn].ID, .CreateTime = World::Now()};
        }
    }
    return std::nullopt;
}

std::vector<HVQuestInfoData> QuestService::DealDue(Player& player) {
    std::vector<HVQuestInfoData> dealt;
    DateTime& dealtUntil = player.Progress.MaxCreateQuestTime;
    auto next = CycleAfter(_world.Calendar, dealtUntil);
    for (; next && *next <= World::Now(); next = CycleAfter(_world.Calendar, *next)) {
        // Settles all cycles up to now at once, while the loop steps through them by start time.
        // With three cycles missed and room for two, two quests are dealt, the loop breaks, and
        // the third cycle is not made up later.
        dealtUntil = World::Now();
        const auto quest = HasRoomForQuest(player) ? Draw(player) : std::nullopt;
        if (!quest) break;
        player.Quests.push_back(*quest);
        dealt.push_back(*quest);
    }
    return dealt;
}

Answer QuestService::Retrieve(const Request& request) {
    // The result is not needed, as the whole list goes out next, new quests included.
    DealDue(request.Me());
    request.Then(QuestCode::EventRetrieve, PayloadOf(HVQuestInfoDataList{request.Me().Quests}));
    return {};
}

Answer QuestService::NextQuestTime(const Request& request) {
    const auto next = CycleAfter(_world.Calendar, World::Now());
    if (!next) return HVQuestAck::NoData;
    request.Then(QuestCode::EventNextQuestTime, HVQuestPayload::EventNextQuestTime::Create(*next));
    for (const HVQuestInfoData& quest : DealDue(request.Me()))
        request.Then(QuestCode::EventNewQuest, PayloadOf(quest));
    return {};
}

Answer QuestService::GetReward(const Request& request) {
    Player& me = request.Me();
    // Cycles that passed while the list was full must not fill the place that comes free.
    for (const HVQuestInfoData& dealt : DealDue(me))
        request.Then(QuestCode::EventNewQuest, PayloadOf(dealt));
    // Looked up after DealDue, which may add to the list and so move its entries in memory.
    const HVQuestInfoData* quest = QuestNamedBy(request);
    if (!quest) return HVQuestAck::NoQuest;
    const auto* row = _world.Tables.Quests.TryGetData(quest->QuestId);
    if (!row) return HVQuestAck::NoAttrData;
    if (quest->QuestProgress < row->Requirement) return HVQuestAck::ProgressNotYet;
    // Turns the pointer into an index. From here on only row may be used, which belongs to the
    // tables and not to the player's list.
    me.Quests.erase(me.Quests.begin() + (quest - me.Quests.data()));
    const Loot loot =
        DrawQuestRewards(row->QuestRewardType, row->QuestRewardNum, me.Progress.RankStageMax, _world.Chance);
    return Inventory::Reward(_world, me, loot) ? HVQuestAck::Success : HVQuestAck::UnknownError;
}

/// One exchange a day.
Answer QuestService::GetChangeQuestPeriod(const Request& request) {
    const DateTime today = World::Now().Date();
    request.Then(QuestCode::EventGetChangeQuestPeriod,
                 HVQuestPayload::EventGetChangeQuestPeriod::Create(request.Me().Progress.LastChangeQuestTime, today,
                                                                   today + TimeSpan::FromDays(1)));
    return {};
}

Answer QuestService::ChangeQuest(const Request& request) {
    Player& me = request.Me();
    HVQuestInfoData* quest = QuestNamedBy(request);
    if (!quest) return HVQuestAck::NoQuest;
    const auto* row = _world.Tables.Quests.TryGetData(quest->QuestId);
    // A quest whose row is missing may still be exchanged. One that is complete may not; its
    // reward is waiting.
    if (row && (!row->CanChange || quest->QuestProgress >= row->Requirement)) return HVQuestAck::ThisQuestCannotChange;
    // Compared with midnight: an exchange at 23:50 allows another at 00:05.
    if (me.Progress.LastChangeQuestTime >= World::Now().Date()) return HVQuestAck::CannotChangeQuestYet;
    // The old quest is still in the list, so Draw cannot return it again. Draw leaves the list
    // alone, so the pointer stays valid for the replacement.
    const auto other = Draw(me);
    if (!other) return HVQuestAck::GetNextQuestFailed;
    *quest = *other;
    me.Progress.LastChangeQuestTime = World::Now();
    request.Then(QuestCode::EventChangeQuest, PayloadOf(*other));
    return {};
}

Answer QuestService::BuyQuest(const Request& request) {
    Player& me = request.Me();
    // Drawn before the payment, so the player does not pay when there is no room or nothing to
    // draw.
    const auto quest = HasRoomForQuest(me) ? Draw(me) : std::nullopt;
    if (!quest) return HVQuestAck::GetNextQuestFailed;
    if (!Inventory::Spend(_world, me, {HVCurrencyType::Diamond, HVGeneralParam::DiamondOfChangeQuest}))
        return HVQuestAck::PayingCurrencyFailed;
    me.Quests.push_back(*quest);
    request.Then(QuestCode::EventNewQuest, PayloadOf(*quest));
    return {};
}

Answer QuestService::ProgressByClient(const Request& request) {
    const auto argument = request.Read<HVQuestPayload::QuestArg, int32_t>();
    // The bool becomes 1 or 0, so each matching quest gains one point per request.
    Advance(request.Me(), [argument](const Rows::QuestAttrData& quest) {
        return quest.QuestType == static_cast<int32_t>(QuestKind::ToldByClient) && quest.QuestArg == argument;
    });
    return {};
}

void QuestService::OnBattleEnded(const BattleReport& report) {
    for (const BattleReport::Fighter* own : report.Counted())
        Advance(_world.Players.Get(own->PlayerId), [&](const auto& quest) { return CountFor(quest, report, *own); });
}

void QuestService::Advance(Player& player, const std::function<int32_t(const Rows::QuestAttrData&)>& progressOf) {
    for (HVQuestInfoData& quest : player.Quests) {
        const auto* row = _world.Tables.Quests.TryGetData(quest.QuestId);
        if (!row) continue;
        // Stops at the requirement: 4 of 5 plus 3 gives 5.
        const int32_t progress = std::min(quest.QuestProgress + progressOf(*row), row->Requirement);
        // The player hears of a quest only when its number changed, so a finished one stays
        // silent.
        if (std::exchange(quest.QuestProgress, progress) != progress)
            _world.Clients.Notify(player.Id, Category, QuestCode::EventProgress,
                                  HVQuestPayload::Progress::Create(quest.QuestId, progress));
    }
}

}  // namespace Tavro::DevServer
