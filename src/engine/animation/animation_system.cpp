#include "engine/animation/animation_system.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/core/game.h"

namespace Tavro::Engine {

AnimationSystem::AnimationSystem(Game& game) {
    game.During(FrameStep::Animation).Add(this, &AnimationSystem::Evaluate);
}

void AnimationSystem::Add(Animator& animator) { _animators.push_back(&animator); }

void AnimationSystem::Remove(const Animator& animator) {
    std::replace(_animators.begin(), _animators.end(), const_cast<Animator*>(&animator),
                 static_cast<Animator*>(nullptr));
}

void AnimationSystem::Evaluate() {
    const size_t end = _animators.size();  // who is enabled now has its turn in the next frame
    for (size_t i = 0; i < end; ++i) {
        if (Animator* animator = _animators[i]) Guard([&] { animator->Evaluate(); });
    }
    std::erase(_animators, nullptr);
}

}  // namespace Tavro::Engine
