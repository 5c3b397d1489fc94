/*
 * Signs clients in over sockets and checks what they are told and what a session keeps when its
 * link fails. For lost links a Relay stands between client and server and falls silent; the client
 * says ascending numbers, and what it hears must be the same count without gap or repetition. The
 * Entry tests take the steps one by one, from LogIn through Connect to CreatePlayer or EnterGame,
 * where each step needs what the one before it left in the client. Faults set through Fail make
 * the server misbehave at a chosen request.
 */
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

class Signing : public testing::TestWithParam<ConnectionMode> {};

// The last argument names each test after its mode instead of giving it an index.
INSTANTIATE_TEST_SUITE_P(Over, Signing,
                         testing::Values(ConnectionMode::UDP, ConnectionMode::TCP, ConnectionMode::WebSocket,
                                         ConnectionMode::WebSocketSecure),
                         [](const auto& info) { return EnumName(info.param); });

}  // namespace

namespace {

/// Signs in, loses the link while commands are on their way, and comes back.
void DriveThroughATunnel(ConnectionMode mode, int damage, int length = 20) {
    SocketWorld world(mode);
    // UDP needs a relay that passes on datagrams; the other modes run over streams. It is put in
    // place before the client exists, so that the first connection already goes through it.
    world.Way = std::make_unique<Relay>(mode == ConnectionMode::UDP ? Relay::Kind::Datagrams : Relay::Kind::Streams,
                                        world.Port());
    world.Way->Damage = damage;
    Client client(world);
    client.Play("Ann");

    int last = 0;
    for (int i = 0; i < 107; ++i)
        client.Say(++last);
    // A single round lets part of the 107 commands get away before the silence, so some have
    // arrived, some are on their way and some are still unsent.
    world.Pump();
    world.Way->SetSilent(true);
    // A hundred rounds of 10 milliseconds make a second, and each second adds a command. With a
    // length of 20 that comes to 107 + 20 + 1 = 128 commands, counting the one after the
    // resumption.
    for (int seconds = 0; seconds < length; ++seconds) {
        client.Say(++last);
        for (int i = 0; i < 100; ++i)
            world.Pump(10);
    }
    // However long the silence, the client must count it as one reconnection and go on trying
    // within it.
    EXPECT_EQ(client.Reconnections, 1);
    world.Way->SetSilent(false);
    ASSERT_TRUE(world.Until([&] { return client.Resumptions == 1; }, 60000));
    client.Say(++last);
    EXPECT_TRUE(world.Until([&] { return client.Heard.size() >= static_cast<size_t>(last); }));
    // Comparing with the whole count from 1 catches a lost, a repeated and a misplaced command
    // alike.
    EXPECT_EQ(client.Heard, CountTo(last));
    EXPECT_EQ(client.Stops, 0);
    EXPECT_EQ(client.EnterGame(), EnterGameResult::Success) << "The session still knows its player.";
}

}  // namespace

TEST_P(Signing, EveryCommandArrivesOnceAndInOrderThroughATunnel) { DriveThroughATunnel(GetParam(), 0); }

TEST_P(Signing, ATunnelMayTakeLongerThanOneAttemptToConnect) { DriveThroughATunnel(GetParam(), 0, 50); }

TEST(SignInOverABadLine, TheLinkMayBreakAtAnyMomentOfAReconnection) {
    SocketWorld world(ConnectionMode::TCP);
    world.Way = std::make_unique<Relay>(Relay::Kind::Streams, world.Port());
    Client client(world);
    client.Play("Ann");
    // Silence cuts the connections through the relay, and ending it at once lets the client's next
    // attempt pass.
    const auto breakLink = [&] {
        world.Way->SetSilent(true);
        world.Way->SetSilent(false);
    };
    int last = 0;
    for (int moment = 0; moment < 12; ++moment) {
        breakLink();
        // The count is captured before the wait, so only a reconnection caused by this break ends
        // it.
        ASSERT_TRUE(world.Until([&, before = client.Reconnections] { return client.Reconnections > before; }));
        world.Pump(1000);
        // Puts off the second break by 0 to 11 rounds, so that it falls at a different point of
        // the reconnection each time.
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
    const SignIn _ann = _world.AddAccount();
};

TEST_F(Entry, WhoCantBeSavedMayTryTheNameAgain) {
    _client.LogIn(_ann);
    _client.Connect();
    _world.FillDisk();
    // The name must not stay taken by a player who was never stored; otherwise the second attempt
    // would get NameUsed.
    EXPECT_EQ(_client.CreatePlayer("Ann"), Result::DbError);
    _world.ClearDisk();
    EXPECT_EQ(_client.CreatePlayer("Ann"), Result::Success);
}

TEST_F(Entry, ALoginOpensTheGameOnce) {
    _client.Play("Ann");
    EXPECT_EQ(_client.CreatePlayer("Ann2"), Result::AlreadyHasPlayer);
    EXPECT_EQ(_client.Connect(), LoginSystem::GameAuthAgent::Refused) << "The key was used.";
    // The refused connection has no member behind it, so entering the game fails for that reason
    // and not for want of a player.
    EXPECT_EQ(_client.EnterGame(), EnterGameResult::NoMemberId);

    Client other(_world);
    other.LogIn(_world.AddAccount());
    other.Connect();
    // An account without a player can't enter yet, but the same connection may go on to create
    // one.
    EXPECT_EQ(other.EnterGame(), EnterGameResult::PlayerInitFail);
    EXPECT_EQ(other.CreatePlayer("Ann"), Result::NameUsed);
    EXPECT_EQ(other.CreatePlayer(""), Result::NamingRuleInvalidLength);
    // Names that differ only in case count as the same.
    EXPECT_EQ(other.CreatePlayer("aNN"), Result::NameUsed);
    // Besides a comma and a banned word, these hold spaces at the ends, characters that are
    // invisible or reverse the text, and letters put together with combining marks. Each could
    // look like another name or like none.
    for (const char* name : {"a,b", "An idiot", "   ", "Bob ", "　Bob", "\u200B", "Bo\u202Eb", "Bob\uFEFF", "B\u00A0b",
                             "\u2800", "\u3164", "E\u0301mma", "\u0301\u0308", "か\u3099"})
        EXPECT_EQ(other.CreatePlayer(name), Result::NamingRuleInvalidChar) << name;
    // Accented and Japanese letters are accepted, and so are spaces as long as they stand inside
    // the name.
    EXPECT_EQ(other.CreatePlayer("Émma 　小林 が"), Result::Success);
}

TEST_F(Entry, AMigratingPlayerEntersAnew) {
    _client.Play("Ann");
    Params target;
    PlayerInfo::EnterGameAgent agent(_client.Game.GameServicePeer());
    agent.OnMigrationRequestCallback.Add([&](const Params& parameters) { target = parameters; });
    _client.Type("Migrate");
    ASSERT_TRUE(_world.Until([&] { return _client.Stops == 1; }));
    Bytes key;
    // The request carries the new address under 1 and the new key under 2. Both must replace the
    // old ones before Connect, because a key opens the game only once.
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

    // Spoils one answer each so that the paths which report errors run too; they are the likeliest
    // to log what they received.
    for (const auto* fault : {"0/0=Malformed", "0/9=Malformed", "0/13=Drop"})
        _world.Fail(fault);
    // The first login meets the malformed answer, and the second gets the parameters that Connect
    // needs.
    _client.LogIn(_ann);
    _client.LogIn(_ann);
    _client.Connect();
    const Guid key = _client.Param->AuthKey;
    _client.Play("Ann");
    // Nobody handles the wish to move the player, so that it is logged with what it holds.
    _client.Type("Migrate");
    EXPECT_TRUE(_world.Until([&] { return log.Count(LogLevel::Warn, "unhandled event") > 0; }));

    // The recording logger is a local object, so the global loggers must let go of it before the
    // test ends.
    ShareLogger::Instance().SetInner(&before);
    InternalLoggerHelper::SetDefault(nullptr);
    // Matches 32 hexadecimal digits in groups of 8, 4, 4, 4 and 12, with or without hyphens, and
    // so finds keys other than the known one as well.
    const std::regex anyKey("[0-9a-fA-F]{8}-?([0-9a-fA-F]{4}-?){3}[0-9a-fA-F]{12}");
    for (const auto& [level, line] : log.Lines) {
        EXPECT_EQ(line.find(_ann.Token), std::string::npos) << line;
        EXPECT_EQ(line.find(Dump(key.Bytes)), std::string::npos) << line;
        EXPECT_FALSE(std::regex_search(line, anyKey)) << line;
    }
}

TEST_F(Entry, TheServersGoWrongWhenTold) {
    _world.Fail("0/0=Refuse:7");
    EXPECT_EQ(_client.LogIn(_ann), 7);
    // A login that fails must leave no parameters behind. A fault without a count is used up by
    // one request, which is why the third login works.
    EXPECT_FALSE(_client.Param);
    _world.Fail("0/0=Malformed");
    _client.LogIn(_ann);
    EXPECT_FALSE(_client.Param);
    _client.LogIn(_ann);
    _world.Fail("0/9=Delay:3000");
    const DateTime before = _world.Clock.UtcNow();
    EXPECT_EQ(_client.Connect(), 0);
    EXPECT_GE((_world.Clock.UtcNow() - before).TotalSeconds(), 3);
    _world.Fail("0/13=Refuse:4");
    EXPECT_EQ(_client.CreatePlayer("Ann"), Result::BlockByNamingRule);
    _world.Fail("0/13=Drop");
    EXPECT_EQ(_client.CreatePlayer("Ann"), Result::Success);
    // The answer to CreatePlayer was lost with the link. The client resumed its session and still
    // learned of the success, rather than being told that the name was used.
    EXPECT_EQ(_client.Resumptions, 1);

    // The first two commands go unanswered, so of 1, 2 and 3 only 3 is heard.
    _world.Fail("6/0=Silent*2");
    for (int number = 1; number <= 3; ++number)
        _client.Say(number);
    EXPECT_TRUE(_world.Until([&] { return !_client.Heard.empty(); }));
    EXPECT_EQ(_client.Heard, std::vector{3});
    // None of these is a fault: they lack a code or an effect, name an unknown effect, give no
    // number where one is due, or use a category too large for a byte.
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
    // One request has to bring both, so the wait ends only when the name and the time have
    // arrived.
    EXPECT_TRUE(_world.Until([&] { return name == "Ann" && time > 0; }));
}

TEST_F(Entry, TheLoginServerTakesOnlyTokensThatWereGivenOutForTheAccount) {
    const SignIn bob = _world.AddAccount();
    // Tries the right account without a token, the right account with another's token, and a real
    // token without an account.
    for (const SignIn& forged : {SignIn{_ann.Account, ""}, SignIn{_ann.Account, bob.Token}, SignIn{"", _ann.Token}})
        EXPECT_EQ(_client.LogIn(forged), 42020001);
    // Tokens outlast a restart of the servers, but not 31 days.
    _world.Restart();
    EXPECT_EQ(_client.LogIn(_ann), 0);
    _world.Clock.SetUtc(_world.Clock.UtcNow() + TimeSpan::FromDays(31));
    EXPECT_EQ(_client.LogIn(_ann), 42020001);
}

TEST_F(Entry, ATestLoginNeedsAMembersPasswordAndNoRelease) {
    const SignIn member = _world.AddMember("ann@example.org", "sesame");
    // Fails for a password in the wrong case, for an unknown member, and for the sign-in that
    // AddMember returned, which does not count as a password.
    for (const SignIn& wrong : {SignIn{"ann@example.org", "Sesame"}, SignIn{"bob@example.org", ""}, member})
        EXPECT_EQ(_client.LogIn(wrong, /*isTestLogin=*/true), 62010002);
    EXPECT_EQ(_client.LogIn({"ann@example.org", "sesame"}, true), 0);
    EXPECT_EQ(_client.Param->MemberId, std::to_string(member.MemberId));
    _world.Configure("ReleaseVersion", "true");
    // The same correct password is refused once the server is configured as a release, and with a
    // code of its own.
    EXPECT_EQ(_client.LogIn({"ann@example.org", "sesame"}, true), 62010003);
}

TEST_F(Entry, ACommandThatIsSentAgainAfterAResumptionRunsOnce) {
    _world.Way = std::make_unique<Relay>(Relay::Kind::Streams, _world.Port());
    _client.Play("Ann");
    const int64_t before = _world.ReadPlayer("Ann").Progress.Money;
    // The link breaks ever later: before the command has arrived, before its answer has, and after.
    for (int moment = 0; moment < 6; ++moment) {
        _client.Type("Give 10000002 1");
        for (int pumps = 0; pumps < moment; ++pumps)
            _world.Pump();
        _world.Way->SetSilent(true);
        _world.Way->SetSilent(false);
        // Commands run in order, so once this number is heard the gift before it has been dealt
        // with.
        _client.Say(moment);
        ASSERT_TRUE(_world.Until([&] { return _client.Heard.size() == static_cast<size_t>(moment) + 1; }));
    }
    EXPECT_EQ(_client.Resumptions, 6);
    // Six gifts of 1 must add exactly 6: 5 would mean that one was lost with the link, 7 that one
    // ran again after a resumption.
    EXPECT_EQ(_world.ReadPlayer("Ann").Progress.Money, before + 6);
}

}  // namespace Tavro::DevServer
