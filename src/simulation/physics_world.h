#pragma once

#include <memory>
#include <vector>

#include "simulation/sim_math.h"

class b2Body;
class b2Shape;
class b2World;

namespace Tavro::Gameplay::Halvane {

/// A body in a physics world. It leaves the world with its handle, which must end before the world does.
class PhysicsBody {
public:
    explicit PhysicsBody(b2Body* body) : _body(body) {}

    Vector2 Position() const;
    void SetPosition(Vector2 position);
    /// How it moves from the next step on; it never turns.
    void SetVelocity(Vector2 velocity);
    /// From now on nothing moves it.
    void MakeStatic();

private:
    struct LeaveWorld {
        void operator()(b2Body* body) const;
    };
    std::unique_ptr<b2Body, LeaveWorld> _body;
};

/// A world without gravity in which bodies walk and push each other. The same calls in the same order give the same
/// positions to the last bit.
class PhysicsWorld {
public:
    PhysicsWorld();
    ~PhysicsWorld();

    /// The bodies move for one tick of the battle.
    void Step();
    /// Leaves the body in the world for as long as the world lasts.
    void Keep(PhysicsBody body) { _kept.push_back(std::move(body)); }

private:
    friend class BodyGenerator;

    std::unique_ptr<b2World> _world;
    std::vector<PhysicsBody> _kept;
};

/// Makes bodies: smooth, without bounce, and never turning.
class BodyGenerator {
public:
    static PhysicsBody Gen(PhysicsWorld& world, Vector2 position, float radius);
    /// A box of that full width and height.
    static PhysicsBody Gen(PhysicsWorld& world, Vector2 position, float width, float height);

private:
    static PhysicsBody SetBasicProperty(PhysicsWorld& world, Vector2 position, const b2Shape& shape);
};

}  // namespace Tavro::Gameplay::Halvane
