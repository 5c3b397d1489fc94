#include <algorithm>
#include <chrono>
#include <thread>

#include "net/realtime/enet_link.h"
#include "net/realtime/messages.h"
#include "net/realtime/packet_channel.h"
#include "net/realtime/realtime_client.h"
#include "net/realtime/serialize_helper.h"
#include "net/realtime/server_end.h"
#include "net/realtime/stream_link.h"
#include "support/net/relay.h"
#include "support/net/socket_time.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

const SelfSignedCertificate& LocalCertificate() {
    static const auto certificate = SelfSignedCertificate::Make("127.0.0.1");
    return certificate;
}

struct Listener final : IRealtimeListener, Tracked {
    std::vector<StatusCode> Statuses;
    std::vector<std::pair<uint8_t, Params>> Events;
    std::vector<std::string> Errors;
    std::function<void(StatusCode)> WhenStatus;
    std::function<void()> WhenEvent;

    void OnDebug(LogLevel, std::string_view message) override { Errors.emplace_back(message); }
    void OnStatusChanged(StatusCode status) override {
        Statuses.push_back(status);
        if (WhenStatus) WhenStatus(status);
    }
    void OnEvent(uint8_t code, const Params& parameters) override {
        Events.emplace_back(code, parameters);
        if (WhenEvent) WhenEvent();
    }
    void OnOperationResponse(uint8_t, const Params&) override {}

    bool Heard(StatusCode status) const { return std::ranges::find(Statuses, status) != Statuses.end(); }
};

/// A client and a server end that echoes, over real sockets of this machine.
class RealtimeTest : public testing::TestWithParam<Transport>, protected SocketTime {
protected:
    RealtimeTest() {
        Listen();
        Client = Clients()(&Heard, GetParam());
        Client->SetDisconnectTimeout(15000);
    }

    void Listen(uint16_t port = 0) {
        Server = ServerEnd::Listen({.Kind = GetParam(),
                                    .Port = port,
                                    .SigningKey = SigningKey,
                                    .Certificate = LocalCertificate().Certificate,
                                    .CertificateKey = LocalCertificate().Key});
        Server->OnConnect = [this](const auto& connection) { Connections.push_back(connection); };
        Server->OnOperation = [](const auto& connection, uint8_t code, const Params& parameters) {
            connection->SendEvent(code, parameters);
        };
        Server->OnDisconnect = [this](const auto&) { ++Disconnects; };
    }

    ClientFactory Clients() { return RealtimeClients({SigningKey.PublicKey(), LocalCertificate().Certificate}); }
    std::unique_ptr<Link> OpenLink() const {
        if (GetParam() == Transport::Udp) return OpenEnetLink("127.0.0.1", Server->Port(), 15000, 10);
        return OpenStreamLink({GetParam(), {"127.0.0.1"}, Server->Port(), "127.0.0.1", LocalCertificate().Certificate});
    }
    std::string Address() const { return "127.0.0.1:" + std::to_string(Server->Port()); }

    void Work() override {
        if (Server) Server->Service();
        if (const auto client = Client; client && client->State() != ClientState::Disconnected) client->Service();
    }
    /// In steps that leave the system time to bring what was sent.
    void Rest(int seconds) {
        for (int steps = seconds * 50; steps > 0; --steps)
            Pump(20);
    }
    void Connect(bool encrypt = true) {
        ASSERT_TRUE(Client->Connect(Address(), "Game"));
        ASSERT_TRUE(Until([&] { return Client->State() == ClientState::Connected; }));
        if (!encrypt) return;
        ASSERT_TRUE(Client->StartEncryption());
        ASSERT_TRUE(Until([&] { return Client->IsEncryptionAvailable(); }));
    }

    ServerSigningKey SigningKey;
    Listener Heard;
    std::unique_ptr<ServerEnd> Server;
    std::shared_ptr<IRealtimeClient> Client;
    std::vector<std::shared_ptr<ServerConnection>> Connections;
    int Disconnects = 0;
};

INSTANTIATE_TEST_SUITE_P(Over, RealtimeTest,
                         testing::Values(Transport::Udp, Transport::Tcp, Transport::WebSocket,
                                         Transport::SecureWebSocket),
                         [](const auto& info) { return EnumName(info.param); });

}  // namespace

TEST_P(RealtimeTest, CarriesMessagesOfAnySizeWholeAndInOrder) {
    Connect(false);
    EXPECT_FALSE(Client->SendOperation(1, {}, true)) << "no keys yet";
    ASSERT_TRUE(Client->StartEncryption());
    EXPECT_TRUE(Client->SendOperation(1, {{0, "while keys are exchanged"}}, false));
    ASSERT_TRUE(Until([&] { return Client->IsEncryptionAvailable(); }));
    EXPECT_EQ(Heard.Statuses, (std::vector{StatusCode::Connect, StatusCode::EncryptionEstablished}));
    EXPECT_EQ(Connections.at(0)->ApplicationName(), "Game");

    std::vector<std::pair<uint8_t, Params>> sent{{1, {{0, "while keys are exchanged"}}}};
    for (const size_t size : {0, 1, 16000, 17000, 1'000'000, 5}) {
        sent.emplace_back(static_cast<uint8_t>(sent.size() + 1), Params{{0, std::string(size, 'x')}});
        EXPECT_TRUE(Client->SendOperation(sent.back().first, sent.back().second, size % 2 == 0));
    }
    EXPECT_FALSE(Client->SendOperation(9, {{0, std::string(2'000'000, 'x')}}, true)) << "no request is that long";
    ASSERT_TRUE(Until([&] { return Heard.Events.size() == sent.size(); }));
    sent.emplace_back(9, Params{{0, std::string(3'000'000, 'x')}});
    EXPECT_TRUE(Connections[0]->SendEvent(9, sent.back().second));
    ASSERT_TRUE(Until([&] { return Heard.Events.size() == sent.size(); }));
    EXPECT_TRUE(Heard.Events == sent);
}

TEST_P(RealtimeTest, DropsOneMessageThatCannotBeReadAndGoesOn) {
    struct Riddle {
        static Bytes Pack(const Riddle&) { return {1}; }
        static Riddle Unpack(std::span<const uint8_t>) { throw std::runtime_error("Nobody can read it."); }
    };
    static const bool registered =
        SerializeHelper::RegisterCustomTypeHandler<Riddle>(201, &Riddle::Pack, &Riddle::Unpack);
    ASSERT_TRUE(registered);
    Connect();
    ASSERT_TRUE(Connections[0]->SendEvent(1, {{0, Riddle{}}}));
    ASSERT_TRUE(Connections[0]->SendEvent(2, {}));
    ASSERT_TRUE(Until([&] { return !Heard.Events.empty(); }));
    EXPECT_EQ(Heard.Events[0].first, 2);
    EXPECT_EQ(Heard.Errors.size(), 1u);
    EXPECT_EQ(Client->State(), ClientState::Connected);
}

TEST_P(RealtimeTest, IdleLinksStayAndSilentOnesEndOnce) {
    Connect();
    Rest(60);
    EXPECT_EQ(Client->State(), ClientState::Connected);
    EXPECT_EQ(Disconnects, 0);

    Heard.Statuses.clear();
    const auto server = std::move(Server);
    Rest(11);
    EXPECT_TRUE(Heard.Statuses.empty());
    Rest(20);
    EXPECT_EQ(Heard.Statuses, std::vector{StatusCode::TimeoutDisconnect});
    EXPECT_EQ(Client->State(), ClientState::Disconnected);
}

TEST_P(RealtimeTest, AClientThatSleptHearsAtOnceThatItWasGivenUp) {
    Connect();
    const auto asleep = std::exchange(Client, nullptr);
    Rest(17);
    EXPECT_EQ(Disconnects, 1);
    Client = asleep;
    Rest(1);
    EXPECT_EQ(Heard.Statuses.back(), StatusCode::TimeoutDisconnect);
}

TEST_P(RealtimeTest, HearsSoonThatTheServerHasStartedAnew) {
    Connect();
    Heard.Statuses.clear();
    const uint16_t port = Server->Port();
    Connections.clear();
    Server.reset();
    Listen(port);
    EXPECT_TRUE(Until([&] { return !Heard.Statuses.empty(); }, 1500));
    EXPECT_EQ(Client->State(), ClientState::Disconnected);
}

TEST_P(RealtimeTest, DisconnectIsFinishedByTheNextServiceAndStillDeliversWhatWaits) {
    for (int round = 1; round <= 3; ++round) {
        Connect();
        Heard.Statuses.clear();
        int received = 0;
        Server->OnOperation = [&](const auto&, uint8_t, const Params&) { ++received; };
        EXPECT_TRUE(Client->SendOperation(1, {}, true));
        Client->Disconnect();
        EXPECT_EQ(Client->State(), ClientState::Disconnecting);
        Client->Service();
        EXPECT_EQ(Client->State(), ClientState::Disconnected);
        EXPECT_EQ(Heard.Statuses, std::vector{StatusCode::Disconnect});
        EXPECT_TRUE(Until([&] { return Disconnects == round; }));
        EXPECT_EQ(received, 1);
    }
}

TEST_P(RealtimeTest, HearsWhyTheServerEndsItAfterEverythingItSent) {
    Connect();
    Connections.back()->SendEvent(1, {{0, std::string(200'000, 'x')}});
    Connections.back()->Disconnect(StatusCode::DisconnectByServerUserLimit);
    EXPECT_FALSE(Connections.back()->SendEvent(2, {}));
    ASSERT_TRUE(Until([&] { return Client->State() == ClientState::Disconnected; }));
    EXPECT_EQ(Heard.Events.size(), 1u);
    EXPECT_EQ(Heard.Statuses.back(), StatusCode::DisconnectByServerUserLimit);
    EXPECT_EQ(Disconnects, 1);
}

TEST_P(RealtimeTest, KeepsNoSecretsWithAServerThatDoesNotOwnTheKey) {
    Client = RealtimeClients({ServerSigningKey().PublicKey(), LocalCertificate().Certificate})(&Heard, GetParam());
    Connect(false);
    ASSERT_TRUE(Client->StartEncryption());
    ASSERT_TRUE(Until([&] { return Heard.Heard(StatusCode::EncryptionFailedToEstablish); }));
    EXPECT_FALSE(Client->IsEncryptionAvailable());
    EXPECT_FALSE(Client->SendOperation(1, {}, true));
    Client->Disconnect();
    Client->Service();
    EXPECT_EQ(Client->State(), ClientState::Disconnected);
    EXPECT_TRUE(Until([&] { return Disconnects == 1; }, 1000)) << "the server hears of it without keys";
}

TEST_P(RealtimeTest, NothingIsSaidInTheClear) {
    Connect(false);
    EXPECT_FALSE(Client->SendOperation(1, {}, false));
    EXPECT_FALSE(Connections.at(0)->SendEvent(1, {}));

    // Somebody on the way puts an operation before the client's own request for keys.
    int operations = 0;
    Server->OnOperation = [&](const auto&, uint8_t, const Params&) { ++operations; };
    PacketChannel stranger(OpenLink(), 15000);
    ASSERT_TRUE(Until([&] {
        stranger.Pump();
        return stranger.IsOpen();
    }));
    stranger.Send(PacketKind::Hello, EncodeHello({ProtocolVersion, "Game"}));
    stranger.Send(PacketKind::Message, *EncodeMessage({MessageKind::Operation, 1, {}}));
    stranger.Send(PacketKind::KeyRequest, KeyExchange({}).Part());
    EXPECT_TRUE(Until([&] {
        stranger.Pump();
        return Disconnects == 1;
    }));
    EXPECT_EQ(operations, 0);
}

TEST_P(RealtimeTest, WhatIsSentDoesNotWaitForTheNextFrame) {
    Connect();
    int received = 0;
    Server->OnOperation = [&](const auto&, uint8_t, const Params&) { ++received; };
    for (uint8_t code = 1; code <= 3; ++code)
        EXPECT_TRUE(Client->SendOperation(code, {}, true));
    for (int count = 0; received < 3 && count < 100'000; ++count) {
        Server->Service();
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    EXPECT_EQ(received, 3);
}

TEST_P(RealtimeTest, OneServiceTakesOnlySoMuchHoweverMuchHasCome) {
    Connect();
    int received = 0;
    Server->OnOperation = [&](const auto&, uint8_t, const Params&) { ++received; };
    for (int count = 0; count < 3000; ++count)
        EXPECT_TRUE(Client->SendOperation(1, {}, true));
    for (int count = 0; count < 20; ++count)
        Client->Service();
    Server->Service();
    EXPECT_LE(received, 1000);
    EXPECT_TRUE(Until([&] { return received == 3000; }));
}

TEST_P(RealtimeTest, MayBeReleasedOrConnectedAgainInsideItsCalls) {
    Connect();
    const auto sendTwo = [&] {
        EXPECT_TRUE(Client->SendOperation(1, {}, true));
        EXPECT_TRUE(Client->SendOperation(2, {}, true));
    };
    sendTwo();
    Heard.WhenEvent = [&] {
        Client->Service();  // the second event comes inside the first
        Client->Disconnect();
        Client->Service();
    };
    Heard.WhenStatus = [&](StatusCode status) {
        if (status == StatusCode::Disconnect) Client->Connect(Address(), "Again");
    };
    ASSERT_TRUE(Until([&] { return Client->State() == ClientState::Connected && Connections.size() == 2; }));
    EXPECT_EQ(Connections.back()->ApplicationName(), "Again");

    Heard.WhenStatus = nullptr;
    Heard.Events.clear();
    Heard.WhenEvent = [&] { Client.reset(); };
    ASSERT_TRUE(Client->StartEncryption());
    ASSERT_TRUE(Until([&] { return Client->IsEncryptionAvailable(); }));
    sendTwo();
    ASSERT_TRUE(Until([&] { return Client == nullptr; }));
}

TEST_P(RealtimeTest, ReportsOnceWhenNobodyAnswers) {
    const std::string address = Address();
    EXPECT_FALSE(Client->Connect("no port", ""));
    EXPECT_TRUE(Heard.Statuses.empty());
    Server.reset();
    ASSERT_TRUE(Client->Connect(address, ""));
    ASSERT_TRUE(Until([&] { return Client->State() == ClientState::Disconnected; }));
    EXPECT_EQ(Heard.Statuses.size(), 1u);
    EXPECT_EQ(Heard.Statuses.back(),
              GetParam() == Transport::Udp ? StatusCode::TimeoutDisconnect : StatusCode::ExceptionOnConnect);
}

TEST_P(RealtimeTest, AnAttemptThatGetsNowhereFailsInTimeForAnother) {
    ASSERT_TRUE(Client->Connect(Address(), ""));
    const auto mute = std::move(Server);
    Rest(9);
    EXPECT_TRUE(Heard.Statuses.empty());
    Rest(2);
    EXPECT_EQ(Heard.Statuses, std::vector{StatusCode::TimeoutDisconnect});
}

TEST_P(RealtimeTest, FindsHostsByName) {
    ASSERT_TRUE(Client->Connect("localhost:" + std::to_string(Server->Port()), ""));
    EXPECT_EQ(Client->State(), ClientState::Connecting);
    const bool connects = GetParam() != Transport::SecureWebSocket;  // the certificate is for the address only
    ASSERT_TRUE(Until([&] { return !Heard.Statuses.empty(); }));
    EXPECT_EQ(Heard.Statuses.back(), connects ? StatusCode::Connect : StatusCode::ExceptionOnConnect);
}

/// A client whose datagrams fare badly.
class OverABadLine : public RealtimeTest {
protected:
    void Work() override {
        Line.Pump();
        RealtimeTest::Work();
        Line.Pump();
    }
    void ConnectOverLine() {
        ASSERT_TRUE(Client->Connect("127.0.0.1:" + std::to_string(Line.Port()), ""));
        ASSERT_TRUE(Until([&] { return Client->State() == ClientState::Connected; }));
        ASSERT_TRUE(Client->StartEncryption());
        ASSERT_TRUE(Until([&] { return Client->IsEncryptionAvailable(); }));
    }

    Relay Line{Relay::Kind::Datagrams, Server->Port()};
};
INSTANTIATE_TEST_SUITE_P(Of, OverABadLine, testing::Values(Transport::Udp),
                         [](const auto& info) { return EnumName(info.param); });

TEST_P(OverABadLine, LargeMessagesArriveWholeAndInOrder) {
    Line.Damage = 5;
    ConnectOverLine();
    std::vector<std::pair<uint8_t, Params>> sent;
    for (const size_t size : {200'000, 1, 50'000}) {
        sent.emplace_back(static_cast<uint8_t>(sent.size()), Params{{0, std::string(size, 'x')}});
        EXPECT_TRUE(Client->SendOperation(sent.back().first, sent.back().second, true));
    }
    ASSERT_TRUE(Until([&] { return Heard.Events.size() == sent.size(); }, 100000));
    EXPECT_TRUE(Heard.Events == sent);
}

TEST_P(OverABadLine, WhatIsLostOnALongWayHoldsUpTheRestOnlyBriefly) {
    Line.Damage = 45;  // a third of it is lost
    Line.Delay = std::chrono::milliseconds(150);
    ConnectOverLine();
    constexpr size_t ticks = 1200, ticksOfASecond = 10;
    size_t late = 0;
    for (size_t tick = 1; tick <= ticks; ++tick) {
        ASSERT_TRUE(Connections.back()->SendEvent(1, {{0, std::string(100, 'x')}})) << "lost at tick " << tick;
        for (int step = 0; step < 5; ++step)
            Pump(20);
        late += tick - Heard.Events.size() > ticksOfASecond;
    }
    EXPECT_LT(late, ticks / 8);
}

TEST_P(OverABadLine, ATunnelCostsNoLinkAndOnlyALittleMoreTimeThanItLasts) {
    const auto rest = [this] {
        for (const int delay : {200, 400, 200, 400, 300}) {
            Line.Delay = std::chrono::milliseconds(delay);
            Rest(1);
        }
    };
    ConnectOverLine();
    Heard.Statuses.clear();
    for (const int seconds : {3, 10}) {
        rest();
        Heard.Events.clear();
        Line.SetSilent(true);
        EXPECT_TRUE(Client->SendOperation(1, {}, true));
        Rest(seconds);
        Line.SetSilent(false);
        EXPECT_TRUE(Until([&] { return !Heard.Events.empty(); }, 600 + 1000 * seconds / 6));
    }
    rest();
    EXPECT_TRUE(Heard.Statuses.empty());
    EXPECT_EQ(Disconnects, 0);
}

TEST(SecureWebSocket, RefusesACertificateThatNobodyTrusts) {
    const auto stranger = SelfSignedCertificate::Make("127.0.0.1");
    const ServerSigningKey key;
    const auto server = ServerEnd::Listen({.Kind = Transport::SecureWebSocket,
                                           .SigningKey = key,
                                           .Certificate = stranger.Certificate,
                                           .CertificateKey = stranger.Key});
    for (const std::string& trusted : {LocalCertificate().Certificate, std::string(), stranger.Certificate}) {
        Listener heard;
        const auto client = RealtimeClients({key.PublicKey(), trusted})(&heard, Transport::SecureWebSocket);
        ASSERT_TRUE(client->Connect("127.0.0.1:" + std::to_string(server->Port()), ""));
        while (heard.Statuses.empty()) {
            server->Service();
            client->Service();
        }
        EXPECT_EQ(heard.Statuses.back(),
                  trusted == stranger.Certificate ? StatusCode::Connect : StatusCode::ExceptionOnConnect);
    }
}

}  // namespace Tavro::Framework
