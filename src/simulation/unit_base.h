#pragma once

#include <memory>
#include <string>

#include "foundation/event.h"
#include "records/battle_enums.h"
#include "simulation/behaviour_tree.h"
#include "simulation/catalogue/catalogue_records.h"
#include "simulation/deploy_orders.h"
#include "simulation/guarded_call.h"
#include "simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane {

class HVBattleField;
class HVEntityUnit;
class HVMonster;
class StateDigest;

/// What every unit on the battle field shares: who it is, its time of deploying, and the behaviour tree that moves it.
/// Views, missiles and delayed skills may keep hold of a unit after it left the field.
class HVUnitBase : public IHVAiBehaviorTree, public std::enable_shared_from_this<HVUnitBase> {
public:
    HVUnitBase(HVBattleField& battlefield, HVCamp camp, float deploySecs, int32_t unitId, int32_t level, int32_t uid,
               std::shared_ptr<const HVCustomData> customData);
    virtual ~HVUnitBase() = default;
    HVUnitBase(const HVUnitBase&) = delete;
    HVUnitBase& operator=(const HVUnitBase&) = delete;

    /// One step of the unit's behaviour.
    BehaviorReturnCode Behave();
    virtual Vector2 GetPos() const { return {}; }
    /// Ends what the unit can do when its battle is over. What it was like can still be read.
    virtual void Dispose();

    virtual HVEntityUnit* AsEntityUnit() { return nullptr; }
    virtual HVMonster* AsMonster() { return nullptr; }

    /// All that decides how the unit goes on.
    virtual void AddTo(StateDigest& digest) const;

    /// The deploy phase is over.
    Foundation::Event<int32_t, HVUnitBase&> OnUnitDeployFinishEvent;

    const HVUnitBaseData* UnitData = nullptr;
    HVCamp OwnCamp;
    int32_t Uid;
    /// What the deploy handed the unit.
    std::shared_ptr<const HVCustomData> CustomData;
    bool IsDeploying = true;
    /// The simulation itself deployed it, not a player.
    bool IsAutoDeploy = false;
    /// Switches on a trace of what the unit does.
    bool IsDebug = false;

protected:
    /// Binds the unit's behaviour tree, once all its actions and conditions are in the maps.
    void SetupBehaviorTree();

    Foundation::ILogger& Logger() const { return *_logger; }

    /// Tells the views of an event; their errors stay with them.
    template <class... E, class... A>
    void Raise(const Foundation::Event<E...>& event, A&&... arguments) const {
        if (!event.IsEmpty()) HVUtility::TryMethod(*_logger, [&] { event(arguments...); });
    }

    HVBattleField* _battlefield;  ///< null once the battle is over

private:
    /// The deploy phase has just ended.
    virtual void OnUnitDeployDone() {}

    BehaviorReturnCode _behaveActionDeploy();

    Foundation::ILogger* _logger;
    BehaviorNode _behaviorTree;
    float _deploySecRemain;
};
std::string ToText(const HVUnitBase& unit);

}  // namespace Tavro::Gameplay::Halvane
