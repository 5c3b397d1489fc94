#pragma once

#include <optional>
#include <string>
#include <vector>

#include "art/effects/paint/paint_canvas.h"
#include "art/render/draw_order/skin_collider.h"
#include "engine/animation/animator.h"
#include "engine/core/layers.h"
#include "engine/core/template.h"
#include "engine/physics/physics_system.h"
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "engine/sound/audio_source.h"

namespace Tavro::TechArt {

/// What paints on the canvas that its ray meets.
class PaintBrush : public Engine::Component {
public:
    Engine::LayerMask RaycastLayerMask{1};
    float RaycastMaxDistance = 2;
    float UvSize = 1;
    Engine::Colour BrushColor{1};
    Engine::Asset<Engine::Texture> DiffuseMap;  // the brush's shape

    void SetupBrushDif() { SetupBrush(DiffuseLayer, DiffuseMap); }

    static void Describe(Engine::Type<PaintBrush>& type);

protected:
    /// The paint configuration. Without one it says so and switches itself off.
    const ZorpPaintConfig* Config();
    /// Gives a layer a new material, or none for no shader.
    void MakeMaterial(PaintLayer layer, const Engine::Asset<Engine::Shader>& shader);
    /// Tells a layer's material, if there is one, the brush's texture, colour and size.
    void SetupBrush(PaintLayer layer, const Engine::Asset<Engine::Texture>& texture);
    /// Only hits on a canvas.
    std::optional<Engine::RayHit> Cast(const Engine::Ray& ray) const;
    void Stroke(const Engine::RayHit& hit);

private:
    ByPaintLayer<Engine::Asset<Engine::Material>> _materials;
};

/// Leaves a mark below an object whenever that has moved far enough.
class ZorpPaintBrush final : public PaintBrush {
public:
    bool IsPaintDiffuse = true, IsPaintNormal = false, IsPaintSpecular = false;
    Engine::Ref<Engine::SceneObject> RaycastStartTfm;
    Engine::Vec3 RaycastLocalDir{0, -1, 0};
    float OffsetTolerance = 0.5f;  // the way between two marks
    Engine::Asset<Engine::Texture> NormalMap, SpecularMap;

    /// The next frame paints, moved or not.
    void ForcedPaint() { _forcePaint = true; }
    /// After its textures, colour or size were changed.
    void UpdateBrush();
    void SetupBrushNr() { SetupBrush(NormalLayer, NormalMap); }
    void SetupBrushSpec() { SetupBrush(SpecularLayer, SpecularMap); }

    static void Describe(Engine::Type<ZorpPaintBrush>& type);

private:
    void OnEnable() override;
    void OnUpdate() override;

    Engine::Vec3 _posOld{0};
    float _offsetCheck = 0;
    bool _forcePaint = false;
};

/// Leaves a mark where the pointer goes down, with a trigger, a sound and particles.
class ScreenBrushMask final : public PaintBrush {
public:
    ScreenBrushMask() { RaycastMaxDistance = 20; }

    Engine::Asset<Engine::Template> EffectObj;  // with a particle system on its root
    Engine::Ref<Engine::AudioSource> EffectSound;
    Engine::Ref<Engine::Animator> TargetAnimator;
    std::string TriggerName = "Hit";
    Engine::Ref<Engine::Camera> TargetCamera;
    std::vector<Engine::Ref<SkinCollider>> TargetConverter;  // brought to their poses before each ray

    static void Describe(Engine::Type<ScreenBrushMask>& type);

private:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDestroy() override { DropEffect(); }
    void DropEffect();

    Engine::AnimatorName _id_Trigger;
    Engine::Ref<Engine::SceneObject> _effectObj;
};

}  // namespace Tavro::TechArt
