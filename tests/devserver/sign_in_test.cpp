#include <regex>

#include "foundation/internal_logger.h"
#include "services/agents/account_info_agent.h"
#include "socket_world.h"
#include "support/recording_logger.h"

namespace Tavro::DevServer {

namespace {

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

/// Signs in, loses the link while commands are on their way, and comes back.
void DriveThroughATunnel(ConnectionMode mode, int damage, int length = 20) {
    SocketWorld world(mode);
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
    for (int seconds = 0; seconds < length; ++seconds) {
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

TEST_P(SignIn, ATunnelMayTakeLongerThanOneAttemptToConnect) { DriveThroughATunnel(GetParam(), 0, 60); }

TEST(SignInOverABadLine, TheLinkMayBreakAtAnyMomentOfAReconnection) {
    SocketWorld world(ConnectionMode::TCP);
    world.Way = std::make_unique<Relay>(Relay::Kind::Streams, world.Port());
    Client client(world);
    client.Play("Ann");
    const auto breakLink = [&] {
        world.Way->SetSilent(true);
        world.Way->SetSilent(false);
    };
    int last = 0;
    for (int moment = 0; moment < 12; ++moment) {
        breakLink();
        ASSERT_TRUE(world.Until([&, before = client.Reconnections] { return client.Reconnections > before; }));
        world.Pump(1000);
        for (int pumps = 0; pumps < moment; ++pumps)
            world.Pump();
        breakLink();
        client.Say(++last);
        ASSERT_TRUE(world.Until([&] { return client.Heard.size() == static_cast<size_t>(last); })) << moment;
    }
    EXPECT_EQ(client.Heard, CountTo(last));
}

TEST(SignInOverABadLine, EveryCommandArrivesOnceAndInOrderThroughATunnel) {
    DriveThroughATunnel(ConnectionMode::UDP, 5);
}

class Entry : public testing::Test {
protected:
    SocketWorld _world{ConnectionMode::TCP};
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

TEST_F(Entry, NoSecretReachesALog) {
    RecordingLogger log;
    ILogger& before = ShareLogger::Instance().Inner();
    ShareLogger::Instance().SetInner(&log);
    InternalLoggerHelper::SetDefault(&log);

    for (const auto* fault : {"0/0=Malformed", "0/9=Malformed", "0/13=Drop"})
        _world.Servers.Faults.Add(*Fault::Parse(fault));
    _client.LogIn("Ann");
    _client.LogIn("Ann");
    _client.Connect();
    const Guid key = _client.Param->AuthKey;
    _client.Play("Ann");
    // Nobody handles the wish to move the player, so that it is logged with what it holds.
    _client.Game.GameServicePeer()->SendCommand(6, 0, Params{{0, "Migrate"}}, true);
    EXPECT_TRUE(_world.Until([&] { return log.Count(LogLevel::Warn, "unhandled event") > 0; }));

    ShareLogger::Instance().SetInner(&before);
    InternalLoggerHelper::SetDefault(nullptr);
    const std::regex anyKey("[0-9a-fA-F]{8}-?([0-9a-fA-F]{4}-?){3}[0-9a-fA-F]{12}");
    for (const auto& [level, line] : log.Lines) {
        EXPECT_EQ(line.find(Client::Token), std::string::npos) << line;
        EXPECT_EQ(line.find(Dump(key.Bytes)), std::string::npos) << line;
        EXPECT_FALSE(std::regex_search(line, anyKey)) << line;
    }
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

TEST_F(Entry, TheWayToTheLobbyLearnsThePlayersName) {
    _client.Play("Ann");
    PlayerAccount::AccountInfoAgent agent(_client.Game.GameServicePeer());
    std::string name;
    int64_t time = 0;
    agent.StringInfoRefresh.Add([&name](auto, const std::string& value) { name = value; });
    agent.CheckTimeResponse.Add([&time](int64_t ticks) { time = ticks; });
    agent.SendPlayerInfoRequest();
    EXPECT_TRUE(_world.Until([&] { return name == "Ann" && time > 0; }));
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
                              {36, 0, {3, 6}},      {37, 0, {7, 14}},  {37, 4, {11, 16}}, {43, 0, {1}},
                              {31, 8, {28}},        {33, 0, {1}}};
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
