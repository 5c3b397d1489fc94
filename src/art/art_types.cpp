/*
 * Registers the art components with the engine, one call for each group, and adds directly the
 * single type that belongs to none of the groups.
 */
#include "art/art_types.h"

#include "art/components/component_types.h"
#include "art/effects/effect_types.h"
#include "art/projector_anime.h"
#include "art/render/render_quality_types.h"
#include "engine/core/type_registry.h"

namespace Tavro {

void RegisterArtTypes(Engine::TypeRegistry& types) {
    // A line for each feature.
    TechArt::RegisterRenderQualityTypes(types);
    TechArt::RegisterArtComponentTypes(types);
    TechArt::RegisterArtEffectTypes(types);
    types.Add<Art::ProjectorAnime>();
}

}  // namespace Tavro
