/*
 * Checks the key exchange, the sealing of packets and the packet channel built on both. Agreement
 * runs a complete exchange between two ends and keeps the ciphers of each; what one end's Outgoing
 * seals, the other end's Incoming can open. The channel tests put a PacketChannel on a MemoryLink,
 * queue packets sealed or in the clear, pump once and look at what is received and how the channel
 * ended.
 */
#include "net/realtime/secure_channel.h"

#include "net/realtime/packet_channel.h"

namespace Tavro::Framework {

using Foundation::Bytes;

namespace {

struct Agreement {
    Agreement() {
        const KeyExchange client({1}), server({1});
        // Answer gives a pair: first goes back to the client, which checks it against the server's
        // public key in Finish, and second holds the server's own ciphers.
        auto answer = server.Answer(client.Part(), Key);
        Server = std::move(answer->second);
        Client = client.Finish(server.Part(), answer->first, Key.PublicKey());
    }
    ServerSigningKey Key;
    std::optional<ChannelCiphers> Client, Server;
};

/// A link whose other end is the test.
struct MemoryLink final : Link {
    // The link does not own the queue, so a test must declare the queue before the channel that
    // holds the link.
    explicit MemoryLink(std::deque<Bytes>* incoming) : Incoming(incoming) {}
    void Pump() override {}
    Phase CurrentPhase() const override { return Phase::Open; }
    void Send(std::span<const uint8_t>) override {}
    size_t Backlog() const override { return 0; }
    std::optional<Bytes> Receive() override {
        if (Incoming->empty()) return std::nullopt;
        Bytes packet = Incoming->front();
        Incoming->pop_front();
        return packet;
    }
    // Differs from ExceptionOnReceive, so a test that expects that code knows the channel itself
    // ended the connection.
    StatusCode EndReason() const override { return StatusCode::Disconnect; }
    std::deque<Bytes>* Incoming;
};

}  // namespace

TEST(SecureChannel, OpensEachPacketOnceAndInOrder) {
    const Bytes stop{1, 2, 3};
    const auto attacks = std::to_array<std::function<void(std::vector<Bytes>&)>>({
        [](auto& packets) { packets.insert(packets.begin() + 1, packets[0]); },
        [](auto& packets) { packets.erase(packets.begin()); },
        [](auto& packets) { std::swap(packets[0], packets[1]); },
        [](auto& packets) { packets[0][1] ^= 1; },
        [](auto& packets) { packets[0].pop_back(); },
        [](auto& packets) { packets[0].clear(); },
    });
    // The extra last round changes nothing and must open both packets. In round 0 the copy fails
    // after its original has opened; the other changes spoil or misplace what arrives first, so
    // nothing opens.
    for (size_t attack = 0; attack <= attacks.size(); ++attack) {
        Agreement agreement;
        ASSERT_TRUE(agreement.Client);
        std::vector<Bytes> packets{agreement.Client->Outgoing.Seal(stop), agreement.Client->Outgoing.Seal(stop)};
        EXPECT_NE(packets[0], packets[1]);
        if (attack < attacks.size()) attacks[attack](packets);
        int opened = 0;
        for (const auto& packet : packets) {
            const auto content = agreement.Server->Incoming.Open(packet);
            if (!content) break;
            EXPECT_EQ(*content, stop);
            ++opened;
        }
        const int expected = attack == attacks.size() ? 2 : attack == 0 ? 1 : 0;
        EXPECT_EQ(opened, expected) << "attack " << attack;
    }
}

TEST(SecureChannel, GivesNoKeysForAnAnswerThatWasMadeForAnother) {
    const ServerSigningKey key;
    // All but misledServer share the value 1. The first answer fails because it was made for
    // other's part, the second because the two ends disagree on this value.
    const KeyExchange client({1}), other({1}), server({1}), misledServer({2});
    const auto answer = server.Answer(other.Part(), key);
    EXPECT_FALSE(client.Finish(server.Part(), answer->first, key.PublicKey()));
    const auto misled = misledServer.Answer(client.Part(), key);
    EXPECT_FALSE(client.Finish(misledServer.Part(), misled->first, key.PublicKey()))
        << "its hello was changed on the way";
    EXPECT_FALSE(server.Answer({}, key)) << "a part that makes every secret the same";
}

TEST(ServerPublicKey, NobodySignsForAKeyThatWasNeverSet) {
    std::array<uint8_t, 64> forged{1};  // good for about every fourth message
    for (uint8_t message = 0; message < 64; ++message)
        EXPECT_FALSE(ServerPublicKey().Verify(std::array{message}, forged));
}

TEST(PacketChannel, TakesNothingInTheClearOnceItHasKeys) {
    Agreement agreement;
    std::deque<Bytes> incoming;
    PacketChannel channel(std::make_unique<MemoryLink>(&incoming), 1000);
    channel.Seal(std::move(*agreement.Server));
    Bytes packet{static_cast<uint8_t>(PacketKind::Message), 7};
    incoming.push_back(agreement.Client->Outgoing.Seal(packet));
    // The packet in the clear ends the channel, so the well-sealed one behind it is not delivered,
    // while the message before it can still be fetched.
    incoming.push_back(packet);
    incoming.push_back(agreement.Client->Outgoing.Seal(packet));
    channel.Pump();
    EXPECT_EQ(channel.Receive()->Content, Bytes{7});
    EXPECT_FALSE(channel.Receive());
    EXPECT_EQ(channel.End(), StatusCode::ExceptionOnReceive);
}

TEST(PacketChannel, TakesNoLongerMessageThanItWasTold) {
    // The limit counts content without the kind byte: 3 + 3 + 1 = 7 bytes over the three packets,
    // so 7 is enough and 6 is not.
    const Bytes part{static_cast<uint8_t>(PacketKind::MessagePart), 1, 2, 3};
    for (const size_t limit : {6, 7}) {
        Agreement agreement;
        std::deque<Bytes> packets;
        for (const Bytes& packet : {part, part, Bytes{static_cast<uint8_t>(PacketKind::Message), 4}})
            packets.push_back(agreement.Client->Outgoing.Seal(packet));
        PacketChannel channel(std::make_unique<MemoryLink>(&packets), 1000, limit);
        channel.Seal(std::move(*agreement.Server));
        channel.Pump();
        EXPECT_EQ(channel.Receive().has_value(), limit == 7);
    }
}

TEST(PacketChannel, TakesNoMessageBeforeItHasKeysNorItsBeginning) {
    for (const auto kind : {PacketKind::Message, PacketKind::MessagePart}) {
        // The kinds are a whole message and the first part of one: a part must not be stored now
        // and completed under the keys later.
        std::deque<Bytes> incoming{{static_cast<uint8_t>(kind), 1, 2, 3},
                                   {static_cast<uint8_t>(PacketKind::KeyAnswer)}};
        PacketChannel channel(std::make_unique<MemoryLink>(&incoming), 1000);
        channel.Pump();
        EXPECT_FALSE(channel.Receive());
        EXPECT_EQ(channel.End(), StatusCode::ExceptionOnReceive);
    }
}

}  // namespace Tavro::Framework
