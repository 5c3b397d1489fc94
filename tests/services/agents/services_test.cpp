#include "foundation/log.h"
#include "framework/data_keys.h"
#include "framework/scene_services.h"
#include "records/subsystem_category.h"
#include "services/agents/migration_agent.h"
#include "services/agents/send_command_agent.h"
#include "services/agents/simple_cmd_agent.h"
#include "services/game_agent.h"
#include "services/player_notice.h"
#include "services/request_guard.h"
#include "services/session_owner.h"
#include "services/start_services.h"
#include "support/headless_game.h"
#include "support/net/fake_server_peer.h"

namespace Tavro::Gameplay {

using namespace Foundation;
using namespace Core;
using Framework::FakeServerPeer;
using Framework::SendResult;
using Framework::StatusCode;
using Halvane::HVSendReqHelper;

namespace {

class Connection : public IGameServerConnection, public Tracked {
public:
    void OnSessionStopped(StatusCode reason) override { Stops.push_back(reason); }
    void SelfDisconnect() override { ++Disconnections; }

    std::shared_ptr<ServiceSystem::GameServicePeer> Peer = GameServicePeer();
    std::vector<StatusCode> Stops;
    int Disconnections = 0;
};

class Notice : public IPlayerNotice, public Tracked {
public:
    void Show(const std::string& title, const std::string& content, std::function<void()> onConfirmed) override {
        Shown.push_back(title + ": " + content);
        Confirm = std::move(onConfirmed);
    }

    std::vector<std::string> Shown;
    std::function<void()> Confirm;
};

class Services : public testing::Test {
protected:
    Services() {
        IGameServerConnection::Instance = &_connection;
        IPlayerNotice::Instance = &_notice;
        _connection.Peer->SetPeer(_session);
    }

    void RunUntil(double seconds) {
        _game.Run(seconds - std::chrono::duration<double>(_game.Clock.Monotonic()).count());
    }

    Engine::HeadlessGame _game;
    Connection _connection;
    Notice _notice;
    std::shared_ptr<FakeServerPeer> _session = std::make_shared<FakeServerPeer>();
};

}  // namespace

TEST_F(Services, AMissingAnswerEndsTheSessionAtTheCheckAfterItsDeadline) {
    HVSendReqHelper::Start();
    RunUntil(10.3);
    HVSendReqHelper::Lock(28, 2);
    _game.Clock.SetUtc(DateTime(2040, 1, 1, 0, 0, 0, DateTimeKind::Utc));  // the player corrects the device's clock
    RunUntil(15.5);
    EXPECT_TRUE(_notice.Shown.empty());
    RunUntil(16.5);
    EXPECT_EQ(_notice.Shown, std::vector<std::string>{"Timeout: Please Check Internet"});
    EXPECT_EQ(_connection.Disconnections, 1);
    RunUntil(30);
    EXPECT_EQ(_connection.Disconnections, 1) << "Nothing checks until the next start.";

    _notice.Confirm();
    HVSendReqHelper::Start();
    RunUntil(40);
    EXPECT_EQ(_connection.Disconnections, 1) << "The player has confirmed, so the request is forgotten.";
}

TEST_F(Services, AnAnswerInTimeKeepsTheSession) {
    HVSendReqHelper::Start();
    HVSendReqHelper::Start();
    RunUntil(10.3);
    HVSendReqHelper::Lock(28, 2);
    HVSendReqHelper::Lock(28, 3);
    RunUntil(12);
    HVSendReqHelper::Lock(28, 3);
    HVSendReqHelper::Unlock(28, 4);
    RunUntil(15.6);
    HVSendReqHelper::Unlock(28, 2);  // after its deadline, but before the check
    RunUntil(16.9);
    HVSendReqHelper::Unlock(28, 3);
    RunUntil(30);
    EXPECT_EQ(_connection.Disconnections, 0);
}

TEST_F(Services, ASceneChangeOpensTheSendLockOnce) {
    struct Agent : ServiceSystem::GameServiceLockPeerAgent {
        using GameServiceLockPeerAgent::GameServiceLockPeerAgent;
        static void Lock() { ++_lockCount; }
    };
    int unlocked = 0;
    struct : Tracked {
    } owner;
    Agent::OnUnlock.Add(&owner, [&unlocked] { ++unlocked; });
    StartServices();
    const auto& release = Framework::SceneServices::Current().ReleaseSendLock;
    release();
    EXPECT_EQ(unlocked, 0);
    Agent::Lock();
    release();
    release();
    EXPECT_EQ(unlocked, 1);
}

TEST_F(Services, ACommandThatCannotBeSentEndsTheSession) {
    struct Agent : Utility::ServerAgentBase {
        Agent() : ServerAgentBase(SubsystemCategory::PlayerManager) { _handlerDict[3] = {this, &Agent::OnAnswer}; }
        void OnAnswer(Framework::IServerPeer&, const Params&) { ++Answers; }
        int Answers = 0;
    } agent;
    agent.Dispose();
    agent.SetPeer(nullptr);  // before there is a connection
    agent.SetPeer(_connection.Peer);
    EXPECT_TRUE(agent.SendCommand(7, std::nullopt));
    EXPECT_TRUE(_session->Sent.at(0).Encrypted);
    EXPECT_TRUE(_session->Receive(7, 3, {}));
    agent.Dispose();
    EXPECT_FALSE(_session->Receive(7, 3, {}));
    EXPECT_EQ(agent.Answers, 1);

    _session->Result = SendResult::Disconnected;
    EXPECT_FALSE(Utility::SendCommandAgent::SendCommand(SubsystemCategory::PlayerManager, 7, std::nullopt));
    EXPECT_TRUE(_connection.Stops.empty()) << "The gate alone ends nothing.";
    EXPECT_FALSE(agent.SendCommand(7, std::nullopt));
    EXPECT_EQ(_connection.Stops, std::vector{StatusCode::Disconnect});
}

TEST_F(Services, OneMigrationAgentKeepsTheLatestRequest) {
    using namespace DataDepositorySystem;
    for (int session = 0; session < 3; ++session)
        Halvane::HVMigrationAgent::Init();
    for (const auto* name : {"S1", "S2"})
        _session->Receive(0, 20, {{0, name}, {1, "host:1"}, {2, Bytes(16, 7)}});
    EXPECT_EQ(_session->Sent.size(), 2u) << "Each request is acknowledged once.";
    EXPECT_EQ(_session->Sent.at(0).Code, 21);
    const auto request = DataDepositoryCenter::TryGetData(DataKeys::MigrationData, true);
    Halvane::HVMigrationAgent::Instance.reset();
    EXPECT_FALSE(_session->Receive(0, 20, {}));

    std::string name, address;
    Guid key;
    using Application::MigrationCmdHelper;
    ASSERT_TRUE(request && MigrationCmdHelper::Parse(*request, name, address, key));
    EXPECT_EQ(name + " " + address, "S2 host:1");
    EXPECT_FALSE(key.IsEmpty());
    EXPECT_FALSE(MigrationCmdHelper::Parse({{0, "S"}, {1, "host:1"}, {2, Bytes(15, 7)}}, name, address, key));
    EXPECT_TRUE(key.IsEmpty());
    EXPECT_FALSE(MigrationCmdHelper::Parse({{1, "host:1"}, {2, Bytes(16, 7)}}, name, address, key));
    EXPECT_EQ(address, "");
}

TEST_F(Services, ConsoleTextsGoToTheServerOrToTheClientItself) {
    Utility::SimpleCmdAgent agent(_connection.Peer);
    std::string own, shown;
    EXPECT_EQ(agent.SendStringInput("ClientCmd C"), SendResult::Failed);
    agent.SendCommandToClient = [&own](const std::string& text) {
        own += text + ";";
        return SendResult::SucceededSync;
    };
    bool isArcade = false;
    agent.IsArcadeMode = [&isArcade] { return isArcade; };
    agent.UIGmCommandCallFunc.Add([&shown](const std::string& text) { shown += text; });

    EXPECT_EQ(agent.SendStringInput("ClientCmd Say ClientCmd x"), SendResult::SucceededSync);
    for (const auto* text : {"ClientCmd", "clientcmd C", "Give 40001003 100", ""})
        EXPECT_EQ(agent.SendStringInput(text), SendResult::SucceededAsync);
    isArcade = true;
    agent.SendStringInput("Give 40001003 100");
    EXPECT_EQ(own, "Say x;Give 40001003 100;");
    ASSERT_EQ(_session->Sent.size(), 4u);
    EXPECT_EQ(_session->Sent[2].Parameters, (Params{{0, "Give 40001003 100"}}));
    EXPECT_EQ(_session->Sent[3].Parameters, std::nullopt);

    _session->Receive(6, 1, {{0, "done"}});
    _session->Receive(6, 1, {{0, 5}});
    EXPECT_EQ(shown, "done");
}

TEST_F(Services, AConsoleCommandMayEndTheAgentThatCarriesIt) {
    auto agent = std::make_unique<Utility::SimpleCmdAgent>(_connection.Peer);
    const std::string reason = "a new session, as told by a text too long to stand in the callable itself";
    std::string told;
    agent->SendCommandToClient = [&agent, &told, reason](const std::string&) {
        agent.reset();
        told = reason;
        return SendResult::SucceededSync;
    };
    EXPECT_EQ(agent->SendStringInput("ClientCmd Relogin"), SendResult::SucceededSync);
    EXPECT_EQ(told, reason);

    agent = std::make_unique<Utility::SimpleCmdAgent>(_connection.Peer);
    agent->UIGmCommandCallFunc.Add([&agent, &told, reason](const std::string& text) {
        agent.reset();
        told = text + reason;
    });
    _session->Receive(6, 1, {{0, "done: "}});
    EXPECT_EQ(told, "done: " + reason);
}

}  // namespace Tavro::Gameplay
