#pragma once

#include <string>
#include <vector>

#include "battle/views/units/instance_depot.h"
#include "battle/views/units/monster_unit.h"
#include "battle/views/units/spell_unit.h"
#include "battle/views/units/totem_unit.h"
#include "framework/singleton.h"

namespace Tavro::Gameplay::Halvane {

/// Makes the views of one class of units from the scene's pool, and gives them back. Set-up and taking down take some
/// frames; they run on the view, and so end with it.
class UnitFactory {
public:
    using OnFinish = Foundation::Handler<void(UnitBase&)>;

    virtual ~UnitFactory() = default;
    /// Of the template.
    virtual std::string UnitName() const = 0;

    /// A view that has that uid already is despawned. The callback comes a frame later, before the rest of the set-up.
    void SpawnUnit(int32_t uid, HVUnitBase* unit, float deploySec, int32_t autoDeployId, OnFinish onFinish = nullptr);
    /// The view is released and leaves the registry at once; it goes back to the pool when its effects are over.
    void DespawnUint(int32_t uid);
    void ClearAll();

protected:
    virtual Engine::Routine SetUp(UnitBase& view) = 0;
    virtual void TakeDown(UnitBase&) {}

private:
    // The registry, under the factory's own class of views.
    virtual void File(int32_t uid, UnitBase& view) = 0;
    virtual UnitBase* Unfile(int32_t uid) = 0;
    virtual std::vector<UnitBase*> UnfileAll() = 0;

    void InitUnit(UnitBase& view, HVUnitBase& unit, float deploySec, int32_t autoDeployId) const;
    Engine::Routine OnSpawnUnit(UnitBase& view, OnFinish onFinish);
    void ReleaseUnit(UnitBase& view);
    static Engine::Routine OnDespawnUnit(UnitBase& view);
};

template <class TSingleton, class TInstance>
class UnitBaseFactory : public Framework::Singleton<TSingleton>, public UnitFactory {
    using Depot = InstanceDepot<UnitBase>;

    void File(int32_t uid, UnitBase& view) override { Depot::Add(uid, &dynamic_cast<TInstance&>(view)); }

    UnitBase* Unfile(int32_t uid) override {
        TInstance* view = Depot::GetValue<TInstance>(uid);
        Depot::Remove<TInstance>(uid);
        return view;
    }

    std::vector<UnitBase*> UnfileAll() override {
        const auto views = Depot::GetValues<TInstance>().value_or(std::vector<TInstance*>());
        Depot::Clear<TInstance>();
        return {views.begin(), views.end()};
    }
};

template <class TSingleton, class TInstance>
class EntityUnitFactory : public UnitBaseFactory<TSingleton, TInstance> {
    Engine::Routine SetUp(UnitBase& view) override { return static_cast<TInstance&>(view).SpawnControllers(); }
    void TakeDown(UnitBase& view) override { static_cast<TInstance&>(view).DespawnControllers(); }
};

class MonsterUnitFactory : public EntityUnitFactory<MonsterUnitFactory, MonsterUnit> {
public:
    std::string UnitName() const override { return "Monster"; }
};

class TotemUnitFactory : public EntityUnitFactory<TotemUnitFactory, TotemUnit> {
public:
    std::string UnitName() const override { return "Totem"; }
};

class SpellUnitFactory : public UnitBaseFactory<SpellUnitFactory, SpellUnit> {
public:
    std::string UnitName() const override { return "Spell"; }

private:
    Engine::Routine SetUp(UnitBase& view) override { return static_cast<SpellUnit&>(view).SpawnSpellDeploy(); }
};

}  // namespace Tavro::Gameplay::Halvane
