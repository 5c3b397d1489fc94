#include "engine/core/type_registry.h"
#include "ui/tweens/tween_animation_controller.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterTweenTypes(Engine::TypeRegistry& types) {
    types.Add<TweenAnimationController, TweenAnimationDelayController>();
}

}  // namespace Tavro::Gameplay::Core::UI
