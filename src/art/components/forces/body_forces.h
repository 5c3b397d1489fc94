#pragma once

#include <vector>

#include "engine/physics/collider.h"

namespace Tavro::Art {

/// Lets the body on its object lag behind the parent: in each frame it is pushed against the parent's movement.
class ApplyPhysicForce final : public Engine::Component {
public:
    float ScaleForce = 10;

    static void Describe(Engine::Type<ApplyPhysicForce>& type);

private:
    void OnCreate() override;
    void OnUpdate() override;

    Engine::Ref<Engine::SceneObject> _userParent;
    Engine::Ref<Engine::RigidBody> _userRigid;
    Engine::Vec3 _posLastFrame{0};  // so the first push is towards the origin
};

/// Stirs bodies with a drifting field of noise, and pushes them against the movement of an object.
class RigidbodyForce final : public Engine::Component {
public:
    std::vector<Engine::Ref<Engine::RigidBody>> RigidGroup;
    Engine::Ref<Engine::SceneObject> RefNoiseTransform;  // the space of the field and of its forces
    float NoiseFreq = 1, NoiseSpeed = 1;
    Engine::Vec3 StartNoiseForce{0}, ScaleNoiseForce{1};
    Engine::Ref<Engine::SceneObject> RefWorldTransform;
    float ScaleWorldForce = 1;
    float MaxOffsetDist = 1;  // the longest way in a step that counts

    static void Describe(Engine::Type<RigidbodyForce>& type);

private:
    void OnEnable() override;
    void OnPhysicsStep() override;

    Engine::Vec3 _oldPos{0};
    size_t _count = 0;
};

/// Moves a body over the ground by the arrow keys.
class PlayCtrl final : public Engine::Component {
public:
    Engine::Ref<Engine::RigidBody> UserRigid;
    float UserSpeed = 1;

    static void Describe(Engine::Type<PlayCtrl>& type);

private:
    void OnUpdate() override;
};

}  // namespace Tavro::Art
