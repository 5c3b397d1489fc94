#include "media/media_types.h"
#include "media/touch/touch_effects.h"

namespace Tavro {

void RegisterTouchEffectTypes(Engine::TypeRegistry& types) {
    using namespace Framework;
    types.Add<TouchEffectInput, TouchEffectManager>();
}

}  // namespace Tavro
