#include "battle/views/triggers/effect_triggers.h"

#include "battle/views/effects/effects_factory.h"
#include "battle/views/effects/skill_effect_data.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/triggers/unit_state_events.h"
#include "battle/views/units/entity_unit.h"
#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"
#include "simulation/catalogue/catalogue_records.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Animator;
using Engine::AnimatorStateInfo;
using Framework::DebugLogger;

namespace {

const HVSkillTriggerData* SkillTriggerAt(const HVEntityUnitData& unit, int index) {
    const auto& triggers = unit.SkillTriggerDatas;
    return index >= 0 && index < std::ssize(triggers) ? triggers[static_cast<size_t>(index)] : nullptr;
}

const SkillEffectSetting* SkillSettingAt(const HVEntityUnitData& unit, int index) {
    const auto* trigger = SkillTriggerAt(unit, index);
    return trigger ? SkillEffectData::Instance().GetData(trigger->SkillId, trigger->Level) : nullptr;
}

const EffectEventData* FindEffectEvent(const HVEntityUnitData& unit, const std::string& id,
                                       std::optional<int> skillIndex) {
    if (skillIndex) {
        const auto* skill = SkillSettingAt(unit, *skillIndex);
        return skill ? &skill->EffectEventData : nullptr;
    }
    const auto* setting = EntityEffectData::Instance().GetData(unit.Id, unit.Level);
    return setting ? setting->FindEffectEvent(id) : nullptr;
}

const AudioEventData* FindAudioEvent(const HVEntityUnitData& unit, const std::string& id,
                                     std::optional<int> skillIndex) {
    if (skillIndex) {
        const auto* skill = SkillSettingAt(unit, *skillIndex);
        return skill ? &skill->AudioEventData : nullptr;
    }
    const auto* setting = EntityEffectData::Instance().GetData(unit.Id, unit.Level);
    return setting ? setting->FindAudioEvent(id) : nullptr;
}

/// The bound unit whose main machine this is.
EntityUnit* UnitLedBy(const Animator& animator) {
    EntityUnit* unit = UnitOf(animator);
    return unit && unit->IsReady() && unit->ModelAdapter()->MainAnimator() == &animator ? unit : nullptr;
}

void WarnOfMissing(std::string_view where, std::string_view what, const Animator& animator, const std::string& id) {
    DebugLogger::LogWarning("[{0}] Can't find {1}. Name: {2}, ID: {3}.", where, what, animator.Object().Name(), id);
}

}  // namespace

// ---- StateAudioTrigger

void StateAudioTrigger::Describe(Engine::Type<StateAudioTrigger>& type) {
    using Self = StateAudioTrigger;
    type.Inherit<StateAudioEvent>();
    type.Fields(TAVRO_MEMBERS(Self, ID, _isSkill, _skillIndex));
}

void StateAudioTrigger::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {
    if (!ID.empty()) OverrideAudioEventData(animator);
    StateAudioEvent::OnStateEnter(animator, state, layer);
}

void StateAudioTrigger::OverrideAudioEventData(const Animator& animator) {
    constexpr std::string_view where = "StateAudioTrigger.OverrideAudioEventData";
    const EntityUnit* unit = UnitOf(animator);
    if (!unit || !unit->IsReady()) return WarnOfMissing(where, "Unit", animator, ID);
    if (std::exchange(_takenFor, unit->CurrentService()) == unit->CurrentService()) return;

    const auto* data = FindAudioEvent(*unit->EntityData(), ID, _isSkill ? std::optional(_skillIndex) : std::nullopt);
    if (!data) return WarnOfMissing(where, "AudioEventData", animator, ID);
    if (Event != data->Event) EmitterEvent = nullptr;
    Event = data->Event;
    TriggerRatio = data->TriggerRatio;
    StopOnStateExit = data->StopOnStateExit;
    AllowFadeout = data->AllowFadeout;
    TriggerOnce = data->TriggerOnce;
    UseOnStopDelegate = data->UseOnStopDelegate;
}

// ---- EffectTriggerBase

void EffectTriggerBase::Describe(Engine::Type<EffectTriggerBase>& type) {
    using Self = EffectTriggerBase;
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(Self, ID, EffectStart, EffectFlying, EffectEnd, EffectLink));
}

void EffectTriggerBase::Take(const EffectEventData& event) {
    TriggerRatio = event.TriggerRatio;
    MustTrigger = event.MustTrigger;
    UseTransitionEvent = event.UseTransitionEvent;
    Loop = event.Loop;
    EffectStart = event.EffectStart;
    EffectFlying = event.EffectFlying;
    EffectEnd = event.EffectEnd;
    EffectLink = event.EffectLink;
}

EffectEventData EffectTriggerBase::EffectEvent() const {
    return {ID, TriggerRatio, MustTrigger, UseTransitionEvent, Loop, EffectStart, EffectFlying, EffectEnd, EffectLink};
}

void EffectTriggerBase::Serve(EntityUnit* unit) {
    _startEffectUID = _endEffectUID = 0;
    _subscription.reset();
    if (!unit) return;
    unit->OnInterruptEffectEvent().Add(&_subscription.emplace(), [this](Engine::SceneObject&) {
        EffectSystem::EffectsFactory::StopEffect(_startEffectUID);
        EffectSystem::EffectsFactory::StopEffect(_endEffectUID);
    });
}

void EffectTriggerBase::Play(EntityUnit& unit) {
    if (EffectLink.empty()) {
        _startEffectUID = unit.PlayEffect(EffectStart, 1, _speed);
        _endEffectUID = unit.PlayEffect(EffectEnd, 1, _speed);
    } else if (EntityUnit* target = unit.TargetUnit(); target && target->HasModel()) {
        unit.PlayLinkEffect(unit, *target, EffectEvent());
    }
}

// ---- StateEffectTrigger

void StateEffectTrigger::Describe(Engine::Type<StateEffectTrigger>& type) {
    using Self = StateEffectTrigger;
    type.Inherit<EffectTriggerBase>();
    type.Fields(TAVRO_MEMBERS(Self, _isSkill, _skillIndex));
}

void StateEffectTrigger::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {
    if (!_authored) _authored = EffectEvent();
    EntityUnit* unit = UnitLedBy(animator);
    if (!unit) {
        _takenFor = nullptr;
        Serve(nullptr);
        Take({});
    } else if (_takenFor != unit->CurrentService()) {
        _takenFor = unit->CurrentService();
        Serve(unit);
        Take(*_authored);
        if (!ID.empty()) OverrideEffectEventData(animator, *unit);
    }
    _speed = state.SpeedMultiplier;
    StateEvent::OnStateEnter(animator, state, layer);
}

void StateEffectTrigger::OverrideEffectEventData(const Animator& animator, const EntityUnit& unit) {
    const auto* event = FindEffectEvent(*unit.EntityData(), ID, _isSkill ? std::optional(_skillIndex) : std::nullopt);
    if (!event) return WarnOfMissing("StateEffectTrigger.OverrideEffectEventData", "EffectEventData", animator, ID);
    Take(*event);
}

void StateEffectTrigger::OnTriggerEvent(Animator& animator, const AnimatorStateInfo&, int) {
    EntityUnit* unit = UnitLedBy(animator);
    if (!unit) return WarnOfMissing("StateEffectTrigger.OnTriggerEvent", "Unit", animator, ID);
    if (EffectFlying.empty()) return Play(*unit);
    DebugLogger::LogError(
        "[StateEffectTrigger.OnTriggerEvent] Don't use EffectFlying Field! Name: {0}, ID: {1}, EffectName: {2}.",
        animator.Object().Name(), ID, EffectFlying);
}

// ---- StateEffectViewerTrigger

void StateEffectViewerTrigger::Describe(Engine::Type<StateEffectViewerTrigger>& type) {
    type.Inherit<EffectTriggerBase>();
    type.Fields(TAVRO_MEMBERS(StateEffectViewerTrigger, ViewerMissileSpeed));
}

void StateEffectViewerTrigger::Init(IEffectViewer* viewer) {
    if (viewer) _viewer = viewer;
}

void StateEffectViewerTrigger::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {
    _speed = state.SpeedMultiplier;
    Serve(UnitOf(animator));
    if (const EffectEventData* event = GetDataByMonsterID()) {
        Take(*event);
    } else {
        EffectStart = EffectFlying = EffectEnd = EffectLink = "";
        WarnOfMissing("StateEffectViewerTrigger.OverrideEffectEventData", "EffectEventData", animator, ID);
    }
    StateEvent::OnStateEnter(animator, state, layer);
}

const EffectEventData* StateEffectViewerTrigger::GetDataByMonsterID() const {
    const HVEntityUnitData* monster = _viewer ? _viewer->MonsterData() : nullptr;
    if (!monster) return nullptr;
    const std::optional<int> skillIndex = _viewer->SkillIndex();
    if (skillIndex && !SkillTriggerAt(*monster, *skillIndex)) {
        DebugLogger::LogError("[StateEffectViewerTrigger.GetDataByMonsterID] Cannot find the data by ID: {0}, LV: {1}.",
                              monster->Id, monster->Level);
    }
    return FindEffectEvent(*monster, ID, skillIndex);
}

void StateEffectViewerTrigger::OnTriggerEvent(Animator& animator, const AnimatorStateInfo&, int) {
    EntityUnit* unit = UnitOf(animator);
    EntityUnit* target = unit ? unit->TargetUnit() : nullptr;
    if (!target)
        return WarnOfMissing("StateEffectViewerTrigger.OnTriggerEvent", unit ? "UnitTarget" : "Unit", animator, ID);
    if (EffectFlying.empty()) return Play(*unit);
    const float distance = glm::distance(unit->Object().Position(), target->Object().Position());
    unit->PlayMotionEffect(*unit, *target, ViewerMissileSpeed > 0 ? distance / ViewerMissileSpeed : 1, EffectEvent(),
                           EffectSystem::MotionEffectAttachType::None);
}

std::optional<Engine::Vec3> StateEffectViewerTrigger::TryGetAnchorPosition(const EntityUnit& unit,
                                                                           const std::string& anchorName) {
    if (const auto* anchor = unit.Object().FindRecursively(anchorName)) return anchor->Position();
    DebugLogger::LogWarning("[StateEffectViewerTrigger.GetAnchorPosition] {0}'s Anchor is Null.", unit.Object().Name());
    return std::nullopt;
}

}  // namespace Tavro::Gameplay::Halvane
