/*
 * Calls Animate on each registered object once per frame, tolerating objects that come or go
 * during the round.
 */
#include "engine/animation/animation_system.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/core/guard.h"

namespace Tavro::Engine {

AnimationSystem::AnimationSystem(Game& game) { game.During(FrameStep::Animation).Add(this, &AnimationSystem::Run); }

void AnimationSystem::Remove(const IAnimated& animated) {
    const auto at = std::find(_animated.begin(), _animated.end(), &animated);
    // Erasing here would shift the entries under a round that is running; Run removes the gaps
    // after its loop.
    if (at != _animated.end()) *at = nullptr;
}

void AnimationSystem::Run() {
    const size_t end = _animated.size();  // who is enabled now has its turn in the next frame
    for (size_t i = 0; i < end; ++i) {
        if (IAnimated* animated = _animated[i]) Guard([&] { animated->Animate(); });
    }
    std::erase(_animated, nullptr);
}

}  // namespace Tavro::Engine
