#pragma once

#include <cstdint>
#include <unordered_map>

#include "foundation/log.h"
#include "net/session/server_peer.h"

namespace Tavro::Framework {

/// The category in the low byte, the code above it, signed.
constexpr int32_t MakeCommandHandlerIndex(uint8_t category, int16_t code) {
    return static_cast<int32_t>(category | static_cast<uint32_t>(code) << 16);
}

/// Who takes which command of a server.
class CommandHandlerTable {
public:
    /// A handler that is already there is not added again, an empty one never.
    void Add(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler);
    void Remove(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler);
    void Clear() { _handlers.clear(); }

    /// Calls the handlers of the command as they stood when it came; false when there is none. An error that leaves one
    /// of them, as for parameters that can't be decoded, is logged and ends only that call. The table may be gone
    /// afterwards.
    bool Dispatch(IServerPeer& sender, uint8_t category, int16_t code, const Foundation::Params& parameters,
                  Foundation::ILogger& logger) const;

private:
    std::unordered_map<int32_t, Foundation::HandlerList<void(IServerPeer&, const Foundation::Params&)>> _handlers;
};

}  // namespace Tavro::Framework
