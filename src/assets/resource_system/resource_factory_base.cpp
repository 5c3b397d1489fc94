/*
 * Loads assets and spawns objects through two static managers, checks that the result fits the
 * wanted type, and tells the OnAfter hooks of it before handing it out. The wanted type arrives as
 * a Kind, a load type with function pointers, so the header's templates share these four untyped
 * bodies. The blocking forms return an empty asset or null on failure, while the coroutines wait
 * for a handle or request and pass whatever came of it to their callback. The managers keep the
 * pools, which are known here by name alone.
 */
#include "assets/resource_system/resource_factory_base.h"

#include "assets/frame_waits.h"
#include "assets/loading/asset_manager.h"
#include "assets/pools/game_object_manager.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Core::ResourceSystem {

using Engine::Routine;
using Engine::SceneObject;
using Foundation::Format;
using Framework::AnyAsset;
using Framework::AssetManager;
using Framework::DebugLogger;
using Framework::GameObjectManager;

AnyAsset ResourceFactoryBase::SpawnAsset(const std::string& path, Pool pool, const Kind& kind) {
    // An empty name stops the load before it starts. Any other name has its asset pool made here,
    // so callers needn't call CreateAssetPool first.
    if (!IsAssetPoolValid(pool)) return {};
    const AnyAsset asset = AssetManager::GetAsset(path, kind.LoadType, pool);
    if (!asset) {
        DebugLogger::LogError("[ResourceFactory.SpawnAsset] Getting {0} Asset Is Null...", path);
        return {};
    }
    if (!kind.FitsAsset(asset)) {
        DebugLogger::LogError("[ResourceFactory.SpawnAsset] Get {0} Asset Fail!", path);
        return {};
    }
    OnAfterSpawnAsset(asset);
    return asset;
}

SceneObject* ResourceFactoryBase::SpawnInstance(const Framework::Prefab& asset, Pool pool, const Kind& kind) {
    if (!asset) return nullptr;
    // The pool name goes to the manager as it is. Unlike SpawnAsset, this neither rejects an empty
    // name nor makes a pool beforehand.
    const Engine::Ref<SceneObject> instance = GameObjectManager::Spawn(asset, pool);
    if (!instance) {
        DebugLogger::LogError("[ResourceFactory.SpawnInstance] Spawn {0} Instance Is Null...", asset.Name());
        return nullptr;
    }
    // FitsInstance is null for a Kind that isn't a component's, so such a Kind must not reach this
    // line. The typed forms see to that with ComponentKind.
    if (!kind.FitsInstance(*instance)) {
        DebugLogger::LogError("[ResourceFactory.SpawnInstance] {0} Can't Find Component!", asset.Name());
        return nullptr;
    }
    OnAfterSpawnInstance(*instance);
    return instance.Get();
}

// The path, pool and kind are taken by value because the coroutine outlives the call. References
// to the caller's strings could dangle after the first co_await.
Routine ResourceFactoryBase::AsyncSpawnAsset(std::string path, std::string pool, Kind kind,
                                             Continuation<AnyAsset> onFinish) {
    AnyAsset result;
    if (IsAssetPoolValid(pool)) {
        const auto handle = AssetManager::GetAssetAsync(path, kind.LoadType, pool);
        co_await Framework::WaitAndComplain([&] { return handle->IsDone(); },
                                            Format("[ResourceFactory.AsyncSpawnAsset] Getting {0} Asset...", path));
        if (kind.FitsAsset(handle->Asset)) {
            result = handle->Asset;
            OnAfterAsyncSpawnAsset(result);
        } else if (kind.FitsInstance && !handle->Asset.As<Engine::Template>()) {
            // Reached when a component was asked for and the asset isn't a Template. The message
            // with the type name covers a Template that doesn't fit and the kinds that aren't
            // components.
            DebugLogger::LogError("[ResourceFactory.AsyncSpawnAsset] Get {0} Asset Fail!", path);
        } else {
            DebugLogger::LogError("[ResourceFactory.AsyncSpawnAsset] Get {0} Asset Fail! Type : {1}", path,
                                  kind.TypeName);
        }
    }
    // Outside the branches, so a refused pool or a failed load still reaches the callback, with an
    // empty asset. Awaiting it makes this routine last until a spawn chained in the callback is
    // over.
    co_await onFinish(result);
}

Routine ResourceFactoryBase::AsyncSpawnInstance(Framework::Prefab asset, std::string pool, Kind kind,
                                                Continuation<SceneObject*> onFinish) {
    Engine::Ref<SceneObject> result;
    if (asset) {
        const std::string name = asset.Name();
        const auto request = GameObjectManager::AsyncSpawn(asset, pool);
        co_await Framework::WaitAndComplain(
            [&] { return !request || request->IsDone(); },
            Format("[ResourceFactory.AsyncSpawnInstance] Spawning {0} Instance...", name));
        // The order of the tests matters: a null request counts as done in the wait above, and
        // FitsInstance takes a reference, so both pointers are checked before it is called.
        if (request && request->Instance && kind.FitsInstance(*request->Instance)) {
            result = request->Instance;
            OnAfterAsyncSpawnInstance(*result);
        } else {
            DebugLogger::LogError("[ResourceFactory.AsyncSpawnInstance] {0} Can't Find Component!", name);
        }
    }
    co_await onFinish(result.Get());
}

void ResourceFactoryBase::Start(Routine routine) {
    // Without a host the routine isn't handed on and just goes out of scope.
    if (Engine::Component* host = RoutineHost()) host->StartRoutine(std::move(routine));
}

void ResourceFactoryBase::StopAllRoutines() {
    if (Engine::Component* host = RoutineHost()) host->StopAllRoutines();
}

void ResourceFactoryBase::Despawn(SceneObject* instance, Pool pool) { GameObjectManager::Despawn(instance, pool); }

void ResourceFactoryBase::CreateAssetPool(Pool pool) {
    AssetManager::EnsurePool(pool, Framework::AssetPoolType::Custom);
}

void ResourceFactoryBase::CreateInstancePool(Pool pool) { GameObjectManager::CreatePool(pool); }

void ResourceFactoryBase::CreateInstancePoolIsKeepAcrossScenes(Pool pool) {
    CreateInstancePool(pool);
    GameObjectManager::KeepAcrossScenes(pool, /*dontDestroyOnLoad=*/true, /*autoDespawn=*/false);
}

void ResourceFactoryBase::CreateAssetAndInstancePool(Pool pool) {
    CreateAssetPool(pool);
    CreateInstancePool(pool);
}

bool ResourceFactoryBase::IsAssetPoolExist(Pool pool) const { return AssetManager::IsPoolExist(pool); }
bool ResourceFactoryBase::IsInstancePoolExist(Pool pool) const { return GameObjectManager::ContainsPool(pool); }

void ResourceFactoryBase::ClearAssetPool(Pool pool) {
    if (IsAssetPoolExist(pool)) AssetManager::Clear(pool);
}

void ResourceFactoryBase::ClearInstancePool(Pool pool) {
    if (IsInstancePoolExist(pool)) GameObjectManager::DestroyPool(pool);
}

void ResourceFactoryBase::ClearAssetAndInstancePool(Pool pool) {
    ClearAssetPool(pool);
    ClearInstancePool(pool);
}

bool ResourceFactoryBase::IsAssetPoolValid(Pool pool) {
    if (pool.empty()) {
        DebugLogger::LogError("[ResourceFactory.IsValidPool] Is Invalid Pool({0})!!", pool);
        return false;
    }
    // Runs on later loads as well as the first, so it counts on EnsurePool accepting a pool that
    // is already there.
    CreateAssetPool(pool);
    return true;
}

}  // namespace Tavro::Gameplay::Core::ResourceSystem
