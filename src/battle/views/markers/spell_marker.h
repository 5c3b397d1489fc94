#pragma once

#include <optional>
#include <vector>

#include "battle/views/markers/unit_base_marker.h"
#include "simulation/catalogue/catalogue_records.h"
#include "simulation/spell_affect_range.h"

namespace Tavro::Gameplay::Halvane {

class EntityUnit;

/// One affect that reaches whomever any affect of the skill does; none for a skill without affects.
std::optional<HVSpellAffectData> SummariseAffects(const HVSkillData& skill);

/// Shows a spell's area, and lights the units that it would hit: all in it, or for a single target the nearest.
class SpellUnitMarker : public UnitBaseMarker {
public:
    HVUnitType UnitType() const override { return HVUnitType::Spell; }
    /// The uid of the unit that was aimed at last in this drag; 0 when there was none, or it has left the field.
    int32_t GetSingleTarget() const;

    static void Describe(Engine::Type<SpellUnitMarker>& type) { type.Inherit<UnitBaseMarker>(); }

private:
    void OnCreate() override;
    void OnUpdate() override { Highlight(); }
    bool CheckAvailable(const HVCardData& data) override;
    void OnRaycast(const std::optional<Engine::Vec3>& hit) override;
    void OnDragEnd() override;
    void OnClose() override { OnDragEnd(); }

    void RegisterEntity(EntityUnit* unit);
    void UnregisterEntity(EntityUnit* unit);
    bool IsValidTarget(const HVEntityUnit& unit) const;
    void Highlight();

    HVCamp _playerCamp{};
    std::vector<Engine::Ref<EntityUnit>> _battleFieldEntity;  // in the order of their spawning
    // Of the dragged spell.
    std::optional<HVSpellAffectRange> _spellRange;
    std::optional<HVSpellAffectData> _affectData;
    HVDeployInitPosType _deployType{};
    bool _isSingleTarget = false;
    int32_t _targetUid = 0;
};

}  // namespace Tavro::Gameplay::Halvane
