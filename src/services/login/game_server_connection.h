#pragma once

#include <memory>

#include "framework/singleton.h"
#include "net/session/service_agent.h"
#include "services/player_notice.h"
#include "services/session_owner.h"

namespace Tavro::GameModel::LoginSystem {

class IState;

/// Owns the session with the game server for the whole run: pumps it, plugs it into the one peer that all agents hold,
/// and decides what its end means: nothing, a move to another server (migration), or the way back to the login.
class GameServerConnection final : public Framework::Singleton<GameServerConnection>,
                                   public Gameplay::Core::IGameServerConnection,
                                   public Gameplay::Core::IPlayerNotice {
public:
    using Singleton::Instance;

    /// Made when there is none.
    Gameplay::Core::ServiceSystem::GameServiceAgent& GameServiceAgent();

    /// Whether there is a session.
    bool IsAlive() const { return _agent && _agent->ServicePeer(); }
    /// From Relogin until the next session starts.
    bool IsRelogin() const { return _isRelogin; }

    /// Starts over at the login. The session stays until the next one takes its place.
    void Relogin();
    void SelfDisconnect() override;
    void OnSessionStopped(Framework::StatusCode reason) override;
    /// Ends the session, and nobody is told.
    void DestroyAgent();
    void ShowDisconnectMessages();
    void Show(const std::string& title, const std::string& content, std::function<void()> onConfirmed) override;

    static void Describe(Engine::Type<GameServerConnection>&) {}

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

    void OnSessionStarted(const std::shared_ptr<Framework::IServerPeer>& session);
    void MigrationConnect(const Foundation::Params& request);
    void OnMigrationFinish(bool isSuccess, IState* state);

    std::shared_ptr<Gameplay::Core::ServiceSystem::GameServiceAgent> _agent;
    bool _isRelogin = false;
};

}  // namespace Tavro::GameModel::LoginSystem
