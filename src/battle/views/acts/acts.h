#pragma once

#include <memory>
#include <optional>

#include "battle/views/acts/act_setting.h"

namespace Tavro::Gameplay::Halvane {

class EntityUnit;

/// An act while it plays. It sleeps until its start condition, waits its delay, and runs until what it has set going
/// reports its end.
class ActBase : public Foundation::Tracked {
public:
    enum class State { Sleep, StartDelay, Running, End };

    Foundation::Event<ActBase&> OnStart, OnEnd;
    /// Its place in its group.
    int Index = 0;

    virtual ~ActBase() = default;

    State CurrentState() const { return _actState; }
    StartType StartCondition() const { return _startType; }
    void SetActor(EntityUnit& actor);
    void SetStartCondition(ActBase& preAct);

    void StartDelay() { _actState = State::StartDelay; }
    void Update(float deltaTime);
    /// Back to sleep, without an actor and without listeners.
    void Release();

protected:
    ActBase(StartType startType, float delayTime) : _startType(startType), _delayTime(delayTime) {}

    /// What it subscribes with that owner ends with the act's run.
    virtual void StartAction(EntityUnit& actor, const Foundation::Tracked* run) = 0;
    virtual void ResetAct(EntityUnit&) {}
    void EndAct();

private:
    struct Run : Foundation::Tracked {};

    void StartAct();

    const StartType _startType;
    const float _delayTime;
    Engine::Ref<EntityUnit> _actor;
    std::optional<Run> _run;
    State _actState = State::Sleep;
    float _currentTime = 0;
};

/// Scales the unit along a curve.
class ScaleAct final : public ActBase {
public:
    explicit ScaleAct(const ActData& data);

private:
    void StartAction(EntityUnit& actor, const Foundation::Tracked* run) override;
    void ResetAct(EntityUnit& actor) override;

    Engine::Curve _curve;
    float _scale = 0;
};

/// Switches a look on, always with its group, and lasts until the model has its own again.
class ShaderAct final : public ActBase {
public:
    explicit ShaderAct(RendererState switchState) : ActBase(StartType::Normal, 0), _switchState(switchState) {}

private:
    void StartAction(EntityUnit& actor, const Foundation::Tracked* run) override;

    RendererState _switchState;
};

struct ActFactory {
    /// Null for a type that there isn't.
    static std::shared_ptr<ActBase> CreateAct(const ActData& data);
};

}  // namespace Tavro::Gameplay::Halvane
