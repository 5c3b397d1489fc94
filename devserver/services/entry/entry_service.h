#pragma once

#include <utility>

#include "devserver/services/game_service.h"
#include "foundation/clock.h"

namespace Tavro::DevServer {

class SessionHost;

/// The game server's entry: the login's key, the player, into the game; and the move to a new session.
class EntryService final : public GameService {
public:
    EntryService(World& world, SessionHost& sessions);

    /// A key that opens the game server for the member, once. An earlier one becomes void.
    Foundation::Guid IssueKey(int64_t memberId);
    std::string AddressFor(const Session& session) const;

    /// Asks the client to enter the game server anew. What the player is told meanwhile waits for the new session.
    void Migrate(Session& session);
    /// Tell it of every session that ends.
    void OnSessionEnded(Session& session);
    void Update() override;

    /// The players whose sessions have ended since the last call.
    std::vector<int64_t> TakeLeavers() { return std::exchange(_leavers, {}); }

private:
    Answer Authenticate(const Request& request);
    Answer HasPlayer(const Request& request);
    Answer CreatePlayer(const Request& request);
    Answer EnterGame(const Request& request);
    Answer LeaveForMigration(const Request& request);

    struct Ticket {
        int64_t MemberId;
        Foundation::Clock::Duration Until;
        bool IsForMigration = false;
    };

    void Leave(int64_t memberId);

    SessionHost& _sessions;
    std::map<Foundation::Guid, Ticket> _keys;
    std::map<int64_t, Foundation::Clock::Duration> _migrating;  ///< by member, until when
    std::vector<int64_t> _leavers;
};

}  // namespace Tavro::DevServer
