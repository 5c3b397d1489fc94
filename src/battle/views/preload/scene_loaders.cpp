#include "battle/views/preload/scene_loaders.h"

#include "assets/factories/resource_factory.h"
#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/field_config.h"
#include "battle/views/markers/unit_base_marker.h"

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
