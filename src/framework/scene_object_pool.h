#pragma once

#include "engine/core/scene_object.h"
#include "foundation/object_pool.h"

namespace Tavro::Foundation {

/// Scenes own their objects: the pool keeps references, and drops those that ended meanwhile.
template <>
struct Pooled<Engine::SceneObject> {
    using Handle = Engine::Ref<Engine::SceneObject>;
    static Handle Make() { return Engine::SceneObject::Create("New Game Object"); }
};

}  // namespace Tavro::Foundation

namespace Tavro::Framework {

/// Idle objects are hidden; clearing the pool destroys them.
using SceneObjectPool = Foundation::ObjectPool<Engine::SceneObject>;

}  // namespace Tavro::Framework
