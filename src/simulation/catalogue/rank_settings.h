#pragma once

#include <cstdint>

#include "foundation/slot_map.h"
#include "simulation/catalogue/attribute_rows.h"

namespace Tavro::Gameplay::Halvane {

/// From which score on a rank is held.
struct HVRankSettingData {
    int32_t Id = 0;
    int32_t RankScore = 0;
};

/// The ranks, and which rank-up pack belongs to which.
class HVRankSettingDataMgr {
public:
    static void ReloadSingle(const IRankSettingAttrData& row);

    /// By rank id.
    static const Foundation::SlotMap<int32_t, HVRankSettingData>& Ranks();
    /// The rank id by the pack that is sold on reaching it.
    static const Foundation::SlotMap<int32_t, int32_t>& RankOfCashPack();

    static void Clear();
};

}  // namespace Tavro::Gameplay::Halvane
