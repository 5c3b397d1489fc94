/*
 * Names the fields of the two field configs to the type system, one list for the territory's looks
 * and effects and one for the marker templates.
 */
#include "battle/views/field/field_config.h"

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void BattleFieldBuilderConfig::Describe(Engine::Type<BattleFieldBuilderConfig>& type) {
    using C = BattleFieldBuilderConfig;
    // Fields are listed by name, so one that is added to or renamed in the header must be changed
    // here as well; one left out is missing from the type's description.
    type.Fields(TAVRO_MEMBERS(C, BuilderPrefabPath, SymbolPrefabPath, BattleAreaSize, GridHeight, InitialColor,
                              InitialUvId, PlayerColor, PlayerUvId, PlayerFixColor, PlayerFixUvId, EnemyColor,
                              EnemyUvId, EnemyFixColor, EnemyFixUvId, TargetColor, TargetUvId, TargetFixColor,
                              TargetFixUvId, PlayerBlockEffectName, EnemyBlockEffectName, PlayerTouchDownEffectName,
                              EnemyTouchDownEffectName, PlayerLockBlockEffectName, EnemyLockBlockEffectName,
                              PlayerPerfectWinBlockEffectName, EnemyPerfectWinBlockEffectName,
                              PlayerPerfectWinFieldEffectName, EnemyPerfectWinFieldEffectName));
}

void BattleMarkerConfig::Describe(Engine::Type<BattleMarkerConfig>& type) {
    using C = BattleMarkerConfig;
    // Only paths are held here, not the templates themselves.
    type.Fields(TAVRO_MEMBERS(C, RedCircleAreaPrefabPath, BlueCircleAreaPrefabPath, MonsterUnitPrefabPath,
                              SpellUnitPrefabPath, TotemUnitPrefabPath));
}

}  // namespace Tavro::Gameplay::Halvane
