#include "screens/guild/guild_board.h"

#include <string>
#include <utility>

#include "battle/simulation/catalogue/event_rewards.h"
#include "engine/core/type_registry.h"
#include "engine/input/input.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "screens/guild/guild_detail.h"
#include "screens/social/social_texts.h"
#include "tables/client_records.h"
#include "tables/economy_rows.h"
#include "ui/framework/pictures/set_picture.h"
#include "ui/framework/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

void ShowRewardTier(const Engine::Ref<UIPackUnit>& tile, const HVEventRewardData* tier) {
    UISafeSet::SetActive(tile, tier != nullptr);
    if (!tile || !tier) return;
    tile->PackNameKey = static_cast<const HVEventRewardClientData*>(tier)->Name;
    tile->SetProbData(AttributeData::CardPackProbSoParser::Instance()->GetDataList(
        [tier](const auto& row) { return row.GroupID == tier->RewardArg; }));
    tile->LoadIconImage(/*showImage=*/true);
}

}  // namespace

void UIGuildBoardHelper::Start() {
    GuildBrowser::Start();
    _groupGuildMsgList->Bind(*_dataProvider, _playerInfoSceneName);
    if (_btnGetGuildReward)
        _btnGetGuildReward->OnClick.Add(this, [this] {
            _dataProvider->GetGuildReward();
            UISafeSet::SetActive(_selfGuildTerritoryReward, false);
        });
    _inputChatMsg->OnEndEdit.Add(this, [this](const std::string&) {
        if (!_inputChatMsg->WasCancelled() && !Engine::Input::Current().PointerWentDown()) SendTextMessage();
    });
    Subscribe();
    _dataProvider->RequestChatGuildMessage();
    SetSelfGuildInfo();
    _dataProvider->GetDataGuild(_dataProvider->GuildId());  // what is held may be of an earlier visit
}

void UIGuildBoardHelper::Subscribe() {
    UISocialDataProvider& provider = *_dataProvider;
    const auto askAgain = [this](HVGuildProxyAck) { _dataProvider->SetIdxGuildInfo(_dataProvider->IdxGuildInfo()); };
    provider.OnGuildGetReward().Add(this, askAgain);
    provider.OnGuildExpell().Add(this, askAgain);
    // The detail screen has closed by the time its set-up is answered.
    provider.OnGuildSetConfig().Add(this, [askAgain](HVGuildProxyAck ack) {
        ack == HVGuildProxyAck::Success ? askAgain(ack)
                                        : UIGuildDetailHelper::ShowRefusal(UISocialDataProvider::GetClientErrCode(ack));
    });
    provider.OnGuildQuit().Add(this, [](HVGuildProxyAck) { HVMiscDataAgent::Instance().SendReqRetrieve(); });
    provider.OnGetRecentMsgs().Add(this, &UIGuildBoardHelper::RefreshGuildMsgList);
    provider.MiscInfoDataCallback().Add(this, [this] {
        if (_dataProvider->GuildId() <= 0 && _msgChangeScene) _msgChangeScene->SendMessage();
    });
    provider.OnMiscGetGuildReward().Add(this, [this](HVMiscDataAck ack) {
        if (ack == HVMiscDataAck::Success && _msgCardPack) _msgCardPack->SendMessage();
    });
    provider.OnGuildGetData().Add(this, [this](HVGuildProxyAck ack, const HVGuildAgent::Guild& guild) {
        if (ack == HVGuildProxyAck::Success && guild && guild->GuildId == _dataProvider->GuildId()) SetSelfGuildInfo();
    });
    provider.OnInvitedMatch.Add(this, [this] {
        const auto& link = _dataProvider->BattleType == BattleInviteMode::BattleAll ? _senderBattlePreparation
                                                                                    : _senderBattleVersusRequest;
        if (link) link->SendMessage();
    });
}

// ---- The guild

void UIGuildBoardHelper::SetSelfGuildInfo() {
    const HVGuildAgent::Guild& guild = _dataProvider->SelfGuildInfo();
    UISafeSet::SetText(_selfGuildName, guild ? PlayerWords(guild->GuildName) : "");
    UISafeSet::SetText(_selfGuildRankScore, guild ? guild->GuildScore : 0);
    if (!guild) return UISafeSet::SetText(_selfGuildOnlineMemberCount, "0/0");
    Core::UI::SetGuildBadge(_selfGuildBadge, guild->GuildBadge);
    _dataProvider->SendQueryPlayerActivity(guild->MemberList, {this, &UIGuildBoardHelper::RefreshGuildMemberList},
                                           /*imminent=*/true);
    CheckReward(*guild);
    RefreshGuildMsgList();  // the authors' positions come with the guild
}

void UIGuildBoardHelper::RefreshGuildMemberList(const UISocialDataProvider::Presence* presence) {
    const HVGuildAgent::Guild& guild = _dataProvider->SelfGuildInfo();
    if (!presence || !guild) return;
    int64_t total = 0, online = 0;
    for (const HVPlayerActivityData& member : *presence) {
        total += member.RankScore;
        online += member.IsOnline || member.IsBattling;
    }
    UISafeSet::SetText(_selfGuildRankScore, total);
    UISafeSet::SetText(_selfGuildOnlineMemberCount, Foundation::Format("{0}/{1}", online, guild->MemberCount));
}

void UIGuildBoardHelper::CheckReward(const HVGuildInfoData& guild) {
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    if (!record) return;
    const auto reached = [record](int32_t score) {
        return HVEventRewardDataMgr::TryGetRewardDataWithArgDown(record->RankStage, HVEventRewardType::GuildReward,
                                                                 score);
    };
    const auto* current = reached(guild.RewardScore);
    const auto* claimable = reached(guild.LastRewardScore);
    const auto* next = HVEventRewardDataMgr::TryGetRewardDataWithArgUp(
        record->RankStage, HVEventRewardType::GuildReward, guild.RewardScore);
    ShowRewardTier(_guildRewardCurrent, current);
    ShowRewardTier(_guildRewardNext, next);
    ShowRewardTier(_guildRewardGet, claimable);
    UISafeSet::SetActive(_selfGuildTerritoryReward,
                         claimable && HVMiscDataAgent::Instance().ServerLocalTime() > record->GuildRewardTime);

    // Beyond the last tier, its step is shown as full.
    const auto* from = next || !current ? current : reached(current->Arg - 100);
    const int32_t base = from ? from->Arg : 0;
    const int32_t goal = (next ? next->Arg : current ? current->Arg : 0) - base;
    const int32_t score = next ? guild.RewardScore - base : goal;
    if (_guildRewardScoreRatio)
        _guildRewardScoreRatio->SetFillAmount(goal > 0 ? static_cast<float>(score) / static_cast<float>(goal) : 1);
    UISafeSet::SetText(_guildRewardScore, score);
    UISafeSet::SetText(_guildRewardScoreGoal, goal);
}

void UIGuildBoardHelper::OnPhysicsStep() {
    const float hidden = _scrlMsgList->Content()->Height() - _scrlMsgList->Viewport().Height();
    UISafeSet::SetActive(_btnNewMessage, hidden > 0 && _scrlMsgList->Position().y * hidden > 1);
    UISafeSet::SetActive(_unreadMark, _groupGuildMsgList->HasUnread());

    if (!_selfGuildTerritoryEvent) return;
    const auto left = _dataProvider->EventEndTime() - HVMiscDataAgent::Instance().ServerLocalTime();
    const bool isRunning = _dataProvider->IsOnEvent() && left.Ticks > 0;
    if (isRunning != _selfGuildTerritoryEvent->IsActiveSelf()) {
        _dataProvider->GetDataGuild(_dataProvider->GuildId());
        _selfGuildTerritoryEvent->SetActive(isRunning);
    }
    if (isRunning) UISafeSet::SetText(_guildRewardTime, EventCountdownText(left));
}

// ---- Talk and battles

void UIGuildBoardHelper::RefreshGuildMsgList() {
    const bool wasAtEnd = !_btnNewMessage || !_btnNewMessage->Object().IsActiveSelf();
    _groupGuildMsgList->Show(_dataProvider->GuildMsgs());
    if (_bJustSendMsg || wasAtEnd) GoToNewestMsg();
}

Engine::Routine UIGuildBoardHelper::GoToNewestMsgRoutine() {
    co_await Engine::EndOfFrame();
    _scrlMsgList->SetVerticalPosition(0);
    _groupGuildMsgList->SetAllRead();
    _bJustSendMsg = false;
}

void UIGuildBoardHelper::SendTextMessage() {
    if (!Foundation::Trim(_inputChatMsg->Content()).empty()) {
        _dataProvider->SendChatGuildMessage(_inputChatMsg->Content());
        _bJustSendMsg = true;
    }
    _inputChatMsg->SetContent({});
}

void UIGuildBoardHelper::SendStickerMessage(std::string index) {
    if (index.empty()) return;
    _dataProvider->SendStickerGuildMessage(std::move(index));
    _bJustSendMsg = true;
}

void UIGuildBoardHelper::ClickBattleAllMatch() {
    _dataProvider->SetMatchTarget({}, 0);
    if (_senderBattlePreparation) _senderBattlePreparation->SendMessage();
}

void UIGuildBoardHelper::Describe(Engine::Type<UIGuildBoardHelper>& type) {
    using Self = UIGuildBoardHelper;
    type.Inherit<GuildBrowser>();
    type.Required("_groupGuildMsgList", &Self::_groupGuildMsgList);
    type.Required("_scrlMsgList", &Self::_scrlMsgList);
    type.Required("_inputChatMsg", &Self::_inputChatMsg);
    type.Field("_msgCardPack", &Self::_msgCardPack);
    type.Field("_senderBattlePreparation", &Self::_senderBattlePreparation);
    type.Field("_senderBattleVersusRequest", &Self::_senderBattleVersusRequest);
    type.Field("_selfGuildBadge", &Self::_selfGuildBadge);
    type.Field("_guildRewardScoreRatio", &Self::_guildRewardScoreRatio);
    type.Field("_selfGuildName", &Self::_selfGuildName);
    type.Field("_selfGuildRankScore", &Self::_selfGuildRankScore);
    type.Field("_selfGuildOnlineMemberCount", &Self::_selfGuildOnlineMemberCount);
    type.Field("_guildRewardTime", &Self::_guildRewardTime);
    type.Field("_guildRewardScore", &Self::_guildRewardScore);
    type.Field("_guildRewardScoreGoal", &Self::_guildRewardScoreGoal);
    type.Field("_selfGuildTerritoryEvent", &Self::_selfGuildTerritoryEvent);
    type.Field("_selfGuildTerritoryReward", &Self::_selfGuildTerritoryReward);
    type.Field("_unreadMark", &Self::_unreadMark);
    type.Field("_guildRewardCurrent", &Self::_guildRewardCurrent);
    type.Field("_guildRewardNext", &Self::_guildRewardNext);
    type.Field("_guildRewardGet", &Self::_guildRewardGet);
    type.Field("_btnGetGuildReward", &Self::_btnGetGuildReward);
    type.Field("_btnNewMessage", &Self::_btnNewMessage);
    type.Field("_playerInfoSceneName", &Self::_playerInfoSceneName);
    type.Operation("GetSelfGuildInfo", &Self::GetSelfGuildInfo);
    type.Operation("GoToNewestMsg", &Self::GoToNewestMsg);
    type.Operation("SendTextMessage", &Self::SendTextMessage);
    type.Operation("SendStickerMessage", &Self::SendStickerMessage);
    type.Operation("ClickBattleAllMatch", &Self::ClickBattleAllMatch);
}

// ---- The lobby's page

void GuildPage::OnStart() {
    HVMiscDataAgent::Instance().MiscInfoDataCallback.Add(this, &GuildPage::Refresh);
    Refresh();
}

void GuildPage::Refresh() {
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    if (!record || (_shown && record->GuildId == _shownGuildId)) return;
    if (_shown) _shown->Destroy();
    _shownGuildId = record->GuildId;
    Engine::SceneObject& source = _shownGuildId > 0 ? *_board : *_search;
    _shown = source.Clone(source.Parent());
    _shown->SetActive(true);
}

void GuildPage::Describe(Engine::Type<GuildPage>& type) {
    using Self = GuildPage;
    type.Required("_search", &Self::_search);
    type.Required("_board", &Self::_board);
}

}  // namespace Tavro::Gameplay::Halvane
