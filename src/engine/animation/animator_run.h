#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/animation/clip_binding.h"

namespace Tavro::Engine {

/// A state that is being played.
struct PlayedState {
    const AnimatorState* State = nullptr;
    double Time = 0;    // normalised
    double Before = 0;  // where it stood in the frame before
    bool IsNew = true;  // entered in this frame
};

/// Where a layer of a running machine stands.
struct Animator::RunLayer {
    struct Request {
        const AnimatorState* State;
        float Share;  // of the current state's length; 0 goes there at once
        float Time;
    };

    const AnimatorLayer* Plan;
    float Weight;
    PlayedState Current, Next;
    double Elapsed = 0, Duration = 0;  // of the transition to Next, in seconds
    std::optional<Request> Asked;
    std::vector<std::vector<std::unique_ptr<StateBehaviour>>> OfStates, OfGroups;
};

/// One run of a machine: the values of its parameters, its behaviours, and where each layer stands. It may end inside
/// any call that it makes.
class Animator::Run {
public:
    Run(Animator& animator, Asset<AnimatorAsset> plan);

    void Evaluate(float delta);
    void Disabled();

    /// The value of a parameter of that kind; null, and a report, when there is none.
    double* Parameter(AnimatorName name, AnimatorParameterKind kind);
    bool HasParameter(AnimatorName name) const;

    AnimatorStateInfo Info(const PlayedState& playing) const;
    const AnimatorState* FindState(const RunLayer& layer, AnimatorName name) const;

    const Asset<AnimatorAsset> Plan;
    std::vector<RunLayer> Layers;

private:
    bool HasEnded() const;
    bool IsLive() const;
    void Step(RunLayer& layer, float delta);
    void Advance(PlayedState& playing, float delta);
    void Go(RunLayer& layer, const AnimatorState& to, double duration, float time);
    void Arrive(RunLayer& layer);
    const AnimatorTransition* FindDue(const RunLayer& layer) const;
    bool IsDue(const AnimatorTransition& transition, const PlayedState& from) const;
    bool Holds(const AnimatorCondition& condition) const;
    bool TestsTrigger(const AnimatorTransition& transition) const;
    void ChangeGroups(RunLayer& layer, const AnimatorState* from, const AnimatorState& to);
    double SpeedOf(const AnimatorState& state) const;
    double LengthOf(const AnimatorState& state) const;
    void Pose(const PlayedState& playing, float weight);
    ClipBinding* BindingOf(const AnimatorState& state);

    using StateCall = void (StateBehaviour::*)(Animator&, const AnimatorStateInfo&, int);
    void Tell(RunLayer& layer, const PlayedState& playing, StateCall call);

    const Ref<Animator> _animator;
    std::vector<double> _values;                        // of the parameters
    std::vector<std::optional<ClipBinding>> _bindings;  // beside the clip slots
};

}  // namespace Tavro::Engine
