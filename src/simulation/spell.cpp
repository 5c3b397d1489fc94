/*
 * Runs a spell as a unit whose behaviour tree calls two named actions, DoSomething and Disappear.
 * DoSomething casts either once or, when the record sets a ChannelNum, at intervals through
 * _channelLoop, which may also move the spell between casts. Disappear reports the spell dead to
 * the battle field.
 */
#include "simulation/spell.h"

#include <cmath>

#include "simulation/battle_field.h"
#include "simulation/state_digest.h"

namespace Tavro::Gameplay::Halvane {

// SpellUnitData is declared before the channel counters and so is set before they read the record
// through it; that order must stay.
HVSpell::HVSpell(HVBattleField& battlefield, HVCamp camp, float deploySecs, int32_t unitId, int32_t cardLevel,
                 int32_t uid, Vector2 position, int32_t targetUid, Vector2 dir,
                 std::shared_ptr<const HVCustomData> customData)
    : HVUnitBase(battlefield, camp, deploySecs, unitId, cardLevel, uid, std::move(customData)),
      SpellUnitData(dynamic_cast<const HVSpellData*>(UnitData)),
      TargetUid(targetUid),
      _pos(position),
      _spellDir(dir),
      _channelTimesLeft(SpellUnitData->ChannelNum),
      _channelSecsLeft(SpellUnitData->ChannelPeriod) {
    // The actions capture this, so the spell must stay at its address while they can be called.
    ActionMap["DoSomething"] = [this] { return _behaveActionDoSomething(); };
    ActionMap["Disappear"] = [this] {
        ForceDisappear();
        return BehaviorReturnCode::Success;
    };
    SetupBehaviorTree();
}

void HVSpell::ForceDisappear() {
    if (IsDebug) Logger().Info("[{0}._behaveActionDisappear]", *this);
    _battlefield->SetDead(*this);
}

BehaviorReturnCode HVSpell::_behaveActionDoSomething() {
    // A spell without channelling casts and reports Failure at once, the same code with which a
    // channel ends.
    if (SpellUnitData->ChannelNum != 0) return _channelLoop();
    _battlefield->OnSpell(*this, _spellDir);
    return BehaviorReturnCode::Failure;
}

BehaviorReturnCode HVSpell::_channelLoop() {
    _channelSecsLeft -= BattleRules::WorldStepDeltaSec;
    // Repeated float subtraction seldom lands exactly on zero, so a remainder within SecsThreshold
    // counts as the end of the period.
    if (std::abs(_channelSecsLeft) < BattleRules::SecsThreshold) {
        --_channelTimesLeft;
        _channelSecsLeft = SpellUnitData->ChannelPeriod;
        Logger().Debug("[{0}._channelLoop] _channelTimesLeft = {1}", *this, _channelTimesLeft);
        // The cast comes before the move, so the first one happens where the spell was placed.
        // ChannelSpeed is therefore a distance per cast, not per second.
        _battlefield->OnSpell(*this, _spellDir);
        switch (SpellUnitData->ChannelDir) {
            case HVSpellChannelDirType::MoveByDir: _pos += _spellDir * SpellUnitData->ChannelSpeed; break;
            case HVSpellChannelDirType::MoveToEnemyCamp:
                _pos.Y += BattleRules::Get().MoveInfo(OwnCamp).YSpeedFactor * SpellUnitData->ChannelSpeed;
                break;
            default: break;
        }
    }
    // Success means that casts are still to come: with a ChannelNum of 3, the calls report Success
    // until the third cast, which reports Failure.
    return _channelTimesLeft != 0 ? BehaviorReturnCode::Success : BehaviorReturnCode::Failure;
}

void HVSpell::AddTo(StateDigest& digest) const {
    HVUnitBase::AddTo(digest);
    // The direction is left out, as it doesn't change after construction.
    digest.Add(_pos);
    digest.Add(_channelTimesLeft);
    digest.Add(_channelSecsLeft);
}

}  // namespace Tavro::Gameplay::Halvane
