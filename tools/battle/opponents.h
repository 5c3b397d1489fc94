#pragma once

#include <cstdint>
#include <vector>

#include "foundation/json.h"
#include "simulation/ai_machine.h"
#include "simulation/command_queues.h"
#include "tables/battle_rows.h"

namespace Tavro::Tools {

/// Makes the table of recorded opponents from their descriptions: each fights a whole battle against its like, and the
/// game plays its half of it again. Throws for a description that can't be played. The game's data must be loaded.
std::vector<Gameplay::AttributeData::ReplayAiAttrData> RecordOpponents(const Foundation::Json& descriptions);

/// Such an opponent in the second camp of a battle: as in the game, its spells and totems are aimed anew.
class RecordedOpponent {
public:
    RecordedOpponent(const Gameplay::AttributeData::ReplayAiAttrData& row, Gameplay::Halvane::HVBattleField& field,
                     uint64_t seed);

    /// Plays what is due in the coming tick.
    void Play();

private:
    Gameplay::Halvane::HVBattleField& _field;
    Gameplay::Halvane::HVAIMachine _planner;
    Gameplay::Halvane::HVDeployCmdQueue _recording;
};

}  // namespace Tavro::Tools
