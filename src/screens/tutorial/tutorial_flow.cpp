#include "screens/tutorial/tutorial_flow.h"

#include <algorithm>
#include <utility>

#include "battle/session/battle_agent.h"
#include "battle/views/units/entity_unit.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/control.h"
#include "engine/render/camera.h"
#include "framework/delay_do_helper.h"
#include "framework/message_cmd.h"
#include "screens/tutorial/tutorial_helper.h"
#include "services/agents/quest_agent.h"
#include "simulation/battle_field.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

namespace {

bool IsWanted(const UITutorialBattleHelper::UnitKind& wanted, const UITutorialBattleHelper::UnitKind& unit) {
    return (wanted.Id < 0 || wanted.Id == unit.Id) && (wanted.Camp == 0 || wanted.Camp == unit.Camp);
}

Engine::SceneObject* HitNamed(Engine::Canvas& canvas, const Engine::Vec2& screen, const std::string& name) {
    for (const auto& hit : canvas.Cast(screen)) {
        if (hit.Object && hit.Object->Name() == name) return hit.Object.Get();
    }
    return nullptr;
}

}  // namespace

UITutorialBattleHelper* UITutorialFlow::Helper() {
    if (_helper) return _helper.Get();
    const Engine::SceneObject* root = &Object();
    while (root->Parent())
        root = root->Parent();
    _helper = root->Get<UITutorialBattleHelper>();
    return _helper.Get();
}

void UITutorialFlow::SetHelper(UITutorialBattleHelper* helper) { _helper = helper; }

void UITutorialFlow::StartTutorialFlow() {
    _isValidWaiting = !Object().IsActive();
    if (_isValidWaiting || !Helper() || std::exchange(_isValid, true)) return;
    _helper->OnSubEndCallback.Add(this, &UITutorialFlow::OnSubProgressEnd);
    _helper->OnSubPassCallback.Add(this, &UITutorialFlow::OnSubProgressPass);
    _helper->OnDeployCallback.Add(this, &UITutorialFlow::OnDeploy);
    _helper->OnEntityOutCallback.Add(this, &UITutorialFlow::OnEntityOut);
    _helper->OnClickTopUI.Add(this, &UITutorialFlow::OnClickTopUI);
}

void UITutorialFlow::OnEnable() {
    if (_isValidWaiting) StartTutorialFlow();
}

void UITutorialFlow::OnDisable() {
    for (FlowEvent& event : FlowEvents)
        event.IsReady = true;
}

// --- Conditions ---

void UITutorialFlow::OnUpdate() {
    if (!_isValid || !Helper()) return;
    if (const auto* field = HVBattleAgent::Instance().BattleField()) _curTick = field->CurTick;
    FireWhere([this](const FlowEvent& event) { return HoldsNow(event); });
}

bool UITutorialFlow::HoldsNow(const FlowEvent& event) {
    switch (event.CondType) {
        case TutorialCondType::EntityPosY:
            return AnyUnitPasses(event, event.EntityPosY, [](const HVEntityUnit& unit) { return unit.GetPos().Y; });
        case TutorialCondType::EntityHP:
            return AnyUnitPasses(event, event.EntityHP,
                                 [](const HVEntityUnit& unit) { return static_cast<float>(unit.Hp); });
        case TutorialCondType::TimeSecs:
            if (event.IsBattle) return static_cast<float>(_curTick) * 0.1f >= event.BattleTimeSecs;
            return Foundation::Clock::Current().UnscaledTime() - _helper->StartTime >= event.BattleTimeSecs;
        default: return false;
    }
}

bool UITutorialFlow::AnyUnitPasses(const FlowEvent& event, float threshold, float (*measure)(const HVEntityUnit&)) {
    return std::ranges::any_of(_helper->BattleFieldEntity(), [&](const Engine::Ref<EntityUnit>& view) {
        if (!view || !view->Entity()) return false;
        if (!IsWanted({event.EntityID, event.EntityCamp}, UITutorialBattleHelper::KindOf(*view))) return false;
        const float value = measure(*view->Entity());
        return event.IsAbove ? value >= threshold : value <= threshold;
    });
}

bool UITutorialFlow::FindEntity(int32_t id, int32_t camp) {
    return Helper() && std::ranges::any_of(_helper->BattleFieldEntity(), [&](const Engine::Ref<EntityUnit>& view) {
               return view && IsWanted({id, camp}, UITutorialBattleHelper::KindOf(*view));
           });
}

void UITutorialFlow::OnUnitNews(TutorialCondType type, int32_t id, int32_t camp) {
    if (!Object().IsActive()) return;
    FireWhere([&](const FlowEvent& event) {
        return event.CondType == type && IsWanted({event.EntityID, event.EntityCamp}, {id, camp});
    });
}

void UITutorialFlow::OnClickTopUI() {
    FireWhere([](const FlowEvent& event) { return event.CondType == TutorialCondType::ClickTopUI; });
}

void UITutorialFlow::OnSubProgressEnd(int32_t sub) {
    FireWhere([sub](const FlowEvent& event) {
        return event.CondType == TutorialCondType::SubProgressEnd && event.SubProgress == sub;
    });
}

void UITutorialFlow::OnSubProgressPass(int32_t sub) {
    FireWhere([sub](const FlowEvent& event) {
        return event.CondType == TutorialCondType::SubProgressPassTo && event.SubProgress == sub;
    });
}

void UITutorialFlow::FireWhere(const std::function<bool(const FlowEvent&)>& holds) {
    for (FlowEvent& event : FlowEvents) {
        if (!event.IsReady || !holds(event)) continue;
        event.IsReady = false;  // else an event that deploys would hear of its own unit, without end
        RunActions(event);
        event.IsReady = false;  // also when it has switched its flow off, which arms all
    }
}

// --- Actions ---

void UITutorialFlow::CallFirstFlowEvent() {
    Framework::DelayDoHelper::DelayDoAction({this, [this] { CallFlowEvent(0); }}, 0.2f);
}

void UITutorialFlow::CallFlowEvent(int index) {
    if (index >= 0 && std::cmp_less(index, FlowEvents.size()))
        return RunActions(FlowEvents[static_cast<size_t>(index)]);
    Framework::DebugLogger::LogError("[UITutorialFlow.CallFlowEvent] {0} has no event {1}.", Object().Name(), index);
}

void UITutorialFlow::RunActions(const FlowEvent& event) {
    for (const FlowAction& action : event.Actions) {
        if (!action.ShowTime || action.DelayTimeSecs <= 0) {
            Run(action);
        } else if (Object().IsActive()) {
            StartRoutine(RunLater(&action));
        }
    }
}

Engine::Routine UITutorialFlow::RunLater(const FlowAction* action) {
    do {
        co_await Engine::Seconds(action->DelayTimeSecs);
        Run(*action);
    } while (action->IsRepeat);
}

void UITutorialFlow::Run(const FlowAction& action) {
    namespace Cmd = MessageSystem::MessageCmd;
    using enum TutorialActionType;
    UITutorialBattleHelper* helper = Helper();
    if (!helper) return;
    switch (action.ActionType) {
        case VexoEvent: return action.VexoEventAction();
        case Deploy:
            return helper->Deploy(action.DeployCamp, action.DeployCardID, action.DeployCardLevel, action.DeployPos);
        case TimeScale: return Foundation::Clock::Current().SetTimeScale(action.TimeScaleTarget);
        case EnergyBarToTop: return helper->UIToTop(UITutorialBattleHelper::EnergyBarID, action.IsEnergyTop);
        case HighlightHandCard: return helper->HighlightHandCard(action.HandCardIndex);
        case LimitCardUse: return helper->LimitCardUse(action.HasLimit, action.LimitPos, action.LimitRect);
        case StopDelayAndRepeat:
            if (action.TutorialFlow) action.TutorialFlow->StopRepeat();
            return;
        case ManaBoost: return helper->SetManaBoost(action.HasManaBoost);
        case BattleWillEnd: return helper->SetBattleWillEnd(action.WillEnd);
        case BattleEnd: return helper->BattleEnd();
        case UITop: return SetTop(action);
        case UIClickable: return SetClickable(action);
        case LobbyScrollTo:
            if (action.LobbyScrollIndex >= 0) Cmd::LobbyAutoScroll.BroadcastIfHeard(action.LobbyScrollIndex);
            return;
        case LobbyScrollActive: Cmd::SetLobbyScrollActive.BroadcastIfHeard(action.LobbyScrollActive); return;
        case SendQuestProgress: return HVQuestAgent::Instance().SendReqProgressByClient(action.QuestArg);
        case LobbyEnd: return helper->LobbyEnd();
        case SubProgressEnd: return helper->SubProgressEnd(action.SubProgress);
        case None: return;
    }
}

// --- Elements of other scenes ---

Engine::SceneObject* UITutorialFlow::FindTarget(const FlowAction& action) {
    const Engine::Scene* scene = Engine::Game::Current().Scenes.Find(action.SceneName);
    if (!scene || !action.TopUIPosRect) return nullptr;
    const Engine::SceneObject& probe = action.TopUIPosRect->Object();
    action.TopUIPosRect->SettleTree();
    const Engine::Vec2 screen = Engine::CanvasToScreen(probe, probe.Position());
    for (const auto& root : scene->Roots()) {
        auto* canvas = root->Get<Engine::Canvas>();
        if (!canvas) continue;
        if (action.ActionType == TutorialActionType::UIClickable)
            _helper->CanvasCamera = canvas->Mode() == Engine::CanvasMode::Overlay ? nullptr : canvas->Camera();
        // What is raised has left its own canvas's hit test.
        for (Engine::Canvas* searched : {_helper->TopCanvasUI.Get(), canvas}) {
            if (auto* target = searched ? HitNamed(*searched, screen, action.ObjectName) : nullptr) return target;
        }
    }
    return nullptr;
}

void UITutorialFlow::SetTop(const FlowAction& action) {
    Engine::SceneObject* target = action.IsCancel ? nullptr : FindTarget(action);
    if (!action.IsCancel && !target) return;
    if (_helper->TopCanvasUI) Engine::SceneObject::DestroyNow(_helper->TopCanvasUI.Get());
    if (!target) return;
    auto* canvas = target->AddComponent<Engine::Canvas>();
    canvas->SetHasOwnOrder(true);
    canvas->SetOrder(_helper->TopCanvasOrder);
    _helper->TopCanvasUI = canvas;
}

void UITutorialFlow::SetClickable(const FlowAction& action) {
    if (action.IsCancel) {
        _helper->ClickableUI = nullptr;
    } else if (const auto* target = FindTarget(action)) {
        _helper->ClickableUI = target->Get<Engine::Control>();
    }
}

void UITutorialFlow::Describe(Engine::Type<UITutorialFlow>& type) {
    using Self = UITutorialFlow;
    type.Fields(TAVRO_MEMBERS(Self, TutorialProgress, SubProgress, FlowEvents, _helper));
    type.Operation("CallFirstFlowEvent", &Self::CallFirstFlowEvent).Operation("CallFlowEvent", &Self::CallFlowEvent);
    type.Operation("StopRepeat", &Self::StopRepeat);
}

}  // namespace Tavro::Gameplay::Halvane
