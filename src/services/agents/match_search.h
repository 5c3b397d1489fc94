#pragma once

#include <optional>

#include "services/agents/match_agent.h"

namespace Tavro::Gameplay::Halvane {

enum class MatchKind { None, Free, Ranked };

/// The player's search for an opponent. The servers are asked one thing at a time, and what the player wants last
/// follows once they have answered. It outlives its screen, so that a search which was called off ends however late
/// that is.
class MatchSearch : public Foundation::Tracked {
public:
    MatchSearch();
    static MatchSearch& Current();

    /// Takes the place of what was wanted before; None gives the search up. The callback hears how it went, at once if
    /// there is nothing to ask for, and nothing any more once something else is wanted.
    void SetWanted(MatchKind kind, HVMatchAgent::Callback onAnswer);
    bool IsAwaitingAnswer() const { return _request.has_value(); }

private:
    struct Request : Foundation::Tracked {
        MatchKind Kind = MatchKind::None;  // None takes the search back
    };

    void Follow();
    void End(HVMatchAck ack);

    MatchKind _wanted = MatchKind::None;  // what the player wants
    MatchKind _kept = MatchKind::None;    // what the servers search for, as far as they have said
    HVMatchAgent::Callback _onAnswer;
    std::optional<Request> _request;
};

}  // namespace Tavro::Gameplay::Halvane
