/*
 * Decides when a trail takes an afterimage and where it is kept. InitialData_Base turns the
 * settings into pieces, start colours and slots, and must run before Sample can find a free slot.
 * Sample then freezes all pieces into one slot; the derived classes age the slots and free them.
 */
#include "art/effects/ghosts/ghost_trail.h"

#include <algorithm>

namespace Tavro::TechArt {

void GhostTrail::Describe(Engine::Type<GhostTrail>& type) {
    using T = GhostTrail;
    type.Inherit<GhostSource>();
    type.Fields(TAVRO_MEMBERS(T, LoopDuration, Duration, AnchoreTransform, AnchorePosThreshold, TargetColorVarName,
                              SampleTimeInterval));
}

void GhostTrail::InitialData_Base(GhostPiece::Kind first) {
    _colorID = TargetColorVarName;
    _targetLayer = TargetLayer();
    // Squared, to be compared with a squared distance without a root: 0.05 becomes 0.0025.
    _distCheck = AnchorePosThreshold * AnchorePosThreshold;
    _pieces = Pieces(first);
    _startColours.clear();
    for (const GhostPiece& piece : _pieces)
        _startColours.push_back(piece.Material->Get<Engine::Colour>(_colorID));
    // Enough slots for the ghosts alive at once, with fractions cut off: a life of 1 at an
    // interval of 0.3 gives 3. An interval of zero or less gives none, so nothing is taken.
    const float slots = SampleTimeInterval > 0 ? std::max(GhostLifeTime / SampleTimeInterval, 0.0f) : 0;
    _slots.assign(static_cast<size_t>(slots), {.Meshes = std::vector<FrozenMesh>(_pieces.size())});
    ResetTimeCounter();
}

void GhostTrail::ResetTimeCounter() {
    if (AnchoreTransform) _posOld = AnchoreTransform->Position();
    _durationCount = _timeCount = 0;
    for (Slot& slot : _slots) {
        slot.IsUsed = false;
        slot.Age = 0;
    }
}

std::optional<size_t> GhostTrail::Sample(float seconds) {
    _timeCount += seconds;
    if (_timeCount <= SampleTimeInterval || !AnchoreTransform) return std::nullopt;
    const Engine::Vec3 way = AnchoreTransform->Position() - _posOld;
    if (glm::dot(way, way) <= _distCheck) return std::nullopt;
    // Moved on even if no slot is free, so the anchor must then cover the distance again.
    // _timeCount restarts only when a ghost is taken.
    _posOld = AnchoreTransform->Position();

    const auto free = std::ranges::find(_slots, false, &Slot::IsUsed);
    if (free == _slots.end()) return std::nullopt;
    for (size_t i = 0; i < _pieces.size(); ++i)
        Freeze(_pieces[i], AnchoreTransform.Get(), free->Meshes[i]);
    free->IsUsed = true;
    free->Age = _timeCount = 0;
    return static_cast<size_t>(free - _slots.begin());
}

Engine::Colour GhostTrail::ColourOf(size_t piece, const Slot& slot) const {
    // Age 0.5 in a life of 2 reads the gradient at 0.25. Slots are only built for a life above
    // zero, which keeps the divisor from being zero.
    return _startColours[piece] * GhostColorByTime.Evaluate(slot.Age / GhostLifeTime);
}

}  // namespace Tavro::TechArt
