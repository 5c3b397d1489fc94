/*
 * Steps an animation state machine frame by frame and poses its objects. Evaluate steps each
 * layer, then applies the clips of the playing states. Step moves those states on in time, then
 * sends a request or the first due transition to Go, which enters states and tells their
 * behaviours. The layers share the parameter values, which conditions and speeds read. Clip events
 * and behaviours may end the run or disable the animator, so that is tested again after them.
 */
#include "engine/animation/animator_run.h"

#include <algorithm>
#include <cmath>

#include "engine/core/game.h"

namespace Tavro::Engine {

Animator::Run::Run(Animator& animator, Asset<AnimatorAsset> plan) : Plan(std::move(plan)), _animator(&animator) {
    const auto copies = [](const std::vector<AnimatorBehaviourPlan>& plans) {
        std::vector<std::unique_ptr<StateBehaviour>> behaviours;
        for (const auto& plan : plans) {
            auto copy = plan.Type->Create();
            plan.Type->CopyFields(*plan.Original, *copy);
            behaviours.emplace_back(dynamic_cast<StateBehaviour*>(copy.release()));
        }
        return behaviours;
    };
    for (const auto& parameter : Plan->Parameters)
        _values.push_back(parameter.Start);
    for (const auto& layerPlan : Plan->Layers) {
        RunLayer& layer = Layers.emplace_back(RunLayer{.Plan = &layerPlan, .Weight = layerPlan.Weight});
        // One list for each state, empty or not, since Tell finds a state's behaviours by its
        // index in the plan.
        for (const auto& state : layerPlan.States)
            layer.OfStates.push_back(copies(state.Behaviours));
        for (const auto& group : layerPlan.Groups)
            layer.OfGroups.push_back(copies(group.Behaviours));
    }
}

// A run is over once its animator is gone or holds another run. The test reads this object, so the
// caller must keep the run alive until its call returns.
bool Animator::Run::HasEnded() const { return !_animator || _animator->_run.get() != this; }
bool Animator::Run::IsLive() const { return !HasEnded() && _animator->IsActiveAndEnabled(); }

// ---- Parameters

double* Animator::Run::Parameter(AnimatorName name, AnimatorParameterKind kind) {
    // Name and kind must both match, so a Float asked for by the name of an Integer is reported as
    // missing. The pointer stays good as long as the run, because _values grows only in the
    // constructor.
    for (size_t i = 0; i < _values.size(); ++i) {
        const auto& parameter = Plan->Parameters[i];
        if (name == parameter.Id && parameter.Kind == kind) return &_values[i];
    }
    Console::Current().Warn("The machine of \"{0}\" has no such parameter ({1}).", _animator->Object().Name(),
                            name.Id());
    return nullptr;
}

bool Animator::Run::HasParameter(AnimatorName name) const {
    return std::any_of(Plan->Parameters.begin(), Plan->Parameters.end(),
                       [&](const auto& parameter) { return name == parameter.Id; });
}

// ---- A frame

void Animator::Run::Evaluate(float delta) {
    // Every layer is stepped before the first is posed, so when a step ends or disables the
    // machine, nothing is posed in this frame.
    for (RunLayer& layer : Layers) {
        Step(layer, delta);
        if (!IsLive()) return;
    }
    for (size_t i = 0; i < Layers.size() && IsLive(); ++i) {
        const RunLayer& layer = Layers[i];
        const float weight = i == 0 ? 1 : layer.Weight;
        Pose(layer.Current, weight);
        // Next is laid over the pose that Current has just set: 0.05 s into 0.2 s, it gets a
        // quarter of the layer's weight. Go sets Next only with a duration above 0, so the
        // division holds.
        if (layer.Next.State) Pose(layer.Next, weight * static_cast<float>(layer.Elapsed / layer.Duration));
    }
}

void Animator::Run::Step(RunLayer& layer, float delta) {
    // The first step only enters a state, the asked one or else the layer's entry, and plays none
    // of it yet.
    if (!layer.Current.State) {
        const auto& start = layer.Plan->States[layer.Plan->Groups.front().Entry];
        const auto asked = std::exchange(layer.Asked, std::nullopt);
        Go(layer, asked ? *asked->State : start, 0, asked ? asked->Time : 0);
        return;
    }
    Advance(layer.Current, delta);
    if (layer.Next.State && IsLive()) {
        Advance(layer.Next, delta);
        layer.Elapsed += static_cast<double>(delta);
        if (layer.Elapsed >= layer.Duration) Arrive(layer);
    }
    if (!IsLive()) return;

    // The request is taken out before it is acted on, so one that a behaviour makes meanwhile
    // waits for the next step. Requests go before due transitions and may cut a blend short.
    if (const auto asked = std::exchange(layer.Asked, std::nullopt)) {
        if (asked->Share <= 0 && asked->State == layer.Current.State && !layer.Next.State) {
            layer.Current.Time = layer.Current.Before = static_cast<double>(asked->Time);
        } else {
            // The share becomes seconds: 0.25 of a 2 s state blends for 0.5 s.
            Go(layer, *asked->State, static_cast<double>(asked->Share) * LengthOf(*layer.Current.State), asked->Time);
        }
    } else if (!layer.Next.State) {
        if (const AnimatorTransition* due = FindDue(layer)) {
            // Triggers are used up before Go, because one that a behaviour sets again during Go
            // would otherwise be wiped.
            for (const auto& condition : due->Conditions) {
                if (Plan->Parameters[condition.Parameter].Kind == AnimatorParameterKind::Trigger)
                    _values[condition.Parameter] = 0;
            }
            Go(layer, layer.Plan->States[due->To], static_cast<double>(due->Duration), 0);
        }
    }
    // A state entered in this step has just had OnStateEnter and gets its first update in the
    // next. The one being left is updated until the blend is over.
    if (IsLive() && !layer.Current.IsNew) Tell(layer, layer.Current, &StateBehaviour::OnStateUpdate);
    if (IsLive() && layer.Next.State && !layer.Next.IsNew) Tell(layer, layer.Next, &StateBehaviour::OnStateUpdate);
}

void Animator::Run::Advance(PlayedState& playing, float delta) {
    const AnimatorState& state = *playing.State;
    const double from = playing.IsNew ? playing.Time - 1e-9 : playing.Time;  // an event at the start counts, too
    playing.IsNew = false;
    playing.Before = playing.Time;
    // Time is not wrapped, so 2.5 is the middle of the third round. A frame of 0.1 s at speed 2 in
    // a 4 s clip adds 0.05.
    playing.Time += static_cast<double>(delta) * SpeedOf(state) / LengthOf(state);
    const double to = playing.Time;
    if (to == playing.Before) return;
    if (ClipBinding* binding = BindingOf(state)) binding->RaiseEvents(from, to, state.Loop);
}

void Animator::Run::Go(RunLayer& layer, const AnimatorState& to, double duration, float time) {
    // An unfinished blend is completed first, so the older state gets its exit and the new blend
    // starts from the state that was coming in.
    if (layer.Next.State) Arrive(layer);
    const AnimatorState* from = layer.Current.State;
    PlayedState next{.State = &to, .Time = static_cast<double>(time), .Before = static_cast<double>(time)};
    // With a duration, the old state stays Current and hears OnStateExit only in Arrive. Its
    // groups are left now in both cases, before the new state's OnStateEnter.
    if (from && duration > 0) {
        layer.Next = next;
        layer.Elapsed = 0;
        layer.Duration = duration;
    } else {
        if (from) Tell(layer, layer.Current, &StateBehaviour::OnStateExit);
        layer.Current = next;
    }
    ChangeGroups(layer, from, to);
    Tell(layer, next, &StateBehaviour::OnStateEnter);
}

void Animator::Run::Arrive(RunLayer& layer) {
    // Next moves up and is emptied before the exit call, so a behaviour that looks at the layer
    // finds the new state in place.
    const PlayedState left = std::exchange(layer.Current, std::exchange(layer.Next, {}));
    Tell(layer, left, &StateBehaviour::OnStateExit);
}

void Animator::Run::ChangeGroups(RunLayer& layer, const AnimatorState* from, const AnimatorState& to) {
    const auto& groups = layer.Plan->Groups;
    const auto chain = [&](const AnimatorState* state) {  // from the state's own group outwards
        std::vector<size_t> around;
        for (std::optional<size_t> at = state ? std::optional(state->Group) : std::nullopt; at; at = groups[*at].Parent)
            around.push_back(*at);
        return around;
    };
    // Shared outer groups are dropped from the back of both chains. Going from [2, 0] to [3, 1, 0]
    // leaves 2, then enters 1 and 3, the outer one first. On the first entry the left chain is
    // empty, so the layer's own group is entered as well.
    auto left = chain(from), entered = chain(&to);
    while (!left.empty() && !entered.empty() && left.back() == entered.back()) {
        left.pop_back();
        entered.pop_back();
    }
    const auto tell = [&](size_t group, void (StateBehaviour::*call)(Animator&, int32_t)) {
        for (const auto& behaviour : layer.OfGroups[group]) {
            if (!HasEnded())
                Guard(behaviour.get(), [&] { (behaviour.get()->*call)(*_animator, groups[group].PathHash); });
        }
    };
    for (const size_t group : left)
        tell(group, &StateBehaviour::OnStateMachineExit);
    std::reverse(entered.begin(), entered.end());
    for (const size_t group : entered)
        tell(group, &StateBehaviour::OnStateMachineEnter);
}

void Animator::Run::Tell(RunLayer& layer, const PlayedState& playing, StateCall call) {
    // The index comes from the address, so State must point into this layer's plan, and layer must
    // be an element of Layers.
    const auto state = static_cast<size_t>(playing.State - layer.Plan->States.data());
    const AnimatorStateInfo info = Info(playing);
    const int index = static_cast<int>(&layer - Layers.data());
    for (const auto& behaviour : layer.OfStates[state]) {
        if (!HasEnded()) Guard(behaviour.get(), [&] { (behaviour.get()->*call)(*_animator, info, index); });
    }
}

void Animator::Run::Disabled() {
    for (const RunLayer& layer : Layers) {
        for (const auto* all : {&layer.OfStates, &layer.OfGroups}) {
            for (const auto& behaviours : *all) {
                for (const auto& behaviour : behaviours)
                    Guard(behaviour.get(), [&] { behaviour->OnDisable(*_animator); });
            }
        }
    }
}

// ---- Transitions

const AnimatorTransition* Animator::Run::FindDue(const RunLayer& layer) const {
    // Transitions from any state go before the state's own, and in each list the first one due
    // wins, so their order in the plan is their priority.
    const AnimatorState* current = layer.Current.State;
    for (const auto& transition : layer.Plan->FromAny) {
        // A condition that lasts would start the state that it leads to again and again; a trigger asks for it once.
        const bool leadsBack = &layer.Plan->States[transition.To] == current;
        if ((!leadsBack || TestsTrigger(transition)) && IsDue(transition, layer.Current)) return &transition;
    }
    for (const auto& transition : current->Transitions) {
        if (IsDue(transition, layer.Current)) return &transition;
    }
    return nullptr;
}

bool Animator::Run::IsDue(const AnimatorTransition& transition, const PlayedState& from) const {
    if (transition.ExitTime) {
        const auto exit = static_cast<double>(*transition.ExitTime);
        // Backwards play is mirrored, so the exit time counts from the clip's end: standing at 0.2
        // is 0.8 of the way.
        const bool isBackwards = SpeedOf(*from.State) < 0;
        const double now = isBackwards ? 1 - from.Time : from.Time;
        const double before = isBackwards ? 1 - from.Before : from.Before;
        // In a loop, an exit time below 1 counts only in the frame that passes it: with 0.75,
        // going from 1.7 to 1.8 lifts the floor from 0 to 1. In other cases it stays reached, so
        // the conditions may come true later.
        const bool isEveryRound = from.State->Loop && exit < 1;
        if (isEveryRound ? std::floor(now - exit) <= std::floor(before - exit) : now < exit) return false;
    }
    return std::all_of(transition.Conditions.begin(), transition.Conditions.end(),
                       [&](const AnimatorCondition& condition) { return Holds(condition); });
}

bool Animator::Run::Holds(const AnimatorCondition& condition) const {
    const double value = _values[condition.Parameter];
    switch (condition.Compare) {
        case AnimatorCondition::Test::Less: return value < condition.With;
        case AnimatorCondition::Test::LessOrEqual: return value <= condition.With;
        case AnimatorCondition::Test::Equal: return value == condition.With;
        case AnimatorCondition::Test::NotEqual: return value != condition.With;
        case AnimatorCondition::Test::GreaterOrEqual: return value >= condition.With;
        case AnimatorCondition::Test::Greater: return value > condition.With;
    }
    return false;
}

bool Animator::Run::TestsTrigger(const AnimatorTransition& transition) const {
    return std::any_of(transition.Conditions.begin(), transition.Conditions.end(), [&](const auto& condition) {
        return Plan->Parameters[condition.Parameter].Kind == AnimatorParameterKind::Trigger;
    });
}

// ---- States

const AnimatorState* Animator::Run::FindState(const RunLayer& layer, AnimatorName name) const {
    for (const auto& state : layer.Plan->States) {
        if (name.Id() == state.NameHash || name.Id() == state.FullPathHash) return &state;
    }
    return nullptr;
}

double Animator::Run::SpeedOf(const AnimatorState& state) const {
    // The parameter is read at each call, so a new value works from the next step on. A negative
    // product plays the state backwards.
    const double multiplier = state.SpeedParameter ? _values[*state.SpeedParameter] : 1;
    return static_cast<double>(state.Speed) * multiplier;
}

double Animator::Run::LengthOf(const AnimatorState& state) const {
    // A state with no clip, or one without length, counts as 1 second long, which keeps Advance
    // from dividing by 0.
    const Asset<AnimationClip>& clip = state.Clip ? Plan->Clips[*state.Clip].Clip : nullptr;
    return clip && clip->Length > 0 ? static_cast<double>(clip->Length) : 1;
}

AnimatorStateInfo Animator::Run::Info(const PlayedState& playing) const {
    if (!playing.State) return {};
    const AnimatorState& state = *playing.State;
    return {.NameHash = state.NameHash,
            .FullPathHash = state.FullPathHash,
            .TagHash = state.TagHash,
            .NormalizedTime = static_cast<float>(playing.Time),
            .Length = static_cast<float>(LengthOf(state)),
            .Speed = state.Speed,
            .SpeedMultiplier = state.SpeedParameter ? static_cast<float>(_values[*state.SpeedParameter]) : 1,
            .Loop = state.Loop};
}

void Animator::Run::Pose(const PlayedState& playing, float weight) {
    ClipBinding* binding = playing.State ? BindingOf(*playing.State) : nullptr;
    if (!binding) return;
    // A loop keeps the part within its round, so 2.25 gives 0.25 and -0.25 gives 0.75. Other
    // states hold their first or last pose beyond the ends.
    const double round =
        playing.State->Loop ? playing.Time - std::floor(playing.Time) : std::clamp(playing.Time, 0.0, 1.0);
    binding->Apply(static_cast<float>(round) * binding->Clip()->Length, weight);
}

ClipBinding* Animator::Run::BindingOf(const AnimatorState& state) {
    if (!state.Clip || !_animator) return nullptr;
    _bindings.resize(Plan->Clips.size());
    const Asset<AnimationClip>& clip = Plan->Clips[*state.Clip].Clip;
    // States with the same slot share a binding. It is made on first use and again when the slot
    // holds another clip, so an exchanged clip is picked up while the machine runs.
    auto& binding = _bindings[*state.Clip];
    if (!clip) {
        binding.reset();
    } else if (!binding || binding->Clip() != clip) {
        binding.emplace(clip, _animator->Object());
    }
    return binding ? &*binding : nullptr;
}

}  // namespace Tavro::Engine
