/*
 * Builds the fake shadows of models. A shared record holds the quality config, the shadow type of
 * the current level, the render data and the plane meshes cut for the atlas; a model that finds it
 * stale loads it. SetShadow then clones the prototype for that type and shape, hangs it on the
 * model's anchor and dresses it. To change the quality, ShadowCtrl sets the level, sets up the
 * scene, marks the record as stale and has the models it finds build their shadows anew.
 */
#include "art/render/shadows/art_model_ctrl.h"

#include <algorithm>

#include "art/render/quality/art_scene_manager.h"
#include "art/render/quality/quality_state.h"
#include "art/render/shadows/shadow_shapes.h"
#include "engine/render/render_system.h"
#include "framework/debug_logger.h"
#include "framework/object_extension.h"

namespace Tavro::TechArt {

using Engine::SceneObject;
using Framework::DebugLogger;

/// What all models share. The first one that starts fills it.
struct ArtModelCtrl::Shared {
    static Shared& Current() { return Engine::Game::Current().System<Shared>(); }

    void InitializeData() {
        auto& assets = Engine::AssetTable::Current();
        Config = assets.Load<QualityConfig>(QualityState::QualityPath);
        // A failed load leaves IsConfigDone false, so the next SetShadow tries again.
        if (!Config) return;
        Type = Config->OfLevel(Engine::RenderSystem::Current().QualityLevel).CustFakeShadowType;
        // Without fake shadows the render data is not needed. Data and meshes from an earlier
        // level may remain, but SetShadow stops at the type before it uses them.
        if (Type != FakeShadowType::None) {
            Data = assets.Load<RenderData>(QualityState::RenderDataIncludePath);
            if (!Data) return;
            CreateCustomShadowMesh();
        }
        IsConfigDone = true;
    }

    void CreateCustomShadowMesh() {
        // Dress uses one number for both the mesh and the atlas rectangle, so the two lists must
        // run in step and a new run starts from empty.
        CustomPlaneMeshes.clear();
        const auto& blob = Data->FakeShadow_PlaneMesh.Blob;
        const auto* plane = blob ? blob->Prototype().Get<Engine::MeshRenderer>() : nullptr;
        // With no mesh to copy the list stays empty, and Dress then leaves a plane the mesh of its
        // prototype.
        if (!plane || !plane->SharedMesh()) return;
        for (const ShadowAtlasUV& entry : Data->CustomFakeShadowRects)
            CustomPlaneMeshes.emplace_back(ShadowPlane::WithUv(*plane->SharedMesh(), entry.UvRect))->Name +=
                "_" + entry.Name;
        DebugLogger::Log("Recreate uv mesh");
    }

    const ShapeType& Shapes() const {
        if (Type == FakeShadowType::PlaneMesh) return Data->FakeShadow_PlaneMesh;
        // None would end up at the projector shadow too, so callers must rule it out first, as
        // SetShadow does.
        return Type == FakeShadowType::FastShadow ? Data->FakeShadow_FastShadow : Data->FakeShadow_ProjectorShadow;
    }

    /// Gives a shadow its material, and its entry of the atlas where one is used.
    void Dress(ShadowPlane& plane, size_t entry) const {
        plane.SetSharedMaterial(Data->UseCustomFakeShadow ? Data->CustomFakeShadowMaterial : Data->FakeShadowMaterial);
        // Without a custom atlas, or with an entry beyond its end, the plane gets the material
        // only.
        if (!Data->UseCustomFakeShadow || entry >= Data->CustomFakeShadowRects.size()) return;
        // Decals take the rectangle itself, while a plane mesh gets a mesh that already carries
        // those coordinates.
        if (Type != FakeShadowType::PlaneMesh) return plane.SetUvRect(Data->CustomFakeShadowRects[entry].UvRect);
        if (entry < CustomPlaneMeshes.size()) plane.SetSharedMesh(CustomPlaneMeshes[entry]);
    }

    bool IsConfigDone = false;
    FakeShadowType Type = FakeShadowType::None;
    Engine::Asset<QualityConfig> Config;
    Engine::Asset<RenderData> Data;
    std::vector<Engine::Asset<Engine::Mesh>> CustomPlaneMeshes;
};

namespace {

void AttachShadow(SceneObject& shadow, SceneObject& anchor, float scale) {
    // The parent comes first, as the pose set below is relative to it.
    shadow.SetParent(&anchor, /*keepWorldPose=*/false);
    shadow.SetLocalPosition(Engine::Vec3(0));
    shadow.SetLocalRotation(Engine::Quat(1, 0, 0, 0));
    shadow.SetLocalScale(Engine::Vec3(scale));
}

}  // namespace

void ArtModelCtrl::Describe(Engine::Type<ArtModelCtrl>& type) {
    using Self = ArtModelCtrl;
    type.Fields(TAVRO_MEMBERS(Self, CustomShadowShapeId, FakeShadowSize, FakeShadowShape, B_Hip, A_Shadow, ShadowObj));
    type.Operation("SetShadow", &Self::SetShadow);
}

// Only the flag falls; the old data stays until the next SetShadow loads it again.
void ArtModelCtrl::ForgetConfig() { Shared::Current().IsConfigDone = false; }

void ArtModelCtrl::OnEnable() {
    // There is no shadow before the first SetShadow, or where the level asks for none.
    if (ShadowObj) ShadowObj->SetActive(true);
}

void ArtModelCtrl::OnDisable() {
    if (ShadowObj) ShadowObj->SetActive(false);
}

void ArtModelCtrl::SetShadow() {
    Shared& shared = Shared::Current();
    if (!shared.IsConfigDone) {
        shared.InitializeData();
        DebugLogger::Log("Start Go");
    }
    if (!A_Shadow && !B_Hip) return;
    // The reference is cleared along with the object, so the early returns below leave the model
    // without a shadow and not with a destroyed one.
    if (const auto old = std::exchange(ShadowObj, nullptr)) old->Destroy();
    if (shared.Type == FakeShadowType::None || !shared.Data || !shared.Config) return;
    const auto& shape = shared.Shapes().Of(FakeShadowShape);
    if (!shape) return;
    ShadowObj = shape->Clone();
    // A model that is disabled during a rebuild gets a hidden shadow, which OnEnable shows later.
    ShadowObj->SetActive(IsEnabled());

    const int entries = static_cast<int>(shared.Data->CustomFakeShadowRects.size());
    // With four entries, 7 becomes 3 and -1 becomes 0, and the field keeps the corrected value.
    // The inner max covers an empty atlas, where the upper bound would be -1, below the lower one,
    // which std::clamp does not allow.
    CustomShadowShapeId = std::clamp(CustomShadowShapeId, 0, std::max(entries - 1, 0));
    if (shared.Type == FakeShadowType::PlaneMesh && A_Shadow) CreateShadow_PlaneMesh(shared, *A_Shadow);
    if (shared.Type == FakeShadowType::FastShadow && B_Hip) CreateShadow_FastShadow(shared, *B_Hip);
    if (shared.Type == FakeShadowType::ProjectorShadow && B_Hip) CreateShadow_ProjectorShadow(shared, *B_Hip);
}

void ArtModelCtrl::CreateShadow_PlaneMesh(const Shared& shared, SceneObject& anchor) const {
    AttachShadow(*ShadowObj, anchor, FakeShadowSize * 1.6f);
    Framework::GameObjectExtension::SetLayerRecursively(*ShadowObj, anchor.Layer());
    // This sets the world rotation, so it must follow AttachShadow, whose local rotation would
    // leave the plane tilted with its anchor.
    if (shared.Config->ShadowMeshAlignWorld) ShadowObj->SetRotation(Engine::Quat(1, 0, 0, 0));
    ShadowObj->SetLocalPosition({0, shared.Config->FakeShadowMeshHoverHight, 0});
    if (auto* plane = ShadowObj->Get<ShadowPlane>()) shared.Dress(*plane, static_cast<size_t>(CustomShadowShapeId));
}

void ArtModelCtrl::CreateShadow_FastShadow(const Shared& shared, SceneObject& anchor) const {
    AttachShadow(*ShadowObj, anchor, 1);
    Framework::GameObjectExtension::SetLayerRecursively(*ShadowObj, anchor.Layer());
    auto* decal = ShadowObj->Get<GroundShadow>();
    if (!decal) return;
    decal->HoverHeight = shared.Config->FakeShadowMeshHoverHight;
    decal->MaxProjectionDistance = shared.Config->FastShadowMaxProjectionHight;
    // A FakeShadowSize of 1 gives a girth of 0.8. Size goes in here and not into the object's
    // scale, which stays 1.
    decal->Girth = FakeShadowSize * 0.8f;
    decal->GroundLayers = shared.Config->FastShadowGroundColliderLayerMask;
    shared.Dress(*decal->Plane, static_cast<size_t>(CustomShadowShapeId));
}

void ArtModelCtrl::CreateShadow_ProjectorShadow(const Shared& shared, SceneObject& anchor) const {
    AttachShadow(*ShadowObj, anchor, 1);
    auto* decal = ShadowObj->Get<GroundShadow>();
    if (!decal) return;
    // Unlike the fast shadow, this one takes only its girth and its dress from here; layer, height
    // and distance stay as the prototype has them.
    decal->Girth = FakeShadowSize * 0.8f;
    shared.Dress(*decal->Plane, static_cast<size_t>(CustomShadowShapeId));
}

void ShadowCtrl::Describe(Engine::Type<ShadowCtrl>& type) {
    using Self = ShadowCtrl;
    type.Operation("SetQuality_Render", &Self::SetQuality_Render)
        .Operation("ResetArtModelCtrl", &Self::ResetArtModelCtrl);
}

void ShadowCtrl::SetQuality_Render(int myQuality) {
    Engine::RenderSystem::Current().QualityLevel = myQuality;
    auto* manager = Engine::Game::Current().Scenes.FindFirst<ArtSceneManager>();
    if (!manager) return DebugLogger::Log("Miss ArtSceneManager.");
    manager->SetUpScene();
    ResetArtModelCtrl();
}

void ShadowCtrl::ResetArtModelCtrl() {
    // Has to come before the loop: the first model then reloads the shared record for the new
    // level, and those after it reuse it.
    ArtModelCtrl::ForgetConfig();
    for (ArtModelCtrl* model : Engine::Game::Current().Scenes.FindAll<ArtModelCtrl>())
        model->SetShadow();
}

}  // namespace Tavro::TechArt
