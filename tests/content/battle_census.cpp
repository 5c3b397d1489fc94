/*
 * Gathers what happens in a drill battle from three sources: handlers on the field and on each
 * deployed unit, the battle's log lines, and the command queue once the battle is over. The
 * results add up over all battles that one census watches.
 */
#include "content/battle_census.h"

#include "foundation/text.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"

namespace Tavro::Tools {

using namespace Gameplay::Halvane;
using Foundation::LogLevel;

void BattleCensus::LogReader::Write(LogLevel, std::string_view text) {
    // These texts must match the simulation's log lines to the letter. If the wording there
    // changes, the entries are silently missed.
    static constexpr std::string_view Trigger = ".TryTriggerSkills] skillTriggerType = ";
    static constexpr std::string_view Affect = ".OnSpellAffect] HVSpellAffectData(";
    if (const auto at = text.find(Trigger); at != text.npos) {
        _census.Triggers.emplace(text.substr(at + Trigger.size()));
    } else if (const auto found = text.find(Affect); found != text.npos) {
        const auto id = text.substr(found + Affect.size());
        int32_t affectId = 0;
        Foundation::ParseNumber(id.substr(0, id.find(')')), affectId);
        const auto* affect = HVUnitDataMgr::GetSpellAffectData(affectId, 1);
        // Affects aimed at a type of unit are left to the hit events in WatchUnit, so a log line
        // alone does not prove that they reached anybody.
        if (!affect || affect->TargetUnitType != HVUnitType::None) return;
        _census.Affects.insert(affectId);
        const auto* buff = ArgAs<HVSpellAffectArgsOfBuff>(affect->Arg);
        if (buff && affect->AffectType == HVSpellAffectType::CampBuff) _census.Buffs.insert(buff->BuffId);
    }
}

void BattleCensus::WatchUnit(HVUnitBase& unit) {
    Units.insert(unit.UnitData->Id);
    auto* entity = unit.AsEntityUnit();
    // Units that are not entities are noted as deployed but offer no events to follow.
    if (!entity) return;
    entity->OnUnitEffectHitEvent.Add([this](HVEffectSourceType source, int32_t id, int32_t) {
        if (source == HVEffectSourceType::SpellAffect || source == HVEffectSourceType::SpellAffectWithDamage) {
            Affects.insert(id);
        }
    });
    entity->OnSetBuffStateEvent.Add([this](int32_t, int32_t buffId, int32_t, bool isActive) {
        if (isActive) Buffs.insert(buffId);
    });
}

void BattleCensus::Watch(const Deck& deck1, const Deck& deck2, uint64_t seed) {
    // The log is declared before the battle, which holds a pointer to it, so it is destroyed after
    // it.
    LogReader log(*this);
    DrillBattle battle(deck1, deck2, seed, &log);
    auto& field = battle.Field();
    // The handlers have to be in place before PlayToEnd, or the first deployments would go
    // unnoticed.
    field.OnUnitDeployEvent.Add([this](int32_t, HVUnitBase& unit, float) { WatchUnit(unit); });
    field.OnUnitAutoDeployEvent.Add([this](int32_t, HVUnitBase& unit, float, int32_t) { WatchUnit(unit); });
    field.OnMissileEvent.Add(
        [this](const std::shared_ptr<HVMissile>& missile) { Missiles.insert(missile->TriggerSkill->ShiftType); });
    battle.PlayToEnd();

    for (const auto& [tick, commands] : field.CmdQueue) {
        for (const auto& command : commands)
            ++Cards[command.Card->CardId];
    }
}

}  // namespace Tavro::Tools
