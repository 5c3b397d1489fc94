#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/layers.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// The navigation mesh of a scene: where agents can walk on the meshes on and below its object. It is baked when it is
/// first asked for a path.
class NavMeshSurface : public Component {
public:
    NavMeshSurface();
    ~NavMeshSurface() override;

    // The agents that it is made for.
    float AgentRadius = 0.5f, AgentHeight = 2;
    float MaxClimb = 0.4f;
    float MaxSlope = 45;  // degrees
    float CellSize = 0.15f;

    /// Anew, after the ground has changed.
    void Bake();
    /// The corners of the shortest way to the nearest place that can be reached, without its start. Empty when either
    /// end is far from all walkable ground.
    std::vector<Vec3> FindPath(const Vec3& from, const Vec3& to);

    static void Describe(Type<NavMeshSurface>& type);

private:
    struct Baked;
    std::unique_ptr<Baked> _baked;
};

/// Walks its object along the navigation mesh to a destination.
class NavMeshAgent : public Component {
public:
    float Speed = 3.5f;
    float AngularSpeed = 120;  // degrees a second
    /// The layers of the ground that it may be sent to.
    LayerMask AreaMask = LayerMask::All();

    const Vec3& Destination() const { return _destination; }
    /// False when there is no way; it stands still then.
    bool SetDestination(const Vec3& destination);
    bool HasPath() const { return !_path.empty(); }

    static void Describe(Type<NavMeshAgent>& type);

private:
    void OnUpdate() override;

    Vec3 _destination{0};
    std::vector<Vec3> _path;  // the next corner last
};

}  // namespace Tavro::Engine
