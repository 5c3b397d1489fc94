#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Tavro::Gameplay::Halvane {

class BattleCard;

enum class SortType : int32_t { Cost, Rarity, Element, Level, RankStage };

/// The order of every card list: ascending by one key, then by unit type, then by id.
class SortCardHelper {
public:
    /// An unknown type leaves the list as it is.
    static void SortCard(SortType type, std::vector<std::shared_ptr<BattleCard>>& cards);

    // -1 when the first card comes earlier, 1 when later. A key that the catalogue lacks counts as a tie.
    static int CostComparer(const BattleCard& a, const BattleCard& b);
    static int RarityComparer(const BattleCard& a, const BattleCard& b);
    static int ElementComparer(const BattleCard& a, const BattleCard& b);
    static int LevelComparer(const BattleCard& a, const BattleCard& b);
    static int RankStageComparer(const BattleCard& a, const BattleCard& b);
    static int UnitTypeComparer(const BattleCard& a, const BattleCard& b);
    static int IDComparer(const BattleCard& a, const BattleCard& b);
};

}  // namespace Tavro::Gameplay::Halvane
