/*
 * Turns collider components into Bullet shapes and keeps the physics system in step with them.
 * Enabling registers a component there and disabling takes it out; a collider's setter stores its
 * value and rebuilds, upon which the system asks MakeShape for a new shape. Scale goes into the
 * shapes, because a Bullet pose holds only rotation and position.
 */
#include "engine/physics/collider.h"

#include <btBulletCollisionCommon.h>

#include "engine/core/game.h"
#include "engine/physics/physics_system.h"
#include "engine/render/mesh.h"

namespace Tavro::Engine {

namespace {

PhysicsSystem& Physics() { return Game::Current().System<PhysicsSystem>(); }

}  // namespace

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnEnable() { Physics().Add(*this); }
void Collider::OnDisable() { Physics().Remove(*this); }

void Collider::Rebuild() {
    // A disabled collider isn't registered; OnEnable will add it with the values of that time.
    if (!IsActiveAndEnabled()) return;
    Physics().Remove(*this);
    Physics().Add(*this);
}

void Collider::SetTrigger(bool isTrigger) {
    _isTrigger = isTrigger;
    Rebuild();
}

void Collider::SetCentre(const Vec3& centre) {
    _centre = centre;
    Rebuild();
}

// The nearest enabled body upwards counts; a disabled one is passed over in favour of one further
// up.
RigidBody* Collider::Body() const {
    for (const SceneObject* at = &Object(); at; at = at->Parent()) {
        if (auto* body = at->Get<RigidBody>(); body && body->IsActiveAndEnabled()) return body;
    }
    return nullptr;
}

void BoxCollider::SetSize(const Vec3& size) {
    _size = size;
    Rebuild();
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(const Vec3& scale) {
    // Bullet takes half sizes: 2 scaled by -3 gives 3. The lower bound keeps a flat box from
    // having no thickness.
    const Vec3 half = glm::max(glm::abs(_size * scale) * 0.5f, Vec3(1e-4f));
    auto box = std::make_unique<btBoxShape>(btVector3(half.x, half.y, half.z));
    box->setMargin(0);
    return box;
}

void SphereCollider::SetRadius(float radius) {
    _radius = radius;
    Rebuild();
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(const Vec3& scale) {
    const Vec3 size = glm::abs(scale);
    return std::make_unique<btSphereShape>(_radius * std::max({size.x, size.y, size.z}));
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(const Vec3& scale) {
    const Vec3 size = glm::abs(scale);
    const float radius = _radius * std::max(size.x, size.z);
    // Bullet's height is only the part between the round ends: radius 0.5 and height 2 give 1.
    // Below two radii a sphere is left.
    return std::make_unique<btCapsuleShape>(radius, std::max(0.0f, _height * size.y - 2 * radius));
}

MeshCollider::~MeshCollider() = default;

void MeshCollider::Describe(Type<MeshCollider>& type) { type.Inherit<Collider>().Field("mesh", &MeshCollider::_mesh); }

void MeshCollider::SetSharedMesh(Asset<Mesh> mesh) {
    _mesh = std::move(mesh);
    Rebuild();
}

Vec2 MeshCollider::Uv2At(size_t triangle, const Vec3& point) const {
    if (!_mesh || _mesh->Uv2.Count() != _mesh->Positions.Count() || triangle >= _mesh->Triangles.Count() / 3)
        return Vec2(0);
    const uint32_t* corners = &_mesh->Triangles[triangle * 3];
    // The mesh's positions count from Centre, where the shape's origin stands.
    const Vec3 at = Object().ToLocal(point) - Centre();
    Vec2 sum(0);
    float whole = 0;
    for (int i = 0; i < 3; ++i) {  // each corner weighs as much as the part of the triangle opposite it
        const float weight = glm::length(
            glm::cross(_mesh->Positions[corners[(i + 1) % 3]] - at, _mesh->Positions[corners[(i + 2) % 3]] - at));
        sum += _mesh->Uv2[corners[i]] * weight;
        whole += weight;
    }
    // A triangle without area has no weights to divide by.
    return whole > 0 ? sum / whole : _mesh->Uv2[corners[0]];
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(const Vec3& scale) {
    if (!_mesh || _mesh->Triangles.Count() < 3) return std::make_unique<btEmptyShape>();
    auto triangles = std::make_shared<btTriangleMesh>();
    const auto corner = [&](size_t index) {
        const Vec3 at = _mesh->Positions.Read().at(_mesh->Triangles[index]) * scale;
        return btVector3(at.x, at.y, at.z);
    };
    for (size_t i = 0; i + 2 < _mesh->Triangles.Count(); i += 3)
        triangles->addTriangle(corner(i), corner(i + 1), corner(i + 2));
    // The Bullet shape reads these triangles without owning them, so they must outlive it; the old
    // shape has to be gone before this replaces them.
    _triangles = triangles;
    return std::make_unique<btBvhTriangleMeshShape>(triangles.get(), true);
}

void RigidBody::OnEnable() { Physics().Add(*this); }
void RigidBody::OnDisable() { Physics().Remove(*this); }

void RigidBody::SetKinematic(bool isKinematic) {
    _isKinematic = isKinematic;
    // Mass and flags are set when the Bullet body is made, so it is made anew.
    if (IsActiveAndEnabled()) Physics().Rebuild(this);
}

}  // namespace Tavro::Engine
