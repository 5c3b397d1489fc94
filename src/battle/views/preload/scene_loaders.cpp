#include "battle/views/preload/scene_loaders.h"

#include "assets/factories/preloaders.h"
#include "assets/factories/resource_factory.h"
#include "battle/views/effects/effects_factory.h"
#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/field_config.h"
#include "battle/views/markers/unit_base_marker.h"
#include "battle/views/preload/battle_preload_data.h"
#include "media/audio/audio_preloader.h"
#include "records/battle_values.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Routine;

namespace {

void MoveToOrigin(Engine::Component* spawned) {
    Engine::SceneObject& object = spawned->Object();
    object.SetParent(nullptr);
    object.SetLocalPosition(Engine::Vec3(0));
    object.SetLocalEuler(Engine::Vec3(0));
}

Routine SpawnDeployMarker(std::string path) {
    return ResourceFactory::AsyncSpawnInstance<UnitBaseMarker>(std::move(path), FileNameType::Prefab,
                                                               ResourcePoolType::Scene, &MoveToOrigin);
}

}  // namespace

Routine BattleCardPreloader::PreloadBattleCards(std::vector<HVCard> cards) {
    for (const HVCard& card : cards)
        co_await PreloadBattleCard(static_cast<int32_t>(card.Id), card.Level);
}

Routine BattleCardPreloader::PreloadBattleCard(int32_t cardId, int32_t cardLv) {
    auto& data = BattlePreloadData::Instance();
    if (data.FillsOnDemand && !data.TryGetSpriteData(cardId, cardLv)) {
        data.PreloadMonsterCard(cardId, cardLv);
        data.PreloadSpellCard(cardId, cardLv);
    }
    if (const auto* models = data.TryGetModelData(cardId, cardLv))
        co_await PrefabSystem::PrefabPreloader::PreloadPrefabs(PrefabSystem::PrefabType::Model, 1, *models);
    if (const auto* effects = data.TryGetEffectData(cardId, cardLv))
        co_await EffectSystem::EffectsPreloader::PreloadEffects(*effects);
    if (const auto* icons = data.TryGetSpriteData(cardId, cardLv))
        co_await SpriteSystem::SpritePreloader::PreloadSprites(SpriteSystem::SpriteType::CardIcon, *icons);
    if (const auto* sounds = data.TryGetAudioData(cardId, cardLv))
        co_await AudioSystem::AudioPreloader::PreloadAudios(*sounds);
}

Routine BattleFieldEffectPreloader::PreloadBattleFieldEffect() {
    const auto& config = BattleFieldBuilderConfig::Instance();
    return EffectSystem::EffectsPreloader::PreloadEffects(
        {config.PlayerBlockEffectName, config.EnemyBlockEffectName, config.PlayerTouchDownEffectName,
         config.EnemyTouchDownEffectName, config.PlayerLockBlockEffectName, config.EnemyLockBlockEffectName,
         config.PlayerPerfectWinBlockEffectName, config.EnemyPerfectWinBlockEffectName,
         config.PlayerPerfectWinFieldEffectName, config.EnemyPerfectWinFieldEffectName});
}

Routine BattleFieldBuilderLoader::Load() {
    const auto setUp = [](BattleFieldBuilder* builder) {
        builder->Init();
        MoveToOrigin(builder);
    };
    return ResourceFactory::AsyncSpawnInstance<BattleFieldBuilder>(
        BattleFieldBuilderConfig::Instance().BuilderPrefabPath, FileNameType::Prefab, ResourcePoolType::Scene, setUp);
}

void BattleFieldBuilderLoader::Unload() {
    BattleFieldBuilder* builder = BattleFieldBuilder::Instance();
    if (!builder) return;
    builder->Release();
    ResourceFactory::DespawnInstance(builder, ResourcePoolType::Scene);
}

Routine BattleMarkerLoader::Load() {
    const auto& config = BattleMarkerConfig::Instance();
    co_await SpawnDeployMarker(config.SpellUnitPrefabPath);
    co_await SpawnDeployMarker(config.MonsterUnitPrefabPath);
    co_await SpawnDeployMarker(config.TotemUnitPrefabPath);
}

void BattleMarkerLoader::Unload() {
    for (const HVUnitType type : {HVUnitType::Spell, HVUnitType::Monster, HVUnitType::Totem}) {
        if (UnitBaseMarker* marker = UnitBaseMarker::Instance(type))
            ResourceFactory::DespawnInstance(marker, ResourcePoolType::Scene);
    }
}

}  // namespace Tavro::Gameplay::Halvane
