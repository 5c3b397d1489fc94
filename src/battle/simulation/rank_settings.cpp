/*
 * Holds the rank settings and an index from cash pack to rank, both filled row by row through
 * ReloadSingle and emptied together by Clear.
 */
#include "battle/simulation/rank_settings.h"

namespace Tavro::Gameplay::Halvane {
namespace {

struct RankSettings {
    Foundation::SlotMap<int32_t, HVRankSettingData> Ranks;
    Foundation::SlotMap<int32_t, int32_t> CashPacks;
};

RankSettings& Data() {
    static RankSettings data;
    return data;
}

}  // namespace

void HVRankSettingDataMgr::ReloadSingle(const IRankSettingAttrData& row) {
    Data().Ranks[row.ID] = {row.ID, row.RankMin};
    // 0 stands for no pack and is left out. If two ranks name the same pack, the row loaded last
    // wins.
    if (row.RankUpCashPack != 0) Data().CashPacks[row.RankUpCashPack] = row.ID;
}

const Foundation::SlotMap<int32_t, HVRankSettingData>& HVRankSettingDataMgr::Ranks() { return Data().Ranks; }
const Foundation::SlotMap<int32_t, int32_t>& HVRankSettingDataMgr::RankOfCashPack() { return Data().CashPacks; }

void HVRankSettingDataMgr::Clear() { Data() = {}; }

}  // namespace Tavro::Gameplay::Halvane
