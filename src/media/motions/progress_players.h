#pragma once

#include <functional>

#include "engine/core/type_registry.h"

namespace Tavro::Framework::MotionSystem {

struct InitProgressData {
    float Value = 1;  // seconds, or units a second
    float Range = 1;  // the distance to cover
};

/// Moves a progress from 0 to 1, a step a frame, and waits for its owner's hooks on the way. Its operations only ask:
/// it acts on them in its next pass.
class BaseProgressPlayer : public Engine::Component {
public:
    enum StateType : int32_t { Stopped = 0, Playing = 1, Poused = 2, PlayPouse = 3 };
    using Hook = std::function<Engine::Routine()>;

    /// What is asked for, and what it has reached.
    int32_t StateCache = Stopped, State = Stopped;
    bool IsLoop = false;
    /// The update also runs while it is paused.
    Hook OnStartHook, OnUpdateHook, OnStopHook;

    /// Seconds from 0 to 1.
    virtual float TotalTime() const = 0;
    virtual float Progress() const { return _progress; }
    /// Beyond an end a loop is at its other end; anything else stops there.
    virtual void SetProgress(float progress);
    virtual void Init(InitProgressData data, bool isLoop, float progress);

    void Play() { StateCache = Playing; }
    /// Pauses, or goes on.
    void Pouse() { StateCache ^= Poused; }
    void Stop() { StateCache = Stopped; }
    void ResetPlay() { SetProgress(0); }

    static void Describe(Engine::Type<BaseProgressPlayer>& type);

protected:
    virtual Engine::Routine RunProgress();
    virtual Engine::Routine StartProgress() { return Run(OnStartHook); }
    virtual Engine::Routine UpdateProgress();
    virtual Engine::Routine StopProgress() { return Run(OnStopHook); }

private:
    void OnStart() override { StartRoutine(RunProgress()); }
    static Engine::Routine Run(Hook hook);

    float _progress = 0;
};

/// Takes a given time.
class TimeProgressPlayer : public BaseProgressPlayer {
public:
    float Time = 1, Range = 1;

    float TotalTime() const override { return Time; }
    void Init(InitProgressData data, bool isLoop, float progress) override;

    static void Describe(Engine::Type<TimeProgressPlayer>& type);
};

/// Goes at a given speed.
class SpeedProgressPlayer : public BaseProgressPlayer {
public:
    float Speed = 1, Range = 1;

    float TotalTime() const override { return Range / Speed; }
    void Init(InitProgressData data, bool isLoop, float progress) override;

    static void Describe(Engine::Type<SpeedProgressPlayer>& type);
};

}  // namespace Tavro::Framework::MotionSystem
