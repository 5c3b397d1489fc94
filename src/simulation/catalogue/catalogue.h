#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <utility>

#include "foundation/slot_map.h"
#include "simulation/catalogue/catalogue_records.h"

namespace Tavro::Gameplay::Halvane {

/// The battle catalogue: every card, unit, skill, skill trigger, spell affect, attack pattern, auto deploy and buff, by
/// id and level. The data tables fill it once at start-up; from then on it is only read. A record lives as long as the
/// catalogue: nobody needs to own what a look-up returns.
class HVUnitDataMgr {
public:
    template <class T>
    using Levels = Foundation::SlotMap<int32_t, const T*>;
    /// Id, then level, in the order in which they were stored.
    template <class T>
    using Records = Foundation::SlotMap<int32_t, Levels<T>>;

    // Look-ups. What is missing is logged, and null.

    /// A miss is an error only in strict mode: some callers ask whether an id is a card.
    static const HVCardData* GetCardData(int32_t cardId, int32_t level, bool isStrictMode = false);
    static const HVUnitBaseData* GetUnitData(int32_t unitId, int32_t level);
    static const HVSpellAffectData* GetSpellAffectData(int32_t spellAffectId, int32_t spellAffectLv);
    static const HVBuffData* GetBuffData(int32_t buffId, int32_t buffLv);
    static const HVSkillData* GetSkillData(int32_t skillId, int32_t skillLv);
    static const HVAttackPatternData* GetAttackPatternData(int32_t patternId, int32_t patternLv);
    static const HVSkillTriggerData* GetSkillTriggerData(int32_t skillTriggerId, int32_t skillTriggerLv);
    static const HVAutoDeployData* GetAutoDeployData(int32_t autoDeployId, int32_t autoDeployLv);

    static const Records<HVCardData>& CardData();
    /// All units, spells included.
    static const Records<HVUnitBaseData>& GetUnitEnumerator();

    /// Whether a deck of that profession may hold cards of that element.
    static bool CheckProfessionElement(HVProfession profession, HVElementType element);

    // Loading, in this order. A later record of the same id and level takes the place of the earlier one. What does not
    // fit together throws std::invalid_argument.

    static void ReloadSingleSkill(HVSkillData skill);
    static void ReloadSingleSkillTrigger(HVSkillTriggerData trigger);
    static void ReloadSingleAttackPattern(HVAttackPatternData pattern);
    /// Builds and checks the unit of a row; the caller stores it, perhaps extended, with AddUnitData.
    static HVEntityUnitData ReloadSingleMonster(const IMonsterAttrData& row);
    /// Leaves out, with an error in the log, a card that has no element.
    template <std::derived_from<HVMonsterCardData> T>
    static void ReloadSingleMonsterCard(T card) {
        if (CheckMonsterCard(card)) AddCardData(std::move(card));
    }
    static void ReloadSingleSpellAffect(HVSpellAffectData affect);
    static void ReloadSingleSpell(HVSpellData spell) { AddUnitData(std::move(spell)); }
    template <std::derived_from<HVSpellCardData> T>
    static void ReloadSingleSpellCard(T card) {
        AddCardData(std::move(card));
    }
    static void ReloadSingleAutoDeploy(HVAutoDeployData deploy);
    static void ReloadSingleBuff(HVBuffData buff);

    template <std::derived_from<HVCardData> T>
    static void AddCardData(T card) {
        Store(std::shared_ptr<const HVCardData>(std::make_shared<const T>(std::move(card))));
    }
    template <std::derived_from<HVUnitBaseData> T>
    static void AddUnitData(T unit) {
        Store(std::shared_ptr<const HVUnitBaseData>(std::make_shared<const T>(std::move(unit))));
    }

    /// Ends all records, for programs that load another content. No battle field may exist.
    static void Clear();

private:
    static bool CheckMonsterCard(const HVMonsterCardData& card);
    static void Store(std::shared_ptr<const HVCardData> card);
    static void Store(std::shared_ptr<const HVUnitBaseData> unit);
};

}  // namespace Tavro::Gameplay::Halvane
