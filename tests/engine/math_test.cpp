/*
 * Pins down the conventions that the rotation, number and transform code must keep: angles in
 * degrees, +Z as forward, and a fixed result where there is no direction to work with. The Math
 * tests call free functions with values worked out by hand. The Transform tests build small trees
 * of objects and compare places in the world as parents change.
 */
#include "engine/core/math.h"

#include "engine/core/scene_object.h"
#include "support/headless_game.h"

namespace Tavro::Engine {

namespace {

void ExpectNear(const Vec3& actual, const Vec3& expected, float by = 1e-4f) {
    EXPECT_LT(glm::distance(actual, expected), by) << actual.x << " " << actual.y << " " << actual.z << " instead of "
                                                   << expected.x << " " << expected.y << " " << expected.z;
}

}  // namespace

TEST(Math, EulerAnglesTurnAboutZThenXThenY) {
    ExpectNear(FromEuler({0, 90, 0}) * Vec3(0, 0, 1), {1, 0, 0});
    ExpectNear(FromEuler({90, 0, 0}) * Vec3(0, 0, 1), {0, -1, 0});
    // With 90 degrees on each axis the order shows: X goes to Y about Z, then to Z about X, then
    // back to X about Y.
    ExpectNear(FromEuler({90, 90, 90}) * Vec3(1, 0, 0), {1, 0, 0});
    // At a pitch of 90 or 270, yaw and roll turn about the same line and can't be told apart, so
    // those cases have a roll of 0 and expect the whole turn in yaw.
    for (const Vec3& angles : {Vec3(10, 20, 30), Vec3(350, 200, 5), Vec3(90, 40, 0), Vec3(270, 100, 0)})
        ExpectNear(ToEuler(FromEuler(angles)), angles, 0.1f);
}

TEST(Math, RotationsHaveDefinedFallbacks) {
    EXPECT_EQ(LookRotation(Vec3(0)), Quat(1, 0, 0, 0));
    for (const Vec3& forward : {Vec3(0, 1, 0), Vec3(0, -2, 0), Vec3(3, 0, 4)})
        ExpectNear(LookRotation(forward) * Vec3(0, 0, 1), glm::normalize(forward));
    // Opposite directions have a cross product of zero and so give no axis; the half turn must
    // still end at the target.
    ExpectNear(FromToRotation({0, 0, 2}, {0, 0, -1}) * Vec3(0, 0, 1), {0, 0, -1});
    EXPECT_EQ(FromToRotation(Vec3(0), {1, 0, 0}), Quat(1, 0, 0, 0));
    EXPECT_EQ(SignedAngle(Vec3(0), {1, 0, 0}, {0, 1, 0}), 0);
    EXPECT_NEAR(SignedAngle({0, 0, 1}, {1, 0, 0}, {0, 1, 0}), 90, 1e-3f);
    EXPECT_NEAR(AngleBetween(RotateTowards(FromEuler({0, 0, 0}), FromEuler({0, 90, 0}), 30), FromEuler({0, 30, 0})), 0,
                0.1f);
}

TEST(Math, NumbersWrapAndStop) {
    EXPECT_FLOAT_EQ(Repeat(-1, 3), 2);
    EXPECT_FLOAT_EQ(PingPong(4, 3), 2);
    // The short way from 350 to 10 is 20 up, and half of it gives 360: the result isn't wrapped to
    // 0.
    EXPECT_FLOAT_EQ(LerpAngle(350, 10, 0.5f), 360);
    EXPECT_EQ(MoveTowards(1.0f, -3.0f, 2.5f), -1.5f);
    EXPECT_EQ(MoveTowards(Vec3(0), Vec3(1, 0, 0), 2), Vec3(1, 0, 0));
    EXPECT_EQ(Lerp(2.0f, 4.0f, 7), 4);
    EXPECT_FLOAT_EQ(PerlinNoise(3, 8), 0.5f);
}

TEST(Transform, KeepsItsPlaceInTheWorldOrItsOwnValues) {
    HeadlessGame game;
    SceneObject* turned = SceneObject::Create("turned");
    turned->SetLocalPosition({10, 0, 0});
    turned->SetLocalEuler({0, 90, 0});
    turned->SetLocalScale(Vec3(2));
    SceneObject* child = SceneObject::Create("child");
    child->SetLocalPosition({0, 1, 3});
    child->SetLocalScale({1, 4, 1});
    const uint32_t version = child->PoseVersion();

    // By default the child keeps its place in the world, so its own values are worked out anew: 1,
    // 4, 1 below a parent of scale 2 becomes 0.5, 2, 0.5. With false, further down, it keeps its
    // own values and moves in the world instead.
    child->SetParent(turned);
    ExpectNear(child->Position(), {0, 1, 3});
    ExpectNear(child->LossyScale(), {1, 4, 1});
    ExpectNear(child->LocalScale(), {0.5f, 2, 0.5f});
    ExpectNear(child->Forward(), {0, 0, 1});
    turned->SetPosition({0, 0, 0});
    ExpectNear(child->Position(), {-10, 1, 3});
    EXPECT_GT(child->PoseVersion(), version);

    child->SetParent(nullptr, false);
    ExpectNear(child->Position(), child->LocalPosition());
    child->SetParent(turned, false);
    ExpectNear(child->Position(), turned->ToWorld(child->LocalPosition()));
    turned->SetParent(child);
    EXPECT_EQ(turned->Parent(), nullptr) << "nothing stands below itself";
    EXPECT_EQ(game.Take(ConsoleEntryType::Error, "below itself"), 1);
}

TEST(Transform, StandsWhereItWasOnceAParentWithoutSizeHasGrown) {
    HeadlessGame game;
    SceneObject* panel = SceneObject::Create("panel");
    panel->SetLocalPosition({1, 0, 0});
    panel->SetLocalScale({0, 0, 1});
    SceneObject* card = SceneObject::Create("card");
    card->SetLocalPosition({3, 4, 5});
    // A scale of 0 can't be divided out to get a local position, yet the place must come out right
    // once the panel has grown.
    card->SetParent(panel);
    SceneObject* other = SceneObject::Create("other", panel);
    other->SetPosition({6, 7, 8});
    panel->SetLocalScale(Vec3(1));
    ExpectNear(card->Position(), {3, 4, 5});
    ExpectNear(card->LossyScale(), {1, 1, 1});
    ExpectNear(other->Position(), {6, 7, 8});
}

}  // namespace Tavro::Engine
