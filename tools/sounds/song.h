#pragma once

#include "tools/sounds/mastering.h"

namespace Sounds {

struct Performance {
    Channels Sound;  // with the last notes ringing on
    size_t Length;   // of its bars
};

/// Plays a score, whose form content/sound/README.md tells. A bar of the wrong length is an error.
Performance PlaySong(const Json& song, const Json& instruments);

}  // namespace Sounds
