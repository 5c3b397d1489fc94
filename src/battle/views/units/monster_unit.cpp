/*
 * Presents a walking monster: its model name, territory range and move speed go into the state
 * that the view shows, and its arrival at the end line ends the view. Init binds the unit and
 * subscribes to speed changes, which then also pace the walk animation. A touch down plays one
 * effect and sound and leaves the view standing for a set time before its factory takes it back.
 */
#include "battle/views/units/monster_unit.h"

#include "battle/views/effects/effects_factory.h"
#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/field_config.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/motion/scale_controller.h"
#include "battle/views/settings/entity_effect_data.h"
#include "battle/views/units/unit_factories.h"
#include "engine/core/type_registry.h"
#include "media/audio/audio_manager.h"
#include "simulation/monster.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {

void MonsterUnit::Describe(Engine::Type<MonsterUnit>& type) { type.Inherit<EntityUnit>(); }

HVMonster* MonsterUnit::Monster() const { return Unit() ? Unit()->AsMonster() : nullptr; }

// Null when there is no unit data or when it belongs to another kind of unit.
const HVMonsterClientData* MonsterUnit::MonsterClientData() const {
    return dynamic_cast<const HVMonsterClientData*>(UnitData());
}

// The base Init has to run first: it binds the unit that Monster() reads and creates the service
// that owns the subscription. The unit must be a monster.
void MonsterUnit::Init(HVUnitBase& unit) {
    EntityUnit::Init(unit);
    if (const auto* data = MonsterClientData()) _shown.ModelName = data->ModelId;
    _shown.TerritoryRange = EntityData()->TerritoryRange;
    Follow(Monster()->OnSetMoveSpeedEvent, &MonsterUnit::SetMoveSpeed);
}

void MonsterUnit::Despawn() { MonsterUnitFactory::Instance()->DespawnUint(UID()); }

void MonsterUnit::SetMoveSpeed(int32_t, float speedRate) {
    _shown.MoveSpeedRate = speedRate;
    // The rate is divided by the model's scale, so that a bigger model moves its legs more slowly
    // at the same speed: rate 1.2 at scale 1.5 plays at 0.8. At scale 0 the animation keeps its
    // speed, though the rate is stored.
    if (const float scale = ScaleController()->CurrentScale(); scale > 0)
        ModelAdapter()->SetMotionSpeed(ModelAnimState::Move, speedRate / scale);
}

void MonsterUnit::SetTouchDown() {
    EntityUnit::SetTouchDown();
    if (!HasModel() || IsCatchingUp()) return Despawn();  // nobody has seen it
    PlayTouchDownEffect();
    DespawnAfter(ArtSetting::Instance().TouchDownShaderSetting.EffectSec);
}

Engine::Vec3 MonsterUnit::GetTouchDownPos() const {
    Engine::Vec3 position = Object().Position();
    // The two end lines mirror each other about z = 0: if MinZPos is -10, Player1 gets -10 and any
    // other camp 10. Without a builder the view's own z stays.
    if (const auto* builder = BattleFieldBuilder::Instance())
        position.z = Camp() == HVCamp::Player1 ? builder->MinZPos() : -builder->MinZPos();
    return position;
}

void MonsterUnit::PlayTouchDownEffect() {
    const auto& config = BattleFieldBuilderConfig::Instance();
    const bool isOwn = IsOwnSide();
    // The effect faces +z for the viewer's own side and -z for the other.
    EffectSystem::EffectsFactory::PlayEffect(GetTouchDownPos(), Engine::LookRotation({0, 0, isOwn ? 1 : -1}),
                                             isOwn ? config.PlayerTouchDownEffectName : config.EnemyTouchDownEffectName,
                                             MonsterClientData()->ModelScale);
    const auto* setting = EntityEffectData::Instance().GetData(StaticID(), Level());
    if (setting && !setting->AudioTouchDown.Event.empty())
        Framework::AudioManager::Instance()->PlayOneShot(setting->AudioTouchDown.Event);
}

}  // namespace Tavro::Gameplay::Halvane
