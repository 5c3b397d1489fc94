#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "foundation/random.h"
#include "support/game/playing.h"
#include "support/servers/scripted_player.h"

namespace Tavro {

/// Where the monkey has been, in all its rounds.
struct MonkeyMemory {
    std::set<std::string> Scenes, TappedPaths;
};

/// Does with a whole client whatever comes to its mind, while the servers misbehave.
class Monkey {
public:
    /// For a client that has started. With `garbles`, answers are also broken or missing.
    Monkey(WholeGame& game, uint64_t seed, bool garbles, MonkeyMemory& memory);

    /// One deed, and the moment after it.
    void Act();
    /// Lets the servers behave, and taps what seems to lead out until the lobby lies open. False when it never does.
    bool FindLobby();
    /// For a client that loads from bundles and has not met a patch yet.
    void PublishPatch();

    /// All deeds, a line each, and what is on the screen now.
    std::string Story() const;

private:
    struct Target {
        std::string Path;
        Engine::Vec2 At;
    };

    /// All that a finger can click now.
    std::vector<Target> Targets() const;
    bool IsInOpenLobby() const;
    Engine::Vec2 Somewhere();
    template <class List>
    const auto& AnyOf(const List& list) {
        return std::data(list)[_random.Below(static_cast<int32_t>(std::size(list)))];
    }

    void TapTheLeastKnown(std::vector<Target> targets);
    void TapAnywhere();
    void TapTwoAtOnce();
    void Drag();
    void PressBack();
    void Type();
    void Resize();
    void Pause();
    void TroubleServers();
    void StopServers();
    void LetFriendsMeet();
    void PlayCards();

    void Note(std::string deed);
    void Run(double seconds);

    WholeGame& _game;
    Foundation::Random _random;
    const bool _garbles;
    std::string_view _interest;
    MonkeyMemory& _memory;
    std::optional<DevServer::ScriptedPlayer> _bob, _cat;
    std::map<std::string, int> _taps;  // by path
    std::vector<std::string> _deeds;
};

/// The whole program of a player: rounds with consecutive seeds, as its options say. The result is the program's.
///     monkey [--seconds N] [--seed N] [--rounds N]
int PlayRounds(int count, char** arguments, void (*play)(uint64_t seed, MonkeyMemory& memory));

}  // namespace Tavro
