#pragma once

#include "screens/lobby/entry_checks.h"

namespace Tavro::Gameplay::Halvane {

/// The rank-up show, for a stage that neither this device nor the server knows the player to have seen. It leaves the
/// stage and the scores for the show in the settings.
class UIRankUpChecker : public CheckerBase {
public:
    static constexpr char OldRankScoreKey[] = "MiscInfoData.OldRankScore";
    static constexpr char NewRankScoreKey[] = "MiscInfoData.NewRankScore";
    static constexpr char RankStageKey[] = "MiscInfoData.RankStage";

    static void Describe(Engine::Type<UIRankUpChecker>& type) { type.Inherit<CheckerBase>(); }

private:
    void OnStart() override;
    void OnRefreshMiscInfoData();
    bool FinishWaiting() const override { return _checked; }
    bool ShowUI() const override { return _showRankUP; }

    bool _checked = false, _showRankUP = false;
};

}  // namespace Tavro::Gameplay::Halvane
