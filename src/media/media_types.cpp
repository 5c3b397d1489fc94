/*
 * Fills one registry with the media types: each feature's function adds its own, then the
 * component caches, which belong to no single feature, are added directly. A new feature needs its
 * call here.
 */
#include "media/media_types.h"

#include "media/component_cache.h"

namespace Tavro {

void RegisterMediaTypes(Engine::TypeRegistry& types) {
    RegisterAudioTypes(types);
    RegisterBehaviourTypes(types);
    RegisterEffectTypes(types);
    RegisterFadeTypes(types);
    RegisterMotionTypes(types);
    RegisterObjectTypes(types);
    RegisterControllerTypes(types);
    RegisterTouchEffectTypes(types);

    using namespace Framework;
    types.Add<TransformCache, AnimatorCache, RendererCache, MeshRendererCache, SkinnedMeshRendererCache,
              ParticleSystemCache, ProjectorCache, ProjectorAnimeCache>();
}

}  // namespace Tavro
