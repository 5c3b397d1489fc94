#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "engine/physics/collider.h"

namespace Tavro::Engine {

class Game;

struct RayHit {
    Collider* What = nullptr;
    Vec3 Point{0};
    Vec3 Normal{0};
    float Distance = 0;
    Vec2 Uv2{0};  // on a mesh collider, the second texture coordinates of the point
};

/// What a query meets.
struct PhysicsFilter {
    uint32_t Layers = ~0u;  // a bit for each layer
    bool IncludeTriggers = true;
};

/// The physics of the scenes, apart from the battle's own. Queries see every object where it is now.
class PhysicsSystem final {
public:
    explicit PhysicsSystem(Game& game);
    ~PhysicsSystem();

    Vec3 Gravity{0, -9.81f, 0};

    /// The nearest hit.
    std::optional<RayHit> RayCast(const Vec3& origin, const Vec3& direction,
                                  float distance = std::numeric_limits<float>::max(), PhysicsFilter filter = {});
    /// All hits, nearest first; each collider once. The same for swept shapes, which meet what they touch from the
    /// start at distance 0.
    std::vector<RayHit> RayCastAll(const Vec3& origin, const Vec3& direction, float distance,
                                   PhysicsFilter filter = {});
    std::vector<RayHit> SphereSweepAll(const Vec3& origin, float radius, const Vec3& direction, float distance,
                                       PhysicsFilter filter = {});
    std::vector<RayHit> BoxSweepAll(const Vec3& centre, const Vec3& halfSize, const Quat& rotation,
                                    const Vec3& direction, float distance, PhysicsFilter filter = {});

    void Step(float seconds);

private:
    friend class Collider;
    friend class RigidBody;
    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Add(RigidBody& body);
    void Remove(RigidBody& body);
    void Rebuild(RigidBody* body);

    struct World;
    std::unique_ptr<World> _world;
};

}  // namespace Tavro::Engine
