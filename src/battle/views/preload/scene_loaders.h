#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/routine.h"

// What the loading step brings into the battle's scene, and takes out again.
namespace Tavro::Gameplay::Halvane {

struct HVCard;

/// Starts to load, side by side, what the step will soon ask for one after the other. It then finds that in the pool of
/// the scene, or waits for the same load.
void PrefetchBattle(const std::vector<HVCard>& cards);

/// Loads the models, effect packs, icons and sounds that BattlePreloadData lists for cards.
struct BattleCardPreloader {
    static Engine::Routine PreloadBattleCards(std::vector<HVCard> cards);
    static Engine::Routine PreloadBattleCard(int32_t cardId, int32_t cardLv);
};

struct BattleFieldEffectPreloader {
    static Engine::Routine PreloadBattleFieldEffect();
};

struct BattleFieldBuilderLoader {
    static Engine::Routine Load();
    static void Unload();
};

struct BattleMarkerLoader {
    static Engine::Routine Load();
    static void Unload();
};

}  // namespace Tavro::Gameplay::Halvane
