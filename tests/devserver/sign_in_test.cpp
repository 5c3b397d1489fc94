#include <thread>

#include "devserver/server.h"
#include "foundation/clock.h"
#include "foundation/collection_extension.h"
#include "net/realtime/realtime_client.h"
#include "net/session/entry_agents.h"
#include "net/session/login_service_agent.h"
#include "support/net/relay.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Core;
using Framework::StatusCode;
using Gameplay::Common::CreatePlayerRespCmdHelper::Result;
using Gameplay::Common::EnterGameRespCmdHelper::EnterGameResult;
using LoginSystem::LoginFinishedParam;

namespace {

/// One machine with servers and a client, whose clock runs faster than the sockets between them.
class LocalWorld {
public:
    explicit LocalWorld(ConnectionMode mode) : Mode(mode), Servers({.Ports = {{mode, 0}}}) {
        Framework::SetDefaultClientFactory(Framework::RealtimeClients(Servers.Trust()));
    }

    void Pump(int milliseconds = 1) {
        Clock.Advance(std::chrono::milliseconds(milliseconds));
        Servers.Service();
        if (Way) Way->Pump();
        OnPump();
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    template <class Test>
    bool Until(Test test, int milliseconds = 20000) {
        for (int passed = 0; passed < milliseconds; ++passed) {
            if (test()) return true;
            Pump();
        }
        return test();
    }

    uint16_t Port() const {
        const std::string address = Servers.AddressOf(Mode);
        return static_cast<uint16_t>(std::stoi(address.substr(address.find(':') + 1)));
    }

    ManualClock Clock;
    ClockScope Scope{Clock};
    const ConnectionMode Mode;
    Server Servers;
    std::unique_ptr<Relay> Way;  // to the game server, if the test wants one
    Event<> OnPump;
};

/// A player's client, as far as the game's entry.
class Client : public Tracked {
public:
    explicit Client(LocalWorld& world)
        : _world(world), _login("127.0.0.1", world.Port(), world.Mode), Game("", world.Mode) {
        _world.OnPump.Add(this, &Client::Update);
        _login.OnFinishedLoginEvent.Add(this, [this](int32_t result, const std::optional<LoginFinishedParam>& param) {
            _verdict = result;
            Param = param;
        });
        Game.OnStarted.Add(this, [this](const auto&) { ++Starts; });
        Game.OnReconnecting.Add(this, [this] { ++Reconnections; });
        Game.OnResumned.Add(this, [this] { ++Resumptions; });
        Game.OnStopped.Add(this, [this](StatusCode) { ++Stops; });
    }

    /// The login server's verdict.
    int32_t LogIn(const std::string& account) {
        _verdict.reset();
        _login.Start(true, account, "", nullptr);
        EXPECT_TRUE(_world.Until([&] { return _verdict.has_value(); }));
        return _verdict.value_or(-1);
    }

    /// The status of the authentication.
    int32_t Connect() {
        const int starts = Starts;
        Game.Start(_world.Way ? "127.0.0.1:" + std::to_string(_world.Way->Port()) : Param->ServerAddress, std::nullopt,
                   std::nullopt);
        EXPECT_TRUE(_world.Until([&] { return Starts > starts; }));
        Game.GameServicePeer()->AddCommandHandler(6, 1, {this, &Client::OnText});
        std::optional<int32_t> status;
        LoginSystem::GameAuthAgent agent(Game.GameServicePeer(), [&](int32_t result) { status = result; });
        agent.SendRequest(Param->AuthKey);
        EXPECT_TRUE(_world.Until([&] { return status.has_value(); }));
        return status.value_or(-1);
    }

    bool HasPlayer() {
        std::optional<bool> answer;
        PlayerAccount::PlayerCreateAgent agent(Game.GameServicePeer());
        agent.SendGetHavePlayerInfoRequest([&](bool hasPlayer) { answer = hasPlayer; });
        EXPECT_TRUE(_world.Until([&] { return answer.has_value(); }));
        return answer.value_or(false);
    }
    Result CreatePlayer(const std::string& name) {
        std::optional<Result> answer;
        PlayerAccount::PlayerCreateAgent agent(Game.GameServicePeer());
        agent.SendCreatePlayerRequest(name, Gameplay::Common::Gender::Female,
                                      [&](Result result, int64_t, const std::string&) { answer = result; });
        EXPECT_TRUE(_world.Until([&] { return answer.has_value(); }));
        return answer.value_or(Result::DbError);
    }
    EnterGameResult EnterGame() {
        std::optional<EnterGameResult> answer;
        PlayerInfo::EnterGameAgent agent(Game.GameServicePeer());
        agent.OnEnterGameResponseCallback.Add([&](EnterGameResult result, int64_t, int64_t) { answer = result; });
        agent.SendEnterGameRequest(Gameplay::Common::Platform::Standalone, "device");
        EXPECT_TRUE(_world.Until([&] { return answer.has_value(); }));
        return answer.value_or(EnterGameResult::ParseError);
    }
    void Play(const std::string& account) {
        EXPECT_EQ(LogIn(account), 0);
        ASSERT_TRUE(Param);
        EXPECT_EQ(Connect(), 0);
        if (!HasPlayer()) {
            EXPECT_EQ(CreatePlayer(account), Result::Success);
        }
        EXPECT_EQ(EnterGame(), EnterGameResult::Success);
    }

    /// The server sends the number back.
    void Say(int number) {
        Game.GameServicePeer()->SendCommand(6, 0, Params{{0, std::to_string(number)}}, number % 2 == 0);
    }
    std::vector<int> Heard;

    std::optional<LoginFinishedParam> Param;
    int Starts = 0, Reconnections = 0, Resumptions = 0, Stops = 0;

private:
    void Update() {
        _login.Update();
        Game.Update();
    }
    void OnText(Framework::IServerPeer&, const Params& parameters) {
        std::string text;
        TryGetAndCastValue(parameters, 0, text);
        Heard.push_back(std::stoi(text));
    }

    LocalWorld& _world;
    LoginSystem::LoginServiceAgent _login;
    std::optional<int32_t> _verdict;

public:
    ServiceSystem::GameServiceAgent Game;
};

std::vector<int> CountTo(int last) {
    std::vector<int> numbers;
    for (int number = 1; number <= last; ++number)
        numbers.push_back(number);
    return numbers;
}

class SignIn : public testing::TestWithParam<ConnectionMode> {};

INSTANTIATE_TEST_SUITE_P(Over, SignIn,
                         testing::Values(ConnectionMode::UDP, ConnectionMode::TCP, ConnectionMode::WebSocket,
                                         ConnectionMode::WebSocketSecure),
                         [](const auto& info) { return EnumName(info.param); });

}  // namespace

namespace {

/// Signs in, loses the link for 20 s while commands are on their way, and comes back.
void DriveThroughATunnel(ConnectionMode mode, int damage) {
    LocalWorld world(mode);
    world.Way = std::make_unique<Relay>(mode == ConnectionMode::UDP ? Relay::Kind::Datagrams : Relay::Kind::Streams,
                                        world.Port());
    world.Way->Damage = damage;
    Client client(world);
    client.Play("Ann");

    int last = 0;
    for (int i = 0; i < 107; ++i)
        client.Say(++last);
    world.Pump();
    world.Way->SetSilent(true);
    for (int seconds = 0; seconds < 20; ++seconds) {
        client.Say(++last);
        for (int i = 0; i < 100; ++i)
            world.Pump(10);
    }
    EXPECT_EQ(client.Reconnections, 1);
    world.Way->SetSilent(false);
    ASSERT_TRUE(world.Until([&] { return client.Resumptions == 1; }, 60000));
    client.Say(++last);
    EXPECT_TRUE(world.Until([&] { return client.Heard.size() >= static_cast<size_t>(last); }));
    EXPECT_EQ(client.Heard, CountTo(last));
    EXPECT_EQ(client.Stops, 0);
    EXPECT_EQ(client.EnterGame(), EnterGameResult::Success) << "The session still knows its player.";
}

}  // namespace

TEST_P(SignIn, EveryCommandArrivesOnceAndInOrderThroughATunnel) { DriveThroughATunnel(GetParam(), 0); }

TEST(SignInOverABadLine, EveryCommandArrivesOnceAndInOrderThroughATunnel) {
    DriveThroughATunnel(ConnectionMode::UDP, 5);
}

class Entry : public testing::Test {
protected:
    LocalWorld _world{ConnectionMode::TCP};
    Client _client{_world};
};

TEST_F(Entry, ALoginOpensTheGameOnce) {
    _client.Play("Ann");
    EXPECT_EQ(_client.CreatePlayer("Ann2"), Result::AlreadyHasPlayer);
    EXPECT_EQ(_client.Connect(), LoginSystem::GameAuthAgent::Refused) << "The key was used.";
    EXPECT_EQ(_client.EnterGame(), EnterGameResult::NoMemberId);

    Client other(_world);
    other.LogIn("Bob");
    other.Connect();
    EXPECT_EQ(other.EnterGame(), EnterGameResult::PlayerInitFail);
    EXPECT_EQ(other.CreatePlayer("Ann"), Result::NameUsed);
    EXPECT_EQ(other.CreatePlayer(""), Result::NamingRuleInvalidLength);
    EXPECT_EQ(other.CreatePlayer("Bob"), Result::Success);
    EXPECT_EQ(_client.LogIn(""), 1);
}

TEST_F(Entry, AMigratingPlayerEntersAnew) {
    _client.Play("Ann");
    Params target;
    PlayerInfo::EnterGameAgent agent(_client.Game.GameServicePeer());
    agent.OnMigrationRequestCallback.Add([&](const Params& parameters) { target = parameters; });
    _client.Game.GameServicePeer()->SendCommand(6, 0, Params{{0, "Migrate"}}, true);
    ASSERT_TRUE(_world.Until([&] { return _client.Stops == 1; }));
    Bytes key;
    ASSERT_TRUE(TryGetAndCastValue(target, 1, _client.Param->ServerAddress) && TryGetAndCastValue(target, 2, key));
    _client.Param->AuthKey = *Guid::FromBytes(key);
    EXPECT_EQ(_client.Connect(), 0);
    EXPECT_EQ(_client.EnterGame(), EnterGameResult::Success);
}

TEST_F(Entry, TheServersGoWrongWhenTold) {
    _world.Servers.Faults.Add(*Fault::Parse("0/0=Refuse:7"));
    EXPECT_EQ(_client.LogIn("Ann"), 7);
    EXPECT_FALSE(_client.Param);
    _world.Servers.Faults.Add(*Fault::Parse("0/0=Malformed"));
    _client.LogIn("Ann");
    EXPECT_FALSE(_client.Param);
    _client.LogIn("Ann");
    _world.Servers.Faults.Add(*Fault::Parse("0/9=Delay:3000"));
    const DateTime before = _world.Clock.UtcNow();
    EXPECT_EQ(_client.Connect(), 0);
    EXPECT_GE((_world.Clock.UtcNow() - before).TotalSeconds(), 3);
    _world.Servers.Faults.Add(*Fault::Parse("0/13=Refuse:4"));
    EXPECT_EQ(_client.CreatePlayer("Ann"), Result::BlockByNamingRule);
    _world.Servers.Faults.Add(*Fault::Parse("0/13=Drop"));
    EXPECT_EQ(_client.CreatePlayer("Ann"), Result::Success);
    EXPECT_EQ(_client.Resumptions, 1);

    _world.Servers.Faults.Add(*Fault::Parse("6/0=Silent*2"));
    for (int number = 1; number <= 3; ++number)
        _client.Say(number);
    EXPECT_TRUE(_world.Until([&] { return !_client.Heard.empty(); }));
    EXPECT_EQ(_client.Heard, std::vector{3});
    for (const auto* text : {"", "0/9", "0=Silent", "0/9=Loud", "0/9=Refuse:x", "300/0=Silent", "0/9=Silent*"})
        EXPECT_FALSE(Fault::Parse(text)) << text;
}

TEST_F(Entry, TheLobbyGetsWhatItAsksFor) {
    _client.Play("Ann");
    struct Answer {
        uint8_t Category;
        int16_t Request;
        std::vector<int16_t> Codes;
    };
    const Answer answers[] = {{28, 0, {7, 14, 15}}, {28, 1, {8, 16}},  {31, 0, {20, 39}}, {31, 4, {24, 45}},
                              {31, 5, {25, 47}},    {31, 6, {26, 48}}, {27, 3, {10}},     {32, 0, {1, 2}},
                              {36, 0, {3, 6}},      {37, 0, {7, 14}},  {37, 4, {11, 16}}};
    auto& peer = *_client.Game.GameServicePeer();
    for (const auto& [category, request, codes] : answers) {
        std::vector<int16_t> received;
        std::vector<Framework::ServerPeerCommandHandler> handlers;
        for (const int16_t code : codes) {
            handlers.push_back([&received, code](auto&, const Params& parameters) {
                EXPECT_FALSE(parameters.empty());
                received.push_back(code);
            });
            peer.AddCommandHandler(category, code, handlers.back());
        }
        peer.SendCommand(category, request, std::nullopt, true);
        _world.Until([&, &codes = codes] { return received.size() == codes.size(); }, 2000);
        EXPECT_EQ(received, codes) << int{category} << "/" << request;
        for (size_t i = 0; i < codes.size(); ++i)
            peer.RemoveCommandHandler(category, codes[i], handlers[i]);
    }
}

}  // namespace Tavro::DevServer
