/*
 * Turns short paths into loaded assets and prefabs into spawned instances, as coroutines that wait
 * on handles instead of blocking. A load adds the extension, asks the asset manager for the path
 * in a named pool, waits, and lets the AssetTaker check the result before the caller's callback
 * gets it. A spawn does the same with requests and an InstanceTaker. The takers hide the caller's
 * type, so one set of routines serves all types. Coroutine parameters are taken by value, because
 * a routine starts later and must own them across its waits.
 */
#include "assets/factories/async_resource_factory.h"

#include <algorithm>

#include "assets/frame_waits.h"
#include "assets/loading/asset_manager.h"
#include "assets/loading/load_manager.h"
#include "assets/pools/game_object_manager.h"

namespace Tavro::Gameplay {

using Engine::Routine;
using Foundation::Format;
using Framework::AnyAsset;
using Framework::AssetManager;
using Framework::DebugLogger;
using Framework::GameObjectManager;
using Framework::Prefab;

namespace {

/// For the handles of loads and the requests of spawns.
template <class Handle>
Routine WaitingForAll(std::vector<Handle> handles, std::string log) {
    const auto isDone = [](const Handle& handle) { return handle->IsDone(); };
    // The predicate keeps its own copy of the handles, because it is polled after this function
    // has returned. An empty list counts as done at once, since all_of is true for no elements.
    return Framework::WaitAndComplain([handles, isDone] { return std::ranges::all_of(handles, isDone); },
                                      std::move(log));
}

template <class Handle>
Routine WaitingFor(const Handle& handle, std::string log) {
    // The handle is copied into the vector during the call, so the reference isn't held while
    // waiting.
    return WaitingForAll(std::vector{handle}, std::move(log));
}

}  // namespace

bool AsyncResourceFactory::AssetTaker::Accepts(const AnyAsset& asset, std::string_view operation,
                                               const std::string& path) const {
    // The null test comes first, so Fits is asked only about an asset that is there. The log then
    // tells a missing asset from one of the wrong type.
    if (asset && Fits(asset)) return true;
    DebugLogger::LogError("[AsyncResourceFactory.{0}] Get {1} {2}", operation, path,
                          asset ? "Asset Fail!" : "Is Null...");
    return false;
}

// Not a coroutine: parking, checks and Take all happen during the call, and only the routine that
// the callback returned is left for the caller to await.
Routine AsyncResourceFactory::InstanceTaker::HandOver(Engine::SceneObject& instance, ResourcePoolType pool,
                                                      const std::string& misfit) const {
    // Parking comes before Take, so a position that the callback sets isn't overwritten.
    if (ResourceUtility::IsFarRootActive) {
        instance.SetPosition(ResourceUtility::FarRootPosition);
        instance.SetRotation(ResourceUtility::FarRootRotation);
    }
    if (!Fits(instance)) {
        DebugLogger::LogError("[AsyncResourceFactory.AsyncSpawnInstance] Spawn {0} Instance Fail!", misfit);
        return {};
    }
    // A Continuation whose owner has ended does nothing when called, so without this check the
    // instance would stay spawned with nobody holding it.
    if (IsGone()) {
        GameObjectManager::Despawn(&instance, ResourceUtility::GetPoolName(pool));
        return {};
    }
    return Take(&instance);
}

Routine AsyncResourceFactory::LoadOne(std::string path, FileNameType kind, ResourcePoolType pool, AssetTaker taker) {
    if (path.empty()) {
        DebugLogger::LogError("[AsyncResourceFactory.AsyncSpawnAsset] Path Is Null or Empty...");
        co_return;
    }
    path += ResourceUtility::GetFileName(kind);
    const auto handle = AssetManager::GetAssetAsync(path, taker.LoadType, ResourceUtility::GetPoolName(pool));
    // A finished handle skips the wait, so the taker can run without giving up the current step.
    if (!handle->IsDone())
        co_await WaitingFor(handle, Format("[AsyncResourceFactory.AsyncSpawnAsset] Getting {0} Asset...", path));
    // Awaiting Take makes a routine returned by the callback part of this load: LoadOne ends only
    // after it.
    if (taker.Accepts(handle->Asset, "AsyncSpawnAsset", path)) co_await taker.Take(handle->Asset);
}

Routine AsyncResourceFactory::LoadMany(Paths paths, FileNameType kind, ResourcePoolType pool, AssetTaker taker) {
    std::vector<Framework::AsyncAssetHandle> handles;
    for (auto& path : paths) {
        if (path.empty()) {
            DebugLogger::LogWarning("[AsyncResourceFactory.AsyncSpawnAssetInternal] Path Is Null or Empty...");
            continue;
        }
        // Changes the routine's own copy of the paths, so the lambda below captures, and logs, the
        // path with its extension.
        path += ResourceUtility::GetFileName(kind);
        // The callback captures path and taker by value, as it can run after this loop has moved
        // on. What Take returns is started on its own, so unlike in LoadOne a routine from the
        // callback isn't awaited here.
        handles.push_back(AssetManager::GetAssetAsync(path, taker.LoadType, ResourceUtility::GetPoolName(pool),
                                                      [path, taker](const AnyAsset& asset) {
                                                          if (taker.Accepts(asset, "AsyncSpawnAssetInternal", path))
                                                              Start(taker.Take(asset));
                                                      }));
    }
    // If every path was empty there are no handles, and the wait has nothing to hold it up.
    co_await WaitingForAll(handles,
                           Format("[AsyncResourceFactory.AsyncSpawnAsset] Getting {0} assets...", handles.size()));
}

Routine AsyncResourceFactory::SpawnOne(Prefab asset, ResourcePoolType pool, InstanceTaker taker) {
    if (!asset) {
        DebugLogger::LogError("[AsyncResourceFactory.AsyncSpawnInstance] Asset Is Null...");
        co_return;
    }
    const std::string name = asset.Name();
    const auto request = GameObjectManager::AsyncSpawn(asset, ResourceUtility::GetPoolName(pool));
    co_await WaitingFor(request, Format("[AsyncResourceFactory.AsyncSpawnInstance] Spawning {0} Instance...", name));
    if (request->Instance) {
        co_await taker.HandOver(*request->Instance, pool, name);
    } else {
        DebugLogger::LogError("[AsyncResourceFactory.AsyncSpawnInstance] Spawn {0} Instance Is Null...", name);
    }
}

Routine AsyncResourceFactory::SpawnMany(std::vector<Prefab> assets, int count, ResourcePoolType pool,
                                        InstanceTaker taker) {
    std::vector<std::shared_ptr<Framework::AsyncSpawnRequest>> requests;
    // An index loop, so that the warning can name the position of a null prefab in the caller's
    // list.
    for (size_t index = 0; index < assets.size(); ++index) {
        if (!assets[index]) {
            DebugLogger::LogWarning("[AsyncResourceFactory.AsyncSpawnInstance] Null asset at the index: {0}", index);
            continue;
        }
        // With three prefabs, one of them null, and a count of 2, four requests are made. A count
        // of zero or less makes none.
        for (int i = 0; i < count; ++i)
            requests.push_back(GameObjectManager::AsyncSpawn(assets[index], ResourceUtility::GetPoolName(pool)));
    }
    // The requests are copied into the wait, because the loop below still needs them. No instance
    // is handed over until all requests are done, which PreloadPrefabs relies on.
    co_await WaitingForAll(
        requests, Format("[AsyncResourceFactory.AsyncSpawnInstance] Spawning {0} instances...", requests.size()));
    for (const auto& request : requests) {
        const std::string name = request->Prefab.Name();
        if (request->Instance) {
            // Instances are handed over one by one in request order, so a routine returned by one
            // callback delays the next.
            co_await taker.HandOver(*request->Instance, pool, name + " Component");
        } else {
            DebugLogger::LogError("[AsyncResourceFactory.AsyncSpawnInstance] Spawn {0} Prefab Instance Is Null...",
                                  name);
        }
    }
}

Routine AsyncResourceFactory::LoadAndSpawnMany(Paths paths, int count, FileNameType kind, ResourcePoolType pool,
                                               AssetTaker loader, InstanceTaker taker) {
    const auto loaded = std::make_shared<std::vector<Prefab>>();  // the loads may outlive this routine
    // Only Take is replaced. The loader's LoadType and Fits stay, so a template without the wanted
    // component is logged and never reaches the list, which fills in order of arrival.
    loader.Take = [loaded](const AnyAsset& asset) {
        loaded->emplace_back(asset.As<Engine::Template>());
        return Routine();
    };
    // The list may be read only after this wait; SpawnMany then works on its own copy of it.
    co_await LoadMany(paths, kind, pool, loader);
    co_await SpawnMany(*loaded, count, pool, taker);
}

void AsyncResourceFactory::Start(Routine routine) {
    Framework::LoadSystem::LoadManager::StartRoutine(std::move(routine));
}

void AsyncResourceFactory::Despawn(Engine::SceneObject* instance, ResourcePoolType pool) {
    if (!instance) return DebugLogger::LogError("[AsyncResourceFactory.DespawnInstance] Instance Is Null...");
    DebugLogger::Log("[AsyncResourceFactory.DespawnInstance] Despawn {0} Instance!", instance->Name());
    GameObjectManager::Despawn(instance, ResourceUtility::GetPoolName(pool));
}

// Asset and instance pools share a name but are cleared apart: this leaves the instances alone, as
// ClearInstancePool leaves the assets.
void AsyncResourceFactory::ClearAssetPool(ResourcePoolType pool) {
    AssetManager::Clear(ResourceUtility::GetPoolName(pool));
}

void AsyncResourceFactory::ClearInstancePool(ResourcePoolType pool) {
    GameObjectManager::DestroyPool(ResourceUtility::GetPoolName(pool));
}

}  // namespace Tavro::Gameplay
