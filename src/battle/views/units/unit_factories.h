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
    virtual void DespawnUint(int32_t uid) = 0;
    virtual void ClearAll() = 0;

protected:
    virtual Engine::Routine SetUp(UnitBase& view) = 0;
    virtual void TakeDown(UnitBase&) {}
    void ReleaseUnit(UnitBase& view);

private:
    virtual void File(int32_t uid, UnitBase& view) = 0;
    void InitUnit(UnitBase& view, HVUnitBase& unit, float deploySec, int32_t autoDeployId) const;
    Engine::Routine OnSpawnUnit(UnitBase& view, OnFinish onFinish);
    static Engine::Routine OnDespawnUnit(UnitBase& view);
};

/// Files the views under their own class.
template <class TSingleton, class TInstance>
class UnitBaseFactory : public Framework::Singleton<TSingleton>, public UnitFactory {
    using Depot = InstanceDepot<UnitBase>;

public:
    void DespawnUint(int32_t uid) override {
        TInstance* view = Depot::GetValue<TInstance>(uid);
        Depot::Remove<TInstance>(uid);
        if (view) ReleaseUnit(*view);
    }

    void ClearAll() override {
        const auto views = Depot::GetValues<TInstance>().value_or(std::vector<TInstance*>());
        Depot::Clear<TInstance>();
        for (TInstance* view : views)
            ReleaseUnit(*view);
    }

private:
    void File(int32_t uid, UnitBase& view) override { Depot::Add(uid, &dynamic_cast<TInstance&>(view)); }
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
