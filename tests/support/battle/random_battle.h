#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "foundation/random.h"
#include "simulation/battle_field.h"
#include "simulation/player_battle_status.h"

namespace Tavro::Gameplay::Halvane {

/// A battle of two players who know no rules: which cards of the catalogue they hold, and when and where they play
/// them, comes from the seed. Hostile ones also send whatever a broken or malicious peer could.
class RandomBattle {
public:
    enum class Players { Fair, Hostile };

    explicit RandomBattle(uint64_t seed, Players players = Players::Fair);

    /// Plays what falls to this tick, and the tick.
    void Step();
    /// To the end; the digest after every tick.
    std::vector<uint64_t> Play();
    /// The same for recorded commands.
    static std::vector<uint64_t> Replay(const HVDeployCmdQueue& commands);

    HVBattleField Field{nullptr, 0, true};

private:
    void PlayCard(HVPlayerBattleStatus& player);
    void SendNonsense();
    int32_t AnyUid() { return _random.Below(30); }

    Foundation::Random _random;
    Players _players;
    std::vector<int32_t> _cards;  ///< all there are
    std::vector<HVPlayerBattleStatus> _fighters;
};

}  // namespace Tavro::Gameplay::Halvane
