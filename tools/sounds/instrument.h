#pragma once

#include <string>
#include <vector>

#include "foundation/json.h"

namespace Sounds {

using Tavro::Foundation::Json;

constexpr int Rate = 32000;
using Samples = std::vector<float>;

inline size_t SamplesIn(double seconds) { return static_cast<size_t>(seconds * Rate + 0.5); }

/// "A4" is 69; also "C#3" and "Eb5".
int KeyOf(const std::string& note);
double HertzOf(double key);

/// The members of one object over those of another.
Json Overlaid(Json base, const Json& changes);
Json Without(const Json& object, std::initializer_list<std::string_view> names);

/// One note of an instrument, a list of layers; `changes` go before the members of each. content/sound/README.md tells
/// them all. Layers without a pitch of their own take `hertz`, and sustained ones last `seconds`.
Samples PlayNote(const Json& instrument, double hertz, double seconds, const Json& changes = {});

/// Each stroke plays one of the instruments, once for each of its notes.
Samples PlayStrokes(const Json& strokes, const Json& instruments);

/// Adds a sound from a place on; the target grows as needed.
void MixInto(Samples& target, const Samples& sound, size_t at, double gain);

}  // namespace Sounds
