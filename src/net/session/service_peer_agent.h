#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "foundation/event.h"
#include "foundation/tracked.h"
#include "net/session/server_peer.h"

namespace Tavro::Gameplay {
enum class SubsystemCategory : uint8_t;
}

namespace Tavro::Gameplay::Core::ServiceSystem {

using Framework::IServerPeer;
using Framework::SendResult;

/// The one peer that all agents of the game hold. Its owner points it at the live session whenever one starts; after
/// that one's end it stays there until the next, so that sends answer Disconnected.
class GameServicePeer final : public IServerPeer {
public:
    void AddCommandHandler(uint8_t category, int16_t code, const Framework::ServerPeerCommandHandler& handler) override;
    void RemoveCommandHandler(uint8_t category, int16_t code,
                              const Framework::ServerPeerCommandHandler& handler) override;
    SendResult SendCommand(uint8_t category, int16_t code, std::optional<Foundation::Params> parameters,
                           bool encrypted) override;
    bool IsConnected() const override { return _servicePeer && _servicePeer->IsConnected(); }

    bool IsAlive() const { return _servicePeer != nullptr; }
    void SetPeer(std::shared_ptr<IServerPeer> peer);

    /// Another session took over: handlers have to be added to it.
    Foundation::Event<> OnReset;

private:
    std::shared_ptr<IServerPeer> _servicePeer;
};

/// A feature's view of a session: one category, its handlers by command code, and a send. A subclass names its handlers
/// once, in its constructor:
///     Initialize({{7, {this, &DeckAgent::OnDeckList}}, {8, {this, &DeckAgent::OnDeckSaved}}});
class ServicePeerAgent : public Foundation::Tracked {
public:
    struct CommandHandler {
        int16_t Command;
        Framework::ServerPeerCommandHandler Handler;
    };

    ServicePeerAgent(std::shared_ptr<IServerPeer> serverPeer, SubsystemCategory category);
    virtual ~ServicePeerAgent();

    /// Always encrypted.
    SendResult SendCommand(int16_t command, std::optional<Foundation::Params> parameters);
    bool IsConnected() const { return _serverPeer->IsConnected(); }
    /// From now on nothing is handled.
    virtual void Dispose();

protected:
    void Initialize(std::vector<CommandHandler> handlers);
    void ResetCommandHandler();

private:
    const std::shared_ptr<IServerPeer> _serverPeer;
    const uint8_t _category;
    std::vector<CommandHandler> _commandHandlers;
};

/// An agent whose handlers follow the game from session to session.
class GameServicePeerAgent : public ServicePeerAgent {
public:
    GameServicePeerAgent(std::shared_ptr<GameServicePeer> gameServicePeer, SubsystemCategory category);
    void Dispose() override;

private:
    const std::shared_ptr<GameServicePeer> _gameServicePeer;
};

/// An agent that takes part in the lock that a change of scene opens.
class GameServiceLockPeerAgent : public GameServicePeerAgent {
public:
    using GameServicePeerAgent::GameServicePeerAgent;

    static void Reset();

    static Foundation::Event<> OnUnlock;

protected:
    static int32_t _lockCount;
};

}  // namespace Tavro::Gameplay::Core::ServiceSystem
