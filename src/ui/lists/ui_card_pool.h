#pragma once

#include <deque>

#include "ui/lists/ui_unit.h"

namespace Tavro::Gameplay::Halvane {

/// The idle units of one class in a group, handed out again oldest first.
class UICardPool {
public:
    /// The most that it keeps.
    size_t PoolSize = 5;
    /// What is cloned when none is idle.
    Engine::Ref<UIUnit> SourceCardObject;
    Engine::Ref<Engine::SceneObject> ParentTransform;

    /// When the pool is full, a unit that is to be hidden is destroyed and a visible one left alone.
    void Push(UIUnit& cardObject, bool visible);
    /// An idle one or a clone, shown; null when it has neither.
    Engine::SceneObject* Pop();
    void Clear();

private:
    std::deque<Engine::Ref<Engine::SceneObject>> _pool;
};

}  // namespace Tavro::Gameplay::Halvane
