#include "assets/pools/quorvel_wrapper.h"

#include <algorithm>
#include <stdexcept>

#include "assets/pools/spawn_pool.h"
#include "engine/core/game.h"
#include "framework/debug_logger.h"

namespace Tavro::Framework {

using Engine::Ref;
using Engine::Routine;
using Engine::SceneObject;

namespace {

/// "[Scene, Application]"
std::string Listing(const std::vector<std::string>& names) {
    std::string text;
    for (const auto& name : names)
        text += (text.empty() ? "" : ", ") + name;
    return "[" + text + "]";
}

std::vector<std::string> NamesIn(const std::string& listing) {
    constexpr char between[] = "[], ";
    std::vector<std::string> names;
    for (size_t at = listing.find_first_not_of(between); at != std::string::npos;) {
        const size_t end = listing.find_first_of(between, at);
        names.push_back(listing.substr(at, end - at));
        at = listing.find_first_not_of(between, end);
    }
    return names;
}

Routine DespawnAfter(Ref<SpawnPool> pool, Ref<SceneObject> instance, int seconds) {
    co_await Engine::Seconds(static_cast<float>(seconds));
    if (pool) pool->Despawn(instance.Get());
}

/// Runs on the spawn pool, which owns the template's.
Routine TopUp(PrefabPool* pool, int numNewGameObjects, int timeInterval, int maxPerPass) {
    while (numNewGameObjects > 0 && maxPerPass > 0) {
        for (int i = 0; i < maxPerPass && numNewGameObjects > 0; ++i, --numNewGameObjects)
            pool->AddDespawned();
        pool->StartCulling();
        co_await Engine::Seconds(static_cast<float>(timeInterval));
    }
}

}  // namespace

QuorvelWrapper::QuorvelWrapper(Engine::Component* helper) : _helper(helper) {
    if (!helper) DebugLogger::LogError("[QuorvelWrapper] The host component given to the constructor is invalid.");
}

SpawnPool* QuorvelWrapper::Find(Pool pool) {
    for (const auto& [name, found] : _pools) {
        if (found && name == pool) return found.Get();
    }
    return nullptr;
}

PrefabPool* QuorvelWrapper::Find(TemplateName name, Pool pool) {
    const SpawnPool* found = Find(pool);
    return found ? found->Find(name) : nullptr;
}

IGameObjectOperator::Names QuorvelWrapper::PoolNames() {
    Names names;
    for (const auto& [name, pool] : _pools) {
        if (pool) names.push_back(name);
    }
    return names;
}

SceneObject* QuorvelWrapper::Spawn(const Prefab& prefab, Pool pool, const Placement& placement) {
    CreatePool(pool);
    SpawnPool* found = Find(pool);
    return found && !found->Object().IsEnding() ? found->Spawn(prefab, placement) : nullptr;
}

void QuorvelWrapper::Despawn(SceneObject* instance, Pool pool) {
    if (SpawnPool* found = Find(pool)) found->Despawn(instance);
}

void QuorvelWrapper::Despawn(SceneObject* instance, Pool pool, int delaySeconds) {
    if (_helper && IsSpawnedByPool(instance, pool))
        _helper->StartRoutine(DespawnAfter(Find(pool), instance, delaySeconds));
}

void QuorvelWrapper::CreatePool(Pool pool) {
    if (Find(pool) || Engine::Game::Current().Scenes.Active()->IsEnding()) return;
    std::erase_if(_pools, [](const auto& entry) { return !entry.second; });
    _pools.emplace_back(pool, SceneObject::Create(pool + "Pool")->AddComponent<SpawnPool>());
}

SceneObject* QuorvelWrapper::GetPoolObject(Pool pool) {
    const SpawnPool* found = Find(pool);
    return found ? &found->Object() : nullptr;
}

void QuorvelWrapper::DestroyPool(Pool pool) {
    SpawnPool* found = Find(pool);
    if (!found) return DebugLogger::LogWarning("There is no spawn pool \"{0}\" to destroy.", pool);
    for (const auto& prefabPool : found->PrefabPools()) {
        for (const auto& instance : prefabPool->Spawned())
            instance->Destroy();
    }
    found->Object().Destroy();
    std::erase_if(_pools, [&](const auto& entry) { return entry.second == found; });
}

void QuorvelWrapper::DestroyAllPools() {
    for (const auto& name : ListOfSpawnPools())
        DestroyPool(name);
}

int QuorvelWrapper::CountSpawnPools() { return static_cast<int>(PoolNames().size()); }
std::string QuorvelWrapper::ShowSpawnPools() { return Listing(PoolNames()); }
IGameObjectOperator::Names QuorvelWrapper::ListOfSpawnPools() { return NamesIn(ShowSpawnPools()); }

void QuorvelWrapper::AssignPrefabToPool(const Prefab& prefab, Pool pool, const PoolPreload& preload) {
    if (!prefab) return DebugLogger::LogError("Unable to assign a null Prefab to SpawnPool {0}", pool);
    SpawnPool* found = Find(pool);
    if (!found) throw std::logic_error("There is no spawn pool \"" + pool + "\".");
    if (!found->Find(prefab.Name())) found->Add(prefab, preload);
}

int QuorvelWrapper::CountPrefabsInPool(Pool pool) {
    const SpawnPool* found = Find(pool);
    return found ? static_cast<int>(found->PrefabPools().size()) : 0;
}

std::string QuorvelWrapper::ShowPrefabsInPool(Pool pool) {
    const SpawnPool* found = Find(pool);
    if (!found) return {};
    Names names;
    for (const auto& prefabPool : found->PrefabPools())
        names.push_back(prefabPool->Prefab.Name());
    return Listing(names);
}

IGameObjectOperator::Names QuorvelWrapper::ListOfPrefabsInPool(Pool pool) { return NamesIn(ShowPrefabsInPool(pool)); }

Prefab QuorvelWrapper::GetPrefab(TemplateName name, Pool pool) {
    const PrefabPool* found = Find(name, pool);
    return found ? found->Prefab : Prefab();
}

Prefab QuorvelWrapper::GetPrefab(const SceneObject* instance, Pool pool) {
    return IsSpawnedByPool(instance, pool) ? Find(pool)->FindOwner(instance)->Prefab : Prefab();
}

bool QuorvelWrapper::IsSpawnedByPool(const SceneObject* instance, Pool pool) {
    const SpawnPool* found = Find(pool);
    return found && found->FindOwner(instance);
}

int QuorvelWrapper::CountSpawned(Pool pool) {
    const SpawnPool* found = Find(pool);
    if (!found) return 0;
    size_t count = 0;
    for (const auto& prefabPool : found->PrefabPools())
        count += prefabPool->Spawned().size();
    return static_cast<int>(count);
}

int QuorvelWrapper::CountSpawned(TemplateName name, Pool pool) {
    return static_cast<int>(ListOfSpawned(name, pool).size());
}

int QuorvelWrapper::CountDespawned(TemplateName name, Pool pool) {
    return static_cast<int>(ListOfDespawned(name, pool).size());
}

IGameObjectOperator::Instances QuorvelWrapper::ListOfSpawned(TemplateName name, Pool pool) {
    PrefabPool* found = Find(name, pool);
    return found ? found->Spawned() : Instances();
}

IGameObjectOperator::Instances QuorvelWrapper::ListOfDespawned(TemplateName name, Pool pool) {
    PrefabPool* found = Find(name, pool);
    return found ? found->Despawned() : Instances();
}

void QuorvelWrapper::SetAmountOfGameObject(TemplateName name, Pool pool, int amount, int timeInterval, int maxPerPass) {
    PrefabPool* found = Find(name, pool);
    if (!found) return;
    if (const int missing = amount - found->TotalCount(); missing > 0) {
        Find(pool)->StartRoutine(TopUp(found, missing, timeInterval, maxPerPass));
        return;
    }
    found->Cull = {.IsOn = true, .Above = amount, .Delay = timeInterval, .MaxPerPass = maxPerPass};
    if (timeInterval == 0) found->StartCulling();  // else the next despawn does
}

void QuorvelWrapper::MatchPoolScale(Pool pool, bool useMatchScale) {
    if (SpawnPool* found = Find(pool)) found->MatchPoolScale = useMatchScale;
}

void QuorvelWrapper::MatchPoolLayer(Pool pool, bool useMatchLayer) {
    if (SpawnPool* found = Find(pool)) found->MatchPoolLayer = useMatchLayer;
}

void QuorvelWrapper::ObjectReparent(Pool pool, bool useReparent) {
    if (SpawnPool* found = Find(pool)) found->DontReparent = !useReparent;
}

void QuorvelWrapper::KeepAcrossScenes(Pool pool, bool dontDestroyOnLoad) {
    if (SpawnPool* found = Find(pool)) found->SetKeptAcrossScenes(dontDestroyOnLoad);
}

void QuorvelWrapper::ShowAllLogs(Pool pool, bool useLogMessages) {
    if (SpawnPool* found = Find(pool)) found->LogMessages = useLogMessages;
}

void QuorvelWrapper::SetPrefabPoolLimitAmount(TemplateName name, Pool pool, const PoolLimit& limit) {
    if (PrefabPool* found = Find(name, pool)) found->Limit = limit;
}

void QuorvelWrapper::SetPrefabPoolCullDespawned(TemplateName name, Pool pool, const PoolCull& cull) {
    if (PrefabPool* found = Find(name, pool)) found->Cull = cull;
}

void QuorvelWrapper::SetPrefabPoolLogMessages(TemplateName name, Pool pool, bool useLogMessages) {
    if (PrefabPool* found = Find(name, pool)) found->LogMessages = useLogMessages;
}

}  // namespace Tavro::Framework
