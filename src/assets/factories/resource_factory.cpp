/*
 * Does the untyped, immediate half of loading and spawning, while the header's templates add the
 * extension and pick out the wanted type. Failures are logged and come back as null, so callers
 * must check the result.
 */
#include "assets/factories/resource_factory.h"

#include "assets/loading/asset_manager.h"
#include "assets/pools/game_object_manager.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay {

using Framework::DebugLogger;
using Framework::GameObjectManager;

Framework::AnyAsset ResourceFactory::Load(const std::string& path, std::type_index type, ResourcePoolType pool) {
    const auto asset = Framework::AssetManager::GetAsset(path, type, ResourceUtility::GetPoolName(pool));
    // Covers only a missing asset; one that is there but has the wrong type is reported by
    // SpawnAsset through ReportWrongAsset, so each failure is logged once.
    if (!asset) DebugLogger::LogError("[ResourceFactory.SpawnAsset] Get {0} Asset Is Null...", path);
    return asset;
}

Engine::SceneObject* ResourceFactory::Spawn(const Framework::Prefab& asset, ResourcePoolType pool) {
    // No log here: a null prefab that came from SpawnAsset has already been reported there.
    if (!asset) return nullptr;
    Engine::SceneObject* instance = GameObjectManager::Spawn(asset, ResourceUtility::GetPoolName(pool));
    if (!instance) DebugLogger::LogError("[ResourceFactory.SpawnInstance] Spawn {0} Instance Is Null...", asset.Name());
    return instance;
}

void ResourceFactory::Despawn(Engine::SceneObject* instance, ResourcePoolType pool) {
    if (!instance) return DebugLogger::LogError("[ResourceFactory.DespawnInstance] Instance Is Null...");
    GameObjectManager::Despawn(instance, ResourceUtility::GetPoolName(pool));
}

void ResourceFactory::ReportWrongAsset(const std::string& path) {
    DebugLogger::LogError("[ResourceFactory.SpawnAsset] Get {0} Asset Fail!", path);
}

void ResourceFactory::ReportWrongInstance(const Framework::Prefab& asset) {
    DebugLogger::LogError("[ResourceFactory.SpawnInstance] Spawn {0} Instance Fail!", asset.Name());
}

}  // namespace Tavro::Gameplay
