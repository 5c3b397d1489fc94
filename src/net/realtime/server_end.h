#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "foundation/value.h"
#include "net/realtime/client.h"
#include "net/realtime/server_key.h"

namespace Tavro::Framework {

/// One client, seen from the server.
class ServerConnection {
public:
    virtual ~ServerConnection() = default;

    /// What the client named when it connected.
    virtual const std::string& ApplicationName() const = 0;
    /// False before the client has asked for keys, and once the connection has ended.
    virtual bool SendEvent(uint8_t code, const Foundation::Params& parameters) = 0;
    /// Ends the connection after everything sent so far has gone out; the client hears `reason`.
    virtual void Disconnect(StatusCode reason = StatusCode::DisconnectByServerLogic) = 0;
    /// Ends it at once and without a word, as when the link breaks.
    virtual void Drop() = 0;
    /// The client has shown who it is: it may stay, and more may wait for it.
    virtual void Admit() = 0;
};

struct ServerEndSettings {
    Transport Kind = Transport::Udp;
    std::string Address = "127.0.0.1";
    uint16_t Port = 0;  // 0 takes any free one
    int32_t DisconnectTimeout = 15000;
    ServerSigningKey SigningKey = {};
    /// For secure WebSocket, both PEM.
    std::string Certificate = {}, CertificateKey = {};

    /// A server that signs its clients in gives them so many ms to be admitted; with 0 all are from the start.
    int32_t AdmissionTimeout = 0;
    /// In bytes; with 0 what the protocol allows.
    size_t LargestRequest = 0;
    /// An admitted connection for which more bytes wait, in either direction, is dropped.
    size_t LargestBacklog = 128 * 1024 * 1024;
};

/// The server's end of the real-time connection. Pumped like a client: every call below comes from inside Service.
class ServerEnd {
public:
    virtual ~ServerEnd() = default;

    /// Throws std::runtime_error when it can't listen there.
    static std::unique_ptr<ServerEnd> Listen(ServerEndSettings settings);

    virtual void Service() = 0;
    virtual uint16_t Port() const = 0;

    std::function<void(const std::shared_ptr<ServerConnection>&)> OnConnect;
    std::function<void(const std::shared_ptr<ServerConnection>&, uint8_t code, const Foundation::Params& parameters)>
        OnOperation;
    std::function<void(const std::shared_ptr<ServerConnection>&)> OnDisconnect;
};

}  // namespace Tavro::Framework
