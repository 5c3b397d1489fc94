#pragma once

#include "battle/views/units/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

struct HVTotemClientData;

/// The view of a unit that stands where it was deployed, for a limited time.
class TotemUnit : public EntityUnit {
public:
    using Super = EntityUnit;

    void Init(HVUnitBase& unit) override;
    void Despawn() override;

    const HVTotemClientData* TotemClientData() const;

    static void Describe(Engine::Type<TotemUnit>& type);

private:
    void OnExistRemainTimeChange(float remainTime) { _shown.RemainTime = remainTime; }
};

}  // namespace Tavro::Gameplay::Halvane
