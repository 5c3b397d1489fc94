/*
 * Keeps the buffs of units and camps and the auras, and turns them into summed values and effects.
 * AddBuff puts states into the lists, the Calc methods rebuild the holders' values from them and
 * run periodic effects, and Step lets time pass, ends what has run out and drops auras whose
 * generator is gone. An aura acts by giving units in range a buff of their own. CheckChanges
 * compares a unit's new values with its old ones and triggers what follows, such as the start or
 * end of a freeze. Effects and events can call back into the lists, so the loops around them work
 * on copies or indexes.
 */
#include "simulation/buff_manager.h"

#include <algorithm>

#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"
#include "simulation/state_digest.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// A buff without a period gets TickEnd as its seconds. Since a tick takes off a tenth of a second,
// a TickEnd of 3000 would last 30000 ticks, well past that tick.
float PeriodOf(const HVBuffData& buff) {
    return buff.PeriodSecs > 0.0f ? buff.PeriodSecs : static_cast<float>(BattleRules::Get().TickEnd);
}

/// Counts down to the next periodic effect and runs it when it is due. What is left below 0 carries over.
template <class Effect>
void StepOfPeriodicEffect(HVBuffState& state, const Effect& runEffect) {
    const auto* buff = HVUnitDataMgr::GetBuffData(state.BuffId, state.BuffLv);
    if (!buff || buff->CirculateAffectFrequency <= 0.0f) return;
    // A tick either counts down or runs the effect. With a frequency of 0.25 the rest goes 0.15,
    // 0.05, -0.05; the fourth tick runs the effect and leaves 0.20, so the overshoot shortens the
    // next wait.
    if (state.CirculateAffectSecs > 0.0f) {
        state.CirculateAffectSecs -= BattleRules::WorldStepDeltaSec;
        return;
    }
    runEffect(*buff);
    state.CirculateAffectSecs += buff->CirculateAffectFrequency;
}

/// An affect of a buff on its own holder.
SpellAffectCall OnHolder(const HVEntityUnit& unit, const HVBuffState& state) {
    // The holder is both source and single target, whoever gave the buff, so the affect counts as
    // coming from the holder's own camp.
    return {.SrcUnitUid = unit.Uid,
            .SrcCamp = unit.OwnCamp,
            .Pos = unit.GetPos(),
            .IsSingle = true,
            .SingleTargetUnitUid = unit.Uid,
            .AffectRatio = state.AffectRatio};
}

}  // namespace

std::string ToText(const HVBuffState& state) {
    if (state.GeneratorUnitUid < 1) {
        return Foundation::Format("HVBuffState-Buff({0}/SecLeft = {1})", static_cast<HVBuffId>(state.BuffId),
                                  state.RemainSecs);
    }
    return Foundation::Format("HVBuffState-Aura({0}/UID = {1})", static_cast<HVBuffId>(state.BuffId),
                              state.GeneratorUnitUid);
}

// Adding.

HVBuffState* HVBuffManager::AddBuff(HVEntityUnit* unit, BuffList& list, HVTargetCampType targetCampType, int32_t buffId,
                                    int32_t buffLv, int32_t generatorUnitUid, float affectRatio) {
    const auto* buff = HVUnitDataMgr::GetBuffData(buffId, buffLv);
    if (!buff) {
        Logger().Error("[BuffManage@{0}.AddBuff] invalid id = {1}", _battlefield, buffId);
        return nullptr;
    }
    const auto isSameBuff = [&](const auto& state) { return state->BuffId == buffId; };
    HVBuffState* added = nullptr;
    // StackLimit picks the rule for a repeated id: 0 keeps one state and renews it, a positive
    // number caps the states from one generator, and a negative one adds a state without a cap.
    if (buff->StackLimit == 0) {
        const auto found = std::ranges::find_if(list, isSameBuff);
        if (found != list.end()) {
            added = found->get();
            added->RemainSecs = PeriodOf(*buff);
            // A renewed state waits a full interval for its next periodic effect, while a new one
            // starts from CirculateAffectStart. Level, generator and affect ratio stay those of
            // the first giver.
            added->CirculateAffectSecs = buff->CirculateAffectFrequency;
            added->CanInherit = buff->CanInherit;
        }
    } else if (buff->StackLimit > 0) {
        const auto count = std::ranges::count_if(
            list, [&](const auto& state) { return isSameBuff(state) && state->GeneratorUnitUid == generatorUnitUid; });
        // The cap counts per generator: with a limit of 2, two units can put four states on one
        // holder. At the cap nothing is added and the time left of the existing states isn't
        // renewed.
        if (count >= buff->StackLimit) return nullptr;
    }
    if (!added) {
        // The state lives on the heap, so the returned pointer outlasts any growth of the list,
        // though not the removal of the state. Triggers are attached just for a new state on a
        // unit; camps and auras pass null.
        added = list.emplace_back(std::make_shared<HVBuffState>(
                                      HVBuffState{buffId, buffLv, PeriodOf(*buff), buff->CirculateAffectStart,
                                                  generatorUnitUid, buff->CanInherit, targetCampType, affectRatio}))
                    .get();
        if (unit) AttachTriggers(*unit, *buff);
    }
    Logger().Debug("[BuffManager@{0}.AddBuff] state = {1}", _battlefield, *added);
    return added;
}

void HVBuffManager::AttachTriggers(HVEntityUnit& unit, const HVBuffData& buff) {
    for (const int32_t triggerId : buff.AttachSkillTrigger)
        unit.AddTriggerSkill(triggerId, buff.Level, 0);
}

void HVBuffManager::AddEntityBuff(HVEntityUnit& unit, int32_t buffId, int32_t buffLv, float affectRatio,
                                  int32_t generatorUnitUid) {
    Logger().Debug("[BuffManager@{0}.AddEntityBuff] entityUnit = {1}, buffId = {2}", _battlefield, unit, buffId);
    const auto list = ListOf(_buffOnEntityUnit, unit.Uid);
    // A renewed buff also sends the event, as AddBuff returns its state. One refused by the stack
    // limit or with an unknown id doesn't.
    if (AddBuff(&unit, *list, HVTargetCampType::Friend, buffId, buffLv, generatorUnitUid, affectRatio)) {
        unit.BuffTriggerEvent(buffId, buffLv, true);
    }
}

void HVBuffManager::AddAuraBuff(const HVEntityUnit& unit, HVTargetCampType targetCampType, int32_t buffId,
                                int32_t buffLv, float affectRatio) {
    Logger().Debug("[BuffManager@{0}.AddAuraBuff] entity = {1}, buffId = {2}", _battlefield, unit, buffId);
    AddBuff(nullptr, _auraData, targetCampType, buffId, buffLv, unit.Uid, affectRatio);
}

void HVBuffManager::AddCampBuff(HVCamp camp, int32_t buffId, int32_t buffLv, float affectRatio,
                                const HVEntityUnit& generatorUnit) {
    Logger().Debug("[BuffManager@{0}.AddCampBuff] camp = {1}, buffId = {2}", _battlefield, camp, buffId);
    AddBuff(nullptr, *ListOf(_buffOnCamp, camp), HVTargetCampType::Friend, buffId, buffLv, generatorUnit.Uid,
            affectRatio);
}

void HVBuffManager::SetEntityUnitBuffExchange(int32_t srcUid) {
    // This shares the list and doesn't copy it. The exchange entry keeps it alive when
    // DisableEntityUnitAllBuff drops the unit's own entry, so this has to be called before that.
    if (const auto* list = _buffOnEntityUnit.Find(srcUid)) _buffOnEntityUnitExchange[srcUid] = *list;
}

bool HVBuffManager::GetEntityUnitBuffExchange(HVEntityUnit& unit, int32_t srcUid) {
    const auto* kept = _buffOnEntityUnitExchange.Find(srcUid);
    if (!kept) return false;
    // Works on a copy, because the events below may change the list that is being handed over.
    const BuffList states = **kept;
    auto& logger = Foundation::ShareLogger::Instance();
    const auto list = ListOf(_buffOnEntityUnit, unit.Uid);
    for (const auto& state : states) {
        if (!state->CanInherit) {
            logger.Debug("Try get Exchange Buff {0}, {1} but cannot be inherited", state->BuffId, state->BuffLv);
            continue;
        }
        logger.Debug("Got Exchange Buff {0}, {1}", state->BuffId, state->BuffLv);
        // The state itself moves over with its time left, generator and ratio. It doesn't pass
        // through AddBuff, so stack limits aren't applied and an equal buff on the new holder
        // isn't renewed.
        list->push_back(state);
        if (const auto* buff = HVUnitDataMgr::GetBuffData(state->BuffId, state->BuffLv)) AttachTriggers(unit, *buff);
        unit.BuffTriggerEvent(state->BuffId, state->BuffLv, true);
    }
    // The kept list can be claimed once; a second call for the same uid returns false. The result
    // is true even if no buff could be inherited.
    _buffOnEntityUnitExchange.erase(srcUid);
    return true;
}

// Removing.

bool HVBuffManager::RemoveEntityUnitSingleBuff(HVEntityUnit& unit, int32_t buffId) {
    const auto* list = _buffOnEntityUnit.Find(unit.Uid);
    if (!list) return false;
    // Collected before erasing, so that the events can go out afterwards, when the list no longer
    // holds these states. Every stack of the id goes, whoever gave it.
    const auto removed = GetEntityUnitBuffsOfId(unit, buffId);
    std::erase_if(**list, [buffId](const auto& state) { return state->BuffId == buffId; });
    for (const auto& state : removed)
        unit.BuffTriggerEvent(state->BuffId, state->BuffLv, false);
    return !removed.empty();
}

void HVBuffManager::DisableEntityUnitAllBuff(HVEntityUnit& unit) {
    if (const auto* list = _buffOnEntityUnit.Find(unit.Uid)) {
        for (const auto& state : BuffList(**list))
            unit.BuffTriggerEvent(state->BuffId, state->BuffLv, false);
    }
    // With the values cleared, CheckChanges sees each flag that was set in the old values as ended
    // and undoes its consequences, such as a freeze.
    unit.OwnBuffValue.Clear();
    CheckChanges(unit);
    _buffOnEntityUnit.erase(unit.Uid);
}

// The parts of a tick.

void HVBuffManager::CalcAllEntityBuff() {
    for (const auto& [uid, unit] : _battlefield.UnitMap()) {
        if (auto* entity = unit->AsEntityUnit()) CalcEntityBuffValue(*entity);
    }
}

void HVBuffManager::CalcEntityBuffValue(HVEntityUnit& unit) {
    unit.OwnBuffValue.Clear();
    // Auras come first: they may give the unit a buff, or even its first list, and that buff then
    // counts in the sum of this same tick.
    for (size_t i = 0; i < _auraData.size(); ++i)
        CalcAuraBuff(unit, *_auraData[i]);
    if (const auto* found = _buffOnEntityUnit.Find(unit.Uid)) {
        // Holding the list and each state by shared pointer keeps them alive if a periodic effect
        // removes the buff or drops the unit's entry.
        const SharedList list = *found;
        for (size_t i = 0; i < list->size(); ++i) {  // periodic effects may add further ones
            const auto state = (*list)[i];
            unit.OwnBuffValue.SumUp(state->BuffId, state->BuffLv);
            StepOfPeriodicEffect(*state, [&](const HVBuffData& buff) { RunPeriodicEffect(unit, *state, buff); });
        }
    }
    CheckChanges(unit);
    // The old values are replaced last, since CheckChanges needs them to tell what began and what
    // ended.
    unit.OwnBuffValueOld.CopyFrom(unit.OwnBuffValue);
}

void HVBuffManager::CalcAuraBuff(HVEntityUnit& unit, const HVBuffState& aura) {
    const auto* generator = _battlefield.TryGetEntityUnit(aura.GeneratorUnitUid);
    if (!generator) return;
    switch (aura.TargetCampType) {
        case HVTargetCampType::Enemy:
            if (HVUtility::IsFriendlyCamp(unit, *generator)) return;
            break;
        case HVTargetCampType::Friend:
            if (HVUtility::IsEnemyCamp(unit, *generator)) return;
            break;
        case HVTargetCampType::Both: break;
        case HVTargetCampType::FriendWithoutSelf:  // of either camp
            if (&unit == generator) return;
            break;
        default:
            Logger().Error("[{0}.CalcAuraBuff] BuffId = {1}, TargetCampType = {2}", "HVBuffManager", aura.BuffId,
                           aura.TargetCampType);
            return;
    }
    if (unit.DistBetweenPoint(generator->GetPos()) > generator->EntityUnitData->AuraRadius) return;
    // A unit that already has this aura's buff from this generator just gets its time reset, with
    // no new state and no event. Step doesn't count down the aura's own time, so after leaving the
    // range the unit keeps the buff for one full period.
    if (const auto* list = _buffOnEntityUnit.Find(unit.Uid)) {
        const auto own = std::ranges::find_if(**list, [&](const auto& state) {
            return state->BuffId == aura.BuffId && state->GeneratorUnitUid == aura.GeneratorUnitUid;
        });
        if (own != (*list)->end()) {
            (*own)->RemainSecs = aura.RemainSecs;
            return;
        }
    }
    AddEntityBuff(unit, aura.BuffId, aura.BuffLv, aura.AffectRatio, aura.GeneratorUnitUid);
}

void HVBuffManager::RunPeriodicEffect(HVEntityUnit& unit, const HVBuffState& state, const HVBuffData& buff) {
    const auto& arguments = buff.CirculateAffectArgs;
    // Player1 faces towards larger Y and Player2 towards smaller Y, so offsets ahead of the unit
    // change sign with the camp.
    const float forward = unit.OwnCamp == HVCamp::Player1 ? 1.0f : -1.0f;
    if (const auto* hp = ArgAs<HVBuffCirculateArgsOfHp>(arguments)) {
        if (hp->HpVariety < 0) {
            // A negative HpVariety is a loss and is committed as a positive amount: -30 becomes 30
            // damage.
            _battlefield.CommitDamage(unit.Uid, -hp->HpVariety, HVEffectSourceType::Buff, false, -1, -1, -1);
        }
    } else if (const auto* summon = ArgAs<HVBuffCirculateArgsOfSummon>(arguments)) {
        // The offset is measured from the unit's edge. At Y = 10 with radius 0.5 and offset 1,
        // Player1 deploys at 11.5 and Player2 at 8.5. The spell below measures from the centre
        // instead.
        const float ahead = forward * (unit.EntityUnitData->Radius + summon->PosOffsetY);
        _battlefield.SetAutomaticDeploy(
            {unit.OwnCamp, summon->CardId, summon->CardLevel, {unit.GetPos().X, unit.GetPos().Y + ahead}});
    } else if (const auto* spell = ArgAs<HVBuffCirculateArgsOfDeploySpell>(arguments)) {
        const float ahead = forward * spell->PosOffsetY;
        HVAutoDeployInfoData deploy(unit.OwnCamp, spell->CardId, spell->CardLevel,
                                    {unit.GetPos().X, unit.GetPos().Y + ahead});
        deploy.DelaySecs = spell->DelaySecs;
        _battlefield.SetAutomaticDeploy(std::move(deploy));
    } else if (const auto* trigger = ArgAs<HVBuffCirculateArgsOfTriggerSpellAffect>(arguments)) {
        _battlefield.CommitSpellAffect(trigger->SpellAffectId, state.BuffLv, OnHolder(unit, state));
    }
}

void HVBuffManager::CalcAllCampBuff() {
    // Step leaves an emptied list in the map, so a camp whose last buff has ended still comes by
    // here and has its value cleared.
    for (const auto& [camp, list] : _buffOnCamp) {
        auto& value = _campBuffValue[static_cast<size_t>(camp)];
        value.Clear();
        for (const auto& state : *list) {
            value.SumUp(state->BuffId, state->BuffLv);
            StepOfPeriodicEffect(*state, [](const HVBuffData&) {});  // a camp has no place for one
        }
    }
}

void HVBuffManager::Step() {
    for (const auto& [camp, list] : _buffOnCamp)
        ClearRunOut(*list, nullptr);

    // What runs out may give buffs to units that had none; those lists wait for the next tick.
    _stepping.clear();
    // The snapshot shares the lists, so one stays valid even if its entry is erased from the map
    // while buffs run out.
    for (const auto& [uid, list] : _buffOnEntityUnit)
        _stepping.emplace_back(uid, list);
    for (const auto& [uid, list] : _stepping) {
        if (auto* unit = _battlefield.TryGetEntityUnit(uid)) ClearRunOut(*list, unit);
    }
    // Entries of units that are gone are dropped after the walk, since the effects run there may
    // have changed which units exist.
    for (const auto& [uid, list] : _stepping) {
        if (!_battlefield.TryGetEntityUnit(uid)) _buffOnEntityUnit.erase(uid);
    }

    // Auras end with their generator and not by time. Going backwards keeps the remaining indexes
    // right after an erase.
    for (size_t i = _auraData.size(); i-- > 0;) {
        if (_battlefield.FindUnit(_auraData[i]->GeneratorUnitUid)) continue;
        Logger().Debug("[BuffManager@{0}.Step] Aura removed state = {1}", _battlefield, *_auraData[i]);
        _auraData.erase(_auraData.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

/// Time passes for a list, from its end. Buffs of a camp also end with the unit that gave them.
void HVBuffManager::ClearRunOut(BuffList& list, HVEntityUnit* owner) {
    BuffList ended;
    // This member buffer is reused from call to call, and the references below point into it, so
    // ClearRunOut must not be entered again while it runs.
    _walked = list;  // what runs out may change the list
    const auto find = [&](size_t i) {
        // The state is usually still at its old index; a search through the list is needed just
        // when something was inserted or removed before it.
        const bool isInPlace = i < list.size() && list[i] == _walked[i];
        return isInPlace ? list.begin() + static_cast<std::ptrdiff_t>(i) : std::ranges::find(list, _walked[i]);
    };
    for (size_t i = _walked.size(); i-- > 0;) {
        const auto& state = _walked[i];
        // An earlier buff's final affect may already have removed this one; then it neither ages
        // nor runs out here.
        if (find(i) == list.end()) continue;
        // With 0.25 seconds left the rest goes 0.15, 0.05, -0.05, so the buff ends on the third
        // tick.
        state->RemainSecs -= BattleRules::WorldStepDeltaSec;
        if (state->RemainSecs <= 0.0f) {
            if (owner) RunOut(*state, *owner);
        } else if (owner || _battlefield.FindUnit(state->GeneratorUnitUid)) {
            continue;
        }
        // Looked up again because RunOut may have moved the state or removed it from the list. The
        // walked copy keeps it alive until its event is sent.
        const auto found = find(i);
        if (found != list.end()) list.erase(found);
        ended.push_back(state);
    }
    if (!owner) return;
    // The states were gathered from the end, so going backwards again restores list order: if A
    // and C of A, B, C end, A's event comes first. Events wait until the walk is over, so that
    // handlers find the ended buffs gone.
    for (size_t i = ended.size(); i-- > 0;)
        owner->BuffTriggerEvent(ended[i]->BuffId, ended[i]->BuffLv, false);
}

void HVBuffManager::RunOut(const HVBuffState& state, HVEntityUnit& owner) {
    const auto* buff = HVUnitDataMgr::GetBuffData(state.BuffId, state.BuffLv);
    if (!buff) return;
    // The final affects are committed while the state is still in the holder's list and its
    // triggers are still attached.
    for (const int32_t affectId : buff->FinalAffect)
        _battlefield.CommitSpellAffect(affectId, state.BuffLv, OnHolder(owner, state));
    for (const int32_t triggerId : buff->AttachSkillTrigger)
        owner.RemoveTriggerSkill(triggerId);
}

// What follows from changed values.

void HVBuffManager::CheckChanges(HVEntityUnit& unit) {
    if (unit.OwnBuffValue == unit.OwnBuffValueOld) return;
    const HVBuffValue before = unit.OwnBuffValueOld;
    // Flags are sums over all buffs, so just the step between zero and non-zero counts: a second
    // freeze that lifts the sum from 1 to 2 changes nothing, nor does the end of one of the two.
    const auto changed = [&](HVBuffType type) { return (before[type] != 0) != (unit.OwnBuffValue[type] != 0); };
    using enum HVBuffType;
    if (changed(IgnoreEnemyFlag) && before[IgnoreEnemyFlag] == 0) unit.CancelAttackTarget(false, false);
    if (changed(FrozenFlag)) OnInactiveChange(unit, HVInactiveType::Frozen, before[FrozenFlag] == 0);
    if (changed(DazeFlag)) OnInactiveChange(unit, HVInactiveType::Daze, before[DazeFlag] == 0);
    // Mind control is compared by value and not as on or off, so a change from 1 to 2 is also
    // followed up.
    if (before[MindControlledFlag] != unit.OwnBuffValue[MindControlledFlag]) OnMindControlChange(unit);
    if (changed(ImprisonFlag)) OnInactiveChange(unit, HVInactiveType::Imprison, before[ImprisonFlag] == 0);
}

void HVBuffManager::OnInactiveChange(HVEntityUnit& unit, HVInactiveType type, bool isActive) {
    // An end isn't passed on while the unit is still inactive for another reason: if a daze
    // outlasts a freeze, the end of the freeze sends no event. A beginning is always passed on.
    if (!isActive && unit.IsInactive()) return;
    if (type == HVInactiveType::Imprison) {
        if (isActive) {
            unit.ReGenBodyInPhysicsSelf(true);
        } else {
            unit.ReGenBodyInPhysicsSelf();
        }
    }
    unit.InactiveTriggerEvent(isActive, type);
}

void HVBuffManager::OnMindControlChange(HVEntityUnit& unit) {
    if (!unit.AttackTarget()) return;
    if (HVUtility::IsFriendlyCamp(unit, *unit.AttackTarget())) unit.CancelAttackTarget(false, false);
    // The other direction: units that target this one drop it if the two now count as friendly.
    for (const auto& [uid, other] : _battlefield.UnitMap()) {
        auto* attacker = other->AsEntityUnit();
        if (attacker && attacker->AttackTarget() == &unit && HVUtility::IsFriendlyCamp(*attacker, unit)) {
            attacker->CancelAttackTarget(false, false);
        }
    }
}

// Questions.

const HVBuffManager::BuffList* HVBuffManager::GetEntityUnitBuffs(const HVEntityUnit& unit) const {
    const auto* list = _buffOnEntityUnit.Find(unit.Uid);
    return list ? list->get() : nullptr;
}

template <class Test>
HVBuffManager::BuffList HVBuffManager::BuffsOf(const HVEntityUnit& unit, const Test& test) const {
    // The result is a list of its own that shares the states, so a caller may remove buffs from
    // the unit while going through it.
    BuffList matching;
    if (const auto* list = GetEntityUnitBuffs(unit)) std::ranges::copy_if(*list, std::back_inserter(matching), test);
    return matching;
}

template <class Test>
bool HVBuffManager::AnyBuffOf(const HVEntityUnit& unit, const Test& test) const {
    // A unit without a list has no entry at all, which counts as no match.
    const auto* list = GetEntityUnitBuffs(unit);
    return list && std::ranges::any_of(*list, test);
}

HVBuffManager::BuffList HVBuffManager::GetEntityUnitBuffsOfAffectType(const HVEntityUnit& unit, HVBuffType type) const {
    return BuffsOf(unit, [type](const auto& s) { return IsBuffHasAffectType(s->BuffId, s->BuffLv, type); });
}

HVBuffManager::BuffList HVBuffManager::GetEntityUnitBuffsOfId(const HVEntityUnit& unit, int32_t buffId) const {
    return BuffsOf(unit, [buffId](const auto& state) { return state->BuffId == buffId; });
}

bool HVBuffManager::IsBuffHasAffectType(int32_t buffId, int32_t buffLv, HVBuffType type) {
    const auto* buff = HVUnitDataMgr::GetBuffData(buffId, buffLv);
    return buff && std::ranges::find(buff->AffectType, type) != buff->AffectType.end();
}

bool HVBuffManager::HasBuff(const HVEntityUnit& unit, int32_t buffId) const {
    return AnyBuffOf(unit, [buffId](const auto& state) { return state->BuffId == buffId; });
}

bool HVBuffManager::IsImmune(const HVEntityUnit& unit, int32_t spellAffectId, int32_t srcUid) const {
    return AnyBuffOf(unit, [&](const auto& state) {
        // Immunity holds against one source: a buff protects from the affect just when the unit
        // that gave the buff is also the source of the affect.
        if (state->GeneratorUnitUid != srcUid) return false;
        const auto* buff = HVUnitDataMgr::GetBuffData(state->BuffId, state->BuffLv);
        return buff && std::ranges::find(buff->AffectImmunity, spellAffectId) != buff->AffectImmunity.end();
    });
}

// Asks for the summed value and not for a buff in the list, so a sum of 0 or less counts as not
// having the type.
bool HVBuffManager::HasBuffByType(const HVEntityUnit& unit, HVBuffType type) const { return unit.BuffValue(type) > 0; }

bool HVBuffManager::HasDebuff(const HVEntityUnit& unit) const {
    return AnyBuffOf(unit, [](const auto& state) {
        const auto* buff = HVUnitDataMgr::GetBuffData(state->BuffId, state->BuffLv);
        return buff && !buff->IsBuff;
    });
}

bool HVBuffManager::HasDamageBoostOnDebuff(int32_t srcUid, const HVEntityUnit& target) const {
    const auto* source = _battlefield.TryGetEntityUnit(srcUid);
    // False once the source unit no longer exists, even if its damage is still on the way.
    return source && source->BuffValue(HVBuffType::DamageBoostOnDebuff) > 0 && HasDebuff(target);
}

void HVBuffManager::AddTo(StateDigest& digest) const {
    const auto addList = [&digest](const BuffList& list) {
        // The size goes in ahead of the states, so that the same states split differently between
        // neighbouring lists give a different input. The order of states counts too.
        digest.Add(list.size());
        for (const auto& state : list) {
            digest.Add(state->BuffId);
            digest.Add(state->BuffLv);
            digest.Add(state->RemainSecs);
            digest.Add(state->CirculateAffectSecs);
            digest.Add(state->GeneratorUnitUid);
        }
    };
    for (const auto& [uid, list] : _buffOnEntityUnit) {
        digest.Add(uid);
        addList(*list);
    }
    for (const auto& [camp, list] : _buffOnCamp) {
        digest.Add(camp);
        addList(*list);
    }
    addList(_auraData);
}

// The pointer is followed without a check, so the battle field needs its logger before buffs are
// added.
Foundation::ILogger& HVBuffManager::Logger() const { return *_battlefield.Logger; }

}  // namespace Tavro::Gameplay::Halvane
