/*
 * Takes units off the field in two stages. During a tick the setters only mark a uid in the set
 * for its reason; StepOfRemoveUnit later drains those sets, pass after pass, until no marks are
 * left. A unit marked for several reasons leaves for one of them. The handler for that reason
 * settles skills, buffs or territory, raises the event while the unit is still in _unitMap, and
 * then calls RemoveUnit, which moves it to _unitMapTrash.
 */
#include "simulation/battle_field.h"
#include "simulation/monster.h"

namespace Tavro::Gameplay::Halvane {

void HVBattleField::SetVanish(const HVUnitBase& unit) {
    Logger->Debug("[{0}.SetVanish] {1}", *this, unit);
    PreSet(Leaving::Vanish).insert(unit.Uid);
}

void HVBattleField::SetDead(const HVUnitBase& unit) {
    Logger->Debug("[{0}.SetDead] {1}", *this, unit);
    PreSet(Leaving::Dead).insert(unit.Uid);
}

void HVBattleField::SetTouchDown(const HVUnitBase& unit) {
    Logger->Debug("[{0}.SetTouchDown] {1}", *this, unit);
    PreSet(Leaving::TouchDown).insert(unit.Uid);
}

void HVBattleField::SetTimeout(const HVUnitBase& unit) {
    Logger->Debug("[{0}.SetTimeout] {1}", *this, unit);
    PreSet(Leaving::Timeout).insert(unit.Uid);
}

bool HVBattleField::IsTouchingDown(int32_t uid) const { return PreSet(Leaving::TouchDown).contains(uid); }

void HVBattleField::StepOfRemoveUnit() {
    // Indexed by kind, like _leavingPreSets, so the texts must stand in the order of the Leaving
    // values.
    static constexpr std::array<std::string_view, LeavingKinds> Recursive = {
        "[{0}.StepOfRemoveUnit] Recursive _vanishUnitUidPreSet uid = {1}",
        "[{0}.StepOfRemoveUnit] Recursive _deadUnitUidPreSet uid = {1}",
        "[{0}.StepOfRemoveUnit] Recursive _touchdownUnitUidPreSet uid = {1}",
        "[{0}.StepOfRemoveUnit] Recursive _timeoutUnitUidPreSet uid = {1}"};

    // What happens as units leave may mark others; they leave in a further pass of the same tick.
    while (true) {
        // The uids are copied out first, because the handlers below may add marks to the sets
        // while these lists are being walked.
        std::array<std::vector<int32_t>, LeavingKinds> leaving;
        bool isAnyLeaving = false;
        for (size_t kind = 0; kind < LeavingKinds; ++kind) {
            for (const int32_t uid : _leavingPreSets[kind]) {
                // A uid marked under kinds 1 and 3 goes into leaving[1] only, so it is handled and
                // removed once in this pass.
                if (!IsMarkedBefore(uid, kind)) leaving[kind].push_back(uid);
            }
            isAnyLeaving = isAnyLeaving || !leaving[kind].empty();
        }
        if (!isAnyLeaving) return;
        // Cleared before the handlers run, so that whatever the sets hold afterwards was marked by
        // them. Clearing later would lose those marks.
        for (auto& marked : _leavingPreSets)
            marked.clear();

        for (const int32_t uid : leaving[static_cast<size_t>(Leaving::Vanish)])
            StepOfVanish(uid);
        for (const int32_t uid : leaving[static_cast<size_t>(Leaving::Dead)])
            StepOfDead(uid);
        for (const int32_t uid : leaving[static_cast<size_t>(Leaving::TouchDown)])
            StepOfTouchDown(uid);
        for (const int32_t uid : leaving[static_cast<size_t>(Leaving::Timeout)])
            StepOfTimeout(uid);

        // These marks are only logged here and stay in the sets; the next pass takes them up.
        for (size_t kind = 0; kind < LeavingKinds; ++kind) {
            for (const int32_t uid : _leavingPreSets[kind])
                Logger->Error(Recursive[kind], *this, uid);
        }
    }
}

/// Whether a unit marked for one reason leaves for a weightier one.
bool HVBattleField::IsMarkedBefore(int32_t uid, size_t kind) const {
    // A lower index weighs more, so kind 0 is never outranked.
    for (size_t weightier = 0; weightier < kind; ++weightier) {
        if (_leavingPreSets[weightier].contains(uid)) return true;
    }
    return false;
}

void HVBattleField::StepOfVanish(int32_t uid) {
    if (auto* entity = TryGetEntityUnit(uid)) _buffManager.DisableEntityUnitAllBuff(*entity);
    Logger->Debug("[{0}.StepOfVanish] uid = {1}", *this, uid);
    Raise(OnUnitVanishEvent, uid);
    if (!RemoveUnit(uid)) Logger->Error("[{0}.StepOfVanish] RemoveUnit Failed", *this);
}

void HVBattleField::StepOfDead(int32_t uid) {
    if (auto* entity = TryGetEntityUnit(uid)) {
        // Buff values are calculated before the Death skills and the buffs disabled only after
        // them, so the skills run while the unit still has its buffs.
        _buffManager.CalcEntityBuffValue(*entity);
        entity->TryTriggerSkills(HVSkillTriggerType::Death);
        _buffManager.DisableEntityUnitAllBuff(*entity);
    }
    Logger->Debug("[{0}.StepOfDead] uid = {1}", *this, uid);
    Raise(OnUnitDeadEvent, uid);
    if (!RemoveUnit(uid)) Logger->Error("[{0}.StepOfDead] RemoveUnit Failed", *this);
}

void HVBattleField::StepOfTouchDown(int32_t uid) {
    auto* unit = FindUnit(uid);
    auto* monster = unit ? unit->AsMonster() : nullptr;
    // Anything but a monster stays on the field, as its mark has already been cleared.
    if (!monster) return;
    const auto& record = *monster->EntityUnitData;
    const bool takesTerritory = record.TerritoryRange > 0.0f;
    // Needs the monster's position, so it comes before RemoveUnit destroys the body.
    if (takesTerritory) SetRangeGrid(monster->GetPos(), record.TerritoryCover, monster->Scale, monster->OwnCamp, true);
    _buffManager.DisableEntityUnitAllBuff(*monster);
    // A monster without a territory range leaves as if it had vanished, and listeners get the
    // vanish event.
    Raise(takesTerritory ? OnUnitTouchDownEvent : OnUnitVanishEvent, uid);
    if (!RemoveUnit(uid)) Logger->Error("[{0}.StepOfTouchDown] RemoveUnit Failed", *this);
}

void HVBattleField::StepOfTimeout(int32_t uid) {
    if (auto* entity = TryGetEntityUnit(uid)) {
        // Death skills fire on a timeout too, but without the buff calculation that StepOfDead
        // makes first.
        entity->TryTriggerSkills(HVSkillTriggerType::Death);
        _buffManager.DisableEntityUnitAllBuff(*entity);
    }
    Logger->Debug("[{0}.StepOfTimeout] uid = {1}", *this, uid);
    Raise(OnUnitTimeoutEvent, uid);
    if (!RemoveUnit(uid)) Logger->Error("[{0}.StepOfTimeout] RemoveUnit Failed", *this);
}

bool HVBattleField::RemoveUnit(int32_t uid) {
    const auto* found = _unitMap.Find(uid);
    if (!found) {
        Logger->Error("[{0}.RemoveUnit] no unit @ uid = {1}", *this, uid);
        return false;
    }
    // Copied out before the erase, since found points at the map's own entry.
    const auto unit = *found;
    _unitMap.erase(uid);
    Logger->Debug("[{0}.RemoveUnit] {1} removed", *this, *unit);
    if (auto* entity = unit->AsEntityUnit()) entity->DestroyWorldBody();
    _unitMapTrash.emplace(uid, unit);
    return true;
}

}  // namespace Tavro::Gameplay::Halvane
