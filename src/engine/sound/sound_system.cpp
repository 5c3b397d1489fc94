/*
 * Runs the started events: chooses their clips, limits how many are heard, and mixes volume and
 * pitch from instance, parameters, buses and VCAs. A SoundInstance is a handle to a state shared
 * with the system, which lists it in _sounding from its start until an update finds it stopped.
 * Update takes in banks that have been read, then Advance moves each state on and Apply hands the
 * result to its voice. Time is counted here and not asked of the output, so an event without a
 * voice still runs its length and ends.
 */
#include "engine/sound/sound_system.h"

#include <algorithm>
#include <cmath>

#include "engine/core/game.h"
#include "engine/physics/collider.h"
#include "foundation/files.h"
#include "foundation/log.h"

namespace Tavro::Engine {

using Foundation::Bytes;

std::string_view Explain(SoundResult result) {
    switch (result) {
        case SoundResult::Ok: return "No errors.";
        case SoundResult::FileBad: return "The file is damaged or no sound bank.";
        case SoundResult::FileNotFound: return "The file was not found.";
        case SoundResult::InvalidHandle: return "The event was released or never made.";
        case SoundResult::InvalidParameter: return "The value or the name of a parameter is wrong.";
        case SoundResult::AlreadyLoaded: return "The bank has already been loaded.";
    }
    return "Unknown error.";
}

// Starting again while it sounds plays it from the beginning. The state must be listed only once,
// or each update would advance it twice.
SoundResult SoundInstance::Start() {
    if (!IsValid()) return SoundResult::InvalidHandle;
    _state->System->Start(*_state);
    auto& sounding = _state->System->_sounding;
    if (std::find(sounding.begin(), sounding.end(), _state) == sounding.end()) sounding.push_back(_state);
    return SoundResult::Ok;
}

SoundResult SoundInstance::Stop(SoundStop mode) {
    if (!IsValid()) return SoundResult::InvalidHandle;
    State& state = *_state;
    // A second stop that allows the fade leaves the running one alone instead of starting it over;
    // an immediate one cuts it short.
    if (state.Playback == SoundPlayback::Stopped || state.Playback == SoundPlayback::Stopping) {
        if (mode == SoundStop::Immediate) state.System->End(state);
    } else if (mode == SoundStop::Immediate || state.Event->FadeOut <= 0) {
        state.System->End(state);
    } else {
        state.Playback = SoundPlayback::Stopping;
        state.FadeLeft = state.Event->FadeOut;
    }
    return SoundResult::Ok;
}

// A stopped instance is released at once. One that still sounds plays on, and End releases it, so
// a looping one has to be stopped first.
SoundResult SoundInstance::Release() {
    if (!IsValid()) return SoundResult::InvalidHandle;
    _state->ReleaseAtEnd = true;
    if (_state->Playback == SoundPlayback::Stopped) _state->IsReleased = true;
    return SoundResult::Ok;
}

SoundResult SoundInstance::SetPaused(bool paused) {
    if (!IsValid()) return SoundResult::InvalidHandle;
    _state->IsPaused = paused;
    return SoundResult::Ok;
}

SoundResult SoundInstance::SetVolume(float volume) {
    if (!IsValid()) return SoundResult::InvalidHandle;
    // Written as a negation so that NaN, which fails every comparison, is refused too.
    if (!(volume >= 0)) return SoundResult::InvalidParameter;
    _state->Volume = volume;
    return SoundResult::Ok;
}

SoundResult SoundInstance::SetPitch(float pitch) {
    if (!IsValid()) return SoundResult::InvalidHandle;
    // Zero is refused as well: Played would stand still and the sound would never reach its end.
    if (!(pitch > 0)) return SoundResult::InvalidParameter;
    _state->OwnPitch = pitch;
    return SoundResult::Ok;
}

SoundResult SoundInstance::SetLooping(bool looping) {
    if (!IsValid()) return SoundResult::InvalidHandle;
    State& state = *_state;
    // While looping, Played grows past the length of the clip. Folding it back keeps the current
    // round: 23 seconds into a clip of 10 becomes 3, so the sound ends after 7 more seconds of the
    // clip and not at once.
    if (state.IsLooping && state.Clip && state.Clip->Seconds() > 0)
        state.Played = std::fmod(state.Played, state.Clip->Seconds());
    state.IsLooping = looping;
    if (state.Voice) state.Voice->SetLooping(looping);
    return SoundResult::Ok;
}

SoundResult SoundInstance::SetParameter(std::string_view name, float value) {
    if (!IsValid()) return SoundResult::InvalidHandle;
    // The map was filled from the event when the instance was made, so a name that the event lacks
    // is refused and never added.
    const auto found = _state->Parameters.find(name);
    if (found == _state->Parameters.end()) return SoundResult::InvalidParameter;
    found->second = std::clamp(value, 0.0f, 1.0f);
    return SoundResult::Ok;
}

SoundResult SoundInstance::SetPlacement(const SoundPlacement& placement) {
    if (!IsValid()) return SoundResult::InvalidHandle;
    _state->Placement = placement;
    return SoundResult::Ok;
}

// The chooser is asked at every start, and only for events with a placeholder.
SoundResult SoundInstance::SetLineChooser(std::function<std::string()> chooser) {
    if (!IsValid()) return SoundResult::InvalidHandle;
    _state->ChooseLine = std::move(chooser);
    return SoundResult::Ok;
}

SoundSystem::SoundSystem(Game& game, std::unique_ptr<SoundOutput> output) : _output(std::move(output)) {
    // The master bus exists before any bank is loaded. Each path that begins with "bus:/" is
    // routed through it.
    _buses["bus:/"] = std::make_shared<SoundBus>(SoundBus{"bus:/"});
    // The frame's time has passed before anything is started in it. Later everything has its volume and place.
    game.During(FrameStep::Input).Add([this] { Update(Foundation::Clock::Current().UnscaledDeltaTime()); });
    // Zero seconds, so that nothing ages or fades twice in one frame.
    game.During(FrameStep::Draw).Add([this] { Update(0); });
}

// Handles may keep these states alive longer than the system, so the voices are destroyed while
// the output still exists, and the states are marked as released.
SoundSystem::~SoundSystem() {
    for (const auto& state : _sounding) {
        state->Voice.reset();
        state->IsReleased = true;
    }
}

SoundSystem& SoundSystem::Current() { return Game::Current().System<SoundSystem>(); }

void SoundSystem::SetOutput(std::unique_ptr<SoundOutput> output) {
    // Voices belong to the output that made them and have to go before it does.
    for (const auto& state : _sounding)
        state->Voice.reset();
    _output = std::move(output);
    PlaceListener();
    for (const auto& state : _sounding) {
        // Looping sounds begin again on the new output. The others get no new voice and run out
        // their time in silence.
        if (state->IsLooping && state->Playback != SoundPlayback::Stopped) StartVoice(*state);
    }
}

std::shared_ptr<SoundBank> SoundSystem::LoadBank(const std::string& file, bool wait) {
    auto content = Foundation::ReadFile(file);
    // The caller still gets a bank that carries the error, but it is never listed among the loaded
    // ones.
    if (!content) {
        auto missing = std::make_shared<SoundBank>();
        missing->Result = SoundResult::FileNotFound;
        missing->State = SoundBankState::Error;
        return missing;
    }
    const auto bytes = Foundation::AsBytes(*content);
    return LoadBank(Bytes(bytes.begin(), bytes.end()), wait);
}

std::shared_ptr<SoundBank> SoundSystem::LoadBank(Bytes content, bool wait) {
    auto bank = std::make_shared<SoundBank>();
    // A deferred read does not begin until its result is fetched, which then happens on the
    // calling thread.
    bank->Pending = std::async(wait ? std::launch::deferred : std::launch::async,
                               [content = std::move(content)] { return SoundBankContent::Read(content); });
    _banks.push_back(bank);
    // Fetches the deferred result, so the bank is loaded or marked as broken when this returns.
    if (wait) Update(0);
    return bank;
}

void SoundSystem::TakeIn(SoundBank& bank, SoundBankContent content) {
    // The bank being taken in is listed too, but it is not yet Loaded and so cannot match itself.
    const bool isThere = std::any_of(_banks.begin(), _banks.end(), [&](const auto& other) {
        return other->State == SoundBankState::Loaded && other->Content.Name == content.Name;
    });
    if (isThere) {
        bank.Result = SoundResult::AlreadyLoaded;
        bank.State = SoundBankState::Error;
        return;
    }
    bank.Content = std::move(content);
    bank.State = SoundBankState::Loaded;
    // The encoded bytes move into a task that runs when the clip is first asked for, so loading a
    // bank decodes nothing.
    for (auto& [name, sound] : bank.Content.Sounds) {
        bank.Clips[name] = std::async(std::launch::deferred, [sound = std::move(sound)]() mutable {
            return std::make_shared<const SoundClip>(PrepareSound(std::move(sound)));
        });
    }
    // A bus that is already known stays the same object, which keeps its volume and the pointers
    // handed out to it.
    for (const auto& path : bank.Content.Buses) {
        if (!_buses[path]) _buses[path] = std::make_shared<SoundBus>(SoundBus{path});
    }
    // A known VCA keeps its volume in the same way, but its list of buses becomes that of the bank
    // loaded last.
    for (const auto& [path, buses] : bank.Content.Vcas) {
        if (!_vcas[path]) _vcas[path] = std::make_shared<SoundVca>();
        _vcaBuses[path] = buses;
    }
}

void SoundSystem::LoadSamples(SoundBank& bank) {
    // A bank's decoding thread is started once; later calls change nothing.
    if (bank.Decoding.joinable()) return;
    // Whoever asks for a clip first decodes it; the other waits.
    bank.Decoding = std::jthread([clips = bank.Clips](std::stop_token stop) {
        for (const auto& [name, clip] : clips) {
            // Waiting does not throw for a broken sound. The error comes out in FindClip when the
            // clip is needed.
            if (!stop.stop_requested()) clip.wait();
        }
    });
}

void SoundSystem::Unload(const std::shared_ptr<SoundBank>& bank) {
    // Has to come before the content is cleared, since the bank's events are what identifies its
    // instances. Ended states stay listed until the next update.
    for (const auto& state : _sounding) {
        for (const auto& event : bank->Content.Events) {
            if (state->Event == event) End(*state);
        }
    }
    std::erase(_banks, bank);
    bank->State = SoundBankState::Unloaded;
    bank->Content = {};
    bank->Clips.clear();
}

// Banks are searched in the order they were loaded, so the first event with the path wins. One
// still being read has no events yet.
std::shared_ptr<const SoundEvent> SoundSystem::FindEvent(const std::string& path) const {
    for (const auto& bank : _banks) {
        for (const auto& event : bank->Content.Events) {
            if (event->Path == path) return event;
        }
    }
    throw SoundNotFound("Event not found: '" + path + "'");
}

// Nothing sounds yet. The instance gets its own copy of the parameter values, beginning with the
// event's defaults.
SoundInstance SoundSystem::CreateInstance(const std::string& path) {
    SoundInstance instance;
    instance._state = std::make_shared<State>();
    instance._state->System = this;
    instance._state->Event = FindEvent(path);
    instance._state->IsLooping = instance._state->Event->IsLooping;
    for (const auto& [name, parameter] : instance._state->Event->Parameters) {
        instance._state->Parameters[name] = parameter.Default;
    }
    return instance;
}

SoundInstance SoundSystem::CreateInstance(std::shared_ptr<const SoundClip> clip, std::string bus) {
    SoundInstance instance;
    instance._state = std::make_shared<State>();
    instance._state->System = this;
    // The event has no path, which tells Start to keep the given clip. It has no voice limits
    // either, but it counts towards those of other events on its bus.
    instance._state->Event = std::make_shared<SoundEvent>(SoundEvent{.Bus = std::move(bus)});
    instance._state->Clip = std::move(clip);
    return instance;
}

void SoundSystem::PlayOnce(const std::string& path, const Vec3& position) {
    SoundInstance instance = CreateInstance(path);
    instance.SetPlacement({.Position = position});
    // Released only after the start: an instance that is still stopped would be released on the
    // spot. Once started, _sounding keeps the state alive without a handle.
    instance.Start();
    instance.Release();
}

void SoundSystem::PlayOnceAttached(const std::string& path, SceneObject* object) {
    SoundInstance instance = CreateInstance(path);
    Attach(instance, object);
    instance.Start();
    instance.Release();
}

std::shared_ptr<SoundBus> SoundSystem::FindBus(const std::string& path) const {
    const auto found = _buses.find(path);
    if (found == _buses.end()) throw SoundNotFound("Bus not found: '" + path + "'");
    return found->second;
}

std::shared_ptr<SoundVca> SoundSystem::FindVca(const std::string& path) const {
    const auto found = _vcas.find(path);
    if (found == _vcas.end()) throw SoundNotFound("VCA not found: '" + path + "'");
    return found->second;
}

void SoundSystem::Attach(const SoundInstance& instance, SceneObject* object) {
    if (!instance.IsValid()) return;
    instance._state->AttachedTo = object;
    // Takes the place at once, so that a start right after this is heard from there; Advance
    // follows the object from then on. A null object detaches and leaves the last place.
    if (object) instance._state->Placement = PlacementOf(*object);
}

void SoundSystem::StopBus(const std::string& path, SoundStop mode) {
    const auto sounding = _sounding;
    for (const auto& state : sounding) {
        if (!IsRoutedThrough(state->Event->Bus, path)) continue;
        // Goes through a temporary handle, so the rules of Stop for fades apply here as well.
        SoundInstance instance;
        instance._state = state;
        instance.Stop(mode);
    }
}

void SoundSystem::SetListenerPresent(size_t index, bool present) {
    if (index >= MaxListeners) return;
    _listeners[index].IsPresent = present;
    PlaceListener();
}

void SoundSystem::SetListener(size_t index, const SoundPlacement& placement) {
    if (index >= MaxListeners) return;
    _listeners[index] = {true, placement};
    PlaceListener();
}

// Only the first listener present is heard from. With none present the output keeps the last place
// it was given.
void SoundSystem::PlaceListener() {
    const auto first =
        std::find_if(_listeners.begin(), _listeners.end(), [](const auto& one) { return one.IsPresent; });
    if (first != _listeners.end()) _output->SetListener(first->Placement);
}

SoundPlacement SoundSystem::PlacementOf(const SceneObject& object) {
    // Without a rigid body the velocity is zero, so the object's movement does not shift the
    // pitch.
    const auto* body = object.Get<RigidBody>();
    return {.Position = object.Position(),
            .Velocity = body ? body->Velocity() : Vec3(0),
            .Forward = object.Forward(),
            .Up = object.Up()};
}

void SoundSystem::Update(float seconds) {
    // Goes through a copy because banks that failed are erased from _banks inside the loop.
    for (const auto& bank : std::vector(_banks)) {
        if (!bank->Pending.valid()) continue;
        // Only a read still running on its thread times out. A deferred one reports itself as
        // deferred and is then carried out by get below. After get the future is no longer valid,
        // so each bank is taken in once.
        if (bank->Pending.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) continue;
        try {
            TakeIn(*bank, bank->Pending.get());
        } catch (const SoundBankError& error) {
            Foundation::ShareLogger::Instance().Error("A sound bank is broken: {0}", error.what());
            bank->Result = SoundResult::FileBad;
            bank->State = SoundBankState::Error;
        }
        if (bank->State == SoundBankState::Error) std::erase(_banks, bank);
    }
    for (const auto& state : _sounding)
        Advance(*state, seconds);
    // States are removed only after the loop, because End merely marks them as stopped.
    std::erase_if(_sounding, [](const auto& state) { return state->Playback == SoundPlayback::Stopped; });
}

std::shared_ptr<const SoundClip> SoundSystem::FindClip(const std::string& name) const {
    for (const auto& bank : _banks) {
        const auto clip = bank->Clips.find(name);
        if (clip == bank->Clips.end()) continue;
        try {
            // The first call decodes the clip or waits for the thread that does; later calls
            // return the same clip.
            return clip->second.get();
        } catch (const SoundBankError& error) {
            Foundation::ShareLogger::Instance().Error("The sound {0} is broken: {1}", name, error.what());
            // Forgetting the broken clip keeps the error from being logged at every start.
            bank->Clips.erase(clip);
            return nullptr;
        }
    }
    return nullptr;
}

// Tells whether a start has to stay silent, counting only others that are neither stopped nor
// crowded out themselves.
bool SoundSystem::IsCrowded(const State& starting) const {
    const SoundEvent& event = *starting.Event;
    int ofEvent = 0, onBus = 0;
    for (const auto& other : _sounding) {
        if (other.get() == &starting || other->IsCrowdedOut || other->Playback == SoundPlayback::Stopped) continue;
        // Counting up before comparing means that a limit of 0 is never met. With a limit of 3,
        // the third other sound makes this one too many.
        if (other->Event->Bus == event.Bus && ++onBus == event.BusVoices) return true;
        if (other->Event == starting.Event && (++ofEvent == event.Voices || other->Played < event.Spacing)) return true;
    }
    return false;
}

void SoundSystem::Start(State& state) {
    const SoundEvent& event = *state.Event;
    std::string name;
    if (event.HasPlaceholder) {
        const std::string key = state.ChooseLine ? state.ChooseLine() : "";
        for (const auto& bank : _banks) {
            // No break here, so the last bank that has the key wins. A key found nowhere leaves
            // the name empty and the event without a clip.
            if (const auto line = bank->Content.Lines.find(key); line != bank->Content.Lines.end()) name = line->second;
        }
    } else if (!event.Clips.empty()) {
        name = event.Clips[static_cast<size_t>(_random.Below(static_cast<int32_t>(event.Clips.size())))];
    }
    if (!event.Path.empty()) state.Clip = name.empty() ? nullptr : FindClip(name);
    // Decided once for each start: a sound that is crowded out stays silent for its whole length,
    // even if others end meanwhile.
    state.IsCrowdedOut = IsCrowded(state);
    // With a Pitch of 1 and a PitchSpread of 0.1 the result lies between 0.9 and 1.1.
    state.StartPitch = event.Pitch * (1 + event.PitchSpread * _random.Range(-1.0f, 1.0f));
    state.Played = 0;
    state.Playback = SoundPlayback::Playing;
    StartVoice(state);
}

void SoundSystem::StartVoice(State& state) {
    // The assignment destroys any earlier voice, which stops it when a sound is restarted.
    state.Voice = state.Clip && !state.IsCrowdedOut ? _output->Start(state.Clip, *state.Event) : nullptr;
    if (state.Voice) state.Voice->SetLooping(state.IsLooping);
    // Matches the voice, which begins paused, so that Apply sees a change and lets it play unless
    // the instance or a bus is paused.
    state.IsHeld = true;  // until it has its volume and place
    Apply(state);
}

void SoundSystem::End(State& state) {
    state.Voice.reset();
    state.Playback = SoundPlayback::Stopped;
    if (state.ReleaseAtEnd) state.IsReleased = true;
}

// Apply has to come first, since it sets the IsHeld and Pitch used below. A held sound neither
// plays on nor fades.
void SoundSystem::Advance(State& state, float seconds) {
    if (state.Playback == SoundPlayback::Stopped) return;
    if (SceneObject* object = state.AttachedTo.Get()) state.Placement = PlacementOf(*object);
    Apply(state);
    if (state.IsHeld) return;
    if (state.Playback == SoundPlayback::Stopping) {
        state.FadeLeft -= seconds;
        if (state.FadeLeft <= 0) return End(state);
    }
    // Counted in seconds of the clip, so at pitch 2 a clip of 10 seconds is over after 5. Without
    // a clip the length is 0 and the event ends here at once, unless it loops.
    state.Played += seconds * state.Pitch;
    if (!state.IsLooping && state.Played >= (state.Clip ? state.Clip->Seconds() : 0)) End(state);
}

// The character after the prefix must be a slash, so "bus:/SFX2" does not go through "bus:/SFX".
bool SoundSystem::IsRoutedThrough(const std::string& bus, const std::string& through) const {
    // "bus:/SFX/Units" goes through "bus:/SFX" and through the master, "bus:/".
    return bus.starts_with(through) &&
           (through.ends_with('/') || bus.size() == through.size() || bus[through.size()] == '/');
}

void SoundSystem::Apply(State& state) {
    const SoundEvent& event = *state.Event;
    // All volumes multiply: 0.5 of the instance, 0.8 of the event and 0.5 of its bus make 0.2.
    float volume = state.Volume * event.Volume;
    state.Pitch = state.StartPitch * state.OwnPitch;
    bool held = state.IsPaused;
    for (const auto& [name, value] : state.Parameters) {
        const SoundParameter& parameter = event.Parameters.at(name);
        // With 0.2 at 0 and 1 at 1, a value of 0.5 gives a factor of 0.6.
        volume *= std::lerp(parameter.VolumeAt0, parameter.VolumeAt1, value);
        state.Pitch *= std::lerp(parameter.PitchAt0, parameter.PitchAt1, value);
    }
    for (const auto& [path, bus] : _buses) {
        if (!IsRoutedThrough(event.Bus, path)) continue;
        volume *= bus->IsMuted ? 0 : bus->Volume;
        held = held || bus->IsPaused;
    }
    for (const auto& [path, buses] : _vcaBuses) {
        // A VCA counts once, even when the event's bus goes through several of its buses.
        const bool isMember =
            std::any_of(buses.begin(), buses.end(), [&](const auto& bus) { return IsRoutedThrough(event.Bus, bus); });
        if (isMember) volume *= _vcas.at(path)->Volume;
    }
    // Fades in a straight line: with half a second left of 2, a quarter of the volume remains.
    if (state.Playback == SoundPlayback::Stopping) volume *= std::max(0.0f, state.FadeLeft / event.FadeOut);

    // Stored even without a voice, because Advance relies on it to stop the clock of a silent
    // sound.
    const bool changed = held != std::exchange(state.IsHeld, held);
    if (!state.Voice) return;
    state.Voice->SetVolume(volume);
    state.Voice->SetPitch(state.Pitch);
    state.Voice->SetPlacement(event.Is3D ? state.Placement : SoundPlacement{});
    // Comes last so that nothing is heard with an old volume or place, and only on a change, since
    // playing a source that already plays would restart it.
    if (changed) state.Voice->SetPaused(held);
}

}  // namespace Tavro::Engine
