#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/core/type_registry.h"

class btCollisionShape;

namespace Tavro::Engine {

class Mesh;
class RigidBody;

/// A shape in space that rays and other shapes meet, in the layer of its object. A trigger lets everything pass and
/// only tells who is inside.
class Collider : public Component {
public:
    Collider();
    ~Collider() override;

    bool IsTrigger() const { return _isTrigger; }
    void SetTrigger(bool isTrigger);
    const Vec3& Centre() const { return _centre; }
    void SetCentre(const Vec3& centre);
    /// The body that moves it: on its object or on an ancestor.
    RigidBody* Body() const;

    static void Describe(Type<Collider>& type) {
        type.Field("isTrigger", &Collider::_isTrigger);
        type.Field("centre", &Collider::_centre);
    }

protected:
    friend class PhysicsSystem;
    void OnEnable() override;
    void OnDisable() override;
    /// Called when the shape must be made anew.
    void Rebuild();
    /// In the object's space, scaled as it is in the world.
    virtual std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) = 0;

private:
    bool _isTrigger = false;
    Vec3 _centre{0};
};

class BoxCollider final : public Collider {
public:
    const Vec3& Size() const { return _size; }
    void SetSize(const Vec3& size);
    static void Describe(Type<BoxCollider>& type) { type.Inherit<Collider>().Field("size", &BoxCollider::_size); }

private:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    Vec3 _size{1};
};

class SphereCollider final : public Collider {
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    static void Describe(Type<SphereCollider>& type) {
        type.Inherit<Collider>().Field("radius", &SphereCollider::_radius);
    }

private:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    float _radius = 0.5f;
};

/// Upright, with round ends.
class CapsuleCollider final : public Collider {
public:
    static void Describe(Type<CapsuleCollider>& type) {
        type.Inherit<Collider>().Field("radius", &CapsuleCollider::_radius).Field("height", &CapsuleCollider::_height);
    }

private:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    float _radius = 0.5f;
    float _height = 2;
};

/// The triangles of a mesh. It doesn't move with a body.
class MeshCollider final : public Collider {
public:
    ~MeshCollider() override;
    const Asset<Mesh>& SharedMesh() const { return _mesh; }
    /// Takes the triangles as they stand now: set a mesh again after it was rewritten.
    void SetSharedMesh(Asset<Mesh> mesh);
    /// The second texture coordinates at a point of the world on one of its triangles; zero when the mesh has none.
    Vec2 Uv2At(size_t triangle, const Vec3& point) const;
    static void Describe(Type<MeshCollider>& type);

private:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    Asset<Mesh> _mesh;
    std::shared_ptr<void> _triangles;  // what the shape reads
};

/// Lets physics move its object, with all colliders on it and below it.
class RigidBody final : public Component {
public:
    Vec3 Velocity() const { return _velocity; }
    /// Acts through the next physics step.
    void AddForce(const Vec3& force) { _force += force; }
    /// Moved by its object's pose instead of by forces.
    void SetKinematic(bool isKinematic);

    static void Describe(Type<RigidBody>& type) {
        type.Field("mass", &RigidBody::_mass).Field("drag", &RigidBody::_drag);
        type.Field("useGravity", &RigidBody::_useGravity).Field("isKinematic", &RigidBody::_isKinematic);
        type.Field("freezeRotation", &RigidBody::_freezeRotation);
    }

private:
    friend class PhysicsSystem;
    void OnEnable() override;
    void OnDisable() override;

    float _mass = 1;
    float _drag = 0;
    bool _useGravity = true;
    bool _isKinematic = false;
    bool _freezeRotation = false;
    Vec3 _velocity{0}, _angularVelocity{0}, _force{0};
};

/// A component that wants to know who enters and leaves the triggers of its object, or enters it as a trigger.
class ITriggerListener {
public:
    virtual ~ITriggerListener() = default;
    virtual void OnTriggerEnter(Collider& other) = 0;
    virtual void OnTriggerExit(Collider& other) = 0;
};

/// A component that wants to know whom its object touches.
class ICollisionListener {
public:
    virtual ~ICollisionListener() = default;
    virtual void OnCollisionEnter(Collider& other) = 0;
    virtual void OnCollisionExit(Collider& other) = 0;
};

}  // namespace Tavro::Engine
