#include "media/media_types.h"
#include "media/objects/shake_position.h"
#include "media/objects/skinned_mesh_attacher.h"
#include "media/objects/smooth_follower.h"

namespace Tavro {

void RegisterObjectTypes(Engine::TypeRegistry& types) {
    using namespace Framework;
    types.Add<ShakePositionController, SingleSkinnedMeshAttacher, SmoothFollower>();
}

}  // namespace Tavro
