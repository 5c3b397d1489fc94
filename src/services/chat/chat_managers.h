#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "services/agents/message_board_agent.h"

namespace Tavro::Gameplay::Halvane {

/// What both chats are: the messages of one board at a time, on an agent of their own.
class BoardChat : public Foundation::Tracked {
public:
    using MessageData = Core::MsgBoard::MessageData;
    /// A message with this in its text is a sticker.
    static constexpr std::string_view StickerKeyword = "@#sti!~";

    int64_t ChannelID() const { return _currentChannelID; }
    Core::MsgBoard::MsgBoardAgent& Agent() { return _agent; }

    Foundation::Event<> OnChannelHaveNewMessage;

protected:
    using Recent = Core::MsgBoard::GetRecentMsgResponseCmdHelper::PayloadData;

    BoardChat();
    virtual ~BoardChat() = default;

    /// Goes over to a board and asks for its recent messages.
    void Open(int64_t channelID);
    virtual void OnGetRecentMessage(const Recent& recent) = 0;

    std::vector<MessageData> _currentChannelMessage;

private:
    void OnGetCurrentMessage(const Core::MsgBoard::SendMsgResponseCmdHelper::PayloadData& posted);

    static constexpr int64_t NoChannel = 1;

    Core::MsgBoard::MsgBoardAgent _agent;
    int64_t _currentChannelID = NoChannel;
};

/// The guild's board, whose id is the guild's. Messages stay in the order in which they came, and can change.
class HVChatManager final : public BoardChat {
public:
    /// For the screens; the list itself isn't cut.
    static constexpr int32_t MaxMessageCount = 100;

    HVChatManager();
    static HVChatManager& Instance();
    /// The next Instance is a new one.
    static void Dispose();

    void GetChannelRecentMessage(int64_t channelID);
    /// Dirty words are masked. Receiver 0 is the whole board.
    void SendMessage(const std::string& message, int64_t playerId);

    const std::vector<MessageData>& CurrentMessages() const { return _currentChannelMessage; }
    const MessageData* GetNewestMessage() const;

    /// For the screens; the manager never raises it.
    Foundation::Event<const MessageData&> OnModifyPreferedMessage;

private:
    void OnGetRecentMessage(const Recent& recent) override;
    void OnModifyMessage(const Core::MsgBoard::ModifyMsgEventCmdHelper::PayloadData& changed);
};

/// The channel chat. Its screen takes the messages out, in the order of their times. A relogin ends it.
class ChatManager final : public BoardChat {
public:
    ChatManager();
    static ChatManager& Instance();
    /// The next Instance is a new one.
    static void Dispose();

    /// What was not taken out of the last channel stays.
    void GetChannelRecentMessage(int64_t channelID) { Open(channelID); }
    const MessageData* GetNewestMessage();
    /// Each message is handed out once.
    std::vector<MessageData> GetChannelMessage();
    /// There is no limit, since the screen takes the messages out.
    void SetMaxMessageLimit(int32_t) {}

private:
    void OnGetRecentMessage(const Recent& recent) override;
    void SortByTime();
};

}  // namespace Tavro::Gameplay::Halvane
