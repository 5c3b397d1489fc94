#pragma once

#include <string>
#include <vector>

#include "framework/singleton.h"

namespace Tavro::Gameplay::AudioSystem {

/// Routines for loading steps: each event is made once and destroyed, so that it is ready before its first play.
class AudioPreloader : public Framework::Singleton<AudioPreloader> {
public:
    /// Does nothing for an empty path.
    static Engine::Routine PreloadAudio(std::string path);
    static Engine::Routine PreloadAudios(std::vector<std::string> paths);
};

}  // namespace Tavro::Gameplay::AudioSystem
