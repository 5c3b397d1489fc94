#include "screens/chat/channel_chat.h"

#include <string>
#include <utility>

#include "engine/core/type_registry.h"
#include "foundation/format.h"
#include "foundation/unix_timestamp.h"
#include "screens/social/social_texts.h"
#include "services/agents/misc_data_agent.h"
#include "ui/framework/pictures/set_picture.h"
#include "ui/framework/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

bool IsStickerMessage(std::string_view message) {
    return message.find(ChatManager::StickerKeyword) != std::string_view::npos;
}

}  // namespace

std::string StickerPicturePath(std::string_view message) {
    constexpr size_t longest = 128;
    constexpr std::string_view plain = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-/";
    if (!IsStickerMessage(message)) return {};
    const std::string_view path = message.substr(ChatManager::StickerKeyword.size());
    if (path.empty() || path.size() > longest || path.front() == '/' || path.find_first_not_of(plain) != path.npos)
        return {};
    return std::string(path) + ".png";
}

void ChatUnit::SetData(const BoardChat::MessageData& data) {
    const bool isSelf = data.SenderId == HVMiscDataAgent::Instance().PlayerID(), isSticker = IsStickerMessage(data.Msg);
    UISafeSet::SetActive(_self.Root, isSelf);
    UISafeSet::SetActive(_other.Root, !isSelf);
    const ChatGroup& group = isSelf ? _self : _other;
    UISafeSet::SetActive(group.StickerRootObj, isSticker);
    UISafeSet::SetActive(group.TextMessage, !isSticker);
    Core::UI::SetPictureByPath(group.ImageSticker, StickerPicturePath(data.Msg));
    UISafeSet::SetText(group.TextMessage, PlayerWords(data.Msg));
    UISafeSet::SetText(group.TextPlayerName, PlayerWords(data.SenderName));
    UISafeSet::SetText(group.TextSendTime,
                       Foundation::UnixTimestampHelper::FromUnixTimeSeconds(data.RecordTime).ToString(_dateTimeFormat));
}

void ChatUnit::ChatGroup::Describe(Engine::Type<ChatGroup>& type) {
    using Self = ChatGroup;
    type.Field("Root", &Self::Root);
    type.Field("StickerRootObj", &Self::StickerRootObj);
    type.Field("TextMessage", &Self::TextMessage);
    type.Field("TextSendTime", &Self::TextSendTime);
    type.Field("TextPlayerName", &Self::TextPlayerName);
    type.Field("ImageSticker", &Self::ImageSticker);
}

void ChatUnit::Describe(Engine::Type<ChatUnit>& type) {
    using Self = ChatUnit;
    type.Field("_self", &Self::_self);
    type.Field("_other", &Self::_other);
    type.Field("_dateTimeFormat", &Self::_dateTimeFormat);
}

void UIChannelChat::OnStart() {
    ChatManager::Instance().OnChannelHaveNewMessage.Add(this, &UIChannelChat::OnChannelHaveNewMessage);
    SwitchChannel(1);
}

void UIChannelChat::OnDestroy() {
    UIScene::OnDestroy();
    ChatManager::Dispose();
}

void UIChannelChat::SwitchChannel(int channelId) {
    UISafeSet::SetText(_currentChannel, Foundation::Format("Channel {0}", channelId));
    _chatListView->DataSource.Clear();
    ChatManager::Instance().GetChannelRecentMessage(channelId);
}

void UIChannelChat::Post(const std::string& message) {
    ChatManager::Instance().Agent().SendMsgRequest(ChatManager::Instance().ChannelID(), /*receiverId=*/0, message);
}

void UIChannelChat::SendMessage() {
    if (_messageInput->Content().empty()) return;
    Post(_messageInput->Content());
    _messageInput->SetContent({});
}

void UIChannelChat::OnChannelHaveNewMessage() {
    const BoardChat::MessageData* newest = ChatManager::Instance().GetNewestMessage();
    if (!newest) return;
    UISafeSet::SetText(_newestMessage,
                       PlayerWords(newest->SenderName) + "：" +
                           (IsStickerMessage(newest->Msg) ? "傳送了一張貼圖" : PlayerWords(newest->Msg)));
    auto& shown = _chatListView->DataSource;
    for (BoardChat::MessageData& message : ChatManager::Instance().GetChannelMessage())
        shown.Add(std::move(message));
    while (std::cmp_greater(shown.size(), _maxMessage))
        shown.RemoveAt(0);
    GotoNewestChat();
}

void UIChannelChat::Describe(Engine::Type<UIChannelChat>& type) {
    using Self = UIChannelChat;
    type.Inherit<UIScene>();
    type.Required("_chatListView", &Self::_chatListView);
    type.Required("_messageInput", &Self::_messageInput);
    type.Field("_currentChannel", &Self::_currentChannel);
    type.Field("_newestMessage", &Self::_newestMessage);
    type.Field("_maxMessage", &Self::_maxMessage);
    type.Operation("SwitchChannel", &Self::SwitchChannel);
    type.Operation("SendMessage", &Self::SendMessage);
    type.Operation("SendSticker", &Self::SendSticker);
    type.Operation("GotoNewestChat", &Self::GotoNewestChat);
}

}  // namespace Tavro::Gameplay::Halvane
