/*
 * Fills two process-wide tables row by row, ranks by id and rank ids by pack, and lends them out
 * by const reference.
 */
#include "simulation/catalogue/rank_settings.h"

namespace Tavro::Gameplay::Halvane {
namespace {

struct RankSettings {
    Foundation::SlotMap<int32_t, HVRankSettingData> Ranks;
    Foundation::SlotMap<int32_t, int32_t> CashPacks;
};

RankSettings& TheRankSettings() {
    static RankSettings data;
    return data;
}

}  // namespace

void HVRankSettingDataMgr::ReloadSingle(const IRankSettingAttrData& row) {
    TheRankSettings().Ranks[row.ID] = {row.ID, row.RankMin};
    // A pack id of 0 makes no entry. When two rows name the same pack, the later row's rank wins.
    if (row.RankUpCashPack != 0) TheRankSettings().CashPacks[row.RankUpCashPack] = row.ID;
}

const Foundation::SlotMap<int32_t, HVRankSettingData>& HVRankSettingDataMgr::Ranks() { return TheRankSettings().Ranks; }
const Foundation::SlotMap<int32_t, int32_t>& HVRankSettingDataMgr::RankOfCashPack() {
    return TheRankSettings().CashPacks;
}

void HVRankSettingDataMgr::Clear() { TheRankSettings() = {}; }

}  // namespace Tavro::Gameplay::Halvane
