#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "assets/loading/async_asset.h"
#include "framework/config.h"
#include "framework/singleton.h"
#include "media/audio/audio_event.h"

namespace Tavro::Engine {
class RigidBody;
}

namespace Tavro::Framework {

TAVRO_ENUM(BankLoadingType, int32_t, NORMAL, DECOMPRESS, NONBLOCK, NONBLOCK_DECOMPRESS)

class AudioConfig : public Config<AudioConfig> {
public:
    static constexpr std::string_view Folder = "Framework";

    /// Of the banks that come through the asset manager; empty for none.
    std::string AssetPoolName = "AudioPool";
    std::string PathToBankPlatform = "Audio/Desktop/";

    static void Describe(Engine::Type<AudioConfig>& type);
};

struct LoadedBank {
    std::shared_ptr<Engine::SoundBank> Bank;
    int RefCount = 0;
    bool IsFromAssetPool = false;
};

/// The audio service: one-shots, the music, shared events, the mixer's volumes and the banks. A path that names nothing
/// is logged and answered with none.
class AudioManager : public Singleton<AudioManager> {
public:
    using Bus = std::shared_ptr<Engine::SoundBus>;
    using Vca = std::shared_ptr<Engine::SoundVca>;

    static constexpr std::string_view VolumeParamName = "Volume";

    // Events.

    void PlayOneShot(const std::string& path, const Engine::Vec3& position = Engine::Vec3(0));
    void PlayOneShotAttached(const std::string& path, Engine::SceneObject* gameObject);
    Engine::SoundInstance CreateInstance(const std::string& path);
    std::shared_ptr<const Engine::SoundEvent> GetEventDescription(const std::string& path);

    /// The object's event of that path, with one more user; or a new one, set up in that way.
    template <class T = AudioEvent>
    static T* PrepareAudioEvent(Engine::SceneObject& anchorObject, const std::string& eventPath, bool allowFadeout,
                                bool useOnStopDelegate) {
        for (T* event : anchorObject.GetAll<T>()) {
            if (event->EventPath != eventPath || event->RefCount <= 0) continue;
            ++event->RefCount;
            return event;
        }
        T* event = anchorObject.AddComponent<T>();
        event->Init(eventPath, allowFadeout, useOnStopDelegate);
        return event;
    }

    /// An event on a pooled object of its own, for effects.
    IAudio* CreateAudio(const std::string& eventPath);
    void DestroyAudio(IAudio* audio);

    /// The instance follows the object, with the velocity of its rigid body.
    static void AttachInstanceToGameObject(const Engine::SoundInstance& instance, Engine::SceneObject& object);
    static void DetachInstanceFromGameObject(const Engine::SoundInstance& instance);
    /// Called once, in the first frame that finds the instance stopped.
    void AddOnStopDelegateInstance(Engine::SoundInstance instance, Foundation::Handler<void()> onStopDelegate);
    void RemoveOnStopDelegateInstance(const Engine::SoundInstance& instance);

    // Music.

    /// What plays is never restarted, and goes on when the new track can't start.
    void PlayMusic(const std::string& eventPath);
    void StopMusic();
    bool IsMusicPlaying() const { return _musicEvent && _musicEvent->IsPlaying(); }
    AudioEvent* MusicEvent() const { return _musicEvent.Get(); }
    const std::string& MusicEventPath() const { return _musicEventPath; }

    // The mixer. Reading a volume applies the stored one, 1 at first; setting it stores it.

    Bus GetBus(const std::string& path);
    float GetBusVolume(const std::string& path) { return GetBusVolumeFromSettingsStore(path, GetBus(path)); }
    float GetBusVolumeFromSettingsStore(const std::string& nameInPreferences, const Bus& bus);
    void SetBusVolume(const std::string& path, float volume) {
        SetBusVolumeWithSettingsStore(path, volume, GetBus(path));
    }
    void SetBusVolumeWithSettingsStore(const std::string& nameInPreferences, float volume, const Bus& bus);
    bool IsBusPaused(const Bus& bus) const { return bus && bus->IsPaused; }
    bool IsBusPaused(const std::string& path) { return IsBusPaused(GetBus(path)); }
    void SetBusPaused(const Bus& bus, bool paused);
    void SetBusPaused(const std::string& path, bool paused) { SetBusPaused(GetBus(path), paused); }
    bool IsBusMute(const Bus& bus) const { return bus && bus->IsMuted; }
    bool IsBusMute(const std::string& path) { return IsBusMute(GetBus(path)); }
    void SetBusMute(const Bus& bus, bool mute);
    void SetBusMute(const std::string& path, bool mute) { SetBusMute(GetBus(path), mute); }
    void StopBusEvents(const Bus& bus, Engine::SoundStop mode);
    void StopBusEvents(const std::string& path, Engine::SoundStop mode) { StopBusEvents(GetBus(path), mode); }

    Vca GetVCA(const std::string& path);
    float GetVCAVolume(const std::string& path) { return GetVCAVolumeFromSettingsStore(path, GetVCA(path)); }
    float GetVCAVolumeFromSettingsStore(const std::string& nameInPreferences, const Vca& vca);
    void SetVCAVolume(const std::string& path, float volume) {
        SetVCAVolumeWithSettingsStore(path, volume, GetVCA(path));
    }
    void SetVCAVolumeWithSettingsStore(const std::string& nameInPreferences, float volume, const Vca& vca);

    // Listeners.

    std::array<bool, Engine::SoundSystem::MaxListeners> HasListeners() const;
    bool HasListener() const { return HasListeners()[0]; }
    void SetListenerLocation(const Engine::SceneObject& gameObject, const Engine::RigidBody* rigidBody = nullptr);
    void SetListenerLocation(int listenerIndex, const Engine::SceneObject& gameObject,
                             const Engine::RigidBody* rigidBody);
    void SetListenerLocation(int listenerIndex, const Engine::SceneObject& positionObject,
                             const Engine::SceneObject& directionObject, const Engine::RigidBody* rigidBody);
    static Engine::SoundPlacement To3DAttributes(const Engine::SceneObject& positionObject,
                                                 const Engine::SceneObject& directionObject,
                                                 const Engine::RigidBody* rigidBody = nullptr);

    // Banks, counted by their users. "Master", "Master.bank" and "Master.bytes" are one bank.

    /// From the built-in content; when that fails, its copy comes through the asset manager.
    void LoadBank(const std::string& bankName, bool loadSamples = false,
                  BankLoadingType loadType = BankLoadingType::NORMAL);
    void UnloadBank(const std::string& bankName);
    /// The bank's copy through the asset manager, which a patch can replace. The bank follows some frames after it.
    AsyncAssetHandle LoadBankAssetAsync(const std::string& bankName, bool loadSamples,
                                        const std::string& poolName = AudioConfig::Instance().AssetPoolName);
    void UnloadBankAsset(const std::string& bankName,
                         const std::string& poolName = AudioConfig::Instance().AssetPoolName);
    /// Null while it isn't loaded.
    const LoadedBank* FindBank(const std::string& bankName) const;
    static std::string GetBankPath(const std::string& bankName);
    /// 1 doesn't block, 2 decompresses the samples.
    static int ConvertLoadFlags(BankLoadingType loadType);

    static void Describe(Engine::Type<AudioManager>&) {}

private:
    struct OnStopDelegateInstance {
        Engine::SoundInstance Instance;
        Foundation::Handler<void()> OnStopDelegate;
    };

    void OnCreate() override;
    void OnUpdate() override;

    Engine::Routine AwaitBank(std::string bankName, bool loadSamples, LoadedBank loadedBank, bool isFromAssetPool);
    void OnLoadBankFinished(Engine::SoundResult result, const std::string& bankName, bool preloadSampleData,
                            LoadedBank loadedBank, bool isFromAssetPool);

    Engine::Ref<AudioEvent> _musicEvent;
    std::string _musicEventPath;
    std::vector<OnStopDelegateInstance> _onStopDelegateInstances;
    std::map<std::string, LoadedBank> _loadedBanks;
};

}  // namespace Tavro::Framework
