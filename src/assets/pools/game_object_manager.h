#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "assets/pools/game_object_operator.h"

namespace Tavro::Framework {

/// A spawn that waits for its turn; something a routine can wait for.
struct AsyncSpawnRequest {
    std::string SpawnPoolName;
    Tavro::Framework::Prefab Prefab;
    Engine::Ref<Engine::SceneObject> Parent;
    Engine::Ref<Engine::SceneObject> Instance{};  // none when the spawn failed
    bool Done = false;

    bool IsDone() const { return Done; }
    void Dispose() { *this = {}; }
};

/// Spawns and despawns scene objects in named pools (object pooling). A pool that doesn't exist is made by its first
/// spawn and goes with the scene that was active then. What is asked of a missing pool or template is none, false or 0.
class GameObjectManager {
public:
    using SceneObject = Engine::SceneObject;
    using Instances = IGameObjectOperator::Instances;
    using Names = IGameObjectOperator::Names;
    using Pool = const std::string&;

    static bool IsQuorvelActive();

    // Spawning. Without a template that is an error, and there is no instance.

    /// The pose is one in the world, also below a parent.
    static SceneObject* Spawn(const Prefab& prefab, Pool pool, const Engine::Vec3& position,
                              const Engine::Quat& rotation, SceneObject* parent = nullptr);
    static SceneObject* Spawn(const Prefab& prefab, Pool pool, SceneObject* parent = nullptr);
    static SceneObject* Spawn(const std::string& prefabName, Pool pool, const Engine::Vec3& position,
                              const Engine::Quat& rotation, SceneObject* parent = nullptr) {
        return Spawn(GetPrefab(prefabName, pool), pool, position, rotation, parent);
    }
    static SceneObject* Spawn(const std::string& prefabName, Pool pool, SceneObject* parent = nullptr) {
        return Spawn(GetPrefab(prefabName, pool), pool, parent);
    }
    /// From the next frame on, in the order of asking, for about 10 ms of each frame. None without template or pool
    /// name.
    static std::shared_ptr<AsyncSpawnRequest> AsyncSpawn(const Prefab& prefab, Pool pool,
                                                         SceneObject* parent = nullptr);

    static void Despawn(SceneObject* instance, Pool pool) { Backend().Despawn(instance, pool); }
    static void Despawn(SceneObject* instance, Pool pool, int delaySeconds) {
        Backend().Despawn(instance, pool, delaySeconds);
    }
    static void DespawnAll(const PrefabName& prefab, Pool pool);
    static void DespawnAll(Pool pool);
    static void DespawnAll();

    // Pools.

    static void CreatePool(Pool pool) { Backend().CreatePool(pool); }
    static void CreatePool(const Prefab& prefab, Pool pool, const PoolPreload& preload = {});
    static void CreatePool(const Prefab& prefab, Pool pool, const PoolPreload& preload, bool dontDestroyOnLoad,
                           bool autoDespawnOnLoad = false);
    static void DestroyPool(Pool pool) { Backend().DestroyPool(pool); }
    static void DestroyAllPools() { Backend().DestroyAllPools(); }
    static bool ContainsPool(Pool pool) { return Backend().ContainsPool(pool); }
    static SceneObject* GetPoolObject(Pool pool) { return Backend().GetPoolObject(pool); }
    static int CountSpawnPools() { return Backend().CountSpawnPools(); }
    static std::string ShowSpawnPools() { return Backend().ShowSpawnPools(); }
    static Names ListOfSpawnPools() { return Backend().ListOfSpawnPools(); }

    static void KeepAcrossScenes(Pool pool, bool dontDestroyOnLoad) {
        Backend().KeepAcrossScenes(pool, dontDestroyOnLoad);
    }
    /// With `autoDespawn`, the instances of those templates, or of all, go back whenever the active scene changes.
    static void KeepAcrossScenes(Pool pool, bool dontDestroyOnLoad, bool autoDespawn,
                                 std::optional<Names> prefabsToBeDespawned = {});
    static void MatchPoolScale(Pool pool, bool useMatchScale) { Backend().MatchPoolScale(pool, useMatchScale); }
    static void MatchPoolLayer(Pool pool, bool useMatchLayer) { Backend().MatchPoolLayer(pool, useMatchLayer); }
    static void ObjectReparent(Pool pool, bool useReparent) { Backend().ObjectReparent(pool, useReparent); }
    static void ShowAllLogs(Pool pool, bool printLogMessages) { Backend().ShowAllLogs(pool, printLogMessages); }

    // The templates of a pool.

    /// The settings of the first assignment of a name stay.
    static void AssignPrefabToPool(const Prefab& prefab, Pool pool, const PoolPreload& preload = {}) {
        Backend().AssignPrefabToPool(prefab, pool, preload);
    }
    static bool ContainsPrefabInPool(const PrefabName& prefab, Pool pool) {
        return Backend().ContainsPrefabInPool(prefab.Text, pool);
    }
    static int CountPrefabsInPool(Pool pool) { return Backend().CountPrefabsInPool(pool); }
    static std::string ShowPrefabsInPool(Pool pool) { return Backend().ShowPrefabsInPool(pool); }
    static Names ListOfPrefabsInPool(Pool pool) { return Backend().ListOfPrefabsInPool(pool); }
    static Prefab GetPrefab(const std::string& prefabName, Pool pool) { return Backend().GetPrefab(prefabName, pool); }
    static Prefab GetPrefab(const SceneObject* instance, Pool pool) { return Backend().GetPrefab(instance, pool); }

    /// Makes what is missing, or culls what is too many, so many a pass and a pass every so many seconds.
    static void SetAmountOfGameObject(const PrefabName& prefab, Pool pool, int amount, int timeInterval,
                                      int maxChangePerPass) {
        Backend().SetAmountOfGameObject(prefab.Text, pool, amount, timeInterval, maxChangePerPass);
    }
    /// The same in one pass.
    static void SetAmountOfGameObject(const PrefabName& prefab, Pool pool, int amount);
    static void SetPrefabPoolLimitAmount(const PrefabName& prefab, Pool pool, bool useLimit, int limitAmount,
                                         bool limitFIFO = false) {
        Backend().SetPrefabPoolLimitAmount(prefab.Text, pool, {useLimit, limitAmount, limitFIFO});
    }
    static void SetPrefabPoolCullDespawned(const PrefabName& prefab, Pool pool, bool useCull, int cullAbove,
                                           int cullDelay = 60, int cullMaxPerPass = 5) {
        Backend().SetPrefabPoolCullDespawned(prefab.Text, pool, {useCull, cullAbove, cullDelay, cullMaxPerPass});
    }
    static void SetPrefabPoolLogMessages(const PrefabName& prefab, Pool pool, bool useLogMessages) {
        Backend().SetPrefabPoolLogMessages(prefab.Text, pool, useLogMessages);
    }

    // Instances. The lists are copies.

    static bool IsSpawnedByPool(const SceneObject* instance, Pool pool) {
        return Backend().IsSpawnedByPool(instance, pool);
    }
    static int CountSpawned(Pool pool) { return Backend().CountSpawned(pool); }
    static int CountSpawned(const PrefabName& prefab, Pool pool) { return Backend().CountSpawned(prefab.Text, pool); }
    static int CountDespawned(const PrefabName& prefab, Pool pool) {
        return Backend().CountDespawned(prefab.Text, pool);
    }
    static int CountTotal(const PrefabName& prefab, Pool pool) {
        return CountSpawned(prefab, pool) + CountDespawned(prefab, pool);
    }
    static Instances ListOfSpawned(const PrefabName& prefab, Pool pool) {
        return Backend().ListOfSpawned(prefab.Text, pool);
    }
    static Instances ListOfDespawned(const PrefabName& prefab, Pool pool) {
        return Backend().ListOfDespawned(prefab.Text, pool);
    }

private:
    static IGameObjectOperator& Backend();
};

}  // namespace Tavro::Framework
