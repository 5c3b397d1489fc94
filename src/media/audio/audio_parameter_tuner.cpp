/*
 * Feeds parameter values, either fixed or read from an agent in the game, into the events of its
 * target emitters. The first update serves as a late start: it turns updating off and then handles
 * ObjectStart, which may turn it on again. From then on TriggerEvent applies the values once or
 * starts applying them on update, as TuningStyle says, and StopUpdateEvent ends that.
 */
#include "media/audio/audio_parameter_tuner.h"

#include "framework/debug_logger.h"

namespace Tavro::Framework {

void TunerParamRef::Describe(Engine::Type<TunerParamRef>& type) {
    type.Fields(TAVRO_MEMBERS(TunerParamRef, Name, Value, RefObject));
}

float TunerParamRef::TuneValue() {
    if (RefObject) GetValueFromGameplay();
    // Without a RefObject this is the value as set. A failed lookup is logged and doesn't keep the
    // value from being used.
    return Value;
}

void TunerParamRef::GetValueFromGameplay() {
    if (_agent) {
        if (!_agent->TryGetAudioParameter(Name, Value)) DebugLogger::LogWarning("Missing Audio Parameter {0}", Name);
    } else if (!TryGetAgentAndValue()) {
        DebugLogger::LogWarning("Missing Agent for the Audio Parameter {0}", Name);
    }
}

bool TunerParamRef::TryGetAgentAndValue() {
    for (IAudioParameterAgent* agent : RefObject->GetAll<IAudioParameterAgent>()) {
        if (!agent->TryGetAudioParameter(Name, Value)) continue;
        // The first agent that knows the name is kept, so later reads skip the search. When none
        // does, _agent stays unset and the next read searches again.
        _agent = agent;
        return true;
    }
    return false;
}

void TunerEmitterRef::Describe(Engine::Type<TunerEmitterRef>& type) {
    type.Fields(TAVRO_MEMBERS(TunerEmitterRef, Target, Params));
}

void AudioParameterTuner::Describe(Engine::Type<AudioParameterTuner>& type) {
    using Self = AudioParameterTuner;
    type.Inherit<GameEventListener>();
    type.Fields(TAVRO_MEMBERS(Self, Emitters, TuningStyle, TriggerEvent, StopUpdateEvent));
    type.Operation("SetParameters", &Self::SetParameters).Operation("SetUpdate", &Self::SetUpdate);
}

void AudioParameterTuner::OnUpdate() {
    if (!_firstUpdate) return SetParameters();
    // Not in OnStart: by now all emitters have their events.
    SetUpdate(false);
    _firstUpdate = false;
    // Follows SetUpdate(false), since a TriggerEvent of ObjectStart may switch updating on, and
    // the reverse order would cancel that.
    HandleGameEvent(GameEventTrigger::ObjectStart);
}

void AudioParameterTuner::HandleGameEvent(GameEventTrigger gameEvent) {
    if (gameEvent == TriggerEvent) {
        if (TuningStyle == ParameterTunerStyle::EachTrigger) SetParameters();
        SetUpdate(TuningStyle == ParameterTunerStyle::UpdateAfterTrigger);
    }
    // Checked last, so an event set as both trigger and stop leaves updating off.
    if (gameEvent == StopUpdateEvent) SetUpdate(false);
}

void AudioParameterTuner::SetParameters() {
    for (TunerEmitterRef& emitterRef : Emitters)
        SetEmitterParameters(emitterRef);
}

void AudioParameterTuner::SetEmitterParameters(TunerEmitterRef& emitterRef) {
    AudioEvent* event = emitterRef.Target ? emitterRef.Target->EmitterEvent.Get() : nullptr;
    // An emitter has no event before its start, and an event may be without an instance; its
    // parameters are then not read at all.
    if (!event || !event->IsReady()) return;
    for (TunerParamRef& param : emitterRef.Params)
        event->Apply({param.Name, param.TuneValue()});
}

}  // namespace Tavro::Framework
