#pragma once

#include <optional>
#include <vector>

#include "foundation/value.h"
#include "fuzz/network/mutator.h"
#include "net/realtime/packet_channel.h"
#include "net/session/session_commands.h"

namespace Tavro::Fuzz {

using Framework::ExternalCommandCmdHelper;

/// A dictionary after its encoding was damaged; none when that can't be read any more.
std::optional<Foundation::Params> Damaged(const Foundation::Params& parameters, Mutator& mutator);

/// Commands as clients send them in their sessions, from signing in to the lobby.
std::vector<ExternalCommandCmdHelper> ClientCommands();
/// Commands as servers send them, for agents that stand in the client.
std::vector<ExternalCommandCmdHelper> ServerCommands();

/// Packets as both ends exchange them before they have keys, each with its kind before it.
std::vector<Foundation::Bytes> PlainPackets();

}  // namespace Tavro::Fuzz
