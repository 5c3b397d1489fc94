/*
 * Warms up audio events strictly in turn, awaiting each path before it begins the next; without an
 * audio manager the routines just finish.
 */
#include "media/audio/audio_preloader.h"

#include "media/audio/audio_manager.h"

namespace Tavro::Gameplay::AudioSystem {

Engine::Routine AudioPreloader::PreloadAudio(std::string path) {
    if (path.empty()) co_return;
    if (auto* audio = Framework::AudioManager::Instance()) audio->DestroyAudio(audio->CreateAudio(path));
}

Engine::Routine AudioPreloader::PreloadAudios(std::vector<std::string> paths) {
    for (const auto& path : paths)
        co_await PreloadAudio(path);
}

}  // namespace Tavro::Gameplay::AudioSystem
