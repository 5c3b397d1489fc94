/*
 * Brings a unit's view into the scene and takes it out again. Spawning fetches a prefab, files the
 * view under its uid, places it and starts a routine on it, in which the subclass's own set-up
 * runs last. Releasing undoes that set-up at once, then leaves it to a second routine to hand the
 * prefab back.
 */
#include "battle/views/units/unit_factories.h"

#include "assets/factories/prefab_factory.h"
#include "simulation/catalogue/catalogue_records.h"
#include "simulation/unit_base.h"

namespace Tavro::Gameplay::Halvane {

using PrefabSystem::PrefabFactory;

// The uid's old view goes before the prefab is fetched, so a failed spawn leaves the uid without a
// view and onFinish uncalled.
void UnitFactory::SpawnUnit(int32_t uid, HVUnitBase* unit, float deploySec, int32_t autoDeployId, OnFinish onFinish) {
    if (!unit || !unit->UnitData)
        return Framework::DebugLogger::LogError("[UnitBaseFactory.SpawnUnit] Unit or UnitData is Null. UID: {0}.", uid);
    DespawnUint(uid);
    const auto path = PrefabSystem::PrefabConfig::Instance().GetPath(UnitName(), PrefabSystem::PrefabType::Unit);
    UnitBase* view = PrefabFactory::SpawnPrefab<UnitBase>(path);
    if (!view) return;
    File(uid, *view);
    InitUnit(*view, *unit, deploySec, autoDeployId);
    view->StartSetUp(OnSpawnUnit(*view, std::move(onFinish)));
}

void UnitFactory::InitUnit(UnitBase& view, HVUnitBase& unit, float deploySec, int32_t autoDeployId) const {
    Engine::SceneObject& object = view.Object();
    object.SetName(Foundation::Format("{0}({1}/{2})", UnitName(), unit.UnitData->Id, unit.Uid));
    object.SetPosition(OnGround(unit.GetPos()));
    object.SetRotation(Engine::LookRotation({0, 0, unit.OwnCamp == HVCamp::Player1 ? 1 : -1}));
    view.DeploySec = deploySec;
    view.AutoDeployId = autoDeployId;
    view.Init(unit);
}

Engine::Routine UnitFactory::OnSpawnUnit(UnitBase& view, OnFinish onFinish) {
    co_await view.OnSpawnUnit();
    onFinish.Notify(view);
    // Asked after the wait and the callback, as either may change the answer.
    if (view.IsReady()) co_await SetUp(view);
}

// Callers take the view out of the depot first, so a new one can be filed under its uid while this
// one's last routine still runs.
void UnitFactory::ReleaseUnit(UnitBase& view) {
    TakeDown(view);
    view.AutoDeployId = 0;
    view.DeploySec = 0;
    view.Release();
    view.StartRoutine(OnDespawnUnit(view));
}

Engine::Routine UnitFactory::OnDespawnUnit(UnitBase& view) {
    co_await view.OnDespawnUnit();
    PrefabFactory::DespawnPrefab(&view);
}

}  // namespace Tavro::Gameplay::Halvane
