/*
 * Finishes rendered channels in place: adds an echo, closes a loop or cuts off the silent end, and
 * scales to a loudness. Echo, PeakOf and LoudnessOf do the measuring and filtering for these
 * steps, and Interleaved lays out samples for the meter and for encoding. The channels must be
 * equally long from AddRoom on, because later steps take the length of the first for all.
 */
#include "tools/sounds/mastering.h"

#include <ebur128.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

namespace Sounds {

namespace {

float PeakOf(const Samples& samples) {
    float peak = 0;
    for (const float sample : samples)
        peak = std::max(peak, std::abs(sample));
    return peak;
}

/// Schroeder's reverberator: damped echoes side by side, smeared by all-passes.
Samples Echo(const Samples& dry, double seconds, size_t spread) {
    Samples wet(dry.size());
    // Delays of 25 to 34 ms without a common factor, so that their echoes seldom fall together.
    for (const size_t delay : {809u, 863u, 929u, 983u, 1031u, 1087u}) {
        Samples line(delay + spread);
        // The share that survives one pass, chosen to be 60 dB down after `seconds`: 809 samples
        // with 0.5 s give about 0.705.
        const auto kept = static_cast<float>(std::pow(0.001, static_cast<double>(line.size()) / Rate / seconds));
        float damped = 0;
        for (size_t i = 0, at = 0; i < dry.size(); ++i, at = at + 1 == line.size() ? 0 : at + 1) {
            wet[i] += line[at] / 6;
            // Follows the echo slowly, so high tones fade sooner than low ones with each pass.
            damped += 0.6f * (line[at] - damped);
            line[at] = dry[i] + damped * kept + 1e-12f;  // never a denormal, which is slow
        }
    }
    for (const size_t delay : {401u, 317u, 163u}) {
        Samples line(delay + spread);
        for (size_t i = 0, at = 0; i < wet.size(); ++i, at = at + 1 == line.size() ? 0 : at + 1) {
            const float fed = wet[i] + line[at] * 0.5f;
            // The exchange reads the delayed value before storing the new one in its place.
            wet[i] = std::exchange(line[at], fed) - fed * 0.5f;
        }
    }
    return wet;
}

double LoudnessOf(const Channels& sound, bool isMusic) {
    const auto channels = static_cast<unsigned>(sound.size());
    const std::unique_ptr<ebur128_state, void (*)(ebur128_state*)> meter(
        ebur128_init(channels, Rate, isMusic ? EBUR128_MODE_I : EBUR128_MODE_M),
        [](ebur128_state* state) { ebur128_destroy(&state); });
    Samples samples = Interleaved(sound);
    double loudness = -HUGE_VAL;
    if (isMusic) {
        ebur128_add_frames_float(meter.get(), samples.data(), sound[0].size());
        ebur128_loudness_global(meter.get(), &loudness);
        return loudness;
    }
    const size_t step = SamplesIn(0.05);
    // The loop hands over whole steps, and the last may begin just before the end; this silence
    // keeps it inside the buffer.
    samples.resize(samples.size() + step * channels);
    for (size_t at = 0; at < sound[0].size(); at += step) {
        double moment = 0;
        ebur128_add_frames_float(meter.get(), &samples[at * channels], step);
        ebur128_loudness_momentary(meter.get(), &moment);
        loudness = std::max(loudness, moment);
    }
    return loudness;
}

}  // namespace

void AddRoom(Channels& sound, double share, double seconds) {
    size_t length = 0;
    for (const Samples& channel : sound)
        length = std::max(length, channel.size());
    // The second channel gets delays 22 samples longer, so the echo differs between left and right
    // and sounds wide.
    for (size_t spread = 0; Samples & channel : sound) {
        channel.resize(length + SamplesIn(seconds));
        MixInto(channel, Echo(channel, seconds, std::exchange(spread, 22)), SamplesIn(0.012), share);
    }
}

void WrapAround(Channels& sound, size_t length) {
    for (Samples& channel : sound) {
        // The remainder lets a tail longer than the loop go round several times.
        for (size_t i = length; i < channel.size(); ++i)
            channel[i % length] += channel[i];
        channel.resize(length);
    }
    const auto levelAt = [&](size_t i) { return std::abs(sound.front()[i]) + std::abs(sound.back()[i]); };
    size_t start = length - 1;
    // Looks for the quietest place in the last 0.1 s, so `length` must be at least that long.
    for (size_t i = length - SamplesIn(0.1); i < length; ++i) {
        if (levelAt(i) < levelAt(start)) start = i;
    }
    for (Samples& channel : sound)
        std::ranges::rotate(channel, channel.begin() + static_cast<std::ptrdiff_t>(start));
}

// The first channel alone decides where the sound ends, and the others are cut to the same length.
void Trim(Channels& sound) {
    const float silence = PeakOf(sound[0]) * 0.002f;
    size_t length = sound[0].size();
    while (length > 1 && std::abs(sound[0][length - 1]) < silence)
        --length;
    const auto fade = static_cast<float>(SamplesIn(0.01));
    for (Samples& channel : sound) {
        channel.resize(length);
        for (size_t i = 0; i < length; ++i)
            channel[i] *= std::min(1.0f, static_cast<float>(length - 1 - i) / fade);
    }
}

void Normalise(Channels& sound, double loudness, double ceiling, bool isMusic) {
    double gain = std::pow(10, (loudness - LoudnessOf(sound, isMusic)) / 20);
    // With a ceiling of -3 dB, about 0.708, a peak of 0.9 allows a gain of at most 0.787. One gain
    // for all channels keeps their balance.
    for (const Samples& channel : sound)
        gain = std::min(gain, std::pow(10, ceiling / 20) / PeakOf(channel));
    for (Samples& channel : sound) {
        for (float& sample : channel)
            sample *= static_cast<float>(gain);
    }
}

Samples Interleaved(const Channels& sound) {
    Samples samples(sound[0].size() * sound.size());
    for (size_t channel = 0; channel < sound.size(); ++channel) {
        for (size_t i = 0; i < sound[0].size(); ++i)
            samples[i * sound.size() + channel] = sound[channel][i];
    }
    return samples;
}

}  // namespace Sounds
