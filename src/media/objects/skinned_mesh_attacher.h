#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/render/skinned_renderer.h"

namespace Tavro::Framework {

/// A skin is a model of its own that moves with a character. Its extra bones are the branches of its skeleton that the
/// character lacks; bones are matched by name.
namespace SkinnedMeshUtility {

using Bones = std::vector<Engine::Ref<Engine::SceneObject>>;
using Meshes = std::vector<Engine::Ref<Engine::SkinnedRenderer>>;

/// For the running game. None brings back the default, which destroys the skin.
void SetOnDestroyEffect(std::function<void(Engine::SceneObject&)> action);
void DestroySkinObject(Engine::SceneObject& skin);

Engine::SceneObject* GetBone(const Bones& bones, const std::string& name);
/// Appends each extra bone, the character's bone that it belongs under, and the meshes in its branch.
void FindExtraBones(Engine::SceneObject& root, Engine::SceneObject& skinRoot, Bones& parentBones, Bones& extraBones,
                    Meshes& skinnedMeshes);
void FindExtraBones(const Bones& baseBones, const Bones& skinBones, Bones& parentBones, Bones& extraBones,
                    Meshes& skinnedMeshes);
/// Moves each extra bone under its listed parent, and lists the old one instead: a second call moves them back.
void AttachExtraBones(Bones& parentBones, const Bones& extraBones);
void RemapSkinBones(const Bones& bones, const Meshes& skinnedMeshRenderers);

}  // namespace SkinnedMeshUtility

/// Grafts one skin at a time onto a character. Both have their skeleton in a child "Root".
class SkinnedMeshAttacher {
public:
    static constexpr char RootName[] = "Root";

    SkinnedMeshAttacher(Engine::SceneObject& root, SkinnedMeshUtility::Bones bones)
        : _root(&root), _skinBones(std::move(bones)) {}

    Engine::SceneObject* SkinObject() const { return _skinObject.Get(); }
    /// The one before gets its branches back.
    void SetSkinObject(Engine::SceneObject* skin);
    bool Visible() const { return _enabled; }
    void SetVisible(bool visible);

private:
    Engine::Ref<Engine::SceneObject> _root, _skinObject;
    SkinnedMeshUtility::Bones _skinBones, _extraBones, _parentBones;
    SkinnedMeshUtility::Meshes _skinnedMeshes;
    bool _enabled = false;
};

/// Keeps a skin on its own object, shown while it is enabled.
class SingleSkinnedMeshAttacher : public Engine::Component {
public:
    /// A skin that is replaced isn't destroyed.
    bool IsRecoverSkinObject = false;

    Engine::SceneObject* SkinObject() const { return _skinObject.Get(); }
    void SetSkinObject(Engine::SceneObject* skin);

    static void Describe(Engine::Type<SingleSkinnedMeshAttacher>& type);

private:
    void OnStart() override;
    void OnEnable() override { Show(true); }
    void OnDisable() override { Show(false); }
    void OnDestroy() override;
    void Show(bool visible);

    std::unique_ptr<SkinnedMeshAttacher> _skinMeshAttacher;
    Engine::Ref<Engine::SceneObject> _skinObject;
};

}  // namespace Tavro::Framework
