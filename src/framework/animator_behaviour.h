#pragma once

#include "engine/animation/animator.h"

namespace Tavro::Gameplay::Core {

/// A component that works with the animation machine of its own object.
class AnimatorBehaviour : public Engine::Component {
public:
    /// Null when the object has none.
    Engine::Animator* Animator() {
        if (!_animator) _animator = Object().Get<Engine::Animator>();
        return _animator.Get();
    }

private:
    Engine::Ref<Engine::Animator> _animator;
};

}  // namespace Tavro::Gameplay::Core
