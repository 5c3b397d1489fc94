#pragma once

#include "devserver/world/world.h"
#include "records/board_records.h"
#include "records/chat_markup.h"

/// The message boards: the public channels, and one for each guild under the guild's id.
namespace Tavro::DevServer::Boards {

using Gameplay::Core::MsgBoard::MessageData;

constexpr bool IsChannel(int64_t boardId) { return boardId >= 1 && boardId <= 5; }

/// A message that is not stored yet; one with a receiver is for those two alone.
MessageData Draft(const Player& sender, std::string text, const Player* receiver = nullptr);

/// Stores it and tells everybody who may read it. With its id.
MessageData Post(World& world, int64_t boardId, MessageData message);
/// An invitation to a battle, which stands until it is closed.
int64_t Invite(World& world, int64_t boardId, MessageData message);
void CloseInvitation(World& world, int64_t messageId);
/// Rooms don't outlast the servers.
void CloseAllInvitations(World& world);

/// What that player may read, oldest first.
std::vector<MessageData> Recent(World& world, int64_t boardId, int64_t readerId);

}  // namespace Tavro::DevServer::Boards
