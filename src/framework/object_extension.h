#pragma once

#include <string>

#include "engine/core/scene_object.h"

namespace Tavro::Framework::GameObjectExtension {

using Engine::SceneObject;

// Walks take the object itself first, then each child with everything below it, inactive ones included.

template <class T>
T* GetOrAddComponent(SceneObject& object) {
    T* found = object.Get<T>();
    return found ? found : object.AddComponent<T>();
}

/// The first result of `find` that is not none; whatever the function returns.
template <class Find>
auto FindRecursively(SceneObject& node, const Find& find) -> decltype(find(node)) {
    if (auto found = find(node)) return found;
    for (size_t i = 0; i < node.ChildCount(); ++i) {
        if (auto found = FindRecursively(*node.Child(i), find)) return found;
    }
    return {};
}

/// The action may change the tree: children are taken by index as they are visited.
template <class Action>
void DoRecursively(SceneObject& node, const Action& action) {
    action(node);
    for (size_t i = 0; i < node.ChildCount(); ++i)
        DoRecursively(*node.Child(i), action);
}

/// Null for an empty name.
SceneObject* GetGameObjectByName(SceneObject& object, const std::string& name);
/// Null for an empty pattern.
SceneObject* GetGameObjectByRegex(SceneObject& object, const std::string& pattern);
void SetLayerRecursively(SceneObject& object, int layer);
/// The topmost one; the object itself when it has no parent.
SceneObject& GetAncestor(SceneObject& node);

void DestroyAllChildren(SceneObject& node);

}  // namespace Tavro::Framework::GameObjectExtension
