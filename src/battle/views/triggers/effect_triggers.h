#pragma once

#include <optional>
#include <string>

#include "battle/views/settings/entity_effect_data.h"
#include "battle/views/units/unit_base.h"
#include "media/behaviours/audio_events.h"

// State behaviours that play what the effect records say of the unit that the model serves: the event of that `ID`, or
// that of one of the unit's skills. Models are pooled, so they look it up anew for each unit.

namespace Tavro::Gameplay::Halvane {

class EntityUnit;
struct HVEntityUnitData;

class StateAudioTrigger : public Core::StateAudioEvent {
public:
    std::string ID;

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateAudioTrigger>& type);

private:
    void OverrideAudioEventData(const Engine::Animator& animator);

    bool _isSkill = false;
    int _skillIndex = 0;
    Engine::Ref<const UnitBase::Service> _takenFor;
};

/// What both effect triggers do with their event.
class EffectTriggerBase : public Core::StateEvent {
public:
    std::string ID;
    std::string EffectStart, EffectFlying, EffectEnd, EffectLink;

    static void Describe(Engine::Type<EffectTriggerBase>& type);

protected:
    /// Its moment and its four names.
    void Take(const EffectEventData& event);
    EffectEventData EffectEvent() const;
    /// From now on the unit's interrupts stop what was played last; those of a unit before no longer do.
    void Serve(EntityUnit* unit);
    /// The start and the end effect, or the beam to the unit's target.
    void Play(EntityUnit& unit);

    float _speed = 1;

private:
    struct Subscription : Foundation::Tracked {};

    std::optional<Subscription> _subscription;
    int32_t _startEffectUID = 0, _endEffectUID = 0;
};

/// Only a unit's main machine plays effects. Missiles come from the simulation, never from here.
class StateEffectTrigger : public EffectTriggerBase {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateEffectTrigger>& type);

private:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override;
    void OverrideEffectEventData(const Engine::Animator& animator, const EntityUnit& unit);

    bool _isSkill = false;
    int _skillIndex = 0;
    Engine::Ref<const UnitBase::Service> _takenFor;
    std::optional<EffectEventData> _authored;  // what the machine's file says
};

/// What an effect viewer has chosen to show.
class IEffectViewer {
public:
    virtual ~IEffectViewer() = default;
    /// The unit at its chosen level; null for none.
    virtual const HVEntityUnitData* MonsterData() const = 0;
    /// Which of its skill triggers the motion shows, if any.
    virtual std::optional<int> SkillIndex() const = 0;
};

/// For the dummy of an effect viewer, which has no simulation: it also flies missiles.
class StateEffectViewerTrigger : public EffectTriggerBase {
public:
    float ViewerMissileSpeed = 8;

    void Init(IEffectViewer* viewer);
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override { Serve(nullptr); }

    /// None, with a warning, when the unit has no such anchor.
    static std::optional<Engine::Vec3> TryGetAnchorPosition(const EntityUnit& unit, const std::string& anchorName);

    static void Describe(Engine::Type<StateEffectViewerTrigger>& type);

private:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override;
    const EffectEventData* GetDataByMonsterID() const;

    Engine::Ref<IEffectViewer> _viewer;
};

}  // namespace Tavro::Gameplay::Halvane
