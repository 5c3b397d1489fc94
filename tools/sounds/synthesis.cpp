/*
 * Turns a JSON description into samples by adding voices into one buffer of floats. Render takes
 * one of two paths: layers are mixed at their own start times and lengthen the buffer where
 * needed, while tracks are first played without a buffer to find the longest, then again into a
 * buffer of that length, where tails wrap round to the beginning. Both paths end in Mix, which
 * adds to what is already there, so voices may overlap. At the end tanh squeezes the sum into the
 * range from -1 to 1.
 */
#include "tools/sounds/synthesis.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

#include "foundation/random.h"
#include "foundation/text.h"

namespace Synthesis {

using Tavro::Foundation::Json;

namespace {

constexpr double kTurn = 2 * std::numbers::pi;

/// One voice of a sound.
struct Layer {
    std::string Wave = "sine";
    double Pitch = 440, PitchEnd = 0;  // hertz; it glides from the first to the second
    double Attack = 0.003, Decay = 0.2, Hold = 0;
    double Volume = 0.5;
    double Start = 0;
    double Brightness = 0;  // overtones of a struck bar, which die away faster
    double Tremolo = 0, Lowpass = 0;

    explicit Layer(const Json& json) {
        for (const auto& [name, value] : json.Members()) {
            if (name == "wave")
                Wave = value.AsString();
            else if (name == "pitch")
                Pitch = value.IsString() ? PitchOf(value.AsString()) : value.AsNumber();
            else if (name == "pitchEnd")
                PitchEnd = value.IsString() ? PitchOf(value.AsString()) : value.AsNumber();
            else if (name == "attack")
                Attack = value.AsNumber();
            else if (name == "decay")
                Decay = value.AsNumber();
            else if (name == "hold")
                Hold = value.AsNumber();
            else if (name == "volume")
                Volume = value.AsNumber();
            else if (name == "start")
                Start = value.AsNumber();
            else if (name == "brightness")
                Brightness = value.AsNumber();
            else if (name == "tremolo")
                Tremolo = value.AsNumber();
            else if (name == "lowpass")
                Lowpass = value.AsNumber();
            else
                throw std::runtime_error("A layer has no \"" + name + "\".");
        }
        // Must wait until all members are read, for "pitchEnd" may come before "pitch". Equal
        // pitches make the ratio in Mix 1, so the tone doesn't glide.
        if (PitchEnd <= 0) PitchEnd = Pitch;
    }
};

double Oscillate(const std::string& wave, double turns) {
    const double phase = turns - std::floor(turns);
    if (wave == "sine") return std::sin(kTurn * phase);
    // Begins at its peak, unlike the sine: phase 0 gives 1, 0.25 gives 0 and 0.5 gives -1.
    if (wave == "triangle") return 4 * std::abs(phase - 0.5) - 1;
    if (wave == "square") return std::tanh(6 * std::sin(kTurn * phase));
    throw std::runtime_error("There is no wave \"" + wave + "\".");
}

/// Adds a voice to the samples; its tail goes on past `wrap` at the beginning, so that music loops without a seam.
void Mix(std::vector<float>& samples, const Layer& layer, double start, double volume, bool wrap) {
    // The seed comes from pitch and start, so the same description gives the same noise on every
    // run.
    Tavro::Foundation::Random noise(static_cast<uint64_t>(layer.Pitch * 1000 + start * 100000) + 1);
    // After six decays the voice has fallen to exp(-6), about 0.0025 of its volume, and can be cut
    // off unheard.
    const double length = layer.Attack + layer.Hold + layer.Decay * 6;
    const auto count = static_cast<size_t>(length * Rate);
    const auto first = static_cast<size_t>(start * Rate);
    if (!wrap && samples.size() < first + count) samples.resize(first + count);
    double turns = 0, filtered = 0;
    // The share of the way that the filter goes towards each new value: about 0.18 for a lowpass
    // of 1000 hertz. At 1 the filter passes the values on unchanged.
    const double smoothing = layer.Lowpass > 0 ? 1 - std::exp(-kTurn * layer.Lowpass / Rate) : 1;
    for (size_t i = 0; i < count; ++i) {
        const double time = static_cast<double>(i) / Rate;
        const double glide = std::min(1.0, time / (layer.Attack + layer.Hold + layer.Decay));
        // Glides by equal ratios, not equal steps: halfway from 400 to 100 hertz it is at 200.
        const double pitch = layer.Pitch * std::pow(layer.PitchEnd / layer.Pitch, glide);
        // Turns are summed up sample by sample. Multiplying the current pitch by the time would
        // bend the phase while the pitch glides.
        turns += pitch / Rate;
        const double fall = std::max(0.0, time - layer.Attack - layer.Hold) / layer.Decay;
        double value = layer.Wave == "noise" ? noise.NextDouble() * 2 - 1 : Oscillate(layer.Wave, turns);
        value *= std::exp(-fall);
        if (layer.Brightness > 0) {
            // These multiples aren't whole, so they need all the turns so far; with the fraction
            // alone they would jump at every cycle.
            value += layer.Brightness * (std::sin(kTurn * turns * 3.93) * std::exp(-fall * 4) * 0.5 +
                                         std::sin(kTurn * turns * 9.2) * std::exp(-fall * 9) * 0.25);
        }
        if (layer.Tremolo > 0) value *= 1 - 0.3 * (0.5 + 0.5 * std::sin(kTurn * layer.Tremolo * time));
        filtered += smoothing * (value - filtered);
        const double rise = std::min(1.0, time / std::max(layer.Attack, 1e-4));
        const size_t at = wrap ? (first + i) % samples.size() : first + i;
        samples[at] += static_cast<float>(filtered * rise * layer.Volume * volume);
    }
}

/// "C4:1 E4:0.5 -:0.5 C4+E4+G4:2": notes, chords and rests with their lengths in beats.
double PlayTrack(std::vector<float>* samples, const Json& track, double beat) {
    Layer voice(track["voice"]);
    const double volume = track["volume"].AsNumber(1);
    const int repeat = static_cast<int>(track["repeat"].AsInteger(1));
    double time = 0;
    for (int round = 0; round < repeat; ++round) {
        for (const auto& line : track["notes"].Items()) {
            std::istringstream notes(line.AsString());
            for (std::string item; notes >> item;) {
                const size_t colon = item.find(':');
                const double length = colon == std::string::npos ? 1 : std::stod(item.substr(colon + 1));
                const std::string names = item.substr(0, colon);
                // Without a buffer only the time is counted. The notes of a chord all start at the
                // same time, which moves on once after the last of them.
                if (samples && names != "-") {
                    for (const auto& name : Tavro::Foundation::Split(names, '+')) {
                        voice.Pitch = voice.PitchEnd = PitchOf(name);
                        Mix(*samples, voice, time * beat, volume, true);
                    }
                }
                time += length;
            }
        }
    }
    return time * beat;
}

}  // namespace

double PitchOf(const std::string& note) {
    constexpr int fromA[] = {0, 2, -9, -7, -5, -4, -2};  // A to G in the octave of C
    if (note.empty() || note[0] < 'A' || note[0] > 'G') return std::stod(note);
    int steps = fromA[note[0] - 'A'];
    size_t at = 1;
    if (at < note.size() && note[at] == '#') ++steps, ++at;
    if (at < note.size() && note[at] == 'b') --steps, ++at;
    // The octave number changes at C, not at A. "Eb5" is -5 for E, -1 for the flat and +12 for the
    // octave: 6 steps above A4, about 622 hertz.
    steps += 12 * (std::stoi(note.substr(at)) - 4);
    return 440 * std::pow(2, steps / 12.0);
}

std::vector<float> Render(const Json& sound) {
    std::vector<float> samples;
    if (sound.Find("tracks")) {
        const double beat = 60 / sound["tempo"].AsNumber(100);
        double length = 0;
        // Measures first: Mix takes positions modulo the buffer's size when it wraps, so the size
        // must be final before a note sounds.
        for (const auto& track : sound["tracks"].Items())
            length = std::max(length, PlayTrack(nullptr, track, beat));
        samples.resize(static_cast<size_t>(length * Rate));
        for (const auto& track : sound["tracks"].Items())
            PlayTrack(&samples, track, beat);
    } else {
        for (const auto& json : sound["layers"].Items()) {
            const Layer layer(json);
            Mix(samples, layer, layer.Start, 1, false);
        }
    }
    if (samples.empty()) throw std::runtime_error("A sound needs layers or tracks.");
    for (float& sample : samples)
        sample = std::tanh(sample);
    return samples;
}

}  // namespace Synthesis
