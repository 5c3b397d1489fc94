/*
 * Turns a score or a rank stage into a badge by way of the rank table, and shows the player's own
 * rank from their record. A score is first mapped to a stage, so both loaders end in the same
 * lookup.
 */
#include "screens/title_bar/rank_icons.h"

#include "services/agents/misc_data_agent.h"
#include "tables/economy_rows.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// The loop runs through the whole table and keeps the last row reached: with minimums 0, 100 and
// 200, a score of 150 gives stage 2.
int32_t RankStageOfScore(int32_t score) {
    const auto* ranks = AttributeData::RankSettingSoParser::Instance();
    int32_t stage = 1;
    for (size_t i = 0; ranks && i < ranks->Data().size(); ++i) {
        if (ranks->Data()[i].RankMin <= score) stage = static_cast<int32_t>(i) + 1;
    }
    return stage;
}

void LoadRankIcon(int32_t rankStage, const Engine::Ref<Engine::CanvasImage>& image) {
    const auto* ranks = AttributeData::RankSettingSoParser::Instance();
    if (const auto* rank = ranks ? ranks->TryGetData(rankStage) : nullptr)
        Core::UI::SetPicture(image, std::to_string(rank->RankBadgeId), SpriteSystem::SpriteType::Ladder);
}

void LoadRankIconByScore(int32_t score, const Engine::Ref<Engine::CanvasImage>& image) {
    LoadRankIcon(RankStageOfScore(score), image);
}

// Shows once right away for a record that is already there; without one, the callback does the
// first drawing.
void UIOwnRank::OnStart() {
    HVMiscDataAgent::Instance().MiscInfoDataCallback.Add(this, &UIOwnRank::Show);
    Show();
}

void UIOwnRank::Show() {
    const auto* record = HVMiscDataAgent::Instance().MiscInfoData();
    if (!record) return;
    LoadRankIcon(record->RankStage, _badge);
    UISafeSet::SetText(_stage, record->RankStage);
}

void UIOwnRank::Describe(Engine::Type<UIOwnRank>& type) { type.Fields(TAVRO_MEMBERS(UIOwnRank, _badge, _stage)); }

}  // namespace Tavro::Gameplay::Halvane
