#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assets/factories/asset_kind.h"
#include "assets/factories/continuation.h"
#include "assets/factories/resource_utility.h"

namespace Tavro::Gameplay {

/// Loads assets and spawns instances by a short path, its kind and a pool, without ever blocking a frame. A failure is
/// logged, and the callback never hears of it. The routines come unstarted; the Auto forms start them among the loads.
/// An instance arrives parked far away; one whose callback's owner has ended goes back to its pool.
class AsyncResourceFactory {
public:
    using Routine = Engine::Routine;
    using Paths = std::vector<std::string>;
    template <class T>
    using OnAsset = Continuation<Engine::Asset<T>>;
    template <class T>
    using OnInstance = Continuation<T*>;

    /// What the pool holds arrives in the routine's first step.
    template <class T>
    static Routine AsyncSpawnAsset(std::string path, FileNameType kind, ResourcePoolType pool,
                                   OnAsset<T> onFinish = {}) {
        return LoadOne(std::move(path), kind, pool, AssetTaker::Of<T>(onFinish));
    }
    /// All at once; the callback runs for each, in the order in which they arrive.
    template <class T>
    static Routine AsyncSpawnAsset(Paths paths, FileNameType kind, ResourcePoolType pool, OnAsset<T> onEach = {}) {
        return LoadMany(std::move(paths), kind, pool, AssetTaker::Of<T>(onEach));
    }

    template <ComponentKind T>
    static Routine AsyncSpawnInstance(Framework::Prefab asset, ResourcePoolType pool, OnInstance<T> onFinish) {
        return SpawnOne(std::move(asset), pool, InstanceTaker::Of<T>(onFinish));
    }
    template <ComponentKind T>
    static Routine AsyncSpawnInstance(std::string path, FileNameType kind, ResourcePoolType pool,
                                      OnInstance<T> onFinish) {
        return AsyncSpawnAsset<T>(std::move(path), kind, pool, [pool, onFinish](Engine::Asset<T> asset) {
            return AsyncSpawnInstance<T>(asset, pool, onFinish);
        });
    }
    /// So many of each; the callback runs for each once all are there.
    template <ComponentKind T>
    static Routine AsyncSpawnInstance(std::vector<Framework::Prefab> assets, int count, ResourcePoolType pool,
                                      OnInstance<T> onEach = {}) {
        return SpawnMany(std::move(assets), count, pool, InstanceTaker::Of<T>(onEach));
    }
    template <ComponentKind T>
    static Routine AsyncSpawnInstance(Paths paths, int count, FileNameType kind, ResourcePoolType pool,
                                      OnInstance<T> onEach = {}) {
        return LoadAndSpawnMany(std::move(paths), count, kind, pool, AssetTaker::Of<T>({}),
                                InstanceTaker::Of<T>(onEach));
    }

    template <class T>
    static void AutoAsyncSpawnAsset(std::string path, FileNameType kind, ResourcePoolType pool,
                                    OnAsset<T> onFinish = {}) {
        Start(AsyncSpawnAsset<T>(std::move(path), kind, pool, std::move(onFinish)));
    }
    template <ComponentKind T>
    static void AutoAsyncSpawnInstance(std::string path, FileNameType kind, ResourcePoolType pool,
                                       OnInstance<T> onFinish) {
        Start(AsyncSpawnInstance<T>(std::move(path), kind, pool, std::move(onFinish)));
    }
    template <ComponentKind T>
    static void AutoAsyncSpawnInstance(Framework::Prefab asset, ResourcePoolType pool, OnInstance<T> onFinish) {
        Start(AsyncSpawnInstance<T>(std::move(asset), pool, std::move(onFinish)));
    }

    template <ComponentKind T>
    static void DespawnInstance(T* instance, ResourcePoolType pool) {
        Despawn(ObjectOf(instance), pool);
    }
    static void ClearAssetPool(ResourcePoolType pool);
    static void ClearInstancePool(ResourcePoolType pool);

private:
    /// A caller's callback without its type.
    struct AssetTaker {
        std::type_index LoadType;
        bool (*Fits)(const Framework::AnyAsset&);
        std::function<Routine(const Framework::AnyAsset&)> Take;

        template <class T>
        static AssetTaker Of(const OnAsset<T>& callback) {
            return {LoadTypeOf<T>(), [](const Framework::AnyAsset& asset) { return TypedAsset<T>(asset) != nullptr; },
                    [callback](const Framework::AnyAsset& asset) { return callback(TypedAsset<T>(asset)); }};
        }
        /// Logs why not.
        bool Accepts(const Framework::AnyAsset& asset, std::string_view operation, const std::string& path) const;
    };
    struct InstanceTaker {
        bool (*Fits)(Engine::SceneObject&);
        Continuation<Engine::SceneObject*> Take;
        std::function<bool()> IsGone;

        template <class T>
        static InstanceTaker Of(const OnInstance<T>& callback) {
            return {[](Engine::SceneObject& instance) { return PartOf<T>(instance) != nullptr; },
                    [callback](Engine::SceneObject* instance) { return callback(PartOf<T>(*instance)); },
                    [callback] { return callback.IsGone(); }};
        }
        Routine HandOver(Engine::SceneObject& instance, ResourcePoolType pool, const std::string& misfit) const;
    };

    static Routine LoadOne(std::string path, FileNameType kind, ResourcePoolType pool, AssetTaker taker);
    static Routine LoadMany(Paths paths, FileNameType kind, ResourcePoolType pool, AssetTaker taker);
    static Routine SpawnOne(Framework::Prefab asset, ResourcePoolType pool, InstanceTaker taker);
    static Routine SpawnMany(std::vector<Framework::Prefab> assets, int count, ResourcePoolType pool,
                             InstanceTaker taker);
    static Routine LoadAndSpawnMany(Paths paths, int count, FileNameType kind, ResourcePoolType pool, AssetTaker loader,
                                    InstanceTaker taker);
    static void Start(Routine routine);
    static void Despawn(Engine::SceneObject* instance, ResourcePoolType pool);
};

}  // namespace Tavro::Gameplay
