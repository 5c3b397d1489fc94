#include "media/objects/skinned_mesh_attacher.h"

#include "engine/core/game.h"
#include "framework/debug_logger.h"
#include "media/component_cache.h"

namespace Tavro::Framework {

using Engine::SceneObject;

namespace SkinnedMeshUtility {

namespace {

struct SkinDestroyer {
    std::function<void(SceneObject&)> OnDestroySkinObject;
};

void AddExtraBone(SceneObject& parent, SceneObject& bone, Bones& parentBones, Bones& extraBones, Meshes& meshes) {
    parentBones.emplace_back(&parent);
    extraBones.emplace_back(&bone);
    for (auto* mesh : bone.GetAllInChildren<Engine::SkinnedRenderer>(/*includeInactive=*/true))
        meshes.emplace_back(mesh);
}

}  // namespace

void SetOnDestroyEffect(std::function<void(SceneObject&)> action) {
    Engine::Game::Current().System<SkinDestroyer>().OnDestroySkinObject = std::move(action);
}

void DestroySkinObject(SceneObject& skin) {
    const auto& action = Engine::Game::Current().System<SkinDestroyer>().OnDestroySkinObject;
    action ? action(skin) : skin.Destroy();
}

SceneObject* GetBone(const Bones& bones, const std::string& name) {
    for (const auto& bone : bones) {
        if (bone && bone->Name() == name) return bone.Get();
    }
    return nullptr;
}

void FindExtraBones(SceneObject& root, SceneObject& skinRoot, Bones& parentBones, Bones& extraBones,
                    Meshes& skinnedMeshes) {
    SceneObject* namesake = root.Name() == skinRoot.Name() ? &root : root.Find(skinRoot.Name());
    if (!namesake) return AddExtraBone(root, skinRoot, parentBones, extraBones, skinnedMeshes);
    for (const auto& child : skinRoot.Children())
        FindExtraBones(*namesake, *child, parentBones, extraBones, skinnedMeshes);
}

void FindExtraBones(const Bones& baseBones, const Bones& skinBones, Bones& parentBones, Bones& extraBones,
                    Meshes& skinnedMeshes) {
    for (const auto& bone : skinBones) {
        if (!bone || !bone->Parent() || GetBone(baseBones, bone->Name())) continue;
        if (SceneObject* parent = GetBone(baseBones, bone->Parent()->Name()))
            AddExtraBone(*parent, *bone, parentBones, extraBones, skinnedMeshes);
    }
}

void AttachExtraBones(Bones& parentBones, const Bones& extraBones) {
    for (size_t i = 0; i < parentBones.size(); ++i) {
        SceneObject* bone = extraBones[i].Get();
        if (!bone) continue;
        SceneObject* parent = std::exchange(parentBones[i], bone->Parent()).Get();
        parent ? bone->SetParent(parent, /*keepWorldPose=*/false) : bone->Destroy();
    }
}

void RemapSkinBones(const Bones& bones, const Meshes& skinnedMeshRenderers) {
    const auto remapped = [&](SceneObject* bone) {
        SceneObject* namesake = bone ? GetBone(bones, bone->Name()) : nullptr;
        return namesake ? namesake : bone;
    };
    for (const auto& mesh : skinnedMeshRenderers) {
        if (!mesh) continue;
        mesh->SetRootBone(remapped(mesh->RootBone()));
        Bones own = mesh->Bones();
        for (auto& bone : own)
            bone = remapped(bone.Get());
        mesh->SetBones(std::move(own));
    }
}

}  // namespace SkinnedMeshUtility

void SkinnedMeshAttacher::SetSkinObject(SceneObject* skin) {
    SkinnedMeshUtility::AttachExtraBones(_parentBones, _extraBones);
    if (_skinObject)
        SkinnedMeshUtility::RemapSkinBones(TransformCache::GetComponentsInChildren(*_skinObject), _skinnedMeshes);
    _parentBones = _extraBones = {};
    _skinnedMeshes.clear();
    _skinObject = skin;
    if (!skin) return;

    SceneObject* root = _root->Find(RootName);
    SceneObject* skinRoot = skin->Find(RootName);
    if (!root || !skinRoot) return DebugLogger::LogWarning("Can't attach {0} on {1}", skin->Name(), _root->Name());
    SkinnedMeshUtility::FindExtraBones(*root, *skinRoot, _parentBones, _extraBones, _skinnedMeshes);
    SkinnedMeshUtility::AttachExtraBones(_parentBones, _extraBones);
    SkinnedMeshUtility::RemapSkinBones(_skinBones, _skinnedMeshes);
}

void SkinnedMeshAttacher::SetVisible(bool visible) {
    for (const auto& bone : _extraBones) {
        if (bone) bone->SetActive(visible);
    }
    _enabled = visible;
}

void SingleSkinnedMeshAttacher::Describe(Engine::Type<SingleSkinnedMeshAttacher>& type) {
    type.Fields(TAVRO_MEMBERS(SingleSkinnedMeshAttacher, IsRecoverSkinObject, _skinObject));
    type.Operation("SetSkinObject", &SingleSkinnedMeshAttacher::SetSkinObject);
}

void SingleSkinnedMeshAttacher::OnStart() {
    _skinMeshAttacher =
        std::make_unique<SkinnedMeshAttacher>(Object(), TransformCache::GetComponentsInChildren(Object()));
    _skinMeshAttacher->SetSkinObject(_skinObject.Get());
}

void SingleSkinnedMeshAttacher::SetSkinObject(SceneObject* skin) {
    SceneObject* before = std::exchange(_skinObject, skin).Get();
    if (before == skin || !_skinMeshAttacher) return;
    _skinMeshAttacher->SetSkinObject(skin);
    if (before && !IsRecoverSkinObject) SkinnedMeshUtility::DestroySkinObject(*before);
}

void SingleSkinnedMeshAttacher::Show(bool visible) {
    if (_skinMeshAttacher) _skinMeshAttacher->SetVisible(visible);
}

void SingleSkinnedMeshAttacher::OnDestroy() {
    if (_skinMeshAttacher) _skinMeshAttacher->SetSkinObject(nullptr);
}

}  // namespace Tavro::Framework
