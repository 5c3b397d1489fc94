#include "assets/pools/basic_manager_wrapper.h"

#include "framework/debug_logger.h"

namespace Tavro::Framework {

using Engine::SceneObject;

BasicManagerWrapper::BasicManagerWrapper(Engine::Component* helper) : _helper(helper) {
    if (!helper) DebugLogger::LogError("[BasicManagerWrapper] The host component given to the constructor is invalid.");
}

SceneObject* BasicManagerWrapper::Spawn(const Prefab& prefab, Pool, const Placement& placement) {
    const Engine::Ref<SceneObject> copy = prefab.CloneInactive();
    Placement{placement.Position, placement.Rotation}.Apply(*copy);
    copy->SetParent(placement.Parent);
    copy->SetActive(prefab.Get()->IsActiveSelf());
    return copy.Get();
}

void BasicManagerWrapper::Despawn(SceneObject* instance, Pool) {
    if (instance) instance->Destroy();
}

void BasicManagerWrapper::Despawn(SceneObject* instance, Pool, int delaySeconds) {
    if (instance && _helper) instance->DestroyAfter(static_cast<float>(delaySeconds));
}

}  // namespace Tavro::Framework
