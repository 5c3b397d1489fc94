#include "media/objects/smooth_follower.h"

#include "engine/core/game.h"
#include "framework/debug_logger.h"

namespace Tavro::Framework {

void SmoothFollower::Describe(Engine::Type<SmoothFollower>& type) {
    type.Fields(TAVRO_MEMBERS(SmoothFollower, Target, ThresholdDistance, HorizontalMoveSpeed, VerticalMoveSpeed));
}

void SmoothFollower::OnCreate() { _fixedDeltaTime = Engine::Game::Current().PhysicsStepTime; }

void SmoothFollower::OnPhysicsStep() {
    if (!Target) return DebugLogger::LogWarning("Missing target for a smooth follower.");
    const Engine::Vec3 from = Object().Position(), to = Target->Position();
    if (glm::distance(from, to) <= ThresholdDistance) return;
    const Engine::Vec3 shares =
        Engine::Vec3(HorizontalMoveSpeed, VerticalMoveSpeed, HorizontalMoveSpeed) * _fixedDeltaTime;
    Object().SetPosition(glm::mix(from, to, glm::clamp(shares, 0.0f, 1.0f)));
}

}  // namespace Tavro::Framework
