#include "screens/profile/player_info.h"

#include <utility>

#include "battle/screens/cards/ui_card.h"
#include "battle/session/battle_agent.h"
#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "framework/delay_do_helper.h"
#include "framework/message_cmd.h"
#include "screens/decks/ui_deck_unit.h"
#include "screens/social/social_texts.h"
#include "screens/title_bar/rank_icons.h"
#include "services/agents/billboard_agent.h"
#include "services/agents/card_agent.h"
#include "services/agents/head_icon_agent.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "tables/account_rows.h"
#include "ui/cards/battle_card.h"
#include "ui/game_system_config.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIWinCountUnit::Show(const HVWinCountInfoData& wins, int32_t mostWins) {
    const auto* profession =
        GameSystemConfig::Instance().GetProfessionElement(static_cast<HVProfession>(wins.StatisticsType));
    Core::UI::SetPicture(ProfessionIconImage, profession ? profession->SimpleIcon : "",
                         SpriteSystem::SpriteType::ElementIcon);
    UISafeSet::SetText(WinCountText, wins.WinCount);
    if (WinCountBarImage)
        WinCountBarImage->SetFillAmount(static_cast<float>(wins.WinCount) / static_cast<float>(mostWins));
}

void UIWinCountUnit::Describe(Engine::Type<UIWinCountUnit>& type) {
    type.Fields(TAVRO_MEMBERS(UIWinCountUnit, ProfessionIconImage, WinCountText, WinCountBarImage));
}

void UIPlayerInfoHelper::OnCreate() {
    using Self = UIPlayerInfoHelper;
    if (_copyDeckButton) _copyDeckButton->OnClick.Add(this, &Self::CopyDeck);
    if (_confirmLackCardButton) _confirmLackCardButton->OnClick.Add(this, &Self::ConfirmCopyWithLackCardHandler);
    if (_promoteButton) _promoteButton->OnClick.Add(this, [this] { ChangePrivilege(/*isPromotion=*/true); });
    if (_shiftButton)
        _shiftButton->OnClick.Add(this, [this] {
            AskFirst("Transfer", {this, [this] { ChangePrivilege(/*isPromotion=*/true); }});
        });
    if (_demoteButton) _demoteButton->OnClick.Add(this, [this] { ChangePrivilege(/*isPromotion=*/false); });
    if (_kickOutButton) _kickOutButton->OnClick.Add(this, [this] { AskFirst("Expel", {this, &Self::Expel}); });
    if (_confirmNameButton)
        HVMiscDataAgent::Instance().LockWhileAwaited(*_confirmNameButton, {MiscDataCode::ReqChangeName});
}

void UIPlayerInfoHelper::OnStart() {
    Engine::SceneObject* pattern = _winCountGroup ? _winCountGroup->Child(0) : nullptr;
    if (!pattern) return;
    _winCountSource = pattern->Get<UIWinCountUnit>();
    pattern->SetActive(false);
}

void UIPlayerInfoHelper::OnDestroy() {
    if (!Engine::Game::Current().IsQuitting()) MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();
}

// ---- Player and deck

void UIPlayerInfoHelper::SetSelfInfo() {
    if (std::exchange(_hasSetInfo, true)) return;
    _isOtherPlayer = false;
    MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();

    HVMiscDataAgent& records = HVMiscDataAgent::Instance();
    records.ChangeNameCallback.Add(this, &UIPlayerInfoHelper::OnChangeName);
    HVHeadIconAgent::Instance().OnSelect.Add(this, &UIPlayerInfoHelper::ShowHeadIcon);
    HVBillboardAgent::Instance().OnEventGetSelfRankThisSeasonCallBack.Add(this, &UIPlayerInfoHelper::ShowRankNumber);
    ShowRankNumber(0);
    HVBillboardAgent::Instance().SendReqGetSelfRankThisSeason();

    const HVMiscDataInfoData* record = records.MiscInfoData();
    ShowPlayer(HVBattleAgent::Instance().PlayerName, records.PlayerID(), record);
    ShowHeadIcon(HVHeadIconAgent::Instance().CurrentIcon());
    QueryGuild(record ? record->GuildId : 0);

    const HVCardAgent& cards = HVCardAgent::Instance();
    const HVDeckInfoData* deck = cards.FindDeck(cards.SelectedDeckID());
    UISafeSet::SetActive(_usingDeck, deck != nullptr);
    if (!deck) return Framework::DebugLogger::LogWarning("[UIPlayerInfoHelper] No deck {0}", cards.SelectedDeckID());
    if (_usingDeck) _usingDeck->SetDeckInfo(*deck);
    std::vector<HVCardInfoData> owned;
    for (const int32_t id : deck->CardList) {
        if (const HVCardInfoData* card = cards.FindCard(id)) owned.push_back(*card);
    }
    ShowCards(owned);
}

void UIPlayerInfoHelper::SetOtherPlayerInfo(const HVPlayerOnQueryInfoData& info, int32_t rankNumber,
                                            int64_t activityGuildId) {
    if (std::exchange(_hasSetInfo, true)) return;
    _isOtherPlayer = true;
    MessageSystem::MessageCmd::IsOtherPlayerInfo.Set();
    _otherPlayerInfo = info;

    const HVMiscDataInfoData* record = info.MiscData ? &*info.MiscData : nullptr;
    ShowPlayer(PlayerWords(info.PlayerName), info.PlayerId, record);
    ShowRankNumber(rankNumber);
    if (record) ShowHeadIconOfRow(record->SelectedHeadIconId);
    QueryGuild(record && record->GuildId > 0 ? record->GuildId : activityGuildId);

    UISafeSet::SetActive(_usingDeck, info.Deck.has_value());
    if (_usingDeck && info.Deck) _usingDeck->SetDeckInfo(*info.Deck);
    ShowCards(info.CardList);
}

void UIPlayerInfoHelper::ShowPlayer(const std::string& name, int64_t playerId, const HVMiscDataInfoData* record) {
    UISafeSet::SetActive(_copyDeckButton, _isOtherPlayer);
    UISafeSet::SetActive(_privateInfo, !_isOtherPlayer);
    UISafeSet::SetText(_playerNameText, PlayerWords(name));
    UISafeSet::SetText(_nameInputField, PlayerWords(name));
    UISafeSet::SetText(_playerIDText, playerId);
    if (!record) return;
    UISafeSet::SetText(_rankScoreText, record->RankScore);
    LoadRankIcon(record->RankStage, _rankIconImage);
}

void UIPlayerInfoHelper::ShowRankNumber(int32_t rankNumber) {
    UISafeSet::SetText(_rankNumberText, rankNumber);
    UISafeSet::SetParentActive(_rankNumberText, rankNumber > 0);
}

void UIPlayerInfoHelper::ShowHeadIcon(const std::string& name) {
    if (!name.empty()) Core::UI::SetPicture(_playerIconImage, name, SpriteSystem::SpriteType::HeadIcon);
}

void UIPlayerInfoHelper::ShowHeadIconOfRow(int32_t headIconId) {
    const auto* table = AttributeData::IconAvatarSoParser::Instance();
    if (const auto* row = table ? table->TryGetData(headIconId) : nullptr) ShowHeadIcon(row->IconId);
}

void UIPlayerInfoHelper::ShowCards(const std::vector<HVCardInfoData>& records) {
    std::vector<Card> cards;
    int32_t cost = 0;
    for (const HVCardInfoData& record : records) {
        const HVCardData* data = HVUnitDataMgr::GetCardData(record.CardId, record.CardLevel, /*isStrictMode=*/true);
        if (!data) continue;
        cards.push_back(std::make_shared<BattleCard>(*data));
        cost += data->Cost;
    }
    if (!cards.empty()) {
        const float average = static_cast<float>(cost) / static_cast<float>(cards.size());
        UISafeSet::SetText(_usingDeckCostText, Foundation::TextOf(average, "F1"));
    }
    if (_usingCardGroup) {
        _usingCards.Bind(*_usingCardGroup, [this](UICardUnit& unit, const Card& card) {
            UICard::Of(unit).Show(card, /*addUpdateEvent=*/!_isOtherPlayer);
        });
    }
    _usingCards.Show(std::move(cards));
}

// ---- A new name

void UIPlayerInfoHelper::ConfirmChangeName(Engine::TweenAnimation* closeTween) {
    if (closeTween) _closeTween = closeTween;
    if (!_nameInputField) return;
    auto& agent = HVMiscDataAgent::Instance();
    agent.SendReqChangeName(_nameInputField->Content());
    // It also keeps the player from "Cancel", which could take nothing back.
    if (agent.IsAwaited(MiscDataCode::ReqChangeName)) MessageSystem::MessageCmd::ActivateWaitingUI.BroadcastIfHeard();
}

void UIPlayerInfoHelper::OnChangeName(HVMiscDataAck ack, const std::string& name) {
    using Framework::DelayDoHelper;
    MessageSystem::MessageCmd::InactivateWaitingUI.BroadcastIfHeard();
    for (const auto& tip : {_usedNameText, _invalidNameText, _changeNameCDText})
        UISafeSet::SetActive(tip, false);
    _dueNameTip = nullptr;
    if (ack == HVMiscDataAck::Success) {
        UISafeSet::SetText(_playerNameText, name);
        if (!_closeTween) return;
        _closeTween->DoPlayBackwards();
        return DelayDoHelper::DelayDoAction({this, [this] { UISafeSet::SetActive(_playerNamePopUp, false); }},
                                            _closeTween->Duration);
    }
    if (ack == HVMiscDataAck::CheckValidStringFailed) _dueNameTip = _invalidNameText;
    if (ack == HVMiscDataAck::UseNameFailed) _dueNameTip = _usedNameText;
    if (ack == HVMiscDataAck::InChangeNameCd) _dueNameTip = _changeNameCDText;
    // After a blink, so that a second refusal for the same reason is noticed.
    DelayDoHelper::DelayDoAction({this, [this] { UISafeSet::SetActive(_dueNameTip, true); }}, 0.1f);
}

// ---- The record page

void UIPlayerInfoHelper::OnEnableRecordInfo() {
    if (!_winCountSource || std::exchange(_hasInitRecordInfo, true)) return;
    if (_isOtherPlayer) {
        const HVPlayerOnQueryInfoData& info = *_otherPlayerInfo;
        ShowWinCounts(info.WinCountList.value_or(HVWinCountInfoDataList()));
        return ShowRecord(info.MiscData ? &*info.MiscData : nullptr, info.CardCount);
    }
    HVMiscDataAgent& records = HVMiscDataAgent::Instance();
    records.OnEventRetrieveWinCountCallback.Add(this, &UIPlayerInfoHelper::ShowWinCounts);
    records.SendReqRetrieveWinCount();
    ShowRecord(records.MiscInfoData(), std::ssize(HVCardAgent::Instance().CardList()));
}

void UIPlayerInfoHelper::ShowRecord(const HVMiscDataInfoData* record, int64_t cardCount) {
    UISafeSet::SetText(_ownedCountText, cardCount);
    UISafeSet::SetText(_allCountText, AvailableCardCount());
    if (!record) return;
    UISafeSet::SetText(_currentBestScoreText, record->RankScoreMaxThisSeason);
    LoadRankIconByScore(record->RankScoreMaxThisSeason, _currentBestIconImage);
    UISafeSet::SetText(_bestScoreText, record->RankScoreMaxAllTime);
    LoadRankIconByScore(record->RankScoreMaxAllTime, _bestIconImage);
}

void UIPlayerInfoHelper::ShowWinCounts(const HVWinCountInfoDataList& list) {
    // The rows are made once, whoever else asks for the counts.
    HVMiscDataAgent::Instance().OnEventRetrieveWinCountCallback.Remove(this, &UIPlayerInfoHelper::ShowWinCounts);
    const WinCounts counts = WinCounts::Of(list);
    if (counts.FullWins) UISafeSet::SetText(_fullWinCountText, *counts.FullWins);
    if (counts.Wins) UISafeSet::SetText(_winCountText, *counts.Wins);
    UISafeSet::SetActive(_noWinsHint, counts.ByProfession.empty());
    for (const HVWinCountInfoData& wins : counts.ByProfession) {
        Engine::SceneObject* row = _winCountSource->Object().Clone(_winCountGroup.Get());
        row->SetActive(true);
        row->Get<UIWinCountUnit>()->Show(wins, counts.ByProfession.front().WinCount);
    }
}

void UIPlayerInfoHelper::Describe(Engine::Type<UIPlayerInfoHelper>& type) {
    using Self = UIPlayerInfoHelper;
    type.Fields(TAVRO_MEMBERS(
        Self, _playerIconImage, _playerNameText, _playerIDText, _privateInfo, _rankIconImage, _rankScoreText,
        _rankNumberText, _unionInfo, _unionBadgeImage, _unionNameText, _unionTitleText, _promoteButton, _shiftButton,
        _demoteButton, _kickOutButton, _invitePVPButton, _usingDeckCostText, _usingDeck, _usingCardGroup,
        _copyDeckButton, _cardLessPopUp, _lackCardGroup, _confirmLackCardButton, _copyDeckUI, _playerNamePopUp,
        _nameInputField, _confirmNameButton, _usedNameText, _invalidNameText, _changeNameCDText, _currentBestIconImage,
        _bestIconImage, _currentBestScoreText, _bestScoreText, _winCountGroup, _noWinsHint, _winCountText,
        _fullWinCountText, _ownedCountText, _allCountText));
    type.Operation("SetSelfInfo", &Self::SetSelfInfo).Operation("OnEnableRecordInfo", &Self::OnEnableRecordInfo);
    type.Operation("ConfirmChangeName", &Self::ConfirmChangeName);
}

}  // namespace Tavro::Gameplay::Halvane
