/*
 * Turns JSON descriptions of instruments into single-channel samples. PlayStrokes reads the note
 * names of a stroke and calls PlayNote for them, which lays the changes over the layers and has
 * PlayLayer compute each one. PlayLayer adds decaying sines and noise, may send the sum through
 * band filters, and shapes the result with attack, tremolo and a closing fade. MixInto then adds
 * the sounds at their offsets, so a buffer grows as its notes come in. The noise is seeded from
 * pitch and decay, which makes equal input give equal samples.
 */
#include "tools/sounds/instrument.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "foundation/random.h"

namespace Sounds {

namespace {

constexpr double Turn = 2 * std::numbers::pi;
// 14400 Hz, a little under half the sample rate of 32000. Partials above it are left out instead
// of folding back as false tones, and band centres stop there so that the tangent in MoveTo stays
// small.
constexpr double Highest = Rate * 0.45;
/// What changes slowly is worked out once for so many samples.
constexpr size_t Block = 16;
/// After so many decay times a layer is 52 dB down, and faded out.
constexpr double DecaysHeard = 6;

// Lets a list leave off its last entries: [800] as a band gets the defaults for the other three.
double Item(const Json& list, size_t index, double otherwise) {
    return index < list.Items().size() ? list.Items()[index].AsNumber() : otherwise;
}

double Hertz(const Json& pitch, double otherwise) {
    return pitch.IsString() ? HertzOf(KeyOf(pitch.AsString())) : pitch.AsNumber(otherwise);
}

/// A sine that dies away, as a point that turns about zero.
struct Partial {
    double Ratio, Level, DecayShare;
    // Starting at Y = 0 makes the sine begin at zero, without a click.
    double X = 1, Y = 0;
};

/// A resonance whose centre may glide: a state-variable band-pass.
struct Band {
    double From, To, Sharpness, Level;
    // Middle and Low carry the filter's state from sample to sample. Slope is 0 until MoveTo has
    // run, and the band stays silent until then.
    double Slope = 0, Middle = 0, Low = 0;

    // Glides by equal ratios, not equal steps in hertz: from 500 to 2000, half way is 1000. From
    // must not be 0, as it divides.
    void MoveTo(double progress) {
        Slope = std::tan(Turn / 2 * std::min(From * std::pow(To / From, progress), Highest) / Rate);
    }
    double Filter(double input) {
        const double band = (Middle + Slope * (input - Low)) / (1 + Slope * (Slope + 1 / Sharpness));
        Middle = 2 * band - Middle;
        Low += 2 * Slope * band;
        // Dividing by Sharpness keeps the gain at the centre equal to Level, however narrow the
        // band is.
        return band / Sharpness * Level;
    }
};

std::vector<Partial> PartialsOf(const Json& layer) {
    std::vector<Partial> partials;
    for (const Json& partial : layer["partials"].Items())
        partials.push_back({Item(partial, 0, 1), Item(partial, 1, 1), Item(partial, 2, 1)});
    for (int n = 1; n <= layer["harmonics"].AsInteger(); ++n) {
        // With rolloff 1 and even 0.5, harmonic 2 gets 0.5 * 0.5 = 0.25 and harmonic 3 gets 1/3.
        const double level = std::pow(n, -layer["rolloff"].AsNumber(1)) * (n % 2 ? 1 : layer["even"].AsNumber(1));
        // Higher harmonics die sooner: with damping 0.5 the third has 1 / (1 + 0.5 * 2), half the
        // decay time.
        partials.push_back({static_cast<double>(n), level, 1 / (1 + layer["damping"].AsNumber() * (n - 1))});
    }
    return partials;
}

// Stops on a misspelt member, which would otherwise be ignored without a word. Changes from a
// stroke are laid over the layer before this, so they are checked too; a new member must be added
// here as well.
void CheckMembers(const Json& layer) {
    constexpr std::array known{"partials", "harmonics", "rolloff", "even",   "damping", "noise",   "grain",
                               "bands",    "pitch",     "glide",   "scoop",  "vibrato", "tremolo", "attack",
                               "hold",     "sustained", "decay",   "volume", "start",   "keyDecay"};
    for (const auto& [name, value] : layer.Members()) {
        if (std::ranges::find(known, name) == known.end()) throw std::runtime_error("A layer has no \"" + name + "\".");
    }
}

Samples PlayLayer(const Json& layer, double noteHertz, double noteSeconds) {
    CheckMembers(layer);
    const double hertz = Hertz(layer["pitch"], noteHertz);
    // At least a millisecond, because the attack is divided by below and a sudden start would
    // click.
    const double attack = std::max(layer["attack"].AsNumber(0.002), 0.001);
    const double hold = layer["sustained"].AsBool() ? std::max(0.0, noteSeconds - attack) : layer["hold"].AsNumber();
    // With keyDecay 1 a note at 880 Hz decays in half the time of one at 440; with 0 the pitch
    // makes no difference.
    const double decay = layer["decay"].AsNumber(0.1) * std::pow(440 / hertz, layer["keyDecay"].AsNumber());
    const double gesture = attack + hold + decay * 2;  // what glides has arrived by then
    const double noise = layer["noise"].AsNumber(), grain = layer["grain"].AsNumber();
    const double glide = layer["glide"].AsNumber();
    const double scoop = Item(layer["scoop"], 0, 0), scoopTime = Item(layer["scoop"], 1, 0.03);
    const double vibratoRate = Item(layer["vibrato"], 0, 0), vibrato = Item(layer["vibrato"], 1, 0);
    const double tremoloRate = Item(layer["tremolo"], 0, 0), tremolo = Item(layer["tremolo"], 1, 0);
    std::vector<Partial> partials = PartialsOf(layer);
    std::vector<Band> bands;
    for (const Json& band : layer["bands"].Items())
        bands.push_back({Item(band, 0, 1000), Item(band, 1, 1000), Item(band, 2, 1), Item(band, 3, 1)});

    Tavro::Foundation::Random random(static_cast<uint64_t>(hertz * 1000 + decay * 1e6));
    // Rounded up to whole blocks, since the loop below writes sixteen samples at a time without
    // checking the end.
    Samples samples((SamplesIn(attack + hold + decay * DecaysHeard) / Block + 1) * Block);
    const double noiseKept = std::exp(-1 / (decay * Rate));
    double noiseLevel = noise, crackle = 0;
    for (size_t first = 0; first < samples.size(); first += Block) {
        const double time = static_cast<double>(first) / Rate, progress = std::min(1.0, time / gesture);
        const bool isDecaying = time >= attack + hold;
        // In semitones: the glide arrives when progress is 1, the scoop begins at its full offset
        // and dies away, and the vibrato grows over its first one and a half swings.
        const double semitones =
            glide * progress + scoop * std::exp(-time / scoopTime) +
            vibrato * std::min(1.0, time * vibratoRate / 1.5) * std::sin(Turn * vibratoRate * time);
        const double pitch = hertz * std::exp2(semitones / 12);

        std::array<double, Block> block{};
        for (Partial& partial : partials) {
            // A partial skipped for its height keeps its state, and goes on from there if the
            // pitch glides down again.
            if (pitch * partial.Ratio > Highest || std::abs(partial.X) + std::abs(partial.Y) < 1e-4) continue;
            const double kept = isDecaying ? std::exp(-1 / (decay * partial.DecayShare * Rate)) : 1;
            const double angle = Turn * pitch * partial.Ratio / Rate;
            const double cosine = std::cos(angle) * kept, sine = std::sin(angle) * kept;
            for (double& value : block) {
                value += partial.Y * partial.Level;
                // Turns the point by one sample's angle and shrinks it by `kept`, which saves a
                // sine per sample. The exchange hands the old X to the new Y; with the new X the
                // rotation would be wrong.
                partial.Y = std::exchange(partial.X, partial.X * cosine - partial.Y * sine) * sine + partial.Y * cosine;
            }
        }
        for (Band& band : bands)
            band.MoveTo(progress);
        for (size_t i = 0; i < Block; ++i) {
            if (noise > 0) {
                // Without grain the noise is steady. Otherwise about `grain` times a second it
                // jumps to a random strength, and loses 1.5 % per sample in between, half of it in
                // some 46 samples.
                crackle = grain == 0                           ? 1
                          : random.NextDouble() * Rate < grain ? random.Range(0.5f, 2.0f)
                                                               : crackle * 0.985;
                block[i] += (random.NextDouble() * 2 - 1) * crackle * noiseLevel;
                if (isDecaying) noiseLevel *= noiseKept;
            }
            // With bands only their output is heard, and the partials pass through them along with
            // the noise.
            double value = bands.empty() ? block[i] : 0;
            for (Band& band : bands)
                value += band.Filter(block[i]);
            const double now = static_cast<double>(first + i) / Rate;
            if (now < attack) value *= 0.5 - 0.5 * std::cos(Turn / 2 * now / attack);
            if (tremolo > 0) value *= 1 - tremolo * (0.5 - 0.5 * std::cos(Turn * tremoloRate * now));
            // The last decay time also fades in a straight line to nearly nothing, so that the cut
            // at the end isn't heard.
            const double left = static_cast<double>(samples.size() - first - i) / Rate;
            samples[first + i] = static_cast<float>(value * std::min(1.0, left / decay));
        }
    }
    return samples;
}

}  // namespace

// "C#3" gives 0 + 1 + 12 * (3 + 1) = 49. The table begins with A, as the letters do, while octaves
// begin with C.
int KeyOf(const std::string& note) {
    constexpr int fromC[] = {9, 11, 0, 2, 4, 5, 7};
    if (note.size() < 2 || note[0] < 'A' || note[0] > 'G') throw std::runtime_error("\"" + note + "\" is no note.");
    const int accidental = note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
    return fromC[note[0] - 'A'] + accidental + 12 * (std::stoi(note.substr(accidental ? 2 : 1)) + 1);
}

double HertzOf(double key) { return 440 * std::exp2((key - 69) / 12); }

// Members are replaced whole: a list or object in `changes` isn't merged with the one in `base`.
Json Overlaid(Json base, const Json& changes) {
    for (const auto& [name, value] : changes.Members())
        base.Set(name, value);
    return base;
}

Json Without(const Json& object, std::initializer_list<std::string_view> names) {
    Json::Object members = object.Members();
    std::erase_if(members,
                  [&](const Json::Member& member) { return std::ranges::find(names, member.first) != names.end(); });
    return members;
}

Samples PlayNote(const Json& instrument, double hertz, double seconds, const Json& changes) {
    if (instrument.Items().empty()) throw std::runtime_error("There is no such instrument.");
    Samples samples;
    for (const Json& own : instrument.Items()) {
        const Json layer = Overlaid(own, changes);
        MixInto(samples, PlayLayer(layer, hertz, seconds), SamplesIn(layer["start"].AsNumber()),
                layer["volume"].AsNumber(1));
    }
    return samples;
}

Samples PlayStrokes(const Json& strokes, const Json& instruments) {
    Samples samples;
    for (const Json& stroke : strokes.Items()) {
        // What remains goes over the members of each layer. "hold" stays in, so it sets both the
        // length of sustained layers and the hold of the others.
        const Json changes = Without(stroke, {"play", "notes", "step", "at", "level"});
        std::istringstream notes(stroke.Find("notes") ? stroke["notes"].AsString() : "A4");
        double time = stroke["at"].AsNumber();
        // With "at" 1 and "step" 0.25, three notes start at 1, 1.25 and 1.5 seconds; a step of 0
        // makes them a chord.
        for (std::string note; notes >> note; time += stroke["step"].AsNumber()) {
            const Samples sound = PlayNote(instruments[stroke["play"].AsString()], HertzOf(KeyOf(note)),
                                           stroke["hold"].AsNumber(0.1), changes);
            MixInto(samples, sound, SamplesIn(time), stroke["level"].AsNumber(1));
        }
    }
    return samples;
}

void MixInto(Samples& target, const Samples& sound, size_t at, double gain) {
    target.resize(std::max(target.size(), at + sound.size()));
    const auto factor = static_cast<float>(gain);
    for (size_t i = 0; i < sound.size(); ++i)
        target[at + i] += sound[i] * factor;
}

}  // namespace Sounds
