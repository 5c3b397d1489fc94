#pragma once

#include <string>
#include <vector>

#include "foundation/json.h"

/// Makes sounds from their description: short effects of a few layers, and music of a few tracks.
namespace Synthesis {

constexpr int Rate = 32000;

/// Samples from -1 to 1. An effect has "layers", music has "tempo" and "tracks"; see content/sound/README.md. Throws
/// std::runtime_error for what it doesn't know.
std::vector<float> Render(const Tavro::Foundation::Json& sound);

/// "A4" is 440, "C#3", "Eb5", or a number of hertz.
double PitchOf(const std::string& note);

}  // namespace Synthesis
