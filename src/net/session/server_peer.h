#pragma once

#include <cstdint>
#include <optional>

#include "foundation/enum_names.h"
#include "foundation/event.h"
#include "foundation/value.h"

namespace Tavro::Framework {

/// What became of a command that was to be sent.
TAVRO_ENUM(SendResult, int32_t, EncryptionNotSupported = -3, Disconnected = -2, Failed = -1, SucceededAsync = 0,
           SucceededSync = 1)

constexpr bool IsSuccessful(SendResult result) { return result >= SendResult::SucceededAsync; }

class IServerPeer;

/// Takes a command of the server: who received it, and its parameters (empty when none came). Adding an equal handler
/// twice changes nothing, so keep what you add: Handler(this, &Agent::OnAnswer).
using ServerPeerCommandHandler = Foundation::Handler<void(IServerPeer& sender, const Foundation::Params& parameters)>;

/// The other end of a session: commands go out by category and code, and come in to the handlers of theirs.
class IServerPeer {
public:
    virtual ~IServerPeer() = default;

    virtual void AddCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) = 0;
    virtual void RemoveCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) = 0;

    /// No parameters and an empty dictionary are two things on the wire.
    virtual SendResult SendCommand(uint8_t category, int16_t code, std::optional<Foundation::Params> parameters,
                                   bool encrypted) = 0;
    /// False while a command would at best be kept until the other end can be reached again.
    virtual bool IsConnected() const { return true; }
};

}  // namespace Tavro::Framework
