/*
 * Passes what happens to units in the simulation on to their views, which it finds by uid in a
 * shared depot. Deploying picks a factory by the unit's type, and that factory files the new view
 * in the depot. Later calls look the view up by a base class, so one lookup serves views filed by
 * different factories. Apart from the cached scene root, nothing is kept here.
 */
#include "battle/views/units/unit_managers.h"

#include "assets/factories/prefab_factory.h"
#include "battle/views/units/unit_factories.h"
#include "engine/render/material.h"
#include "framework/routine_extension.h"
#include "simulation/catalogue/catalogue_records.h"
#include "simulation/missile.h"
#include "simulation/unit_base.h"

namespace Tavro::Gameplay::Halvane {

using Engine::SceneObject;

// ---- UnitBaseManager

SceneObject* UnitBaseManager::SpawnRoot() {
    // Held by the current game, so callers share the root once it is found. While the reference is
    // empty, each call searches the scene again.
    struct Cache {
        Engine::Ref<SceneObject> Root;
    };
    auto& game = Engine::Game::Current();
    auto& root = game.System<Cache>().Root;
    if (!root) root = game.Scenes.FindObject(SpawnedRootName);
    return root.Get();
}

Engine::Routine UnitBaseManager::Preload() {
    const auto& art = ArtSetting::Instance();
    const auto& prefabs = PrefabSystem::PrefabConfig::Instance();
    const ResourceFactory::Paths materials{art.BornMaterial, art.DeathMaterial};
    const ResourceFactory::Paths bars{prefabs.UIStatusBarPlayerPath, prefabs.UIStatusBarEnemyPath};
    // Both loads are handed over as one routine, so the caller has a single thing to wait for.
    const std::vector<Engine::Routine> loads{
        ResourceFactory::AsyncSpawnAsset<Engine::Material>(materials, FileNameType::Material, ResourcePoolType::Scene),
        ResourceFactory::AsyncSpawnAsset<SceneObject>(bars, FileNameType::Prefab, ResourcePoolType::Scene)};
    return Framework::BehaviourExtension::SequenceRoutines(loads);
}

void UnitBaseManager::SetDeploy(int32_t uid, HVUnitBase& unit, float deploySec, int32_t autoDeployId) {
    UnitFactory* factory = nullptr;
    // A unit without data counts as None and ends in the default case, so SpawnUnit is not reached
    // and logs no error for it.
    switch (unit.UnitData ? unit.UnitData->UnitType : HVUnitType::None) {
        case HVUnitType::Monster: factory = MonsterUnitFactory::Instance(); break;
        case HVUnitType::Totem: factory = TotemUnitFactory::Instance(); break;
        case HVUnitType::Spell: factory = SpellUnitFactory::Instance(); break;
        default: return;
    }
    // The parent is set in the callback, after the view's own spawn routine; InitUnit has named
    // and placed the view before that.
    factory->SpawnUnit(uid, &unit, deploySec, autoDeployId,
                       [](UnitBase& view) { view.Object().SetParent(SpawnRoot()); });
}

void UnitBaseManager::SetDead(int32_t uid, bool isTimeOut) {
    if (auto* view = TryGetUnitInstance<UnitBase>(uid)) view->SetDead(isTimeOut);
}

void UnitBaseManager::ClearAll() {
    for (UnitFactory* factory :
         std::initializer_list<UnitFactory*>{MonsterUnitFactory::InstanceOrNull(), TotemUnitFactory::InstanceOrNull(),
                                             SpellUnitFactory::InstanceOrNull()}) {
        // Null stands for a factory that does not exist, which has no views to clear.
        if (factory) factory->ClearAll();
    }
}

// ---- EntityUnitManager

EntityUnit* EntityUnitManager::TryGetEntityUnit(int32_t uid) { return TryGetUnitInstance<EntityUnit>(uid); }
std::vector<EntityUnit*> EntityUnitManager::TryGetAllEntityUnits() { return TryGetAllUnitInstances<EntityUnit>(); }

// The simulation's y becomes the scene's z: a move to (3, 5) reaches the view as {3, 0, 5}.
void EntityUnitManager::SetMove(int32_t uid, float x, float y) {
    if (auto* view = TryGetEntityUnit(uid)) view->SetMove({x, 0, y});
}

void EntityUnitManager::SetVanish(int32_t uid) {
    if (auto* view = TryGetEntityUnit(uid)) view->SetVanish();
}

void EntityUnitManager::SetTouchDown(int32_t uid) {
    if (auto* view = TryGetEntityUnit(uid)) view->SetTouchDown();
}

void EntityUnitManager::ChangeScale(int32_t uid, float startScale, float endScale) {
    if (auto* view = TryGetEntityUnit(uid)) view->ChangeScale(startScale, endScale);
}

void EntityUnitManager::FireMissile(const std::shared_ptr<HVMissile>& missile) {
    EntityUnit* source = missile->SrcUnit ? TryGetEntityUnit(missile->SrcUnit->Uid) : nullptr;
    // Without a source view or a skill there is nothing to fire from or with. While the views are
    // catching up, missiles are dropped and not shown later.
    if (!source || !missile->TriggerSkill || UnitBase::IsCatchingUp()) return;
    EntityUnit* target = TryGetEntityUnit(missile->TarUid);
    // Passing the target's view needs a model at both ends. Otherwise a fixed point is passed:
    // where the target's view stands now or, if it has no view, the missile's TarPos put on the
    // ground.
    if (target && target->HasModel() && source->HasModel()) {
        source->FireMissile(*missile->TriggerSkill, *target, missile->SecsLeft);
    } else {
        const Engine::Vec3 to = target ? target->Object().Position() : OnGround(missile->TarPos);
        source->FireMissile(*missile->TriggerSkill, to, missile->SecsLeft);
    }
}

void EntityUnitManager::SetAllUnitsIdle() {
    for (EntityUnit* view : TryGetAllEntityUnits())
        view->ForceIdle();
}

}  // namespace Tavro::Gameplay::Halvane
