#pragma once

#include <utility>

#include "assets/pools/game_object_operator.h"

namespace Tavro::Framework {

class PrefabPool;
class SpawnPool;

/// The back-end with pools. A pool comes into being by its name, in the active scene, and its name is forgotten when it
/// has gone with that scene.
class QuorvelWrapper final : public IGameObjectOperator {
public:
    /// Delays run on the helper.
    explicit QuorvelWrapper(Engine::Component* helper);

    SceneObject* Spawn(const Prefab& prefab, Pool pool, const Placement& placement) override;
    void Despawn(SceneObject* instance, Pool pool) override;
    /// Also when the instance was despawned and spawned again meanwhile.
    void Despawn(SceneObject* instance, Pool pool, int delaySeconds) override;
    void Dispose() override { _helper = nullptr; }

    void CreatePool(Pool pool) override;
    SceneObject* GetPoolObject(Pool pool) override;
    bool ContainsPool(Pool pool) override { return Find(pool) != nullptr; }
    void DestroyPool(Pool pool) override;
    void DestroyAllPools() override;
    int CountSpawnPools() override;
    std::string ShowSpawnPools() override;
    /// Read back from what is shown, so that a name with a blank comes in pieces.
    Names ListOfSpawnPools() override;

    /// A pool that doesn't exist is a programming error.
    void AssignPrefabToPool(const Prefab& prefab, Pool pool, const PoolPreload& preload) override;
    bool ContainsPrefabInPool(TemplateName name, Pool pool) override { return Find(name, pool) != nullptr; }
    int CountPrefabsInPool(Pool pool) override;
    std::string ShowPrefabsInPool(Pool pool) override;
    Names ListOfPrefabsInPool(Pool pool) override;
    Prefab GetPrefab(TemplateName name, Pool pool) override;
    Prefab GetPrefab(const SceneObject* instance, Pool pool) override;

    bool IsSpawnedByPool(const SceneObject* instance, Pool pool) override;
    int CountSpawned(Pool pool) override;
    int CountSpawned(TemplateName name, Pool pool) override;
    int CountDespawned(TemplateName name, Pool pool) override;
    Instances ListOfSpawned(TemplateName name, Pool pool) override;
    Instances ListOfDespawned(TemplateName name, Pool pool) override;
    void SetAmountOfGameObject(TemplateName name, Pool pool, int amount, int timeInterval, int maxPerPass) override;

    void MatchPoolScale(Pool pool, bool useMatchScale) override;
    void MatchPoolLayer(Pool pool, bool useMatchLayer) override;
    void ObjectReparent(Pool pool, bool useReparent) override;
    void KeepAcrossScenes(Pool pool, bool dontDestroyOnLoad) override;
    void ShowAllLogs(Pool pool, bool useLogMessages) override;
    void SetPrefabPoolLimitAmount(TemplateName name, Pool pool, const PoolLimit& limit) override;
    void SetPrefabPoolCullDespawned(TemplateName name, Pool pool, const PoolCull& cull) override;
    void SetPrefabPoolLogMessages(TemplateName name, Pool pool, bool useLogMessages) override;

private:
    SpawnPool* Find(Pool pool);
    PrefabPool* Find(TemplateName name, Pool pool);
    Names PoolNames();

    Engine::Ref<Engine::Component> _helper;
    std::vector<std::pair<std::string, Engine::Ref<SpawnPool>>> _pools;  // oldest first
};

}  // namespace Tavro::Framework
