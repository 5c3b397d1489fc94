/*
 * Keeps objects in a tree where the parent, or the scene for a root, owns what stands below it.
 * Moves go through Place, which takes the object from its old siblings, has it adopted elsewhere
 * and then tells the life cycle if it began or ceased to run. World matrices are computed on
 * demand and marked stale down the tree, while changes of the tree are counted up to the root. A
 * clone is copied whole, then its references are remapped, and only then is it activated.
 */
#include "engine/core/scene_object.h"

#include <algorithm>

#include "engine/core/asset_reader.h"
#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "engine/core/life_cycle.h"

namespace Tavro::Engine {

namespace {

// Counts from 1 for the whole run. A copy is built by the same constructor, so it gets an id of
// its own instead of the original's.
int NextInstanceId() {
    static int last = 0;
    return ++last;
}

}  // namespace

SceneObject::SceneObject(std::string name) : _name(std::move(name)), _instanceId(NextInstanceId()) {}

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
    std::unique_ptr<SceneObject> made(new SceneObject(std::move(name)));
    SceneObject* object = made.get();
    if (parent) {
        parent->Adopt(std::move(made));
    } else {
        Game::Current().Scenes.Active()->Adopt(std::move(made));
    }
    return object;
}

// ---- The tree

bool SceneObject::IsActive() const {
    for (const SceneObject* at = this; at; at = at->_parent) {
        if (!at->_active) return false;
    }
    return true;
}

// Stricter than IsActive: the object must also be in a scene that isn't ending, with nothing
// destroyed on the way up. Place compares this before and after a move to decide about hooks.
bool SceneObject::IsRunning() const {
    if (!_scene || _scene->_isEnding) return false;
    for (const SceneObject* at = this; at; at = at->_parent) {
        if (!at->_active || at->_destroyed) return false;
    }
    return true;
}

void SceneObject::SetActive(bool active) {
    if (_active == active) return;
    _active = active;
    MarkChanged();
    // Below an inactive parent, or outside a scene, the flag is only stored: nothing starts or
    // stops running, so the life cycle isn't told.
    if (!_scene || (_parent && !_parent->IsActive())) return;
    if (active) {
        LifeCycle::Current().Activate(*this);
    } else {
        LifeCycle::Current().Deactivate(*this);
    }
}

// The list that owns this object. It is null for an object with neither parent nor scene, such as
// the top of a template, and callers have to check for that.
std::vector<std::unique_ptr<SceneObject>>* SceneObject::Siblings() const {
    if (_parent) return &_parent->_children;
    return _scene ? &_scene->_roots : nullptr;
}

int SceneObject::SiblingIndex() const {
    const auto* siblings = Siblings();
    if (!siblings) return 0;
    const auto at =
        std::find_if(siblings->begin(), siblings->end(), [&](const auto& one) { return one.get() == this; });
    return static_cast<int>(at - siblings->begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto* siblings = Siblings();
    if (!siblings) return;
    const auto from = siblings->begin() + SiblingIndex();
    // Indexes out of range are clamped, so -1 means first and 99 last. The list holds at least
    // this object, so the upper bound is never below 0.
    const auto to = siblings->begin() + std::clamp(index, 0, static_cast<int>(siblings->size()) - 1);
    if (from == to) return;
    // Rotating shifts only what lies between both places. In A B C D, moving A to 2 gives B C A D,
    // and moving D to 1 gives A D B C.
    if (from < to) {
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
    MarkChanged();
}

// An object counts as its own descendant; Place relies on that to refuse an object as its own
// parent.
bool SceneObject::IsDescendantOf(const SceneObject* ancestor) const {
    for (const SceneObject* at = this; at; at = at->_parent) {
        if (at == ancestor) return true;
    }
    return false;
}

// Parent and scene are set for the whole tree below the child, and its world pose goes stale
// because it now depends on this object. Hooks are left to the caller.
SceneObject* SceneObject::Adopt(std::unique_ptr<SceneObject> child) {
    SceneObject* adopted = child.get();
    adopted->_parent = this;
    adopted->SetSceneOfTree(_scene);
    _children.push_back(std::move(child));
    adopted->MarkMoved();
    MarkChanged();
    return adopted;
}

std::unique_ptr<SceneObject> SceneObject::TakeFromSiblings() {
    auto* siblings = Siblings();
    if (!siblings) return nullptr;
    const auto at = siblings->begin() + SiblingIndex();
    // Ownership is moved out first, so erasing the slot doesn't destroy the object. Its `_parent`
    // still points to the old parent until the caller changes it.
    auto taken = std::move(*at);
    siblings->erase(at);
    if (_parent) _parent->MarkChanged();
    return taken;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPose) {
    // Without a new parent the object becomes a root of the scene it is in.
    if (parent != _parent) Place(parent, parent ? parent->_scene : _scene, keepWorldPose);
}

// Finds the local pose that gives the world pose of `like` below `parent`. With a parent at x = 10
// and scale 2, a world x of 14 becomes a local x of 2. `like` may be this very object, so its
// world pose is read before a field is written.
void SceneObject::SetPoseBelow(const SceneObject* parent, const SceneObject& like) {
    const Mat4 local = parent ? parent->WorldToLocal() * like.LocalToWorld() : like.LocalToWorld();
    const Quat rotation = like.Rotation();
    _position = Vec3(local[3]);
    _rotation = parent ? glm::normalize(glm::inverse(parent->Rotation()) * rotation) : rotation;
    _scale = ScaleOf(local, _rotation);
    MarkMoved();
}

bool SceneObject::IsInEndingTree(const SceneObject* object) {
    // Stops at the nearest destroyed object on the way up. Null gives false, so Place can ask
    // about a missing parent.
    while (object && !object->_destroyed)
        object = object->_parent;
    return object != nullptr;
}

bool SceneObject::IsEnding() const { return IsInEndingTree(this) || (_scene && _scene->_isEnding); }

// All refusals come before the first change, so a refused move leaves the tree and the pose as
// they were.
void SceneObject::Place(SceneObject* parent, Engine::Scene* scene, bool keepWorldPose) {
    const auto refuse = [&](std::string_view why) {
        Console::Current().Error("\"{0}\" can't be moved: {1}.", _name, why);
    };
    if (parent && parent->IsDescendantOf(this)) return refuse("nothing stands below itself");
    if (!_scene || !scene) return refuse("one of both belongs to a template, or has ended");
    if (scene->_isEnding || IsInEndingTree(this) || IsInEndingTree(parent)) return refuse("one of both is ending");
    const bool wasRunning = IsRunning();
    // This must come before the object leaves its old parent, since its world pose is still
    // computed through that one.
    if (keepWorldPose) SetPoseBelow(parent, *this);
    auto owned = TakeFromSiblings();
    if (parent) {
        parent->Adopt(std::move(owned));
    } else {
        _parent = nullptr;
        scene->Adopt(std::move(owned));
    }
    // Hooks run once the tree is whole again, and only if the state changed: a move between two
    // running parents calls neither.
    const bool isRunning = IsRunning();
    if (!wasRunning && isRunning) LifeCycle::Current().Activate(*this);
    if (wasRunning && !isRunning) LifeCycle::Current().Deactivate(*this);
}

void SceneObject::SetSceneOfTree(Engine::Scene* scene) {
    _scene = scene;
    for (const auto& child : _children)
        child->SetSceneOfTree(scene);
}

void SceneObject::MoveToScene(Engine::Scene& scene) {
    // An object with a parent is moved even within its own scene, as it has to become a root; a
    // root of that scene stays as it is.
    if (_scene != &scene || _parent) Place(nullptr, &scene, true);
}

void SceneObject::KeepAcrossScenes() { MoveToScene(Game::Current().Scenes.Kept()); }

// Counts up to the root, so a change anywhere below an object can be noticed by comparing that
// object's one number.
void SceneObject::MarkChanged() {
    for (SceneObject* at = this; at; at = at->_parent)
        ++at->_treeVersion;
}

// ---- The pose

void SceneObject::SetLocalPosition(const Vec3& position) {
    _position = position;
    MarkMoved();
}

void SceneObject::SetLocalRotation(const Quat& rotation) {
    _rotation = rotation;
    MarkMoved();
}

void SceneObject::SetLocalScale(const Vec3& scale) {
    _scale = scale;
    MarkMoved();
}

void SceneObject::MarkMoved() {
    // A stale object has only stale ones below it, because LocalToWorld refreshes the ancestors
    // before it marks itself fresh. That is why the walk can end here. It also means that several
    // moves without a read between them count as one.
    if (_worldIsStale) return;
    _worldIsStale = true;
    ++_poseVersion;
    for (const auto& child : _children)
        child->MarkMoved();
}

const Mat4& SceneObject::LocalToWorld() const {
    if (!_worldIsStale) return _world;
    // Scaling the columns of the rotation applies scale first, then rotation, then position. The
    // result is kept until MarkMoved.
    Mat4 local = glm::mat4_cast(_rotation);
    local[0] *= _scale.x;
    local[1] *= _scale.y;
    local[2] *= _scale.z;
    local[3] = Vec4(_position, 1);
    _world = _parent ? _parent->LocalToWorld() * local : local;
    _worldIsStale = false;
    return _world;
}

// Builds the inverse from the parts: subtract the position, turn back, divide by the scale. At x =
// 10 with scale 2, a world x of 14 gives 2. Unlike LocalToWorld, this is computed up the whole
// chain on each call.
Mat4 SceneObject::WorldToLocal() const {
    Mat4 local = glm::mat4_cast(glm::conjugate(_rotation));
    for (int axis = 0; axis < 3; ++axis) {
        // An axis of scale 0 has no inverse; it is left undivided, which keeps infinities out of
        // the matrix.
        if (_scale[axis] == 0) continue;
        for (int column = 0; column < 3; ++column)
            local[column][axis] /= _scale[axis];
    }
    // The last column is still (0, 0, 0, 1) here, so this product is the negated position, turned
    // back and scaled.
    local[3] = local * Vec4(-_position, 1);
    return _parent ? local * _parent->WorldToLocal() : local;
}

uint32_t SceneObject::PoseVersion() const {
    LocalToWorld();  // else the next move would not be counted
    return _poseVersion;
}

Quat SceneObject::Rotation() const { return _parent ? glm::normalize(_parent->Rotation() * _rotation) : _rotation; }

// With a parent scaled unevenly and a turned child the world matrix has shear, which three scale
// factors can't express.
Vec3 SceneObject::LossyScale() const { return ScaleOf(LocalToWorld(), Rotation()); }

void SceneObject::SetPosition(const Vec3& position) {
    SetLocalPosition(_parent ? _parent->ToLocal(position) : position);
}

void SceneObject::SetRotation(const Quat& rotation) {
    // Taking off the parent's rotation leaves the local one; normalizing keeps rounding errors
    // from adding up.
    SetLocalRotation(_parent ? glm::normalize(glm::inverse(_parent->Rotation()) * rotation) : rotation);
}

// ---- Components

Component* SceneObject::Attach(std::unique_ptr<Component> component) {
    component->_object = this;
    _components.push_back(std::move(component));
    MarkChanged();
    return _components.back().get();
}

void SceneObject::Add(std::unique_ptr<Component> component) {
    LifeCycle::Current().Added(*Attach(std::move(component)));
}

Component* SceneObject::AddComponent(std::string_view typeName) {
    auto made = Game::Current().Types.Make<Component>(typeName);
    if (!made) {
        Console::Current().Error("There is no component type \"{0}\".", typeName);
        return nullptr;
    }
    Component* component = made.get();
    Add(std::move(made));
    return component;
}

// Starts at the children, not at this object. For "Menu/Ok" each child named "Menu" is asked for
// "Ok", so a second "Menu" is still tried if the first has none. Inactive objects are found too.
SceneObject* SceneObject::Find(std::string_view path) const {
    const auto slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const auto& child : _children) {
        if (child->_name != name) continue;
        if (slash == std::string_view::npos) return child.get();
        if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

SceneObject* SceneObject::FindRecursively(std::string_view name) {
    if (_name == name) return this;
    for (const auto& child : _children) {
        if (SceneObject* found = child->FindRecursively(name)) return found;
    }
    return nullptr;
}

bool SceneObject::CallEach(std::string_view operation, const ArgumentFor& argumentFor) {
    // The list is taken beforehand because an operation may add or destroy components while the
    // loop runs.
    std::vector<Ref<Component>> components;
    for (const auto& component : _components)
        components.emplace_back(component.get());
    bool taken = false;
    for (const auto& component : components) {
        if (!component) continue;  // ended by one that was called before
        const TypeInfo* type = Game::Current().Types.Find(typeid(*component));
        const OperationInfo* found = type ? type->FindOperation(operation) : nullptr;
        if (!found) continue;
        Guard(component.Get(), [&] {
            if (const auto argument = argumentFor(*found)) {
                // Set before the call, so an operation that fails still counts as taken. An error
                // while the argument is being made does not.
                taken = true;
                found->Call(type->Cast(*component), *argument);
            }
        });
    }
    return taken;
}

bool SceneObject::CallWith(std::string_view operation, const std::any& argument) {
    return CallEach(operation, [&](const OperationInfo& found) -> std::optional<std::any> {
        if (found.Takes(argument)) return argument;
        Console::Current().Error("\"{0}\" of \"{1}\" was called with another argument than it takes.", operation,
                                 _name);
        return std::nullopt;
    });
}

bool SceneObject::CallFromFile(std::string_view operation, const Foundation::Json& argument,
                               const std::string& source) {
    return CallEach(operation, [&](const OperationInfo& found) -> std::optional<std::any> {
        AssetReader reader(source);
        const FieldReader::Within place(reader, operation);
        // Both must agree: a null argument suits only an operation without a parameter, and a
        // value only one that has a parameter.
        if (argument.IsNull() != (found.Parameter == typeid(void)))
            reader.Fail("the call lacks its argument, or has one");
        return argument.IsNull() ? std::any() : found.ReadArgument(argument, reader);
    });
}

// ---- Copies and the end

std::unique_ptr<SceneObject> SceneObject::Copy(CopyMap& copies) const {
    std::unique_ptr<SceneObject> copy(new SceneObject(_name));
    // Each original is entered with its copy, so that CopyWithReferences can later redirect the
    // references between them.
    copies[this] = copy.get();
    copy->_tag = _tag;
    copy->_layer = _layer;
    copy->_active = _active;
    copy->_position = _position;
    copy->_rotation = _rotation;
    copy->_scale = _scale;
    const TypeRegistry& types = Game::Current().Types;
    for (const auto& component : _components) {
        const TypeInfo* type = types.Find(typeid(*component));
        if (!type || !type->Create) {
            Console::Current().Error("{0} is not registered: copies of \"{1}\" go without it.",
                                     Foundation::DottedName(typeid(*component)), _name);
            continue;
        }
        auto made = type->Create();
        // Copied references may still point into the original tree; they are redirected only after
        // the whole tree has been copied.
        type->CopyFields(*component, *made);
        Component* attached = copy->Attach(std::unique_ptr<Component>(dynamic_cast<Component*>(made.release())));
        attached->_enabled = component->_enabled;
        // The cast to void gives the address of the complete object, so the key doesn't depend on
        // which base the pointer was held as.
        copies[dynamic_cast<const void*>(component.get())] = attached;
    }
    for (const auto& child : _children)
        copy->Adopt(child->Copy(copies));
    return copy;
}

std::unique_ptr<SceneObject> SceneObject::CopyWithReferences() const {
    CopyMap copies;
    auto made = Copy(copies);
    // This needs a pass of its own: a component of the first child may refer to the second child,
    // which has no copy yet when the first is made.
    for (const auto& [original, copy] : copies) {
        if (const TypeInfo* type = Game::Current().Types.Find(typeid(*copy))) type->RemapFields(*copy, copies);
    }
    return made;
}

SceneObject* SceneObject::Clone(SceneObject* parent, bool keepWorldPose) const {
    auto made = CopyWithReferences();
    SceneObject* clone = made.get();
    clone->_name += "(Clone)";
    // Without this, the clone keeps the original's local pose, which may put it elsewhere in the
    // world below another parent.
    if (keepWorldPose) clone->SetPoseBelow(parent, *this);
    if (parent) {
        parent->Adopt(std::move(made));
    } else {
        Game::Current().Scenes.Active()->Adopt(std::move(made));
    }
    LifeCycle::Current().Activate(*clone);
    return clone;
}

void SceneObject::Destroy() { LifeCycle::Current().EndLater(this); }
void SceneObject::DestroyAfter(float seconds) { LifeCycle::Current().EndLater(this, seconds); }
void SceneObject::DestroyNow() { LifeCycle::Current().End(*this); }
void SceneObject::Destroy(Component* component) {
    if (component) LifeCycle::Current().EndLater(component);
}
void SceneObject::DestroyNow(Component* component) {
    if (component) LifeCycle::Current().End(*component);
}

// Marks the tree as ended from the top down but frees nothing. With the scene gone, IsRunning
// turns false and Place refuses to move these objects.
void SceneObject::EndTree() {
    _destroyed = true;
    _scene = nullptr;
    EndLifetime();
    for (const auto& child : _children)
        child->EndTree();
}

void SceneObject::Describe(Type<SceneObject>& type) {
    type.Operation("SetActive", &SceneObject::SetActive);
    // The cast picks the overload without parameters, since Destroy also exists for a component.
    type.Operation("Destroy", static_cast<void (SceneObject::*)()>(&SceneObject::Destroy));
}

}  // namespace Tavro::Engine
