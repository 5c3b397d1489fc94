/*
 * Exercises an AutoRecoveryServerPeerAgent over its whole life: start, numbered commands, lost
 * link, resume, retries and stop. Answers queued on the FakeClient are taken up by
 * Session->Update, and the session's callbacks write what happened into Told; outgoing messages
 * are read from Client->Sent. Time passes only through Pass, which moves the manual clock and then
 * updates once. Start brings a session to the running state and clears Sent, while Open stops
 * before the connection is accepted, for tests that deal with the start itself.
 */
#include <algorithm>

#include "foundation/clock.h"
#include "net/fake_client.h"
#include "net/session/auto_recovery_server_peer.h"
#include "support/net/fake_server_peer.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

// Different bytes, so a key used in the wrong place makes the comparison fail.
const Bytes CredentialKey(16, 1), SessionKey(16, 2), NewSessionKey(16, 3);

/// A session over a fake client, on a clock that only moves when told to.
struct SessionTest : testing::Test, Tracked {
    static ConnectionPolicy Policy() {
        return {.MaxRetryTimes = 5, .RetryInterval = 1000, .ClientTimeout = 15000, .ServerTimeout = 15000};
    }

    void Open(ConnectionPolicy policy = Policy()) {
        policy.Clients = FakeClient::Factory(&Client);
        Session = std::make_unique<AutoRecoveryServerPeerAgent>(
            0, nullptr, policy,
            SessionCallbacks{{this, [this](IServerPeer&) { Hear("started"); }},
                             {this, [this](IServerPeer&, StatusCode why) { Hear("stopped " + EnumName(why)); }},
                             {this, [this] { Hear("reconnecting"); }},
                             {this, [this] { Hear("resumed"); }},
                             nullptr,
                             {this, [this](IServerPeer&, uint8_t code, const Params& parameters) {
                                  Told.push_back(
                                      Format("unhandled {0}:{1}", code, *parameters.Find(0)->Get<int16_t>()));
                              }}});
        ASSERT_TRUE(Session->StartSession("server:15000", "Game", std::nullopt));
    }

    void Hear(std::string what) {
        // Notes the event before it throws, so Told is complete even when the owner fails.
        Told.push_back(std::move(what));
        if (OwnerFails) throw std::runtime_error("A screen has gone.");
    }

    void Start() {
        Open();
        Client->Accept();
        Session->Update();
        Answer(-32767, {{0, true}, {1, CredentialKey}, {2, SessionKey}});
        Session->Update();
        Client->Sent.clear();
    }

    // The session's own codes: -32768 asks for a start and -32767 answers it, -32766 and -32765 do
    // the same for a resume, -32764 wraps a numbered command, -32763 acknowledges and -32762
    // stops.
    void Answer(int16_t code, const Params& parameters) { Client->Event(0, {{0, code}, {1, parameters}}); }
    void Command(int64_t number, uint8_t category, int16_t code, const Params& parameters = {}) {
        Answer(-32764, {{0, number}, {1, category}, {2, code}, {3, parameters}});
    }
    SendResult Send(int16_t code, bool encrypted = true) {
        return Session->ServerPeer()->SendCommand(28, code, Params{{0, code}}, encrypted);
    }
    /// The numbers of the wrapped commands sent.
    std::vector<int64_t> Numbers() const {
        std::vector<int64_t> numbers;
        for (const auto& sent : Client->Sent) {
            if (*sent.Parameters.Find(0)->Get<int16_t>() != -32764) continue;
            numbers.push_back(*sent.Parameters.Find(1)->Get<Params>()->Find(0)->Get<int64_t>());
        }
        return numbers;
    }
    void Pass(double seconds) {
        // There is one Update for the whole step, so a test that needs a retry and then its
        // timeout has to pass them separately.
        Clock.AdvanceSeconds(seconds);
        Session->Update();
    }

    ManualClock Clock;
    ClockScope Scope{Clock};
    std::shared_ptr<FakeClient> Client;
    std::unique_ptr<AutoRecoveryServerPeerAgent> Session;
    std::vector<std::string> Told;
    bool OwnerFails = false;
};

}  // namespace

TEST_F(SessionTest, StartsWithTheAgreedRequest) {
    Open();
    EXPECT_EQ(Client->Address, "server:15000");
    EXPECT_EQ(Client->DisconnectTimeout, 15000);
    EXPECT_EQ(Client->ResendAllowance, 10);
    EXPECT_EQ(Session->StartSession("other:1", "", std::nullopt), false) << "only one session at a time";
    Client->Accept();
    Session->Update();
    ASSERT_EQ(Client->Sent.size(), 1u);
    EXPECT_TRUE(Client->Sent[0].Encrypted);
    EXPECT_EQ(Client->Sent[0].Parameters,
              (Params{{0, int16_t{-32768}}, {1, Params{{0, uint8_t{1}}, {1, int64_t{95000}}, {2, nullptr}}}}));
    EXPECT_TRUE(Told.empty());
    Answer(-32767, {{0, true}, {1, CredentialKey}, {2, SessionKey}});
    Session->Update();
    EXPECT_EQ(Told, std::vector<std::string>{"started"});
}

TEST_F(SessionTest, ResumesAndSendsAgainOnlyWhatTheServerMissed) {
    Start();
    // Numbers 1 to 4 go out, the last one unencrypted, and are kept until the server confirms
    // them.
    for (int16_t code = 0; code < 4; ++code)
        EXPECT_EQ(Send(code, code != 3), SendResult::SucceededAsync);
    EXPECT_EQ(Numbers(), (std::vector<int64_t>{1, 2, 3, 4}));
    // Server command 41 is the last one received; the resume request below names it, which lets
    // the server tell what the client missed.
    Command(41, 28, 7);
    Session->Update();

    Client->Lose();
    Session->Update();
    EXPECT_EQ(Told.back(), "reconnecting");
    Client->Sent.clear();
    Pass(1);
    Client->Accept();
    Session->Update();
    EXPECT_EQ(Client->Sent.at(0).Parameters,
              (Params{{0, int16_t{-32766}}, {1, Params{{0, CredentialKey}, {1, SessionKey}, {2, int64_t{41}}}}}));
    EXPECT_EQ(Send(9), SendResult::SucceededAsync) << "waits until the session is resumed";

    Client->Sent.clear();
    // The server has everything up to 2, so 3 and 4 go out again, followed by 5, which was held
    // back while resuming.
    Answer(-32765, {{0, true}, {1, NewSessionKey}, {2, int64_t{2}}});
    Session->Update();
    EXPECT_EQ(Numbers(), (std::vector<int64_t>{3, 4, 5}));
    EXPECT_TRUE(Client->Sent[0].Encrypted);
    EXPECT_FALSE(Client->Sent[1].Encrypted) << "a command keeps its own flag";
    EXPECT_EQ(std::ranges::count(Told, "reconnecting"), 2) << "the drop, and the send while resuming";
    EXPECT_EQ(std::ranges::count(Told, "resumed"), 1);
    Send(10);
    EXPECT_EQ(Numbers().back(), 6);
}

TEST_F(SessionTest, GoesOnWhenItsOwnerFails) {
    // Each callback now throws after noting its event; the session must carry on through start,
    // loss, resume and end, with no exception leaving Update.
    OwnerFails = true;
    Start();
    Client->Lose();
    Session->Update();
    Pass(1);
    Client->Accept();
    Session->Update();
    Answer(-32765, {{0, true}, {1, NewSessionKey}, {2, int64_t{0}}});
    Session->Update();
    EXPECT_EQ(Send(1), SendResult::SucceededAsync);
    Answer(-32762, {});
    Session->Update();
    EXPECT_EQ(Told, (std::vector<std::string>{"started", "reconnecting", "resumed", "stopped Disconnect"}));
}

TEST_F(SessionTest, AcknowledgesEveryFifthCommandAndForgetsWhatIsAcknowledged) {
    Start();
    std::vector<int64_t> handled;
    Session->ServerPeer()->AddCommandHandler(28, 7, [&](IServerPeer&, const Params& parameters) {
        handled.push_back(*parameters.Find(0)->Get<int64_t>());
        throw std::runtime_error("broken record");
    });
    for (int64_t number = 1; number <= 5; ++number) {
        // Nothing goes out for the first four commands; the fifth brings a single acknowledgement
        // that names the highest number, 5.
        EXPECT_TRUE(Client->Sent.empty());
        Command(number, 28, 7, {{0, number}});
        Session->Update();
    }
    EXPECT_EQ(handled.size(), 5u) << "an error in a handler ends only that command";
    ASSERT_EQ(Client->Sent.size(), 1u);
    EXPECT_EQ(Client->Sent[0].Parameters, (Params{{0, int16_t{-32763}}, {1, Params{{0, int64_t{5}}}}}));
    EXPECT_FALSE(Client->Sent[0].Encrypted);

    for (int16_t code = 0; code < 4; ++code)
        Send(code);
    // Confirms commands 1 to 3, which are then dropped. That is why 4 alone is sent again,
    // although the resume answer names 0 as the last number received.
    Answer(-32763, {{0, int64_t{3}}});
    Client->Lose();
    Session->Update();
    Pass(1);
    Client->Accept();
    Session->Update();
    Client->Sent.clear();
    Answer(-32765, {{0, true}, {1, NewSessionKey}, {2, int64_t{0}}});
    Session->Update();
    EXPECT_EQ(Numbers(), std::vector<int64_t>{4});
}

TEST_F(SessionTest, ReportsWhatNobodyHandlesAndWhatIsMalformed) {
    Start();
    Told.clear();
    // The first command is well formed and is passed on with its own category and code. The second
    // lacks its parameters, so it is reported as it came, as event 0 with code -32764.
    Command(1, 31, 39);
    Answer(-32764, {{0, int64_t{2}}, {1, uint8_t{31}}, {2, int16_t{39}}});
    Session->Update();
    EXPECT_EQ(Told, (std::vector<std::string>{"unhandled 31:39", "unhandled 0:-32764"}));
}

TEST_F(SessionTest, SendsCommandsThatCameBeforeTheSessionStarted) {
    Open();
    // Commands are accepted before the connection and again before the start is answered; both
    // wait and go out in order as 1 and 2.
    EXPECT_EQ(Send(1), SendResult::SucceededAsync);
    Client->Accept();
    Session->Update();
    EXPECT_EQ(*Client->Sent.at(0).Parameters.Find(0)->Get<int16_t>(), -32768)
        << "starts, as there is nothing to resume";
    EXPECT_EQ(Send(2), SendResult::SucceededAsync);
    Answer(-32767, {{0, true}, {1, CredentialKey}, {2, SessionKey}});
    Session->Update();
    EXPECT_EQ(Numbers(), (std::vector<int64_t>{1, 2}));
    EXPECT_EQ(Told.back(), "started");
}

TEST(CommandHandlerTable, HearsForANewObjectInTheOldOnesPlace) {
    struct Agent : Tracked {
        int Answers = 0;
        void OnAnswer(IServerPeer&, const Params&) { ++Answers; }
    };
    FakeServerPeer peer;
    std::optional<Agent> agent;
    for (int round = 0; round < 2; ++round) {
        // The new Agent takes the address of the destroyed one. The table must not mistake it for
        // the old entry, yet registering the same living object twice must leave one handler, so
        // Answers is 1 and not 2.
        agent.emplace();
        peer.AddCommandHandler(28, 7, {&*agent, &Agent::OnAnswer});
        peer.AddCommandHandler(28, 7, {&*agent, &Agent::OnAnswer});
        EXPECT_TRUE(peer.Receive(28, 7, {}));
        EXPECT_EQ(agent->Answers, 1);
    }
}

TEST_F(SessionTest, RefusedSendsAreNotKept) {
    Start();
    Client->RefuseSend = true;
    EXPECT_EQ(Send(1), SendResult::Failed);
    Client->RefuseSend = false;
    Send(2);
    // The refused command has used up number 1 and is not sent later; the next one goes out as 2.
    EXPECT_EQ(Numbers(), std::vector<int64_t>{2});
    Answer(-32762, {});
    Session->Update();
    Session->Update();
    EXPECT_EQ(Told.back(), "stopped Disconnect");
    EXPECT_EQ(Send(3), SendResult::Disconnected);
}

TEST_F(SessionTest, EndsWhenTheStartIsRefusedOrUnreadable) {
    // A refusal, a key of 15 bytes instead of 16, and an answer with nothing in it must all end
    // the session the same way.
    for (const Params& answer : {Params{{0, false}}, Params{{0, true}, {1, Bytes(15)}, {2, SessionKey}}, Params{}}) {
        Told.clear();
        Open();
        Client->Accept();
        Session->Update();
        Answer(-32767, answer);
        Session->Update();
        EXPECT_EQ(Told.back(), "stopped Disconnect");
        EXPECT_EQ(Session->ServerPeer()->State(), SessionState::Disconnected);
        EXPECT_EQ(std::ranges::count(Told, "started"), 0);
    }
}

TEST_F(SessionTest, AnAnswerThatComesAfterTheStopStartsNothing) {
    Open();
    Client->Accept();
    Session->Update();
    Session->StopSession();
    // Plays an answer that was on its way when the stop was asked for. It is ignored, and the
    // owner hears just the end, with the reason of the lost connection.
    Answer(-32767, {{0, true}, {1, CredentialKey}, {2, SessionKey}});
    Session->Update();
    EXPECT_TRUE(Told.empty());
    Client->Lose(StatusCode::DisconnectByServer);
    Session->Update();
    EXPECT_EQ(Told, std::vector<std::string>{"stopped DisconnectByServer"});
}

TEST_F(SessionTest, GivesUpAfterTheLastRetry) {
    Start();
    Client->Lose();
    Session->Update();
    for (int retry = 0; retry < 5; ++retry) {
        EXPECT_EQ(Session->ServerPeer()->State(), SessionState::Reconnecting);
        Pass(1);
        Client->Lose(StatusCode::ExceptionOnConnect);
        Session->Update();
    }
    // The first connection and five retries make 6. The owner hears of the reconnecting once and
    // gets the reason of the last failure.
    EXPECT_EQ(Client->Connects, 6);
    EXPECT_EQ(Told, (std::vector<std::string>{"started", "reconnecting", "stopped ExceptionOnConnect"}));
}

TEST_F(SessionTest, EndsAnAttemptThatNobodyAnswers) {
    Open();
    Pass(14.9);
    EXPECT_TRUE(Told.empty());
    Pass(0.2);
    EXPECT_EQ(Told, std::vector<std::string>{"stopped Disconnect"});

    Start();
    Client->Lose();
    Session->Update();
    Client->RefuseConnect = true;
    Pass(1);
    Pass(15);
    EXPECT_EQ(Told.back(), "stopped Disconnect") << "also when the client refuses to connect at once";
}

TEST_F(SessionTest, AnAttemptThatHasFailedDoesNotEndTheWaitForTheNext) {
    // The attempt fails at 0 s and its limit of 1 s passes during the wait. At 1.5 s there is no
    // open attempt that could time out, so the session lives on and the retry comes at 2 s.
    Open({.MaxRetryTimes = 1, .RetryInterval = 2000, .ClientTimeout = 1000});
    Client->Lose(StatusCode::ExceptionOnConnect);
    Session->Update();
    Pass(1.5);
    Pass(0.5);
    EXPECT_EQ(Client->Connects, 2);
    EXPECT_TRUE(Told.empty());
}

TEST_F(SessionTest, ClosesTheConnectionWhenTheServerIgnoresAStop) {
    Start();
    Session->StopSession();
    EXPECT_EQ(Client->Sent.at(0).Parameters, (Params{{0, int16_t{-32762}}, {1, nullptr}}));
    // The server gets 10 s to answer a stop. Were the second request to restart that time, the end
    // would not come at 10.1 s.
    Pass(9.9);
    EXPECT_EQ(Told.back(), "started");
    Session->StopSession();  // asking again wins the server no time
    Pass(0.2);
    EXPECT_EQ(Told.back(), "stopped Disconnect");
}

TEST_F(SessionTest, ANewSessionTakesNothingOverFromTheLast) {
    Start();
    Send(1);
    Client->Lose();
    Session->Update();
    Session->StopSession();
    Client->Lose(StatusCode::ExceptionOnConnect);
    Session->Update();
    Client->RefuseConnect = true;
    Pass(10);
    EXPECT_EQ(Told.back(), "stopped Disconnect");

    // The old session left behind an unconfirmed command 1 and a stop that was not delivered. The
    // new one sends its start request alone and numbers again from 1.
    ASSERT_TRUE(Session->StartSession("server:15000", "Game", std::nullopt));
    Client->Accept();
    Session->Update();
    Answer(-32767, {{0, true}, {1, CredentialKey}, {2, SessionKey}});
    Session->Update();
    EXPECT_EQ(Client->Sent.size(), 1u) << "neither the old command nor the old stop";
    Send(2);
    EXPECT_EQ(Numbers(), std::vector<int64_t>{1});
}

TEST_F(SessionTest, ASessionThatHasEndedConnectsNoMore) {
    ConnectionPolicy policy = Policy();
    policy.MaxRetryTimes = 1;
    Open(policy);
    Client->Lose(StatusCode::ExceptionOnConnect);
    Session->Update();
    Send(1);  // tries at once, before the last retry is due
    Client->Lose(StatusCode::ExceptionOnConnect);
    Session->Update();
    EXPECT_EQ(Told.back(), "stopped ExceptionOnConnect");
    // The send used up the one retry, so the attempt that was due after 1 s must not follow: first
    // connection plus retry make 2.
    Pass(2);
    EXPECT_EQ(Client->Connects, 2);
}

TEST_F(SessionTest, AStopWaitsForTheSessionToResumeButNotForEver) {
    for (const bool serverReturns : {true, false}) {
        Start();
        Client->Lose();
        Session->Update();
        // With the link down the stop cannot be sent yet. If the server comes back, it follows the
        // resume; if not, the 10 s limit ends the session.
        Session->StopSession();
        Client->Sent.clear();
        if (serverReturns) {
            Client->Accept();
            Session->Update();
            Answer(-32765, {{0, true}, {1, NewSessionKey}, {2, int64_t{0}}});
            Session->Update();
            EXPECT_EQ(*Client->Sent.back().Parameters.Find(0)->Get<int16_t>(), -32762);
        } else {
            Client->Lose(StatusCode::ExceptionOnConnect);
            Session->Update();  // now it waits for the next attempt, with no connection that could end
            Client->RefuseConnect = true;
            Pass(10);
            EXPECT_EQ(Told.back(), "stopped Disconnect");
        }
    }
}

TEST_F(SessionTest, RemembersWhyTheClientDisconnects) {
    Start();
    Session->StopSession();
    Client->Report(StatusCode::TimeoutDisconnect, ClientState::Disconnecting);
    Session->Update();
    EXPECT_EQ(Told.back(), "started");
    // The end waits for Disconnected, and the first reason wins over the plain Disconnect that
    // comes with it.
    Client->Report(StatusCode::Disconnect, ClientState::Disconnected);
    Session->Update();
    EXPECT_EQ(Told.back(), "stopped TimeoutDisconnect");
}

}  // namespace Tavro::Framework
