/*
 * Draws a trail of afterimages straight through the render system, with no scene objects. Settings
 * are read when the component is created or at each enabling; after that the late update moves the
 * pass on, lets the base sample a new ghost, and ages and draws each used slot. The state
 * behaviour restarts or enables the trail from an animator.
 */
#include "art/effects/ghosts/ghost_draw.h"

#include "engine/animation/animator.h"
#include "engine/render/render_system.h"
#include "foundation/clock.h"

namespace Tavro::TechArt {

GhostDraw::GhostDraw() {
    UseCombinedMesh = true;
    CustomLayerName = "Default";
}

void GhostDraw::Describe(Engine::Type<GhostDraw>& type) {
    using T = GhostDraw;
    type.Inherit<GhostTrail>();
    type.Fields(TAVRO_MEMBERS(T, ForceInitialzeOnEnable, DelayTime, UseCustomCamera, CustomCamera, UseSubMeshInSkin,
                              UseSubMeshInMesh));
}

void GhostDraw::InitializeAllData() {
    // Without an anchor nothing is rebuilt, and earlier pieces and slots stay as they were.
    if (!AnchoreTransform) return;
    InitialData_Base(GhostPiece::Kind::Skin);
    _customCamera = UseCustomCamera ? CustomCamera : nullptr;
    // The counter includes the delay: with a delay of 1 and a duration of 5 the pass ends past 6.
    // A loop goes back to 1, not 0, so the delay isn't waited for again.
    _trueDuration = DelayTime + Duration;
    _drawsAllParts.clear();
    // Runs parallel to _pieces. A combined piece isn't of the Skin kind, so it follows
    // UseSubMeshInMesh.
    for (const GhostPiece& piece : _pieces)
        _drawsAllParts.push_back(piece.Of == GhostPiece::Kind::Skin ? UseSubMeshInSkin : UseSubMeshInMesh);
}

void GhostDraw::OnCreate() {
    if (!ForceInitialzeOnEnable) InitializeAllData();
}

void GhostDraw::OnEnable() {
    if (!AnchoreTransform) return SetEnabled(false);
    if (ForceInitialzeOnEnable) InitializeAllData();
}

void GhostDraw::OnLateUpdate() {
    const float seconds = Foundation::Clock::Current().DeltaTime();
    _durationCount += seconds;
    if (_durationCount < DelayTime) return;
    if (_durationCount > _trueDuration) {
        if (!LoopDuration) return SetEnabled(false);
        _durationCount = DelayTime;
    }
    Sample(seconds);

    // A ghost is drawn before its age is checked. With a life of 1, one at 0.98 that gains 0.03 is
    // drawn a last time at 1.01, and then its slot is free.
    for (Slot& slot : _slots) {
        if (!slot.IsUsed) continue;
        slot.Age += seconds;
        DrawGhostPerFrame(slot);
        slot.IsUsed = slot.Age <= GhostLifeTime;
    }
}

void GhostDraw::DrawGhostPerFrame(const Slot& slot) {
    auto& render = Engine::RenderSystem::Current();
    // The main camera is asked for each time: a pooled model outlives the one that it was made under.
    const Engine::Camera* camera = _customCamera ? _customCamera.Get() : render.MainCamera();
    for (size_t i = 0; i < _pieces.size(); ++i) {
        const FrozenMesh& frozen = slot.Meshes[i];
        if (!frozen.Mesh) continue;
        _block.Set(_colorID, ColourOf(i, slot));
        const size_t parts = _drawsAllParts[i] ? frozen.Mesh->PartCount() : 1;
        for (size_t part = 0; part < parts; ++part)
            render.DrawMesh(frozen.Mesh, frozen.Matrix(), _pieces[i].Material, _targetLayer, camera, part, &_block);
    }
}

void GhostDrawState::OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) {
    if (!_artCtrl) _artCtrl = animator.Object().Get<GhostDraw>();
    if (!_artCtrl) return;
    // A running trail is reset, which frees its slots, so ghosts of the earlier pass vanish at
    // once.
    if (_artCtrl->IsEnabled()) {
        _artCtrl->ResetTimeCounter();
    } else {
        _artCtrl->SetEnabled(true);
    }
}

void GhostDrawState::OnDisable(Engine::Animator&) {
    if (_artCtrl) _artCtrl->SetEnabled(false);
}

}  // namespace Tavro::TechArt
