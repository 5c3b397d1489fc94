#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/clock.h"
#include "fuzz/network/fuzz.h"
#include "fuzz/network/samples.h"
#include "net/realtime/packet_channel.h"
#include "net/realtime/server_key.h"

namespace Tavro::Fuzz {

/// What only those can send who know more than a stranger, or less: damaged packets from clients and servers that have
/// agreed on keys, and bytes that are no packet at all. Each connection ends at most once, and honest clients never
/// notice.
class PacketTarget : public Target {
public:
    explicit PacketTarget(Foundation::ManualClock& clock);
    ~PacketTarget() override;

    void Round(Mutator& mutator) override;
    std::string Summary() const override;

private:
    struct Place;

    void AttackServer(Place& place, Mutator& mutator);
    void AttackClient(Place& place, Mutator& mutator);
    void AttackPort(Place& place, Mutator& mutator);
    void SendDamaged(Framework::PacketChannel& channel, Mutator& mutator) const;
    void CheckHonestClients();

    void Pump();
    template <class Step, class Test>
    bool Until(Step step, Test test);

    Foundation::ManualClock& _clock;
    const Framework::ServerSigningKey _signingKey;
    const std::vector<Foundation::Bytes> _packets = PlainPackets();
    std::vector<std::unique_ptr<Place>> _places;  // one for each transport
    int64_t _serverAttacks = 0, _clientAttacks = 0, _portAttacks = 0;
};

}  // namespace Tavro::Fuzz
