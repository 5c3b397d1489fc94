/*
 * Fills one registry with the engine's described types, core first and video last, by handing it
 * to each part's function in turn.
 */
#include "engine/register_types.h"

#include "engine/video/video_player.h"

namespace Tavro::Engine {

void RegisterEngineTypes(TypeRegistry& types) {
    RegisterCoreTypes(types);
    RegisterAnimationTypes(types);
    RegisterRenderTypes(types);
    RegisterPhysicsTypes(types);
    RegisterCanvasTypes(types);
    RegisterSoundTypes(types);
    RegisterNavigationTypes(types);
    RegisterVideoTypes(types);
}

}  // namespace Tavro::Engine
