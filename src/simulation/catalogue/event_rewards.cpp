/*
 * Keeps event rewards in one table shared by the whole program, nested by rank, event and step,
 * and answers lookups in it. Rewards enter through ReloadSingle, which hands them to Store. The
 * two searches by threshold walk the steps upwards from 1 through TryGetRewardData until one is
 * missing, so an event's steps must be numbered without gaps and their thresholds must rise.
 */
#include "simulation/catalogue/event_rewards.h"

#include <stdexcept>

#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/slot_map.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::ShareLogger;
using Foundation::SlotMap;
using Steps = SlotMap<int32_t, std::shared_ptr<const HVEventRewardData>>;

// Built on the first call, so it is ready even for code that runs during static initialisation.
SlotMap<int32_t, SlotMap<HVEventRewardType, Steps>>& AllRewards() {
    static SlotMap<int32_t, SlotMap<HVEventRewardType, Steps>> rewards;
    return rewards;
}

}  // namespace

HVEventRewardData::HVEventRewardData(const IEventRewardAttrData& row)
    : ID(row.ID),
      Rank(row.Rank),
      Arg(row.Arg),
      EventID(static_cast<HVEventRewardType>(row.EventID)),
      EventSubID(row.EventSubID),
      RewardType(static_cast<HVRewardType>(row.RewardType)),
      RewardArg(row.RewardArg) {}

// Holding the reward by shared pointer to the base keeps a derived record whole.
void HVEventRewardDataMgr::Store(std::shared_ptr<const HVEventRewardData> reward) {
    if (reward->RewardType == HVRewardType::Diamond) {
        throw std::invalid_argument(
            Foundation::Format("[HVCardPackProbDataMgr.Reload] Unsupport RewardType {0} of EventRewardData {1}",
                               reward->RewardType, reward->ID));
    }
    // Missing levels of the table are created on the way. A reward with the same rank, event and
    // step replaces the earlier one, and the table lets go of that, so pointers handed out before
    // shouldn't be kept across a reload.
    AllRewards()[reward->Rank][reward->EventID][reward->EventSubID] = std::move(reward);
}

const HVEventRewardData* HVEventRewardDataMgr::TryGetRewardData(int32_t rank, HVEventRewardType type, int32_t subId,
                                                                bool isStrictMode) {
    // Outside strict mode the messages go to a null logger, because the threshold searches run
    // into a missing step as their normal end.
    auto& logger =
        isStrictMode ? static_cast<Foundation::ILogger&>(ShareLogger::Instance()) : Foundation::NullLogger::Default();
    const auto* events = AllRewards().Find(rank);
    if (!events) {
        logger.Error("[HVEventRewardDataMgr.TryGetRewardData] No RewardData of rank {0}", rank);
        return nullptr;
    }
    const auto* steps = events->Find(type);
    if (!steps) {
        logger.Error("[HVEventRewardDataMgr.TryGetRewardData] No RewardData of RewardType {0} in rank {1}", type, rank);
        return nullptr;
    }
    const auto* reward = steps->Find(subId);
    if (!reward) {
        logger.Error("[HVEventRewardDataMgr.TryGetRewardData] No RewardData of SubId {0} in RewardType {1} in rank {2}",
                     subId, type, rank);
        return nullptr;
    }
    // The table still owns the reward; the caller only borrows it.
    return reward->get();
}

// With thresholds 10, 20 and 30, an `arg` of 20 passes steps 1 and 2 and returns step 3, as an
// equal threshold counts as reached. From 30 on the walk finds no step 4 and returns null.
const HVEventRewardData* HVEventRewardDataMgr::TryGetRewardDataWithArgUp(int32_t rank, HVEventRewardType type,
                                                                         int32_t arg) {
    for (int32_t step = 1;; ++step) {
        const auto* reward = TryGetRewardData(rank, type, step, false);
        if (!reward || arg < reward->Arg) return reward;
    }
}

// With thresholds 10, 20 and 30, an `arg` of 20 stops at step 3 and returns step 2. Below 10 the
// result is null, and from 30 on it is step 3.
const HVEventRewardData* HVEventRewardDataMgr::TryGetRewardDataWithArgDown(int32_t rank, HVEventRewardType type,
                                                                           int32_t arg) {
    const HVEventRewardData* reached = nullptr;
    for (int32_t step = 1;; ++step) {
        const auto* reward = TryGetRewardData(rank, type, step, false);
        if (!reward || arg < reward->Arg) return reached;
        reached = reward;
    }
}

void HVEventRewardDataMgr::Clear() { AllRewards().clear(); }

}  // namespace Tavro::Gameplay::Halvane
