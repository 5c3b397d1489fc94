#pragma once

#include <functional>
#include <vector>

#include "screens/tutorial/tutorial_def.h"

namespace Tavro::Gameplay::Halvane {

class HVEntityUnit;
class UITutorialBattleHelper;

/// A script of the tutorial: each of its events fires once, when its condition holds, and runs its actions in order.
class UITutorialFlow : public Engine::Component {
public:
    using FlowEvent = UITutorialDef::FlowEvent;
    using FlowAction = UITutorialDef::FlowAction;

    int32_t TutorialProgress = 1;  ///< the step that it belongs to
    int32_t SubProgress = 0;       ///< a step that resumes after this sub-step leaves it out
    std::vector<FlowEvent> FlowEvents;

    /// Unless one was set, that on the root of its tree.
    UITutorialBattleHelper* Helper();
    void SetHelper(UITutorialBattleHelper* helper);

    /// One that is inactive starts when it is enabled.
    void StartTutorialFlow();
    // These two run an event's actions whatever its condition is, and leave it armed.
    void CallFirstFlowEvent();
    void CallFlowEvent(int index);
    /// Ends its delayed and repeating actions.
    void StopRepeat() { StopAllRoutines(); }
    /// Whether such a unit is on the field. A negative id is any, and so is camp 0.
    bool FindEntity(int32_t id, int32_t camp);

    static void Describe(Engine::Type<UITutorialFlow>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    void OnSubProgressEnd(int32_t sub);
    void OnSubProgressPass(int32_t sub);
    void OnDeploy(int32_t id, int32_t camp) { OnUnitNews(TutorialCondType::Deploy, id, camp); }
    void OnEntityOut(int32_t id, int32_t camp) { OnUnitNews(TutorialCondType::EntityOut, id, camp); }
    void OnClickTopUI();
    void OnUnitNews(TutorialCondType type, int32_t id, int32_t camp);

    bool HoldsNow(const FlowEvent& event);
    bool AnyUnitPasses(const FlowEvent& event, float threshold, float (*measure)(const HVEntityUnit&));
    void FireWhere(const std::function<bool(const FlowEvent&)>& holds);
    void RunActions(const FlowEvent& event);
    Engine::Routine RunLater(const FlowAction* action);
    void Run(const FlowAction& action);

    Engine::SceneObject* FindTarget(const FlowAction& action);
    void SetTop(const FlowAction& action);
    void SetClickable(const FlowAction& action);

    bool _isValidWaiting = false;  // it was asked to start while it was inactive
    bool _isValid = false;         // it has started
    int32_t _curTick = 0;
    Engine::Ref<UITutorialBattleHelper> _helper;
};

}  // namespace Tavro::Gameplay::Halvane
