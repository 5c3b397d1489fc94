#include "media/media_types.h"
#include "media/motions/curve_players.h"
#include "media/motions/motion_data.h"
#include "media/motions/motion_factory.h"
#include "media/motions/motion_player.h"
#include "media/motions/progress_players.h"

namespace Tavro {

void RegisterMotionTypes(Engine::TypeRegistry& types) {
    using namespace Framework::MotionSystem;
    types.Add<MotionConfig, MotionData, MotionPlayer, TimeProgressPlayer, SpeedProgressPlayer, PositionCurvePlayer,
              RotationCurvePlayer, ScaleCurvePlayer, TransformCurvePlayer>();
}

}  // namespace Tavro
