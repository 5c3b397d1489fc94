#pragma once

#include <concepts>
#include <memory>
#include <string>

#include "engine/core/assets.h"
#include "engine/core/template.h"

namespace Tavro::Framework {

/// What instances are copied from, or none: a template, which it keeps loaded, or an object of a scene, while that
/// lives.
class Prefab {
public:
    Prefab() = default;
    Prefab(const Engine::Asset<Engine::Template>& asset)
        : _held(asset), _object(asset ? &asset->Prototype() : nullptr) {}
    Prefab(const Engine::SceneObject* object) : _object(object) {}
    /// The root of a template, or a component on it, as the resource factories hand them out.
    Prefab(const Engine::Asset<Engine::SceneObject>& root) : _held(root), _object(root.get()) {}
    template <std::derived_from<Engine::Component> T>
    Prefab(const Engine::Asset<T>& component) : _held(component), _object(component ? &component->Object() : nullptr) {}

    const Engine::SceneObject* Get() const { return _object.Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    /// Its root's; empty for none.
    std::string Name() const { return Get() ? Get()->Name() : std::string(); }

    /// A copy that is inactive and has not had a hook, so that it can be placed first.
    Engine::SceneObject* CloneInactive() const;

    friend bool operator==(const Prefab& a, const Prefab& b) { return a._object == b._object; }

private:
    std::shared_ptr<const void> _held;
    Engine::Ref<const Engine::SceneObject> _object;
};

/// Names a template in a pool, by its name or by itself.
struct PrefabName {
    PrefabName(std::string name) : Text(std::move(name)) {}
    PrefabName(const char* name) : Text(name) {}
    template <std::convertible_to<Prefab> T>
    PrefabName(const T& prefab) : Text(Prefab(prefab).Name()) {}

    std::string Text;
};

/// Where an instance is put: a pose in the world, and its parent if it is to have one.
struct Placement {
    Engine::Vec3 Position{0};
    Engine::Quat Rotation{1, 0, 0, 0};
    Engine::SceneObject* Parent = nullptr;

    /// Without a parent, the instance becomes a root of the active scene.
    void Apply(Engine::SceneObject& instance) const;
};

}  // namespace Tavro::Framework
