#include "screens/guild/guild_messages.h"

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/type_registry.h"
#include "engine/store/settings_store.h"
#include "foundation/clock.h"
#include "foundation/text.h"
#include "foundation/unix_timestamp.h"
#include "screens/social/player_info_link.h"
#include "screens/social/social_texts.h"
#include "services/chat/emoji_config.h"
#include "ui/framework/pictures/set_picture.h"
#include "ui/framework/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr char ReadMarkKey[] = "CurrentReadMsgID";

GuildMsgType KindOfGuildNotice(const HVMsgData& envelope) {
    using enum GuildMsgType;
    switch (envelope.SubType) {
        case HVMsgSubType::Join: return SystemApply;
        case HVMsgSubType::Apply: return JoinApplication;
        case HVMsgSubType::Quit: return SystemLeave;
        case HVMsgSubType::Expell: return SystemExpell;
        case HVMsgSubType::Privilege: {
            const auto parts = Foundation::Split(envelope.Msg, ',');
            return parts.size() > 2 && Foundation::ToLowerAscii(Foundation::Trim(parts[2])) == "true" ? SystemPromote
                                                                                                      : SystemDemote;
        }
        default: return TalkMessageOther;
    }
}

}  // namespace

GuildMsgType KindOfGuildMessage(const HVMsgData& envelope, bool isOwn) {
    using enum GuildMsgType;
    const HVMsgSubType sub = envelope.SubType;
    switch (envelope.Type) {
        case HVMsgType::Normal:
            if (sub == HVMsgSubType::Stamp) return isOwn ? StickerMe : StickerOther;
            return sub == HVMsgSubType::Text && isOwn ? TalkMessageMe : TalkMessageOther;
        case HVMsgType::System: return KindOfGuildNotice(envelope);
        case HVMsgType::Battle:
            if (sub == HVMsgSubType::Public) return isOwn ? BattleInviteAllMe : BattleInviteAll;
            if (sub == HVMsgSubType::Private) return BattleInvitation;
            return sub == HVMsgSubType::Observer || sub == HVMsgSubType::Expired ? ExpiredMsg : TalkMessageOther;
        case HVMsgType::Replay: return ExpiredMsg;
        case HVMsgType::Donate: return isOwn ? DonateRequestMe : DonateRequest;
        default: return TalkMessageOther;
    }
}

// ---- A message

void UIGuildMsgUnit::SetInfo(const BoardChat::MessageData& data, UISocialDataProvider& provider) {
    using enum GuildMsgType;
    _dataProvider = &provider;
    _data = data;
    _chatdata = HVMsgData::Unpack(data.Msg);
    _systemmesg = Foundation::Split(_chatdata.Msg, ',');
    const bool isOwn = data.SenderId == HVMiscDataAgent::Instance().PlayerID();
    const GuildMsgType kind = KindOfGuildMessage(_chatdata, isOwn);
    const bool isTalk = kind == TalkMessageMe || kind == TalkMessageOther;
    const bool isSticker = kind == StickerMe || kind == StickerOther;
    const bool isBattle = _chatdata.Type == HVMsgType::Battle && !isTalk;

    const size_t namePart = isBattle ? 2 : 1;  // an invitation has its room's key before the name
    UISafeSet::SetText(_playerNameText, PlayerWords(HasParts() && namePart < _systemmesg.size() ? _systemmesg[namePart]
                                                                                                : data.SenderName));
    const auto position = PositionOf(kind);
    UISafeSet::SetActive(_position, position.has_value());
    if (position) UISafeSet::SetLocalText(_position, SocialTerm(*position));

    const std::string words = isTalk ? _chatdata.Msg : isBattle && !_systemmesg.empty() ? _systemmesg[0] : "";
    UISafeSet::SetActive(_message, !words.empty());
    UISafeSet::SetText(_message, PlayerWords(words));
    UISafeSet::SetActive(_notice, !isTalk && !isSticker);
    if (!isTalk && !isSticker) UISafeSet::SetLocalText(_notice, "UI/Guild/Message/" + Foundation::EnumName(kind));
    UISafeSet::SetActive(_noticeLook, !isTalk && !isSticker);
    UISafeSet::SetActive(_ownLook, kind == TalkMessageMe || kind == StickerMe);
    UISafeSet::SetActive(_pickMatchButton, kind == BattleInviteAll);

    int32_t index = 0;
    std::optional<EmojiInfo> sticker;
    if (isSticker && Foundation::ParseNumber(_chatdata.Msg, index))
        sticker = EmojiConfig::Instance().TryGetEmojiInfo(index, EmojiType::Guild);
    UISafeSet::SetParentActive(_mainImage, sticker.has_value());
    if (sticker) Core::UI::SetPicture(_mainImage, sticker->IconName, SpriteSystem::SpriteType::EmotionIcon);
    RefreshTime();
}

std::optional<HVGuildPrivilege> UIGuildMsgUnit::PositionOf(GuildMsgType kind) const {
    using enum GuildMsgType;
    if (kind == TalkMessageMe || kind == StickerMe) return _dataProvider->GuildPrivilege();
    if (int32_t value = 0; (kind == SystemPromote || kind == SystemDemote) && _systemmesg.size() > 3 &&
                           Foundation::ParseNumber(_systemmesg[3], value) && std::in_range<uint8_t>(value))
        return static_cast<HVGuildPrivilege>(value);
    if (const auto& guild = _dataProvider->SelfGuildInfo();
        guild && (kind == TalkMessageOther || kind == StickerOther)) {
        const auto found = std::ranges::find(guild->MemberList, _data.SenderId, &HVGuildPlayerInfoData::PlayerId);
        if (found != guild->MemberList.end()) return found->GuildPrivilege;
    }
    return std::nullopt;
}

int64_t UIGuildMsgUnit::AuthorId() const {
    int64_t id = 0;
    return HasParts() && !_systemmesg.empty() && Foundation::ParseNumber(_systemmesg[0], id) && id > 0 ? id
                                                                                                       : _data.SenderId;
}

void UIGuildMsgUnit::RefreshTime() {
    constexpr float period = 60;
    _timer = period;
    const auto written = Foundation::UnixTimestampHelper::FromUnixTimeSeconds(_data.RecordTime);
    UISafeSet::SetText(_timeStampText, MessageAgeText(HVMiscDataAgent::Instance().ServerLocalTime() - written));
}

void UIGuildMsgUnit::OnLateUpdate() {
    _timer -= Foundation::Clock::Current().DeltaTime();
    if (_timer < 0) RefreshTime();
}

void UIGuildMsgUnit::Describe(Engine::Type<UIGuildMsgUnit>& type) {
    using Self = UIGuildMsgUnit;
    type.Inherit<UIUnit>();
    type.Field("_playerNameText", &Self::_playerNameText);
    type.Field("_timeStampText", &Self::_timeStampText);
    type.Field("_position", &Self::_position);
    type.Field("_message", &Self::_message);
    type.Field("_notice", &Self::_notice);
    type.Field("_mainImage", &Self::_mainImage);
    type.Field("_ownLook", &Self::_ownLook);
    type.Field("_noticeLook", &Self::_noticeLook);
    type.Field("_pickMatchButton", &Self::_pickMatchButton);
    type.Operation("PickMatchClick", &Self::PickMatchClick);
}

// ---- The list

void UIGuildMsgGroup::Bind(UISocialDataProvider& provider, std::string playerInfoSceneName) {
    const Engine::Ref<UISocialDataProvider> held = &provider;
    _rows.Bind(*this, [held](UIGuildMsgUnit& unit, const BoardChat::MessageData& data) { unit.SetInfo(data, *held); });
    _rows.OnClick.Add(this, [held, playerInfoSceneName](UIGuildMsgUnit& unit, const BoardChat::MessageData&) {
        OpenPlayerInfo(*held, playerInfoSceneName, unit.AuthorId());
    });
    provider.OnGuildQuit().Add(this, &UIGuildMsgGroup::ResetMsgID);
}

void UIGuildMsgGroup::Show(const std::vector<BoardChat::MessageData>& messages) {
    if (!messages.empty()) _latestMsgID = std::max(_latestMsgID, messages.back().MsgId);
    _rows.Show(messages);
}

bool UIGuildMsgGroup::HasUnread() const { return Engine::SettingsStore::Current().GetInt(ReadMarkKey) < _latestMsgID; }

void UIGuildMsgGroup::SetAllRead() {
    Engine::SettingsStore::Current().SetInt(ReadMarkKey, static_cast<int32_t>(_latestMsgID));
}

void UIGuildMsgGroup::ResetMsgID(HVGuildProxyAck) {
    _latestMsgID = 0;
    SetAllRead();
}

}  // namespace Tavro::Gameplay::Halvane
