// Nobody listens while tests run, so the game's sounds are measured.

#include <ebur128.h>

#include <map>
#include <numbers>

#include "media/audio/audio_manager.h"
#include "media_test.h"

namespace Tavro::Framework {

namespace {

using Engine::SoundClip;

// Loads the sounds as they ship. The folder of bank descriptions gives the names; for each one the
// built bank is read twice over, once into Events and Encoded for measuring and once into the
// AudioManager for playing.
class ShippedSound : public MediaTest {
protected:
    ShippedSound() {
        for (const auto& description : std::filesystem::directory_iterator(SourceDir() / "content/sound/banks")) {
            const std::string name = description.path().stem();
            const auto file = Game.Game.Content.ReadBytes(AudioManager::GetBankPath(name));
            const auto bank = Engine::SoundBankContent::Read(*file);
            Events.insert(Events.end(), bank.Events.begin(), bank.Events.end());
            // A sound found in several banks is kept once, from the first that has it.
            Encoded.insert(bank.Sounds.begin(), bank.Sounds.end());
            AudioManager::Instance()->LoadBank(name);
        }
    }
    std::vector<std::shared_ptr<const Engine::SoundEvent>> Events;
    std::map<std::string, Foundation::Bytes> Encoded;
};

// Maps 16-bit samples to the range from -1 to just under 1.
double Level(const SoundClip& clip, size_t index) { return clip.Samples[index] / 32768.0; }

/// In LUFS: of all of a piece of music, else of the loudest moment.
double Loudness(SoundClip clip, bool isMusic) {
    // A step is a tenth of a second, counted in frames; the sample vector is interleaved, so
    // indices into it need the factor of channels.
    const auto channels = static_cast<size_t>(clip.Channels), step = static_cast<size_t>(clip.Rate) / 10;
    ebur128_state* meter =
        ebur128_init(static_cast<unsigned>(channels), static_cast<unsigned long>(clip.Rate), EBUR128_MODE_I);
    // The loop below takes whole steps, so without this silence the tail of a sound would be lost.
    // A clip of 0.25 seconds becomes 0.35, and its three steps reach past the real end. The clip
    // is a copy, so the caller's stays as it was.
    clip.Samples.resize(clip.Samples.size() + step * channels);
    double loudness = -HUGE_VAL, moment = 0;
    for (size_t at = 0; at + step * channels <= clip.Samples.size(); at += step * channels) {
        ebur128_add_frames_short(meter, &clip.Samples[at], step);
        ebur128_loudness_momentary(meter, &moment);
        loudness = std::max(loudness, moment);
    }
    // For music the loudness over the whole piece replaces the loudest moment.
    if (isMusic) ebur128_loudness_global(meter, &loudness);
    ebur128_destroy(&meter);
    return loudness;
}

/// What the speaker of a phone makes of it: little is left below 300 Hz.
SoundClip OnAPhone(SoundClip clip) {
    const auto channels = static_cast<size_t>(clip.Channels);
    // The factor of a simple high-pass with its corner at 250 Hz. At a rate of 32000 it is about
    // 0.953. A single pass takes 3 dB at the corner and about 7 dB at 125 Hz, so three take about
    // 21 dB there.
    const double kept = 1 / (1 + 2 * std::numbers::pi * 250 / clip.Rate);
    // The remainder by channels picks the channel: for stereo, first runs from 0 to 5 and visits
    // left and right in turn.
    for (size_t first = 0; first < 3 * channels; ++first) {  // three times, each 6 dB an octave
        double before = 0, passed = 0;
        for (size_t i = first % channels; i < clip.Samples.size(); i += channels) {
            // std::exchange returns the previous input while storing the present one, which must
            // happen before the next line overwrites the sample in place.
            passed = kept * (passed + clip.Samples[i] - std::exchange(before, clip.Samples[i]));
            // Filtering can push a value beyond 16 bits, and converting such a double would be
            // undefined.
            clip.Samples[i] = static_cast<int16_t>(std::clamp(passed, -32768.0, 32767.0));
        }
    }
    return clip;
}

}  // namespace

TEST_F(ShippedSound, APhoneCarriesWhatTellsAPlayerSomething) {
    for (const auto& event : Events) {
        if (event->Bus != "bus:/SFX/UI" && event->Bus != "bus:/SFX/Spells") continue;
        const SoundClip clip = Engine::DecodeSound(Encoded.at(event->Clips.at(0)));
        EXPECT_GT(Loudness(OnAPhone(clip), false), -32) << event->Path;
        if (event->Path != "event:/Battle/Finish") continue;
        SoundClip roll = clip;
        // Samples in a second over all channels. The drum is looked for between 1.25 and 2.25
        // seconds, so the clip has to last at least that long.
        const auto second = static_cast<std::ptrdiff_t>(clip.Rate) * clip.Channels;
        roll.Samples.assign(clip.Samples.begin() + second * 5 / 4, clip.Samples.begin() + second * 9 / 4);
        // The drum may be at most 4 dB softer than the loudest moment of the whole sound.
        EXPECT_GT(Loudness(OnAPhone(roll), false), Loudness(OnAPhone(clip), false) - 4) << "its drum";
    }
}

TEST_F(ShippedSound, NoneClipsOrClicksLoopsMeetAndEachBusIsEven) {
    // Without this an empty folder would let the loop below pass with nothing checked.
    ASSERT_GT(Events.size(), 80u);
    std::map<std::string, std::multimap<double, std::string>> loudnessByBus;
    for (const auto& event : Events) {
        SCOPED_TRACE(event->Path);
        EXPECT_TRUE(event->Bus == "bus:/Music" || event->Bus.starts_with("bus:/SFX/") || event->Bus == "bus:/Voice");
        EXPECT_TRUE(AudioManager::Instance()->GetBus(event->Bus));
        const SoundClip clip = Engine::DecodeSound(Encoded.at(event->Clips.at(0)));
        const auto [lowest, highest] = std::ranges::minmax(clip.Samples);
        // The signs turn both 16-bit values into int, so that -32768 can be negated. The limit is
        // 24576, a quarter below full scale.
        EXPECT_LT(std::max(-lowest, +highest), 32768 * 0.75);

        const auto channels = static_cast<size_t>(clip.Channels);
        for (size_t first = 0; first < channels; ++first) {
            // The last sample of this channel: with 10 stereo samples, 8 for the left and 9 for
            // the right.
            const size_t last = clip.Samples.size() - channels + first;
            // A start away from zero is heard as a click. Sounds that do not loop must also end
            // near zero; loops are judged by their seam instead.
            EXPECT_LT(std::abs(Level(clip, first)), 0.002);
            if (!event->IsLooping) {
                EXPECT_LT(std::abs(Level(clip, first + channels)), 0.003);
                EXPECT_LT(std::abs(Level(clip, last)), 0.001);
                continue;
            }
            // The step over the seam is no steeper than the wave just before it.
            double steepest = 0;
            // Looks at the steps between neighbouring samples over the last 300 frames.
            for (size_t i = last; i > last - 300 * channels; i -= channels)
                steepest = std::max(steepest, std::abs(Level(clip, i) - Level(clip, i - channels)));
            EXPECT_LE(std::abs(Level(clip, first) - Level(clip, last)), steepest * 1.2);
            EXPECT_GT(steepest, 0) << "the music goes on up to its seam";
        }
        // Sorted by loudness, so the two ends of the multimap are the softest and the loudest
        // sound of the bus.
        loudnessByBus[event->Bus].emplace(Loudness(clip, event->Bus == "bus:/Music"), event->Path);
    }
    for (const auto& [bus, sounds] : loudnessByBus) {
        const auto& [softest, loudest] = std::pair(*sounds.begin(), *sounds.rbegin());
        std::cout << bus << ": " << softest.first << " (" << softest.second << ") to " << loudest.first << " LUFS\n";
        EXPECT_LE(loudest.first - softest.first, 6) << softest.second << " and " << loudest.second;
    }
}

TEST_F(ShippedSound, FortyFightingUnitsWithMusicAndSpellsStayBelowFullScale) {
    std::map<bool, std::vector<std::string>> paths;  // by whether units make them
    for (const auto& event : Events) {
        if (event->Bus != "bus:/Music" && event->Bus != "bus:/SFX/UI")
            paths[event->Bus == "bus:/SFX/Units"].push_back(event->Path);
    }
    // A fixed seed, so each run plays the same battle.
    Foundation::Random random(7);
    const auto playAny = [&](const std::vector<std::string>& of) {
        AudioManager::Instance()->PlayOneShot(of[static_cast<size_t>(random.Below(static_cast<int32_t>(of.size())))]);
    };

    // Mixed as a device would, but without its limiter: each voice in full on both sides.
    constexpr int rate = 32000, frames = 64 * 30;
    // Ten seconds longer than the battle, so that sounds started near its end can ring out. Left
    // and right alternate.
    std::vector<double> mix(rate * 40 * 2);
    size_t mixed = 0;
    AudioManager::Instance()->PlayMusic("event:/Music/LastMinute");
    for (int frame = 0; frame < frames; ++frame) {
        for (int unit = 0; unit < 40; ++unit) {
            if (frame % 128 == 0 || random.Below(32) == 0)
                playAny(paths[true]);  // twice a second, and now and then all at once
        }
        if (frame % 8 == 0) playAny(paths[false]);
        if (frame % 64 == 0) AudioManager::Instance()->PlayOneShot("event:/Battle/Countdown");
        // Takes up the voices that have been added since the last round; Voices only grows, so an
        // index is enough to remember the place. A voice is laid into the mix as a whole, with the
        // volume and pitch it has at this moment.
        for (; mixed < Voices.size(); ++mixed) {
            const Heard& voice = Voices[mixed];
            // Music arrives as an encoded file and has to be decoded before its samples can be
            // read.
            const bool isMusic = !voice.Clip->File.empty();
            const auto clip = isMusic ? std::make_shared<SoundClip>(Engine::DecodeSound(voice.Clip->File)) : voice.Clip;
            const auto channels = static_cast<size_t>(clip->Channels);
            // One game frame is 500 frames of sound, or 1000 samples: frame 64 starts at 64000,
            // one second in.
            for (size_t i = 0, at = static_cast<size_t>(frame * rate / 64 * 2); at + i < mix.size(); ++i) {
                const size_t index =
                    static_cast<size_t>(static_cast<double>(i / 2) * voice.Pitch) * channels + i % channels;
                if (index >= clip->Samples.size()) break;
                mix[at + i] += Level(*clip, index) * voice.Volume;
            }
        }
        Game.Frame();
    }
    const auto [lowest, highest] = std::ranges::minmax(mix);
    std::cout << Voices.size() << " sounds, peak " << std::max(-lowest, highest) << "\n";
    // Makes sure that a quiet mix does not come from sounds that never played.
    EXPECT_GT(Voices.size(), 300u);
    EXPECT_LT(std::max(-lowest, highest), 1);
}

TEST_F(ShippedSound, EveryEventIsPlayedAndWhatCodeOrContentPlaysIsInABank) {
    std::string texts;
    for (const char* folder : {"content", "src"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(SourceDir() / folder)) {
            if (!file.is_regular_file() || file.path().extension() == ".md") continue;
            const std::string text = *Foundation::ReadFile(file.path());
            // The bank descriptions name each event themselves, so counting them as use would let
            // the second half of the test pass for anything. Their paths are still checked below.
            if (file.path().parent_path().filename() != "banks") texts += text;
            // Stepping past the opening quote puts the path's first letter at this position and
            // keeps the search moving forward.
            for (size_t at = 0; (at = text.find("\"event:/", at)) != text.npos;) {
                const size_t end = text.find('"', ++at);
                const std::string path = text.substr(at, end - at);
                // A path that ends in a slash or holds a placeholder is put together at run time
                // and cannot be looked up as it stands.
                const bool isPieceOfOne = path.ends_with('/') || path.find_first_of("{$") != path.npos;
                EXPECT_TRUE(isPieceOfOne || AudioManager::Instance()->GetEventDescription(path))
                    << path << " in " << file.path();
            }
        }
    }
    for (const auto& event : Events) {
        // Templates put these together.
        std::string named = '"' + event->Path + '"';
        // An event whose full path is found nowhere may be named by its short name under a member.
        // For a path such as event:/UI/Tap the search becomes "sound": "Tap"; for
        // event:/Voice/Knight/Hit it becomes "Voice": "Knight", cut at the first slash.
        for (const auto& [group, member] : {std::pair("UI", "sound"), {"Music", "music"}, {"Voice", "Voice"}}) {
            const std::string start = Foundation::Format("event:/{0}/", group);
            if (!event->Path.starts_with(start) || texts.find(named) != texts.npos) continue;
            const std::string name = event->Path.substr(start.size());
            named = Foundation::Format("\"{0}\": \"{1}\"", member, name.substr(0, name.find('/')));
        }
        EXPECT_NE(texts.find(named), texts.npos) << event->Path << " is played by nobody";
    }
}

}  // namespace Tavro::Framework
