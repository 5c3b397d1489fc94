/*
 * Works out whether the rank-up show is due. The score known at the start is stored as the old
 * one; a refresh then ends the wait and, given a record, stores the new score and stage.
 */
#include "screens/ranks/rank_up_checker.h"

#include "engine/store/settings_store.h"
#include "services/agents/misc_data_agent.h"

namespace Tavro::Gameplay::Halvane {

void UIRankUpChecker::OnStart() {
    auto& agent = HVMiscDataAgent::Instance();
    if (const auto* record = agent.MiscInfoData())
        Engine::SettingsStore::Current().SetInt(OldRankScoreKey, record->RankScore);
    agent.MiscInfoDataCallback.Add(this, &UIRankUpChecker::OnRefreshMiscInfoData);
}

void UIRankUpChecker::OnRefreshMiscInfoData() {
    _checked = true;
    const auto* record = HVMiscDataAgent::Instance().MiscInfoData();
    if (!record) return;
    auto& store = Engine::SettingsStore::Current();
    const int32_t stage = record->RankStage;
    // Must come before the stage is stored below, or the comparison could never find a rise.
    if (stage > 1 && store.GetInt(RankStageKey) < stage && record->RankStageMaxRead < stage) _showRankUP = true;
    store.SetInt(NewRankScoreKey, record->RankScore);
    store.SetInt(RankStageKey, stage);
}

}  // namespace Tavro::Gameplay::Halvane
