/*
 * Shows the guild board as rows and tracks how far the player has read. For each message the group
 * unpacks the envelope, finds its kind and calls SetInfo, which stores the message, its
 * comma-separated parts and its layout before it fills labels and buttons. Clicks on a row go back
 * through the group, which holds the selection as a single index and passes requests on to the
 * provider. The highest id noted by Show is compared with a mark in the settings store to tell
 * whether something is unread.
 */
#include "screens/guild/guild_messages.h"

#include <algorithm>
#include <utility>

#include "engine/core/type_registry.h"
#include "engine/store/settings_store.h"
#include "foundation/clock.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "foundation/unix_timestamp.h"
#include "screens/guild/guild_detail.h"
#include "screens/social/head_icon.h"
#include "screens/social/player_info_link.h"
#include "screens/social/social_texts.h"
#include "services/chat/emoji_config.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr char ReadMarkKey[] = "CurrentReadMsgID";

/// A label without words takes no room.
void ShowWords(const Engine::Ref<Engine::Text>& label, const std::string& words) {
    UISafeSet::SetActive(label, !words.empty());
    UISafeSet::SetText(label, PlayerWords(words));
}

// Points into the guild's member list, so the result must not outlive that list. Null means no
// guild or no such member.
const HVGuildPlayerInfoData* FindMember(const HVGuildAgent::Guild& guild, int64_t playerId) {
    if (!guild) return nullptr;
    const auto found = std::ranges::find(guild->MemberList, playerId, &HVGuildPlayerInfoData::PlayerId);
    return found == guild->MemberList.end() ? nullptr : &*found;
}

}  // namespace

// ---- A message

void UIGuildMsgUnit::OnCreate() {
    OnSelectionChange.Add(this, &UIGuildMsgUnit::ShowFunction);
    ShowFunction(this);
}

void UIGuildMsgUnit::SetInfo(const BoardChat::MessageData& data, GuildMsgType kind) {
    using Body = GuildMsgLayout::Body;
    using Button = GuildMsgLayout::Button;
    // A row can be filled again with another message. If it was selected, the selection is
    // dropped, or the open functions would act on the new message. The ids must be compared before
    // _data is overwritten.
    if (IsSelected() && data.MsgId != _data.MsgId) Group().SelectCard(-1);
    _data = data;
    _chatdata = HVMsgData::Unpack(data.Msg);
    // Without parts, Part returns nothing for any index, so the name below falls back to
    // SenderName and the title stays hidden.
    _systemmesg = HasParts() ? Foundation::Split(_chatdata.Msg, ',') : std::vector<std::string>();
    _layout = LayoutOf(kind);

    const bool hasAuthor = _layout.Shows != Body::Divider;
    const bool isNotice = _layout.Shows == Body::Notice || !hasAuthor;
    ShowWords(_playerNameText, hasAuthor ? Part(_layout.AuthorPart).value_or(data.SenderName) : "");
    UISafeSet::SetActive(_playerInfoButton, hasAuthor);
    UISafeSet::SetActive(_timeStampText, hasAuthor);
    const HVPlayerActivityData* author = Group().Provider().PresenceOf(AuthorId());
    UISafeSet::SetActive(_headIcon, author != nullptr);
    if (author) SetHeadIcon(_headIcon, author->HeadIconId);
    const auto position = ShownPosition();
    UISafeSet::SetActive(Position, position.has_value());
    if (position) UISafeSet::SetLocalText(Position, SocialTerm(*position));

    ShowWords(Message, _layout.Shows == Body::Talk ? _chatdata.Msg : "");
    ShowWords(BattleTitleText, Part(_layout.TitlePart).value_or(""));
    ShowWords(EnemyNameText, Part(_layout.EnemyPart).value_or(""));
    UISafeSet::SetText(_messageRaw, PlayerWords(data.Msg));
    UISafeSet::SetActive(_notice, isNotice);
    // The text key ends in the enum's name, so SystemLeave reads UI/Guild/Message/SystemLeave, and
    // renaming a kind changes its key.
    if (isNotice) UISafeSet::SetLocalText(_notice, "UI/Guild/Message/" + Foundation::EnumName(kind));
    ShowSticker();
    RefreshTime();

    UISafeSet::SetActive(_noticeLook, isNotice);
    UISafeSet::SetActive(_ownLook, _layout.PositionOf == GuildMsgLayout::Position::Own);
    UISafeSet::SetActive(ReportButton, _layout.IsReportable);
    const bool isOwn = data.SenderId == HVMiscDataAgent::Instance().PlayerID();
    UISafeSet::SetActive(PickMatchButton, _layout.Offers == Button::PickMatch && !isOwn);
    UISafeSet::SetActive(watchMatchButton, _layout.Offers == Button::WatchMatch);
    UISafeSet::SetActive(_admitButton, _layout.Offers == Button::Admit && Group().Provider().IsOfficer() &&
                                           Group().IsOpenApplication(data.MsgId, AuthorId()));
}

void UIGuildMsgUnit::ShowSticker() {
    int32_t index = 0;
    std::optional<EmojiInfo> sticker;
    // The text of a sticker is its index. If it is no number or the config has no entry for it,
    // the parent of the image is hidden.
    if (_layout.Shows == GuildMsgLayout::Body::Sticker && Foundation::ParseNumber(_chatdata.Msg, index))
        sticker = EmojiConfig::Instance().TryGetEmojiInfo(index, EmojiType::Guild);
    UISafeSet::SetParentActive(_mainImage, sticker.has_value());
    if (sticker) Core::UI::SetPicture(_mainImage, sticker->IconName, SpriteSystem::SpriteType::EmotionIcon);
}

void UIGuildMsgUnit::ChangeMainImage(Engine::Asset<Engine::Sprite> sprite) {
    if (_mainImage) _mainImage->SetSprite(std::move(sprite));
}

std::optional<std::string> UIGuildMsgUnit::Part(int index) const {
    // Covers NoPart (-1) and texts with too few parts; cmp_greater_equal compares int with size_t
    // without wrapping a negative value.
    if (index < 0 || std::cmp_greater_equal(index, _systemmesg.size())) return std::nullopt;
    return _systemmesg[static_cast<size_t>(index)];
}

int64_t UIGuildMsgUnit::AuthorId() const {
    // An invitation begins with its title, in which its sender could name anybody.
    int64_t id = 0;
    // Other messages may name a player in part 0: "42,Ann" sent by player 7 gives 42, while "abc"
    // or "0" gives 7.
    const bool isNamed = _chatdata.Type != HVMsgType::Battle && Foundation::ParseNumber(Part(0).value_or(""), id);
    return isNamed && id > 0 ? id : _data.SenderId;
}

std::optional<HVGuildPrivilege> UIGuildMsgUnit::ShownPosition() const {
    const UISocialDataProvider& provider = Group().Provider();
    switch (_layout.PositionOf) {
        case GuildMsgLayout::Position::None: break;
        case GuildMsgLayout::Position::Own: return provider.GuildPrivilege();
        case GuildMsgLayout::Position::Sender:
            // Looked up in the current member list, so a sender who is no longer in it shows no
            // position.
            if (const auto* member = FindMember(provider.SelfGuildInfo(), _data.SenderId))
                return member->GuildPrivilege;
            break;
        case GuildMsgLayout::Position::NewOne:
            // The new position is the fourth part and must fit in a uint8_t: "2" is taken, "300"
            // leaves the position hidden.
            if (int32_t value = 0;
                Foundation::ParseNumber(Part(3).value_or(""), value) && std::in_range<uint8_t>(value))
                return static_cast<HVGuildPrivilege>(value);
    }
    return std::nullopt;
}

// Looks the group up at the parent on each call, so a row must be a direct child of the group's
// object.
UIGuildMsgGroup& UIGuildMsgUnit::Group() const { return *Object().Parent()->Get<UIGuildMsgGroup>(); }

void UIGuildMsgUnit::RefreshTime() {
    // The age text is renewed when this runs out, counted down in OnLateUpdate, instead of every
    // frame.
    constexpr float period = 60;
    _timer = period;
    const auto written = Foundation::UnixTimestampHelper::FromUnixTimeSeconds(_data.RecordTime);
    UISafeSet::SetText(_timeStampText, MessageAgeText(HVMiscDataAgent::Instance().ServerLocalTime() - written));
}

void UIGuildMsgUnit::OnLateUpdate() {
    UISafeSet::SetActive(_messageRaw, Group()._showRawData);
    _timer -= Foundation::Clock::Current().DeltaTime();
    if (_timer < 0) RefreshTime();
}

// ---- What can be done with it

void UIGuildMsgUnit::ClickReact() {
    // A second click on the selected row passes -1, which clears the selection.
    if (_layout.IsSelectable) Group().SelectCard(Group().CurrentSelect() == Index ? -1 : Index);
}

void UIGuildMsgUnit::ShowFunction(UIUnit*) { UISafeSet::SetActive(_functionObject, IsSelected()); }

void UIGuildMsgUnit::OpenPlayerInfoClick() {
    Group().OpenPlayerInfo(AuthorId());
    Group().SelectCard(-1);
}

void UIGuildMsgUnit::ReportPlayerClick() {
    // Reports the account that sent the message, not AuthorId, which may come from the text.
    Group().ReportPlayer(_data.SenderId, _data.MsgId);
    Group().SelectCard(-1);
}

void UIGuildMsgUnit::PickMatchClick() { Group().Provider().ReceiveBattleMatchMsg(_systemmesg); }

void UIGuildMsgUnit::AdmitClick() {
    // Hidden before the request, so that a second click cannot send it twice; the next SetInfo
    // decides anew.
    UISafeSet::SetActive(_admitButton, false);
    Group().Provider().AdmitApplicant(AuthorId());
}

void UIGuildMsgUnit::Describe(Engine::Type<UIGuildMsgUnit>& type) {
    using Self = UIGuildMsgUnit;
    type.Inherit<UIUnit>();
    type.Fields(TAVRO_MEMBERS(Self, _playerNameText, _timeStampText, _messageRaw, _notice, Message, Position,
                              BattleTitleText, EnemyNameText, _mainImage, _headIcon, _functionObject, _playerInfoButton,
                              _ownLook, _noticeLook, ReportButton, PickMatchButton, watchMatchButton, _admitButton));
    type.Operation("ClickReact", &Self::ClickReact).Operation("OpenPlayerInfoClick", &Self::OpenPlayerInfoClick);
    type.Operation("ReportPlayerClick", &Self::ReportPlayerClick).Operation("PickMatchClick", &Self::PickMatchClick);
    type.Operation("WatchReplayClick", &Self::WatchReplayClick).Operation("AdmitClick", &Self::AdmitClick);
}

// ---- The list

int UIGuildMsgGroup::MessageSort(const BoardChat::MessageData& x, const BoardChat::MessageData& y) {
    const auto key = [](const BoardChat::MessageData& message) {
        // false sorts before true, so applications come first and the rest follow, both by rising
        // id: text 5, text 7 and application 9 end up as 9, 5, 7.
        return std::pair(HVMsgData::Unpack(message.Msg).SubType != HVMsgSubType::Apply, message.MsgId);
    };
    return key(x) < key(y) ? -1 : key(y) < key(x) ? 1 : 0;
}

void UIGuildMsgGroup::Bind(UISocialDataProvider& provider, std::string playerInfoSceneName) {
    _dataProvider = &provider;
    _playerInfoSceneName = std::move(playerInfoSceneName);
    _rows.Bind(*this, [](UIGuildMsgUnit& unit, const BoardChat::MessageData& data) {
        const bool isOwn = data.SenderId == HVMiscDataAgent::Instance().PlayerID();
        unit.SetInfo(data, KindOfGuildMessage(HVMsgData::Unpack(data.Msg), isOwn));
    });
    // After quitting, the old guild's id has to go, or the max in Show would hold on to it.
    provider.OnGuildQuit().Add(this, &UIGuildMsgGroup::ResetMsgID);
    provider.reportAgent->OnResponse().Add(this, &UIGuildMsgGroup::ReportResponse);
}

void UIGuildMsgGroup::Show(const std::vector<BoardChat::MessageData>& messages) {
    if (!messages.empty()) _latestMsgID = std::max(_latestMsgID, messages.back().MsgId);
    _rows.Show(messages);
}

// An application is open while the player is not known to be in a guild and has sent nothing later
// that is in the list. If player 7 wrote messages 10 and 14, only 14 can be open. A missing
// presence does not count as being in another guild, but without an own guild the answer is no.
bool UIGuildMsgGroup::IsOpenApplication(int64_t msgId, int64_t playerId) const {
    const auto supersedes = [&](const BoardChat::MessageData& other) {
        return other.MsgId > msgId && other.SenderId == playerId;
    };
    const HVGuildAgent::Guild& guild = _dataProvider->SelfGuildInfo();
    const HVPlayerActivityData* applicant = _dataProvider->PresenceOf(playerId);
    const bool isElsewhere = applicant && applicant->GuildId != 0;
    return guild && !FindMember(guild, playerId) && !isElsewhere && std::ranges::none_of(_rows.Items(), supersedes);
}

// With 40 stored and 42 the latest, something is unread; SetAllRead stores 42 and ends that.
bool UIGuildMsgGroup::HasUnread() const { return Engine::SettingsStore::Current().GetInt(ReadMarkKey) < _latestMsgID; }

void UIGuildMsgGroup::SetAllRead() {
    Engine::SettingsStore::Current().SetInt(ReadMarkKey, static_cast<int32_t>(_latestMsgID));
}

void UIGuildMsgGroup::ResetMsgID(HVGuildProxyAck) {
    _latestMsgID = 0;
    SetAllRead();
}

void UIGuildMsgGroup::OpenPlayerInfo(int64_t playerId) {
    // The namespace is spelt out because this method hides the free function of the same name.
    Halvane::OpenPlayerInfo(*_dataProvider, _playerInfoSceneName, playerId);
}

void UIGuildMsgGroup::ReportPlayer(int64_t playerId, int64_t msgId) {
    _dataProvider->reportAgent->SendReq(
        QuestionType::Recommend, Foundation::Format("Report PlayerID : {0}, GuildID : {1}, MsgID : {2}", playerId,
                                                    _dataProvider->GuildId(), msgId));
}

void UIGuildMsgGroup::ReportResponse(const Halvane::ReportResponse& reply) {
    const bool isFiled = reply.Status == Halvane::ReportResponse::Success;
    // Any status but Success ends in the text for UnknownError.
    UIGuildDetailHelper::UIPopup(isFiled ? SocialText("ReportComplete") : SocialText(ClientErrCode::UnknownError));
}

void UIGuildMsgGroup::Describe(Engine::Type<UIGuildMsgGroup>& type) {
    type.Inherit<UIGroup>();
    type.Fields(TAVRO_MEMBERS(UIGuildMsgGroup, _showRawData));
}

}  // namespace Tavro::Gameplay::Halvane
