#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <utility>

#include "simulation/catalogue/attribute_rows.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

/// One step of a reward event at one rank. The client stores records that extend this with what screens show.
struct HVEventRewardData {
    int32_t ID = 0;
    int32_t Rank = 0;
    int32_t Arg = 0;  ///< the step's threshold
    HVEventRewardType EventID{};
    int32_t EventSubID = 0;  ///< the step, counted from 1
    HVRewardType RewardType{};
    int32_t RewardArg = 0;

    HVEventRewardData() = default;
    explicit HVEventRewardData(const IEventRewardAttrData& row);
    virtual ~HVEventRewardData() = default;
};

/// The rewards of all events by rank, event and step.
class HVEventRewardDataMgr {
public:
    /// Throws std::invalid_argument for a reward that can't be paid.
    template <std::derived_from<HVEventRewardData> T>
    static void ReloadSingle(T reward) {
        Store(std::make_shared<const T>(std::move(reward)));
    }

    // Null when there is none. In strict mode the log says what is missing.

    static const HVEventRewardData* TryGetRewardData(int32_t rank, HVEventRewardType type, int32_t subId,
                                                     bool isStrictMode);
    /// The first step whose threshold exceeds `arg`: what is to be reached next.
    static const HVEventRewardData* TryGetRewardDataWithArgUp(int32_t rank, HVEventRewardType type, int32_t arg);
    /// The last step whose threshold doesn't exceed `arg`: what has been reached.
    static const HVEventRewardData* TryGetRewardDataWithArgDown(int32_t rank, HVEventRewardType type, int32_t arg);

    static void Clear();

private:
    static void Store(std::shared_ptr<const HVEventRewardData> reward);
};

}  // namespace Tavro::Gameplay::Halvane
