/*
 * Gives the game one entry to the sound system: one-shots, shared and pooled events, music, mixer
 * volumes and listeners. Lookups by path run through FoundOrLogged, which turns an unknown path
 * into a log entry and an empty result, so the bus and VCA methods accept null. Stop callbacks are
 * not pushed by the sound system but found by OnUpdate, which polls the registered instances. The
 * music is the pair _musicEvent and _musicEventPath, which PlayMusic replaces together once the
 * new track sounds.
 */
#include "media/audio/audio_manager.h"

#include <algorithm>

#include "assets/loading/asset_manager.h"
#include "engine/physics/collider.h"
#include "engine/store/settings_store.h"
#include "framework/scene_object_pool.h"

namespace Tavro::Framework {

using Engine::SceneObject;
using Engine::SoundInstance;
using Engine::SoundSystem;

namespace {

/// What `find` answers; none, with an entry in the log, when it meets a path that names nothing.
template <class Find>
auto FoundOrLogged(LogLevel level, const Find& find) -> decltype(find(SoundSystem::Current())) {
    try {
        // Only SoundNotFound is turned into an empty result; another exception passes on to the
        // caller.
        return find(SoundSystem::Current());
    } catch (const Engine::SoundNotFound& error) {
        if (level == LogLevel::Error) {
            DebugLogger::LogError("{0}", error.what());
        } else {
            DebugLogger::LogWarning("{0}", error.what());
        }
        // Builds an empty value of whatever type `find` returns, such as a null pointer or an
        // instance without a sound. For the one-shots that type is void, and returning void() is
        // valid there.
        return decltype(find(SoundSystem::Current()))();
    }
}

template <class Channel>
float RestoreVolume(const std::string& key, Channel* channel) {
    // Reading has a side effect: the stored volume, or 1 for a key without one, is also set on the
    // channel. Without a channel the store isn't read and the answer is 0.
    if (channel) return channel->Volume = Engine::SettingsStore::Current().GetFloat(key, 1);
    DebugLogger::LogWarning("Invalid {0}", key);
    return 0;
}

template <class Channel>
void StoreVolume(const std::string& key, float volume, Channel* channel) {
    // The inner assignment sets the channel, and its result is what gets stored, so both hold the
    // same volume. Without a channel nothing is stored.
    if (channel) Engine::SettingsStore::Current().SetFloat(key, channel->Volume = volume);
}

void PutAtOrigin(SceneObject& object, const std::string& name) {
    object.SetName(name);
    // The parent goes first, so that the zeros below are relative to the world and not to a former
    // parent.
    object.SetParent(nullptr);
    object.SetLocalPosition(Engine::Vec3(0));
    object.SetLocalEuler(Engine::Vec3(0));
}

}  // namespace

void AudioConfig::Describe(Engine::Type<AudioConfig>& type) {
    type.Fields(TAVRO_MEMBERS(AudioConfig, AssetPoolName, PathToBankPlatform));
}

void AudioManager::OnCreate() {
    Singleton::OnCreate();
    // A manager that isn't the singleton's instance stops here, so it doesn't create the asset
    // pool again.
    if (!IsInstance()) return;
    _onStopDelegateInstances.reserve(128);
    if (const std::string& pool = AudioConfig::Instance().AssetPoolName; !pool.empty())
        AssetManager::CreatePool(pool, AssetPoolType::Custom);
}

void AudioManager::PlayOneShot(const std::string& path, const Engine::Vec3& position) {
    FoundOrLogged(LogLevel::Warn, [&](SoundSystem& sound) { sound.PlayOnce(path, position); });
}

void AudioManager::PlayOneShotAttached(const std::string& path, SceneObject* gameObject) {
    FoundOrLogged(LogLevel::Warn, [&](SoundSystem& sound) { sound.PlayOnceAttached(path, gameObject); });
}

SoundInstance AudioManager::CreateInstance(const std::string& path) {
    return FoundOrLogged(LogLevel::Warn, [&](SoundSystem& sound) { return sound.CreateInstance(path); });
}

std::shared_ptr<const Engine::SoundEvent> AudioManager::GetEventDescription(const std::string& path) {
    return FoundOrLogged(LogLevel::Warn, [&](SoundSystem& sound) { return sound.FindEvent(path); });
}

IAudio* AudioManager::CreateAudio(const std::string& eventPath) {
    const auto object = SceneObjectPool::Spawn();
    PutAtOrigin(*object, eventPath);
    object->SetActive(true);
    auto* event = object->AddComponent<AudioEvent>();
    // With the stop delegate on, the instance is released once it has stopped, but the pooled
    // object stays in use until DestroyAudio.
    event->Init(eventPath, /*allowFadeout=*/true, /*useOnStopDelegate=*/true);
    return event;
}

void AudioManager::DestroyAudio(IAudio* audio) {
    // Null, or an IAudio that isn't an AudioEvent, is ignored.
    auto* event = dynamic_cast<AudioEvent*>(audio);
    if (!event) return;
    // Taken before the event is destroyed, because the event can't be asked for its object
    // afterwards.
    SceneObject& object = event->Object();
    // The component has to be gone before the object returns to the pool, or the next user would
    // get an object that still carries this event.
    SceneObject::DestroyNow(event);
    object.SetActive(false);
    PutAtOrigin(object, "");
    SceneObjectPool::Despawn(&object);
}

void AudioManager::AttachInstanceToGameObject(const SoundInstance& instance, SceneObject& object) {
    SoundSystem::Current().Attach(instance, &object);
}

void AudioManager::DetachInstanceFromGameObject(const SoundInstance& instance) {
    SoundSystem::Current().Detach(instance);
}

void AudioManager::AddOnStopDelegateInstance(SoundInstance instance, Foundation::Handler<void()> onStopDelegate) {
    _onStopDelegateInstances.push_back({std::move(instance), std::move(onStopDelegate)});
}

void AudioManager::RemoveOnStopDelegateInstance(const SoundInstance& instance) {
    const auto entry = std::ranges::find(_onStopDelegateInstances, instance, &OnStopDelegateInstance::Instance);
    // Removes the first match; an instance that isn't registered, or whose callback has already
    // been taken out, changes nothing.
    if (entry != _onStopDelegateInstances.end()) _onStopDelegateInstances.erase(entry);
}

void AudioManager::OnUpdate() {
    auto& entries = _onStopDelegateInstances;
    // The index moves on only past instances that haven't stopped. If B in A, B, C has stopped, it
    // is erased at index 1, C slides into that place and is looked at next.
    for (size_t i = 0; i < entries.size();) {
        if (entries[i].Instance.Playback() != Engine::SoundPlayback::Stopped) {
            ++i;
            continue;
        }
        const OnStopDelegateInstance entry = std::move(entries[i]);  // its callback may change the list
        entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(i));
        // The entry has left the list by now, so the callback runs once and may add or remove
        // others. An instance that is no longer valid is dropped without a call.
        if (entry.Instance.IsValid()) entry.OnStopDelegate.Notify();
    }
}

void AudioManager::PlayMusic(const std::string& eventPath) {
    Engine::Console::Current().Warn("[PlayMusic] {0}", eventPath);
    if (eventPath == _musicEventPath) {
        // The same track starts again only if it has stopped or is fading out, so repeated
        // requests don't interrupt it.
        if (_musicEvent && _musicEvent->HasEnded()) _musicEvent->Retrigger({});
        return;
    }
    AudioEvent* track = PrepareAudioEvent(Object(), eventPath, /*allowFadeout=*/true, /*useOnStopDelegate=*/false);
    // An event found again by its path may have let its instance go, so it gets a fresh one before
    // it plays.
    if (!track->IsReady()) track->ResetInstance();
    track->Play();
    // Leaves the old track, its event and its path as they were if the new one makes no sound. As
    // the new path isn't recorded, asking for it again makes another attempt.
    if (!track->IsPlaying()) return;
    // Must come before _musicEvent changes, because StopMusic acts on whatever that holds. Going
    // from A to B, B already plays when A is stopped; after the assignment this call would stop B.
    StopMusic();
    _musicEvent = track;
    _musicEventPath = eventPath;
}

void AudioManager::StopMusic() {
    if (IsMusicPlaying()) _musicEvent->Stop();
}

AudioManager::Bus AudioManager::GetBus(const std::string& path) {
    return FoundOrLogged(LogLevel::Error, [&](SoundSystem& sound) { return sound.FindBus(path); });
}

float AudioManager::GetBusVolumeFromSettingsStore(const std::string& nameInPreferences, const Bus& bus) {
    return RestoreVolume(nameInPreferences, bus.get());
}

void AudioManager::SetBusVolumeWithSettingsStore(const std::string& nameInPreferences, float volume, const Bus& bus) {
    StoreVolume(nameInPreferences, volume, bus.get());
}

void AudioManager::SetBusPaused(const Bus& bus, bool paused) {
    if (bus) bus->IsPaused = paused;
}

void AudioManager::SetBusMute(const Bus& bus, bool mute) {
    if (bus) bus->IsMuted = mute;
}

void AudioManager::StopBusEvents(const Bus& bus, Engine::SoundStop mode) {
    // The sound system stops a bus by its path, so the bus object serves here only to supply it.
    if (bus) SoundSystem::Current().StopBus(bus->Path, mode);
}

AudioManager::Vca AudioManager::GetVCA(const std::string& path) {
    return FoundOrLogged(LogLevel::Error, [&](SoundSystem& sound) { return sound.FindVca(path); });
}

float AudioManager::GetVCAVolumeFromSettingsStore(const std::string& nameInPreferences, const Vca& vca) {
    return RestoreVolume(nameInPreferences, vca.get());
}

void AudioManager::SetVCAVolumeWithSettingsStore(const std::string& nameInPreferences, float volume, const Vca& vca) {
    StoreVolume(nameInPreferences, volume, vca.get());
}

std::array<bool, SoundSystem::MaxListeners> AudioManager::HasListeners() const {
    std::array<bool, SoundSystem::MaxListeners> present{};
    for (size_t i = 0; i < present.size(); ++i)
        present[i] = SoundSystem::Current().HasListener(i);
    return present;
}

void AudioManager::SetListenerLocation(const SceneObject& gameObject, const Engine::RigidBody* rigidBody) {
    SetListenerLocation(0, gameObject, rigidBody);
}

void AudioManager::SetListenerLocation(int listenerIndex, const SceneObject& gameObject,
                                       const Engine::RigidBody* rigidBody) {
    SetListenerLocation(listenerIndex, gameObject, gameObject, rigidBody);
}

void AudioManager::SetListenerLocation(int listenerIndex, const SceneObject& positionObject,
                                       const SceneObject& directionObject, const Engine::RigidBody* rigidBody) {
    SoundSystem::Current().SetListener(static_cast<size_t>(listenerIndex),
                                       To3DAttributes(positionObject, directionObject, rigidBody));
}

// Position comes from one object, Forward and Up from the other, so a listener can stand in one
// place and face as something else does. Without a rigid body the velocity is zero, even if the
// object is being moved.
Engine::SoundPlacement AudioManager::To3DAttributes(const SceneObject& positionObject,
                                                    const SceneObject& directionObject,
                                                    const Engine::RigidBody* rigidBody) {
    return {.Position = positionObject.Position(),
            .Velocity = rigidBody ? rigidBody->Velocity() : Engine::Vec3(0),
            .Forward = directionObject.Forward(),
            .Up = directionObject.Up()};
}

}  // namespace Tavro::Framework
