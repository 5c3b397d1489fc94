#include "art/render/draw_order/skin_collider.h"

namespace Tavro::TechArt {

void SkinCollider::Describe(Engine::Type<SkinCollider>& type) {
    using Self = SkinCollider;
    type.Fields(TAVRO_MEMBERS(Self, TargetMeshCollider, TargetSkin));
    type.Operation("ConvertSkinToCollider", &Self::ConvertSkinToCollider);
}

void SkinCollider::OnEnable() {
    _mesh = std::make_shared<Engine::Mesh>();
    if (TargetSkin && TargetSkin->SharedMesh()) _mesh->Name = TargetSkin->SharedMesh()->Name + "_Baked";
}

void SkinCollider::ConvertSkinToCollider() {
    if (!_mesh || !TargetSkin || !TargetMeshCollider) return;
    const std::string name = _mesh->Name;
    TargetSkin->Bake(*_mesh);
    _mesh->Name = name;
    TargetMeshCollider->SetSharedMesh(_mesh);
}

}  // namespace Tavro::TechArt
