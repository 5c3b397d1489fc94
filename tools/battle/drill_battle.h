#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "foundation/random.h"
#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/player_battle_status.h"

namespace Tavro::Tools {

/// The percent of the energy's refill that a side gets: a lower one makes an easier opponent.
struct EnergyPace {
    int32_t First = 100;
    int32_t Last = First;  ///< once energy comes faster

    /// The factor by which its energy refills now.
    int32_t RefillIn(const Gameplay::Halvane::HVBattleField& field) const;
};

/// The cards with which a drill player fights.
struct Deck {
    Gameplay::Halvane::HVProfession Profession{};
    int32_t Level = 1;
    std::vector<int32_t> Cards;
    EnergyPace Pace{};
};

/// Throws std::runtime_error for a deck that nobody could play.
void CheckDeck(const Deck& deck);

/// A card of the hand, and where it goes.
struct DrillMove {
    int32_t HandIndex = 0;
    Gameplay::Halvane::HVDeployInfoTargetData Order;
};

/// What a side knows when it decides.
struct DrillSeat {
    const Gameplay::Halvane::HVPlayerBattleStatus& Status;
    const Gameplay::Halvane::HVBattleField& Field;
    Gameplay::Halvane::HVAIMachine& Planner;
    Foundation::Random& Random;
};

/// Decides for a side what it plays now, if anything; asked before every tick.
using DrillMind = std::function<std::optional<DrillMove>(const DrillSeat&)>;

/// A drill player's mind: it saves for one card, plays it at a legal position unless it had better not, and then saves
/// for another.
std::optional<DrillMove> PlanMove(const DrillSeat& seat, int32_t& nextCard);

/// A whole battle between two drill players. Everything that they choose comes from the seed, so equal seeds and decks
/// give equal battles. The game's data must be loaded.
class DrillBattle {
public:
    DrillBattle(const Deck& deck1, const Deck& deck2, uint64_t seed, Foundation::ILogger* logger = nullptr);

    /// Has that camp play by another mind.
    void Seat(Gameplay::Halvane::HVCamp camp, DrillMind mind) { _players[Index(camp)].Mind = std::move(mind); }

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
        DrillMind Mind;
        EnergyPace Pace;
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
