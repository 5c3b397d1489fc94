#pragma once

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/component_cast.h"
#include "engine/core/math.h"
#include "foundation/json.h"

namespace Tavro::Engine {

class Scene;
template <class T>
class Type;
struct OperationInfo;

/// How the argument of an operation travels: a pointer as a Ref, every text as a string.
template <class T, class Plain = std::remove_cvref_t<T>>
using ArgumentOf =
    std::conditional_t<std::is_convertible_v<Plain, std::string_view>, std::string,
                       std::conditional_t<std::is_pointer_v<Plain>, Ref<std::remove_pointer_t<Plain>>, Plain>>;

/// What became of each object and component of a copied tree.
using CopyMap = std::unordered_map<const void*, Described*>;

/// A named thing in a scene: a transform, ordered children, and components in the order in which they were added.
/// Look-ups answer null, never fail.
class SceneObject final : public Described {
public:
    /// A new active object without a parent, in the active scene; hooks run as components are added.
    static SceneObject* Create(std::string name, SceneObject* parent = nullptr);

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string tag) { _tag = std::move(tag); }
    /// Never 0, never used twice.
    int InstanceId() const { return _instanceId; }

    /// Its own flag, and whether it and all its ancestors are active. Switching runs the hooks at once, nested.
    bool IsActiveSelf() const { return _active; }
    bool IsActive() const;
    void SetActive(bool active);

    // The tree.
    SceneObject* Parent() const { return _parent; }
    /// Null makes it a root of its scene. Keeps the pose in the world, or the local values.
    void SetParent(SceneObject* parent, bool keepWorldPose = true);
    size_t ChildCount() const { return _children.size(); }
    SceneObject* Child(size_t index) const { return index < _children.size() ? _children[index].get() : nullptr; }
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return _children; }
    int SiblingIndex() const;
    /// Past the end means last.
    void SetSiblingIndex(int index);
    /// The names from its root down to it: "Shop/Buy/Label".
    std::string Path() const { return _parent ? _parent->Path() + "/" + _name : _name; }
    /// Also of itself.
    bool IsDescendantOf(const SceneObject* ancestor) const;
    /// Grows whenever something on or below this object was added, removed, reordered or switched.
    uint32_t TreeVersion() const { return _treeVersion; }

    /// Null while the object belongs to a template.
    Engine::Scene* Scene() const { return _scene; }
    /// Moves it, as a root, out of its scene into the one that no load unloads.
    void KeepAcrossScenes();
    /// Makes it a root of another scene.
    void MoveToScene(Engine::Scene& scene);

    // Local values and the world pose that follows from them.
    const Vec3& LocalPosition() const { return _position; }
    const Quat& LocalRotation() const { return _rotation; }
    const Vec3& LocalScale() const { return _scale; }
    Vec3 LocalEuler() const { return ToEuler(_rotation); }
    void SetLocalPosition(const Vec3& position);
    void SetLocalRotation(const Quat& rotation);
    void SetLocalEuler(const Vec3& degrees) { SetLocalRotation(FromEuler(degrees)); }
    void SetLocalScale(const Vec3& scale);

    const Mat4& LocalToWorld() const;
    /// The way back. Where something is scaled to nothing there is none: that counts as not scaled.
    Mat4 WorldToLocal() const;
    Vec3 Position() const { return Vec3(LocalToWorld()[3]); }
    Quat Rotation() const;
    /// The scale that the object has in the world, as far as one vector can tell.
    Vec3 LossyScale() const;
    void SetPosition(const Vec3& position);
    void SetRotation(const Quat& rotation);
    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
    Vec3 ToWorld(const Vec3& local) const { return Vec3(LocalToWorld() * Vec4(local, 1)); }
    Vec3 ToLocal(const Vec3& world) const { return Vec3(WorldToLocal() * Vec4(world, 1)); }
    /// Grows whenever the pose in the world may have changed.
    uint32_t PoseVersion() const;

    // Components. T is a class or an interface; the first in the order of the components answers.
    template <class T>
    T* AddComponent() {
        auto made = std::make_unique<T>();
        T* component = made.get();
        Add(std::move(made));
        return component;
    }
    /// By the name that its type is registered under; null when there is no such component type.
    Component* AddComponent(std::string_view typeName);

    template <class T>
    T* Get() const {
        for (const auto& component : _components) {
            if (auto* found = Cast<T>(component.get())) return found;
        }
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> found;
        for (const auto& component : _components) {
            if (auto* match = Cast<T>(component.get())) found.push_back(match);
        }
        return found;
    }
    /// On itself, then below it, depth first.
    template <class T>
    T* GetInChildren(bool includeInactive = false) const {
        if (!includeInactive && !IsActive()) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : _children) {
            if (!includeInactive && !child->_active) continue;
            if (T* found = child->GetInChildren<T>(includeInactive)) return found;
        }
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllInChildren(bool includeInactive = false) const {
        std::vector<T*> found;
        if (includeInactive || IsActive()) CollectInChildren(found, includeInactive);
        return found;
    }
    /// On itself, then on its ancestors.
    template <class T>
    T* GetInParents(bool includeInactive = false) const {
        for (const SceneObject* at = this; at; at = at->_parent) {
            if (!includeInactive && !at->IsActive()) continue;
            if (T* found = at->Get<T>()) return found;
        }
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    /// The child at a path of names, "Root/Icon".
    SceneObject* Find(std::string_view path) const;
    /// Itself or the first descendant of that name, depth first.
    SceneObject* FindRecursively(std::string_view name);

    /// Calls the described operation of that name on every component that has one; the argument must be of the type
    /// that the operation takes. Tells whether anyone took it.
    bool Call(std::string_view operation) { return CallWith(operation, {}); }
    template <class T>
    bool Call(std::string_view operation, const T& argument) {
        return CallWith(operation, ArgumentOf<T>(argument));
    }
    /// The same with an argument as a file has it; a JSON null is none. `source` names the file in errors.
    bool CallFromFile(std::string_view operation, const Foundation::Json& argument, const std::string& source);

    /// A copy of the tree with its components and described fields; references inside the tree point into the copy. Its
    /// name gets "(Clone)". Hooks run before this returns, if the copy is active.
    SceneObject* Clone(SceneObject* parent = nullptr, bool keepWorldPose = false) const;

    /// Ends the object, its components and everything below it: at the end of the frame, or at once. Until then it
    /// still counts as a child, but every Ref to it reads as none only once it has ended. What is added to it later
    /// goes with it, without a hook.
    void Destroy();
    /// At the end of the first frame in which that much game time has passed.
    void DestroyAfter(float seconds);
    void DestroyNow();
    /// Whether it, an ancestor or its scene is being ended right now, so that it can't be moved any more.
    bool IsEnding() const;
    static void Destroy(Component* component);
    static void DestroyNow(Component* component);

    /// What scene files may wire.
    static void Describe(Type<SceneObject>& type);

private:
    friend class Component;
    friend class LifeCycle;
    friend class Engine::Scene;
    friend class TreeReader;

    explicit SceneObject(std::string name);

    template <class T>
    static T* Cast(Component* component) {
        if (component->_destroyed) return nullptr;
        if constexpr (std::is_same_v<T, Component>) {
            return component;
        } else {
            return ComponentCast<T>(component);
        }
    }
    template <class T>
    void CollectInChildren(std::vector<T*>& found, bool includeInactive) const {
        for (const auto& component : _components) {
            if (auto* match = Cast<T>(component.get())) found.push_back(match);
        }
        for (const auto& child : _children) {
            if (includeInactive || child->_active) child->CollectInChildren(found, includeInactive);
        }
    }
    using ArgumentFor = std::function<std::optional<std::any>(const OperationInfo& operation)>;
    bool CallWith(std::string_view operation, const std::any& argument);
    bool CallEach(std::string_view operation, const ArgumentFor& argumentFor);
    /// Without running a hook.
    Component* Attach(std::unique_ptr<Component> component);
    void Add(std::unique_ptr<Component> component);

    /// A copy that is in no scene yet. Tells what became of each object and component.
    std::unique_ptr<SceneObject> Copy(CopyMap& copies) const;
    /// The same; references inside the tree point into the copy.
    std::unique_ptr<SceneObject> CopyWithReferences() const;
    /// Puts a tree that was made outside below this object, without running a hook.
    SceneObject* Adopt(std::unique_ptr<SceneObject> child);

    /// Whether hooks and routines may run on it: active in a scene, and nothing around it is ending.
    bool IsRunning() const;
    static bool IsInEndingTree(const SceneObject* object);
    std::vector<std::unique_ptr<SceneObject>>* Siblings() const;
    std::unique_ptr<SceneObject> TakeFromSiblings();
    void Place(SceneObject* parent, Engine::Scene* scene, bool keepWorldPose);
    void SetSceneOfTree(Engine::Scene* scene);
    void SetPoseBelow(const SceneObject* parent, const SceneObject& like);
    void EndTree();
    void MarkMoved();
    void MarkChanged();

    std::string _name;
    std::string _tag;
    int _layer = 0;
    int _instanceId;
    bool _active = true;
    bool _destroyed = false;

    SceneObject* _parent = nullptr;
    Engine::Scene* _scene = nullptr;
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    uint32_t _treeVersion = 1;

    Vec3 _position{0};
    Quat _rotation{1, 0, 0, 0};
    Vec3 _scale{1};
    mutable Mat4 _world{1};
    mutable bool _worldIsStale = true;  // then it is so for everything below, too
    uint32_t _poseVersion = 1;
};

}  // namespace Tavro::Engine
