#pragma once

#include "art/model_shadow.h"
#include "art/render/quality/render_data.h"

namespace Tavro::TechArt {

/// Gives a model the fake shadow that the quality level asks for: none, a plane, or a decal on the ground. The shadow
/// is shown and hidden with this component.
class ArtModelCtrl final : public Art::ModelShadow {
public:
    int CustomShadowShapeId = 0;  // in the atlas, where the render data uses one
    float FakeShadowSize = 1;
    ShadowShape FakeShadowShape = ShadowShape::Blob;
    Engine::Ref<Engine::SceneObject> B_Hip;     // decals are cast from here
    Engine::Ref<Engine::SceneObject> A_Shadow;  // a plane lies here
    Engine::Ref<Engine::SceneObject> ShadowObj;

    /// Builds the shadow anew.
    void SetShadow();
    /// The next model that builds its shadow reads the quality level again.
    static void ForgetConfig();

    static void Describe(Engine::Type<ArtModelCtrl>& type);

private:
    struct Shared;

    void OnStart() override { SetShadow(); }
    void OnEnable() override;
    void OnDisable() override;

    void CreateShadow_PlaneMesh(const Shared& shared, Engine::SceneObject& anchor) const;
    void CreateShadow_FastShadow(const Shared& shared, Engine::SceneObject& anchor) const;
    void CreateShadow_ProjectorShadow(const Shared& shared, Engine::SceneObject& anchor) const;
};

/// Changes the quality level while a scene runs.
class ShadowCtrl final : public Engine::Component {
public:
    void SetQuality_Render(int myQuality);
    /// Every model builds its shadow anew, for the level as it is now.
    void ResetArtModelCtrl();

    static void Describe(Engine::Type<ShadowCtrl>& type);
};

}  // namespace Tavro::TechArt
