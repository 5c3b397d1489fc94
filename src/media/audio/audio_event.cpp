#include "media/audio/audio_event.h"

#include "foundation/text.h"
#include "framework/debug_logger.h"
#include "media/audio/audio_manager.h"

namespace Tavro::Framework {

using Engine::SoundResult;

void AudioParam::Describe(Engine::Type<AudioParam>& type) { type.Fields(TAVRO_MEMBERS(AudioParam, Name, Value)); }

void AudioEvent::Describe(Engine::Type<AudioEvent>& type) {
    type.Fields(TAVRO_MEMBERS(AudioEvent, EventPath));
    type.Operation("Play", static_cast<void (AudioEvent::*)()>(&AudioEvent::Play)).Operation("Stop", &AudioEvent::Stop);
    type.Operation("Pause", &AudioEvent::Pause).Operation("Mute", &AudioEvent::Mute);
    type.Operation("ResetInstance", &AudioEvent::ResetInstance);
}

void AudioEvent::Init(const std::string& path, bool allowFadeout, bool useOnStopDelegate) {
    EventPath = path;
    _allowFadeout = allowFadeout;
    _useOnStopDelegate = useOnStopDelegate;
    ResetInstance();
}

void AudioEvent::ResetInstance() {
    ReleaseNonNullInstance();
    AudioManager* audio = AudioManager::Instance();
    _description = audio ? audio->GetEventDescription(EventPath) : nullptr;
    if (!_description) return;
    _isOneShot = !_description->IsLooping && !Foundation::ToLowerAscii(EventPath).starts_with("snapshot");
    _is3D = _description->Is3D;
    _instance = audio->CreateInstance(EventPath);
    if (!_instance)
        return DebugLogger::LogWarning("Failed to create the Audio Event Instance from the description [{0}].",
                                       EventPath);
    _instance.SetPlacement(AudioManager::To3DAttributes(Object(), Object()));
    OnInstanceCreated(_instance);
}

void AudioEvent::ReleaseNonNullInstance() {
    std::exchange(_instance, {}).Release();
    _isAttached = false;
}

void AudioEvent::Play(Engine::SceneObject* refObject) {
    if (!IsReady()) return DebugLogger::LogWarning("Try to Play a non-exist audio event instance.");
    if (_is3D && refObject) AttachToGameObject(*refObject);
    if (const SoundResult result = _instance.Start(); result != SoundResult::Ok)
        return DebugLogger::LogError("Failed to Start an audio event instance [{0}] : {1}", EventPath, result);
    if (!_useOnStopDelegate) return;
    const auto onStop = [this, started = _instance] {
        if (_instance == started) OnStopDelegate();  // a newer one may have taken its place
    };
    AudioManager::Instance()->AddOnStopDelegateInstance(_instance, {this, onStop});
}

void AudioEvent::Retrigger(std::span<const AudioParam> params) {
    if (!IsReady() || (_isOneShot && IsPlaying())) ResetInstance();
    for (const AudioParam& param : params)
        Apply(param);
    Play();
}

SoundResult AudioEvent::StopInstance(Engine::SoundInstance instance) const {
    return instance.Stop(_allowFadeout ? Engine::SoundStop::AllowFadeOut : Engine::SoundStop::Immediate);
}

void AudioEvent::Stop() {
    if (!IsReady()) return;
    if (const SoundResult result = StopInstance(_instance); result != SoundResult::Ok)
        DebugLogger::LogError("Failed to Stop an audio event instance [{0}] : {1}", EventPath, result);
}

void AudioEvent::Pause(bool isPause) {
    if (isPause != _isPaused) ChangePauseState(isPause);
}

void AudioEvent::ChangePauseState(bool isPause) {
    if (!IsReady()) return;
    _isPaused = isPause;
    if (const SoundResult result = _instance.SetPaused(isPause); result != SoundResult::Ok)
        DebugLogger::LogError("Failed to Pause/Resume an audio event instance [{0}] : {1}", EventPath, result);
}

void AudioEvent::Mute(bool isMute) {
    if (isMute != _isMuted) ChangeMuteStatue(isMute);
}

void AudioEvent::ChangeMuteStatue(bool isMute) {
    if (!IsReady()) return;
    if (!_isMuted) _cachedVolume = _instance.Volume();
    _instance.SetVolume(isMute ? 0 : _cachedVolume);
    _isMuted = isMute;
}

void AudioEvent::SetParameter(const std::string& name, float value) {
    if (!IsReady())
        return DebugLogger::LogWarning("Try to set the parameter [{0}] of a non-exist audio event instance", name);
    if (const SoundResult result = _instance.SetParameter(name, value); result != SoundResult::Ok)
        DebugLogger::LogWarning("Failed to set the parameter [{0}] of the audio event instance: {1}", name, result);
}

void AudioEvent::SetVolume(float volume) {
    if (!IsReady()) return DebugLogger::LogWarning("Try to set the volume of a non-exist audio event instance.");
    if (_instance.SetVolume(volume) != SoundResult::Ok)
        DebugLogger::LogWarning("Failed to set the volume of the audio event instance [{0}].", EventPath);
}

void AudioEvent::Apply(const AudioParam& param) {
    if (param.Name == AudioManager::VolumeParamName) return SetVolume(param.Value);
    SetParameter(param.Name, param.Value);
}

int AudioEvent::GetUserPropertyCount() const {
    return _description ? static_cast<int>(_description->Properties.size()) : 0;
}

bool AudioEvent::TryGetUserPropertyByIndex(int index, UserProperty& property) const {
    if (index < 0 || index >= GetUserPropertyCount()) return false;
    property = _description->Properties[static_cast<size_t>(index)];
    return true;
}

bool AudioEvent::TryGetUserProperty(const std::string& name, UserProperty& property) const {
    for (int i = 0; i < GetUserPropertyCount(); ++i) {
        if (_description->Properties[static_cast<size_t>(i)].first == name)
            return TryGetUserPropertyByIndex(i, property);
    }
    return false;
}

void AudioEvent::AttachToGameObject(Engine::SceneObject& attachedObject) {
    AudioManager::AttachInstanceToGameObject(_instance, attachedObject);
    _isAttached = true;
}

void AudioEvent::DetachFromGameObject() {
    if (std::exchange(_isAttached, false)) AudioManager::DetachInstanceFromGameObject(_instance);
}

void AudioEvent::OnDestroy() {
    if (!Engine::Game::Current().IsQuitting()) DetachFromGameObject();
    if (!_isOneShot) Stop();
    ReleaseNonNullInstance();
}

void DialogueEvent::Describe(Engine::Type<DialogueEvent>& type) {
    type.Inherit<AudioEvent>();
    type.Fields(TAVRO_MEMBERS(DialogueEvent, Sound));
}

DialogueEvent* DialogueEvent::Prepare(Engine::SceneObject& object, const std::string& path, const std::string& sound,
                                      bool allowFadeout, bool useOnStopDelegate) {
    auto* event = AudioManager::PrepareAudioEvent<DialogueEvent>(object, path, allowFadeout, useOnStopDelegate);
    if (event->RefCount == 1) event->Sound = sound;
    return event;
}

void DialogueEvent::OnInstanceCreated(Engine::SoundInstance& instance) {
    instance.SetLineChooser([self = Engine::Ref<DialogueEvent>(this)] { return self ? self->Sound : std::string(); });
}

}  // namespace Tavro::Framework
