/*
 * Looks up the node to which an effect is attached, and turns a missing anchor name into a warning
 * instead of a failure.
 */
#include "battle/views/effects/fx_anchor.h"

#include "engine/core/scene_object.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::EffectSystem {

Engine::SceneObject* FindAnchorNode(IFXAnchor* object, const std::string& anchorName, std::string_view asker) {
    Engine::SceneObject* node = nullptr;
    // A false answer with a node means the fallback was taken. Without an object the lookup is
    // skipped and the result is null.
    if (object && !object->TryGetAnchor(node, anchorName) && node) {
        Framework::DebugLogger::LogWarning("[{0}] Can't Find {1}'s Anchor: {2}.", asker, object->AnchorObject().Name(),
                                           anchorName);
    }
    return node;
}

}  // namespace Tavro::Gameplay::EffectSystem
