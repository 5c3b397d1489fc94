/*
 * Keeps board messages as rows with a serialised record, and pushes changes to the players who may
 * read them. Post stores a draft, trims the board and notifies; Invite is a Post whose row is then
 * marked open, and CloseInvitation rewrites that record and clears the mark. The board's id
 * decides on the audience: whoever is online for a channel, the members for a guild.
 */
#include "devserver/world/boards.h"

#include "devserver/store/json_fields.h"
#include "foundation/clock.h"

namespace Tavro::DevServer::Boards {

using namespace Gameplay::Core::MsgBoard;

namespace {

/// Nobody can talk the others' messages off a board.
constexpr int MessagesKept = 100, MessagesKeptOfOnePlayer = 40;

// A ReceiverId of 0 means the whole audience. Otherwise the receiver and the sender are told, the
// sender so that the own message shows up too. Recent selects by the same rule, so change both
// together.
void NotifyReaders(World& world, int64_t boardId, const MessageData& message, int16_t code, const Params& payload) {
    std::vector<int64_t> readers;
    if (IsChannel(boardId)) readers = world.Clients.Online();
    for (const PlayerSummary& member : world.Players.InGuild(boardId))
        readers.push_back(member.Id);
    for (const int64_t reader : readers) {
        if (message.ReceiverId == 0 || reader == message.ReceiverId || reader == message.SenderId)
            world.Clients.Notify(reader, SubsystemCategory::MsgBoardSubsystem, code, payload);
    }
}

// Post serialises the record before the insert yields an id, so the id has to come from the row.
MessageData ReadMessage(int64_t id, const std::string& stored) {
    auto message = FromStored<MessageData>(stored);
    message.MsgId = id;
    return message;
}

}  // namespace

MessageData Draft(const Player& sender, std::string text, const Player* receiver) {
    const int64_t ticks = Foundation::Clock::Current().UtcNow().Ticks() - DateTime::UnixEpochTicks;
    // RecordTime holds 32 bits of Unix seconds; later times stay at the highest value instead of
    // wrapping.
    return {.RecordTime = static_cast<int32_t>(std::min<int64_t>(ticks / Foundation::TimeSpan::PerSecond, INT32_MAX)),
            .SenderId = sender.Id,
            .SenderName = sender.Name,
            .ReceiverId = receiver ? receiver->Id : 0,
            .ReceiverName = receiver ? receiver->Name : "",
            .Msg = std::move(text)};
}

MessageData Post(World& world, int64_t boardId, MessageData message) {
    message.MsgId =
        world.Store.Insert("INSERT INTO messages (board, sender, receiver, is_open, record) VALUES (?, ?, ?, 0, ?)",
                           {boardId, message.SenderId, message.ReceiverId, ToStored(message)});
    // The sender's own surplus goes first. On a board with 100 messages, 40 of them by the sender,
    // a new one removes the sender's oldest and leaves 100, so the second statement deletes
    // nothing. In the other order, somebody else's message could go. LIMIT -1 sets no limit;
    // SQLite wants a LIMIT before OFFSET.
    world.Store.Run(
        "DELETE FROM messages WHERE id IN (SELECT id FROM messages WHERE board = ? AND sender = ? "
        "ORDER BY id DESC LIMIT -1 OFFSET ?)",
        {boardId, message.SenderId, MessagesKeptOfOnePlayer});
    world.Store.Run(
        "DELETE FROM messages WHERE id IN (SELECT id FROM messages WHERE board = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
        {boardId, MessagesKept});
    // The channel chat knows no other event than the answer to a post.
    NotifyReaders(world, boardId, message, MsgBoardCode::RespSendMsg,
                  SendMsgResponseCmdHelper::CreatePayload({"", boardId, message}));
    return message;
}

int64_t Invite(World& world, int64_t boardId, MessageData message) {
    const int64_t id = Post(world, boardId, std::move(message)).MsgId;
    world.Store.Run("UPDATE messages SET is_open = 1 WHERE id = ?", {id});
    return id;
}

// Does nothing when the message was trimmed from its board or is closed already, so a repeated
// call sends no second event.
void CloseInvitation(World& world, int64_t messageId) {
    const auto row = world.Store.First("SELECT board, record FROM messages WHERE id = ? AND is_open", {messageId});
    if (!row) return;
    MessageData message = ReadMessage(messageId, row->Text(1));
    // The state that clients see is packed inside the message text, so clearing is_open alone
    // would leave the invitation looking valid.
    auto envelope = HV::HVMsgData::Unpack(message.Msg);
    envelope.SubType = HV::HVMsgSubType::Expired;
    message.Msg = HV::HVMsgData::Pack(envelope);
    world.Store.Run("UPDATE messages SET is_open = 0, record = ? WHERE id = ?", {ToStored(message), messageId});
    NotifyReaders(world, row->Number(0), message, MsgBoardCode::EventModifyMsg,
                  ModifyMsgEventCmdHelper::CreatePayload({row->Number(0), message}));
}

void CloseAllInvitations(World& world) {
    for (const int64_t id : world.Store.Numbers("SELECT id FROM messages WHERE is_open"))
        CloseInvitation(world, id);
}

std::vector<MessageData> Recent(World& world, int64_t boardId, int64_t readerId) {
    std::vector<MessageData> messages;
    for (const Row& row : world.Store.Query(
             "SELECT id, record FROM messages WHERE board = ?1 AND (receiver IN (0, ?2) OR sender = ?2) ORDER BY id",
             {boardId, readerId}))
        messages.push_back(ReadMessage(row.Number(0), row.Text(1)));
    return messages;
}

}  // namespace Tavro::DevServer::Boards
