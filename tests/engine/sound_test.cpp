/*
 * The sound system runs against a recorder that notes what each voice is told, and time moves on
 * by Update or by a game frame. The fixture loads one bank, made from a JSON description and a
 * generated WAV of half a second. The tests create instances by event path, start them and check
 * their playback state or the recorder's notes. One test instead plays through the real audio
 * library into a file and decodes what was written.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/sound/sound_system.h"
#include "foundation/files.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {

namespace {

/// Half a second as a WAV file, in which the level rises steadily, if at all.
Foundation::Bytes Wav(int16_t highest = 0) {
    // At 8000 samples a second, 4000 samples last 0.5 s, the length on which the times in the
    // tests rest.
    const uint32_t samples = 4000;
    Foundation::Bytes file;
    // Copies exactly four characters without the ending zero, so "fmt " needs its space.
    const auto text = [&](const char* word) { file.insert(file.end(), word, word + 4); };
    // Writes the lowest byte first, as WAV demands: 8000 in four bytes becomes 40 1F 00 00 in hex.
    const auto number = [&](uint32_t value, int size) {
        for (int i = 0; i < size; ++i)
            file.push_back(static_cast<uint8_t>(value >> 8 * i));
    };
    // The first size leaves out the 8 bytes before and including itself: 36 bytes of header plus
    // 8000 of samples. Then follow PCM, one channel, the rate, 16000 bytes a second, 2 bytes a
    // sample and 16 bits.
    text("RIFF"), number(36 + samples * 2, 4), text("WAVE"), text("fmt "), number(16, 4), number(1, 2), number(1, 2);
    number(8000, 4), number(16000, 4), number(2, 2), number(16, 2), text("data"), number(samples * 2, 4);
    // With highest at 20000 each sample is 5 above the last, up to 19995; with 0 the sound is
    // silent.
    for (uint32_t i = 0; i < samples; ++i)
        number(i * static_cast<uint32_t>(highest) / samples, 2);
    return file;
}

// Hit plays on a bus below bus:/SFX, so it is SFX and the VCA over it that reach Hit through the
// parent. Theme has a bus of its own and can be paused alone.
const char* const Description = R"({
    "name": "Test",
    "buses": ["bus:/SFX", "bus:/SFX/Units", "bus:/Music"],
    "vcas": {"vca:/Effects": ["bus:/SFX"]},
    "lines": {"hello": "a"},
    "events": {
        "event:/Hit": {"clips": ["a"], "bus": "bus:/SFX/Units", "volume": 0.5, "3d": true,
                       "parameters": {"Force": {"default": 1, "volume": [0, 1]}},
                       "properties": {"Cooldown": 0.5, "Priority": 3, "Ducks": true, "Group": "hits"}},
        "event:/Theme": {"clips": ["a"], "bus": "bus:/Music", "loop": true, "fadeOut": 1},
        "event:/Slow": {"clips": ["a"], "parameters": {"Slowness": {"default": 1, "pitch": [1, 0.5]}}},
        "event:/Say": {"placeholder": true}
    }
})";

/// Remembers what each voice was told.
struct Recorder final : SoundOutput {
    // The starting values differ from what a playing voice is told, so a test sees whether
    // SetVolume and SetPaused were really called.
    struct Heard {
        std::string Event;
        float Volume = -1;
        bool IsPaused = true, IsSounding = true;
    };
    struct Note final : Voice {
        explicit Note(Heard& to) : To(to) {}
        // The end of a voice is noted here, in an entry that outlives the voice.
        ~Note() override { To.IsSounding = false; }
        void SetVolume(float volume) override { To.Volume = volume; }
        void SetPitch(float) override {}
        void SetLooping(bool) override {}
        void SetPaused(bool paused) override { To.IsPaused = paused; }
        void SetPlacement(const SoundPlacement&) override {}
        Heard& To;
    };
    explicit Recorder(std::vector<std::unique_ptr<Heard>>& voices) : Voices(voices) {}
    std::unique_ptr<Voice> Start(std::shared_ptr<const SoundClip>, const SoundEvent& event) override {
        // Each entry is allocated by itself because the Note keeps a reference to it, which must
        // hold when the vector grows.
        Voices.push_back(std::make_unique<Heard>(Heard{event.Path}));
        return std::make_unique<Note>(*Voices.back());
    }
    void SetListener(const SoundPlacement& placement) override { HeardFrom = placement.Position; }
    // Belongs to the fixture and is never emptied, so it counts the voices started on one recorder
    // after another.
    std::vector<std::unique_ptr<Heard>>& Voices;
    // Static because the recorder is handed over to the sound system, where a test can no longer
    // reach it.
    static inline Vec3 HeardFrom;
};

class Sound : public testing::Test {
protected:
    Sound() {
        Sounds.SetOutput(std::make_unique<Recorder>(Voices));
        Bank = Sounds.LoadBank(SoundBankContent::Write(Description, {{"a", Wav()}}));
    }
    // Declared first and so destroyed last: voices that end with Sounds still write into these
    // entries. Sounds likewise comes after the game it refers to.
    std::vector<std::unique_ptr<Recorder::Heard>> Voices;
    HeadlessGame TheGame;
    SoundSystem Sounds{TheGame.Game};
    std::shared_ptr<SoundBank> Bank;
};

}  // namespace

TEST_F(Sound, AOneShotEndsByItselfAndAReleasedOneTurnsInvalidThen) {
    SoundInstance hit = Sounds.CreateInstance("event:/Hit");
    EXPECT_EQ(hit.Playback(), SoundPlayback::Stopped);
    hit.Start();
    Sounds.Update(0.3f);
    // Releasing does not cut the sound off. The handle stays valid until the 0.5 s are over, which
    // the second 0.3 s brings about.
    hit.Release();
    EXPECT_TRUE(hit.IsValid());
    EXPECT_EQ(hit.Playback(), SoundPlayback::Playing);
    Sounds.Update(0.3f);
    EXPECT_FALSE(hit.IsValid());
    EXPECT_FALSE(Voices[0]->IsSounding);
    EXPECT_EQ(hit.Start(), SoundResult::InvalidHandle);
}

TEST_F(Sound, AFrameThatTookLongDoesNotSwallowWhatBeginsInIt) {
    SoundInstance hit = Sounds.CreateInstance("event:/Hit");
    // Starts the sound in the middle of the first frame, and only there, as a second start would
    // keep it playing. The frame of 0.6 s is longer than the sound, so counting it in full would
    // end the sound before it was heard.
    TheGame.Game.During(FrameStep::Update).Add([&, begun = false]() mutable {
        if (!std::exchange(begun, true)) hit.Start();
    });
    TheGame.FrameTime = 0.6;
    TheGame.Frame();
    EXPECT_EQ(hit.Playback(), SoundPlayback::Playing);
    TheGame.Frame();
    EXPECT_EQ(hit.Playback(), SoundPlayback::Stopped);
}

TEST_F(Sound, AnEventKeepsWhatItsAuthorSaysOfIt) {
    const auto properties = Sounds.FindEvent("event:/Hit")->Properties;
    // An assertion, as the indices below need four entries. They come in the order written, each
    // with its JSON type: fraction, whole number, truth value and text.
    ASSERT_EQ(properties.size(), 4u);
    EXPECT_EQ(properties[0], std::pair(std::string("Cooldown"), SoundProperty(0.5f)));
    EXPECT_EQ(properties[1].second, SoundProperty(3));
    EXPECT_EQ(properties[2].second, SoundProperty(true));
    EXPECT_EQ(properties[3].second, SoundProperty(std::string("hits")));
}

TEST_F(Sound, AnotherDeviceGoesOnWithTheMusicWhereTheListenerStands) {
    SoundInstance theme = Sounds.CreateInstance("event:/Theme"), hit = Sounds.CreateInstance("event:/Hit");
    theme.Start();
    hit.Start();
    Sounds.SetListener(2, {.Position = {1, 2, 3}});
    Sounds.SetOutput(std::make_unique<Recorder>(Voices));
    // Two voices from the first recorder and one from the second: the looping theme is started
    // anew there, the one-shot hit is not.
    ASSERT_EQ(Voices.size(), 3u);
    EXPECT_EQ(Voices[2]->Event, "event:/Theme");
    EXPECT_FALSE(Voices[2]->IsPaused);
    EXPECT_EQ(Recorder::HeardFrom, Vec3(1, 2, 3));
}

TEST_F(Sound, ALowerPitchLastsLonger) {
    SoundInstance hit = Sounds.CreateInstance("event:/Slow");
    hit.Start();
    // Slowness is 1 by default, which gives a pitch of 0.5, so half a second lasts a whole one:
    // 0.8 s is too short, 1.1 s is enough.
    Sounds.Update(0.8f);
    EXPECT_EQ(hit.Playback(), SoundPlayback::Playing);
    Sounds.Update(0.3f);
    EXPECT_EQ(hit.Playback(), SoundPlayback::Stopped);
}

TEST_F(Sound, BusesVcasParametersAndTheInstanceMultiplyTheVolume) {
    SoundInstance hit = Sounds.CreateInstance("event:/Hit");
    hit.Start();
    Sounds.FindBus("bus:/SFX")->Volume = 0.5f;
    Sounds.FindVca("vca:/Effects")->Volume = 0.5f;
    hit.SetVolume(0.5f);
    EXPECT_EQ(hit.SetParameter("Force", 0.5f), SoundResult::Ok);
    EXPECT_EQ(hit.SetParameter("Colour", 1), SoundResult::InvalidParameter);
    Sounds.Update(0.01f);
    // The five halves are the event's own volume, Force at 0.5 on its line from 0 to 1, the bus,
    // the VCA and the instance, together 0.03125.
    EXPECT_FLOAT_EQ(Voices[0]->Volume, 0.5f * 0.5f * 0.5f * 0.5f * 0.5f);
    // The root bus is there without being listed in the description, and muting it silences the
    // buses below.
    Sounds.FindBus("bus:/")->IsMuted = true;
    Sounds.Update(0.01f);
    EXPECT_EQ(Voices[0]->Volume, 0);
}

TEST_F(Sound, APausedBusHoldsItsSoundsAndAStopFadesOut) {
    SoundInstance theme = Sounds.CreateInstance("event:/Theme");
    theme.Start();
    // Twenty times the length of the clip.
    Sounds.Update(10);
    EXPECT_EQ(theme.Playback(), SoundPlayback::Playing) << "it loops";
    Sounds.FindBus("bus:/Music")->IsPaused = true;
    // Stopped while its bus is paused, the theme must not use up its fade of 1 s, even in an
    // update of 5 s.
    theme.Stop(SoundStop::AllowFadeOut);
    Sounds.Update(5);
    EXPECT_TRUE(Voices[0]->IsPaused);
    EXPECT_EQ(theme.Playback(), SoundPlayback::Stopping) << "time stands still for it";
    Sounds.FindBus("bus:/Music")->IsPaused = false;
    Sounds.Update(0.5f);
    // An update of no length brings the volume to the voice without moving the fade on, which
    // stands at half.
    Sounds.Update(0);
    EXPECT_FLOAT_EQ(Voices[0]->Volume, 0.5f);
    Sounds.Update(0.6f);
    EXPECT_EQ(theme.Playback(), SoundPlayback::Stopped);
    EXPECT_EQ(theme.Start(), SoundResult::Ok) << "a stopped instance can start again";
}

TEST(SoundOutput, ALongSoundIsHeardFromItsFileAgainAndAgain) {
    // A device that writes down what is heard. The library reads its settings once.
    const auto heard = BinaryDir() / "heard.wav", settings = BinaryDir() / "heard.conf";
    ASSERT_TRUE(Foundation::WriteFile(
        settings, "drivers = wave\nfrequency = 8000\nsample-type = int16\n[wave]\nfile = " + heard.string()));
    setenv("ALSOFT_CONF", settings.c_str(), 1);
    unsetenv("ALSOFT_DRIVERS");  // it would choose another device
    auto output = SoundOutput::OpenDevice();
    // The clip holds the bytes of the WAV file, from which the sound is played.
    const auto clip = std::make_shared<SoundClip>(SoundClip{{}, 1, 8000, Wav(20'000), 4000});
    auto voice = output->Start(clip, {});
    ASSERT_TRUE(voice);
    voice->SetLooping(true);
    voice->SetVolume(1);
    voice->SetPaused(false);
    // Real time has to pass here: 1.8 s hold three full rounds of 0.5 s, which leaves room for a
    // slow start.
    std::this_thread::sleep_for(std::chrono::milliseconds(1800));
    voice.reset();
    // Closed before the file is read, so that the device has finished writing it.
    output.reset();

    const std::string file = Foundation::ReadFile(heard).value();
    const SoundClip written = DecodeSound({file.begin(), file.end()});
    int rises = 0, falls = 0;
    // Left and right samples alternate, so the value two places back is the same side one moment
    // earlier.
    for (size_t i = 2; i < written.Samples.size(); i += 2) {
        const int step = written.Samples[i] - written.Samples[i - 2];
        rises += step > 0;
        // The ramp climbs in small steps, so a drop this deep is the jump back to its start. A
        // single round has at most 3999 rises, so more than 4000 also prove a repeat.
        falls += step < -5000;
    }
    EXPECT_GE(falls, 2) << "it begins anew";
    EXPECT_GT(rises, 4000);
}

TEST_F(Sound, APlaceholderPlaysTheChosenLineOrStaysSilent) {
    std::string key = "hello";
    SoundInstance say = Sounds.CreateInstance("event:/Say");
    // The key is captured by reference and asked for again at each start, so the change below
    // takes effect.
    say.SetLineChooser([&] { return key; });
    say.Start();
    EXPECT_EQ(Voices.size(), 1u);
    key = "unknown";
    EXPECT_EQ(say.Start(), SoundResult::Ok);
    // Still the one voice of the first start: an unknown line is silent but no error.
    EXPECT_EQ(Voices.size(), 1u);
}

TEST_F(Sound, MissingThingsAndBrokenBanksAreTold) {
    EXPECT_THROW(Sounds.CreateInstance("event:/Nothing"), SoundNotFound);
    EXPECT_THROW(Sounds.FindBus("bus:/Nothing"), SoundNotFound);
    EXPECT_EQ(Sounds.LoadBank("missing.bank")->Result, SoundResult::FileNotFound);

    const Foundation::Bytes good = SoundBankContent::Write(Description, {{"a", Wav()}});
    EXPECT_EQ(Sounds.LoadBank(good)->Result, SoundResult::AlreadyLoaded);
    // The bank has to go first, since loading it again is refused while it is there.
    Sounds.Unload(Bank);
    EXPECT_THROW(Sounds.CreateInstance("event:/Hit"), SoundNotFound);
    // Cuts the bank off at 0, 97, 194, … bytes; each piece must be turned down as bad.
    for (size_t size = 0; size < good.size(); size += 97) {
        EXPECT_EQ(Sounds.LoadBank(Foundation::Bytes(good.begin(), good.begin() + long(size)))->Result,
                  SoundResult::FileBad)
            << size;
    }
    // This load goes on in the background, and updates are run until it leaves the Loading state.
    // The 60,000 rounds of at least 1 ms give a slow machine a minute, yet let a stuck load fail
    // the test.
    const auto later = Sounds.LoadBank(good, false);
    for (int i = 0; i < 60'000 && later->State == SoundBankState::Loading; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Sounds.Update(0);
    }
    EXPECT_EQ(later->State, SoundBankState::Loaded);
}

}  // namespace Tavro::Engine
