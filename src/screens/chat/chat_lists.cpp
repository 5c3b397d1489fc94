/*
 * Fills the rows of the channel list and of the chat. A chat row has two layouts, one for the
 * player's own messages and one for everybody else's; SetData switches on the one that fits the
 * sender and fills only that. Filling then chooses between picture and text, and sizes the text
 * box to its words up to a limit.
 */
#include "screens/chat/chat_lists.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/layout_element.h"
#include "engine/core/type_registry.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "foundation/unix_timestamp.h"
#include "framework/script_localization.h"
#include "screens/chat/stickers.h"
#include "screens/social/social_texts.h"
#include "services/agents/misc_data_agent.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

std::string ChannelName(int64_t channelId) {
    // The number goes in after the translation, so each language can place it where its grammar
    // wants it.
    return Foundation::Format(Framework::ScriptLocalization::Get("Channel {0}"), channelId);
}

void ChannelUnit::SetData(const ChannelUnitData& data) {
    _channelID = data.ChannelID;
    UISafeSet::SetText(_textChannelName, ChannelName(_channelID));
}

void ChannelUnit::Describe(Engine::Type<ChannelUnit>& type) {
    type.Fields(TAVRO_MEMBERS(ChannelUnit, OnClick, _textChannelName));
    type.Operation("SendChanelID", &ChannelUnit::SendChanelID);
}

float ChatUnit::CalculateTextWidth(const Engine::Text& text, const std::string& message) {
    float width = 0;
    // Going by code points counts a letter of several bytes once.
    for (const char32_t character : Foundation::ToCodePoints(message))
        width += text.Advance(character);
    const auto font = text.Font();  // which may set some letters further apart
    // The width limit of 1e6 is there so that the message is measured on one line. If the advances
    // add up to 180 and the drawn text takes 184, the result is 184; without a font the sum alone
    // counts.
    return font ? std::max(width, Engine::MeasureText(*font, message, text.Style(), 1e6f).x) : width;
}

void ChatUnit::SetData(const ChatUnitData& data) {
    const bool isSelf = data.MessageData.SenderId == HVMiscDataAgent::Instance().PlayerID();
    UISafeSet::SetActive(_self.Root, isSelf);
    UISafeSet::SetActive(_other.Root, !isSelf);
    SetChatInfo(isSelf ? _self : _other, data.MessageData);
}

void ChatUnit::SetChatInfo(const ChatGroup& group, const BoardChat::MessageData& data) const {
    const bool isSticker = IsStickerMessage(data.Msg);
    UISafeSet::SetActive(group.StickerRootObj, isSticker);
    UISafeSet::SetActive(group.MessageRootObj, !isSticker);
    // This runs for text messages too; StickerPicturePath returns an empty path for them, so no
    // sticker is loaded at once.
    ShowStickerPicture(group.ImageSticker, StickerPicturePath(data.Msg), _isStickerLoadAsync);
    if (group.TextMessage && !isSticker) {
        const std::string words = PlayerWords(data.Msg);
        group.TextMessage->SetContent(words);
        // Rounding up keeps a fraction from pushing the last letter onto a new line. With the
        // default limit of 700, a width of 312.4 becomes 313 and one of 950 becomes 700, where the
        // text has to wrap.
        const float width = std::min(std::ceil(CalculateTextWidth(*group.TextMessage, words)), _messageMaxWidth);
        if (auto* size = group.TextMessage->Object().Get<Engine::LayoutElement>()) size->SetPreferredSize({width, -1});
    }
    UISafeSet::SetText(group.TextPlayerName, PlayerWords(data.SenderName));
    // RecordTime is read as Unix time in seconds, and the default format shows no year.
    UISafeSet::SetText(group.TextSendTime,
                       Foundation::UnixTimestampHelper::FromUnixTimeSeconds(data.RecordTime).ToString(_dateTimeFormat));
}

void ChatUnit::ChatGroup::Describe(Engine::Type<ChatGroup>& type) {
    using Self = ChatGroup;
    type.Fields(TAVRO_MEMBERS(Self, Root, MessageRootObj, StickerRootObj, TextMessage, TextSendTime, TextPlayerName,
                              ImagePlayer, ImageSticker));
}

void ChatUnit::Describe(Engine::Type<ChatUnit>& type) {
    using Self = ChatUnit;
    type.Fields(TAVRO_MEMBERS(Self, _self, _other, _isStickerLoadAsync, _messageMaxWidth, _dateTimeFormat));
}

}  // namespace Tavro::Gameplay::Halvane
