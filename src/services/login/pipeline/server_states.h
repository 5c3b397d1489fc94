#pragma once

#include <memory>

#include "net/session/entry_agents.h"
#include "services/login/login_records.h"
#include "services/login/pipeline/state_process.h"

// The steps that talk to login server and game server. Each has its agent from its entry to its exit.
namespace Tavro::GameModel::LoginSystem {

/// Shows the login server account and token, and keeps its hand-off record.
class LoginServiceState final : public StateBase {
public:
    explicit LoginServiceState(PlayerLoginInfo& info) : _info(info) {}

    std::string_view Name() const override { return "LoginServiceState"; }
    void OnUpdate(float seconds) override;
    void OnExit() override;

private:
    void Begin() override;
    void OnStopSession(Framework::StatusCode status);
    void OnFinishedLoginEvent(int32_t status, const std::optional<LoginFinishedParam>& param);

    PlayerLoginInfo& _info;
    std::shared_ptr<Gameplay::Core::LoginSystem::LoginServiceAgent> _agent;
    bool _isStopUpdate = false;  // the outcome is known: the session's end is no news
};

/// Opens the game's session at the server that the hand-off record names, and shows its key. The session stays.
class GameServiceState final : public StateBase {
public:
    explicit GameServiceState(PlayerLoginInfo& info) : _info(info) {}

    std::string_view Name() const override { return "GameServiceState"; }
    void OnExit() override { _agent.reset(); }

private:
    void Begin() override;
    void OnStart(const std::shared_ptr<Framework::IServerPeer>& session);
    void OnFinished(int32_t status);

    PlayerLoginInfo& _info;
    std::unique_ptr<Gameplay::Core::LoginSystem::GameAuthAgent> _agent;
};

/// Creates a player when the member has none.
class PlayerCreateState final : public StateBase {
public:
    using GoOn = Foundation::Handler<void(bool isHavePlayer, bool isContinue)>;
    using Create = Foundation::Handler<void(const std::string& name, Gameplay::Common::Gender gender)>;

    explicit PlayerCreateState(PlayerLoginInfo& info) : _info(info) {}

    /// When set, it decides whether the login goes on after the server has told whether there is a player.
    Foundation::Handler<void(bool isHavePlayer, GoOn)> OnHavePlayerInfo;
    /// Asks the screen for name and gender.
    Foundation::Event<Create> OnCreatePlayer;

    std::string_view Name() const override { return "PlayerCreateState"; }
    void OnExit() override { _agent.reset(); }

private:
    void Begin() override;
    void OnGetHavePlayerInfo(bool isHavePlayer);
    void ContinueCreatePlayer(bool isHavePlayer, bool isContinue);
    void SendCreatePlayerRequest(const std::string& name, Gameplay::Common::Gender gender);
    void OnCreatePlayerResponse(Gameplay::Common::CreatePlayerRespCmdHelper::Result result, int64_t playerUid,
                                const std::string& name);

    PlayerLoginInfo& _info;
    std::unique_ptr<Gameplay::Core::PlayerAccount::PlayerCreateAgent> _agent;
};

/// Enters the game. Whoever has is the saved account from then on, with the ids that the server tells.
class EnterGameState final : public StateBase {
public:
    explicit EnterGameState(PlayerLoginInfo& info) : _info(info) {}

    std::string_view Name() const override { return "EnterGameState"; }
    void OnExit() override { _agent.reset(); }

private:
    void Begin() override;
    void OnEnterGame(Gameplay::Common::EnterGameRespCmdHelper::EnterGameResult result, int64_t memberId,
                     int64_t playerId);

    PlayerLoginInfo& _info;
    std::unique_ptr<Gameplay::Core::PlayerInfo::EnterGameAgent> _agent;
};

}  // namespace Tavro::GameModel::LoginSystem
