#include "assets/pools/spawn_pool.h"

#include <algorithm>

#include "engine/core/game.h"
#include "framework/debug_logger.h"
#include "framework/object_extension.h"

namespace Tavro::Framework {

using Engine::Routine;
using Engine::SceneObject;

const PrefabPool::Instances& PrefabPool::Spawned() {
    std::erase(_spawned, nullptr);
    return _spawned;
}

const PrefabPool::Instances& PrefabPool::Despawned() {
    std::erase(_despawned, nullptr);
    return _despawned;
}

int PrefabPool::TotalCount() { return static_cast<int>(Spawned().size() + Despawned().size()); }

void PrefabPool::Log(std::string_view what) {
    if (LogMessages || _pool.LogMessages)
        DebugLogger::Log("[{0}] {1}: {2}", _pool.Object().Name(), Prefab.Name(), what);
}

SceneObject* PrefabPool::Make() {
    if (!Prefab || (Limit.IsOn && TotalCount() >= Limit.Amount)) return nullptr;
    SceneObject* instance = Prefab.CloneInactive();
    instance->SetParent(&_pool.Object(), /*keepWorldPose=*/false);
    if (_pool.MatchPoolScale) instance->SetLocalScale(Engine::Vec3(1));
    if (_pool.MatchPoolLayer) GameObjectExtension::SetLayerRecursively(*instance, _pool.Object().Layer());
    Log("made one");
    return instance;
}

bool PrefabPool::AddDespawned() {
    SceneObject* instance = Make();
    if (instance) _despawned.emplace_back(instance);
    return instance != nullptr;
}

SceneObject* PrefabPool::Take() {
    if (Limit.IsOn && Limit.IsFifo && !Spawned().empty() && std::ssize(_spawned) >= Limit.Amount)
        _pool.Despawn(_spawned.front().Get());

    SceneObject* instance = nullptr;
    while (!instance && !_despawned.empty()) {
        instance = _despawned.front().Get();
        _despawned.erase(_despawned.begin());
    }
    if (!instance) instance = Make();
    if (instance) _spawned.emplace_back(instance);
    Log(instance ? "spawned one" : "at its limit");
    return instance;
}

Routine PrefabPool::Preload(PoolPreload preload) {
    if (preload.OverTime) co_await Engine::Seconds(preload.Delay);
    for (int frames = preload.OverTime ? std::max(preload.Frames, 1) : 1; frames > 0; --frames) {
        const int missing = preload.Amount - TotalCount();
        for (int i = 0; i < (missing + frames - 1) / frames; ++i)
            AddDespawned();
        if (frames > 1) co_await Engine::NextFrame();
    }
}

void PrefabPool::StartCulling() {
    if (Cull.IsOn && _culling.IsDone() && TotalCount() > Cull.Above) _culling = _pool.StartRoutine(CullDespawned());
}

Routine PrefabPool::CullDespawned() {
    const auto hasTooMany = [&] { return Cull.IsOn && TotalCount() > Cull.Above && !_despawned.empty(); };
    while (hasTooMany() && Cull.MaxPerPass > 0) {
        co_await Engine::Seconds(static_cast<float>(Cull.Delay));
        for (int i = 0; i < Cull.MaxPerPass && hasTooMany(); ++i) {
            _despawned.front()->Destroy();
            _despawned.erase(_despawned.begin());
            Log("culled one");
        }
    }
}

void SpawnPool::SetKeptAcrossScenes(bool kept) {
    auto& scenes = Engine::Game::Current().Scenes;
    if (kept) {
        Object().KeepAcrossScenes();
    } else if (Object().Scene() == &scenes.Kept()) {
        Object().MoveToScene(*scenes.Active());
    }
}

PrefabPool& SpawnPool::Add(const Prefab& prefab, const PoolPreload& preload) {
    PrefabPool& added = *_prefabPools.emplace_back(std::make_unique<PrefabPool>(*this, prefab));
    if (preload.Amount > 0) StartRoutine(added.Preload(preload));
    return added;
}

PrefabPool* SpawnPool::Find(const std::string& prefabName) const {
    const auto found = std::ranges::find_if(
        _prefabPools, [&](const auto& pool) { return pool->Prefab && pool->Prefab.Get()->Name() == prefabName; });
    return found == _prefabPools.end() ? nullptr : found->get();
}

PrefabPool* SpawnPool::FindOwner(const SceneObject* instance) const {
    if (!instance) return nullptr;
    for (const auto& pool : _prefabPools) {
        if (std::find(pool->_spawned.begin(), pool->_spawned.end(), instance) != pool->_spawned.end())
            return pool.get();
    }
    return nullptr;
}

SceneObject* SpawnPool::Spawn(const Prefab& prefab, Placement placement) {
    // By the template itself: the roots of two files may well have one name.
    const auto known = std::ranges::find_if(_prefabPools, [&](const auto& pool) { return pool->Prefab == prefab; });
    PrefabPool& pool = known != _prefabPools.end() ? **known : Add(prefab, {.Amount = 0});
    const Engine::Ref<SceneObject> instance = pool.Take();
    if (!instance) return nullptr;
    if (!placement.Parent && !DontReparent) placement.Parent = &Object();
    placement.Apply(*instance);
    instance->SetActive(true);
    return instance.Get();
}

void SpawnPool::Despawn(SceneObject* object) {
    PrefabPool* pool = FindOwner(object);
    if (!pool) return;
    std::erase_if(pool->_spawned, [&](const auto& spawned) { return !spawned || spawned == object; });
    const Engine::Ref<SceneObject> instance = object;
    const Engine::Ref<SpawnPool> self = this;
    instance->SetActive(false);
    if (!instance || instance->IsEnding()) return;
    if (!self || Object().IsEnding()) return instance->Destroy();

    instance->SetParent(&Object(), /*keepWorldPose=*/false);
    pool->_despawned.push_back(instance);
    pool->Log("took one back");
    pool->StartCulling();
}

}  // namespace Tavro::Framework
