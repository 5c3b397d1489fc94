/*
 * Shows a totem with its model and the time it has left, which the simulation's events keep
 * current until the view is released.
 */
#include "battle/views/units/totem_unit.h"

#include "battle/views/units/unit_factories.h"
#include "engine/core/type_registry.h"
#include "simulation/entity_unit.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {

void TotemUnit::Describe(Engine::Type<TotemUnit>& type) { type.Inherit<EntityUnit>(); }

const HVTotemClientData* TotemUnit::TotemClientData() const {
    return dynamic_cast<const HVTotemClientData*>(UnitData());
}

void TotemUnit::Init(HVUnitBase& unit) {
    EntityUnit::Init(unit);
    if (const auto* data = TotemClientData()) _shown.ModelName = data->ModelId;
    _shown.MaxRemainTime = EntityData()->ExistTime;
    // Read once here because the event only reports later changes: a view bound with 12 of 30 left
    // starts at 12.
    _shown.RemainTime = Entity()->ExistRemainTime();
    Follow(Entity()->OnExistRemainTimeChangeEvent, &TotemUnit::OnExistRemainTimeChange);
}

void TotemUnit::Despawn() { TotemUnitFactory::Instance()->DespawnUint(UID()); }

}  // namespace Tavro::Gameplay::Halvane
