#include "battle/views/preload/scene_loaders.h"

#include "assets/factories/resource_factory.h"
#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/field_config.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Routine;

namespace {

void MoveToOrigin(Engine::Component* spawned) {
    Engine::SceneObject& object = spawned->Object();
    object.SetParent(nullptr);
    object.SetLocalPosition(Engine::Vec3(0));
    object.SetLocalEuler(Engine::Vec3(0));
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

}  // namespace Tavro::Gameplay::Halvane
