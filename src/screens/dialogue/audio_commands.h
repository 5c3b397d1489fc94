/*
 * Declares the audio commands in two families under AudioCommand. Those for sounds derive from
 * SoundCommand, which checks the event and hands it to RunOn and SummaryOn; those for music
 * implement Run and GetSummary directly. Public fields hold each command's settings, and Describe
 * lists them by name.
 */
#pragma once

#include "engine/core/curve.h"
#include "media/audio/audio_event.h"
#include "screens/dialogue/flowchart.h"

// Commands for a sound of the scene, and for the music. None of them holds its block.
namespace Tavro::Gameplay::Dialogue {

/// What the commands for sounds play on.
class StorraAudioEvent : public Framework::AudioEvent {
public:
    /// 0 without an instance.
    float GetVolume() const { return Instance().Volume(); }
    static void Describe(Engine::Type<StorraAudioEvent>& type);
};

// Fixes the course of an audio command: a subclass supplies the work in Run, and OnEnter sees to
// it that the block continues.
class AudioCommand : public Command {
public:
    // Final, so that no subclass can leave out ContinueBlock and bring the block to a halt.
    void OnEnter() final;
    Engine::Colour GetButtonColor() const override { return FromBytes(242, 209, 176); }

protected:
    // Must not wait itself; work that takes time goes through After or a routine of the flowchart.
    virtual void Run() = 0;
    /// At once unless the delay is above 0.
    void After(float delay, Foundation::Handler<void()> action);
    /// From full to nothing, with flat ends.
    static Engine::Curve FadeOutCurve() { return Engine::Curve(std::vector<Engine::Curve::Key>{{0, 1}, {1, 0}}); }
    /// Leads the volume along the curve, and stops the event at its end.
    static Engine::Routine Fade(Engine::Ref<Framework::AudioEvent> event, float duration, Engine::Curve curve);
};

/// Does nothing without its event.
class SoundCommand : public AudioCommand {
public:
    // May be unset: Run then does nothing, and the summary shows an error instead.
    Engine::Ref<StorraAudioEvent> AudioEvent;

    std::string GetSummary() const final;
    static void Describe(Engine::Type<SoundCommand>& type);

private:
    void Run() final;
    // Called with an event that exists at that moment. Work that is put off has to check
    // AudioEvent again, as PlayAudio does.
    virtual void RunOn(StorraAudioEvent& event) = 0;
    // Receives the object's name followed by " (StorraAudioEvent)", not the path of the sound.
    virtual std::string SummaryOn(const std::string& event) const = 0;
};

class StorraLurexAudioPlay : public SoundCommand {
public:
    // The path of the sound to play; the summary reports an error while it is empty.
    std::string Event;
    float Volume = 1, DelayTime = 0;

    void PlayAudio();
    static void Describe(Engine::Type<StorraLurexAudioPlay>& type);

private:
    // Ignores the event it is given, since PlayAudio reads AudioEvent anew once the delay is over.
    void RunOn(StorraAudioEvent&) override { After(DelayTime, {this, &StorraLurexAudioPlay::PlayAudio}); }
    std::string SummaryOn(const std::string& event) const override;
};

class StorraLurexAudioFade : public SoundCommand {
public:
    // In seconds; 0 or less stops the sound at once without a fade.
    float DurationTime = 1;
    // Its time runs from 0 to 1 whatever the duration, and its value is set as the volume itself.
    // It isn't scaled by the volume that the sound had before.
    Engine::Curve FadeCurve = FadeOutCurve();

    static void Describe(Engine::Type<StorraLurexAudioFade>& type);

private:
    void RunOn(StorraAudioEvent& event) override;
    std::string SummaryOn(const std::string& event) const override;
};

class StorraLurexAudioStop : public SoundCommand {
public:
    static void Describe(Engine::Type<StorraLurexAudioStop>& type);

private:
    void RunOn(StorraAudioEvent& event) override { event.Stop(); }
    std::string SummaryOn(const std::string& event) const override;
};

// One command serves both ways: it pauses a sound that plays and resumes one that is paused.
class StorraLurexAudioPauseResume : public SoundCommand {
public:
    static void Describe(Engine::Type<StorraLurexAudioPauseResume>& type);

private:
    void RunOn(StorraAudioEvent& event) override { event.Pause(!event.IsPaused()); }
    std::string SummaryOn(const std::string& event) const override;
};

class StorraLurexAudioVolume : public SoundCommand {
public:
    float Volume = 1;

    static void Describe(Engine::Type<StorraLurexAudioVolume>& type);

private:
    void RunOn(StorraAudioEvent& event) override { event.SetVolume(Volume); }
    std::string SummaryOn(const std::string& event) const override;
};

// The delay holds back the start of the music and its volume together, as PlayMusic sets both.
class StorraLurexMusicPlay : public AudioCommand {
public:
    std::string Event;
    float Volume = 1, DelayTime = 0;

    void PlayMusic();
    std::string GetSummary() const override;
    static void Describe(Engine::Type<StorraLurexMusicPlay>& type);

private:
    void Run() override { After(DelayTime, {this, &StorraLurexMusicPlay::PlayMusic}); }
};

// Fades the music that is current when the command runs, and gives up if other music replaces it
// meanwhile.
class StorraLurexMusicFade : public AudioCommand {
public:
    float DurationTime = 1;
    Engine::Curve FadeCurve = FadeOutCurve();

    std::string GetSummary() const override { return "Music Volume Fade"; }
    static void Describe(Engine::Type<StorraLurexMusicFade>& type);

private:
    void Run() override;
};

// Has no settings, so Describe has nothing to list.
class StorraLurexMusicStop : public AudioCommand {
public:
    std::string GetSummary() const override { return "Stop Current Music"; }
    static void Describe(Engine::Type<StorraLurexMusicStop>&) {}

private:
    void Run() override;
};

class StorraLurexMusicPauseResume : public AudioCommand {
public:
    std::string GetSummary() const override { return "Pause/Resume Current Music"; }
    static void Describe(Engine::Type<StorraLurexMusicPauseResume>&) {}

private:
    void Run() override;
};

// Changes the current music only; a later StorraLurexMusicPlay sets its own volume.
class StorraLurexMusicVolume : public AudioCommand {
public:
    float Volume = 1;

    std::string GetSummary() const override;
    static void Describe(Engine::Type<StorraLurexMusicVolume>& type);

private:
    void Run() override;
};

}  // namespace Tavro::Gameplay::Dialogue
