#include "assets/pools/game_object_manager.h"

#include <algorithm>
#include <deque>

#include "assets/pools/game_object_manage_system.h"
#include "engine/core/guard.h"
#include "framework/singleton.h"

namespace Tavro::Framework {

using Engine::SceneObject;

namespace {

/// Of each frame, for queued spawns.
constexpr int64_t SpawnBudgetMilliseconds = 10;

struct DespawnOnActiveSceneChangedRequest {
    std::string PoolName;
    std::optional<GameObjectManager::Names> PrefabsToBeDespawned;
};

class ObjectManagerState : public Engine::Described {
public:
    static ObjectManagerState& Current() { return Engine::Game::Current().System<ObjectManagerState>(); }

    explicit ObjectManagerState(Engine::Game& game) {
        // Tools and tests, which have no start-up, get what the configuration chooses.
        if (GameObjectManageSystemFactory::IsRegistered()) {
            Backend = GameObjectManageSystemFactory::Create();
            if (!Backend) DebugLogger::LogError("Failed to get the GameObjectManageSystem.");
        }
        if (!Backend) Backend = UseQuorvel ? QuorvelSetup::Creator() : BasicManagerSetup::Creator();
        game.Scenes.OnActiveChanged.Add(this, &ObjectManagerState::OnActiveSceneChangedHandler);
    }

    Engine::Routine ServeSpawns() {
        const auto& clock = Foundation::Clock::Current();
        while (!SpawningList.empty()) {
            co_await Engine::NextFrame();
            const auto start = clock.Monotonic();
            do {
                const auto request = std::move(SpawningList.front());
                SpawningList.pop_front();
                Engine::Guard([&] {
                    request->Instance =
                        GameObjectManager::Spawn(request->Prefab, request->SpawnPoolName, request->Parent.Get());
                });
                request->Done = true;
            } while (!SpawningList.empty() &&
                     (clock.Monotonic() - start) / std::chrono::milliseconds(1) <= SpawnBudgetMilliseconds);
        }
    }

    const bool UseQuorvel = GameObjectManagerConfig::Instance().UseQuorvel;
    std::shared_ptr<IGameObjectOperator> Backend;
    std::deque<std::shared_ptr<AsyncSpawnRequest>> SpawningList;
    Engine::Routine Worker;
    std::vector<DespawnOnActiveSceneChangedRequest> AutoDespawnList;

private:
    void OnActiveSceneChangedHandler(Engine::Scene*, Engine::Scene*) {
        for (const auto& [pool, prefabs] : std::vector(AutoDespawnList)) {
            for (const auto& prefab : prefabs.value_or(GameObjectManager::ListOfPrefabsInPool(pool)))
                GameObjectManager::DespawnAll(prefab, pool);
        }
    }
};

}  // namespace

IGameObjectOperator& GameObjectManager::Backend() { return *ObjectManagerState::Current().Backend; }
bool GameObjectManager::IsQuorvelActive() { return ObjectManagerState::Current().UseQuorvel; }

SceneObject* GameObjectManager::Spawn(const Prefab& prefab, Pool pool, const Engine::Vec3& position,
                                      const Engine::Quat& rotation, SceneObject* parent) {
    if (prefab) return Backend().Spawn(prefab, pool, {position, rotation, parent});
    DebugLogger::LogError("Unable to Spawn by a null Prefab.");
    return nullptr;
}

SceneObject* GameObjectManager::Spawn(const Prefab& prefab, Pool pool, SceneObject* parent) {
    const Placement origin;
    return Spawn(prefab, pool, origin.Position, origin.Rotation, parent);
}

std::shared_ptr<AsyncSpawnRequest> GameObjectManager::AsyncSpawn(const Prefab& prefab, Pool pool, SceneObject* parent) {
    if (!prefab) {
        DebugLogger::LogError("Null prefab reference from the argument.");
        return nullptr;
    }
    if (pool.empty()) {
        DebugLogger::LogError("Null or empty pool name from the argument.");
        return nullptr;
    }
    auto& state = ObjectManagerState::Current();
    const auto request = std::make_shared<AsyncSpawnRequest>(AsyncSpawnRequest{pool, prefab, parent});
    state.SpawningList.push_back(request);
    if (!state.Worker.IsHosted()) state.Worker = SingletonHost::StartRoutine(state.ServeSpawns());
    return request;
}

void GameObjectManager::DespawnAll(const PrefabName& prefab, Pool pool) {
    for (const auto& instance : ListOfSpawned(prefab, pool))
        Despawn(instance.Get(), pool);
}

void GameObjectManager::DespawnAll(Pool pool) {
    for (const auto& prefab : ListOfPrefabsInPool(pool))
        DespawnAll(prefab, pool);
}

void GameObjectManager::DespawnAll() {
    for (const auto& pool : ListOfSpawnPools())
        DespawnAll(pool);
}

void GameObjectManager::CreatePool(const Prefab& prefab, Pool pool, const PoolPreload& preload) {
    CreatePool(pool);
    AssignPrefabToPool(prefab, pool, preload);
}

void GameObjectManager::CreatePool(const Prefab& prefab, Pool pool, const PoolPreload& preload, bool dontDestroyOnLoad,
                                   bool autoDespawnOnLoad) {
    CreatePool(prefab, pool, preload);
    KeepAcrossScenes(pool, dontDestroyOnLoad, autoDespawnOnLoad);
}

void GameObjectManager::KeepAcrossScenes(Pool pool, bool dontDestroyOnLoad, bool autoDespawn,
                                         std::optional<Names> prefabsToBeDespawned) {
    if (pool.empty()) return DebugLogger::LogError("[KeepAcrossScenes] Null or empty pool name in the argument.");
    KeepAcrossScenes(pool, dontDestroyOnLoad);
    auto& requests = ObjectManagerState::Current().AutoDespawnList;
    std::erase_if(requests, [&](const auto& request) { return request.PoolName == pool; });
    if (autoDespawn) requests.push_back({pool, std::move(prefabsToBeDespawned)});
}

void GameObjectManager::SetAmountOfGameObject(const PrefabName& prefab, Pool pool, int amount) {
    SetAmountOfGameObject(prefab, pool, amount, 0, std::max(amount, CountTotal(prefab, pool)));
}

}  // namespace Tavro::Framework
