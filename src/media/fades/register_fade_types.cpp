/*
 * Adds the alpha modifiers, the group fader, the tester and the scenery modifier to the given
 * registry; RegisterMediaTypes calls it together with the other features' functions.
 */
#include "media/fades/alpha_modifier.h"
#include "media/fades/renderer_alpha_modifiers.h"
#include "media/fades/scenery_fader.h"
#include "media/media_types.h"

namespace Tavro {

void RegisterFadeTypes(Engine::TypeRegistry& types) {
    using namespace Framework;
    types.Add<AlphaModifier, MeshAlphaModifier, MeshesAlphaModifier, SkinnedMeshesAlphaModifier, SkinnedMeshesModifier,
              RenderersAlphaModifier, ProjectorAlphaModifier, ProjectorsAlphaModifier, FadeInOut, AlphaTester,
              HVMeshAlphaModifier>();
}

}  // namespace Tavro
