#pragma once

#include <memory>
#include <vector>

#include "battle/views/units/instance_depot.h"
#include "battle/views/units/unit_base.h"

namespace Tavro::Gameplay::Halvane {

class EntityUnit;
struct HVMissile;

/// Where the battle's adapter turns what the simulation tells of its units into views. What is told of a uid without a
/// view is ignored.
class UnitBaseManager {
public:
    static constexpr std::string_view SpawnedRootName = "BattleRoot";

    /// What the views are put below; null while the scene has none.
    static Engine::SceneObject* SpawnRoot();

    /// Loads what every battle's views need in their first frames.
    static Engine::Routine Preload();
    static void SetDeploy(int32_t uid, HVUnitBase& unit, float deploySec, int32_t autoDeployId);
    static void SetDead(int32_t uid, bool isTimeOut);
    /// Despawns all views.
    static void ClearAll();

    // Of the classes derived from T.
    template <class T>
    static T* TryGetUnitInstance(int32_t uid) {
        return InstanceDepot<UnitBase>::GetValueInDerivedType<T>(uid);
    }
    template <class T>
    static std::vector<T*> TryGetAllUnitInstances() {
        return InstanceDepot<UnitBase>::GetValuesInDerivedType<T>();
    }
};

/// The same for monsters and totems.
class EntityUnitManager : public UnitBaseManager {
public:
    static EntityUnit* TryGetEntityUnit(int32_t uid);
    static std::vector<EntityUnit*> TryGetAllEntityUnits();

    static void SetMove(int32_t uid, float x, float y);
    static void SetVanish(int32_t uid);
    static void SetTouchDown(int32_t uid);
    static void ChangeScale(int32_t uid, float startScale, float endScale);
    static void FireMissile(const std::shared_ptr<HVMissile>& missile);
    static void SetAllUnitsIdle();
};

}  // namespace Tavro::Gameplay::Halvane
