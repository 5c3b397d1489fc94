#pragma once

#include "tools/sounds/instrument.h"

namespace Sounds {

/// One channel, or left and right.
using Channels = std::vector<Samples>;

/// Puts the sound into a small wooden hall; `share` is how much of that is heard. It gets longer by the echo.
void AddRoom(Channels& sound, double share, double seconds);
/// What sounds past the end comes again at the beginning, so that the loop has no seam. It begins a moment early,
/// where all channels pass through zero.
void WrapAround(Channels& sound, size_t length);
/// Cuts off the silence at the end, and lets both ends meet zero.
void Trim(Channels& sound);
/// Brings it to a loudness in LUFS, or as near as the ceiling for its peaks allows: the whole of it for music, else its
/// loudest moment.
void Normalise(Channels& sound, double loudness, double ceiling, bool isMusic);

Samples Interleaved(const Channels& sound);

}  // namespace Sounds
