/*
 * Drives the account info and message board agents through a fake server session, checking both
 * the requests they send and what their listeners hear. Each test gets its own logger, session and
 * peer; an agent built on the peer sends into the session's record, and answers go back in through
 * the session's Receive. Account events are flattened into one string, so a whole answer can be
 * compared at once. The logger sits behind a process-wide singleton, so it must be attached before
 * a test and detached after it.
 */
#include <gtest/gtest.h>

#include "services/agents/account_info_agent.h"
#include "services/agents/message_board_agent.h"
#include "support/net/fake_server_peer.h"
#include "support/recording_logger.h"

namespace {

using namespace Tavro::Foundation;
using namespace Tavro::Gameplay::Common;
using namespace Tavro::Gameplay::Core;
using Tavro::Framework::FakeServerPeer;

class Agents : public testing::Test {
protected:
    Agents() {
        // The singleton outlives the fixture and is given the address of a member, so the
        // destructor must clear it before _log is destroyed.
        ShareLogger::Instance().SetInner(&_log);
        _peer->SetPeer(_session);
    }
    ~Agents() override { ShareLogger::Instance().SetInner(nullptr); }

    RecordingLogger _log;
    std::shared_ptr<FakeServerPeer> _session = std::make_shared<FakeServerPeer>();
    std::shared_ptr<ServiceSystem::GameServicePeer> _peer = std::make_shared<ServiceSystem::GameServicePeer>();
};

class AccountInfo : public Agents {
protected:
    AccountInfo() {
        _agent.LongInfoRefresh.Add([this](PlayerInfoDataPropertyLongType property, int64_t value) {
            ++_longCount;
            // Zero values are counted but left out of the text, which keeps expected strings short
            // while _longCount still shows how many numbers were announced.
            if (value != 0) _told += EnumName(property) + "=" + std::to_string(value) + " ";
        });
        _agent.StringInfoRefresh.Add([this](PlayerInfoDataPropertyStringType property, const std::string& value) {
            _told += EnumName(property) + "=" + value + " ";
        });
        _agent.CheckTimeResponse.Add([this](int64_t time) { _told += "Time=" + std::to_string(time); });
    }

    /// What the agent's events told of an answer.
    std::string Receive(int16_t code, const Params& parameters) {
        // Starting afresh makes the result cover this answer alone; _log is not reset, so log
        // counts add up across a test.
        _told.clear();
        _longCount = 0;
        // Must hold even for malformed answers: a bad payload still counts as received and shows
        // up only as silence and log entries.
        EXPECT_TRUE(_session->Receive(7, code, parameters));
        return _told;
    }

    PlayerAccount::AccountInfoAgent _agent{_peer};
    std::string _told;
    int _longCount = 0;
};

TEST_F(Agents, TheAccountsAgentMayBeDestroyedByWhoeverHearsOfAValue) {
    auto agent = std::make_unique<PlayerAccount::AccountInfoAgent>(_peer);
    int told = 0;
    agent->LongInfoRefresh.Add([&](PlayerInfoDataPropertyLongType, int64_t) {
        // Count before the reset, since destroying the agent may destroy this closure too. A full
        // answer announces several numbers, so a total of 1 proves that the agent stops after its
        // own destruction.
        ++told;
        agent.reset();
    });
    _session->Receive(7, 8,
                      {{0, true},
                       {1, std::vector<int16_t>{0}},
                       {2, std::vector<int64_t>{5}},
                       {3, std::vector<int16_t>{0}},
                       {4, std::vector<std::string>{"Ann"}}});
    EXPECT_EQ(told, 1);
}

TEST_F(AccountInfo, AsksForEveryNumberTheNameAndTheTime) {
    _agent.SendPlayerInfoRequest();
    // Fatal on mismatch, because the lines below index into Sent.
    ASSERT_EQ(_session->Sent.size(), 2u);
    EXPECT_EQ(_session->Sent[0].Code, 7);
    EXPECT_EQ(_session->Sent[0].Parameters, (Params{{0, std::vector<int16_t>{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}},
                                                    {1, std::vector<int16_t>{0}}}));
    EXPECT_EQ(_session->Sent[1].Code, 0);
    EXPECT_EQ(_session->Sent[1].Parameters, std::nullopt);
}

TEST_F(AccountInfo, TellsWhatTheServerKnows) {
    const std::vector<int16_t> name{0};
    const std::vector<std::string> names{"N"};
    const std::vector<int16_t> types{0, 6};
    // Types and values pair by position: 0 with 5 gives Level=5, 6 with 100 gives Gold=100. The
    // other eleven of the 13 numbers are announced as zero.
    EXPECT_EQ(Receive(8, {{0, true}, {1, types}, {2, std::vector<int64_t>{5, 100}}, {3, name}, {4, names}}),
              "Level=5 Gold=100 PlayerName=N ");
    EXPECT_EQ(_longCount, 13);
    EXPECT_EQ(Receive(8, {{0, true}, {3, name}, {4, names}}), "PlayerName=N ");
    EXPECT_EQ(Receive(8, {{0, false}}), "");
    EXPECT_EQ(_log.Count(LogLevel::Error), 0);
    // Two types against three values cannot be paired, so nothing is announced, not even the pairs
    // that would match.
    EXPECT_EQ(Receive(8, {{0, true}, {1, types}, {2, std::vector<int64_t>{1, 2, 3}}}), "");
    EXPECT_EQ(_log.Count(LogLevel::Warn, "Invalid length between types:2 and values:3 of Long."), 1);
    EXPECT_EQ(_log.Count(LogLevel::Error), 1);

    EXPECT_EQ(Receive(3, {{0, int16_t{6}}, {1, int16_t{0}}, {2, int64_t{7}}}), "Gold=7 ");
    EXPECT_EQ(Receive(4, {{0, int16_t{1}}, {1, int16_t{0}}, {2, "G"}}), "GuildName=G ");
    EXPECT_EQ(Receive(6, {{0, true}, {1, 7}}), "PresentHeroID=7 ");
    EXPECT_EQ(Receive(6, {{0, false}, {1, 7}}), "");
    EXPECT_EQ(Receive(1, {{0, int64_t{9}}}), "Time=9");
    // A plain int is not accepted where an int64_t is expected, so the same 9 that worked above
    // now yields a warning and no event.
    EXPECT_EQ(Receive(1, {{0, 9}}), "");
    EXPECT_EQ(_log.Count(LogLevel::Warn,
                         "[CheckServerTimeRespCmdHelper.ParsePayload] Failed to try get and server "
                         "time."),
              1);
}

TEST_F(Agents, ABoardAnswerReachesEachListenerOnce) {
    using namespace MsgBoard;
    MsgBoardAgent agent(_peer);
    int answers = 0;
    // One named handler is passed to both requests, so a single answer raising the count to 1
    // shows it is not registered twice.
    const MsgBoardAgent::RecentMsgHandler count = [&answers](const auto& data) {
        ++answers;
        EXPECT_EQ(data.Msgs.at(0).Msg, "hi");
    };
    agent.SendGetRecentMsgRequest(5, count);
    agent.SendGetRecentMsgRequest(5, count);
    EXPECT_EQ(_session->Sent[1].Parameters, (Params{{0, int64_t{5}}}));
    _session->Receive(15, 1, GetRecentMsgResponseCmdHelper::CreatePayload({5, {{.Msg = "hi"}}}));
    EXPECT_EQ(answers, 1);
    // This payload does not parse, so the count stays at 1 and an error is logged.
    _session->Receive(15, 1, {{0, int64_t{5}}, {1, int16_t{-1}}});
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(_log.Count(LogLevel::Error,
                         "[Tavro.Gameplay.Core.MsgBoard.MsgBoardAgent.OnReceiveGetRecentMsgResponse] Failed to parse "
                         "payload."),
              1);

    agent.SendMsgRequest(5, 0, "hello");
    // Keys do not follow argument order: 5 lands under key 1, the text under key 2 and the 0 under
    // key 3.
    EXPECT_EQ(_session->Sent.back().Parameters, (Params{{0, ""}, {1, int64_t{5}}, {2, "hello"}, {3, int64_t{0}}}));
}

}  // namespace
