#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/routine.h"

// What the loading step brings into the battle's scene, and takes out again.
namespace Tavro::Gameplay::Halvane {

struct BattleFieldBuilderLoader {
    static Engine::Routine Load();
    static void Unload();
};

struct BattleMarkerLoader {
    static Engine::Routine Load();
    static void Unload();
};

}  // namespace Tavro::Gameplay::Halvane
