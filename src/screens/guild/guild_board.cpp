/*
 * Keeps the own guild's page in step with the data provider and decides which of two pages the
 * lobby shows. Start subscribes before it sends its requests. SetSelfGuildInfo brings the guild's
 * data to the screen and, when there is a guild, flags its members and messages as due. OnUpdate
 * turns the first flag into one presence query, whose answer fills in the score and the online
 * count; OnLateUpdate turns the second into one repaint once the page is seen. GuildPage listens
 * to the player's record and replaces the page when the guild id in it changes.
 */
#include "screens/guild/guild_board.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/canvas/canvas.h"
#include "engine/core/type_registry.h"
#include "engine/input/event_system.h"
#include "engine/input/input.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "framework/script_localization.h"
#include "screens/guild/guild_detail.h"
#include "screens/ranks/rank_intro.h"
#include "screens/social/social_texts.h"
#include "simulation/catalogue/event_rewards.h"
#include "tables/client_records.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// No tier hides the tile. The cast is valid only while the reward records are really created as
// client records, which carry the name.
void ShowRewardTier(const Engine::Ref<UIPackUnit>& tile, const HVEventRewardData* tier) {
    UISafeSet::SetActive(tile, tier != nullptr);
    if (!tile || !tier) return;
    tile->PackNameKey = static_cast<const HVEventRewardClientData*>(tier)->Name;
    LoadPack(tier->RewardArg, tile);
}

/// Whether anything at that place of the screen is, or stands below, an object with such a component.
template <class T>
bool IsAt(const Engine::Vec2& screen) {
    return std::ranges::any_of(Engine::EventSystem::Current().Cast(screen), [](const Engine::PointerHit& hit) {
        return hit.Object && hit.Object->GetInParents<T>();
    });
}

}  // namespace

void UIGuildBoardHelper::Start() {
    GuildBrowser::Start();
    _groupGuildMsgList->Bind(*_dataProvider, _playerInfoSceneName);
    _groupGuildMsgList->OnSelectCard.Add(this, [this](const UIUnit* message) {
        // Indices count from 1 here: of 20 cards, the newest has index 20. A null message means
        // that the selection has ended.
        const bool isNewest = message && message->Index == _groupGuildMsgList->CardAmount();
        if (isNewest) GoToNewestMsg();  // its buttons open below the list's edge
    });
    if (_btnGetGuildReward) {
        _btnGetGuildReward->OnClick.Add(this, [this] {
            // Hidden at once, before the answer is there. Whatever the answer, askAgain has the
            // guild fetched anew, and CheckReward decides again whether there is something to
            // claim.
            UISafeSet::SetActive(_selfGuildTerritoryReward, false);
            _dataProvider->GetGuildReward();
        });
        HVGuildAgent::Instance().LockWhileAwaited(*_btnGetGuildReward, {HVGuildProxyCommand::ReqGetReward});
    }
    _btnSendMsg->OnClick.Add(this, &UIGuildBoardHelper::ClickTalk);
    if (_btnSendBattleInvitation) _btnSendBattleInvitation->OnClick.Add(this, &UIGuildBoardHelper::ClickBattleAllMatch);
    if (_btnSendDonateRequest) _btnSendDonateRequest->OnClick.Add(this, &UIGuildBoardHelper::ClickDonateRequest);
    _inputChatMsg->OnCustomEndEdit.Add(this, &UIGuildBoardHelper::SendTextMessage);
    // Has to come before the requests below, so that their answers find their listeners.
    // SetSelfGuildInfo meanwhile paints what is already held.
    Subscribe();
    _dataProvider->RequestChatGuildMessage();
    SetSelfGuildInfo();
    _dataProvider->GetDataGuild(_dataProvider->GuildId());  // what is held may be of an earlier visit
}

void UIGuildBoardHelper::Subscribe() {
    UISocialDataProvider& provider = *_dataProvider;
    // Setting the index to the value it has is what asks for the guild again. The ack is ignored,
    // so a refusal refreshes the page as well.
    const auto askAgain = [this](HVGuildProxyAck) { _dataProvider->SetIdxGuildInfo(_dataProvider->IdxGuildInfo()); };
    provider.OnGuildGetReward().Add(this, askAgain);
    provider.OnGuildExpell().Add(this, askAgain);
    provider.OnGuildSetPrivilege().Add(this, askAgain);
    // The detail screen has closed by the time its set-up is answered.
    provider.OnGuildSetConfig().Add(this, [askAgain](HVGuildProxyAck ack) {
        ack == HVGuildProxyAck::Success ? askAgain(ack) : UIGuildDetailHelper::ShowRefusal(ack);
    });
    // Added beside askAgain for the same answers: one refreshes the page, the other tells the
    // player why nothing was done.
    const auto tellRefusal = [](HVGuildProxyAck ack) {
        if (ack == HVGuildProxyAck::NotInGuild)
            return UIGuildDetailHelper::UIPopup(Framework::ScriptLocalization::Get("UI/Guild/GoneElsewhere"));
        if (ack != HVGuildProxyAck::Success) UIGuildDetailHelper::ShowRefusal(ack);
    };
    provider.OnGuildSetPrivilege().Add(this, tellRefusal);
    provider.OnGuildExpell().Add(this, tellRefusal);
    provider.OnGuildQuit().Add(this, [](HVGuildProxyAck ack) {
        if (ack != HVGuildProxyAck::Success) UIGuildDetailHelper::ShowRefusal(ack);
        // Asked for after a refusal too. The new record reaches OnRefreshMiscInfoData and
        // GuildPage::Refresh, which swaps the board for the search once the guild id is 0.
        HVMiscDataAgent::Instance().SendReqRetrieve();
    });
    provider.OnGetRecentMsgs().Add(this, [this] {
        RefreshGuildMsgList();
        FollowNotices();
    });
    provider.MiscInfoDataCallback().Add(this, &UIGuildBoardHelper::OnRefreshMiscInfoData);
    provider.OnMiscGetGuildReward().Add(this, &UIGuildBoardHelper::OnCardPackReward);
    provider.OnGuildGetData().Add(this, [this](HVGuildProxyAck ack, const HVGuildAgent::Guild& guild) {
        // Data of other guilds arrives through the same event, so only a successful answer about
        // the own guild repaints the page.
        if (ack == HVGuildProxyAck::Success && guild && guild->GuildId == _dataProvider->GuildId()) SetSelfGuildInfo();
    });
    provider.OnInvitedMatch.Add(this, &UIGuildBoardHelper::OnReceiveMatch);
}

void UIGuildBoardHelper::RepaintGuilds() {
    GuildBrowser::RepaintGuilds();
    SetSelfGuildInfo();
}

void UIGuildBoardHelper::OnRefreshMiscInfoData() {
    // A positive id means that the player is still in a guild, and a changed record then needs
    // nothing here.
    if (_dataProvider->GuildId() > 0) return;
    _dataProvider->RequestChatGuildMessage();  // which forgets those of the guild that was left
    if (_msgChangeScene) _msgChangeScene->SendMessage();
}

void UIGuildBoardHelper::OnCardPackReward(HVMiscDataAck ack) {
    if (ack == HVMiscDataAck::Success && _msgCardPack) _msgCardPack->SendMessage();
}

void UIGuildBoardHelper::OnReceiveMatch() {
    const bool isForAll = _dataProvider->BattleType == BattleInviteMode::BattleAll;
    if (const auto& link = isForAll ? _senderBattlePreparation : _senderBattleVersusRequest) link->SendMessage();
}

void UIGuildBoardHelper::OnUpdate() {
    const Engine::Input& input = Engine::Input::Current();
    if (input.PointerWentUp() && _groupGuildMsgList->CurrentSelect() >= 0) CheckClick(input.PointerPosition());

    const HVGuildAgent::Guild& guild = _dataProvider->SelfGuildInfo();
    // The exchange stands last on purpose: the flag is cleared only when the query is really sent,
    // and stays due while there is no guild or another query is under way. ShownPlayers also
    // relies on the guild check, as it reads the member list without one.
    if (guild && !_dataProvider->IsRetrieving() && std::exchange(_isMembersQueryDue, false))
        _dataProvider->SendQueryPlayerActivity(ShownPlayers(), {this, &UIGuildBoardHelper::RefreshGuildMemberList},
                                               /*imminent=*/true);
}

std::vector<HVGuildPlayerInfoData> UIGuildBoardHelper::ShownPlayers() const {
    std::vector<HVGuildPlayerInfoData> players = _dataProvider->SelfGuildInfo()->MemberList;
    for (const BoardChat::MessageData& message : ShownMessages()) {
        // Searches the growing list, so each sender is added once: member A with messages from A,
        // B and B gives A, B.
        if (std::ranges::count(players, message.SenderId, &HVGuildPlayerInfoData::PlayerId) == 0)
            players.push_back({message.SenderId, message.SenderName});
    }
    return players;
}

// ---- The guild

void UIGuildBoardHelper::GetSelfGuildInfo() {
    SetGuildInfo(HVGuildAgent::OwnGuildIdx);
    SetSelfGuildInfo();
}

void UIGuildBoardHelper::SetSelfGuildInfo() {
    const HVGuildAgent::Guild& guild = _dataProvider->SelfGuildInfo();
    UISafeSet::SetText(_selfGuildName, guild ? PlayerWords(guild->GuildName) : "");
    UISafeSet::SetText(_selfGuildRankScore, guild ? guild->GuildScore : 0);
    // Remembered once, before SetGuildBadge first replaces it, so that the picture can be put back
    // when there is no guild.
    if (_selfGuildBadge && !_defaultbadge) _defaultbadge = _selfGuildBadge->Sprite();
    if (!guild) {
        if (_selfGuildBadge) _selfGuildBadge->SetSprite(*_defaultbadge);
        return UISafeSet::SetText(_selfGuildOnlineMemberCount, "0/0");
    }
    Core::UI::SetGuildBadge(_selfGuildBadge, guild->GuildBadge);
    _isMembersQueryDue = true;  // it would be refused while that for an earlier list is under way
    CheckReward(*guild);
    RefreshGuildMsgList();  // the authors' positions come with the guild
}

void UIGuildBoardHelper::RefreshGuildMemberList(const UISocialDataProvider::Presence* presence) {
    HVGuildAgent::Guild& guild = _dataProvider->SelfGuildInfo();
    if (!presence || !guild) return;
    int64_t total = 0, online = 0;
    for (const HVPlayerActivityData& member : *presence) {
        // The query also covered authors who aren't members, and those must not add to the guild's
        // score or its online count.
        if (std::ranges::count(guild->MemberList, member.PlayerId, &HVGuildPlayerInfoData::PlayerId) == 0) continue;
        total += member.RankScore;
        // Somebody who is both online and battling counts once. Three members scoring 1200, 900
        // and 0, of whom two are online, give 2100 and "2/3".
        online += member.IsOnline || member.IsBattling;
    }
    // Written into the held guild too, so that a later SetSelfGuildInfo shows the same sum as long
    // as that guild is held.
    guild->GuildScore = total;
    UISafeSet::SetText(_selfGuildRankScore, total);
    UISafeSet::SetText(_selfGuildOnlineMemberCount, Foundation::Format("{0}/{1}", online, guild->MemberCount));
    RefreshGuildMsgList();  // for the authors' heads
}

void UIGuildBoardHelper::CheckReward(const HVGuildInfoData& guild) {
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    // Without the player's record there is no rank stage to look tiers up by, so the tiles stay as
    // they are.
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
    // A claimable tier isn't enough: the server's time must also have passed the reward time in
    // the record.
    UISafeSet::SetActive(_selfGuildTerritoryReward,
                         claimable && HVMiscDataAgent::Instance().ServerLocalTime() > record->GuildRewardTime);

    // Beyond the last tier, its step is shown as full.
    const auto* from = next || !current ? current : reached(current->Arg - 100);
    // The bar covers one step, not the whole score. With tiers at 200 and 300 and a score of 250,
    // base is 200, goal 100 and score 50, so it is half full. Below the first tier, base is 0.
    // Past a last tier of 500, the tier found for 400 gives the base, and score equals goal.
    const int32_t base = from ? from->Arg : 0;
    const int32_t goal = (next ? next->Arg : current ? current->Arg : 0) - base;
    const int32_t score = next ? guild.RewardScore - base : goal;
    // A goal of 0, as when there are no tiers at all, shows a full bar instead of dividing by
    // zero.
    if (_guildRewardScoreRatio)
        _guildRewardScoreRatio->SetFillAmount(goal > 0 ? static_cast<float>(score) / static_cast<float>(goal) : 1);
    UISafeSet::SetText(_guildRewardScore, score);
    UISafeSet::SetText(_guildRewardScoreGoal, goal);
}

void UIGuildBoardHelper::OnPhysicsStep() {
    const float hidden = _scrlMsgList->Content()->Height() - _scrlMsgList->Viewport().Height();
    // Position 0 is the newest end, so the product is the distance from it. With 1000 hidden, 0.05
    // is 50 away and shows the button, while 0.0005 is 0.5 and counts as the end. A list that fits
    // its viewport has no button.
    UISafeSet::SetActive(_btnNewMessage, hidden > 0 && _scrlMsgList->Position().y * hidden > 1);
    UISafeSet::SetActive(_unreadMark, _groupGuildMsgList->HasUnread());

    if (!_selfGuildTerritoryEvent) return;
    const auto left = _dataProvider->EventEndTime() - HVMiscDataAgent::Instance().ServerLocalTime();
    const bool isRunning = _dataProvider->IsOnEvent() && left.Ticks > 0;
    // Entered only when the event starts or ends, since SetActive brings the object in line with
    // isRunning; the guild is thus asked for once per change and not at every step.
    if (isRunning != _selfGuildTerritoryEvent->IsActiveSelf()) {
        _dataProvider->GetDataGuild(_dataProvider->GuildId());
        _selfGuildTerritoryEvent->SetActive(isRunning);
    }
    if (isRunning) UISafeSet::SetText(_guildRewardTime, EventCountdownText(left));
}

// ---- Talk and battles

void UIGuildBoardHelper::OnLateUpdate() {
    const bool isSeen = _groupGuildMsgList->IsActiveAndEnabled() &&
                        Engine::Canvas::Of(Object())->Root().IsActiveAndEnabled();  // of the lobby's pages, one is
    // The exchange runs every frame to keep the last state, but only the change from unseen to
    // seen makes a query due.
    if (!std::exchange(_isSeen, isSeen) && isSeen) _isMembersQueryDue = true;  // others have come and gone meanwhile
    // While the page is unseen the flag isn't touched, so however many updates come in, one
    // repaint follows when it is seen.
    if (isSeen && std::exchange(_areMessagesStale, false)) ShowMessages();
}

void UIGuildBoardHelper::ShowMessages() {
    // Read from the button as OnPhysicsStep last left it, that is, for the list before the new
    // cards. Without a button the player counts as being at the end, and the view follows each
    // update.
    const bool wasAtEnd = !_btnNewMessage || !_btnNewMessage->Object().IsActiveSelf();
    _groupGuildMsgList->Show(ShownMessages());
    if (_bJustSendMsg || wasAtEnd) GoToNewestMsg();
}

std::vector<BoardChat::MessageData> UIGuildBoardHelper::ShownMessages() const {
    const auto& messages = _dataProvider->GuildMsgs();
    // The newest stand at the end. The minimum keeps the start inside the list: with fewer
    // messages than the maximum, all are taken.
    return {messages.end() - std::min<std::ptrdiff_t>(std::ssize(messages), UISocialDataProvider::MaxMessageCount),
            messages.end()};
}

void UIGuildBoardHelper::FollowNotices() {
    const auto& messages = _dataProvider->GuildMsgs();
    if (messages.empty() || HVMsgData::Unpack(messages.back().Msg).Type != HVMsgType::System) return;
    // The exchange stores the new id and compares the one before, so a notice that is still the
    // last message at the next update doesn't ask again. It comes before the guild check, so the
    // id is kept even without a guild.
    if (std::exchange(_lastNoticeId, messages.back().MsgId) != messages.back().MsgId && _dataProvider->GuildId() > 0)
        HVGuildAgent::Instance().SendReqGuildGetData(_dataProvider->GuildId());
}

Engine::Routine UIGuildBoardHelper::GoToNewestMsgRoutine() {
    // Waits so that the scroll comes after the cards which ShowMessages has just put in.
    co_await Engine::EndOfFrame();
    _scrlMsgList->SetVerticalPosition(0);
    _groupGuildMsgList->SetAllRead();
    _bJustSendMsg = false;
}

Engine::Routine UIGuildBoardHelper::ShowInput() {
    UISafeSet::SetParentActive(_btnSendMsg, false);
    _inputChatMsg->SetContent({});
    _inputChatMsg->Object().SetActive(true);
    // Waits for the keyboard at most 10 times 0.1 seconds, so where none appears, the list still
    // scrolls after about a second.
    for (int waits = 0; waits < 10 && !Engine::Input::Current().IsScreenKeyboardVisible(); ++waits)
        co_await Engine::Seconds(0.1f);
    GoToNewestMsg();
}

void UIGuildBoardHelper::SendTextMessage(const std::string& text, bool isSubmitted) {
    if (!_inputChatMsg->IsActiveAndEnabled()) return;  // the page is going
    // The field calls every edit submitted that wasn't cancelled, also one that a press has ended.
    if (const Engine::Input& input = Engine::Input::Current(); input.PointerWentDown())
        isSubmitted = _inputChatMsg->_submitButton && IsAt<HVCustomInputField>(input.PointerPosition());
    // Trimmed for the test only; the text goes out as it was typed.
    if (isSubmitted && !Foundation::Trim(text).empty()) {
        _dataProvider->SendChatGuildMessage(text);
        _bJustSendMsg = true;
    }
    ResetComposition();
}

void UIGuildBoardHelper::ResetComposition() {
    _inputChatMsg->Object().SetActive(false);
    _inputChatMsg->SetHidesMobileInput(false);
    UISafeSet::SetParentActive(_btnSendMsg, true);
}

void UIGuildBoardHelper::CheckClick(const Engine::Vec2& screen) {
    // Selecting -1 clears the selection, which is why OnUpdate calls this only while the selected
    // index is 0 or more.
    if (!IsAt<UIGuildMsgUnit>(screen)) _groupGuildMsgList->SelectCard(-1);
}

void UIGuildBoardHelper::SendStickerMessage(std::string index) {
    if (index.empty()) return;
    _dataProvider->SendStickerGuildMessage(std::move(index));
    // Makes the next ShowMessages scroll to the end, even if the player was reading older
    // messages.
    _bJustSendMsg = true;
}

void UIGuildBoardHelper::OnSearchTab(bool isOn) {
    if (isOn) ReqSearchGuild();
}

void UIGuildBoardHelper::ClickBattleAllMatch() {
    // Overwrites any target set earlier, so that it doesn't carry over into this battle.
    _dataProvider->SetMatchTarget({}, 0);
    if (_senderBattlePreparation) _senderBattlePreparation->SendMessage();
}

void UIGuildBoardHelper::Describe(Engine::Type<UIGuildBoardHelper>& type) {
    using Self = UIGuildBoardHelper;
    type.Inherit<GuildBrowser>();
    // These are used without a null check, so they must stay required; those below may be missing.
    type.Required(TAVRO_MEMBERS(Self, _groupGuildMsgList, _scrlMsgList, _inputChatMsg, _btnSendMsg));
    type.Fields(TAVRO_MEMBERS(Self, _btnSendBattleInvitation, _btnSendDonateRequest, _msgCardPack,
                              _senderBattlePreparation, _senderBattleVersusRequest, _selfGuildBadge,
                              _guildRewardScoreRatio, _selfGuildName, _selfGuildRankScore, _selfGuildOnlineMemberCount,
                              _guildRewardTime, _guildRewardScore, _guildRewardScoreGoal, _selfGuildTerritoryEvent,
                              _selfGuildTerritoryReward, _unreadMark, _guildRewardCurrent, _guildRewardNext,
                              _guildRewardGet, _btnGetGuildReward, _btnNewMessage, _playerInfoSceneName));
    type.Operation("GetSelfGuildInfo", &Self::GetSelfGuildInfo);
    type.Operation("GoToNewestMsg", &Self::GoToNewestMsg);
    type.Operation("SendStickerMessage", &Self::SendStickerMessage);
    type.Operation("SendDonateFromGuildRequest", &Self::SendDonateFromGuildRequest);
    type.Operation("OnSearchTab", &Self::OnSearchTab);
}

// ---- The lobby's page

void GuildPage::OnStart() {
    HVMiscDataAgent::Instance().MiscInfoDataCallback.Add(this, &GuildPage::Refresh);
    // The record may be here already, in which case no callback needs to come first; if it isn't,
    // Refresh does nothing and the callback brings it back.
    Refresh();
}

void GuildPage::Refresh() {
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    // The check of _shown matters at first: _shownGuildId starts at 0, so a player without a guild
    // would otherwise look already served and get no search page.
    if (!record || (_shown && record->GuildId == _shownGuildId)) return;
    if (_shown) _shown->Destroy();
    _shownGuildId = record->GuildId;
    Engine::SceneObject& source = _shownGuildId > 0 ? *_board : *_search;
    // The copy goes beside its hidden source and is then switched on. Going from guild 42 to 57
    // also makes a new board, so nothing of the earlier guild stays in it.
    _shown = source.Clone(source.Parent());
    _shown->SetActive(true);
}

void GuildPage::Describe(Engine::Type<GuildPage>& type) {
    using Self = GuildPage;
    type.Required(TAVRO_MEMBERS(Self, _search, _board));
}

}  // namespace Tavro::Gameplay::Halvane
