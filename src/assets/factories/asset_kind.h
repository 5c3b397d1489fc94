#pragma once

#include <concepts>
#include <typeindex>

#include "assets/loading/async_asset.h"
#include "assets/pools/prefab.h"

namespace Tavro::Gameplay {

/// What is asked of an instance: the object itself, or a component on it.
template <class T>
concept ComponentKind = std::is_same_v<T, Engine::SceneObject> || std::derived_from<T, Engine::Component>;

template <ComponentKind T>
T* PartOf(Engine::SceneObject& object) {
    if constexpr (std::is_same_v<T, Engine::SceneObject>) {
        return &object;
    } else {
        return object.Get<T>();
    }
}

template <ComponentKind T>
Engine::SceneObject* ObjectOf(T* part) {
    if constexpr (std::is_same_v<T, Engine::SceneObject>) {
        return part;
    } else {
        return part ? &part->Object() : nullptr;
    }
}

/// A component kind is loaded as a template, anything else as itself.
template <class T>
std::type_index LoadTypeOf() {
    return ComponentKind<T> ? typeid(Engine::Template) : typeid(T);
}

/// The asset as a T, or none. A part of a template holds all of it, and is there to be spawned, not changed.
template <class T>
Engine::Asset<T> TypedAsset(const Framework::AnyAsset& asset) {
    if constexpr (ComponentKind<T>) {
        const auto whole = asset.As<Engine::Template>();
        T* part = whole ? PartOf<T>(const_cast<Engine::SceneObject&>(whole->Prototype())) : nullptr;
        return part ? Engine::Asset<T>(whole, part) : nullptr;
    } else {
        return asset.As<T>();
    }
}

}  // namespace Tavro::Gameplay
