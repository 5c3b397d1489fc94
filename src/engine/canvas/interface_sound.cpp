#include "engine/canvas/interface_sound.h"

#include "engine/core/game.h"
#include "engine/sound/sound_system.h"

namespace Tavro::Engine {

void PlayInterfaceSound(const std::string& path) {
    if (path.empty()) return;
    try {
        Game::Current().System<SoundSystem>().PlayOnce(path);
    } catch (const SoundNotFound&) {
        // The test over all content finds paths that no bank has.
    }
}

}  // namespace Tavro::Engine
