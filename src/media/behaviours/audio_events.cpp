/*
 * Lets animation states play sounds and steer their parameters. Each behaviour finds or makes its
 * sound on entry, acts on it in OnTriggerEvent and, where it is set to, stops it on exit. The
 * event kinds share one flow and differ in how they prepare the event or fill Params before the
 * retrigger. The legacy kind has no event and keeps its own growing list of audio sources instead,
 * from which it takes a silent one for each sound.
 */
#include "media/behaviours/audio_events.h"

#include <algorithm>

#include "engine/animation/tween.h"
#include "engine/physics/physics_system.h"
#include "foundation/text.h"
#include "media/audio/audio_manager.h"

namespace Tavro::Gameplay::Core {

using Engine::Animator;
using Engine::AnimatorStateInfo;
using Framework::AudioEvent;

namespace {

constexpr char SurfaceProperty[] = "Surface";

}  // namespace

void StateAudioEvent::Describe(Engine::Type<StateAudioEvent>& type) {
    type.Inherit<StateEvent>();
    type.Fields(
        TAVRO_MEMBERS(StateAudioEvent, Event, Params, StopOnStateExit, AllowFadeout, TriggerOnce, UseOnStopDelegate));
}

AudioEvent* StateAudioEvent::PrepareAudioEvent(Animator& animator) {
    return Framework::AudioManager::PrepareAudioEvent(animator.Object(), Event, AllowFadeout, UseOnStopDelegate);
}

void StateAudioEvent::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateEnter(animator, state, layer);
    // The event is kept between entries and prepared only while there is none. With an empty path
    // it stays null, and the trigger and exit steps then do nothing.
    if (!Event.empty() && !EmitterEvent) EmitterEvent = PrepareAudioEvent(animator);
}

void StateAudioEvent::OnTriggerEvent(Animator&, const AnimatorStateInfo&, int) {
    if (EmitterEvent) EmitterEvent->Retrigger(Params);
}

void StateAudioEvent::OnStateExit(Animator& animator, const AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateExit(animator, state, layer);
    // With StopOnStateExit off, the sound plays on after the state has ended.
    if (StopOnStateExit && EmitterEvent) EmitterEvent->Stop();
}

void StateDialogueEvent::Describe(Engine::Type<StateDialogueEvent>& type) {
    type.Inherit<StateAudioEvent>();
    type.Fields(TAVRO_MEMBERS(StateDialogueEvent, Sound));
}

// Only the preparation differs from the base; retriggering and stopping work on the result as
// usual.
AudioEvent* StateDialogueEvent::PrepareAudioEvent(Animator& animator) {
    return Framework::DialogueEvent::Prepare(animator.Object(), Event, Sound, AllowFadeout, UseOnStopDelegate);
}

void StateFootstepEvent::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {
    StateAudioEvent::OnStateEnter(animator, state, layer);
    if (EmitterEvent) GetUserProperties();
}

void StateFootstepEvent::GetUserProperties() {
    // The list is rebuilt on each entry; without clearing it, the same surfaces would pile up.
    _surfaces.clear();
    AudioEvent::UserProperty property;
    for (int i = 0; EmitterEvent->TryGetUserPropertyByIndex(i, property); ++i)
        GetSurfaceProperty(property);
}

// The key "Surface=2" with the text "Wood" splits into "Surface" and "2" and adds {"Wood", 2}.
// Properties with another key, a value that is not text, or a number that cannot be parsed are
// skipped.
void StateFootstepEvent::GetSurfaceProperty(const AudioEvent::UserProperty& property) {
    const auto* tag = std::get_if<std::string>(&property.second);
    const std::vector<std::string> parts = Foundation::Split(property.first, '=');
    float parameter = 0;
    if (tag && parts.size() == 2 && parts[0] == SurfaceProperty && Foundation::ParseNumber(parts[1], parameter))
        _surfaces.push_back({*tag, parameter});
}

// Index 0 stands for an unknown tag as well, so the caller must make sure that the list is not
// empty. Of several surfaces with the same tag, the first wins.
size_t StateFootstepEvent::SurfaceIndexByTag(const std::string& tag) const {
    const auto found = std::ranges::find(_surfaces, tag, &Surface::Tag);
    return found == _surfaces.end() ? 0 : static_cast<size_t>(found - _surfaces.begin());
}

void StateFootstepEvent::OnTriggerEvent(Animator& animator, const AnimatorStateInfo& state, int layer) {
    const auto param = std::ranges::find(Params, SurfaceProperty, &Framework::AudioParam::Name);
    if (param != Params.end() && !_surfaces.empty()) {
        // The ray starts one unit above the object and is 2 long: for an object at height 3 it
        // runs from 4 down to 2. Starting higher lets it find ground that is level with the
        // object's position.
        const Engine::Vec3 up(0, 1, 0);
        const auto ground =
            Engine::Game::Current().System<Engine::PhysicsSystem>().RayCast(animator.Object().Position() + up, -up, 2);
        // If the ray hits nothing, the first surface is used.
        param->Value = _surfaces[ground ? SurfaceIndexByTag(ground->What->Object().Tag()) : 0].Parameter;
    }
    // This comes last because it retriggers with Params, which must already hold the new surface
    // value.
    StateAudioEvent::OnTriggerEvent(animator, state, layer);
}

void StateAudioParameterEvent::Describe(Engine::Type<StateAudioParameterEvent>& type) {
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(StateAudioParameterEvent, EventPath, Param));
}

// The event is looked up only on entry, so one that is added later is not noticed until the next
// entry. If no path matches, the reference from an earlier entry stays.
void StateAudioParameterEvent::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateEnter(animator, state, layer);
    const auto events = animator.Object().GetAll<AudioEvent>();
    if (const auto found = std::ranges::find(events, EventPath, &AudioEvent::EventPath); found != events.end())
        _audioEvent = *found;
}

void StateAudioParameterEvent::OnTriggerEvent(Animator& animator, const AnimatorStateInfo&, int) {
    if (!_audioEvent || !_audioEvent->IsReady() || Param.Name.empty()) return;
    // A custom value is written into Param itself and so remains there for later triggers.
    GetCustomValue(animator, Param.Value);
    _audioEvent->Apply(Param);
}

void StateAudioEventLegacy::Describe(Engine::Type<StateAudioEventLegacy>& type) {
    using Self = StateAudioEventLegacy;
    type.Inherit<StateEvent>();
    type.Fields(
        TAVRO_MEMBERS(Self, Clip, IsLoop, Volume, VolumeFluctuation, Pitch, PitchFluctuation, FadeOutTime, StopOn));
}

void StateAudioEventLegacy::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateEnter(animator, state, layer);
    GetSource(animator);
}

void StateAudioEventLegacy::OnTriggerEvent(Animator& animator, const AnimatorStateInfo&, int) {
    // A loop that is still sounding is left alone, where a second trigger would otherwise start
    // another on top.
    if (IsLoop && _source && _source->IsPlaying()) return;
    GetSource(animator);
    PlaySource();
}

void StateAudioEventLegacy::OnStateExit(Animator& animator, const AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateExit(animator, state, layer);
    if (StopOn != StopTrigger::StateExit) return;
    // All the sources are visited, not just the current one, as sounds from earlier triggers may
    // still be playing.
    for (const auto& source : _sourceList) {
        if (source && source->IsPlaying()) StopSource(*source);
    }
}

void StateAudioEventLegacy::CreateSource(Animator& animator) {
    _source = _sourceList.emplace_back(animator.Object().AddComponent<Engine::AudioSource>());
    // The clip is assigned only here, so a later change of Clip does not reach sources that
    // already exist.
    _source->Clip = Clip;
}

// The current source is preferred, then any silent one, and only then is a new one made. Three
// overlapping sounds thus need three sources, and a fourth that starts after the first has ended
// reuses the first.
void StateAudioEventLegacy::GetSource(Animator& animator) {
    const auto isFree = [](const Engine::Ref<Engine::AudioSource>& source) { return source && !source->IsPlaying(); };
    if (isFree(_source)) return;
    const auto found = std::ranges::find_if(_sourceList, isFree);
    if (found == _sourceList.end()) return CreateSource(animator);
    _source = *found;
}

void StateAudioEventLegacy::PlaySource() {
    Foundation::Random& random = Engine::Game::Current().Random;
    Engine::KillTweens(*_source);  // a fade may outlast the clip
    // A volume of 0.8 with a fluctuation of 0.1 gives a value between 0.7 and 0.9.
    _source->SetVolume(random.Range(Volume - VolumeFluctuation, Volume + VolumeFluctuation));
    _source->SetPitch(random.Range(Pitch - PitchFluctuation, Pitch + PitchFluctuation));
    _source->SetLoop(IsLoop);
    _source->Play();
}

void StateAudioEventLegacy::StopSource(Engine::AudioSource& source) const {
    // Nothing here stops the source when its fade is over. With looping off the clip runs out by
    // itself, and the source then counts as free again.
    source.SetLoop(false);
    if (FadeOutTime <= 0) return source.Stop();
    Engine::TweenTo(source, &Engine::AudioSource::Volume, &Engine::AudioSource::SetVolume, 0, {FadeOutTime});
}

}  // namespace Tavro::Gameplay::Core
