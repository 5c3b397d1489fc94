/*
 * Adds the controller components to the engine's type registry in one call; NavController, the
 * base of two of them, has no Describe and isn't listed.
 */
#include "media/controllers/camera_controllers.h"
#include "media/controllers/mouse_manager.h"
#include "media/controllers/nav_controllers.h"
#include "media/controllers/third_person_camera.h"
#include "media/media_types.h"

namespace Tavro {

void RegisterControllerTypes(Engine::TypeRegistry& types) {
    using namespace Framework;
    types.Add<MouseManager, AnyKeyTrigger, NavMouseController, NavKeyboardController, ThirdPersonCamera,
              CameraKeyboardController, CameraMouseController, CameraOcclusionTransparent>();
}

}  // namespace Tavro
