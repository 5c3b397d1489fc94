#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

namespace Tavro {

/// A bare TCP connection to this machine, for saying what no sound client says.
class RawClient {
public:
    explicit RawClient(uint16_t port) : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        const sockaddr_in address{AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}, {}};
        _isOpen = connect(_socket, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
    }
    RawClient(RawClient&& other) noexcept : _socket(std::exchange(other._socket, -1)), _isOpen(other._isOpen) {}
    RawClient& operator=(RawClient&& other) noexcept {
        std::swap(_socket, other._socket);
        std::swap(_isOpen, other._isOpen);
        return *this;
    }
    ~RawClient() { close(_socket); }

    void Send(std::string_view text) { _isOpen &= send(_socket, text.data(), text.size(), MSG_NOSIGNAL) >= 0; }

    /// What has come by now.
    std::string Receive() {
        std::string text(64 * 1024, '\0');
        const ssize_t size = recv(_socket, text.data(), text.size(), MSG_DONTWAIT);
        _isOpen &= size > 0 || (size < 0 && errno == EAGAIN);
        text.resize(static_cast<size_t>(std::max<ssize_t>(size, 0)));
        return text;
    }
    /// Until Send or Receive has met the other side's end.
    bool IsOpen() const { return _isOpen; }

private:
    int _socket;
    bool _isOpen;
};

}  // namespace Tavro
