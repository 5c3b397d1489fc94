/*
 * Shows a trail through scene objects that are kept and reused. Enabling builds the slots and an
 * empty table of renderers; the late update samples, places a newly taken ghost on its slot's
 * objects, then ages and recolours the used slots. An expired slot only has its renderers switched
 * off, while disabling the component destroys the objects.
 */
#include "art/effects/ghosts/ghost_stand.h"

#include "foundation/clock.h"

namespace Tavro::TechArt {

void GhostStand::Describe(Engine::Type<GhostStand>& type) {
    type.Inherit<GhostTrail>();
    type.Fields(TAVRO_MEMBERS(GhostStand, UseLightProbe));
}

void GhostStand::InitialData() {
    // Has to come first: the assignment below drops the references through which the old objects
    // are found.
    DelGhost();
    InitialData_Base(GhostPiece::Kind::Mesh);
    _ghosts.assign(_slots.size(), std::vector<Engine::Ref<Engine::MeshRenderer>>(_pieces.size()));
}

void GhostStand::OnEnable() {
    if (!AnchoreTransform) return SetEnabled(false);
    InitialData();
}

void GhostStand::OnDisable() {
    DelGhost();
    ResetTimeCounter();
}

void GhostStand::OnLateUpdate() {
    const float seconds = Foundation::Clock::Current().DeltaTime();
    _durationCount += seconds;
    if (_durationCount > Duration) {
        if (!LoopDuration) return SetEnabled(false);
        _durationCount = 0;
    }
    // Done before the loop, so a new ghost gets its colour in the same frame in which it appears.
    if (const auto taken = Sample(seconds)) SetupGhost(*taken);

    for (size_t i = 0; i < _slots.size(); ++i) {
        if (!_slots[i].IsUsed) continue;
        // Checked before ageing: with a life of 1 and steps of 0.3, a ghost reaches 1.2 in one
        // update and is hidden in the next.
        if (_slots[i].Age > GhostLifeTime) {
            DisableGhost(i);
        } else {
            _slots[i].Age += seconds;
            UpdateGhostLife(i);
        }
    }
}

void GhostStand::SetupGhost(size_t slot) {
    for (size_t i = 0; i < _pieces.size(); ++i) {
        auto& ghost = _ghosts[slot][i];
        if (!ghost) ghost = &CreateGhost(_pieces[i], _targetLayer, UseLightProbe);
        const FrozenMesh& frozen = _slots[slot].Meshes[i];
        frozen.Place(ghost->Object());
        ghost->SetSharedMesh(frozen.Mesh);
        // The renderer may be a reused one that DisableGhost had switched off.
        ghost->SetEnabled(true);
    }
}

void GhostStand::UpdateGhostLife(size_t slot) {
    for (size_t i = 0; i < _pieces.size(); ++i) {
        if (const auto& ghost = _ghosts[slot][i]) ghost->OwnMaterial()->Set(_colorID, ColourOf(i, _slots[slot]));
    }
}

void GhostStand::DisableGhost(size_t slot) {
    _slots[slot].IsUsed = false;
    for (const auto& ghost : _ghosts[slot]) {
        if (ghost) ghost->SetEnabled(false);
    }
}

void GhostStand::DelGhost() {
    for (const auto& slot : _ghosts) {
        for (const auto& ghost : slot) {
            // The entries stay in the table, so a repeated call relies on a reference to a
            // destroyed object testing false.
            if (ghost) ghost->Object().DestroyNow();
        }
    }
}

}  // namespace Tavro::TechArt
