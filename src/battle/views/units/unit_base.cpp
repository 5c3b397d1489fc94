/*
 * Binds a pooled view to one unit of the simulation and keeps it in the scene until its effects
 * are over. Init takes hold of the unit and opens a service that owns the subscriptions and
 * delayed calls; Release closes it. The life time is raised by whatever needs the view, counted
 * down by OnUpdate and awaited by OnDespawnUnit.
 */
#include "battle/views/units/unit_base.h"

#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "engine/core/scene_object.h"
#include "foundation/clock.h"
#include "framework/debug_logger.h"
#include "framework/delay_do_helper.h"
#include "simulation/catalogue/catalogue_records.h"
#include "simulation/unit_base.h"

namespace Tavro::Gameplay::Halvane {

void UnitBase::Init(HVUnitBase& unit) {
    // Shares ownership until Release, so the unit must itself be held by a shared_ptr.
    _unit = unit.shared_from_this();
    _unitData = unit.UnitData;
    // Has to precede Follow, which subscribes in the name of the current service.
    _service.emplace();
    SetLifeTime(DeploySec);
    _basePosition = Object().Position();
    _baseRotation = Object().Rotation();
    _onInterruptEffectEvent.Clear();
    Follow(unit.OnUnitDeployFinishEvent, &UnitBase::OnUnitDeployFinish);
}

// The life time and the effect map are left as they are, since OnDespawnUnit works with them;
// OnSpawnUnit empties the map for the next use.
void UnitBase::Release() {
    StopSetUp();
    _service.reset();
    _onInterruptEffectEvent.Clear();
    _basePosition = Engine::Vec3(0);
    _baseRotation = Engine::Quat(1, 0, 0, 0);
    _unit = nullptr;
    _unitData = nullptr;
}

int32_t UnitBase::UID() const { return _unit ? _unit->Uid : 0; }
int32_t UnitBase::StaticID() const { return _unitData ? _unitData->Id : 0; }
int UnitBase::Level() const { return _unitData ? _unitData->Level : 0; }
HVUnitType UnitBase::UnitType() const { return _unitData ? _unitData->UnitType : HVUnitType::None; }
HVCamp UnitBase::Camp() const { return _unit ? _unit->OwnCamp : HVCamp{}; }
bool UnitBase::IsOwnSide() const { return BaseAdapter::Instance().CheckOwnSide(Camp()); }

bool UnitBase::IsCatchingUp() { return HVBattleAgent::Instance().IsFastForwarding(); }

void UnitBase::SetBasePosition(const Engine::Vec3& position) { Object().SetPosition(_basePosition = position); }

void UnitBase::StartSetUp(Engine::Routine setUp) { _setUp = StartRoutine(std::move(setUp)); }

void UnitBase::StopSetUp() {
    if (_setUp) StopRoutine(std::exchange(_setUp, {}));
}

Engine::Routine UnitBase::OnSpawnUnit() {
    _effectMap.clear();
    co_await Engine::NextFrame();
}

Engine::Routine UnitBase::OnDespawnUnit() {
    // Waiting for the starts comes first, because an effect that starts may raise the life time
    // that the loop below waits out.
    co_await CheckEffectMap();
    while (_lifeTime > 0)
        co_await Engine::NextFrame();
    StopALLEffects();
    co_await Engine::NextFrame();
}

void UnitBase::DespawnAfter(float seconds) {
    // Does nothing while no unit is bound.
    if (_service) Framework::DelayDoHelper::DelayDoAction({CurrentService(), [this] { Despawn(); }}, seconds);
}

void UnitBase::OnUnitDeployFinish(int32_t, HVUnitBase&) {
    Framework::DebugLogger::Log("[UnitBase.OnUnitDeployFinish] Deploy Finish. {0}.", Object().Name());
}

// An override has to call this, or the life time stands still and OnDespawnUnit never gets past
// its wait.
void UnitBase::OnUpdate() { _lifeTime = std::max(_lifeTime - Foundation::Clock::Current().DeltaTime(), 0.0f); }

}  // namespace Tavro::Gameplay::Halvane
