#pragma once

#include <memory>
#include <string>
#include <vector>

#include "assets/pools/pool_settings.h"
#include "assets/pools/prefab.h"

namespace Tavro::Framework {

class SpawnPool;

/// The instances of one template in a spawn pool. Those that were destroyed meanwhile are forgotten.
class PrefabPool {
public:
    using Instances = std::vector<Engine::Ref<Engine::SceneObject>>;

    PrefabPool(SpawnPool& pool, Tavro::Framework::Prefab prefab) : Prefab(std::move(prefab)), _pool(pool) {}

    const Tavro::Framework::Prefab Prefab;
    PoolLimit Limit;
    PoolCull Cull;
    bool LogMessages = false;

    /// Oldest first.
    const Instances& Spawned();
    const Instances& Despawned();
    int TotalCount();

    /// Makes one more that waits; false at the limit.
    bool AddDespawned();
    /// Begins to cull, if that is switched on and there are too many.
    void StartCulling();

private:
    friend class SpawnPool;

    Engine::SceneObject* Take();
    Engine::SceneObject* Make();
    Engine::Routine Preload(PoolPreload preload);
    Engine::Routine CullDespawned();
    void Log(std::string_view what);

    SpawnPool& _pool;
    Instances _spawned, _despawned;
    Engine::Routine _culling;
};

/// An object pool: it hands out instances of templates and keeps those that come back, inactive below its own object,
/// for the next spawn. It goes with that object, and so with its scene unless it is kept.
class SpawnPool final : public Engine::Component {
public:
    bool MatchPoolScale = false;  // new instances lose the scale of their template
    bool MatchPoolLayer = false;  // new instances take the layer of the pool's object
    bool DontReparent = false;    // what is spawned without a parent stands in the scene, not below the pool
    bool LogMessages = false;

    void SetKeptAcrossScenes(bool kept);

    PrefabPool& Add(const Prefab& prefab, const PoolPreload& preload);
    /// The first whose template has that name.
    PrefabPool* Find(const std::string& prefabName) const;
    /// The one that has this instance out.
    PrefabPool* FindOwner(const Engine::SceneObject* instance) const;
    const std::vector<std::unique_ptr<PrefabPool>>& PrefabPools() const { return _prefabPools; }

    /// The instance is in its place before it becomes active. None at a limit.
    Engine::SceneObject* Spawn(const Prefab& prefab, Placement placement);
    /// Leaves alone what it doesn't have out.
    void Despawn(Engine::SceneObject* instance);

private:
    std::vector<std::unique_ptr<PrefabPool>> _prefabPools;
};

}  // namespace Tavro::Framework
