/*
 * Fills the ladder screen from the rank table and the player's record. On start the rows are
 * reversed, one entry is made per row, and each entry sets its header at once but keeps a pointer
 * to its row. The rest is built from that pointer when the entry first unfolds, which for the
 * player's own stage is straight away. A routine then scrolls to that entry once the layout has
 * settled. The pack and card helpers at the top also serve the rank-up show.
 */
#include "screens/ranks/rank_intro.h"

#include <algorithm>
#include <utility>

#include "battle/screens/cards/ui_card.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "engine/text/localisation.h"
#include "framework/message_cmd.h"
#include "screens/collection/card_models.h"
#include "screens/collection/sort_card_helper.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/event_rewards.h"
#include "tables/economy_rows.h"
#include "ui/cards/battle_card.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Without a reward row for this step the unit is left as it was.
void LoadRewardPack(int32_t rank, HVEventRewardType event, int32_t step, const Engine::Ref<UIPackUnit>& unit) {
    if (const auto* reward = HVEventRewardDataMgr::TryGetRewardData(rank, event, step, /*isStrictMode=*/true))
        LoadPack(reward->RewardArg, unit);
}

/// Translated, where the text is also a term.
void ShowTableText(const Engine::Ref<Engine::Text>& label, const std::string& text) {
    Engine::Localisation::Current().Find(text) ? UISafeSet::SetLocalText(label, text) : UISafeSet::SetText(label, text);
}

}  // namespace

void LoadPack(int32_t packId, const Engine::Ref<UIPackUnit>& unit) {
    const auto* table = AttributeData::CardPackProbSoParser::Instance();
    if (!unit || !table) return;
    // Passes on all rows of the group, since one pack can span several.
    unit->SetProbData(table->GetDataList([packId](const auto& row) { return row.GroupID == packId; }));
    unit->LoadIconImage(/*showImage=*/true);
}

std::vector<std::shared_ptr<BattleCard>> CardsUnlockedAt(int32_t rankStage) {
    BattleCards cards;
    for (const HVCardData* record : CardsAtBeginLevel()) {
        // Each call wraps the records in new BattleCards; a stage that unlocks nothing gives an
        // empty list.
        if (record->RankStage == rankStage) cards.push_back(std::make_shared<BattleCard>(*record));
    }
    SortCardHelper::SortCard(SortType::Rarity, cards);
    return cards;
}

void UIRankInfoUnit::Show(const AttributeData::RankSettingAttrData& row, int32_t playersStage) {
    using SpriteSystem::SpriteType;
    const std::string& prefix = SpriteSystem::SpriteConfig::Instance().RankBackgroundPrefix;
    Core::UI::SetPicture(BackgroundImage, prefix + std::to_string(row.FieldId), SpriteType::Background);
    Core::UI::SetPicture(RankLevelImage, std::to_string(row.RankBadgeId), SpriteType::Ladder);
    ShowTableText(RankNameText, row.RankName);
    UISafeSet::SetText(RankScoreText, row.RankMin);
    // The row is kept by address, so it must outlive the entry's first unfolding. This and
    // _isReached must be set before Unfold below, which reads both.
    _unbuilt = &row;
    // With the player at stage 5, stages 1 to 5 count as reached and 5 alone as current.
    _isReached = playersStage >= row.ID;
    const bool isCurrent = playersStage == row.ID;
    UISafeSet::SetActive(CurrentMark, isCurrent);
    RankToggle->SetIsOnSilently(isCurrent);
    Unfold(isCurrent);
}

void UIRankInfoUnit::Unfold(bool isOn) {
    UISafeSet::SetActive(RankContent, isOn);
    if (!isOn || !_unbuilt) return;
    // Clearing the pointer as it is read makes later unfoldings switch the content without
    // building it again.
    const AttributeData::RankSettingAttrData& row = *std::exchange(_unbuilt, nullptr);
    auto cards = CardsUnlockedAt(row.ID);
    // The season block takes the place of the cards: it needs a stage that unlocks none and a
    // SettleRank that is not negative.
    const bool showsSeason = cards.empty() && row.SettleRank >= 0;
    UISafeSet::SetParentActive(UnlockCardsGroup, !cards.empty());
    UISafeSet::SetActive(SeasonInfoGroup, showsSeason);
    UISafeSet::SetActive(RankInfoGroup, true);
    if (!cards.empty()) ShowCards(std::move(cards));
    if (showsSeason && SeasonPack && row.SeasonPack >= 1) {
        SeasonPack->PackNameKey = row.SesonPackName;
        LoadPack(row.SeasonPack, SeasonPack);
    }
    UISafeSet::SetText(SettleScoreText, row.SettleRank);
    LoadRewardPack(row.ID, HVEventRewardType::DailyReward, 1, DailyPack1);
    LoadRewardPack(row.ID, HVEventRewardType::DailyReward, 3, DailyPack2);
    LoadRewardPack(row.ID, HVEventRewardType::GridReward, 1, OccupyPack);
    UISafeSet::SetText(WinOrbText, "+" + std::to_string(row.WinOrb));
    ShowTableText(UnionTipText, row.GuildDepiction);
    UISafeSet::SetActive(UnionTipText, !row.GuildDepiction.empty());
}

void UIRankInfoUnit::ShowCards(std::vector<std::shared_ptr<BattleCard>> cards) {
    if (!UnlockCardsGroup) return;
    _cards.Bind(*UnlockCardsGroup, [this](UICardUnit& unit, const std::shared_ptr<BattleCard>& card) {
        const bool isOwned =
            std::ranges::count(HVCardAgent::Instance().CardList(), card->ID, &HVCardInfoData::CardId) > 0;
        UICard& face = UICard::Of(unit);
        // Ownership and reach together pick the look. A missing card is grey, with the lack tip at
        // a reached stage and the lock tip at a later one; an owned card has neither tip.
        face.UseResult = isOwned && _isReached;
        face.Show(card);
        face.SetCardGrey(!isOwned);
        face.SetCardLackTip(!isOwned && _isReached);
        face.SetCardLockTip(!isOwned && !_isReached);
    });
    // The card's details then offer no level-up.
    _cards.OnClick.Add(this, [](UICardUnit&, const std::shared_ptr<BattleCard>&) {
        // The flag stays up after the click until OnDestroy clears it.
        MessageSystem::MessageCmd::IsOtherPlayerInfo.Set();
    });
    _cards.Show(std::move(cards));
}

void UIRankInfoUnit::Describe(Engine::Type<UIRankInfoUnit>& type) {
    using Self = UIRankInfoUnit;
    type.Inherit<UIUnit>();
    type.Required(TAVRO_MEMBERS(Self, RankToggle));
    type.Fields(TAVRO_MEMBERS(Self, RankContent, CurrentMark, BackgroundImage, RankLevelImage, RankNameText,
                              RankScoreText, UnlockCardsGroup, SeasonInfoGroup, SettleScoreText, SeasonPack, DailyPack1,
                              DailyPack2, OccupyPack, WinOrbText, SeasonRewardImage, RankInfoGroup, UnionTipText));
    type.Operation("Unfold", &Self::Unfold);
}

void UIRankIntroHelper::OnStart() {
    const auto* table = AttributeData::RankSettingSoParser::Instance();
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    if (!table || !record) return;
    auto rows = table->GetDataList([](const auto&) { return true; });
    std::ranges::reverse(rows);
    // The amount is set before the entries are fetched, because the loop below pairs entry i with
    // row i.
    _infoUnitGroup->SetCardAmount(static_cast<int>(rows.size()));
    const auto entries = _infoUnitGroup->CardList();
    for (size_t i = 0; i < entries.size(); ++i) {
        entries[i]->Show(*rows[i], record->RankStage);
        if (rows[i]->ID == record->RankStage) StartRoutine(ScrollTo(entries[i]));
    }
}

Engine::Routine UIRankIntroHelper::ScrollTo(Engine::Ref<UIRankInfoUnit> entry) {
    // The corners read below mean nothing until the layout has run.
    co_await Engine::NextFrame();  // in which the entries are laid out
    co_await Engine::NextFrame();
    Engine::Rectangle& content = Engine::Rectangle::Of(_infoUnitGroup->Object());
    const auto corners = content.WorldCorners();
    // Corner 1 is the top and corner 0 the bottom, so this is the share of the content that lies
    // above the entry's top edge.
    const float depth =
        (corners[1].y - Engine::Rectangle::Of(entry->Object()).WorldCorners()[1].y) / (corners[1].y - corners[0].y);
    const float travel = content.Height() - _scrollView->Viewport().Height();
    // Position 1 is the top and 0 the bottom. With content 2000 high and a viewport of 800, travel
    // is 1200: an entry 600 down has depth 0.3 and gives 1 - 600/1200 = 0.5, while one 1500 down
    // is capped at the bottom. Content that fits the viewport is not scrolled.
    if (travel > 0) _scrollView->SetVerticalPosition(1 - std::min(1.0f, depth * content.Height() / travel));
}

void UIRankIntroHelper::OnDestroy() {
    if (!Engine::Game::Current().IsQuitting()) MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();
}

void UIRankIntroHelper::Describe(Engine::Type<UIRankIntroHelper>& type) {
    type.Required(TAVRO_MEMBERS(UIRankIntroHelper, _scrollView, _infoUnitGroup));
}

}  // namespace Tavro::Gameplay::Halvane
