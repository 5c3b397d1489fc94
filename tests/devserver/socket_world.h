#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/collection_extension.h"
#include "net/realtime/realtime_client.h"
#include "net/session/entry_agents.h"
#include "net/session/login_service_agent.h"
#include "records/account_payloads.h"
#include "support/net/relay.h"
#include "support/net/socket_time.h"
#include "support/servers/local_world.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Core;
using Framework::StatusCode;
using Gameplay::Common::CreatePlayerRespCmdHelper::Result;
using Gameplay::Common::EnterGameRespCmdHelper::EnterGameResult;
using LoginSystem::LoginFinishedParam;

/// One machine with servers, and clients that reach them over real sockets.
class SocketWorld : public SocketTime, public LocalWorld {
public:
    explicit SocketWorld(ConnectionMode mode) : Mode(mode) {
        Framework::SetDefaultClientFactory(Framework::RealtimeClients(Access().Trust));
    }

    uint16_t Port() { return Servers().Settings.Ports.at(Mode); }

    const ConnectionMode Mode;
    std::unique_ptr<Relay> Way;  // to the game server, if the test wants one

private:
    void Work() override {
        if (Way) Way->Pump();
        Service();
    }
};

/// A player's client, as far as the game's entry.
class Client : public Tracked {
public:
    explicit Client(SocketWorld& world)
        : _world(world), _login("127.0.0.1", world.Port(), world.Mode), Game("", world.Mode) {
        _world.OnServed.Add(this, &Client::Update);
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
    int32_t LogIn(const SignIn& signIn, bool isTestLogin = false) {
        _verdict.reset();
        _login.Start(isTestLogin, signIn.Account, signIn.Token, nullptr);
        EXPECT_TRUE(_world.Until([&] { return _verdict.has_value(); }));
        return _verdict.value_or(-1);
    }

    /// The status of the authentication.
    int32_t Connect() {
        const int starts = Starts;
        Game.Start(_world.Way ? "127.0.0.1:" + std::to_string(_world.Way->Port()) : Param->ServerAddress, std::nullopt,
                   std::nullopt);
        EXPECT_TRUE(_world.Until([&] { return Starts > starts; }));
        Game.GameServicePeer()->AddCommandHandler(Console, Gameplay::Common::SimpleCmdCode::EventStringMsg,
                                                  {this, &Client::OnText});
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
    void Play(const std::string& name) {
        EXPECT_EQ(LogIn(_world.IdOf(name) != 0 ? _world.SignInOf(name) : _world.AddAccount()), 0);
        ASSERT_TRUE(Param);
        EXPECT_EQ(Connect(), 0);
        if (!HasPlayer()) {
            EXPECT_EQ(CreatePlayer(name), Result::Success);
        }
        EXPECT_EQ(EnterGame(), EnterGameResult::Success);
    }

    /// The server sends the number back.
    void Say(int number) { Type(Format("Echo {0}", number), number % 2 == 0); }
    void Type(const std::string& line, bool isEncrypted = true) {
        Game.GameServicePeer()->SendCommand(Console, Gameplay::Common::SimpleCmdCode::ReqStringInput, Params{{0, line}},
                                            isEncrypted);
    }
    std::vector<int> Heard;

    std::optional<LoginFinishedParam> Param;
    int Starts = 0, Reconnections = 0, Resumptions = 0, Stops = 0;

private:
    static constexpr auto Console = static_cast<uint8_t>(SubsystemCategory::SimpleCmdSystem);

    void Update() {
        _login.Update();
        Game.Update();
    }
    void OnText(Framework::IServerPeer&, const Params& parameters) {
        std::string text;
        TryGetAndCastValue(parameters, 0, text);
        if (int32_t number = 0; ParseNumber(text, number)) Heard.push_back(number);
    }

    SocketWorld& _world;
    LoginSystem::LoginServiceAgent _login;
    std::optional<int32_t> _verdict;

public:
    ServiceSystem::GameServiceAgent Game;
};

}  // namespace Tavro::DevServer
