#pragma once

#include <map>
#include <set>
#include <string>

#include "foundation/log.h"
#include "tools/battle/drill_battle.h"

namespace Tavro::Tools {

/// Notes what took effect in the battles that it watches: who was deployed, which buffs and affects reached a unit,
/// which triggers fired.
class BattleCensus {
public:
    /// Plays the battle to its end.
    void Watch(const Deck& deck1, const Deck& deck2, uint64_t seed);

    std::map<int32_t, int> Cards;  ///< how often each was played
    std::set<int32_t> Units, Affects, Buffs;
    std::set<std::string> Triggers;
    std::set<Gameplay::Halvane::HVMissileType> Missiles;

private:
    /// Reads from the debug lines what no event tells: triggers, and affects on camps.
    class LogReader final : public Foundation::ILogger {
    public:
        explicit LogReader(BattleCensus& census) : _census(census) {}
        bool Passes(Foundation::LogLevel) const override { return true; }
        void Write(Foundation::LogLevel level, std::string_view text) override;

    private:
        BattleCensus& _census;
    };

    void WatchUnit(Gameplay::Halvane::HVUnitBase& unit);
};

}  // namespace Tavro::Tools
