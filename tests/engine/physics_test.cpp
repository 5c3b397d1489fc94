/*
 * Checks queries, triggers and collisions with shapes that mostly keep their default size: a box
 * of edge 1 and a ball of radius 0.5. Place gives each object its name as its tag, and Listener
 * writes what it hears, with the tag of the other side, into one string. A single comparison thus
 * covers which events came, how often and in which order.
 */
#include <gtest/gtest.h>

#include "engine/physics/physics_system.h"
#include "support/headless_game.h"

namespace Tavro::Engine {

namespace {

class Listener final : public Component, public ITriggerListener, public ICollisionListener {
public:
    std::string Heard;
    void OnTriggerEnter(Collider& other) override { Heard += "in:" + other.Object().Tag() + " "; }
    void OnTriggerExit(Collider& other) override { Heard += "out:" + other.Object().Tag() + " "; }
    void OnCollisionEnter(Collider& other) override { Heard += "hit:" + other.Object().Tag() + " "; }
    // Contacts that end aren't written down, so Heard has no entry for them.
    void OnCollisionExit(Collider&) override {}
};

template <class Shape>
Shape* Place(const char* name, const Vec3& position, int layer = 0) {
    SceneObject* object = SceneObject::Create(name);
    object->SetTag(name);
    object->SetLayer(layer);
    object->SetLocalPosition(position);
    return object->AddComponent<Shape>();
}

}  // namespace

TEST(Physics, RaysAndSweepsFindWhatStandsInTheirWay) {
    HeadlessGame game;
    auto& physics = game.Game.System<PhysicsSystem>();
    auto* box = Place<BoxCollider>("box", {0, 0, 10}, 2);
    auto* ball = Place<SphereCollider>("ball", {0, 0, 5}, 3);
    ball->SetTrigger(true);

    // The direction has length 2, yet distances come in world units: 5 - 0.5 = 4.5. Hits are
    // sorted with the nearest first and include triggers by default.
    const auto hits = physics.RayCastAll({0, 0, 0}, {0, 0, 2}, 100);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0].What, ball);
    EXPECT_NEAR(hits[0].Distance, 4.5f, 1e-3f);
    EXPECT_EQ(hits[1].What, box);
    EXPECT_NEAR(hits[1].Point.z, 9.5f, 1e-3f);
    EXPECT_NEAR(hits[1].Normal.z, -1, 1e-3f);

    EXPECT_EQ(physics.RayCast({0, 0, 0}, {0, 0, 1}, 100, {.Layers = 1u << 2})->What, box);
    EXPECT_EQ(physics.RayCast({0, 0, 0}, {0, 0, 1}, 100, {.IncludeTriggers = false})->What, box);
    EXPECT_FALSE(physics.RayCast({0, 0, 0}, {0, 0, 1}, 4));
    EXPECT_FALSE(physics.RayCast({0.8f, 0, 0}, {0, 0, 1}));
    // The ray at x = 0.8 passes both shapes, whose half width is 0.5; a radius of 0.4 reaches in
    // to x = 0.4 and touches them.
    EXPECT_EQ(physics.SphereSweepAll({0.8f, 0, 0}, 0.4f, {0, 0, 1}, 100).size(), 2u);
    EXPECT_EQ(physics.BoxSweepAll({0, 5, 10}, Vec3(0.2f), Quat(1, 0, 0, 0), {0, -1, 0}, 10).size(), 1u);
    const float endless = std::numeric_limits<float>::max();
    EXPECT_EQ(physics.SphereSweepAll({0, 0, 0}, 0.4f, {0, 0, 1}, endless).size(), 2u);
    // Starts inside the ball, which counts as a hit at distance 0 and isn't left out.
    const auto fromInside = physics.BoxSweepAll({0, 0, 5}, {0.2f, 0.2f, 0}, Quat(1, 0, 0, 0), {0, 0, 1}, endless);
    ASSERT_EQ(fromInside.size(), 2u);
    EXPECT_EQ(fromInside[0].Distance, 0);
    EXPECT_EQ(fromInside[1].What, box);

    // No frame runs between the move and the query, so the query itself must take up the new
    // place.
    box->Object().SetLocalPosition({3, 0, 10});
    EXPECT_EQ(physics.RayCast({3, 0, 0}, {0, 0, 1})->What, box) << "queries see where an object is now";
    box->Object().SetActive(false);
    EXPECT_FALSE(physics.RayCast({3, 0, 0}, {0, 0, 1}));
}

TEST(Physics, ABodyFallsThroughATriggerAndLandsOnTheGround) {
    HeadlessGame game;
    auto* ground = Place<BoxCollider>("ground", {0, -0.5f, 0});
    ground->SetSize({20, 1, 20});
    auto* zone = Place<BoxCollider>("zone", {0, 3, 0});
    zone->SetTrigger(true);
    auto* listener = zone->Object().AddComponent<Listener>();
    auto* ball = Place<SphereCollider>("ball", {0, 6, 0});
    auto* own = ball->Object().AddComponent<Listener>();
    ball->Object().AddComponent<RigidBody>();

    game.Run(3);
    // The ground is 1 thick around y = -0.5, so its top is at 0 and the ball rests with its centre
    // at 0.5.
    EXPECT_NEAR(ball->Object().Position().y, 0.5f, 0.05f);
    EXPECT_EQ(listener->Heard, "in:ball out:ball ");
    EXPECT_EQ(own->Heard, "in:zone out:zone hit:ground ");
}

TEST(Physics, AKinematicBodyCarriesItsTrigger) {
    HeadlessGame game;
    auto* wall = Place<BoxCollider>("wall", {5, 0, 0});
    auto* hand = Place<SphereCollider>("hand", {0, 0, 0});
    hand->SetTrigger(true);
    hand->Object().AddComponent<RigidBody>()->SetKinematic(true);
    auto* listener = wall->Object().AddComponent<Listener>();
    game.Run(0.1f);
    EXPECT_EQ(listener->Heard, "");
    // The wall begins at x = 4.5, so the hand now overlaps it; an object moved directly must still
    // be noticed as entering.
    hand->Object().SetLocalPosition({4.5f, 0, 0});
    game.Run(0.1f);
    EXPECT_EQ(listener->Heard, "in:hand ");
    // The wall goes while the hand is inside it, and the steps after must cope with a pair that
    // has lost one side.
    wall->Object().DestroyNow();
    game.Run(0.1f);
}

}  // namespace Tavro::Engine
