#pragma once

#include "media/audio/audio_event_emitter.h"

namespace Tavro::Framework {

TAVRO_ENUM(ParameterTunerStyle, int32_t, EachTrigger, UpdateAfterTrigger)

/// A component that offers quantities of the game to sounds.
class IAudioParameterAgent {
public:
    virtual ~IAudioParameterAgent() = default;
    virtual bool TryGetAudioParameter(const std::string& name, float& gameValue) = 0;
};

/// A parameter whose value comes from an agent on `RefObject`, if there is one.
struct TunerParamRef {
    std::string Name;
    float Value = 0;
    Engine::Ref<Engine::SceneObject> RefObject;

    float TuneValue();

    static void Describe(Engine::Type<TunerParamRef>& type);

private:
    void GetValueFromGameplay();
    bool TryGetAgentAndValue();

    Engine::Ref<IAudioParameterAgent> _agent;  // the first that answered
};

struct TunerEmitterRef {
    Engine::Ref<AudioEventEmitter> Target;
    std::vector<TunerParamRef> Params;

    static void Describe(Engine::Type<TunerEmitterRef>& type);
};

/// Feeds values into the events of emitters: once for each trigger, or in every frame after it. It is enabled while it
/// does the latter.
class AudioParameterTuner : public GameEventListener {
public:
    std::vector<TunerEmitterRef> Emitters;
    GameEventTrigger TriggerEvent{}, StopUpdateEvent{};
    ParameterTunerStyle TuningStyle = ParameterTunerStyle::EachTrigger;

    void SetParameters();
    void SetEmitterParameters(TunerEmitterRef& emitterRef);
    void SetUpdate(bool isUpdate) { SetEnabled(isUpdate); }
    void HandleGameEvent(GameEventTrigger gameEvent) override;

    static void Describe(Engine::Type<AudioParameterTuner>& type);

private:
    void OnUpdate() override;

    bool _firstUpdate = true;
};

}  // namespace Tavro::Framework
