/*
 * Adds the AR components, settings and helpers to the type registry, grouped as tracking, device
 * and session, rig and placement, and calibration screen.
 */
#include "screens/ar/ar_loader_helper.h"
#include "screens/ar/calibration/calibration_screen.h"
#include "screens/ar/calibration/calibration_setting.h"
#include "screens/ar/placement/anchor_planes.h"
#include "screens/ar/rig/ar_canvas.h"
#include "screens/ar/rig/ar_initializer.h"
#include "screens/ar/rig/ar_mask.h"
#include "screens/ar/session/ar_device.h"
#include "screens/ar/session/ar_session_notices.h"
#include "screens/ar/tracking/sim_room.h"
#include "screens/ar/tracking/tracking_components.h"

namespace Tavro::Gameplay::Halvane {

void RegisterARTypes(Engine::TypeRegistry& types) {
    using namespace Gameplay::AR;
    types.Add<Tracking::SimRoom, Tracking::TrackingSession, Tracking::CameraFeed, Tracking::AmbientLightEstimator>();

    types.Add<ARDeviceSettingHelper, ARWorldTrackingSession, ARSession, ARSessionCheckHelper>();

    // ARAbility finds the manager by the name ARManager among the game's types; if the type could
    // not be found there, its commands would reach nobody.
    types.Add<ARInitializer, ARManager, ARFixCenterBase, ARFixCenterWithAnchorPlanes, ARMask, ARSeat, ARLoaderHelper>();

    types.Add<UIARCanvas, UIUnitScaleRate, ARCalibrationSetting, UIARCalibrateHelper, UIARwidgetCheckHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
