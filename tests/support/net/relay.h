#pragma once

#include <chrono>
#include <cstdint>
#include <memory>

/// Stands between clients and a server of this machine, as the network would: it can fall silent, like a tunnel, and
/// treat datagrams badly.
class Relay {
public:
    enum class Kind { Datagrams, Streams };

    Relay(Kind kind, uint16_t serverPort);
    ~Relay();

    uint16_t Port() const;
    /// Passes on what has come.
    void Pump();

    /// While it is silent nothing gets through. Streams that stood before are broken afterwards.
    void SetSilent(bool silent);

    /// So many of a hundred datagrams are dropped, doubled or held back behind the next.
    int Damage = 0;
    /// How long a datagram is on its way, by the clock of the test.
    std::chrono::milliseconds Delay{0};

private:
    struct Way;
    struct DatagramWay;
    struct StreamWay;
    std::unique_ptr<Way> _way;
};
