#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "foundation/log.h"
#include "foundation/slot_map.h"
#include "simulation/buff_value.h"
#include "simulation/catalogue/catalogue_records.h"

namespace Tavro::Gameplay::Halvane {

class HVBattleField;
class HVEntityUnit;
class StateDigest;

/// The buffs to which other rules refer; any other buff's id is a plain number.
TAVRO_ENUM(HVBuffId, int32_t, TsunamiImmune = 230020101, FrozenIllusionShader = 230020810)

/// One applied buff.
struct HVBuffState {
    int32_t BuffId = 0;
    int32_t BuffLv = 0;
    float RemainSecs = 0.0f;
    float CirculateAffectSecs = 0.0f;  ///< until the next periodic effect
    int32_t GeneratorUnitUid = -1;     ///< who gave it, -1 for nobody
    bool CanInherit = false;
    HVTargetCampType TargetCampType = HVTargetCampType::Friend;  ///< whom an aura reaches
    float AffectRatio = 1.0f;
};
std::string ToText(const HVBuffState& state);

/// Keeps every buff of a battle, on units and on camps, and the auras that units spread, and sums them up each tick
/// into the values that the other rules read.
class HVBuffManager {
public:
    using BuffList = std::vector<std::shared_ptr<HVBuffState>>;

    explicit HVBuffManager(HVBattleField& battlefield) : _battlefield(battlefield) {}

    void AddEntityBuff(HVEntityUnit& unit, int32_t buffId, int32_t buffLv, float affectRatio, int32_t generatorUnitUid);
    void AddAuraBuff(const HVEntityUnit& unit, HVTargetCampType targetCampType, int32_t buffId, int32_t buffLv,
                     float affectRatio);
    void AddCampBuff(HVCamp camp, int32_t buffId, int32_t buffLv, float affectRatio, const HVEntityUnit& generatorUnit);

    /// Keeps the unit's buffs for the one that replaces it.
    void SetEntityUnitBuffExchange(int32_t srcUid);
    /// Hands over what was kept; false when there is nothing.
    bool GetEntityUnitBuffExchange(HVEntityUnit& unit, int32_t srcUid);

    /// Takes off every buff of that id, whatever its level; false when there was none.
    bool RemoveEntityUnitSingleBuff(HVEntityUnit& unit, int32_t buffId);
    /// Ends all of the unit's buffs as it leaves the field.
    void DisableEntityUnitAllBuff(HVEntityUnit& unit);

    // The parts of a tick.

    void CalcAllEntityBuff();
    void CalcEntityBuffValue(HVEntityUnit& unit);
    void CalcAllCampBuff();
    /// Time passes: what has run out ends.
    void Step();

    // Questions.

    bool HasBuff(const HVEntityUnit& unit, int32_t buffId) const;
    /// Whether a buff from that source spares the unit the affect.
    bool IsImmune(const HVEntityUnit& unit, int32_t spellAffectId, int32_t srcUid) const;
    bool HasBuffByType(const HVEntityUnit& unit, HVBuffType type) const;
    bool HasDebuff(const HVEntityUnit& unit) const;
    bool HasDamageBoostOnDebuff(int32_t srcUid, const HVEntityUnit& target) const;
    static bool IsBuffHasAffectType(int32_t buffId, int32_t buffLv, HVBuffType type);
    /// The unit's own list, or null.
    const BuffList* GetEntityUnitBuffs(const HVEntityUnit& unit) const;
    BuffList GetEntityUnitBuffsOfAffectType(const HVEntityUnit& unit, HVBuffType type) const;
    BuffList GetEntityUnitBuffsOfId(const HVEntityUnit& unit, int32_t buffId) const;
    const HVBuffValue& CampBuffValue(HVCamp camp) const { return _campBuffValue[static_cast<size_t>(camp)]; }

    void AddTo(StateDigest& digest) const;

private:
    /// Lists keep their place in memory while effects add and end buffs.
    using SharedList = std::shared_ptr<BuffList>;

    template <class Key>
    static SharedList ListOf(Foundation::SlotMap<Key, SharedList>& lists, Key key) {
        SharedList& list = lists[key];
        if (!list) list = std::make_shared<BuffList>();
        return list;
    }
    template <class Test>
    BuffList BuffsOf(const HVEntityUnit& unit, const Test& test) const;
    template <class Test>
    bool AnyBuffOf(const HVEntityUnit& unit, const Test& test) const;
    Foundation::ILogger& Logger() const;

    /// The state that was added or refreshed, or null when the buff was refused.
    HVBuffState* AddBuff(HVEntityUnit* unit, BuffList& list, HVTargetCampType targetCampType, int32_t buffId,
                         int32_t buffLv, int32_t generatorUnitUid, float affectRatio);
    static void AttachTriggers(HVEntityUnit& unit, const HVBuffData& buff);
    void CalcAuraBuff(HVEntityUnit& unit, const HVBuffState& aura);
    void RunPeriodicEffect(HVEntityUnit& unit, const HVBuffState& state, const HVBuffData& buff);
    void ClearRunOut(BuffList& list, HVEntityUnit* owner);
    void RunOut(const HVBuffState& state, HVEntityUnit& owner);
    void CheckChanges(HVEntityUnit& unit);
    void OnInactiveChange(HVEntityUnit& unit, HVInactiveType type, bool isActive);
    void OnMindControlChange(HVEntityUnit& unit);

    HVBattleField& _battlefield;
    Foundation::SlotMap<int32_t, SharedList> _buffOnEntityUnit;
    Foundation::SlotMap<int32_t, SharedList> _buffOnEntityUnitExchange;
    Foundation::SlotMap<HVCamp, SharedList> _buffOnCamp;
    BuffList _auraData;
    std::array<HVBuffValue, 3> _campBuffValue;
    std::vector<std::pair<int32_t, SharedList>> _stepping;
    BuffList _walked;
};

}  // namespace Tavro::Gameplay::Halvane
