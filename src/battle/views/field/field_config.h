#pragma once

#include <string>

#include "engine/core/math.h"
#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

/// How the territory looks. "Player" is the side from which the battle is seen, "Enemy" the other.
class BattleFieldBuilderConfig : public Framework::Config<BattleFieldBuilderConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    std::string BuilderPrefabPath, SymbolPrefabPath;
    /// Columns and rows: meshes, cell positions and the simulation agree only on cells of 1 × 1.
    Engine::Vec2 BattleAreaSize{0};
    float GridHeight = 0;

    // An id is a group of 16 tiles on the territory, and a single tile on the deploy mask.
    Engine::Colour InitialColor{0}, PlayerColor{0}, PlayerFixColor{0}, EnemyColor{0}, EnemyFixColor{0};
    int32_t InitialUvId = 0, PlayerUvId = 0, PlayerFixUvId = 0, EnemyUvId = 0, EnemyFixUvId = 0;
    /// Of the mask's cells on which a card may not land.
    Engine::Colour TargetColor{0}, TargetFixColor{0};
    int32_t TargetUvId = 0, TargetFixUvId = 0;

    // Effect packs: of a cell that is taken, a monster that arrives, a column that is locked, and a perfect win.
    std::string PlayerBlockEffectName, EnemyBlockEffectName;
    std::string PlayerTouchDownEffectName, EnemyTouchDownEffectName;
    std::string PlayerLockBlockEffectName, EnemyLockBlockEffectName;
    std::string PlayerPerfectWinBlockEffectName, EnemyPerfectWinBlockEffectName;
    std::string PlayerPerfectWinFieldEffectName, EnemyPerfectWinFieldEffectName;

    static void Describe(Engine::Type<BattleFieldBuilderConfig>& type);
};

/// The templates of the range circles, red for the enemy's units, and of the deploy markers.
class BattleMarkerConfig : public Framework::Config<BattleMarkerConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    std::string RedCircleAreaPrefabPath, BlueCircleAreaPrefabPath;
    std::string MonsterUnitPrefabPath, SpellUnitPrefabPath, TotemUnitPrefabPath;

    static void Describe(Engine::Type<BattleMarkerConfig>& type);
};

}  // namespace Tavro::Gameplay::Halvane
