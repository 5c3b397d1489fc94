/*
 * Sets clients that break the rules against the server and checks that they lose their place while
 * it keeps serving. The Limits fixture runs a whole SocketWorld next to a stranger that has keys
 * and a started session but never acknowledges; the later tests build just the piece they need,
 * such as a ServerEnd, a stream port, a Session or a Switchboard. Servers and raw links move only
 * when a test calls Service or Pump, so each wait is a loop that drives both sides, and a side
 * left out of the loop is one that has gone quiet.
 */
#include "net/realtime/enet_link.h"
#include "net/realtime/packet_channel.h"
#include "net/realtime/stream_link.h"
#include "net/session/entry_commands.h"
#include "socket_world.h"
#include "support/net/raw_client.h"

namespace Tavro::DevServer {

using namespace Framework;

namespace {

/// Agrees on keys, and then sends what it is told without ever acknowledging anything.
class Stranger : public IRealtimeListener, public Tracked {
public:
    // Connecting only begins here. The keys follow once Service has reported Connect to
    // OnStatusChanged, so a caller must keep servicing Link until IsEncryptionAvailable before it
    // sends.
    Stranger(const ServerTrust& trust, Transport kind, uint16_t port) : Link(RealtimeClients(trust)(this, kind)) {
        Link->Connect(Format("127.0.0.1:{0}", port), "");
    }

    void Send(int16_t code, const Params& parameters) { Link->SendOperation(0, {{0, code}, {1, parameters}}, true); }
    void StartSession() {
        const StartSessionRequestCmdHelper start{DiscreteSessionMode::AutoRecovery, 95000, std::nullopt};
        Send(start.Code, start.CreatePayload());
    }
    bool IsGone() const { return Link->State() == ClientState::Disconnected; }

    const std::shared_ptr<IRealtimeClient> Link;
    int Events = 0;

private:
    void OnDebug(LogLevel, std::string_view) override {}
    void OnStatusChanged(StatusCode status) override {
        if (status == StatusCode::Connect) Link->StartEncryption();
    }
    // Counts events of whatever code. The answer to StartSession is the first, so in the Limits
    // tests a count of 1 means that nothing has been answered since.
    void OnEvent(uint8_t, const Params&) override { ++Events; }
    void OnOperationResponse(uint8_t, const Params&) override {}
};

/// A link over which nothing goes.
struct Broken final : ServerConnection {
    const std::string& ApplicationName() const override { return Name; }
    bool SendEvent(uint8_t, const Params&) override { return false; }
    void Disconnect(StatusCode) override {}
    void Drop() override { IsDropped = true; }
    void Admit() override {}

    std::string Name;
    bool IsDropped = false;
};

class Limits : public testing::Test {
protected:
    // Hooking the stranger into OnServed means that each wait on the world drives it too; without
    // that the keys would never arrive. The session starts only after the keys are there, and the
    // constructor leaves Events at 1.
    Limits() {
        _world.OnServed.Add(&_stranger, [this] { _stranger.Link->Service(); });
        EXPECT_TRUE(_world.Until([this] { return _stranger.Link->IsEncryptionAvailable(); }));
        _stranger.StartSession();
        EXPECT_TRUE(_world.Until([this] { return _stranger.Events == 1; }));
    }

    // Numbers the commands 1, 2, 3 and so on, so that each counts as a new one and not as a
    // repetition.
    void Ask(Params parameters = {}) {
        const ExternalCommandCmdHelper command{++_sent, 0, Gameplay::Common::GetMyPlayerInfoReqCmdHelper::Code,
                                               std::move(parameters)};
        _stranger.Send(command.Code, command.CreatePayload());
    }

    SocketWorld _world{ConnectionMode::TCP};
    Stranger _stranger{_world.Access().Trust, Transport::Tcp, _world.Port()};
    int64_t _sent = 0;
};

}  // namespace

TEST_F(Limits, PingsAloneHoldNoPlace) {
    Client player(_world);
    player.Play("Ann");
    PacketChannel pinging(OpenEnetLink("127.0.0.1", _world.Servers().Settings.Ports.at(ConnectionMode::UDP), 15000, 10),
                          15000);
    // Twenty rounds of 50 milliseconds make a second, so wait(3) is 60 rounds. The pinging channel
    // belongs to no world and has to be pumped in the same rounds.
    const auto wait = [&](int seconds) {
        for (int pumps = 0; pumps < seconds * 20; ++pumps) {
            pinging.Pump();
            _world.Pump(50);
        }
    };
    wait(3);
    EXPECT_FALSE(pinging.End());
    // After 25 seconds in all the channel without keys must be gone, while the stranger, which has
    // keys and a session, still holds on. Another 40 seconds, 65 in all, must end the stranger
    // too.
    wait(22);
    EXPECT_TRUE(pinging.End()) << "It never asked for keys.";
    EXPECT_FALSE(_stranger.IsGone());
    wait(40);
    EXPECT_TRUE(_stranger.IsGone()) << "It never signed in.";
    // Neither count can be negative, so a sum of 0 means that the signed-in player was neither cut
    // off nor stopped.
    EXPECT_EQ(player.Reconnections + player.Stops, 0);
}

TEST_F(Limits, AFloodIsHandledALittleAtATimeAndEndsWhenNothingIsAcknowledged) {
    for (int i = 0; i < 200; ++i)
        Ask();
    // All 200 requests were sent before the world was pumped. The wait ends as soon as the first
    // answers come, so fewer than 50 events show that one round did not work off the whole flood.
    ASSERT_TRUE(_world.Until([this] { return _stranger.Events > 1; }));
    EXPECT_LT(_stranger.Events, 50);
    EXPECT_TRUE(_world.Until([this] { return _stranger.IsGone(); }, 5000));
    // The connection ended before the flood was answered: with nothing acknowledged, fewer than
    // 150 events went out for 200 requests.
    EXPECT_LT(_stranger.Events, 150);
}

TEST_F(Limits, ALargeRequestIsNeverRead) {
    Ask({{0, std::vector<std::string>(20'000)}});
    EXPECT_TRUE(_world.Until([this] { return _stranger.IsGone(); }, 5000));
    EXPECT_EQ(_stranger.Events, 1);
}

TEST(Backlog, EndsTheConnectionOfAClientThatDoesNotRead) {
    for (const Transport kind : {Transport::Tcp, Transport::Udp}) {
        const ServerEndSettings settings{.Kind = kind, .LargestBacklog = 1'000'000};
        const auto server = ServerEnd::Listen(settings);
        std::shared_ptr<ServerConnection> connection;
        // Keeps the server's side of the link, which the test needs for sending. StartSession may
        // go out several times before the first operation arrives; a later one just stores the
        // connection anew.
        server->OnOperation = [&connection](const auto& from, uint8_t, const Params&) { connection = from; };
        Stranger deaf({settings.SigningKey.PublicKey()}, kind, server->Port());
        while (!connection && !deaf.IsGone()) {
            deaf.Link->Service();
            if (deaf.Link->IsEncryptionAvailable()) deaf.StartSession();
            server->Service();
        }
        int sent = 0;
        // From here on nobody services the deaf client, so what is sent piles up. Ten events of
        // 100,000 bytes already make up the backlog of 1,000,000; SendEvent has to return false
        // before 500 of them, or 50 MB, have been taken.
        for (; sent < 1000 && connection->SendEvent(0, {{0, Bytes(100'000)}}); ++sent)
            server->Service();
        EXPECT_LT(sent, 500) << "The system's buffers take some.";
    }
}

TEST(Flood, OfRequestsThatTakeLongIsCutByTime) {
    constexpr int requests = 20;
    ManualClock clock;
    const ClockScope scope(clock);
    const ServerEndSettings settings{.Kind = Transport::Tcp};
    const auto server = ServerEnd::Listen(settings);
    int handled = 0, most = 0;
    server->OnOperation = [&](const auto&, uint8_t, const Params&) {
        ++handled;
        // The manual clock moves only here, so each request costs 3 ms whatever the speed of the
        // machine, and all 20 cost 60 ms.
        clock.AdvanceSeconds(0.003);
    };
    Stranger greedy({settings.SigningKey.PublicKey()}, settings.Kind, server->Port());
    while (!greedy.Link->IsEncryptionAvailable() && !greedy.IsGone()) {
        greedy.Link->Service();
        server->Service();
    }
    for (int i = 0; i < requests; ++i)
        greedy.StartSession();
    while (handled < requests && !greedy.IsGone()) {
        greedy.Link->Service();
        const int before = handled;
        server->Service();
        // Keeps the largest number handled in one call of Service. Two requests, 6 ms, are the
        // most that a call may take on; the rest must wait for later calls without being lost.
        most = std::max(most, handled - before);
    }
    EXPECT_EQ(handled, requests);
    EXPECT_LE(most, 2);
}

TEST(StreamPorts, TakeOnlySoManyConnectionsAndTheNextWhenOneGoes) {
    const auto port = ListenForStreamLinks({Transport::Tcp, "127.0.0.1"});
    std::vector<std::unique_ptr<Link>> accepted;
    std::vector<RawClient> clients;
    const auto serve = [&] {
        // Gives new connections a few rounds to come in, then takes over whatever is ready until
        // Accept returns null.
        for (int pumps = 0; pumps < 3; ++pumps)
            port->Pump();
        while (auto link = port->Accept())
            accepted.push_back(std::move(link));
    };
    // Ten clients more than the limit. Those ten still find their sockets open, but the port does
    // not hand them out; they stay in the vector and so remain waiting.
    for (size_t i = 0; i < MostStreamConnections + 10; ++i) {
        ASSERT_TRUE(clients.emplace_back(port->Port()).IsOpen());
        serve();
    }
    EXPECT_EQ(accepted.size(), MostStreamConnections);
    // Destroys the last three links, which frees three places. The next serve must fill them from
    // the ten that wait, leaving seven.
    accepted.resize(MostStreamConnections - 3);
    serve();
    EXPECT_EQ(accepted.size(), MostStreamConnections);
}

TEST(Sessions, DropALinkThatCannotSendSoThatNothingIsSkipped) {
    const auto link = std::make_shared<Broken>();
    // Broken refuses the event. The session must then drop the link, because going on to a later
    // message would leave a gap in what the client hears.
    Session(link, ConnectionMode::TCP, 1000).Send(SubsystemCategory::PeerManager, 1);
    EXPECT_TRUE(link->IsDropped);
}

TEST(Sessions, OutlastTheTalkOfOthersWhileTheirLinkIsLost) {
    const auto session = std::make_shared<Session>(std::make_shared<Broken>(), ConnectionMode::TCP, 1000);
    session->SignIn(1);
    session->OnSpoken(static_cast<uint8_t>(SubsystemCategory::MsgBoardSubsystem));
    Switchboard clients;
    clients.Connect(1, session);
    const Params talk{{0, std::string(200, 'x')}};
    // With the link unusable, 20,000 notices of 200 characters, some 4 MB, must not overrun the
    // session. The same text sent through Tell does count: one message is fine, 20,000 are too
    // many.
    for (int i = 0; i < 20'000; ++i)
        clients.Notify(1, SubsystemCategory::MsgBoardSubsystem, 3, talk);
    clients.Tell(1, SubsystemCategory::HVBattleSystem, 19, talk);
    EXPECT_FALSE(session->IsOverrun());
    for (int i = 0; i < 20'000; ++i)
        clients.Tell(1, SubsystemCategory::HVBattleSystem, 19, talk);
    EXPECT_TRUE(session->IsOverrun());
}

}  // namespace Tavro::DevServer
