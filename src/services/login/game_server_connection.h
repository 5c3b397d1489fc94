#pragma once

#include <memory>

#include "framework/singleton.h"
#include "net/session/service_agent.h"
#include "services/player_notice.h"
#include "services/session_owner.h"

namespace Tavro::GameModel::LoginSystem {

class IState;

/// Why the player signs in anew, which decides what the login opens with.
enum class ReloginFor {
    Restarting,
    Resuming,   ///< the link was lost: the saved account is signed in without a tap
    Switching,  ///< to another account
    Linking     ///< the account with the member platform
};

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
    void Relogin(ReloginFor purpose = ReloginFor::Restarting);
    /// Of the last Relogin, until the next session starts.
    ReloginFor ReloginPurpose() const { return _reloginPurpose; }
    void SelfDisconnect() override;
    void OnSessionStopped(Framework::StatusCode reason) override;
    /// Ends the session, and nobody is told.
    void DestroyAgent();
    /// Tells why the session has ended. Once the player has read it, the login opens for that purpose.
    void ShowDisconnectMessages(ReloginFor next = ReloginFor::Resuming);
    void Show(const std::string& title, const std::string& content, std::function<void()> onConfirmed) override;

    static void Describe(Engine::Type<GameServerConnection>&) {}

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

    void SetPurpose(ReloginFor purpose);
    Engine::Routine TellWhyItEnded(ReloginFor next);
    void StopTelling();
    void OnSessionStarted(const std::shared_ptr<Framework::IServerPeer>& session);
    void MigrationConnect(const Foundation::Params& request);
    void OnMigrationFinish(bool isSuccess, IState* state);

    std::shared_ptr<Gameplay::Core::ServiceSystem::GameServiceAgent> _agent;
    Engine::Routine _telling;  // until a new session starts, or the player goes to the login
    bool _isRelogin = false;
    ReloginFor _reloginPurpose = ReloginFor::Restarting;
    bool _isMigrating = false;  // until the session at the other server has started
};

}  // namespace Tavro::GameModel::LoginSystem
