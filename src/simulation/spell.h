#pragma once

#include "simulation/unit_base.h"

namespace Tavro::Gameplay::Halvane {

/// A spell on the field: it has no body, casts its skill once or several times, and disappears.
class HVSpell : public HVUnitBase {
public:
    /// The unit's record must be a spell's.
    HVSpell(HVBattleField& battlefield, HVCamp camp, float deploySecs, int32_t unitId, int32_t cardLevel, int32_t uid,
            Vector2 position, int32_t targetUid, Vector2 dir, std::shared_ptr<const HVCustomData> customData);

    Vector2 GetPos() const override { return _pos; }
    void AddTo(StateDigest& digest) const override;

    /// Ends the spell at once.
    void ForceDisappear();

    const HVSpellData* SpellUnitData;
    /// The unit that it aims at, or 0.
    int32_t TargetUid;

private:
    BehaviorReturnCode _behaveActionDoSomething();
    BehaviorReturnCode _channelLoop();

    Vector2 _pos;
    Vector2 _spellDir;
    int32_t _channelTimesLeft;
    float _channelSecsLeft;
};

}  // namespace Tavro::Gameplay::Halvane
