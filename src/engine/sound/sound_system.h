#pragma once

#include <array>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/core/scene_object.h"
#include "engine/sound/sound_output.h"
#include "foundation/enum_names.h"
#include "foundation/random.h"

namespace Tavro::Engine {

class Game;

TAVRO_ENUM(SoundResult, int32_t, Ok = 0, FileBad = 13, FileNotFound = 18, InvalidHandle = 30, InvalidParameter = 31,
           AlreadyLoaded = 70)
/// What a result means, for logs.
std::string_view Explain(SoundResult result);
TAVRO_ENUM(SoundPlayback, int32_t, Playing = 0, Sustaining = 1, Stopped = 2, Starting = 3, Stopping = 4)
TAVRO_ENUM(SoundBankState, int32_t, Unloading = 0, Unloaded = 1, Loading = 2, Loaded = 3, Error = 4)
TAVRO_ENUM(SoundStop, int32_t, AllowFadeOut = 0, Immediate = 1)

/// No event, bus or VCA has that path. Its text says so, ready for a log.
class SoundNotFound : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A mixer channel. Its volume, pause and mute reach everything routed through it and through the buses below it.
class SoundBus {
public:
    std::string Path;
    float Volume = 1;
    bool IsPaused = false;
    bool IsMuted = false;
};

/// A volume that several buses share.
class SoundVca {
public:
    float Volume = 1;
};

/// One playing, or ready to play, of an event. A copy is the same instance; a released one is invalid.
class SoundInstance {
public:
    SoundInstance() = default;
    bool IsValid() const { return _state && !_state->IsReleased; }
    explicit operator bool() const { return IsValid(); }
    friend bool operator==(const SoundInstance&, const SoundInstance&) = default;

    SoundResult Start();  // from the beginning, also while it sounds
    SoundResult Stop(SoundStop mode);
    /// While it still sounds it plays to its end and turns invalid then.
    SoundResult Release();

    SoundPlayback Playback() const { return IsValid() ? _state->Playback : SoundPlayback::Stopped; }
    bool IsPaused() const { return IsValid() && _state->IsPaused; }
    SoundResult SetPaused(bool paused);
    float Volume() const { return IsValid() ? _state->Volume : 0; }
    SoundResult SetVolume(float volume);
    SoundResult SetPitch(float pitch);
    /// Switched off while it sounds, it plays to the end of its clip.
    SoundResult SetLooping(bool looping);
    SoundResult SetParameter(std::string_view name, float value);
    SoundResult SetPlacement(const SoundPlacement& placement);
    /// For events with a placeholder: names the recorded line each time the event starts. An unknown key stays silent.
    SoundResult SetLineChooser(std::function<std::string()> chooser);

    const SoundEvent* Event() const { return IsValid() ? _state->Event.get() : nullptr; }

private:
    friend class SoundSystem;

    struct State {
        class SoundSystem* System = nullptr;
        std::shared_ptr<const SoundEvent> Event;
        std::unique_ptr<SoundOutput::Voice> Voice;
        std::shared_ptr<const SoundClip> Clip;
        std::function<std::string()> ChooseLine;
        std::map<std::string, float, std::less<>> Parameters;
        SoundPlacement Placement;
        Ref<SceneObject> AttachedTo;
        SoundPlayback Playback = SoundPlayback::Stopped;
        float Volume = 1;
        float OwnPitch = 1;
        float StartPitch = 1;
        float Pitch = 1;    // with what the parameters make of it
        double Played = 0;  // seconds of the clip
        float FadeLeft = 0;
        bool IsLooping = false;
        bool IsCrowdedOut = false;  // it keeps time, but isn't heard
        bool IsPaused = false;
        bool IsHeld = false;  // the voice is paused, by itself or by a bus
        bool IsReleased = false;
        bool ReleaseAtEnd = false;
    };
    std::shared_ptr<State> _state;
};

/// A loaded or loading bank.
class SoundBank {
public:
    SoundResult Result = SoundResult::Ok;  // of the load so far
    SoundBankState State = SoundBankState::Loading;

private:
    friend class SoundSystem;
    SoundBankContent Content;
    std::map<std::string, std::shared_future<std::shared_ptr<const SoundClip>>> Clips;  // decoded at first use
    std::future<SoundBankContent> Pending;
    std::jthread Decoding;
};

/// The sound of the game: banks of authored events, their instances, buses and listeners. It keeps time by itself, so
/// everything but the hearing works without a device.
class SoundSystem {
public:
    explicit SoundSystem(Game& game, std::unique_ptr<SoundOutput> output = SoundOutput::Silence());
    ~SoundSystem();
    /// The running game's.
    static SoundSystem& Current();
    /// What loops goes on there.
    void SetOutput(std::unique_ptr<SoundOutput> output);

    /// With `wait` false the bank is loading when this returns; a frame brings it in.
    std::shared_ptr<SoundBank> LoadBank(const std::string& file, bool wait = true);
    std::shared_ptr<SoundBank> LoadBank(Foundation::Bytes content, bool wait = true);
    /// Starts to decode all its sounds in the background, instead of each at its first use.
    void LoadSamples(SoundBank& bank);
    void Unload(const std::shared_ptr<SoundBank>& bank);

    // All throw SoundNotFound.
    std::shared_ptr<const SoundEvent> FindEvent(const std::string& path) const;
    SoundInstance CreateInstance(const std::string& path);
    void PlayOnce(const std::string& path, const Vec3& position = Vec3(0));
    void PlayOnceAttached(const std::string& path, SceneObject* object);
    std::shared_ptr<SoundBus> FindBus(const std::string& path) const;
    std::shared_ptr<SoundVca> FindVca(const std::string& path) const;

    /// For a clip that belongs to no event.
    SoundInstance CreateInstance(std::shared_ptr<const SoundClip> clip, std::string bus);

    /// Keeps the instance at the object, until it is detached or the object ends.
    void Attach(const SoundInstance& instance, SceneObject* object);
    void Detach(const SoundInstance& instance) { Attach(instance, nullptr); }
    void StopBus(const std::string& path, SoundStop mode);

    /// The first that is present is the one that hears.
    static constexpr size_t MaxListeners = 8;
    bool HasListener(size_t index) const { return index < MaxListeners && _listeners[index].IsPresent; }
    void SetListenerPresent(size_t index, bool present);
    void SetListener(size_t index, const SoundPlacement& placement);
    static SoundPlacement PlacementOf(const SceneObject& object);

    /// Moves all sounds on, and tells the output what has changed; the frame calls it with unscaled time.
    void Update(float seconds);

private:
    friend class SoundInstance;
    using State = SoundInstance::State;

    void TakeIn(SoundBank& bank, SoundBankContent content);
    std::shared_ptr<const SoundClip> FindClip(const std::string& name) const;
    bool IsCrowded(const State& starting) const;
    void Start(State& state);
    void StartVoice(State& state);
    void End(State& state);
    void Advance(State& state, float seconds);
    void Apply(State& state);
    void PlaceListener();
    bool IsRoutedThrough(const std::string& bus, const std::string& through) const;

    std::unique_ptr<SoundOutput> _output;
    std::vector<std::shared_ptr<SoundBank>> _banks;
    std::map<std::string, std::shared_ptr<SoundBus>> _buses;
    std::map<std::string, std::shared_ptr<SoundVca>> _vcas;
    std::map<std::string, std::vector<std::string>> _vcaBuses;
    std::vector<std::shared_ptr<State>> _sounding;
    struct Listener {
        bool IsPresent = false;
        SoundPlacement Placement;
    };
    std::array<Listener, MaxListeners> _listeners;
    Foundation::Random _random{1};
};

}  // namespace Tavro::Engine
