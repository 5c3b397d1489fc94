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
    types.Add<GhostStand>();
    types.Add<GhostDraw>();
    types.Add<GhostDrawState>();
    types.Add<GhostShot>();
    types.Add<GhostSelfCtrl>();

    types.Add<ZorpPaintConfig>();
    types.Add<ZorpPaintCanvas>();
    types.Add<ZorpPaintBrush>();
    types.Add<ZorpPaintTerrainCtrl>();
    types.Add<ScreenBrushMask>();

    types.Add<TextureParticleData>();
    types.Add<TextureParticle>();
    types.Add<CrowdAnimeParticle>();
    types.Add<CrowdAuthor>();
    types.Add<ParticleFixer>();
    types.Add<ParticleMeshBillbaord>();
    types.Add<DebugParticle>();

    types.Add<ZorpUserFolderConfig>();
    types.Add<ZorpAssetViewerConfig>();
    types.Add<ZorpQuickView>();
    types.Add<AtlasToolSimple>();
    types.Add<AtlasToolFilter>();
    types.Add<Art::GizmoConfigData>();
}

}  // namespace Tavro::TechArt
