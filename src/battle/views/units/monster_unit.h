#pragma once

#include "battle/views/units/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

class HVMonster;
struct HVMonsterClientData;

/// The view of a unit that walks.
class MonsterUnit : public EntityUnit {
public:
    using Super = EntityUnit;

    void Init(HVUnitBase& unit) override;
    void SetTouchDown() override;
    void Despawn() override;

    HVMonster* Monster() const;
    const HVMonsterClientData* MonsterClientData() const;
    /// On the end line that it walks to.
    Engine::Vec3 GetTouchDownPos() const;

    static void Describe(Engine::Type<MonsterUnit>& type);

private:
    void SetMoveSpeed(int32_t uid, float speedRate);
    void PlayTouchDownEffect();
};

}  // namespace Tavro::Gameplay::Halvane
