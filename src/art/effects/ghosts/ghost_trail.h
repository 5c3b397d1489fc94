#pragma once

#include <optional>

#include "art/effects/ghosts/ghost_source.h"

namespace Tavro::TechArt {

/// A trail of afterimages: whenever enough time has passed and an anchor has moved far enough, one more is taken into
/// the first free one of a fixed number of slots.
class GhostTrail : public GhostSource {
public:
    bool LoopDuration = false;  // else it switches itself off after one pass
    float Duration = 5;
    Engine::Ref<Engine::SceneObject> AnchoreTransform;
    float AnchorePosThreshold = 0.05f;
    std::string TargetColorVarName = "_Color";
    float SampleTimeInterval = 0.02f;

    /// Begins the pass anew, with all slots free.
    void ResetTimeCounter();

    static void Describe(Engine::Type<GhostTrail>& type);

protected:
    struct Slot {
        bool IsUsed = false;
        float Age = 0;
        std::vector<FrozenMesh> Meshes;  // one for each piece, kept for the slot's next ghost
    };

    /// Builds all from the settings, with the pieces of that kind first.
    void InitialData_Base(GhostPiece::Kind first);
    /// Moves the time on, and takes a ghost if one is due: tells its slot.
    std::optional<size_t> Sample(float seconds);
    Engine::Colour ColourOf(size_t piece, const Slot& slot) const;

    std::vector<GhostPiece> _pieces;
    std::vector<Slot> _slots;
    Engine::ValueId _colorID{0};
    int _targetLayer = 0;
    float _durationCount = 0;

private:
    std::vector<Engine::Colour> _startColours;  // of the pieces' materials
    Engine::Vec3 _posOld{0};
    float _distCheck = 0, _timeCount = 0;
};

}  // namespace Tavro::TechArt
