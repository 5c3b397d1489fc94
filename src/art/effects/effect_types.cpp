/*
 * Adds the effect types to the engine's type registry in a single call, grouped as ghosts, paint,
 * particles and tool records. Shared bases such as GhostTrail and PaintBrush aren't added here:
 * the types built on them bring in the base fields through Inherit in their own Describe.
 */
#include "art/effects/effect_types.h"

#include "art/effects/ghosts/ghost_draw.h"
#include "art/effects/ghosts/ghost_shot.h"
#include "art/effects/ghosts/ghost_stand.h"
#include "art/effects/paint/paint_brushes.h"
#include "art/effects/paint/paint_terrain.h"
#include "art/effects/particles/crowd_anime_particle.h"
#include "art/effects/particles/debug_particle.h"
#include "art/effects/particles/particle_fixer.h"
#include "art/effects/particles/particle_mesh_billboard.h"
#include "art/effects/particles/texture_particle.h"
#include "art/effects/tool_records/asset_viewer_records.h"
#include "art/effects/tool_records/atlas_records.h"
#include "art/effects/tool_records/gizmo_config_data.h"

namespace Tavro::TechArt {

void RegisterArtEffectTypes(Engine::TypeRegistry& types) {
    types.Add<GhostStand, GhostDraw, GhostDrawState, GhostShot, GhostSelfCtrl>();

    types.Add<ZorpPaintConfig, ZorpPaintCanvas, ZorpPaintBrush, ZorpPaintTerrainCtrl, ScreenBrushMask>();

    types.Add<TextureParticleData, TextureParticle, CrowdAnimeParticle, CrowdAuthor, ParticleFixer,
              ParticleMeshBillbaord, DebugParticle>();

    // GizmoConfigData lives in the sibling namespace Tavro::Art, so it needs the qualifier.
    types.Add<ZorpUserFolderConfig, ZorpAssetViewerConfig, ZorpQuickView, AtlasToolSimple, AtlasToolFilter,
              Art::GizmoConfigData>();
}

}  // namespace Tavro::TechArt
