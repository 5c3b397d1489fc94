/*
 * Turns pack reward events into records for display and holds them in one PackModel owned by the
 * game, which the static getters read. OnReward compares an event with the cards that the card
 * agent still lists, so it has to run before those are updated. Between BeginShows and EndShows
 * new contents with cards go into a queue, from which TakeArrival brings them into view one at a
 * time. Rarities may be disguised: DisguiseRarityOfRewards draws one for the book, and
 * UpdateRewardsDisguiseRarity brings the rewards into line with the rarity it is given.
 */
#include "screens/rewards/booster_pack_data.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/game.h"
#include "foundation/clock.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "records/card_records.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/request_gate.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/catalogue_records.h"
#include "simulation/catalogue/game_parameters.h"
#include "tables/account_rows.h"
#include "tables/economy_rows.h"
#include "ui/game_system_config.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// How many steps of rarity a disguise goes down.
constexpr int DisguiseRange = 1;

/// What one event has brought.
struct PackContents {
    int BookOutfitIndex = 0, ShowLength = 0;
    std::vector<RewardData> Rewards;
    std::vector<std::string> HeadIcons;
    HVRarity Highest = HVRarity::Normal, HighestGuaranteed = HVRarity::Normal;
};

// The inherited part is what the getters show now. Arrivals holds copies of just that part, so
// contents can be swapped while the settings and the queue stay in place.
struct PackModel : PackContents {
    std::vector<HVRarity> Disguisable;
    float CardDisguiseChance = 30, BookDisguiseChance = 50;
    std::map<HVRarity, int32_t> Guaranteed;  // copies that no reward has accounted for yet
    double LastArrival = -INFINITY;          // of cards, while none were shown
    bool IsShowing = false;
    std::deque<PackContents> Arrivals;  // with cards, for the shows to come

    static PackModel& Current() { return Engine::Game::Current().System<PackModel>(); }
};

// Lowers a rarity by chance, with a new draw on each call. Rarities that the configuration doesn't
// list come back unchanged and use up no random number.
HVRarity Disguise(HVRarity rarity, float percent) {
    const auto& disguisable = PackModel::Current().Disguisable;
    if (std::ranges::find(disguisable, rarity) == disguisable.end()) return rarity;
    if (static_cast<float>(Engine::Game::Current().Random.Below(100)) > percent) return rarity;
    // Rarity 3 becomes 2; 0 has nothing below it and stays 0.
    return static_cast<HVRarity>(std::max(static_cast<int>(rarity) - DisguiseRange, 0));
}

// Reads the parameter row's entry at the rarity's number. A missing row or one too short gives
// nothing, and the callers log that and choose their own fallback.
std::optional<int32_t> ParamOfRarity(ParamType type, HVRarity rarity) {
    const auto* row = HVParameterAttrDataPostLoader::Get(type);
    const auto index = static_cast<size_t>(rarity);
    if (!row || index >= row->Param.size()) return std::nullopt;
    return row->Param[index];
}

// The level at which a new card starts depends on its rarity, which is looked up through the
// card's data at level 1. If either lookup fails, the card starts at 1.
int32_t BeginLevelOf(int32_t cardId) {
    const HVCardData* card = HVUnitDataMgr::GetCardData(cardId, 1);
    if (!card) {
        Framework::DebugLogger::LogError("Card data is null. Card ID:{0}", cardId);
        return 1;
    }
    const auto level = ParamOfRarity(ParamType::RankBeginLevel, card->Rarity);
    if (!level) Framework::DebugLogger::LogError("Card rarity out of range. Rarity:{0}", card->Rarity);
    return level.value_or(1);
}

float ExpOfCopy(HVRarity rarity) {
    const auto exp = ParamOfRarity(ParamType::RankToExp, rarity);
    if (!exp) Framework::DebugLogger::LogError("Rarity out of range!");
    return static_cast<float>(exp.value_or(0));
}

float ExpToLeave(int32_t level) {
    // Levels count from 1 and the table from 0, so level 1 reads entry 0. Level 0 would give -1,
    // which turns into a huge unsigned index and fails the range test below.
    const auto index = static_cast<size_t>(level - 1);
    if (index < HVGeneralParam::CardLevelUpExp.size()) return static_cast<float>(HVGeneralParam::CardLevelUpExp[index]);
    Framework::DebugLogger::LogError("Argument out of range. Arg:{0}", level - 1);
    return 0;
}

void UnlockHeadIcon(int32_t cardId) {
    AttributeData::IconAvatarSoParser::LoadSO([cardId] {
        const auto* table = AttributeData::IconAvatarSoParser::Instance();
        // Finds the icon whose condition is this card's id. A card without such an icon adds
        // nothing.
        const auto* icon =
            table ? table->TryGetData([&](const auto& row) { return row.ConditionID == cardId; }) : nullptr;
        if (icon) PackModel::Current().HeadIcons.push_back(icon->IconId);
    });
}

// Completes a raw reward with where the card stands before and after. The start comes from the
// agent's list and the end from the server's change; if the list had already taken the change, a
// new card would look owned and begin at its final level.
RewardData CardReward(RewardData reward, const HVCardInfoDataWithExtraOrb& change) {
    PackModel& model = PackModel::Current();
    const auto& cards = HVCardAgent::Instance().CardList();
    const auto owned = std::ranges::find(cards, reward.Id, &HVCardInfoData::CardId);
    reward.IsNew = owned == cards.end();
    reward.CurrentLv = reward.IsNew ? BeginLevelOf(reward.Id) : owned->CardLevel;
    reward.CurrentExp = reward.IsNew ? 0 : static_cast<float>(owned->CardExpRemain);
    reward.CreateCardData();

    const HVRarity rarity = reward.CardData.Rarity;
    // A rarity without a guarantee gets an entry of 0 here and so never counts as guaranteed. The
    // reference writes what is left back into the map.
    int32_t& promised = model.Guaranteed[rarity];
    reward.IsMiniGuarantee = promised > 0;
    // With 3 promised, a reward of 2 leaves 1, so the next reward of this rarity still counts as
    // guaranteed. A reward of 5 leaves 0, not -2.
    if (reward.IsMiniGuarantee) promised = std::max(promised - reward.Amount, 0);
    // What fulfils a guarantee shows its true rarity; the rest may be disguised.
    reward.DisguiseRarity = reward.IsMiniGuarantee ? rarity : Disguise(rarity, model.CardDisguiseChance);

    reward.FinalExp = static_cast<float>(change.InfoData->CardExpRemain);
    reward.FinalLv = change.InfoData->CardLevel;
    reward.TranDust = change.ExtraOrb;
    reward.FinalLevelMaxExp = ExpToLeave(reward.FinalLv);
    reward.CurrentLevelMaxExp = ExpToLeave(reward.CurrentLv);
    const int32_t spareCopies = reward.IsNew ? reward.Amount - 1 : reward.Amount;  // the first one is the card
    // Five copies of a new card leave 4 spare, of an owned one all 5. At 10 experience a copy that
    // makes 40 or 50.
    reward.LevelUpRemainExp = ExpOfCopy(rarity) * static_cast<float>(spareCopies);
    // Both ends are included: a rise from level 2 to 4 lists three needs, and a card that stays on
    // its level lists one.
    for (int32_t level = reward.CurrentLv; level <= reward.FinalLv; ++level)
        reward.RequestLevelUpExps.push_back(ExpToLeave(level));
    if (reward.IsNew) UnlockHeadIcon(reward.Id);
    return reward;
}

void ReadGuarantees(int32_t poolId) {
    const auto* pool = AttributeData::CardPoolProbSoParser::Instance()->TryGetData(poolId);
    if (!pool) return Framework::DebugLogger::LogWarning("Can't find Card pool data. Id:{0}", poolId);
    PackModel& model = PackModel::Current();
    model.HighestGuaranteed = HVRarity::Normal;
    // The two lists are read in pairs, a rarity and its number of copies, so the shorter one sets
    // the end.
    for (size_t i = 0; i < std::min(pool->MinCond.size(), pool->MinNum.size()); ++i) {
        const auto rarity = static_cast<HVRarity>(pool->MinCond[i]);
        model.Guaranteed[rarity] = pool->MinNum[i];
        model.HighestGuaranteed = std::max(model.HighestGuaranteed, rarity);
    }
}

void ReadBook(int32_t packId) {
    const auto* pack = AttributeData::CardPackProbSoParser::Instance()->TryGetData(
        [&](const auto& row) { return row.GroupID == packId; });
    if (!pack) return Framework::DebugLogger::LogWarning("Can't find card pack prob data. Id:{0}", packId);
    // Outfits count from 1 in the table and from 0 here; 0 in the table gives the first one too.
    PackModel::Current().BookOutfitIndex = std::max(pack->Outfit - 1, 0);
    PackModel::Current().ShowLength = pack->Length;
}

}  // namespace

const std::vector<RewardData>& BoosterPackDataHelper::Rewards() { return PackModel::Current().Rewards; }
const std::vector<std::string>& BoosterPackDataHelper::HeadIcons() { return PackModel::Current().HeadIcons; }
int BoosterPackDataHelper::BookOutfitIndex() { return PackModel::Current().BookOutfitIndex; }
int BoosterPackDataHelper::ShowLength() { return PackModel::Current().ShowLength; }
HVRarity BoosterPackDataHelper::HighestRarityOfRewards() { return PackModel::Current().Highest; }

std::vector<RewardData> BoosterPackDataHelper::GetRewards(HVRewardType type) {
    // Filters a copy, so the model keeps its rewards of other types.
    std::vector<RewardData> rewards = Rewards();
    std::erase_if(rewards, [&](const RewardData& reward) { return reward.RewardType != type; });
    return rewards;
}

HVRarity BoosterPackDataHelper::DisguiseRarityOfRewards() {
    const PackModel& model = PackModel::Current();
    // The guarantee sets a floor: a highest rarity of 3 disguised as 2 still comes out as 3 if a 3
    // was promised.
    return std::max(Disguise(model.Highest, model.BookDisguiseChance), model.HighestGuaranteed);
}

// First lowers each reward that glows rarer than the book. If none reaches the book's rarity, one
// is raised to it: with 2 shown and rewards disguised as 1 and 0, the first whose true rarity is 2
// glows as 2, or failing that the first that is truly rarer.
void BoosterPackDataHelper::UpdateRewardsDisguiseRarity(HVRarity shown) {
    auto& rewards = PackModel::Current().Rewards;
    bool isMatched = false;
    for (RewardData& reward : rewards) {
        // Equal ones go on as well, since a reward that already glows like the book is the match
        // looked for.
        if (reward.DisguiseRarity < shown) continue;
        reward.DisguiseRarity = shown;
        isMatched = true;
    }
    if (isMatched) return;
    const auto rarityOf = [](const RewardData& reward) { return reward.CardData.Rarity; };
    auto real = std::ranges::find(rewards, shown, rarityOf);
    // The book itself may be disguised, as a rarity that none of its cards has.
    if (real == rewards.end())
        real = std::ranges::find_if(rewards, [&](const RewardData& reward) { return rarityOf(reward) > shown; });
    // Reached if no reward is truly as rare as the book, as with an empty list.
    if (real == rewards.end()) return Framework::DebugLogger::LogError("Can't find change data.");
    real->DisguiseRarity = shown;
}

void BoosterPackDataHelper::BeginShows() {
    PackModel& model = PackModel::Current();
    model.IsShowing = true;
    // On a poor line the claim's answer may follow its rewards late. What is older was never to be shown.
    const double age = Foundation::Clock::Current().UnscaledTime() - model.LastArrival;
    // Contents that came shortly before the shows began join the queue, so TakeArrival finds them
    // like later ones. With no arrival noted the age is infinite and nothing is queued.
    if (age < RequestGate::AnswerSeconds) model.Arrivals.push_back(model);
}

bool BoosterPackDataHelper::TakeArrival() {
    PackModel& model = PackModel::Current();
    if (model.Arrivals.empty()) return false;
    // The cast limits the assignment to the contents; the settings, IsShowing and the queue itself
    // aren't touched.
    static_cast<PackContents&>(model) = std::move(model.Arrivals.front());
    model.Arrivals.pop_front();
    return true;
}

void BoosterPackDataHelper::EndShows() {
    PackModel& model = PackModel::Current();
    model.IsShowing = false;
    // Has to come before the loop, which empties the queue. If something was left unshown, a show
    // that begins soon after can still pick it up.
    model.LastArrival = model.Arrivals.empty() ? -INFINITY : Foundation::Clock::Current().UnscaledTime();
    // Each take overwrites the one before, so the newest arrival ends up as the current contents.
    while (TakeArrival()) {
    }
}

// Leaves the queue and the time of the last arrival alone, so contents still waiting for their
// show outlive a reset.
void BoosterPackDataHelper::ResetData() {
    PackModel& model = PackModel::Current();
    model.Rewards.clear();
    model.HeadIcons.clear();
    model.Guaranteed.clear();
}

void BoosterPackDataHelper::OnReward(const HVCardPackRewardInfoDataList& event) {
    PackModel& model = PackModel::Current();
    // Keeps just the contents. The event is worked out in the model itself, as the helpers write
    // there, and this copy brings back what is on screen.
    const PackContents onShow = model;
    ResetData();
    ReadGuarantees(event.PoolId);
    for (const HVCardPackRewardInfoData& entry : event.DataList) {
        RewardData reward;
        reward.RewardType = static_cast<HVRewardType>(entry.RewardType);
        reward.Id = entry.RewardId;
        reward.Amount = entry.Amount;
        if (reward.IsCard()) {
            for (const HVCardInfoDataWithExtraOrb& change : event.UpdatedCardList) {
                // A card is recorded through the change with its id, which carries the final level
                // and experience. Without such a change it gets no entry.
                if (change.InfoData && change.InfoData->CardId == reward.Id)
                    model.Rewards.push_back(CardReward(reward, change));
            }
        } else if (IsCurrencyReward(reward.RewardType)) {
            model.Rewards.push_back(reward);
        } else {
            Framework::DebugLogger::LogError("Error reward type. + {0}", reward.RewardType);
        }
    }
    ReadBook(event.CardPackId);
    model.Highest = HVRarity::Normal;
    for (const RewardData& reward : model.Rewards)
        model.Highest = std::max(model.Highest, reward.CardData.Rarity);
    const bool hasCards = std::ranges::any_of(model.Rewards, &RewardData::IsCard);
    // During a show the new contents wait in the queue and the old ones return to view; without
    // cards they aren't queued. Outside a show they stay in view, and the time is noted for
    // BeginShows.
    if (model.IsShowing) {
        if (hasCards) model.Arrivals.push_back(model);
        static_cast<PackContents&>(model) = onShow;
    } else if (hasCards) {
        model.LastArrival = Foundation::Clock::Current().UnscaledTime();
    }
}

void BoosterPackDataHelper::TempAddReward(const HVCardPackRewardInfoData& reward,
                                          const HVCardInfoDataWithExtraOrb& change) {
    // Wraps a single card as an event, so it takes the same path as a whole pack.
    HVCardPackRewardInfoDataList event;
    event.DataList = std::vector{reward};
    event.UpdatedCardList = std::vector{change};
    OnReward(event);
}

void BoosterPackDataHelper::OnStart() {
    PackModel& model = PackModel::Current();
    model.Arrivals.clear();  // of a scene that was left during its shows
    // With the queue emptied first, this takes nothing over and clears the time of the last
    // arrival, so the next show can't pick up old contents.
    EndShows();
    const GameSystemConfig& config = GameSystemConfig::Instance();
    model.Disguisable = config.CanDisguisesRarity;
    model.CardDisguiseChance = config.DisguisesObjProbability;
    model.BookDisguiseChance = config.DisguisesOpenBookProbability;
    HVMiscDataAgent::Instance().OnEventRewardCallback.Add(this, &BoosterPackDataHelper::OnReward);
    MessageSystem::MessageCmd::TempBoosterPackAddReward.AddListener(this, &BoosterPackDataHelper::TempAddReward);
}

void BoosterPackDataHelper::OnDestroy() {
    // The model is a system of the game, so it is left alone while the game itself shuts down.
    if (!Engine::Game::Current().IsQuitting()) Release();
}

}  // namespace Tavro::Gameplay::Halvane
