/*
 * Drives the service agents and a C2SServerPeer from both ends: the test plays the server through
 * a FakeClient and the owner through event handlers. What the server says is queued with
 * Client->Event and taken up by the next Update, which calls the handlers; what is sent is read
 * back from Client->Sent. The fixture's Accept has to come first in a session, since it carries
 * the agent through connection and session start. The handlers note what they hear in lists or
 * counters, so the order of events can be compared as well.
 */
#include "foundation/clock.h"
#include "foundation/digest.h"
#include "net/fake_client.h"
#include "net/session/c2s_server_peer.h"
#include "net/session/entry_agents.h"
#include "net/session/login_service_agent.h"
#include "records/login_payloads.h"
#include "support/recording_logger.h"

namespace Tavro::Gameplay::Core {

using namespace Common;
using namespace Foundation;
using namespace Framework;
using LoginSystem::LoginFinishedParam;
using LoginSystem::LoginServiceAgent;
using ServiceSystem::GameServiceAgent;
using ServiceSystem::ServiceAgent;

namespace {

const Guid Key = *Guid::Parse("00010203-0405-0607-0809-0a0b0c0d0e0f");

struct ServiceAgentTest : testing::Test, Tracked {
    // The factory fills Client when an agent asks for a client; until then it is null and the
    // helpers below cannot be used.
    ClientFactory Clients() { return FakeClient::Factory(&Client); }

    /// The server accepts the connection and the session.
    void Accept(ServiceAgent& agent) {
        // Two Updates are needed: the first takes up the connection and sends the start request,
        // the second reads the answer -32767 with its success flag and two keys of 16 bytes.
        Client->Accept();
        agent.Update();
        Client->Event(0, {{0, int16_t{-32767}}, {1, Params{{0, true}, {1, Bytes(16, 1)}, {2, Bytes(16, 2)}}}});
        agent.Update();
    }
    // Wraps an answer the way the server sends commands, as -32764 with number, category, code and
    // parameters. The number grows over the whole test and does not restart with a new session.
    void Answer(int16_t code, const Params& parameters, uint8_t category = 0) {
        Client->Event(0,
                      {{0, int16_t{-32764}}, {1, Params{{0, ++_number}, {1, category}, {2, code}, {3, parameters}}}});
    }
    /// The wrapped commands sent: code and parameters.
    std::vector<std::pair<int16_t, Value>> Commands() const {
        std::vector<std::pair<int16_t, Value>> commands;
        for (const auto& sent : Client->Sent) {
            if (*sent.Parameters.Find(0)->Get<int16_t>() != -32764) continue;
            const Params& wrapped = *sent.Parameters.Find(1)->Get<Params>();
            commands.emplace_back(*wrapped.Find(2)->Get<int16_t>(), *wrapped.Find(3));
        }
        return commands;
    }

    ManualClock Clock;
    ClockScope Scope{Clock};
    std::shared_ptr<FakeClient> Client;

private:
    int64_t _number = 0;
};

}  // namespace

TEST(LoginFinishedParam, TravelsInTheAgreedBytesAndHidesItsKeyFromLogs) {
    const LoginFinishedParam param("h:5055", "S1", Key, "123");
    // The first three groups of the key travel with their bytes reversed, 00010203 as 03020100,
    // while its last eight bytes keep their order.
    EXPECT_EQ(Hex(Payload::PayloadSerializer::Serialize(param)),
              "010600000006683a3530353502000000025331100000000302010005040706"
              "08090a0b0c0d0e0f0300000003313233");
    EXPECT_EQ(ToText(param), "ServerAddress: h:5055, ServerName: S1, MemberId: 123");
}

TEST_F(ServiceAgentTest, LoginHandsOverTheRecordAndEndsItsSession) {
    LoginServiceAgent agent("h", 5055, ConnectionMode::UDP, Clients());
    std::vector<std::string> told;
    agent.OnFinishedLoginEvent.Add([&](int32_t result, const std::optional<LoginFinishedParam>& param) {
        told.push_back(Format("{0} {1}", result, param ? param->ServerAddress : "none"));
        EXPECT_TRUE(!param || param->AuthKey == Key);
    });
    const Bytes token = Payload::PayloadSerializer::Serialize(LoginFinishedParam("g:1", "S1", Key, "123"));
    // A result of 0 does not promise a record: a missing or unreadable one is told as none, with
    // the result passed on unchanged.
    const struct {
        Params Answer;
        const char* Told;
    } cases[] = {
        {{{0, int32_t{0}}, {1, token}}, "0 g:1"},
        {{{0, int32_t{7}}, {1, nullptr}}, "7 none"},
        {{{0, int32_t{0}}}, "0 none"},
        {{{0, int32_t{0}}, {1, Bytes{1, 99, 0}}}, "0 none"},
    };
    for (const auto& [answer, expected] : cases) {
        // The same agent logs in four times, so the later cases also show that the session before
        // left nothing behind.
        agent.Start(true, "account", "token", [&](StatusCode why) { told.push_back(EnumName(why)); });
        EXPECT_EQ(Client->Address, "h:5055");
        EXPECT_EQ(Client->ApplicationName, "Login");
        Accept(agent);
        EXPECT_EQ(Client->Sent.at(0).Parameters.Find(1)->Get<Params>()->Find(1)->Get<int64_t>()[0], 90000);
        EXPECT_EQ(*Commands().at(0).second.Get<Params>(),
                  (Params{{0, int32_t{1}}, {1, "account"}, {2, "token"}, {3, int32_t{0}}}));
        Answer(1, answer);
        agent.Update();
        EXPECT_EQ(*Client->Sent.back().Parameters.Find(0)->Get<int16_t>(), -32762) << "the session is stopped";
        Client->Lose(StatusCode::DisconnectByServer);
        agent.Update();
        EXPECT_EQ(told, (std::vector<std::string>{expected, "DisconnectByServer"}));
        told.clear();
    }
}

TEST_F(ServiceAgentTest, TheEndOfALoginGoesToWhoStartedIt) {
    LoginServiceAgent agent("h", 5055, ConnectionMode::UDP, Clients());
    std::vector<std::string> told;
    agent.Start(false, "account", "token", [&](StatusCode) { told.push_back("first"); });
    Accept(agent);
    // A second Start ends the running session at once, without an Update, and the first handler
    // hears of it; the later end goes to the second handler alone.
    agent.Start(false, "account", "token", [&](StatusCode) { told.push_back("second"); });
    EXPECT_EQ(told, std::vector<std::string>{"first"});
    Accept(agent);
    agent.Dispose();
    EXPECT_EQ(told, (std::vector<std::string>{"first", "second"}));
}

// Each round destroys the agent inside one event and takes further steps only while the agent
// lives. The steps lead through start, lost link, resume, login answer and end, so an event that
// failed to come would leave the agent alive and fail the check at the bottom.
TEST_F(ServiceAgentTest, MayBeDestroyedInEveryOneOfItsEvents) {
    const char* const events[] = {"authed", "login", "stopped", "stop handler", "started", "reconnecting", "resumed"};
    for (const std::string event : events) {
        auto agent = std::make_unique<LoginServiceAgent>("h", 5055, ConnectionMode::UDP, Clients());
        const auto destroyAt = [&](const char* name) {
            // reset empties the pointer before it destroys the agent, so events raised by the
            // destructor find it null and cannot delete twice.
            if (event == name) agent.reset();
        };
        agent->OnStarted.Add([&](const std::shared_ptr<IServerPeer>&) { destroyAt("started"); });
        agent->OnAuthed.Add([&](int32_t, const Bytes&) { destroyAt("authed"); });
        agent->OnFinishedLoginEvent.Add([&](int32_t, const auto&) { destroyAt("login"); });
        agent->OnReconnecting.Add([&] { destroyAt("reconnecting"); });
        agent->OnResumned.Add([&] { destroyAt("resumed"); });
        agent->OnStopped.Add([&](StatusCode) { destroyAt("stopped"); });
        agent->Start(false, "account", "token", [&](StatusCode) { destroyAt("stop handler"); });
        // The started event comes in Accept's last Update, so Accept must not touch the agent
        // after that call.
        Accept(*agent);
        if (agent) {
            Client->Lose();
            agent->Update();
        }
        if (agent) {
            Clock.AdvanceSeconds(1);
            agent->Update();
            Client->Accept();
            agent->Update();
            // The 1 says that the server has received command number 1, the login, so it need not
            // be sent again.
            Client->Event(0, {{0, int16_t{-32765}}, {1, Params{{0, true}, {1, Bytes(16, 3)}, {2, int64_t{1}}}}});
            agent->Update();
        }
        if (agent) {
            Answer(1, {{0, int32_t{0}}, {1, Bytes{0}}});
            agent->Update();
        }
        if (agent) {
            Client->Lose(StatusCode::DisconnectByServer);
            agent->Update();
        }
        EXPECT_EQ(agent, nullptr) << event;
        // The test's own pointer keeps the client alive, so it can be asked whether the agent
        // closed it.
        EXPECT_EQ(Client->Now, ClientState::Disconnected) << event;
    }
}

TEST_F(ServiceAgentTest, StartsAnewInsideItsOwnEnd) {
    ServiceAgent agent("Game", ConnectionMode::TCP, Clients());
    int stops = 0, starts = 0;
    agent.OnStarted.Add([&](const std::shared_ptr<IServerPeer>&) { ++starts; });
    agent.OnStopped.Add([&](StatusCode) {
        if (++stops <= 2) agent.Start("new:" + std::to_string(stops), std::nullopt, std::nullopt);
    });
    agent.Start("old:0", std::nullopt, std::nullopt);
    Accept(agent);
    Client->Event(0, {{0, int16_t{-32762}}, {1, nullptr}});
    agent.Update();
    EXPECT_EQ(Client->Address, "new:1") << "the end of the old session must not take the new one along";
    Accept(agent);
    EXPECT_EQ(starts, 2);

    // This Start first ends the session to new:1, whose stop handler starts new:2 before the call
    // gets to outer:0; the outer call must then give way.
    agent.Start("outer:0", std::nullopt, std::nullopt);
    EXPECT_EQ(Client->Address, "new:2") << "of two starts the newest wins";
    Accept(agent);
    EXPECT_EQ(starts, 3);
    agent.Dispose();
    EXPECT_EQ(stops, 3);
    EXPECT_EQ(agent.ServicePeer(), nullptr);
}

TEST_F(ServiceAgentTest, ASessionThatIsGivenUpWhenItsLinkIsLostEndsOnce) {
    ServiceAgent agent("Game", ConnectionMode::TCP, Clients());
    int stops = 0;
    agent.OnStopped.Add([&](StatusCode) { ++stops; });
    // Dispose ends the session in the middle of handling the lost link; that handling must notice
    // it and not report a second stop.
    agent.OnReconnecting.Add([&] { agent.Dispose(); });
    agent.Start("server:0", std::nullopt, std::nullopt);
    Accept(agent);
    Client->Lose();
    agent.Update();
    EXPECT_EQ(stops, 1);
}

TEST_F(ServiceAgentTest, FeatureAgentsFollowTheGameFromSessionToSession) {
    GameServiceAgent game("", ConnectionMode::UDP, Clients());
    std::vector<std::string> told;
    // The feature agents are bound to the peer once, before there is a session, and must work in
    // both rounds below without being bound again.
    LoginSystem::GameAuthAgent auth(game.GameServicePeer(),
                                    [&](int32_t status) { told.push_back(std::to_string(status)); });
    PlayerAccount::PlayerCreateAgent player(game.GameServicePeer());
    PlayerInfo::EnterGameAgent enter(game.GameServicePeer());
    EXPECT_EQ(player.SendCommand(11, Params()), SendResult::Disconnected);
    enter.OnEnterGameResponseCallback.Add(
        [&](EnterGameRespCmdHelper::EnterGameResult result, int64_t member, int64_t id) {
            told.push_back(Format("{0} {1} {2}", result, member, id));
        });
    enter.OnMigrationRequestCallback.Add([&](const Params& target) { told.push_back(Dump(target)); });

    for (int session = 0; session < 2; ++session) {
        game.Start("server:1", std::nullopt, std::nullopt);
        Accept(game);
        Client->Sent.clear();
        told.clear();

        auth.SendRequest(Key);
        player.SendGetHavePlayerInfoRequest([&](bool has) {
            told.push_back(has ? "player" : "none");
            // Asks again from inside the callback: the new callback must survive the removal of
            // the one that is running, and gets the next answer with code 12.
            player.SendGetHavePlayerInfoRequest([&](bool) { told.push_back("asked again"); });
        });
        player.SendCreatePlayerRequest("N", Gender::Male, [&](auto result, int64_t id, const std::string& name) {
            told.push_back(Format("{0} {1} {2}", result, id, name));
        });
        enter.SendEnterGameRequest(Platform::Android, "");
        const auto sent = Commands();
        ASSERT_EQ(sent.size(), 4u);
        EXPECT_EQ(*sent[0].second.Get<Params>(), (Params{{0, Bytes(Key.Bytes.begin(), Key.Bytes.end())}}));
        EXPECT_EQ(*sent[1].second.Get<Params>(), Params());
        EXPECT_EQ(*sent[2].second.Get<Params>(), (Params{{0, "N"}, {1, uint8_t{1}}, {2, int32_t{0}}, {3, int32_t{0}}}));
        EXPECT_EQ(*sent[3].second.Get<Params>(), (Params{{0, uint8_t{1}}, {1, "Dev.0.0.0"}, {2, "0.0.0"}, {3, ""}}));

        // Success needs 16 bytes beside the 0. With 15 bytes the 0 turns into 50000004, and the
        // server's 3 is told as 43020001.
        Answer(10, {{0, uint8_t{0}}, {1, Bytes(16)}});
        Answer(10, {{0, uint8_t{3}}});
        Answer(10, {{0, uint8_t{0}}, {1, Bytes(15)}});
        Answer(12, {{0, true}, {1, true}});  // unreadable: the callback goes on waiting
        Answer(12, {{0, false}});
        Answer(12, {{0, true}});
        Answer(14, {{0, uint8_t{0}}, {1, int64_t{5}}, {2, "N"}});
        Answer(16, {{0, uint8_t{9}}});
        // The last id comes as int32_t and not as int64_t, so the whole answer counts as
        // unreadable and not even the 8 is handed on.
        Answer(16, {{0, uint8_t{0}}, {1, int64_t{8}}, {2, int32_t{9}}});
        Answer(20, {{0, "S2"}});
        game.Update();
        EXPECT_EQ(told, (std::vector<std::string>{"0", "43020001", "50000004", "none", "asked again", "Success 5 N",
                                                  "PlayerIsBanned 0 0", "ParseError 0 0", "0:S2"}));
        // The agent answers the migration request 20 by itself, with a 21 that carries no
        // parameters.
        EXPECT_EQ(Commands().back().first, 21);
        EXPECT_TRUE(Commands().back().second.IsNull());
    }

    enter.Dispose();
    game.Start("server:1", std::nullopt, std::nullopt);
    Accept(game);
    told.clear();
    Answer(16, {{0, uint8_t{9}}});
    game.Update();
    EXPECT_TRUE(told.empty()) << "a disposed agent does not come back with a new session";
}

TEST(C2SServerPeer, SendsOnlyOverAConnectionThatKeepsItsPromises) {
    std::shared_ptr<FakeClient> client;
    RecordingLogger log;
    std::vector<std::string> told;
    const C2SServerPeer::Callbacks callbacks{
        [&](C2SServerPeer&) { told.push_back("connected"); },
        [&](C2SServerPeer&, StatusCode why) { told.push_back(EnumName(why)); }, nullptr,
        [&](C2SServerPeer&, uint8_t, const Params& parameters) { told.push_back(std::to_string(parameters.size())); }};
    C2SServerPeer peer(Transport::SecureWebSocket, callbacks, &log, 0, FakeClient::Factory(&client));
    EXPECT_EQ(client->DisconnectTimeout, 30000);
    peer.Connect("host:1", "");
    EXPECT_EQ(client->Address, "wss://host:1");
    peer.Connect("wss://host:1", "");
    EXPECT_EQ(client->Address, "wss://host:1");

    EXPECT_EQ(peer.SendCommand(0, 1, std::nullopt, false), SendResult::Disconnected);
    // The connection stands though its encryption failed: plain commands go out, encrypted ones
    // are refused.
    client->Accept(false);
    peer.Update();
    EXPECT_EQ(told, std::vector<std::string>{"connected"}) << "once the encryption is settled, one way or the other";
    EXPECT_EQ(log.Count(LogLevel::Warn, "Failed to establish the encryption."), 1);
    EXPECT_EQ(peer.SendCommand(0, 1, std::nullopt, true), SendResult::EncryptionNotSupported);
    EXPECT_EQ(peer.SendCommand(0, 1, std::nullopt, false), SendResult::SucceededAsync);

    // An error reported while the client stays connected is no end, so it is missing from the list
    // below. The event queued before the loss is still delivered ahead of it.
    client->Report(StatusCode::Exception, ClientState::Connected);
    client->Event(0, {{0, int16_t{1}}, {1, nullptr}, {2, true}});
    client->Lose(StatusCode::DisconnectByServerUserLimit);
    peer.Update();
    EXPECT_EQ(told, (std::vector<std::string>{"connected", "3", "DisconnectByServerUserLimit"}));
    EXPECT_FALSE(peer.Update());
}

}  // namespace Tavro::Gameplay::Core
