/*
 * Shows one public channel at a time and posts to it. Switching empties the list and asks
 * ChatManager for the recent messages; its event then brings them into the list's data source,
 * whose own change event keeps the empty notice right. Typed text and stickers leave through the
 * same request, and sending adds no row here.
 */
#include "screens/chat/channel_chat.h"

#include <utility>

#include "engine/core/type_registry.h"
#include "framework/script_localization.h"
#include "screens/chat/stickers.h"
#include "screens/social/social_texts.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIChannelChat::OnStart() {
    auto& onNew = ChatManager::Instance().OnChannelHaveNewMessage;
    if (_preLoadData) onNew.Add(this, &UIChannelChat::PreLoadData);
    onNew.Add(this, &UIChannelChat::OnChannelHaveNewMessage);
    _chatListView->DataSource.OnChange.Add(
        this, [this](size_t) { UISafeSet::SetActive(_empty, _chatListView->DataSource.empty()); });
    // The first request goes out only after the handlers are in place, so its answer finds them.
    SwitchChannel(1);
}

void UIChannelChat::OnDestroy() {
    UIScene::OnDestroy();
    ChatManager::Dispose();
}

void UIChannelChat::SwitchChannel(int64_t channelId) {
    UISafeSet::SetText(_currentChannel, ChannelName(channelId));
    UISafeSet::SetText(_newestMessage, "");
    // AssignChatData only appends, so without this the old channel's rows would stay above the new
    // ones.
    _chatListView->DataSource.Clear();
    ChatManager::Instance().GetChannelRecentMessage(channelId);
}

void UIChannelChat::RefreshChannelListView() {
    if (_channelListView) _channelListView->DataSource.Assign(_channelUnitData);
}

void UIChannelChat::Post(const std::string& message) {
    ChatManager::Instance().Agent().SendMsgRequest(ChatManager::Instance().ChannelID(), /*receiverId=*/0, message);
}

void UIChannelChat::SendMessage() {
    if (_messageInput->Content().empty()) return;
    Post(_messageInput->Content());
    // The input is emptied right after the request, without waiting for an answer.
    _messageInput->SetContent({});
}

void UIChannelChat::OnChannelHaveNewMessage() {
    const BoardChat::MessageData* newest = ChatManager::Instance().GetNewestMessage();
    if (!newest) return;
    RefreshNewestMessageText(*newest);
    RefreshChatListView();
}

void UIChannelChat::PreLoadData() {
    // Removing itself makes this a single run; the regular handler stays for later messages.
    ChatManager::Instance().OnChannelHaveNewMessage.Remove(this, &UIChannelChat::PreLoadData);
    UISafeSet::SetParentActive(_chatListView, true);
    OnChannelHaveNewMessage();
    // Called directly because OnChannelHaveNewMessage leaves the list alone while the list's own
    // object is switched off.
    AssignChatData();
    UISafeSet::SetParentActive(_chatListView, false);
}

void UIChannelChat::RefreshNewestMessageText(const BoardChat::MessageData& newest) {
    // A line that is switched off is not written, and after being switched on it waits for the
    // next message.
    if (!_newestMessage || !_newestMessage->Object().IsActiveSelf()) return;
    // Sender "Ann" with "hi" gives "Ann：hi", as far as PlayerWords leaves both unchanged; a
    // sticker shows a translated sentence instead of its path.
    _newestMessage->SetContent(PlayerWords(newest.SenderName) +
                               (IsStickerMessage(newest.Msg) ? Framework::ScriptLocalization::Get("：傳送了一張貼圖")
                                                             : "：" + PlayerWords(newest.Msg)));
}

void UIChannelChat::RefreshChatListView() {
    if (!_chatListView->Object().IsActiveSelf()) return;
    AssignChatData();
    GotoNewestChat();
}

void UIChannelChat::AssignChatData() {
    auto& shown = _chatListView->DataSource;
    for (BoardChat::MessageData& message : ChatManager::Instance().GetChannelMessage())
        shown.Add({std::move(message)});
    // The oldest rows go first: with a limit of 60, 58 rows and 5 new ones make 63, so three are
    // removed from the front.
    while (std::cmp_greater(shown.size(), _maxMessage))
        shown.RemoveAt(0);
}

void UIChannelChat::Describe(Engine::Type<UIChannelChat>& type) {
    using Self = UIChannelChat;
    type.Inherit<UIScene>();
    type.Required(TAVRO_MEMBERS(Self, _chatListView, _messageInput));
    type.Fields(
        TAVRO_MEMBERS(Self, _channelListView, _currentChannel, _newestMessage, _maxMessage, _preLoadData, _empty));
    type.Operation("SwitchChannel", &Self::SwitchChannel);
    type.Operation("RefreshChannelListView", &Self::RefreshChannelListView);
    type.Operation("SendMessage", &Self::SendMessage).Operation("SendSticker", &Self::SendSticker);
    type.Operation("GotoNewestChat", &Self::GotoNewestChat);
}

}  // namespace Tavro::Gameplay::Halvane
