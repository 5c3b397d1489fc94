#include "engine/register_types.h"

namespace Tavro::Engine {

void RegisterEngineTypes(TypeRegistry& types) {
    RegisterCoreTypes(types);
    RegisterAnimationTypes(types);
    RegisterRenderTypes(types);
    RegisterPhysicsTypes(types);
    RegisterCanvasTypes(types);
    RegisterSoundTypes(types);
    RegisterNavigationTypes(types);
}

}  // namespace Tavro::Engine
