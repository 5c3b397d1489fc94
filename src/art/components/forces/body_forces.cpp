/*
 * Moves physics bodies in three independent ways: by a push against the parent's movement, by
 * noise together with a push against an object's movement, and by the input axes. The first two
 * remember a position and derive their force from how far it has changed since.
 */
#include "art/components/forces/body_forces.h"

#include <algorithm>

#include "engine/input/input.h"
#include "foundation/clock.h"

namespace Tavro::Art {

void ApplyPhysicForce::Describe(Engine::Type<ApplyPhysicForce>& type) {
    type.Fields(TAVRO_MEMBERS(ApplyPhysicForce, ScaleForce));
}

void ApplyPhysicForce::OnCreate() {
    _userParent = Object().Parent();
    _userRigid = Object().Get<Engine::RigidBody>();
}

void ApplyPhysicForce::OnUpdate() {
    if (!_userParent || !_userRigid) return;
    // Old minus new: a parent that went from x = 1 to x = 1.5 gives -0.5, and with a scale of 10 a
    // force of -5.
    _userRigid->AddForce((_posLastFrame - _userParent->Position()) * ScaleForce);
    _posLastFrame = _userParent->Position();
}

void RigidbodyForce::Describe(Engine::Type<RigidbodyForce>& type) {
    using T = RigidbodyForce;
    type.Fields(TAVRO_MEMBERS(T, RigidGroup, RefNoiseTransform, NoiseFreq, NoiseSpeed, StartNoiseForce, ScaleNoiseForce,
                              RefWorldTransform, ScaleWorldForce, MaxOffsetDist));
}

void RigidbodyForce::OnEnable() {
    if (!RefNoiseTransform || !RefWorldTransform) return SetEnabled(false);
    // Starting from the present place keeps the first step from seeing a jump.
    _oldPos = RefWorldTransform->Position();
    _count = RigidGroup.size();
}

void RigidbodyForce::OnPhysicsStep() {
    using Engine::PerlinNoise, Engine::Vec3;
    if (!RefNoiseTransform || !RefWorldTransform) return;
    const Vec3 now = RefWorldTransform->Position();
    // The exchange stores the new position and yields the old one. Moving from zero towards the
    // difference caps its length: a jump of 5 counts as 1 when MaxOffsetDist is 1.
    const Vec3 against =
        Engine::MoveTowards(Vec3(0), std::exchange(_oldPos, now) - now, MaxOffsetDist) * ScaleWorldForce;
    const float drift = NoiseSpeed * static_cast<float>(Foundation::Clock::Current().Time());
    // The 3x3 part leaves out the translation, as forces are directions.
    const glm::mat3 toWorld(RefNoiseTransform->LocalToWorld());

    // Bodies added after enabling are not stirred, and a group that has shrunk is not read past
    // its end.
    for (size_t i = 0; i < std::min(_count, RigidGroup.size()); ++i) {
        Engine::RigidBody* body = RigidGroup[i].Get();
        if (!body) continue;
        const Vec3 at = RefNoiseTransform->ToLocal(body->Object().Position()) * NoiseFreq + drift;
        // Each component is sampled from the two other coordinates, so that the three differ.
        const Vec3 noise(PerlinNoise(at.y, at.z), PerlinNoise(at.x, at.z), PerlinNoise(at.x, at.y));
        // Noise from 0 to 1 is spread to -1 to 1, so 0.75 becomes 0.5, and pushes go both ways.
        body->AddForce(toWorld * ((noise * 2.0f - 1.0f) * ScaleNoiseForce + StartNoiseForce) + against);
    }
}

void PlayCtrl::Describe(Engine::Type<PlayCtrl>& type) { type.Fields(TAVRO_MEMBERS(PlayCtrl, UserRigid, UserSpeed)); }

void PlayCtrl::OnUpdate() {
    const auto& input = Engine::Input::Current();
    const Engine::Vec3 direction(input.HorizontalAxis(), 0, input.VerticalAxis());
    if (!UserRigid || direction == Engine::Vec3(0)) return;
    Engine::SceneObject& body = UserRigid->Object();
    // Multiplying by the frame's time makes UserSpeed a distance per second, whatever the frame
    // rate.
    body.SetPosition(body.Position() + direction * (Foundation::Clock::Current().DeltaTime() * UserSpeed));
}

}  // namespace Tavro::Art
