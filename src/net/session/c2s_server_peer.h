#pragma once

#include <memory>
#include <string>

#include "foundation/log.h"
#include "foundation/tracked.h"
#include "net/realtime/client.h"
#include "net/session/command_handler_table.h"

namespace Tavro::Framework {

/// What a peer tells its owner. T is the peer as the owner sees it. Each may be left empty.
template <class T>
using ConnectCallback = Foundation::Handler<void(T& peer)>;
template <class T>
using DisconnectCallback = Foundation::Handler<void(T& peer, StatusCode status)>;
template <class T>
using UnhandledResponseCallback = Foundation::Handler<void(T& peer, uint8_t code, const Foundation::Params&)>;
template <class T>
using UnhandledEventCallback = Foundation::Handler<void(T& peer, uint8_t code, const Foundation::Params&)>;

/// How a command travels: the category is the code of an operation or event, whose parameters are the command's own
/// code and its parameters.
struct BaseProtocolHelper {
    int16_t Code = 0;
    std::optional<Foundation::Params> Parameters;

    Foundation::Params CreatePayload() &&;
    /// None unless there are exactly these two entries.
    static std::optional<BaseProtocolHelper> ParsePayload(const Foundation::Params& payload);
};

/// Single commands over one client of the real-time network, the only place that touches it. Whoever calls Update or
/// ForceDisconnect keeps the peer alive for that long: it may be released in its own callbacks.
class C2SServerPeer final : public IServerPeer, public IRealtimeListener, public Foundation::Tracked {
public:
    struct Callbacks {
        /// Connected, and the encryption is settled.
        ConnectCallback<C2SServerPeer> Connected;
        DisconnectCallback<C2SServerPeer> Disconnected;
        UnhandledResponseCallback<C2SServerPeer> UnhandledResponse;
        UnhandledEventCallback<C2SServerPeer> UnhandledEvent;
    };

    /// A time-out of 0 or less means 30 s. Without a factory the process-wide one makes the client.
    C2SServerPeer(Transport protocolType, Callbacks callbacks, Foundation::ILogger* logger = nullptr,
                  int32_t disconnectTimeout = 0, const ClientFactory& clientFactory = nullptr);

    bool Connect(std::string_view serverAddress, std::string_view applicationName);
    /// Pumps the client once; false when it is disconnected.
    bool Update();
    void Disconnect();
    /// Disconnects at once and ends the use of this peer.
    void ForceDisconnect();
    ClientState PeerState() const { return _corvanPeer->State(); }

    void AddCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) override;
    void RemoveCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) override;
    SendResult SendCommand(uint8_t category, int16_t code, std::optional<Foundation::Params> parameters,
                           bool encrypted) override;

    const std::string& ToString() const { return _toStringCache; }

private:
    void OnDebug(Foundation::LogLevel level, std::string_view message) override;
    void OnStatusChanged(StatusCode status) override;
    void OnEvent(uint8_t code, const Foundation::Params& parameters) override;
    void OnOperationResponse(uint8_t code, const Foundation::Params& parameters) override;

    const std::string _toStringCache;
    const Transport _protocolType;
    CommandHandlerTable _commandHandlerTable;
    const Callbacks _callbacks;
    Foundation::ILogger& _logger;
    const std::shared_ptr<IRealtimeClient> _corvanPeer;
};

}  // namespace Tavro::Framework
