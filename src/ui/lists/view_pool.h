#pragma once

#include <algorithm>
#include <deque>
#include <vector>

#include "assets/factories/asset_kind.h"
#include "engine/core/routine.h"
#include "engine/core/scene_object.h"

namespace Tavro::Gameplay::Halvane {

/// Reusable copies of an object that stands in a scene as their pattern. T is the component by which they are held, or
/// SceneObject.
template <ComponentKind T>
class ObjectPool {
public:
    /// With each copy that is handed out, before it is activated.
    Foundation::Handler<void(T&)> BeforeSpawnAction;

    /// Without a parent, copies are made beside the pattern and stay where they are when they come back.
    explicit ObjectPool(T& prefab, Engine::SceneObject* parent = nullptr, int preloadCount = 0)
        : _prefab(&prefab), _parent(parent) {
        NewBuffer(preloadCount);
    }

    /// What is handed out, in that order.
    const std::vector<Engine::Ref<T>>& SpawnedPool() const { return _spawnedPool; }
    /// How many are idle.
    int Count() const { return static_cast<int>(_pool.size()); }

    /// The copy that has been idle longest, or a new one.
    T& Spawn() {
        Engine::Ref<T> copy;
        for (; !copy && !_pool.empty(); _pool.pop_front())
            copy = _pool.front();
        if (!copy) copy = &Clone();
        BeforeSpawnAction.Notify(*copy);
        ObjectOf(copy.Get())->SetActive(true);
        if (_parent) ObjectOf(copy.Get())->SetParent(_parent.Get(), /*keepWorldPose=*/false);
        return *_spawnedPool.emplace_back(copy);
    }

    T& Spawn(Engine::SceneObject* parent) {
        T& copy = Spawn();
        ObjectOf(&copy)->SetParent(parent, /*keepWorldPose=*/false);
        return copy;
    }

    /// What isn't handed out is ignored.
    void Despwan(T& copy) {
        if (std::erase(_spawnedPool, &copy) == 0) return;
        _pool.emplace_back(&copy);
        ObjectOf(&copy)->SetActive(false);
        if (_parent) ObjectOf(&copy)->SetParent(_parent.Get());
    }

    void DespwanAll() {
        std::erase(_spawnedPool, nullptr);
        for (const auto& copy : std::vector(_spawnedPool)) {
            if (copy) Despwan(*copy);
        }
    }

    /// Destroys all copies.
    void Dispose() {
        const auto destroy = [](const Engine::Ref<T>& copy) {
            if (copy) ObjectOf(copy.Get())->Destroy();
        };
        std::ranges::for_each(std::exchange(_spawnedPool, {}), destroy);
        std::ranges::for_each(std::exchange(_pool, {}), destroy);
    }

    /// Makes so many idle copies.
    void NewBuffer(int num = 1) {
        for (int i = 0; i < num; ++i)
            ObjectOf(_pool.emplace_back(&Clone()).Get())->SetActive(false);
    }

    /// The same, with at most so many in a frame. For the pool's owner to run.
    Engine::Routine AsyncNewBuffer(int num, int numOfFrame) {
        for (const int batch = std::max(numOfFrame, 1); num > 0; num -= batch) {
            NewBuffer(std::min(num, batch));
            co_await Engine::NextFrame();
        }
    }

private:
    T& Clone() const {
        const Engine::SceneObject& pattern = *ObjectOf(&*_prefab);
        Engine::SceneObject* copy = pattern.Clone(_parent ? _parent.Get() : pattern.Parent());
        copy->SetName(pattern.Name());
        return *PartOf<T>(*copy);
    }

    Engine::Ref<T> _prefab;
    Engine::Ref<Engine::SceneObject> _parent;
    std::vector<Engine::Ref<T>> _spawnedPool;
    std::deque<Engine::Ref<T>> _pool;
};

}  // namespace Tavro::Gameplay::Halvane
