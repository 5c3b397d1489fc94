/*
 * Passes traffic between local clients and one server over loopback sockets that never block, with
 * one way for datagrams and another for streams behind a common interface. Nothing moves by
 * itself: each Pump reads what has arrived on both sides and hands it on. Datagrams are told apart
 * by the client's port, can be damaged, and wait in a queue until the clock reaches their time.
 * Streams keep their bytes in order in a buffer for each direction and take no notice of damage or
 * delay.
 */
#include "support/net/relay.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "foundation/clock.h"

namespace {

sockaddr_in LocalAddress(uint16_t port) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return address;
}

const sockaddr* Plain(const sockaddr_in& address) { return reinterpret_cast<const sockaddr*>(&address); }

/// A socket that never waits.
class Socket {
public:
    explicit Socket(int type) : Socket(std::in_place, socket(AF_INET, type, 0)) {}
    // Takes over a handle that exists already, such as one from accept. The tag keeps it apart
    // from the constructor above, which takes an int too.
    Socket(std::in_place_t, int handle) : _handle(handle) {
        if (handle < 0) throw std::runtime_error("No socket");
        // The reading loops in Pump end when a call fails for want of data; a blocking socket
        // would hang them there.
        fcntl(handle, F_SETFL, O_NONBLOCK);
    }
    Socket(Socket&& other) noexcept : _handle(std::exchange(other._handle, -1)) {}
    Socket& operator=(Socket&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Socket() {
        if (_handle >= 0) close(_handle);
    }

    int Handle() const { return _handle; }

    void Bind() const {
        // Port 0 lets the system choose a free port, which Port then asks for.
        const auto any = LocalAddress(0);
        if (bind(_handle, Plain(any), sizeof(any)) != 0) throw std::runtime_error("Can't bind a socket");
    }
    void Connect(uint16_t port) const {
        const auto address = LocalAddress(port);
        // On a datagram socket this only sets the peer, so send and recv need no address. On a
        // stream it usually returns before the connection stands, and Move waits for that.
        connect(_handle, Plain(address), sizeof(address));
    }
    uint16_t Port() const {
        sockaddr_in address{};
        socklen_t size = sizeof(address);
        getsockname(_handle, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }

private:
    int _handle;
};

}  // namespace

struct Relay::Way {
    virtual ~Way() = default;
    virtual uint16_t Port() const = 0;
    virtual void Pump(int damage, std::chrono::milliseconds delay) = 0;
    virtual void SetSilent(bool silent) { IsSilent = silent; }

    bool IsSilent = false;
};

struct Relay::DatagramWay : Way {
    using Datagram = std::string;

    struct Client {
        // Each client has its own socket towards the server, which thus sees a different port for
        // each and whose answers find the right client.
        Socket ToServer{SOCK_DGRAM};
        std::optional<Datagram> Upward, Downward;  // held back
    };

    explicit DatagramWay(uint16_t port) : ServerPort(port) { Front.Bind(); }

    uint16_t Port() const override { return Front.Port(); }

    void Pump(int damage, std::chrono::milliseconds delay) override {
        const auto now = Tavro::Foundation::Clock::Current().Monotonic();
        // A datagram read at 100 ms with a delay of 50 leaves in the first Pump at 150 or later;
        // without a delay it leaves in the same Pump.
        const auto arrive = [&](auto send) { OnTheWay.emplace_back(now + delay, std::move(send)); };
        sockaddr_in from{};
        socklen_t size = sizeof(from);
        char buffer[65536];
        ssize_t length = 0;
        while ((length = recvfrom(Front.Handle(), buffer, sizeof(buffer), 0, reinterpret_cast<sockaddr*>(&from),
                                  &size)) >= 0) {
            const auto [found, isNew] = Clients.try_emplace(ntohs(from.sin_port));
            Client& client = found->second;
            if (isNew) client.ToServer.Connect(ServerPort);
            Pass({buffer, static_cast<size_t>(length)}, damage, client.Upward, [&](const Datagram& datagram) {
                // The reference to the client stays valid because a map doesn't move its entries
                // and none is removed. The datagram is copied, since the buffer is used again.
                arrive([&client, datagram] { send(client.ToServer.Handle(), datagram.data(), datagram.size(), 0); });
            });
        }
        for (auto& [port, client] : Clients) {
            const auto address = LocalAddress(port);
            // A length of 0 is an empty datagram here, not an end, so it is passed on like the
            // others.
            while ((length = recv(client.ToServer.Handle(), buffer, sizeof(buffer), 0)) >= 0) {
                Pass({buffer, static_cast<size_t>(length)}, damage, client.Downward, [&](const Datagram& datagram) {
                    arrive([this, address, datagram] {
                        sendto(Front.Handle(), datagram.data(), datagram.size(), 0, Plain(address), sizeof(address));
                    });
                });
            }
        }
        // The queue keeps the order of arrival and stops at the first entry that isn't due, so a
        // datagram with a shorter delay still waits for those before it.
        for (; !OnTheWay.empty() && OnTheWay.front().first <= now; OnTheWay.pop_front())
            OnTheWay.front().second();
    }

    template <class Send>
    void Pass(Datagram datagram, int damage, std::optional<Datagram>& heldBack, Send send) {
        // The datagram has been read already, so it is lost and doesn't turn up when the silence
        // ends.
        if (IsSilent) return;
        // With a damage of 30 the rolls 0 to 29 count as damaged. Both numbers are drawn for each
        // datagram, so the sequence stays the same whatever the damage is.
        const bool isDamaged = static_cast<int>(Random() % 100) < damage;
        const auto kind = Random() % 3;
        if (isDamaged && kind == 0) return;
        // When one is held back already, this case falls through and the datagram is doubled
        // instead.
        if (isDamaged && kind == 1 && !heldBack) {
            heldBack = std::move(datagram);
            return;
        }
        send(datagram);
        if (isDamaged) send(datagram);
        // With A held back, B goes first and A follows, or B, B, A when B is doubled. A stays held
        // until another datagram of its direction gets here.
        if (heldBack) send(*std::exchange(heldBack, std::nullopt));
    }

    const uint16_t ServerPort;
    Socket Front{SOCK_DGRAM};
    std::map<uint16_t, Client> Clients;  // by the client's port
    std::deque<std::pair<Tavro::Foundation::Clock::Duration, std::function<void()>>> OnTheWay;
    std::mt19937 Random{5};
};

struct Relay::StreamWay : Way {
    struct Half {
        Socket In;
        std::string Waiting;  // read from the other half, not written yet
    };
    struct Pair {
        Half Client, Server;
        bool IsOpen = true;
    };

    explicit StreamWay(uint16_t port) : ServerPort(port) {
        Front.Bind();
        listen(Front.Handle(), 16);
    }

    uint16_t Port() const override { return Front.Port(); }

    void SetSilent(bool silent) override {
        // Dropping the pairs closes both sockets of each, so client and server notice the break.
        // This happens only when a silence ends; another call with false leaves the streams alone.
        if (IsSilent && !silent) Pairs.clear();
        IsSilent = silent;
    }

    void Pump(int, std::chrono::milliseconds) override {
        if (IsSilent) return;
        int accepted = -1;
        while ((accepted = accept(Front.Handle(), nullptr, nullptr)) >= 0) {
            Pairs.push_back({{Socket(std::in_place, accepted), {}}, {Socket(SOCK_STREAM), {}}});
            Pairs.back().Server.In.Connect(ServerPort);
        }
        for (Pair& pair : Pairs)
            pair.IsOpen = Move(pair.Client, pair.Server) && Move(pair.Server, pair.Client);
        std::erase_if(Pairs, [](const Pair& pair) { return !pair.IsOpen; });
    }

    /// False once the stream has ended and all of it was passed on.
    static bool Move(Half& from, Half& to) {
        char buffer[65536];
        ssize_t length = 0;
        while ((length = recv(from.In.Handle(), buffer, sizeof(buffer), 0)) > 0)
            to.Waiting.append(buffer, static_cast<size_t>(length));
        // These three errors mean that nothing has come yet or that the connection isn't up. They
        // are looked at before send, which may change errno.
        const bool hasEnded = length == 0 || (errno != EAGAIN && errno != ENOTCONN && errno != EINPROGRESS);
        const ssize_t sent = send(to.In.Handle(), to.Waiting.data(), to.Waiting.size(), MSG_NOSIGNAL);
        // The socket may take only a part: of 10 bytes with 6 taken, 4 wait for the next Pump and
        // keep the pair open even if the sender has ended.
        if (sent > 0) to.Waiting.erase(0, static_cast<size_t>(sent));
        return !hasEnded || !to.Waiting.empty();
    }

    const uint16_t ServerPort;
    Socket Front{SOCK_STREAM};
    std::vector<Pair> Pairs;
};

Relay::Relay(Kind kind, uint16_t serverPort) {
    if (kind == Kind::Datagrams) {
        _way = std::make_unique<DatagramWay>(serverPort);
    } else {
        _way = std::make_unique<StreamWay>(serverPort);
    }
}

// It stands here because the pointer can delete a Way only where that type is complete.
Relay::~Relay() = default;

uint16_t Relay::Port() const { return _way->Port(); }
void Relay::Pump() { _way->Pump(Damage, Delay); }
void Relay::SetSilent(bool silent) { _way->SetSilent(silent); }
