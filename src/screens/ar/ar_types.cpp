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
    types.Add<Tracking::SimRoom>();
    types.Add<Tracking::TrackingSession>();
    types.Add<Tracking::CameraFeed>();
    types.Add<Tracking::AmbientLightEstimator>();

    types.Add<ARDeviceSettingHelper>();
    types.Add<ARWorldTrackingSession>();
    types.Add<ARSession>();
    types.Add<ARSessionCheckHelper>();

    types.Add<ARInitializer>();
    types.Add<ARManager>();
    types.Add<ARFixCenterBase>();
    types.Add<ARFixCenterWithAnchorPlanes>();
    types.Add<ARMask>();
    types.Add<ARSeat>();
    types.Add<ARLoaderHelper>();

    types.Add<UIARCanvas>();
    types.Add<UIUnitScaleRate>();
    types.Add<ARCalibrationSetting>();
    types.Add<UIARCalibrateHelper>();
    types.Add<UIARwidgetCheckHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
