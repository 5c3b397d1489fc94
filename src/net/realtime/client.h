#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/enum_names.h"
#include "foundation/log.h"
#include "foundation/tracked.h"
#include "foundation/value.h"

namespace Tavro::Framework {

/// What carries the packets of a connection.
TAVRO_ENUM(Transport, uint8_t, Udp = 0, Tcp = 1, WebSocket = 4, SecureWebSocket = 5)

TAVRO_ENUM(ClientState, int32_t, Disconnected = 0, Connecting = 1, Connected = 3, Disconnecting = 4,
           InitializingApplication = 10)

/// What a client reports about its connection.
TAVRO_ENUM(StatusCode, int32_t, SecurityExceptionOnConnect = 1022, ExceptionOnConnect = 1023, Connect = 1024,
           Disconnect = 1025, Exception = 1026, SendError = 1030, ExceptionOnReceive = 1039, TimeoutDisconnect = 1040,
           DisconnectByServer = 1041, DisconnectByServerUserLimit = 1042, DisconnectByServerLogic = 1043,
           EncryptionEstablished = 1048, EncryptionFailedToEstablish = 1049)

/// Hears of everything that happens to a client, only from inside IRealtimeClient::Service.
class IRealtimeListener {
public:
    virtual ~IRealtimeListener() = default;

    virtual void OnDebug(Foundation::LogLevel level, std::string_view message) = 0;
    virtual void OnStatusChanged(StatusCode status) = 0;
    virtual void OnEvent(uint8_t code, const Foundation::Params& parameters) = 0;
    virtual void OnOperationResponse(uint8_t code, const Foundation::Params& parameters) = 0;
};

/// One connection to a server, at a time: operations go out, events come in, whole, once and in order. Whoever pumps
/// it owns it; it may be serviced, disconnected, connected again and released from inside its listener's calls.
class IRealtimeClient {
public:
    virtual ~IRealtimeClient() = default;

    /// In milliseconds; how long the other side may stay silent before the link counts as lost.
    virtual void SetDisconnectTimeout(int32_t milliseconds) = 0;
    /// How often an unanswered packet is sent again, where the transport leaves that to us, before the link is given
    /// up.
    virtual void SetResendAllowance(int32_t count) = 0;

    /// Starts connecting to "host:port". False, and no report, when that can't even be tried. There must be keys after
    /// two thirds of the time-out, or the attempt has failed: whoever allows each one that time-out can repeat it.
    virtual bool Connect(std::string_view address, std::string_view applicationName) = 0;
    /// The next Service sends what waits, says goodbye and makes the one final report.
    virtual void Disconnect() = 0;
    /// Sends what waits, receives, and calls the listener.
    virtual void Service() = 0;

    /// Turns Disconnected only inside Service, right before the final report.
    virtual ClientState State() const = 0;

    /// Asks the server for keys; the answer is reported as EncryptionEstablished or EncryptionFailedToEstablish.
    virtual bool StartEncryption() = 0;
    virtual bool IsEncryptionAvailable() const = 0;

    /// False when it can't be sent: not connected, a value of an unregistered type, or no keys although it must be
    /// encrypted.
    virtual bool SendOperation(uint8_t code, const Foundation::Params& parameters, bool encrypt) = 0;
};

using ClientFactory =
    std::function<std::shared_ptr<IRealtimeClient>(Foundation::Ref<IRealtimeListener> listener, Transport transport)>;

/// The factory that sessions use unless they are given one of their own. Start-up installs it.
const ClientFactory& DefaultClientFactory();
void SetDefaultClientFactory(ClientFactory factory);

}  // namespace Tavro::Framework
