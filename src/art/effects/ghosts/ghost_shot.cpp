/*
 * Leaves afterimages in the scene as independent objects. On enabling, each piece is frozen into a
 * mesh, given an object with its own renderer, and handed a fading component with copies of all
 * that it needs. From then on that component recolours the ghost in each update and destroys the
 * object when its life is over.
 */
#include "art/effects/ghosts/ghost_shot.h"

#include "art/phase_clock.h"
#include "foundation/clock.h"
#include "framework/material_extension.h"

namespace Tavro::TechArt {

void GhostShot::Describe(Engine::Type<GhostShot>& type) {
    type.Inherit<Engine::Component>();  // so that a clip's event can enable it
    type.Inherit<GhostSource>();
    type.Fields(TAVRO_MEMBERS(GhostShot, AnchoreTransformForCombine, UseLightProbe));
}

void GhostShot::OnEnable() {
    // A combined mesh is built in the anchor's space, so without an anchor there is no shot to
    // take.
    if (!UseCombinedMesh || AnchoreTransformForCombine) {
        for (const GhostPiece& piece : Pieces(GhostPiece::Kind::Skin))
            SetupGhost(piece);
    }
    SetEnabled(false);
}

void GhostShot::SetupGhost(const GhostPiece& piece) {
    // A fresh one for each piece, so a skinned source is baked into a new mesh and later shots
    // don't change this ghost.
    FrozenMesh frozen;
    Freeze(piece, AnchoreTransformForCombine.Get(), frozen);
    if (!frozen.Mesh) return;
    Engine::MeshRenderer& renderer = CreateGhost(piece, TargetLayer(), UseLightProbe);
    frozen.Place(renderer.Object());
    renderer.SetSharedMesh(frozen.Mesh);

    auto& fade = *renderer.Object().AddComponent<GhostSelfCtrl>();
    fade.GhostRenderer = &renderer;
    fade.GhostLifeTime = GhostLifeTime;
    fade.GhostColorByTime = GhostColorByTime;
    fade.StartColor = Framework::MaterialExtension::GetMainColor(*piece.Material);
    // Sets the first colour here, so that the ghost doesn't show unfaded before its first update.
    Framework::MaterialExtension::SetMainColor(*renderer.OwnMaterial(), fade.StartColor * GhostColorByTime.Evaluate(0));
}

void GhostSelfCtrl::Describe(Engine::Type<GhostSelfCtrl>& type) {
    using T = GhostSelfCtrl;
    type.Fields(TAVRO_MEMBERS(T, GhostLifeTime, GhostColorByTime, GhostRenderer, StartColor));
}

void GhostSelfCtrl::OnUpdate() {
    _timeCount += Foundation::Clock::Current().DeltaTime();
    if (_timeCount > GhostLifeTime) return Object().Destroy();
    if (Engine::Material* material = GhostRenderer ? GhostRenderer->OwnMaterial() : nullptr) {
        const Engine::Colour fade = GhostColorByTime.Evaluate(OnceRatio(_timeCount, GhostLifeTime));
        // Multiplies the kept start colour, not the material's present one, or the fade would
        // build up from update to update.
        Framework::MaterialExtension::SetMainColor(*material, StartColor * fade);
    }
}

}  // namespace Tavro::TechArt
