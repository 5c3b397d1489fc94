/*
 * Runs the dialogue commands that play, fade, stop, pause and set the volume of a sound or of the
 * music. OnEnter calls Run and lets the block go on at once; delays and fades live on as routines
 * of the flowchart. Sound commands work on the event they refer to, while most music commands ask
 * the audio manager for its current one when they act. GetSummary describes a command in one line,
 * or names what it lacks.
 */
#include "screens/dialogue/audio_commands.h"

#include "engine/core/type_registry.h"
#include "framework/debug_logger.h"
#include "media/audio/audio_manager.h"

namespace Tavro::Gameplay::Dialogue {

using Foundation::Format;

namespace {

constexpr char NoEventPath[] = "Error: No music event selected";

// Takes its parameters by value, since they have to last across the wait, after the caller has
// returned.
Engine::Routine NotifyAfter(float delay, Foundation::Handler<void()> action) {
    co_await Engine::Seconds(delay);
    action.Notify();
}

/// Without one it says so.
Framework::AudioEvent* MusicOr(std::string_view warning) {
    auto* music = Framework::AudioManager::Instance()->MusicEvent();
    if (!music) Framework::DebugLogger::LogWarning("{0}", warning);
    return music;
}

void SetMusicVolume(float volume) {
    if (auto* music = MusicOr("Unable to set volume, MusicEvent is null.")) music->SetVolume(volume);
}

}  // namespace

void StorraAudioEvent::Describe(Engine::Type<StorraAudioEvent>& type) { type.Inherit<AudioEvent>(); }

// With a delay of 2 seconds the next command starts now and the sound 2 seconds later.
void AudioCommand::OnEnter() {
    Run();
    ContinueBlock();
}

void AudioCommand::After(float delay, Foundation::Handler<void()> action) {
    // Without a delay the action runs within this call, so it is done before the block continues.
    if (delay <= 0) return action.Notify();
    GetFlowchart().StartRoutine(NotifyAfter(delay, std::move(action)));
}

// The event must not be null at the start, as its path is read before the first wait; both callers
// check that. With a duration of 0 or less the loop is skipped, which also avoids the division,
// and the event stops at once.
Engine::Routine AudioCommand::Fade(Engine::Ref<Framework::AudioEvent> event, float duration, Engine::Curve curve) {
    // Music that has given way to other music goes back to the pool, and its object may play something else by then.
    const auto& audio = *Framework::AudioManager::Instance();
    // Whether this is the music is settled before the first wait, because the comparison later
    // means something else: that other music has taken over.
    const bool isMusic = event.Get() == audio.MusicEvent();
    const std::string path = event->EventPath;
    for (float time = 0; time < duration;) {
        co_await Engine::NextFrame();
        // Leaves without Stop, so that music now playing on the same object isn't cut off. The
        // path is compared too, since a reused object would still be the same pointer.
        if (!event || (isMusic && (event.Get() != audio.MusicEvent() || event->EventPath != path))) co_return;
        time += Foundation::Clock::Current().DeltaTime();
        // The curve runs over the share of the duration: 1 second into a 4 second fade it is read
        // at 0.25. The last step can land slightly beyond 1.
        event->SetVolume(curve.Evaluate(time / duration));
    }
    event->Stop();
}

// --- Sounds ---

void SoundCommand::Run() {
    if (AudioEvent) RunOn(*AudioEvent);
}

std::string SoundCommand::GetSummary() const {
    return AudioEvent ? SummaryOn(AudioEvent->Object().Name() + " (StorraAudioEvent)") : "Error: No AudioEvent set";
}

void SoundCommand::Describe(Engine::Type<SoundCommand>& type) { type.Fields(TAVRO_MEMBERS(SoundCommand, AudioEvent)); }

void StorraLurexAudioPlay::PlayAudio() {
    // Checked again although SoundCommand::Run has done so, because the event may have gone during
    // the delay.
    if (!AudioEvent) return;
    AudioEvent->Init(Event, /*allowFadeout=*/true, /*useOnStopDelegate=*/false);
    // Set between Init and Play, so that playback starts at this volume.
    AudioEvent->SetVolume(Volume);
    AudioEvent->Play();
}

std::string StorraLurexAudioPlay::SummaryOn(const std::string& event) const {
    // The arguments are used in reverse order: the path "door/open" on the object "Gate" reads
    // "Play audio: door/open on Gate (StorraAudioEvent)".
    return Event.empty() ? NoEventPath : Format("Play audio: {1} on {0}", event, Event);
}

void StorraLurexAudioPlay::Describe(Engine::Type<StorraLurexAudioPlay>& type) {
    using Self = StorraLurexAudioPlay;
    type.Inherit<SoundCommand>();
    type.Fields(TAVRO_MEMBERS(Self, Event, Volume, DelayTime));
}

void StorraLurexAudioFade::RunOn(StorraAudioEvent& event) {
    GetFlowchart().StartRoutine(Fade(&event, DurationTime, FadeCurve));
}

std::string StorraLurexAudioFade::SummaryOn(const std::string& event) const {
    return Format("Fade audio volume: {0} over {1} sec", event, DurationTime);
}

void StorraLurexAudioFade::Describe(Engine::Type<StorraLurexAudioFade>& type) {
    type.Inherit<SoundCommand>();
    type.Fields(TAVRO_MEMBERS(StorraLurexAudioFade, DurationTime, FadeCurve));
}

std::string StorraLurexAudioStop::SummaryOn(const std::string& event) const { return Format("Stop audio: {0}", event); }

void StorraLurexAudioStop::Describe(Engine::Type<StorraLurexAudioStop>& type) { type.Inherit<SoundCommand>(); }

std::string StorraLurexAudioPauseResume::SummaryOn(const std::string& event) const {
    return Format("Pause/Resume audio: {0}", event);
}

void StorraLurexAudioPauseResume::Describe(Engine::Type<StorraLurexAudioPauseResume>& type) {
    type.Inherit<SoundCommand>();
}

std::string StorraLurexAudioVolume::SummaryOn(const std::string& event) const {
    return Format("Set audio: {1} with Volume: {0}", Volume, event);
}

void StorraLurexAudioVolume::Describe(Engine::Type<StorraLurexAudioVolume>& type) {
    type.Inherit<SoundCommand>();
    type.Fields(TAVRO_MEMBERS(StorraLurexAudioVolume, Volume));
}

// --- Music ---

void StorraLurexMusicPlay::PlayMusic() {
    Framework::AudioManager::Instance()->PlayMusic(Event);
    // Comes after PlayMusic, because the volume goes to whatever event the manager holds by then.
    // If it holds none, a warning is logged.
    SetMusicVolume(Volume);
}

std::string StorraLurexMusicPlay::GetSummary() const {
    return Event.empty() ? NoEventPath : Format("\"{0}\" with volume: {1}", Event, Volume);
}

void StorraLurexMusicPlay::Describe(Engine::Type<StorraLurexMusicPlay>& type) {
    using Self = StorraLurexMusicPlay;
    type.Fields(TAVRO_MEMBERS(Self, Event, Volume, DelayTime));
}

void StorraLurexMusicFade::Run() {
    if (auto* music = MusicOr("Unable to fade music, MusicEvent is null."))
        GetFlowchart().StartRoutine(Fade(music, DurationTime, FadeCurve));
}

void StorraLurexMusicFade::Describe(Engine::Type<StorraLurexMusicFade>& type) {
    type.Fields(TAVRO_MEMBERS(StorraLurexMusicFade, DurationTime, FadeCurve));
}

void StorraLurexMusicStop::Run() { Framework::AudioManager::Instance()->StopMusic(); }

void StorraLurexMusicPauseResume::Run() {
    // Turns the present state around, so running the command twice brings the music back to where
    // it was.
    if (auto* music = MusicOr("Unable to Pause/Resume, MusicEvent is null."))
        music->ChangePauseState(!music->IsPaused());
}

void StorraLurexMusicVolume::Run() { SetMusicVolume(Volume); }

std::string StorraLurexMusicVolume::GetSummary() const { return Format("Set Volume:{0}", Volume); }

void StorraLurexMusicVolume::Describe(Engine::Type<StorraLurexMusicVolume>& type) {
    type.Fields(TAVRO_MEMBERS(StorraLurexMusicVolume, Volume));
}

}  // namespace Tavro::Gameplay::Dialogue
