/*
 * Shows one guild with its ranked members and carries out what the player asks of it: apply, leave
 * or change its set-up. Start hooks up the provider's events and hands the chosen guild to
 * SetGuildInfo, which stores it in _data, fills the labels and starts QueryPlayer. That routine
 * asks for the members' activity, which is then sorted and bound to the rows. Later answers about
 * the same guild come back through RefreshGuildInfo to SetGuildInfo. Leaving goes through
 * DelayClose, which waits for open requests before the scene changes.
 */
#include "screens/guild/guild_detail.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/type_registry.h"
#include "foundation/format.h"
#include "framework/debug_logger.h"
#include "framework/script_localization.h"
#include "screens/social/head_icon.h"
#include "screens/social/player_info_link.h"
#include "screens/social/social_texts.h"
#include "simulation/catalogue/game_parameters.h"
#include "ui/dialog/ask.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIGuildMemberUnit::RefreshUI(const HVPlayerActivityData& member, int place, const UIGuildMemberListGroup& group) {
    // Clamps the place to the list's length before making it an index: with three entries, place 2
    // gives index 1 and place 7 gives index 2. An empty list or a place below 1 would make the
    // subtraction wrap round.
    const auto ofPlace = [place](const auto& list) {
        return list[std::min(static_cast<size_t>(place), list.size()) - 1];
    };
    UISafeSet::SetActive(_memberStatus, member.IsOnline);
    SetHeadIcon(_headIcon, member.HeadIconId);
    if (!group._colorPosIcon.empty()) Core::UI::SetPictureByPath(_memberPosFrame, ofPlace(group._colorPosIcon));
    // Places 1 to 3 are coloured. From place 4 on the object is switched off, which also clears a
    // row that stood higher before.
    const bool hasColour = place <= 3 && !group._colorPos.empty();
    UISafeSet::SetActive(_memberPosColor, hasColour);
    if (hasColour && _memberPosColor) _memberPosColor->SetColour(ofPlace(group._colorPos));
    UISafeSet::SetText(_memberDonate, "");
    UISafeSet::SetText(_memberOrder, place);
    UISafeSet::SetText(_memberName, PlayerWords(member.PlayerName));
    UISafeSet::SetText(_memberRankScore, member.RankScore);
    UISafeSet::SetText(_memberTerritoryScore, 0);
}

void UIGuildMemberUnit::RefreshPrivilege(std::optional<HVGuildPrivilege> privilege) {
    UISafeSet::SetActive(_memberPrivilege, privilege.has_value());
    if (privilege) UISafeSet::SetLocalText(_memberPrivilege, SocialTerm(*privilege));
}

void UIGuildMemberUnit::Describe(Engine::Type<UIGuildMemberUnit>& type) {
    using Self = UIGuildMemberUnit;
    type.Inherit<UIUnit>();
    type.Fields(TAVRO_MEMBERS(Self, _memberStatus, _memberPosFrame, _memberPosColor, _headIcon, _memberDonate,
                              _memberOrder, _memberName, _memberPrivilege, _memberRankScore, _memberTerritoryScore));
}

void UIGuildMemberListGroup::Describe(Engine::Type<UIGuildMemberListGroup>& type) {
    using Self = UIGuildMemberListGroup;
    type.Inherit<UIGroup>();
    type.Fields(TAVRO_MEMBERS(Self, _colorPosIcon, _colorPos));
}

// ---- Tips

void UIGuildDetailHelper::UIPopup(std::string message) {
    Core::UI::ShowNotice(Framework::ScriptLocalization::Get("HV2/CardEditor/TipTitle"), std::move(message));
}

// The length refusal has its own text with the name limit in it. All other codes share the last
// line, with the gold price for LackGold and the level limit otherwise, so a text that needs
// another number needs its own case.
void UIGuildDetailHelper::ShowRefusal(ClientErrCode code) {
    if (code == ClientErrCode::NameLengthInvalid)
        return UIPopup(
            Foundation::Format(Framework::ScriptLocalization::Get("HV2/PlayerInfo/NameSettingWarnningInvalid"),
                               HVGeneralParam::GuildNameLimit));
    const int32_t needed =
        code == ClientErrCode::LackGold ? HVGeneralParam::GuildCreateGoldPrice : HVGeneralParam::GuildCreateLevelLimit;
    UIPopup(Foundation::Format(SocialText(code), needed));
}

void UIGuildDetailHelper::ShowRefusal(HVGuildProxyAck ack) {
    // Its code only says that something failed, and trying again would help nobody.
    ShowRefusal(ack == HVGuildProxyAck::NotReachScoreLimit ? ClientErrCode::ScoerInsufficient
                                                           : UISocialDataProvider::GetClientErrCode(ack));
}

// ---- The guild

void UIGuildDetailHelper::Start() {
    _listmembers.Bind(*_groupGuildMemberList, std::bind_front(&UIGuildDetailHelper::OnGuildMemberNew, this));
    _listmembers.OnClick.Add(this, &UIGuildDetailHelper::OnGuildMemberClick);
    _dataProvider->OnGuildGetData().Add(this, &UIGuildDetailHelper::RefreshGuildInfo);
    // This event brings only the command that failed, so a failed join is passed on as
    // UnknownError. That takes the join handler off again and redraws the buttons without closing
    // the screen.
    _dataProvider->OnGuildServerFailure().Add(this, [this](HVGuildProxyCommand answer) {
        if (answer == HVGuildProxyCommand::RespJoin) OnClickJoinGuild(HVGuildProxyAck::UnknownError, std::nullopt);
    });
    for (const auto& button : {_guildGuildLeave, _confirmLeave}) {
        if (button) HVGuildAgent::Instance().LockWhileAwaited(*button, {HVGuildProxyCommand::ReqQuit});
    }
    SetGuildInfo(_dataProvider->CurrentQueryGuildInfo());
}

void UIGuildDetailHelper::SetGuildInfo(const HVGuildAgent::Guild& guild) {
    _data = guild;
    // Comes before the check for an empty guild, so that a wrong entry still hides the buttons
    // that need one.
    ShowButtons();
    // An earlier query would otherwise run on beside the one started below. Stopping it also lets
    // QueryPlayer read _data after its waits without checking it again.
    StopRoutine(_query);
    if (!_data) return Framework::DebugLogger::LogError("[UIGuildDetailHelper.SetGuildInfo]Wrong Entry!!");
    _query = StartRoutine(QueryPlayer());
    Core::UI::SetGuildBadge(_guildBadge, _data->GuildBadge);
    UISafeSet::SetText(_guildName, PlayerWords(_data->GuildName));
    // A first value from the guild's record; RefreshGuildMemberList replaces it by the sum of the
    // members' scores.
    UISafeSet::SetText(_guildRankScoreTotal, _data->GuildScore);
    UISafeSet::SetText(_guildDonatePerWeek, 0);
    UISafeSet::SetText(_guildRankScoreLimit, _data->ScoreLimit);
    UISafeSet::SetLocalText(_guildJoinRule, SocialTerm(_data->ValidateType));
    UISafeSet::SetText(_guildGuildID, _data->GuildId);
    UISafeSet::SetText(_guildMemberCount,
                       Foundation::Format("{0}/{1}", _data->MemberCount, HVGeneralParam::GuildMemberLimit));
    UISafeSet::SetText(_guildGuildAnnouncement, PlayerWords(_data->Announcement));
}

void UIGuildDetailHelper::ShowButtons() {
    const bool isOwn = _data && _data->GuildId == _dataProvider->GuildId();
    const bool isOfficer = _dataProvider->IsOfficer();
    UISafeSet::SetActive(_guildSetInstantMsg, false);
    const bool hasApplied = _data && _dataProvider->HasAppliedTo(_data->GuildId);
    UISafeSet::SetActive(_guildGuildApply, _data && _dataProvider->GuildId() <= 0 && !hasApplied);
    // An open guild lets the player in with its answer.
    const bool needsOfficer = hasApplied && _data->ValidateType == HVGuildValidateType::Approval;
    UISafeSet::SetActive(_appliedNote, _dataProvider->GuildId() <= 0 && needsOfficer);
    UISafeSet::SetActive(_applyMask, _data && CheckFilter() != ClientErrCode::cmdSuccess);
    UISafeSet::SetActive(_guildGuildSetup, isOwn && isOfficer);
    UISafeSet::SetActive(_guildGuildLeave,
                         isOwn && (isOfficer || _dataProvider->GuildPrivilege() == HVGuildPrivilege::Member));
    UISafeSet::SetLocalText(_leaveQuestion,
                            _data && _data->MemberCount <= 1 ? "UI/Guild/LeaveLastAsk" : "UI/Guild/LeaveAsk");
}

// Takes over an answer only if it succeeded and concerns the guild on display: with guild 12
// shown, an answer about guild 15 is dropped. While _data is empty, the provider's current query
// is compared instead.
void UIGuildDetailHelper::RefreshGuildInfo(HVGuildProxyAck ack, const HVGuildAgent::Guild& guild) {
    const HVGuildAgent::Guild shown = _data ? _data : _dataProvider->CurrentQueryGuildInfo();
    // Not the chosen place of the list again: a search may have filled that with another guild.
    if (ack == HVGuildProxyAck::Success && !_bClosing && guild && shown && guild->GuildId == shown->GuildId)
        SetGuildInfo(guild);
}

// Yields frame by frame until neither the provider nor the agent is busy, and only then asks for
// the members. An empty member list ends the routine without a request.
Engine::Routine UIGuildDetailHelper::QueryPlayer() {
    while (_dataProvider->IsRetrieving() || HVGuildAgent::Instance().IsWaiting())
        co_await Engine::NextFrame();
    if (_data->MemberList.empty()) {
        Framework::DebugLogger::LogWarning("[UIGuildDetailHelper.SetGuildInfo]沒有人的公會？可能是測試資料");
        co_return;
    }
    _dataProvider->SendQueryPlayerActivity(_data->MemberList, {this, &UIGuildDetailHelper::RefreshGuildMemberList},
                                           /*imminent=*/_data->GuildId == _dataProvider->GuildId());
}

void UIGuildDetailHelper::RefreshGuildMemberList(const UISocialDataProvider::Presence* presence) {
    if (!presence || !_data) return;
    auto members = *presence;
    // Highest score first; on equal scores the greater join time wins, so of two members with 900
    // points the one who joined later stands above. This order decides the places, since
    // OnGuildMemberNew counts them from the rows' positions.
    std::ranges::sort(members, std::greater(),
                      [](const auto& member) { return std::pair(member.RankScore, member.GuildJoinTime.Ticks()); });
    int64_t total = 0;
    for (const auto& member : members)
        total += member.RankScore;
    UISafeSet::SetText(_guildRankScoreTotal, total);
    _listmembers.Show(std::move(members));
}

// The position counts from 0 and the place from 1, hence the + 1. The privilege is looked up in
// _data by player id, and a player not found there gets no privilege label.
void UIGuildDetailHelper::OnGuildMemberNew(UIGuildMemberUnit& unit, const HVPlayerActivityData& member) {
    unit.RefreshUI(member, _groupGuildMemberList->PositionOf(&unit) + 1, *_groupGuildMemberList);
    const auto found = std::ranges::find(_data->MemberList, member.PlayerId, &HVGuildPlayerInfoData::PlayerId);
    unit.RefreshPrivilege(found == _data->MemberList.end() ? std::nullopt : std::optional(found->GuildPrivilege));
}

void UIGuildDetailHelper::OnGuildMemberClick(UIGuildMemberUnit&, const HVPlayerActivityData& member) {
    OpenPlayerInfo(*_dataProvider, _playerInfoSceneName, member.PlayerId, {this, &UIGuildDetailHelper::Close});
}

// ---- What the player asks for

ClientErrCode UIGuildDetailHelper::CheckFilter() const {
    // Being full is tested first and hides a missing score. With a limit of 1000, a score of 1000
    // passes and 999 does not.
    if (_data->MemberCount >= HVGeneralParam::GuildMemberLimit) return ClientErrCode::MemberFull;
    return _dataProvider->RankScore < _data->ScoreLimit ? ClientErrCode::ScoerInsufficient : ClientErrCode::cmdSuccess;
}

void UIGuildDetailHelper::SendApplyGuildCommand() {
    if (!_data || _dataProvider->HasAppliedTo(_data->GuildId)) return;
    if (CheckFilter() == ClientErrCode::ScoerInsufficient) return ShowRefusal(ClientErrCode::ScoerInsufficient);
    // Added before the request goes out, so that an answer cannot arrive without a listener;
    // OnClickJoinGuild takes it off again.
    _dataProvider->OnGuildJoin().Add(this, &UIGuildDetailHelper::OnClickJoinGuild);
    _dataProvider->JoinGuild(_data->GuildId);
    ShowButtons();
}

// Removes itself first, whatever the answer, so that the next application starts with a single
// handler. NoGuild closes the screen like a success, while other answers leave it open with fresh
// buttons.
void UIGuildDetailHelper::OnClickJoinGuild(HVGuildProxyAck ack, const HVGuildAgent::Guild&) {
    _dataProvider->OnGuildJoin().Remove(this, &UIGuildDetailHelper::OnClickJoinGuild);
    if (ack == HVGuildProxyAck::Success || ack == HVGuildProxyAck::NoGuild) return Close();
    ShowButtons();
}

void UIGuildDetailHelper::SendQuitGuildCommand() {
    _dataProvider->QuitGuild();
    Close();
}

void UIGuildDetailHelper::FillSetup() {
    if (!_data) return;
    _form->SetupSetGuildBadgeIndex(_data->GuildBadge);
    _form->SetupSetScoreLimit(_data->ScoreLimit);
    _form->SetupSetApplyMethod(_data->ValidateType);
    _announceInput->SetContent(PlayerWords(_data->Announcement));
}

void UIGuildDetailHelper::SendSetGuildAnnounce() {
    // Counts bytes, not characters: in UTF-8 most Chinese characters take three, so 33 of them (99
    // bytes) pass and 34 (102 bytes) are refused.
    if (_announceInput->Content().size() > MaxAnnounceLength) return ShowRefusal(ClientErrCode::GuildDescLimit);
    if (_dataProvider->SetGuildConfig(_form->Badge(), _form->ScoreLimit(), _form->ApplyMethod(),
                                      _announceInput->Content()))
        Close();
}

// ---- Waiting and closing

void UIGuildDetailHelper::OnLateUpdate() { ShowWaiting(_dataProvider->IsRetrieving()); }

// Called every frame, so exchange stores the new state and a message goes out only when it differs
// from the old one. A run of false, true, true, false sends _waitingOn once and _waitingOff once.
void UIGuildDetailHelper::ShowWaiting(bool isWaiting) {
    const auto& link = isWaiting ? _waitingOn : _waitingOff;
    if (std::exchange(_bConnecting, isWaiting) != isWaiting && link) link->SendMessage();
}

// Waiting for _bConnecting too lets ShowWaiting send _waitingOff before the scene message.
// _bClosing then makes RefreshGuildInfo ignore answers that arrive during the last frame.
Engine::Routine UIGuildDetailHelper::DelayClose() {
    while (_bConnecting || _dataProvider->IsRetrieving())
        co_await Engine::NextFrame();
    _bClosing = true;
    co_await Engine::NextFrame();
    if (_msgChangeScene) _msgChangeScene->SendMessage();
}

void UIGuildDetailHelper::Describe(Engine::Type<UIGuildDetailHelper>& type) {
    using Self = UIGuildDetailHelper;
    type.Inherit<UIHelper>();
    // These are dereferenced in this class without a check, so they have to be assigned.
    type.Required(TAVRO_MEMBERS(Self, _dataProvider, _groupGuildMemberList, _form, _announceInput));
    type.Fields(TAVRO_MEMBERS(Self, _msgChangeScene, _waitingOn, _waitingOff, _playerInfoSceneName, _guildBadge,
                              _guildName, _guildRankScoreTotal, _guildDonatePerWeek, _guildRankScoreLimit,
                              _guildJoinRule, _guildGuildID, _guildMemberCount, _guildGuildAnnouncement,
                              _guildSetInstantMsg, _guildGuildSetup, _guildGuildApply, _guildGuildLeave, _confirmLeave,
                              _applyMask, _appliedNote, _leaveQuestion));
    type.Operation("SendApplyGuildCommand", &Self::SendApplyGuildCommand);
    type.Operation("SendQuitGuildCommand", &Self::SendQuitGuildCommand);
    type.Operation("FillSetup", &Self::FillSetup);
    type.Operation("SendSetGuildAnnounce", &Self::SendSetGuildAnnounce);
}

}  // namespace Tavro::Gameplay::Halvane
