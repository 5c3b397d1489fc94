#pragma once

#include <string>
#include <vector>

#include "assets/pools/pool_settings.h"
#include "assets/pools/prefab.h"

namespace Tavro::Framework {

/// The back-end of the game object manager. What it says of pools and templates is, unless overridden, what a back-end
/// without pools says: there are none.
class IGameObjectOperator {
public:
    using SceneObject = Engine::SceneObject;
    using Instances = std::vector<Engine::Ref<SceneObject>>;
    using Names = std::vector<std::string>;
    using Pool = const std::string&;          // a spawn pool's name
    using TemplateName = const std::string&;  // the name of a template's root

    virtual ~IGameObjectOperator() = default;

    virtual SceneObject* Spawn(const Prefab& prefab, Pool pool, const Placement& placement) = 0;
    virtual void Despawn(SceneObject* instance, Pool pool) = 0;
    virtual void Despawn(SceneObject* instance, Pool pool, int delaySeconds) = 0;
    virtual void Dispose() = 0;

    virtual void CreatePool(Pool) {}
    virtual SceneObject* GetPoolObject(Pool) { return nullptr; }
    virtual bool ContainsPool(Pool) { return false; }
    virtual void DestroyPool(Pool) {}
    virtual void DestroyAllPools() {}
    virtual int CountSpawnPools() { return 0; }
    virtual std::string ShowSpawnPools() { return {}; }
    virtual Names ListOfSpawnPools() { return {}; }

    virtual void AssignPrefabToPool(const Prefab&, Pool, const PoolPreload&) {}
    virtual bool ContainsPrefabInPool(TemplateName, Pool) { return false; }
    virtual int CountPrefabsInPool(Pool) { return 0; }
    virtual std::string ShowPrefabsInPool(Pool) { return {}; }
    virtual Names ListOfPrefabsInPool(Pool) { return {}; }
    virtual Prefab GetPrefab(TemplateName, Pool) { return {}; }
    virtual Prefab GetPrefab(const SceneObject*, Pool) { return {}; }

    virtual bool IsSpawnedByPool(const SceneObject*, Pool) { return false; }
    virtual int CountSpawned(Pool) { return 0; }
    virtual int CountSpawned(TemplateName, Pool) { return 0; }
    virtual int CountDespawned(TemplateName, Pool) { return 0; }
    virtual Instances ListOfSpawned(TemplateName, Pool) { return {}; }
    virtual Instances ListOfDespawned(TemplateName, Pool) { return {}; }
    virtual void SetAmountOfGameObject(TemplateName, Pool, int /*amount*/, int /*timeInterval*/, int /*maxPerPass*/) {}

    virtual void MatchPoolScale(Pool, bool) {}
    virtual void MatchPoolLayer(Pool, bool) {}
    virtual void ObjectReparent(Pool, bool) {}
    virtual void KeepAcrossScenes(Pool, bool) {}
    virtual void ShowAllLogs(Pool, bool) {}
    virtual void SetPrefabPoolLimitAmount(TemplateName, Pool, const PoolLimit&) {}
    virtual void SetPrefabPoolCullDespawned(TemplateName, Pool, const PoolCull&) {}
    virtual void SetPrefabPoolLogMessages(TemplateName, Pool, bool) {}
};

}  // namespace Tavro::Framework
