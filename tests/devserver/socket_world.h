#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "devserver/server.h"
#include "foundation/collection_extension.h"
#include "net/realtime/realtime_client.h"
#include "net/session/entry_agents.h"
#include "net/session/login_service_agent.h"
#include "support/net/relay.h"
#include "support/net/socket_time.h"
#include "support/paths.h"
#include "tables/battle_data.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Core;
using Framework::StatusCode;
using Gameplay::Common::CreatePlayerRespCmdHelper::Result;
using Gameplay::Common::EnterGameRespCmdHelper::EnterGameResult;
using LoginSystem::LoginFinishedParam;

/// One machine with servers and a client.
class SocketWorld : public SocketTime {
public:
    explicit SocketWorld(ConnectionMode mode) : Mode(mode), Servers({.Ports = {{mode, 0}}, .HttpPort = 0}, Store) {
        static const auto errors = Gameplay::AttributeData::LoadGameData(BinaryDir() / "content/tables");
        EXPECT_TRUE(errors.empty());
        Framework::SetDefaultClientFactory(Framework::RealtimeClients(Servers.Trust()));
    }

    uint16_t Port() const {
        const std::string address = Servers.AddressOf(Mode);
        return static_cast<uint16_t>(std::stoi(address.substr(address.find(':') + 1)));
    }

    const ConnectionMode Mode;
    Database Store;
    Server Servers;
    std::unique_ptr<Relay> Way;  // to the game server, if the test wants one
    Event<> OnPump;

private:
    void Work() override {
        Servers.Service();
        if (Way) Way->Pump();
        OnPump();
    }
};

/// A player's client, as far as the game's entry.
class Client : public Tracked {
public:
    explicit Client(SocketWorld& world)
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

    static constexpr const char* Token = "the token of an account";

    /// The login server's verdict.
    int32_t LogIn(const std::string& account) {
        _verdict.reset();
        _login.Start(true, account, Token, nullptr);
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

    SocketWorld& _world;
    LoginSystem::LoginServiceAgent _login;
    std::optional<int32_t> _verdict;

public:
    ServiceSystem::GameServiceAgent Game;
};

}  // namespace Tavro::DevServer
