/*
 * The public face of an animation machine: it holds the asset and the settings, while a Run holds
 * the state of play. The Run is made when something first asks for it, so parameters can be set
 * and states asked for before the first frame. Each animation step hands it the elapsed time.
 * Disabling takes the animator out of that step but keeps the Run; deactivation, destruction and a
 * change of machine drop it, and the next one starts from the beginning.
 */
#include "engine/animation/animator.h"

#include <algorithm>

#include "engine/animation/animator_run.h"
#include "engine/animation/interface_time.h"
#include "engine/core/game.h"

namespace Tavro::Engine {

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::Describe(Type<Animator>& type) {
    type.Field("machine", &Animator::_machine).Field("speed", &Animator::Speed);
    type.Field("unscaledTime", &Animator::UsesUnscaledTime);
    type.Operation("SetTrigger", &Animator::SetTrigger).Operation("ResetTrigger", &Animator::ResetTrigger);
}

void Animator::SetMachine(Asset<AnimatorAsset> machine) {
    // Setting the same machine again leaves the running one untouched.
    if (_machine == machine) return;
    End();
    _machine = std::move(machine);
}

bool Animator::IsInitialized() const { return _machine && Object().IsActive(); }

void Animator::OnEnable() { Game::Current().System<AnimationSystem>().Add(*this); }

void Animator::OnDisable() {
    Game::Current().System<AnimationSystem>().Remove(*this);
    // The local copy keeps the run alive until the call returns, even if _run is reset meanwhile.
    if (const auto run = _run) run->Disabled();
}

void Animator::OnDeactivated() { _run = nullptr; }

void Animator::OnDestroy() { _run = nullptr; }

void Animator::End() {
    const auto run = std::exchange(_run, nullptr);
    // An animator that is not enabled has had this call from OnDisable already.
    if (run && IsActiveAndEnabled()) run->Disabled();
}

Animator::Run* Animator::Running() const {
    // Reading a parameter may be what starts the machine, hence the mutable _run and the
    // const_cast in a const method.
    if (!_run && _machine) _run = std::make_shared<Run>(const_cast<Animator&>(*this), _machine);
    return _run.get();
}

void Animator::Animate() {
    if (!Running()) return;
    const auto run = _run;  // it may end while it runs
    const auto& clock = Foundation::Clock::Current();
    // Evaluated even when the step is 0, so that transitions and requests still go through at time
    // scale 0 or Speed 0.
    run->Evaluate((RunsUnscaled(UsesUnscaledTime, &Object()) ? clock.UnscaledDeltaTime() : clock.DeltaTime()) * Speed);
}

// ---- Parameters

namespace {

using ParameterKind = AnimatorParameterKind;

}  // namespace

bool Animator::HasParameter(AnimatorName name) const { return Running() && Running()->HasParameter(name); }

double Animator::Get(AnimatorName name, ParameterKind kind) const {
    // Without a machine, or without such a parameter of that kind, the answer is 0, which GetBool
    // turns into false.
    const double* value = Running() ? Running()->Parameter(name, kind) : nullptr;
    return value ? *value : 0;
}

void Animator::Set(AnimatorName name, ParameterKind kind, double value) {
    double* held = Running() ? Running()->Parameter(name, kind) : nullptr;
    if (held) *held = value;
}

bool Animator::GetBool(AnimatorName name) const { return Get(name, ParameterKind::Bool) != 0; }
int32_t Animator::GetInteger(AnimatorName name) const {
    return static_cast<int32_t>(Get(name, ParameterKind::Integer));
}
float Animator::GetFloat(AnimatorName name) const { return static_cast<float>(Get(name, ParameterKind::Float)); }
void Animator::SetBool(AnimatorName name, bool value) { Set(name, ParameterKind::Bool, value ? 1 : 0); }
void Animator::SetInteger(AnimatorName name, int32_t value) { Set(name, ParameterKind::Integer, value); }
void Animator::SetFloat(AnimatorName name, float value) { Set(name, ParameterKind::Float, static_cast<double>(value)); }
void Animator::SetTrigger(AnimatorName name) { Set(name, ParameterKind::Trigger, 1); }
void Animator::ResetTrigger(AnimatorName name) { Set(name, ParameterKind::Trigger, 0); }

// ---- Layers and states

int Animator::LayerCount() const { return _machine ? static_cast<int>(_machine->Layers.size()) : 0; }

int Animator::FindLayer(std::string_view name) const {
    for (int i = 0; i < LayerCount(); ++i) {
        if (_machine->Layers[static_cast<size_t>(i)].Name == name) return i;
    }
    return -1;
}

// Null for a layer that doesn't exist. A layer in range implies a machine, so Running() has made
// the run by then, and callers may use _run once they hold a layer.
Animator::RunLayer* Animator::At(int layer) const {
    return layer >= 0 && layer < LayerCount() ? &Running()->Layers[static_cast<size_t>(layer)] : nullptr;
}

AnimatorStateInfo Animator::CurrentState(int layer) const {
    const auto* at = At(layer);
    return at ? _run->Info(at->Current) : AnimatorStateInfo();
}

AnimatorStateInfo Animator::NextState(int layer) const {
    const auto* at = At(layer);
    return at ? _run->Info(at->Next) : AnimatorStateInfo();
}

bool Animator::IsInTransition(int layer) const {
    const auto* at = At(layer);
    // Next has a state just while a transition runs; TransitionTime relies on this before it
    // divides.
    return at && at->Next.State;
}

float Animator::TransitionTime(int layer) const {
    return IsInTransition(layer) ? static_cast<float>(At(layer)->Elapsed / At(layer)->Duration) : 0;
}

// A share of 0 leaves no time for blending, so the change is immediate.
void Animator::Play(AnimatorName state, int layer, float normalizedTime) { CrossFade(state, 0, layer, normalizedTime); }

void Animator::CrossFade(AnimatorName state, float share, int layer, float normalizedTime) {
    auto* at = At(layer);
    if (const AnimatorState* found = at ? _run->FindState(*at, state) : nullptr) {
        // Merely noted, for the next evaluation to act on. A second request for the layer before
        // then replaces this one.
        at->Asked = RunLayer::Request{found, share, normalizedTime};
    } else {
        Console::Current().Warn("The machine of \"{0}\" has no such state ({1}).", Object().Name(), state.Id());
    }
}

std::vector<Asset<AnimationClip>> Animator::Clips() const {
    std::vector<Asset<AnimationClip>> clips;
    if (!_machine) return clips;
    for (const auto& slot : _machine->Clips) {
        // SetClip may have left a slot empty.
        if (slot.Clip) clips.push_back(slot.Clip);
    }
    return clips;
}

std::vector<StateBehaviour*> Animator::Behaviours() const {
    std::vector<StateBehaviour*> found;
    if (!Running()) return found;
    // Layer by layer, the states' behaviours before the groups'. GetBehaviour returns the first
    // match in this order. The run owns them, so the pointers must not outlive it.
    for (const auto& layer : _run->Layers) {
        for (const auto* all : {&layer.OfStates, &layer.OfGroups}) {
            for (const auto& behaviours : *all) {
                for (const auto& behaviour : behaviours)
                    found.push_back(behaviour.get());
            }
        }
    }
    return found;
}

}  // namespace Tavro::Engine
