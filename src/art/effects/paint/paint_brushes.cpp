/*
 * Paints brush textures onto canvases that a ray hits. The base keeps one material for each paint
 * layer, casts the ray and strokes every layer that has a material; a layer without one is simply
 * not painted. One brush casts from a transform as it moves, the other from the camera through the
 * pointer when it is pressed. Both fetch the shared config on enabling, and must make and set up
 * their materials before the first stroke.
 */
#include "art/effects/paint/paint_brushes.h"

#include "engine/input/input.h"

namespace Tavro::TechArt {

namespace {

constexpr Engine::ValueId BrushTexId("_BrushTex"), MaskTexId("_MaskTex"), BrushColorId("_BrushColor");
constexpr Engine::ValueId BrushScaleId("_BrushScale"), BrushUVId("_BrushUV"), BrushAdjustSizeId("_BrushAdjustSize");

}  // namespace

void PaintBrush::Describe(Engine::Type<PaintBrush>& type) {
    using T = PaintBrush;
    type.Fields(TAVRO_MEMBERS(T, RaycastLayerMask, RaycastMaxDistance, UvSize, BrushColor, DiffuseMap));
}

// Without a config it also switches the brush off, so a caller that gets null only has to return.
const ZorpPaintConfig* PaintBrush::Config() {
    const ZorpPaintConfig* config = ZorpPaintCanvas::userConfig().get();
    if (!config) {
        Engine::Console::Current().Warn("Miss Config");
        SetEnabled(false);
    }
    return config;
}

void PaintBrush::MakeMaterial(PaintLayer layer, const Engine::Asset<Engine::Shader>& shader) {
    // A null shader clears the layer, and SetupBrush and Stroke then pass over it.
    _materials[layer] = shader ? std::make_shared<Engine::Material>(shader) : nullptr;
}

void PaintBrush::SetupBrush(PaintLayer layer, const Engine::Asset<Engine::Texture>& texture) {
    Engine::Material* material = _materials[layer].get();
    if (!material) return;
    // The other layers are masked by the diffuse map, so it has a part in their strokes even if
    // diffuse itself isn't painted.
    if (layer != DiffuseLayer) material->Set(MaskTexId, DiffuseMap);
    material->Set(BrushTexId, texture);
    material->Set(BrushColorId, BrushColor);
    material->Set(BrushScaleId, UvSize);
}

std::optional<Engine::RayHit> PaintBrush::Cast(const Engine::Ray& ray) const {
    const auto hit = Engine::Game::Current().System<Engine::PhysicsSystem>().RayCast(
        ray.Origin, ray.Direction, RaycastMaxDistance, {.Layers = RaycastLayerMask.Bits});
    // What the ray hits must carry a canvas. Anything else counts as a miss, and the cast isn't
    // continued behind it.
    return hit && hit->What->Object().Get<ZorpPaintCanvas>() ? hit : std::nullopt;
}

void PaintBrush::Stroke(const Engine::RayHit& hit) {
    // Takes the canvas unchecked, so the hit has to come from Cast, which has made sure that there
    // is one.
    ZorpPaintCanvas& canvas = *hit.What->Object().Get<ZorpPaintCanvas>();
    for (const PaintLayer layer : {DiffuseLayer, NormalLayer, SpecularLayer}) {
        Engine::Material* material = _materials[layer].get();
        if (!material) continue;
        // Position and size depend on the hit and its canvas, so they are set for each stroke. The
        // colour is set again too, so a change to BrushColor shows at once; UvSize and the
        // textures aren't refreshed here.
        material->Set(BrushUVId, Engine::Vec4(hit.Uv2, 0, 0));
        material->Set(BrushAdjustSizeId, canvas.AdjustBrushSize);
        material->Set(BrushColorId, BrushColor);
        canvas.Paint(layer, *material);
    }
}

void ZorpPaintBrush::Describe(Engine::Type<ZorpPaintBrush>& type) {
    using T = ZorpPaintBrush;
    type.Inherit<PaintBrush>();
    type.Fields(TAVRO_MEMBERS(T, IsPaintDiffuse, IsPaintNormal, IsPaintSpecular, RaycastStartTfm, RaycastLocalDir,
                              OffsetTolerance, NormalMap, SpecularMap));
    type.Operation("ForcedPaint", &T::ForcedPaint).Operation("UpdateBrush", &T::UpdateBrush);
}

void ZorpPaintBrush::OnEnable() {
    const ZorpPaintConfig* config = Config();
    if (!config) return;
    if (!RaycastStartTfm) return SetEnabled(false);
    const auto make = [this](PaintLayer layer, bool isWanted, const Engine::Asset<Engine::Shader>& shader) {
        MakeMaterial(layer, isWanted ? shader : nullptr);
    };
    // A layer needs the config's consent, the brush's own switch and a map. With IsPaintNormal on
    // but no NormalMap, the shader passed is null and normals stay unpainted.
    make(DiffuseLayer, config->UsePaintDiffuse && IsPaintDiffuse && DiffuseMap, config->MixDiffuseShader);
    make(NormalLayer, config->UsePaintNormal && IsPaintNormal && NormalMap, config->MixNormalShader);
    make(SpecularLayer, config->UsePaintSpecular && IsPaintSpecular && SpecularMap, config->MixSpecularShader);
    UpdateBrush();
    // Measured from here, so enabling alone doesn't paint until the transform has moved by the
    // tolerance.
    _posOld = RaycastStartTfm->Position();
    _offsetCheck = OffsetTolerance * OffsetTolerance;
}

void ZorpPaintBrush::UpdateBrush() {
    SetupBrushDif();
    SetupBrushNr();
    SetupBrushSpec();
}

void ZorpPaintBrush::OnUpdate() {
    if (!RaycastStartTfm) return;
    const Engine::Vec3 at = RaycastStartTfm->Position();
    // The exchange stands first so that a forced stroke is used up by one update. A tolerance of
    // 0.1 gives a check of 0.01: a step of 0.05 yields 0.0025 and waits, but _posOld stays, so
    // small steps add up. With a tolerance of 0 it tries to paint in every update.
    if (!std::exchange(_forcePaint, false) && glm::dot(at - _posOld, at - _posOld) < _offsetCheck) return;
    // Set before the cast, so a miss also uses up the movement.
    _posOld = at;
    if (const auto hit = Cast({at, RaycastStartTfm->Rotation() * RaycastLocalDir})) Stroke(*hit);
}

void ScreenBrushMask::Describe(Engine::Type<ScreenBrushMask>& type) {
    using T = ScreenBrushMask;
    type.Inherit<PaintBrush>();
    type.Fields(TAVRO_MEMBERS(T, EffectObj, EffectSound, TargetAnimator, TriggerName, TargetCamera, TargetConverter));
}

void ScreenBrushMask::OnEnable() {
    const ZorpPaintConfig* config = Config();
    if (!config) return;
    _id_Trigger = TriggerName;
    MakeMaterial(DiffuseLayer, config->MixDiffuseShader);
    SetupBrushDif();
    // Ends the clone of an earlier enabling before a new one is made; otherwise they would pile
    // up.
    DropEffect();
    if (EffectObj) _effectObj = EffectObj->Clone();
    if (_effectObj) _effectObj->SetActive(false);
}

void ScreenBrushMask::DropEffect() {
    if (_effectObj) _effectObj->Destroy();
    _effectObj = nullptr;
}

void ScreenBrushMask::OnUpdate() {
    const auto& input = Engine::Input::Current();
    if (!input.PointerWentDown() || !TargetCamera) return;
    // Comes before the cast, so that the ray is tested after the conversion, and only on a press,
    // not in each update.
    for (const auto& converter : TargetConverter) {
        if (converter) converter->ConvertSkinToCollider();
    }
    const auto hit = Cast(TargetCamera->ScreenRay(input.PointerPosition()));
    if (!hit) return;

    Stroke(*hit);
    if (TargetAnimator) TargetAnimator->SetTrigger(_id_Trigger);
    if (EffectSound) EffectSound->Play();
    // The trigger and the sound come earlier because they don't depend on the effect object.
    if (!_effectObj) return;
    // One clone serves all hits: it is moved first, then shown, so it doesn't appear at the
    // previous point.
    _effectObj->SetPosition(hit->Point);
    _effectObj->SetActive(true);
    if (auto* particles = _effectObj->Get<Engine::ParticleSystem>()) particles->Play(/*withChildren=*/true);
}

}  // namespace Tavro::TechArt
