#include "screens/tutorial/tutorial_helper.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <utility>

#include "battle/session/battle_agent.h"
#include "battle/views/field/field_config.h"
#include "battle/views/units/entity_unit.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/control.h"
#include "engine/input/event_system.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "flow/machine/game_flow.h"
#include "framework/message_cmd.h"
#include "screens/tutorial/tutorial_flow.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/battle_field.h"
#include "simulation/entity_unit.h"
#include "ui/game_system_config.h"
#include "ui/loading/ui_loading_screen.h"
#include "ui/view/ui_message_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

namespace HintCmd = MessageSystem::MessageCmd;

template <class Number>
std::string WordOf(Number number) {
    std::array<char, 32> text{};
    return {text.data(), std::to_chars(text.data(), text.data() + text.size(), number).ptr};
}

void SetFlowSwitches(bool isPlaying) {
    auto* flow = GameFlow::Controller();
    if (!flow) return;
    flow->SetBool(GameFlow::EnterGameplay, isPlaying);
    flow->SetBool(GameFlow::EnterTutorial, false);
}

}  // namespace

void UITutorialBattleHelper::OnStart() {
    SetFlowSwitches(/*isPlaying=*/true);
    UISafeSet::SetActive(_battleWaitingUI, false);
    HVMiscDataAgent::Instance().TutorialProgressCallback.Add(this, [this] { OnRespProgress(); });
    _progress = TutorialProgress::CompletedSteps(TutorialProgress::Stored()) + 1;
    _subProgress = TutorialProgress::SubStep(TutorialProgress::Stored());
    if (_progress == 1) SetAllCardRead();
    StartTime = Foundation::Clock::Current().UnscaledTime();
    SetParticleSystem();
    _oriLayerMask = GameSystemConfig::Instance().LayerMask.Bits;

    auto& battle = HVBattleAgent::Instance();
    if (auto* field = battle.BattleField()) {
        battle.OnBattleResultEvent.Add(this, &UITutorialBattleHelper::OnBattleResult);
        field->OnUnitDeployEvent.Add(this, &UITutorialBattleHelper::OnUnitDeploy);
    }
    HintCmd::SpawnUnitModel.AddListener(this, &UITutorialBattleHelper::RegisterEntity);
    HintCmd::DespawnUnitModel.AddListener(this, &UITutorialBattleHelper::UnregisterEntity);
    StartFlows();
    SubProgressPass(_subProgress);
}

void UITutorialBattleHelper::OnDestroy() {
    Foundation::Clock::Current().SetTimeScale(1);
    LimitCardUse(/*hasLimit=*/false, {}, {});
}

void UITutorialBattleHelper::SetAllCardRead() {
    auto& agent = HVCardAgent::Instance();
    for (HVCardInfoData card : std::vector(agent.CardList())) {
        if (std::exchange(card.CardLevelRead, card.CardLevel) == card.CardLevel) continue;
        agent.UpdateCardInfo(card);
        agent.SendReqReadCard(card.CardId);
    }
}

void UITutorialBattleHelper::SetParticleSystem() {
    for (const auto& particles : UnscaledParticle) {
        if (particles) particles->UnscaledTime = true;
    }
}

void UITutorialBattleHelper::StartFlows() {
    for (auto* flow : Object().GetAllInChildren<UITutorialFlow>(/*includeInactive=*/true)) {
        flow->SetHelper(this);
        if (flow->TutorialProgress == _progress && flow->SubProgress >= _subProgress) {
            flow->StartTutorialFlow();
        } else {
            flow->Object().SetActive(false);
        }
    }
}

// --- The battle ---

UITutorialBattleHelper::UnitKind UITutorialBattleHelper::KindOf(const EntityUnit& view) {
    const auto* data = view.EntityData();
    const auto* unit = view.Entity();
    return {data ? data->Id : 0, unit ? static_cast<int32_t>(unit->OwnCamp) : 0};
}

void UITutorialBattleHelper::RegisterEntity(EntityUnit* view) { _battleFieldEntity.emplace_back(view); }

void UITutorialBattleHelper::UnregisterEntity(EntityUnit* view) {
    const UnitKind kind = KindOf(*view);
    OnEntityOutCallback(kind.Id, kind.Camp);
    std::erase_if(_battleFieldEntity, [view](const auto& known) { return !known || known.Get() == view; });
}

void UITutorialBattleHelper::OnUnitDeploy(int32_t, HVUnitBase& unit, float) {
    if (unit.OwnCamp == HVCamp::Player1) HintCmd::CloseDragHandCard.BroadcastIfHeard();
    OnDeployCallback(unit.UnitData->Id, static_cast<int32_t>(unit.OwnCamp));
}

void UITutorialBattleHelper::Deploy(int32_t camp, int32_t cardId, int32_t level, const Engine::Vec2& position) {
    HVBattleAgent::Instance().OnArcadeCommand(
        {DeployCmd, WordOf(camp), WordOf(cardId), WordOf(level), WordOf(position.x), WordOf(position.y)});
}

void UITutorialBattleHelper::SetManaBoost(bool on) {
    HVBattleAgent::Instance().OnArcadeCommand({"ManaBoost", on ? "true" : "false"});
}

void UITutorialBattleHelper::SetBattleWillEnd(bool willEnd) {
    HVBattleAgent::Instance().OnArcadeCommand({"SetWillEnd", willEnd ? "true" : "false"});
}

// --- The hand ---

void UITutorialBattleHelper::UIToTop(const std::string& id, bool isTop) {
    HintCmd::UIToTopCanvas.BroadcastIfHeard(id, isTop, 0);
}

void UITutorialBattleHelper::HighlightHandCard(int32_t index) {
    if (index < 0) HintCmd::CloseDragHandCard.BroadcastIfHeard();
    const auto slot = static_cast<size_t>(std::max(index, 0));
    const Engine::SceneObject* mask = slot < _cardMask.size() ? _cardMask[slot].Get() : nullptr;
    if (!mask || !mask->Parent()) {
        if (index >= 0)
            Framework::DebugLogger::LogError("[UITutorialBattleHelper.HighlightHandCard] There is no mask {0}.", index);
        return;
    }
    mask->Parent()->SetActive(index >= 0);
    if (index < 0) return;
    for (const auto& each : _cardMask) {
        if (auto* shade = each ? each->Get<Engine::Graphic>() : nullptr) shade->SetEnabled(each.Get() != mask);
    }
    HintCmd::OpenDragHandCard.BroadcastIfHeard(Engine::Vec2(mask->Position()), index);
}

void UITutorialBattleHelper::LimitCardUse(bool hasLimit, const Engine::Vec2& position, const Engine::Rect& area) {
    auto& dropLayers = GameSystemConfig::Instance().LayerMask;
    if (hasLimit) {
        dropLayers = Engine::LayerMask::Of(std::array{std::string(TutorialLayer)});
        return SetBattleFieldCollider(position, area);
    }
    dropLayers.Bits = _oriLayerMask;
    HintCmd::LimitDeployPosition.BroadcastIfHeard(std::optional<Engine::Vec2>());
}

void UITutorialBattleHelper::SetBattleFieldCollider(const Engine::Vec2& position, const Engine::Rect& area) {
    if (_battleFieldCollider) {
        const float overhang = std::max(area.Height - BattleFieldBuilderConfig::Instance().BattleAreaSize.y, 0.0f);
        _battleFieldCollider->SetSize({area.Width, _battleFieldCollider->Size().y, area.Height});
        _battleFieldCollider->SetCentre({area.X, _battleFieldCollider->Centre().y, area.Y + overhang / 2});
    }
    HintCmd::LimitDeployPosition.BroadcastIfHeard(std::optional(position));
}

// --- Progress ---

void UITutorialBattleHelper::BattleEnd() {
    SetBattleWillEnd(true);
    HVBattleAgent::Instance().OnArcadeCommand({"SetBattleEnd", "1"});
    EndStep({});
}

void UITutorialBattleHelper::OnBattleResult() {
    if (HVBattleAgent::Instance().BattleField()->Winner == HVCamp::Player1) EndStep({});
}

void UITutorialBattleHelper::AskToSkip() {
    const auto* loading = Engine::Game::Current().Scenes.FindFirst<Core::UI::UILoadingScreen>();
    if (!loading) UISafeSet::SetActive(_skipDialog, true);
}

void UITutorialBattleHelper::LobbyEnd() {
    EndStep([] { SetFlowSwitches(/*isPlaying=*/false); });
}

void UITutorialBattleHelper::EndStep(Foundation::Handler<void()> onFinish) {
    Foundation::Clock::Current().SetTimeScale(1);
    SendProgress(std::move(onFinish));
    ClearChildren();
}

void UITutorialBattleHelper::SendProgress(Foundation::Handler<void()> onFinish) {
    if (!TutorialProgress::Report(TutorialProgress::After(_progress))) return;
    UISafeSet::SetActive(_battleWaitingUI, true);
    _onRespProgress = std::move(onFinish);
}

void UITutorialBattleHelper::SubProgressEnd(int32_t sub) {
    _subProgress = sub;
    _onRespProgress = [this, sub] { OnSubEndCallback(sub); };
    SendSubProgress();
}

void UITutorialBattleHelper::SendSubProgress() {
    if (!TutorialProgress::Report(TutorialProgress::At(_progress, _subProgress))) return;
    _isWaiting = true;
    if (_msgActivateWaitingUI) _msgActivateWaitingUI->SendMessage();
}

void UITutorialBattleHelper::OnRespProgress() {
    _isWaiting = false;
    if (_msgInactivateWaitingUI) _msgInactivateWaitingUI->SendMessage();
    UISafeSet::SetActive(_battleWaitingUI, false);
    std::exchange(_onRespProgress, {}).Notify();
}

void UITutorialBattleHelper::ClearChildren() {
    Object().SetActive(false);  // or a lesson that falls due in this very frame would hold the game again
    for (const auto& child : Object().Children())
        child->Destroy();
}

// --- Clicks ---

// Raw input knows nothing of a dialog or a show that has opened over the tutorial, nor of the tutorial's own buttons.
bool UITutorialBattleHelper::IsCoveredAt(const Engine::Vec2& screen) const {
    const auto hits = Engine::EventSystem::Current().Cast(screen);
    if (hits.empty() || hits.front().Order <= TopCanvasOrder) return false;
    const Engine::SceneObject& top = *hits.front().Object;
    return !top.IsDescendantOf(&Object()) || top.GetInParents<Engine::Control>();
}

void UITutorialBattleHelper::OnUpdate() {
    const auto& input = Engine::Input::Current();
    const bool isRelease = input.PointerWentUp();
    if (!ClickableUI || _isWaiting || (!isRelease && !input.PointerWentDown())) return;
    const auto pointer = std::make_shared<Engine::PointerEvent>();
    pointer->Position = input.PointerPosition();
    if (!isRelease) _wasPressCovered = IsCoveredAt(pointer->Position);
    if (isRelease) {  // wherever it is, the pressed look ends
        ClickableUI->OnPointerUp(pointer);
        ClickableUI->OnPointerExit(pointer);
    }

    const Engine::Vec2 point =
        CanvasCamera ? Engine::Vec2(CanvasCamera->ScreenToWorld({pointer->Position, 0})) : pointer->Position;
    Engine::SceneObject& target = ClickableUI->Object();
    if (_wasPressCovered || !UISafeSet::CheckRectContain(target.Get<Engine::Rectangle>(), point)) return;
    if (!isRelease) {
        ClickableUI->OnPointerEnter(pointer);
        return ClickableUI->OnPointerDown(pointer);
    }
    for (auto* handler : target.GetAll<Engine::IClickHandler>())
        handler->OnPointerClick(pointer);
    OnClickTopUI();
}

void UITutorialBattleHelper::Describe(Engine::Type<UITutorialBattleHelper>& type) {
    using Self = UITutorialBattleHelper;
    type.Fields(TAVRO_MEMBERS(Self, TopCanvasOrder, UnscaledParticle, _battleFieldCollider, _cardMask,
                              _msgActivateWaitingUI, _msgInactivateWaitingUI, _battleWaitingUI, _skipDialog));
    type.Operation("BattleEnd", &Self::BattleEnd).Operation("LobbyEnd", &Self::LobbyEnd);
    type.Operation("AskToSkip", &Self::AskToSkip);
}

}  // namespace Tavro::Gameplay::Halvane
