#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/random.h"
#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/player_battle_status.h"

namespace Tavro::Tools {

/// The cards with which a drill player fights.
struct Deck {
    Gameplay::Halvane::HVProfession Profession{};
    int32_t Level = 1;
    std::vector<int32_t> Cards;
    int32_t Pace = 100;  ///< the percent of the energy's refill that it gets: a lower one makes an easier opponent
};

/// A card of the hand, and where it goes.
struct DrillMove {
    int32_t HandIndex = 0;
    Gameplay::Halvane::HVDeployInfoTargetData Order;
};

/// What a drill player does now: it saves for one card, plays it at a legal position unless it had better not, and then
/// saves for another.
std::optional<DrillMove> PlanMove(const Gameplay::Halvane::HVPlayerBattleStatus& player, int32_t& nextCard,
                                  Gameplay::Halvane::HVAIMachine& planner, Foundation::Random& random);

/// A whole battle between two players who play any card they can afford, at a legal position. Everything that they
/// choose comes from the seed, so equal seeds and decks give equal battles. The game's data must be loaded.
class DrillBattle {
public:
    DrillBattle(const Deck& deck1, const Deck& deck2, uint64_t seed, Foundation::ILogger* logger = nullptr);

    /// Lets both players move, and then the field.
    void PlayTick();
    void PlayToEnd();

    Gameplay::Halvane::HVBattleField& Field() { return _field; }
    const Gameplay::Halvane::HVBattleField& Field() const { return _field; }
    /// The status of a camp as the battle began.
    const Gameplay::Halvane::HVPlayerBattleStatusInfoData& StartOf(Gameplay::Halvane::HVCamp camp) const {
        return _players[Index(camp)].Start;
    }

private:
    struct Player {
        Gameplay::Halvane::HVPlayerBattleStatusInfoData Start;
        Gameplay::Halvane::HVPlayerBattleStatus Status;
        int32_t NextCard = 0;  ///< the place in the hand of the card that it saves for
        int32_t Pace = 100;
    };

    static size_t Index(Gameplay::Halvane::HVCamp camp) { return static_cast<size_t>(camp) - 1; }
    Player MakePlayer(const Deck& deck, Gameplay::Halvane::HVCamp camp);
    void Move(Player& player);

    Gameplay::Halvane::HVBattleField _field;
    Foundation::Random _random;
    Gameplay::Halvane::HVAIMachine _planner;
    std::array<Player, 2> _players;
};

}  // namespace Tavro::Tools
