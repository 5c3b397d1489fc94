#include "battle/views/units/monster_unit.h"

#include "battle/simulation/monster.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/motion/scale_controller.h"
#include "battle/views/units/unit_factories.h"
#include "engine/core/type_registry.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {

void MonsterUnit::Describe(Engine::Type<MonsterUnit>& type) { type.Inherit<EntityUnit>(); }

HVMonster* MonsterUnit::Monster() const { return Unit() ? Unit()->AsMonster() : nullptr; }

const HVMonsterClientData* MonsterUnit::MonsterClientData() const {
    return dynamic_cast<const HVMonsterClientData*>(UnitData());
}

void MonsterUnit::Init(HVUnitBase& unit) {
    EntityUnit::Init(unit);
    if (const auto* data = MonsterClientData()) _shown.ModelName = data->ModelId;
    _shown.TerritoryRange = EntityData()->TerritoryRange;
    Follow(Monster()->OnSetMoveSpeedEvent, &MonsterUnit::SetMoveSpeed);
}

void MonsterUnit::Despawn() { MonsterUnitFactory::Instance()->DespawnUint(UID()); }

void MonsterUnit::SetMoveSpeed(int32_t, float speedRate) {
    _shown.MoveSpeedRate = speedRate;
    if (const float scale = ScaleController()->CurrentScale(); scale > 0)
        ModelAdapter()->SetMotionSpeed(ModelAnimState::Move, speedRate / scale);
}

void MonsterUnit::SetTouchDown() {
    EntityUnit::SetTouchDown();
    if (!HasModel()) return Despawn();  // nobody has seen it
    DespawnAfter(ArtSetting::Instance().TouchDownShaderSetting.EffectSec);
}

}  // namespace Tavro::Gameplay::Halvane
