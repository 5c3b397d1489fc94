#include "battle/views/field/field_config.h"

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void BattleFieldBuilderConfig::Describe(Engine::Type<BattleFieldBuilderConfig>& type) {
    using C = BattleFieldBuilderConfig;
    type.Field("BuilderPrefabPath", &C::BuilderPrefabPath);
    type.Field("SymbolPrefabPath", &C::SymbolPrefabPath);
    type.Field("BattleAreaSize", &C::BattleAreaSize);
    type.Field("GridHeight", &C::GridHeight);
    type.Field("InitialColor", &C::InitialColor);
    type.Field("InitialUvId", &C::InitialUvId);
    type.Field("PlayerColor", &C::PlayerColor);
    type.Field("PlayerUvId", &C::PlayerUvId);
    type.Field("PlayerFixColor", &C::PlayerFixColor);
    type.Field("PlayerFixUvId", &C::PlayerFixUvId);
    type.Field("EnemyColor", &C::EnemyColor);
    type.Field("EnemyUvId", &C::EnemyUvId);
    type.Field("EnemyFixColor", &C::EnemyFixColor);
    type.Field("EnemyFixUvId", &C::EnemyFixUvId);
    type.Field("TargetColor", &C::TargetColor);
    type.Field("TargetUvId", &C::TargetUvId);
    type.Field("TargetFixColor", &C::TargetFixColor);
    type.Field("TargetFixUvId", &C::TargetFixUvId);
    type.Field("PlayerBlockEffectName", &C::PlayerBlockEffectName);
    type.Field("EnemyBlockEffectName", &C::EnemyBlockEffectName);
    type.Field("PlayerTouchDownEffectName", &C::PlayerTouchDownEffectName);
    type.Field("EnemyTouchDownEffectName", &C::EnemyTouchDownEffectName);
    type.Field("PlayerLockBlockEffectName", &C::PlayerLockBlockEffectName);
    type.Field("EnemyLockBlockEffectName", &C::EnemyLockBlockEffectName);
    type.Field("PlayerPerfectWinBlockEffectName", &C::PlayerPerfectWinBlockEffectName);
    type.Field("EnemyPerfectWinBlockEffectName", &C::EnemyPerfectWinBlockEffectName);
    type.Field("PlayerPerfectWinFieldEffectName", &C::PlayerPerfectWinFieldEffectName);
    type.Field("EnemyPerfectWinFieldEffectName", &C::EnemyPerfectWinFieldEffectName);
}

void BattleMarkerConfig::Describe(Engine::Type<BattleMarkerConfig>& type) {
    using C = BattleMarkerConfig;
    type.Field("RedCircleAreaPrefabPath", &C::RedCircleAreaPrefabPath);
    type.Field("BlueCircleAreaPrefabPath", &C::BlueCircleAreaPrefabPath);
    type.Field("MonsterUnitPrefabPath", &C::MonsterUnitPrefabPath);
    type.Field("SpellUnitPrefabPath", &C::SpellUnitPrefabPath);
    type.Field("TotemUnitPrefabPath", &C::TotemUnitPrefabPath);
}

}  // namespace Tavro::Gameplay::Halvane
