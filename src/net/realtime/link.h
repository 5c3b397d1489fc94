#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <span>

#include "foundation/value.h"
#include "net/realtime/client.h"

namespace Tavro::Framework {

/// Carries small packets, each whole, once and in order, or ends. Nothing here waits. Destroying a link ends it without
/// a word; what had been sent still goes out where the transport can see to it.
class Link {
public:
    /// No transport takes or brings a larger packet.
    static constexpr size_t MaxPacketSize = 16 * 1024;
    /// So much of what has come is taken at a time: whoever sends without end must not hold up the frame.
    static constexpr int MostEventsPerPump = 1000;

    enum class Phase { Opening, Open, Ended };

    virtual ~Link() = default;

    /// Sends what waits, receives what has come.
    virtual void Pump() = 0;
    virtual Phase CurrentPhase() const = 0;
    /// Only for an open link.
    virtual void Send(std::span<const uint8_t> packet) = 0;
    /// The bytes that were sent and that the other end has not taken yet, as far as this end can tell.
    virtual size_t Backlog() const = 0;
    /// The next packet. Those that came before the end can be read after it.
    virtual std::optional<Foundation::Bytes> Receive() = 0;
    /// What the end means for a connection that stood.
    virtual StatusCode EndReason() const = 0;
};

/// Where a server waits for links.
class LinkAcceptor {
public:
    virtual ~LinkAcceptor() = default;

    /// Also pumps the links it brought.
    virtual void Pump() = 0;
    /// The next link that has come.
    virtual std::unique_ptr<Link> Accept() = 0;
    virtual uint16_t Port() const = 0;
};

}  // namespace Tavro::Framework
