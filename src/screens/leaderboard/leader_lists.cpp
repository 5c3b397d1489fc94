/*
 * Fills a leaderboard row from an entry and describes the row and info panel types to the engine.
 * Board rows and the player's own row both go through SetInfo; they differ in where the rank badge
 * comes from.
 */
#include "screens/leaderboard/leader_lists.h"

#include <utility>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "foundation/text.h"
#include "screens/social/head_icon.h"
#include "screens/social/social_texts.h"
#include "screens/title_bar/rank_icons.h"
#include "services/agents/misc_data_agent.h"

namespace Tavro::Gameplay::Halvane {

void UILeaderUnit::SetInfo(const HVBillboardBaseInfoData& entry, const std::string& scoreText,
                           Engine::Asset<Engine::Sprite> mainPicture, std::optional<int32_t> rankStage) {
    _playerId = entry.PlayerId;
    _rank = entry.Rank;
    UISafeSet::SetText(LeaderRankText, entry.Rank);
    // An entry without a place has Rank 0, so the whole rank block is hidden rather than showing a
    // zero.
    UISafeSet::SetParentActive(LeaderRankText, entry.Rank > 0);
    UISafeSet::SetText(PlayerNameText, PlayerWords(entry.PlayerName));
    UISafeSet::SetText(GuildNameText, PlayerWords(entry.GuildName));
    UISafeSet::SetParentActive(GuildNameText, !entry.GuildName.empty());
    UISafeSet::SetText(ScoreText, scoreText);
    // Medal i belongs to place i + 1: for Rank 2 only _medals[1] is on, and a rank beyond the list
    // turns all of them off.
    for (size_t i = 0; i < _medals.size(); ++i)
        UISafeSet::SetActive(_medals[i], std::cmp_equal(i + 1, entry.Rank));
    SetHeadIcon(PlayerIconImage, entry.PlayerIcon);
    if (MainImage && mainPicture) MainImage->SetSprite(std::move(mainPicture));
    if (!RankIconImage) return;
    // A known stage wins over the score. A score text that is no number leaves the badge as it
    // was.
    if (rankStage) {
        LoadRankIcon(*rankStage, RankIconImage);
    } else if (int32_t score = 0; Foundation::ParseNumber(scoreText, score)) {
        LoadRankIconByScore(score, RankIconImage);
    }
}

void UILeaderUnit::SetOwnInfo(const HVBillboardBaseInfoData& entry, const std::string& scoreText) {
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    // Without a misc record the stage stays empty, and SetInfo falls back to the score.
    SetInfo(entry, scoreText, nullptr, record ? std::optional<int32_t>(record->RankStage) : std::nullopt);
}

void UILeaderUnit::Describe(Engine::Type<UILeaderUnit>& type) {
    using Self = UILeaderUnit;
    type.Inherit<UIUnit>();
    type.Fields(TAVRO_MEMBERS(Self, LeaderRankText, PlayerNameText, GuildNameText, ScoreText, PlayerIconImage,
                              MainImage, RankIconImage, _medals));
}

void UILeaderBoardInfoBase::Describe(Engine::Type<UILeaderBoardInfoBase>& type) {
    type.Fields(TAVRO_MEMBERS(UILeaderBoardInfoBase, _seasonTimeInfoUI, _playerInfoUI));
}

}  // namespace Tavro::Gameplay::Halvane
