/*
 * In each update it casts a ray down from above the target, sets the target at the hit and tilts
 * it to the surface. On a miss the target stays where it is but is levelled.
 */
#include "art/components/motions/land_rotation.h"

#include "engine/core/game.h"
#include "engine/physics/physics_system.h"

namespace Tavro::Art {

void LandRotation::Describe(Engine::Type<LandRotation>& type) {
    type.Fields(TAVRO_MEMBERS(LandRotation, TargetTfm, ColliderLayer, LandOffsetY, MaxHitDistance));
}

void LandRotation::OnUpdate() {
    if (!TargetTfm) return;
    constexpr Engine::Vec3 up(0, 1, 0);
    constexpr float rayStartsAbove = 0.5f;
    const auto hit = Engine::Game::Current().System<Engine::PhysicsSystem>().RayCast(
        TargetTfm->Position() + up * rayStartsAbove, -up, MaxHitDistance, {.Layers = ColliderLayer.Bits});
    const Engine::Vec3 normal = hit ? glm::normalize(hit->Normal) : up;
    if (hit) TargetTfm->SetPosition(hit->Point + up * LandOffsetY);
    // With right (1, 0, 0) and normal (0, 1, 0) the cross product is (0, 0, 1), the forward
    // direction.
    TargetTfm->SetRotation(Engine::LookRotation(glm::cross(TargetTfm->Right(), normal), normal));
}

}  // namespace Tavro::Art
