/*
 * Collects the messages of one board at a time for two chats, which are held in the game's systems
 * and made when first asked for. Open sets the board's id and sends the request; answers and
 * posted messages are taken only if they carry that id. The guild's list merges by message id and
 * is emptied on each opening, while the channel's list is appended to and sorted when it is read.
 * OnChannelHaveNewMessage is raised once the list has been updated.
 */
#include "services/chat/chat_managers.h"

#include <algorithm>
#include <utility>

#include "engine/core/game.h"
#include "services/keyed_list.h"
#include "services/session_owner.h"
#include "simulation/catalogue/word_filter.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Each chat type has a slot of its own, so disposing of one chat leaves the other in place.
template <class Chat>
std::unique_ptr<Chat>& HeldChat() {
    return Engine::Game::Current().System<std::unique_ptr<Chat>>();
}

template <class Chat>
Chat& ChatInstance() {
    auto& chat = HeldChat<Chat>();
    if (!chat) chat = std::make_unique<Chat>();
    return *chat;
}

}  // namespace

BoardChat::BoardChat() : _agent(Core::IGameServerConnection::GameServicePeer()) {
    _agent.RigistCurrentMessageCallback({this, &BoardChat::OnGetCurrentMessage});
    // The id is reset along with the list, since an answer still under way for the old board could
    // otherwise fill the list again.
    Core::IGameServerConnection::OnForgetPlayer().Add(this, [this] {
        _currentChannelMessage.clear();
        _currentChannelID = NoChannel;
    });
}

void BoardChat::Open(int64_t channelID) {
    _currentChannelID = channelID;
    _agent.SendGetRecentMsgRequest(channelID, {this, &BoardChat::OnGetRecentMessage});
}

void BoardChat::OnGetCurrentMessage(const Core::MsgBoard::SendMsgResponseCmdHelper::PayloadData& posted) {
    if (posted.BoardID != _currentChannelID || !posted.Msg) return;
    _currentChannelMessage.push_back(*posted.Msg);
    OnChannelHaveNewMessage();
}

// --- The guild's board ---

HVChatManager::HVChatManager() { Agent().OnGetModifyMsgEvent.Add(this, &HVChatManager::OnModifyMessage); }
HVChatManager& HVChatManager::Instance() { return ChatInstance<HVChatManager>(); }
void HVChatManager::Dispose() { HeldChat<HVChatManager>().reset(); }

void HVChatManager::GetChannelRecentMessage(int64_t channelID) {
    // Messages without a positive id are never merged, so reopening the same board would list them
    // twice if the old ones stayed.
    _currentChannelMessage.clear();
    Open(channelID);
}

void HVChatManager::SendMessage(const std::string& message, int64_t playerId) {
    std::string masked;
    Agent().SendMsgRequest(ChannelID(), playerId, HVDirtyWordSystem::Check(message, masked) ? masked : message);
}

const BoardChat::MessageData* HVChatManager::GetNewestMessage() const {
    return _currentChannelMessage.empty() ? nullptr : &_currentChannelMessage.back();
}

void HVChatManager::OnGetRecentMessage(const Recent& recent) {
    if (recent.BoardID != ChannelID()) return;  // the other chat's, or that of a board left since
    for (const auto& message : recent.Msgs) {
        // Only a positive id serves as a key. Two messages with id 0 are both appended and both
        // stay.
        if (message.MsgId > 0) {
            KeyedList::Merge(_currentChannelMessage, message, &MessageData::MsgId);
        } else {
            _currentChannelMessage.push_back(message);
        }
    }
    OnChannelHaveNewMessage();
}

void HVChatManager::OnModifyMessage(const Core::MsgBoard::ModifyMsgEventCmdHelper::PayloadData& changed) {
    if (changed.BoardID != ChannelID() || !changed.Msg) return;
    KeyedList::Merge(_currentChannelMessage, *changed.Msg, &MessageData::MsgId);
    OnChannelHaveNewMessage();
}

// --- The channel chat ---

ChatManager::ChatManager() {
    Core::IGameServerConnection::OnReLogin().Add(this, [] { Dispose(); });
}
ChatManager& ChatManager::Instance() { return ChatInstance<ChatManager>(); }
void ChatManager::Dispose() { HeldChat<ChatManager>().reset(); }

void ChatManager::OnGetRecentMessage(const Recent& recent) {
    if (recent.BoardID != ChannelID()) return;  // both chats hear every answer of the one session
    _currentChannelMessage.insert(_currentChannelMessage.end(), recent.Msgs.begin(), recent.Msgs.end());
    OnChannelHaveNewMessage();
}

// Stable, so messages of the same time keep the order in which they came: times 5, 3, 5 become 3,
// the first 5, the second 5.
void ChatManager::SortByTime() { std::ranges::stable_sort(_currentChannelMessage, {}, &MessageData::RecordTime); }

const BoardChat::MessageData* ChatManager::GetNewestMessage() {
    // The last message is the newest only after sorting. The pointer returned below holds until
    // the list changes.
    SortByTime();
    return _currentChannelMessage.empty() ? nullptr : &_currentChannelMessage.back();
}

std::vector<BoardChat::MessageData> ChatManager::GetChannelMessage() {
    SortByTime();
    return std::exchange(_currentChannelMessage, {});
}

}  // namespace Tavro::Gameplay::Halvane
