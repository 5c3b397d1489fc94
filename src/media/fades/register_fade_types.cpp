#include "media/fades/alpha_modifier.h"
#include "media/fades/renderer_alpha_modifiers.h"
#include "media/fades/scenery_fader.h"
#include "media/media_types.h"

namespace Tavro {

void RegisterFadeTypes(Engine::TypeRegistry& types) {
    using namespace Framework;
    types.Add<AlphaModifier>();
    types.Add<MeshAlphaModifier>();
    types.Add<MeshesAlphaModifier>();
    types.Add<SkinnedMeshesAlphaModifier>();
    types.Add<SkinnedMeshesModifier>();
    types.Add<RenderersAlphaModifier>();
    types.Add<ProjectorAlphaModifier>();
    types.Add<ProjectorsAlphaModifier>();
    types.Add<FadeInOut>();
    types.Add<AlphaTester>();
    types.Add<HVMeshAlphaModifier>();
}

}  // namespace Tavro
