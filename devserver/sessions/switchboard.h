#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "devserver/sessions/session.h"

namespace Tavro::DevServer {

/// Who is online, and the way to tell any of them something. What is told during a transaction waits for its commit.
class Switchboard {
public:
    using Parameters = std::optional<Foundation::Params>;

    void Connect(int64_t playerId, std::shared_ptr<Session> session) { _online[playerId] = std::move(session); }
    void Disconnect(int64_t playerId) { _online.erase(playerId); }

    /// Also while the player's link is lost; null when offline.
    std::shared_ptr<Session> SessionOf(int64_t playerId) const;
    std::vector<int64_t> Online() const;
    /// Whoever has lost the link is online for a while, and may never come back.
    bool HasLink(int64_t playerId) const;

    /// For what follows from the player's own request or battle. Nothing is kept for who is offline.
    void Tell(int64_t playerId, SubsystemCategory category, int16_t code, Parameters parameters = std::nullopt);
    /// For what comes unasked: only to a client that listens in the category, and follows. Else others could end the
    /// session of a player whose link is lost by talking.
    void Notify(int64_t playerId, SubsystemCategory category, int16_t code, Parameters parameters);

    void Hold() { _isHolding = true; }
    void Release();
    void Discard();

private:
    struct Message {
        std::shared_ptr<Session> To;
        SubsystemCategory Category;
        int16_t Code;
        Parameters Content;
    };

    std::map<int64_t, std::shared_ptr<Session>> _online;
    std::vector<Message> _held;
    bool _isHolding = false;
};

}  // namespace Tavro::DevServer
