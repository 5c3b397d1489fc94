/*
 * Adds the small art components to the type registry, grouped by what they do: facing, timed
 * changes, motion, scenery, displays and forces. Each type's static Describe tells the registry
 * its fields and operations, so a new component needs both that method and an entry here.
 */
#include "art/components/component_types.h"

#include "art/components/displays/cam_ctrl.h"
#include "art/components/displays/fps_display.h"
#include "art/components/displays/lod_ctrl.h"
#include "art/components/displays/show_debug.h"
#include "art/components/facing/billboards.h"
#include "art/components/facing/look_at.h"
#include "art/components/facing/obj_to_camera.h"
#include "art/components/forces/body_forces.h"
#include "art/components/motions/land_rotation.h"
#include "art/components/motions/line_ends.h"
#include "art/components/motions/pos_constraint.h"
#include "art/components/motions/random_pose.h"
#include "art/components/motions/speed_rotate.h"
#include "art/components/motions/turntables.h"
#include "art/components/scenery/arena_floor.h"
#include "art/components/scenery/bigger.h"
#include "art/components/scenery/env_obj_edge_animation.h"
#include "art/components/scenery/waves.h"
#include "art/components/timed/anime_play_ctrl.h"
#include "art/components/timed/quick_anime.h"
#include "art/components/timed/texture_offsets.h"

namespace Tavro::TechArt {

void RegisterArtComponentTypes(Engine::TypeRegistry& types) {
    // Billboard itself is not in the list: it is abstract, and its two variants take over its
    // fields with Inherit. LookAtAlignWorld is both a base and a component of its own, so it
    // stands beside LookAtAlignUp.
    types.Add<BillboardSimple, BillboardHorizontal, LookAtAlignUp, LookAtAlignWorld, ObjToCamera>();

    types.Add<CurveOffset1Map, CurveOffset2Map, Art::TrailUV, AnimePlayCtrl, QuickAnimeAdvance, QuickAnimeSimple>();

    types.Add<SpeedRotate, RandomStartTransform, PosConstraint, Art::LandRotation, Art::LinePosCtrl, Art::LineScaleCtrl,
              Art::RotCtrl, Art::RotateCam>();

    types.Add<Art::DualSinWave, Art::WaterWave, Art::Bigger, EnvObjEdgeAnimation, ArenaFloor>();

    types.Add<FPSDisplay, ShowDebug, Art::CamCtrl, Art::LODctrl>();

    // The first two push bodies by forces, while PlayCtrl sets a body's position directly.
    types.Add<Art::ApplyPhysicForce, Art::RigidbodyForce, Art::PlayCtrl>();
}

}  // namespace Tavro::TechArt
