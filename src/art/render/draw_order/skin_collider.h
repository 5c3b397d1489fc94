#pragma once

#include "engine/physics/collider.h"
#include "engine/render/skinned_renderer.h"

namespace Tavro::TechArt {

/// Gives a mesh collider the pose of a skinned mesh, when it is asked to.
class SkinCollider final : public Engine::Component {
public:
    Engine::Ref<Engine::MeshCollider> TargetMeshCollider;
    Engine::Ref<Engine::SkinnedRenderer> TargetSkin;

    void ConvertSkinToCollider();
    static void Describe(Engine::Type<SkinCollider>& type);

private:
    void OnEnable() override;

    Engine::Asset<Engine::Mesh> _mesh;
};

}  // namespace Tavro::TechArt
