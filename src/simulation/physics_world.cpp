/*
 * Runs the movement and collisions of a battle on a Box2D world without gravity. BodyGenerator
 * turns a place and a size into a dynamic body with one fixture and hands it out as a PhysicsBody,
 * whose end destroys the body. Places and velocities pass through Physics, and sizes through
 * BearableSize, before the engine sees them.
 */
#include "simulation/physics_world.h"

#include <box2d/box2d.h>

#include <algorithm>

#include "simulation/battle_rules.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// The engine ends the program, or never ends a step, over what is no number, over places and velocities close to the
// largest ones, and over bodies whose mass is none. No field comes near these limits, but a mistyped table may.

float Bearable(float value) { return std::isnan(value) ? 0.0f : std::clamp(value, -10000.0f, 10000.0f); }
// A size of 0 or less becomes 0.01, which keeps the area, and with it the mass, above zero.
float BearableSize(float size) { return std::clamp(size, 0.01f, 2000.0f); }

b2Vec2 Physics(Vector2 v) { return {Bearable(v.X), Bearable(v.Y)}; }

}  // namespace

Vector2 PhysicsBody::Position() const {
    const b2Vec2& position = _body->GetPosition();
    return {position.x, position.y};
}

void PhysicsBody::SetPosition(Vector2 position) { _body->SetTransform(Physics(position), _body->GetAngle()); }

void PhysicsBody::SetVelocity(Vector2 velocity) {
    // SetFixedRotation already stops bodies from turning; this also clears any spin that is left.
    _body->SetLinearVelocity(Physics(velocity));
    _body->SetAngularVelocity(0.0f);
}

void PhysicsBody::MakeStatic() { _body->SetType(b2_staticBody); }

// The body is asked for its world, so the handle needs no pointer of its own but the world must
// still exist.
void PhysicsBody::LeaveWorld::operator()(b2Body* body) const { body->GetWorld()->DestroyBody(body); }

PhysicsWorld::PhysicsWorld() : _world(std::make_unique<b2World>(b2Vec2(0.0f, 0.0f))) {
    _world->SetAllowSleeping(BattleRules::WorldDoSleep);
}

// It stands here because b2World is only declared in the header. _kept is declared after _world
// and is thus destroyed first, while its bodies can still leave the world.
PhysicsWorld::~PhysicsWorld() = default;

void PhysicsWorld::Step() {
    for (int step = 0; step < BattleRules::PhysicsStepsPerTick; ++step) {
        _world->Step(BattleRules::PhysicsDeltaSec, BattleRules::WorldVelocityIter, BattleRules::WorldPositionIter);
    }
}

PhysicsBody BodyGenerator::Gen(PhysicsWorld& world, Vector2 position, float radius) {
    b2CircleShape circle;
    circle.m_radius = BearableSize(radius);
    return SetBasicProperty(world, position, circle);
}

PhysicsBody BodyGenerator::Gen(PhysicsWorld& world, Vector2 position, float width, float height) {
    b2PolygonShape box;
    // SetAsBox takes half extents: a width of 3 is passed as 1.5.
    box.SetAsBox(BearableSize(width) / 2.0f, BearableSize(height) / 2.0f);
    return SetBasicProperty(world, position, box);
}

PhysicsBody BodyGenerator::SetBasicProperty(PhysicsWorld& world, Vector2 position, const b2Shape& shape) {
    b2BodyDef definition;
    definition.type = b2_dynamicBody;
    definition.position = Physics(position);
    definition.allowSleep = false;
    b2FixtureDef fixture;
    fixture.shape = &shape;
    fixture.density = 1.0f;
    fixture.friction = 0.0f;
    b2Body* body = world._world->CreateBody(&definition);
    // Box2D copies the shape into the fixture, so the caller's local shape may end after this.
    // With density 1 the mass follows the area, and larger bodies are harder to push.
    body->CreateFixture(&fixture);
    body->SetFixedRotation(true);
    return PhysicsBody(body);
}

}  // namespace Tavro::Gameplay::Halvane
