/*
 * Keeps the battle's records in one store for the whole process and finds them by id and level.
 * Loading ends in StoreRecord, which puts a plain pointer in the table of the record's type and
 * keeps ownership in a separate list; look-ups end in Find, which logs a miss and returns null.
 * Monsters resolve patterns and triggers while they load, and cards check their units, so whatever
 * a record names must be stored before it. Loading has to be finished before other threads read,
 * because the store is shared without a lock.
 */
#include "simulation/catalogue/catalogue.h"

#include <array>
#include <stdexcept>
#include <string_view>
#include <tuple>
#include <vector>

#include "foundation/format.h"
#include "foundation/log.h"
#include "simulation/territory_cover.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::Format;
using Foundation::LogLevel;
using Foundation::ShareLogger;

template <class T>
using Records = HVUnitDataMgr::Records<T>;

struct Catalogue {
    // Table picks its entry by record type through std::get, so each type may occur only once in
    // this tuple; a duplicate would not compile.
    std::tuple<Records<HVCardData>, Records<HVUnitBaseData>, Records<HVSpellAffectData>, Records<HVBuffData>,
               Records<HVSkillData>, Records<HVAttackPatternData>, Records<HVSkillTriggerData>,
               Records<HVAutoDeployData>>
        Tables;
    /// Also those whose place a later one has taken: somebody may still hold them.
    std::vector<std::shared_ptr<const void>> Owned;
};

// Built on the first call, so the store exists whenever it is first needed, whatever the order in
// which other statics are initialised.
Catalogue& Data() {
    static Catalogue catalogue;
    return catalogue;
}

template <class T>
Records<T>& Table() {
    return std::get<Records<T>>(Data().Tables);
}

template <class T>
void StoreRecord(std::shared_ptr<const T> record) {
    // The plain pointer has to be taken before the move below empties record. Indexing creates the
    // id and level entries when they are new and overwrites the pointer when they are not.
    Table<T>()[record->Id][record->Level] = record.get();
    // A shared_ptr to const void still destroys the object as its original type, which lets
    // records of all types share this one list.
    Data().Owned.push_back(std::move(record));
}

template <class T>
void StoreRecord(T record) {
    // The argument is now a shared_ptr, for which the overload above is the more specialised
    // match, so this does not call itself.
    StoreRecord(std::make_shared<const T>(std::move(record)));
}

// Searches in two steps so that the log tells an unknown id from a known id without that level. If
// id 7 is stored at levels 1 and 2, asking for level 3 logs missingLevel, while asking for an
// unstored id 8 logs missingId.
template <class T>
const T* Find(int32_t id, int32_t level, std::string_view missingId, std::string_view missingLevel,
              LogLevel logLevel = LogLevel::Error) {
    const auto* levels = Table<T>().Find(id);
    if (!levels) {
        ShareLogger::Instance().Log(logLevel, missingId, id);
        return nullptr;
    }
    const auto* record = levels->Find(level);
    if (!record) {
        ShareLogger::Instance().Log(logLevel, missingLevel, id, level);
        return nullptr;
    }
    // The slot itself holds a pointer, so record points to a pointer and one dereference gives the
    // catalogue's own record, not a copy.
    return *record;
}

// Because this never returns, callers may use a pointer straight after the null check that leads
// here.
template <class... A>
[[noreturn]] void Refuse(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
    throw std::invalid_argument(Format(format, arguments...));
}

}  // namespace

const HVCardData* HVUnitDataMgr::GetCardData(int32_t cardId, int32_t level, bool isStrictMode) {
    return Find<HVCardData>(cardId, level, "[HVUnitDataMgr.GetCardData] no dataReturn @ cardId = {0}",
                            "[HVUnitDataMgr.GetCardData] no dataReturn @ cardId = {0}, level = {1}",
                            isStrictMode ? LogLevel::Error : LogLevel::Debug);
}

const HVUnitBaseData* HVUnitDataMgr::GetUnitData(int32_t unitId, int32_t level) {
    return Find<HVUnitBaseData>(unitId, level, "[HVUnitDataMgr.GetUnitData] no dataReturn @ unitId = {0}",
                                "[HVUnitDataMgr.GetUnitData] no dataReturn @ unitId = {0}, level = {1}");
}

const HVSpellAffectData* HVUnitDataMgr::GetSpellAffectData(int32_t spellAffectId, int32_t spellAffectLv) {
    return Find<HVSpellAffectData>(
        spellAffectId, spellAffectLv, "[HVUnitDataMgr.GetSpellAffectData] no dataReturn @ spellAffectId = {0}",
        "[HVUnitDataMgr.GetSpellAffectData] no dataReturn @ spellAffectId = {0}, level = {1}");
}

const HVBuffData* HVUnitDataMgr::GetBuffData(int32_t buffId, int32_t buffLv) {
    return Find<HVBuffData>(buffId, buffLv, "[HVUnitDataMgr.GetBuffData] no dataReturn @ buffId = {0}",
                            "[HVUnitDataMgr.GetBuffData] no dataReturn @ buffId = {0}, level = {1}");
}

const HVSkillData* HVUnitDataMgr::GetSkillData(int32_t skillId, int32_t skillLv) {
    return Find<HVSkillData>(skillId, skillLv, "[HVUnitDataMgr.GetSkillData] no dataReturn @ skillId = {0}",
                             "[HVUnitDataMgr.GetSkillData] no dataReturn @ skillId = {0}, level = {1}");
}

const HVAttackPatternData* HVUnitDataMgr::GetAttackPatternData(int32_t patternId, int32_t patternLv) {
    return Find<HVAttackPatternData>(
        patternId, patternLv, "[HVUnitDataMgr.GetAttackPatternData] no dataReturn @ patternId = {0}",
        "[HVUnitDataMgr.GetAttackPatternData] no dataReturn @ patternId = {0}, level = {1}");
}

const HVSkillTriggerData* HVUnitDataMgr::GetSkillTriggerData(int32_t skillTriggerId, int32_t skillTriggerLv) {
    return Find<HVSkillTriggerData>(
        skillTriggerId, skillTriggerLv, "[HVUnitDataMgr.GetSkillTriggerData] no dataReturn @ skillTriggerId = {0}",
        "[HVUnitDataMgr.GetSkillTriggerData] no dataReturn @ skillTriggerId = {0}, skillTriggerLv = {1}");
}

const HVAutoDeployData* HVUnitDataMgr::GetAutoDeployData(int32_t autoDeployId, int32_t autoDeployLv) {
    return Find<HVAutoDeployData>(autoDeployId, autoDeployLv,
                                  "[HVUnitDataMgr.GetAutoDeployData] no dataReturn @ autoDeployId = {0}",
                                  "[HVUnitDataMgr.GetAutoDeployData] no dataReturn @ autoDeployId = {0}, level = {1}");
}

const Records<HVCardData>& HVUnitDataMgr::CardData() { return Table<HVCardData>(); }
const Records<HVUnitBaseData>& HVUnitDataMgr::GetUnitEnumerator() { return Table<HVUnitBaseData>(); }

// Each profession allows exactly two elements: Sage accepts BlueVaries and WhiteLight and rejects
// RedStrength. A profession without an entry in the table accepts no element.
bool HVUnitDataMgr::CheckProfessionElement(HVProfession profession, HVElementType element) {
    using enum HVElementType;
    struct Elements {
        HVProfession Profession;
        HVElementType First, Second;
    };
    static constexpr std::array professionMap = {
        Elements{HVProfession::SwordMan, RedStrength, WhiteLight},
        Elements{HVProfession::Sage, BlueVaries, WhiteLight},
        Elements{HVProfession::Lich, BlackDarkness, BlueVaries},
        Elements{HVProfession::Druid, BlueVaries, GreenNature},
        Elements{HVProfession::Berserker, BlackDarkness, RedStrength},
        Elements{HVProfession::Elf, GreenNature, WhiteLight},
        Elements{HVProfession::Alchemist, BlackDarkness, WhiteLight},
        Elements{HVProfession::Barbarian, GreenNature, RedStrength},
        Elements{HVProfession::Witch, RedStrength, BlueVaries},
        Elements{HVProfession::Necromancer, GreenNature, BlackDarkness},
    };
    for (const auto& entry : professionMap) {
        // The first matching entry decides, so a second entry for the same profession would have
        // no effect.
        if (entry.Profession == profession) return element == entry.First || element == entry.Second;
    }
    return false;
}

void HVUnitDataMgr::ReloadSingleSkill(HVSkillData skill) { StoreRecord(std::move(skill)); }
void HVUnitDataMgr::ReloadSingleSkillTrigger(HVSkillTriggerData trigger) { StoreRecord(std::move(trigger)); }
void HVUnitDataMgr::ReloadSingleAttackPattern(HVAttackPatternData pattern) { StoreRecord(std::move(pattern)); }
void HVUnitDataMgr::ReloadSingleSpellAffect(HVSpellAffectData affect) { StoreRecord(std::move(affect)); }
void HVUnitDataMgr::ReloadSingleAutoDeploy(HVAutoDeployData deploy) { StoreRecord(std::move(deploy)); }
void HVUnitDataMgr::ReloadSingleBuff(HVBuffData buff) { StoreRecord(std::move(buff)); }
// Cards and units come as pointers to their base class around the full derived object. Passing
// them by value as the base would cut off the derived part, which JudgeCardType needs for its
// casts.
void HVUnitDataMgr::Store(std::shared_ptr<const HVCardData> card) { StoreRecord(std::move(card)); }
void HVUnitDataMgr::Store(std::shared_ptr<const HVUnitBaseData> unit) { StoreRecord(std::move(unit)); }

// Works on a local unit and stores nothing, so a row that is refused leaves the catalogue as it
// was.
HVEntityUnitData HVUnitDataMgr::ReloadSingleMonster(const IMonsterAttrData& row) {
    HVEntityUnitData unit;
    unit.UnitType = static_cast<HVUnitType>(row.UnitType);
    if (unit.UnitType != HVUnitType::Totem && unit.UnitType != HVUnitType::Monster) {
        Refuse("[HVUnitDataMgr.ReloadSingleMonster] Invalid HVUnitType={0} of the monsterID={1}.", row.UnitType,
               row.ID);
    }
    unit.Id = row.MonsterId;
    unit.Level = row.MonsterLv;
    unit.AiName = row.AiName;
    unit.MilitaryType = static_cast<HVMilitaryType>(row.MilitaryType);
    unit.TargetUnitType = static_cast<HVUnitType>(row.TargetUnitType);
    unit.TargetMilitaryType = static_cast<HVMilitaryType>(row.TargetMilitaryType);
    unit.TargetCampType = static_cast<HVTargetCampType>(row.TargetCampType);
    unit.Radius = row.Radius;
    unit.Radius2 = row.Radius2;
    unit.MoveSpeed = row.MoveSpeed;
    unit.TerritoryRange = row.TerritoryRange;
    unit.SearchRange = row.SearchRange;
    unit.AttackRange = row.AttackRange;
    unit.ChaseRange = row.ChaseRange;
    unit.AttackAoeMeleeOffset = row.AttackAoeMeleeOffset;
    unit.HpMax = row.HpMax;
    unit.ExistTime = row.ExistTime;
    unit.AuraRadius = row.AuraRadius;
    unit.TerritoryCover = HVUtility::GenTerritoryCover(row.TerritoryRange);

    for (const int32_t id : row.AttackPattern) {
        // The pattern is sought at the monster's own level. A miss is logged by the look-up, and
        // the exception then adds which monster row named it.
        const auto* pattern = GetAttackPatternData(id, unit.Level);
        if (!pattern) {
            Refuse("[HVUnitDataMgr.ReloadSingleMonster] Invalid AttackPatternID = {0} in the monsterID = {1}.", id,
                   row.ID);
        }
        // The unit keeps the pointer, not a copy. A pattern stored later under the same id and
        // level does not reach this unit, which goes on using the earlier record that Owned keeps
        // alive.
        unit.AttackPatternDatas.push_back(pattern);
    }
    for (const int32_t id : row.SkillTrigger) {
        const auto* trigger = GetSkillTriggerData(id, unit.Level);
        if (!trigger) {
            Refuse("[HVUnitDataMgr.ReloadSingleMonster] Invalid SkillTriggerID = {0} in the monsterID = {1}.", id,
                   row.ID);
        }
        // Checks the skill's id only, as the trigger names no level; a skill stored at any level
        // passes.
        if (!Table<HVSkillData>().contains(trigger->SkillId)) {
            Refuse(
                "[HVUnitDataMgr.ReloadSingleMonster] Invalid skillID = {0} in the monsterID = {1}, but not in the skill table.",
                trigger->SkillId, row.ID);
        }
        unit.SkillTriggerDatas.push_back(trigger);
    }
    // Has to follow the pattern loop, which fills the list tested here. A unit without targets may
    // go without patterns.
    if (unit.HasTargets() && unit.AttackPatternDatas.empty()) {
        Refuse(
            "[HVUnitDataMgr.ReloadSingleMonster] Invalid AttackPatternDatas for Attackable EntityUnit of the monsterID = {0}.",
            row.ID);
    }
    return unit;
}

// Fails in two ways: an undefined element returns false, so that the caller skips this card and
// loading goes on, while any other mismatch throws. The element is tested first, so such a card is
// skipped even if its lists do not match either.
bool HVUnitDataMgr::CheckMonsterCard(const HVMonsterCardData& card) {
    if (!Foundation::IsDefined(card.ElementType)) {
        ShareLogger::Instance().Error("[HVUnitDataMgr.ReloadSingleMonster] invalid ElementType = {0} @ ID = {1}",
                                      card.ElementType, card.Id);
        return false;
    }
    const size_t count = card.MonsterIds.size();
    // Must come before the loop, which uses the count of MonsterIds to index MonsterLvs: with
    // three ids and two levels it would read past the end.
    if (card.MonsterLvs.size() != count || card.PosXOffsets.size() != count || card.PosYOffsets.size() != count) {
        Refuse(
            "[HVUnitDataMgr.ReloadSingleMonsterCard] Invalid length between MonsterId.Length={0}, MonsterLv.Length={1}, PosXOffset.Length = {2} and PosYOffset.Length = {3} of ID: {4}",
            count, card.MonsterLvs.size(), card.PosXOffsets.size(), card.PosYOffsets.size(), card.Id);
    }
    for (size_t i = 0; i < count; ++i) {
        if (!GetUnitData(card.MonsterIds[i], card.MonsterLvs[i])) {
            Refuse("[HVUnitDataMgr.ReloadSingleMonsterCard] unitData is null @ ({0}, {1})", card.MonsterIds[i],
                   card.MonsterLvs[i]);
        }
    }
    if (card.UnitType != HVUnitType::Monster && card.UnitType != HVUnitType::Totem) {
        Refuse("[HVUnitDataMgr.ReloadSingleMonsterCard] Invalid type from {0} of ID:{1}, Level:{2}", card.UnitType,
               card.Id, card.Level);
    }
    return true;
}

// Replaces the store with an empty one and releases its ownership of every record, including those
// replaced earlier. Pointers from previous look-ups must not be used afterwards, nor units that
// hold pattern or trigger pointers.
void HVUnitDataMgr::Clear() { Data() = {}; }

}  // namespace Tavro::Gameplay::Halvane
