/*
 * Builds seven figures outside the cast, from guard to tree, each with its clips already attached.
 * A builder makes bones, hangs painted solids on them in the figure's own coordinates, and then
 * adds movement. The two-legged ones share a bone layout and pass a gait to Animate; the bird
 * writes its own flight clips, the totem uses the rooted animation, and the tree has a single idle
 * clip. Bone names tie it all together, since solids and poses find their bones by name.
 * MakeExtras runs the builders and returns the figures in a fixed order.
 */
#include <array>
#include <cmath>

#include "tools/models/gaits.h"
#include "tools/models/papers.h"
#include "tools/models/recipes.h"

namespace Tavro::Models {

namespace {

/// Two round eyes with a light in them, on the bone Eyes; `at` is the left one.
void AddEyes(Figure& figure, const Vec3& at, float size) {
    // The bone Eyes has to exist before this is called. The ball is flattened to 0.45 of `size` in
    // depth, so it lies on a face like a button.
    figure.AddPair("Eyes", Ball({size * 0.72f, size, size * 0.45f}, 6, 3).At(at), {Hex(0x22303C), 0, 1});
    const Solid light = Ball({size * 0.26f, size * 0.3f, size * 0.2f}, 4, 2);
    // The lights are placed one by one because they must not mirror: both are shifted to +x, as if
    // lit from one side. With `at.x` -0.085 and size 0.042 they land at about -0.076 and 0.094.
    // Their depth of 0.4 times `size` puts their centres just outside the eye's curve, which is
    // about 0.385 there.
    for (const float side : {-1.0f, 1.0f})
        figure.Add("Eyes", light.At({std::abs(at.x) * side + size * 0.22f, at.y + size * 0.42f, at.z + size * 0.4f}),
                   {Hex(0xFFFFFF), 0, 1});
}

/// The bones that two-legged figures share.
void AddTwoLeggedBones(Figure& figure, float hip, float hipWidth, const Vec3& shoulder, float neck) {
    // Positions are measured from the figure's origin and not from the parent, so `neck` is a
    // height above the ground. Base is used as a parent without being made here.
    figure.Bone("Body", "Base", {0, hip, 0});
    figure.Bone("Head", "Body", {0, neck, 0});
    figure.Bone("Eyes", "Head", {0, neck + 0.18f, 0});
    // Left is negative x. Legs hang from Base and arms from Body, so a leaning body takes the arms
    // along but leaves the feet in place. For the walker, LegL lands at {-0.1, 0.24, 0} and ArmL
    // at {-0.2, 0.47, 0}.
    for (const auto& [side, sign] : {std::pair{"L", -1.0f}, std::pair{"R", 1.0f}}) {
        figure.Bone(std::string("Leg") + side, "Base", {sign * hipWidth, hip, 0});
        figure.Bone(std::string("Arm") + side, "Body", {sign * shoulder.x, shoulder.y, shoulder.z});
    }
}

/// A small brave guard with a helmet too large for him.
Figure MakeWalker() {
    Figure figure("walker");
    AddTwoLeggedBones(figure, 0.24f, 0.1f, {0.2f, 0.47f, 0}, 0.54f);
    figure.AddPair("LegL", Lathe({{0.05f, 0.075f}, {0.26f, 0.06f}}, 5).WithoutEnds().At({-0.1f, 0, 0}), Bark);
    figure.AddPair("LegL", Ball({0.095f, 0.065f, 0.14f}, 6, 3).At({-0.1f, 0.06f, 0.035f}), Ink);

    figure.Add("Body", Lathe({{0.17f, 0.22f}, {0.24f, 0.235f}, {0.4f, 0.2f}, {0.54f, 0.13f}}, 9).WithoutEnds(), Team);
    // The coat's radius is about 0.225 and 0.214 at these two heights, so the belt stands out by
    // some 0.015 to 0.018 and doesn't sink into it.
    figure.Add("Body", Lathe({{0.285f, 0.24f}, {0.335f, 0.232f}}, 9).WithoutEnds(), Gold);
    figure.Add("Body", Lathe({{0.49f, 0.15f}, {0.53f, 0.185f}, {0.575f, 0.14f}}, 7).WithoutEnds(), Cream);

    figure.Add("Head", Ball({0.225f, 0.205f, 0.21f}, 9, 6).At({0, 0.73f, 0}), Skin);
    AddEyes(figure, {-0.085f, 0.715f, 0.19f}, 0.042f);
    figure.AddPair("Head", Ball({0.034f, 0.02f, 0.012f}, 5, 2).At({-0.145f, 0.655f, 0.158f}), Pink);
    // The helmet: a brim, a bowl, and a plume of paper.
    figure.Add(
        "Head",
        Lathe({{0.775f, 0.235f}, {0.8f, 0.285f}, {0.835f, 0.24f}}, 9).WithoutEnds().Turned({-7, 0, 0}, {0, 0.8f, 0}),
        Gold);
    // Same turn and same pivot as the brim. If one of them changes, change the other too, or the
    // bowl will part from the brim.
    figure.Add("Head",
               Lathe({{0.82f, 0.243f}, {0.92f, 0.2f}, {0.985f, 0.1f}, {1.0f, 0}}, 9)
                   .WithoutEnds()
                   .Turned({-7, 0, 0}, {0, 0.8f, 0}),
               Steel);
    // The outline is drawn flat in x and y; the quarter turn about y makes it run from front to
    // back over the helmet.
    figure.Add("Head",
               Cut({{-0.2f, 0.0f}, {-0.24f, 0.1f}, {-0.14f, 0.2f}, {0.02f, 0.2f}, {0.1f, 0.1f}, {0.08f, 0.0f}}, 0.045f)
                   .Turned({0, 90, 0})
                   .At({0, 0.95f, -0.1f}),
               Team);

    const Solid arm =
        Limb({{{-0.19f, 0.47f, 0}, 0.06f}, {{-0.27f, 0.37f, 0.03f}, 0.055f}, {{-0.3f, 0.3f, 0.09f}, 0.045f}}, 5)
            .WithoutEnds();
    figure.AddPair("ArmL", arm, DeepTeam);
    figure.AddPair("ArmL", Ball({0.06f, 0.06f, 0.06f}, 5, 3).At({-0.3f, 0.28f, 0.11f}), Cream);
    // A wooden sword on the right, a round shield on the left.
    figure.Add("ArmR",
               Cut({{-0.035f, 0}, {-0.04f, 0.36f}, {0, 0.44f}, {0.04f, 0.36f}, {0.035f, 0}}, 0.03f)
                   .Turned({28, 90, 0})
                   .At({0.3f, 0.33f, 0.14f}),
               Steel);
    // The hilt shares the blade's 28 degrees and its anchor point, so the two have to move
    // together. It needs no quarter turn, because its long side already lies along z, across the
    // blade.
    figure.Add("ArmR", Block({0.05f, 0.04f, 0.17f}, 0.012f).Turned({28, 0, 0}).At({0.3f, 0.33f, 0.14f}), Gold);
    // A lathe grows upwards, and the quarter turn about x makes it face forwards. The disc then
    // reaches z 0.22, while the boss starts at 0.21 and so is rooted in it.
    const Solid disc = Lathe({{0, 0.16f}, {0.03f, 0.16f}, {0.05f, 0.1f}}, 8).Turned({90, 0, 0});
    figure.Add("ArmL", disc.At({-0.32f, 0.32f, 0.17f}), Wood);
    figure.Add(
        "ArmL",
        Lathe({{0, 0.07f}, {0.035f, 0.05f}, {0.05f, 0}}, 5).WithoutEnds().Turned({90, 0, 0}).At({-0.32f, 0.32f, 0.21f}),
        Gold);
    Animate(figure, {});
    return figure;
}

/// A hare who shoots before it thinks.
Figure MakeArcher() {
    Figure figure("archer");
    AddTwoLeggedBones(figure, 0.26f, 0.085f, {0.15f, 0.47f, 0}, 0.55f);
    // The ears get bones of their own on top of the shared set. Each bone sits close to the ear's
    // root at 0.85, so a turn bends the ear from the head.
    figure.Bone("EarL", "Head", {-0.08f, 0.87f, -0.02f});
    figure.Bone("EarR", "Head", {0.08f, 0.87f, -0.02f});
    figure.AddPair("LegL", Lathe({{0.05f, 0.055f}, {0.28f, 0.07f}}, 5).WithoutEnds().At({-0.085f, 0, 0}), Cream);
    figure.AddPair("LegL", Ball({0.07f, 0.05f, 0.17f}, 6, 3).At({-0.085f, 0.05f, 0.06f}), Cream);

    figure.Add("Body", Lathe({{0.2f, 0.18f}, {0.28f, 0.19f}, {0.42f, 0.15f}, {0.55f, 0.1f}}, 8).WithoutEnds(), Green);
    figure.Add("Body", Lathe({{0.47f, 0.17f}, {0.52f, 0.18f}, {0.58f, 0.11f}}, 7).WithoutEnds(), Team);
    figure.Add("Body",
               Cut({{-0.13f, -0.3f}, {-0.11f, 0}, {0.11f, 0}, {0.13f, -0.3f}, {0, -0.36f}}, 0.03f)
                   .Turned({-14, 0, 0})
                   .At({0, 0.54f, -0.15f}),
               Team);
    figure.Add("Body", Ball({0.07f, 0.07f, 0.07f}, 5, 3).At({0, 0.24f, -0.2f}), Cream);

    figure.Add("Head", Ball({0.185f, 0.175f, 0.19f}, 8, 6).At({0, 0.72f, 0}), Cream);
    figure.Add("Head", Ball({0.09f, 0.065f, 0.07f}, 7, 4).At({0, 0.665f, 0.155f}), {Hex(0xFFFFFF)});
    figure.Add("Head", Ball({0.026f, 0.02f, 0.018f}, 5, 3).At({0, 0.7f, 0.208f}), Pink);
    AddEyes(figure, {-0.09f, 0.745f, 0.155f}, 0.04f);
    const Solid ear = Limb({{{-0.08f, 0.85f, -0.02f}, 0.04f},
                            {{-0.1f, 0.99f, -0.03f}, 0.062f},
                            {{-0.13f, 1.14f, -0.06f}, 0.045f},
                            {{-0.15f, 1.22f, -0.09f}, 0}},
                           5);
    figure.AddPair("EarL", ear, Cream);
    figure.AddPair("EarL",
                   Cut({{-0.02f, 0}, {-0.03f, 0.13f}, {0, 0.22f}, {0.03f, 0.13f}, {0.02f, 0}}, 0.012f)
                       .Turned({-10, 0, 12})
                       .At({-0.085f, 0.93f, 0.032f}),
                   Pink);

    const Solid arm =
        Limb({{{-0.14f, 0.47f, 0}, 0.045f}, {{-0.22f, 0.4f, 0.06f}, 0.042f}, {{-0.24f, 0.38f, 0.14f}, 0.04f}}, 5)
            .WithoutEnds();
    figure.AddPair("ArmL", arm, Green);
    figure.AddPair("ArmL", Ball({0.048f, 0.048f, 0.048f}, 5, 3).At({-0.24f, 0.38f, 0.17f}), Cream);
    // A radius of 0 at both ends closes the bow to points. Its thick middle is at the height of
    // the paw, 0.38, and slightly in front of it.
    figure.Add("ArmL",
               Limb({{{-0.24f, 0.1f, 0.1f}, 0},
                     {{-0.24f, 0.2f, 0.17f}, 0.02f},
                     {{-0.24f, 0.38f, 0.2f}, 0.026f},
                     {{-0.24f, 0.56f, 0.17f}, 0.02f},
                     {{-0.24f, 0.66f, 0.1f}, 0}},
                    5),
               Wood);
    figure.Add("ArmR", Limb({{{0.24f, 0.38f, 0.05f}, 0.012f}, {{0.24f, 0.39f, 0.42f}, 0.012f}}, 4), Bark);
    // The arrowhead starts at z 0.4, inside the shaft that ends at 0.42, and comes to its point at
    // 0.48.
    figure.Add("ArmR", Lathe({{0, 0.035f}, {0.08f, 0}}, 4).Turned({90, 0, 0}).At({0.24f, 0.39f, 0.4f}), Gold);
    // Only the fields that differ from the default gait are named. The names must stay in the
    // order in which the gait type declares them, or the code won't compile.
    Animate(figure, {.Idle = 1.8f,
                     .Step = 0.55f,
                     .Stride = 42,
                     .Bounce = 0.09f,
                     .ArmBack = 50,
                     .ArmForward = 80,
                     .StrikesWithBoth = true});
    return figure;
}

/// A heap of stones that woke up and likes flowers.
Figure MakeGolem() {
    Figure figure("golem");
    AddTwoLeggedBones(figure, 0.3f, 0.17f, {0.34f, 0.74f, 0}, 0.86f);
    // A block is placed by its centre: 0.3 high at y 0.15, the leg stands on the ground and ends
    // at the hip.
    figure.AddPair("LegL", Block({0.2f, 0.3f, 0.24f}, 0.05f).Rough(0.015f).At({-0.17f, 0.15f, 0.02f}), Pebble);
    figure.Add("Body",
               Lathe({{0.24f, 0.2f}, {0.36f, 0.3f}, {0.62f, 0.38f}, {0.82f, 0.32f}, {0.92f, 0.17f}}, 8)
                   .Scaled({1, 1, 0.8f})
                   .Rough(0.02f),
               Stone);
    figure.Add("Body", Block({0.3f, 0.1f, 0.08f}, 0.02f).At({0, 0.5f, 0.27f}), Team);
    // The upright's front face is at 0.307 and the crossbar's at 0.31. The small difference keeps
    // the two from sharing a plane where they cross, which could flicker.
    figure.Add("Body", Block({0.1f, 0.26f, 0.07f}, 0.02f).At({0, 0.5f, 0.272f}), Team);
    figure.Add("Head", Block({0.34f, 0.24f, 0.28f}, 0.06f).Rough(0.012f).At({0, 0.99f, 0.08f}), Stone);
    figure.Add("Head", Block({0.38f, 0.07f, 0.12f}, 0.02f).At({0, 1.07f, 0.19f}), Pebble);
    AddEyes(figure, {-0.08f, 0.985f, 0.215f}, 0.036f);
    figure.Add("Head", Ball({0.2f, 0.06f, 0.16f}, 8, 4).Rough(0.012f).At({0, 1.12f, 0.03f}), Lime);
    // The order of steps matters. Each petal is pushed out by its own half length, so its inner
    // end touches the middle; it is then turned by a multiple of 72 degrees, and only after that
    // is the whole flower tilted and lifted to the head.
    for (int i = 0; i < 5; ++i)  // a flower behind where its ear would be
        figure.Add("Head",
                   Ball({0.028f, 0.012f, 0.045f}, 4, 2)
                       .At({0, 0, 0.045f})
                       .Turned({0, static_cast<float>(i) * 72, 0})
                       .Turned({0, 0, -25})
                       .At({0.13f, 1.19f, 0.06f}),
                   Cream);
    figure.Add("Head", Ball({0.025f, 0.025f, 0.025f}, 5, 3).At({0.135f, 1.2f, 0.06f}), Gold);

    figure.AddPair("ArmL", Ball({0.13f, 0.12f, 0.13f}, 7, 4).Rough(0.015f).At({-0.39f, 0.76f, 0}), Team);
    figure.AddPair("ArmL", Limb({{{-0.4f, 0.74f, 0}, 0.08f}, {{-0.48f, 0.5f, 0.04f}, 0.085f}}, 6).WithoutEnds(),
                   Pebble);
    figure.AddPair("ArmL", Block({0.24f, 0.26f, 0.26f}, 0.06f).Rough(0.015f).At({-0.5f, 0.36f, 0.07f}), Stone);
    Animate(figure, {.Idle = 3,
                     .Step = 1.1f,
                     .Strike = 1,
                     .Stride = 22,
                     .Bounce = 0.04f,
                     .Sway = 8,
                     .ArmBack = 150,
                     .ArmForward = 40,
                     .StrikesWithBoth = true});
    return figure;
}

/// A mushroom who has read too much.
Figure MakeMage() {
    Figure figure("mage");
    AddTwoLeggedBones(figure, 0.16f, 0.08f, {0.2f, 0.36f, 0}, 0.46f);
    figure.AddPair("LegL", Ball({0.075f, 0.07f, 0.1f}, 7, 4).At({-0.08f, 0.065f, 0.02f}), Bark);
    figure.Add("Body", Lathe({{0.1f, 0.17f}, {0.2f, 0.215f}, {0.4f, 0.185f}, {0.68f, 0.15f}}, 8).WithoutEnds(), Cream);
    figure.Add("Body", Lathe({{0.07f, 0.25f}, {0.2f, 0.235f}, {0.34f, 0.21f}}, 8).WithoutEnds(), Team);
    figure.Add("Body", Lathe({{0.325f, 0.222f}, {0.365f, 0.212f}}, 8).WithoutEnds(), Gold);
    AddEyes(figure, {-0.07f, 0.485f, 0.155f}, 0.038f);
    figure.AddPair("Head", Ball({0.03f, 0.018f, 0.012f}, 5, 2).At({-0.115f, 0.43f, 0.135f}), Pink);
    // The cap and its spots use this same tilt about {0, 0.7, 0}, so the spots stay on the cap
    // when it changes.
    const Vec3 tilt(-10, 0, -5);
    // The profile starts inside at 0.66, dips to 0.63 near the rim and then climbs to the tip, so
    // one lathe makes both the underside and the top of the cap.
    figure.Add("Head",
               Lathe({{0.66f, 0.12f},
                      {0.63f, 0.33f},
                      {0.71f, 0.36f},
                      {0.85f, 0.27f},
                      {0.98f, 0.12f},
                      {1.06f, 0.05f},
                      {1.14f, 0}},
                     9)
                   .Turned(tilt, {0, 0.7f, 0}),
               Blue);
    for (int i = 0; i < 5; ++i) {  // spots around the cap, two rows in turn
        // Each radius is the cap's own at that height: about 0.309 at 0.79 and 0.201 at 0.91. If
        // the cap's profile changes, these must be worked out again. Spots 0, 2 and 4 make the low
        // row, 1 and 3 the high one.
        const float height = i % 2 == 0 ? 0.79f : 0.91f, radius = i % 2 == 0 ? 0.31f : 0.2f;
        // A spot is first laid back to match the slope, then moved out to the cap's surface,
        // carried round to 20, 92, 164, 236 or 308 degrees, and tilted with the cap last of all.
        figure.Add("Head",
                   Ball({0.055f, 0.055f, 0.02f}, 6, 2)
                       .Turned({-35, 0, 0})
                       .At({0, height, radius})
                       .Turned({0, static_cast<float>(i) * 72 + 20, 0})
                       .Turned(tilt, {0, 0.7f, 0}),
                   Cream);
    }

    const Solid arm = Limb({{{-0.18f, 0.37f, 0.02f}, 0.045f}, {{-0.27f, 0.31f, 0.08f}, 0.05f}}, 5).WithoutEnds();
    figure.AddPair("ArmL", arm, Team);
    figure.AddPair("ArmL", Ball({0.05f, 0.05f, 0.05f}, 5, 3).At({-0.29f, 0.3f, 0.1f}), Cream);
    figure.Add(
        "ArmR",
        Limb({{{0.3f, 0.02f, 0.12f}, 0.02f}, {{0.29f, 0.4f, 0.12f}, 0.024f}, {{0.31f, 0.66f, 0.12f}, 0.022f}}, 5),
        Wood);
    figure.Add("ArmR", Ball({0.075f, 0.085f, 0.075f}, 6, 4).At({0.31f, 0.74f, 0.12f}), Sky);
    // The ring is modelled at its true height, so only x and z are shifted. It covers the joint
    // between the staff's end at 0.66 and the ball.
    figure.Add("ArmR", Lathe({{0.64f, 0.03f}, {0.69f, 0.062f}, {0.71f, 0.05f}}, 5).WithoutEnds().At({0.31f, 0, 0.12f}),
               Gold);
    Animate(figure, {.Step = 0.6f, .Stride = 40, .Bounce = 0.06f, .Sway = 9, .ArmBack = 40, .ArmForward = 75});
    return figure;
}

/// A folded bird that never learnt to land.
Figure MakeBird() {
    Figure figure("bird");
    figure.Bone("Body", "Base", {0, 0.75f, 0});
    figure.Bone("Head", "Body", {0, 0.83f, 0.16f});
    figure.Bone("Eyes", "Head", {0, 0.9f, 0.24f});
    figure.Bone("WingL", "Body", {-0.1f, 0.8f, 0});
    figure.Bone("WingR", "Body", {0.1f, 0.8f, 0});
    figure.Bone("Tail", "Body", {0, 0.76f, -0.22f});
    figure.Add("Body", Ball({0.16f, 0.15f, 0.27f}, 8, 6).At({0, 0.75f, 0}), Cream);
    figure.Add("Body", Ball({0.12f, 0.1f, 0.2f}, 7, 4).At({0, 0.69f, 0.06f}), {Hex(0xFFFFFF)});
    figure.Add("Head", Ball({0.135f, 0.13f, 0.135f}, 8, 5).At({0, 0.9f, 0.2f}), Team);
    figure.Add("Head",
               Lathe({{0, 0.05f}, {0.13f, 0}}, 4).Scaled({0.8f, 1, 0.7f}).Turned({96, 0, 0}).At({0, 0.875f, 0.31f}),
               Gold);
    figure.Add("Head",
               Cut({{-0.12f, 0}, {-0.16f, 0.1f}, {-0.05f, 0.07f}, {-0.02f, 0.16f}, {0.05f, 0.05f}, {0.06f, 0}}, 0.02f)
                   .Turned({0, -90, 0})
                   .At({0, 1.01f, 0.2f}),
               Gold);
    AddEyes(figure, {-0.075f, 0.92f, 0.295f}, 0.032f);
    // The inner and outer outlines share the edge from {-0.3, -0.17} to {-0.34, 0.12}; move those
    // points in both or a gap opens. x 0 is the wing's root, and the quarter turn lays the paper
    // flat.
    const Solid inner = Cut({{-0.3f, -0.17f}, {-0.34f, 0.12f}, {0, 0.14f}, {0, -0.12f}}, 0.035f).Turned({90, 0, 0});
    const Solid outer =
        Cut({{-0.58f, -0.3f}, {-0.62f, -0.06f}, {-0.34f, 0.12f}, {-0.3f, -0.17f}, {-0.44f, -0.2f}}, 0.025f)
            .Turned({90, 0, 0});
    figure.AddPair("WingL", inner.At({-0.1f, 0.82f, 0}), Team);
    figure.AddPair("WingL", outer.At({-0.1f, 0.82f, 0}), Cream);
    // Each feather is leaned back first and then spread sideways about y, which makes a fan from
    // one root. The middle one takes the team's full colour.
    for (const float side : {-22.0f, 0.0f, 22.0f})
        figure.Add("Tail",
                   Cut({{-0.03f, 0}, {-0.055f, 0.2f}, {0, 0.26f}, {0.055f, 0.2f}, {0.03f, 0}}, 0.02f)
                       .Turned({-80, 0, 0})
                       .Turned({0, side, 0})
                       .At({0, 0.76f, -0.22f}),
                   side == 0 ? Team : PaleTeam);

    // Makes a flight clip from a number of beats and an angle. The inner function has to hold both
    // by value, since it is called after `fly` has returned.
    const auto fly = [](float flaps, float strength) {
        return [=](float t, Pose& pose) {
            // Both callers pass whole numbers of flaps. A fraction would leave the wings partway
            // through a beat when the clip starts again.
            const float flap = Wave(t * flaps);
            // The wings need opposite signs to beat together, since they lie on opposite sides of
            // the body.
            pose.Turn("WingL", {0, 0, strength * flap}).Turn("WingR", {0, 0, -strength * flap});
            // The body bobs at the wings' rate but shifted in phase, while the lean and roll
            // follow the plain, slower `t`.
            pose.Shift("Body", {0, -0.05f * Wave(t * flaps, -0.2f), 0})
                .Turn("Body", {3 * Wave(t), 0, 2 * Wave(t, 0.3f)});
            pose.Turn("Head", {-3 * Wave(t), 8 * Wave(t, 0.25f), 0}).Turn("Tail", {8 * Wave(t * flaps, 0.3f), 0, 0});
        };
    };
    figure.Clip("Idle", 2, fly(4, 26));
    figure.Clip("Move", 0.9f, fly(3, 38));
    figure.Clip("Attack", 0.7f, [](float t, Pose& pose) {
        // `rise` peaks at 0.4 and is gone by 0.55, just as `dive` reaches its full value, so one
        // blends into the other. The dive holds until 0.62 and fades by 1. The body therefore goes
        // from -25 to 40 degrees and returns to rest, ready for the next clip.
        const float rise = Ramp(t, 0, 0.4f) * (1 - Ramp(t, 0.4f, 0.55f)),
                    dive = Ramp(t, 0.4f, 0.55f) * (1 - Ramp(t, 0.62f, 1));
        pose.Turn("Body", {-25 * rise + 40 * dive, 0, 0}).Shift("Body", {0, 0.15f * rise - 0.25f * dive, 0.25f * dive});
        pose.Turn("WingL", {0, 0, -45 * rise + 35 * dive}).Turn("WingR", {0, 0, 45 * rise - 35 * dive});
    });
    AddCommonClips(figure);
    return figure;
}

/// A carved post that keeps watch.
Figure MakeTotem() {
    Figure figure("totem");
    figure.Bone("Body", "Base", {0, 0.1f, 0});
    figure.Bone("Head", "Body", {0, 0.86f, 0});
    figure.Bone("Eyes", "Head", {0, 1.08f, 0});
    figure.Add("Base", Lathe({{0, 0.38f}, {0.07f, 0.36f}, {0.12f, 0.28f}}, 8).Rough(0.008f), Pebble);
    // Below, a sleeping face; above, an eagle that doesn't sleep.
    figure.Add("Body", Block({0.42f, 0.38f, 0.38f}, 0.05f).At({0, 0.29f, 0}), Wood);
    figure.AddPair("Body", Block({0.12f, 0.03f, 0.03f}, 0.008f).Turned({0, 0, -8}).At({-0.1f, 0.33f, 0.195f}), Ink);
    figure.Add("Body", Block({0.2f, 0.07f, 0.04f}, 0.015f).At({0, 0.2f, 0.195f}), Red);
    figure.Add("Body", Block({0.07f, 0.12f, 0.07f}, 0.015f).At({0, 0.29f, 0.2f}), Bark);
    // The pieces stack without gaps: the sleeping face spans 0.1 to 0.48, this board 0.48 to 0.56,
    // and the block above it 0.56 to 0.84.
    figure.Add("Body", Block({0.46f, 0.08f, 0.42f}, 0.02f).At({0, 0.52f, 0}), Team);
    figure.Add("Body", Block({0.36f, 0.28f, 0.34f}, 0.04f).At({0, 0.7f, 0}), Bark);
    figure.Add("Body", Block({0.1f, 0.1f, 0.04f}, 0.02f).Turned({0, 0, 45}).At({0, 0.7f, 0.18f}), Gold);
    figure.AddPair("Body", Block({0.06f, 0.06f, 0.03f}, 0.01f).Turned({0, 0, 45}).At({-0.115f, 0.7f, 0.178f}), Cream);

    figure.Add("Head", Block({0.42f, 0.36f, 0.4f}, 0.06f).At({0, 1.06f, 0}), Team);
    // The plates start at 0.19, just inside the head's front at 0.2, and end at 0.22, so the eyes
    // at 0.225 sit on top of them.
    figure.AddPair("Head", Lathe({{0, 0.085f}, {0.03f, 0.08f}}, 8).Turned({90, 0, 0}).At({-0.1f, 1.09f, 0.19f}), Cream);
    AddEyes(figure, {-0.095f, 1.09f, 0.225f}, 0.045f);
    // A turn of 90 degrees would point the beak straight ahead; 110 also makes it droop. Scaling
    // comes first, while the beak still stands upright, so it gets slimmer but not shorter.
    figure.Add("Head",
               Lathe({{0, 0.09f}, {0.1f, 0.06f}, {0.2f, 0}}, 4)
                   .Scaled({0.8f, 1, 0.8f})
                   .Turned({110, 0, 0})
                   .At({0, 1.0f, 0.2f}),
               Gold);
    figure.Add("Head", Block({0.34f, 0.06f, 0.07f}, 0.015f).At({0, 1.2f, 0.19f}), DeepTeam);
    const Solid wing = Cut({{-0.5f, 0.22f},
                            {-0.36f, 0.3f},
                            {-0.02f, 0.16f},
                            {0, -0.1f},
                            {-0.14f, -0.08f},
                            {-0.18f, -0.01f},
                            {-0.3f, 0.01f},
                            {-0.33f, 0.09f},
                            {-0.44f, 0.11f}},
                           0.06f);
    // The wings are fixed to Body and have no bones of their own, so they can't flap.
    figure.AddPair("Body", wing.At({-0.17f, 0.68f, -0.02f}), Cream);
    for (const float side : {-1.0f, 0.0f, 1.0f})
        figure.Add("Head",
                   Cut({{-0.04f, 0}, {-0.055f, 0.14f}, {0, 0.22f}, {0.055f, 0.14f}, {0.04f, 0}}, 0.03f)
                       .Turned({-12, 0, -24 * side})
                       .At({0.1f * side, 1.22f, -0.05f}),
                   side == 0 ? Red : Cream);
    // This figure has no leg or arm bones, so it takes the rooted animation and not the gait used
    // by the walkers.
    AnimateRooted(figure);
    return figure;
}

/// Scenery: a tree out of a pop-up book.
Figure MakeTree() {
    Figure figure("tree");
    // Crown hangs from Trunk, so its own sway is added to the trunk's.
    figure.Bone("Trunk", "Base", {0, 0.3f, 0});
    figure.Bone("Crown", "Trunk", {0, 0.85f, 0});
    figure.Add("Base", Lathe({{0, 0.2f}, {0.06f, 0.12f}, {0.32f, 0.085f}}, 7).Rough(0.008f), Bark);
    figure.Add("Trunk", Limb({{{0, 0.28f, 0}, 0.088f}, {{0.02f, 0.6f, 0}, 0.075f}, {{0, 0.95f, 0}, 0.06f}}, 7), Bark);
    figure.Add("Trunk",
               Limb({{{0.02f, 0.52f, 0.02f}, 0.04f}, {{0.2f, 0.7f, 0.06f}, 0.03f}, {{0.27f, 0.82f, 0.07f}, 0}}, 5),
               Bark);
    figure.Add("Crown", Ball({0.46f, 0.33f, 0.44f}, 9, 5).Rough(0.03f).At({0, 1.0f, 0}), Green);
    figure.Add("Crown", Ball({0.3f, 0.22f, 0.29f}, 8, 5).Rough(0.02f).At({-0.24f, 1.2f, 0.1f}), {Hex(0x6FB25A)});
    figure.Add("Crown", Ball({0.32f, 0.26f, 0.32f}, 8, 5).Rough(0.025f).At({0.14f, 1.32f, -0.02f}), Lime);
    figure.Add("Trunk", Ball({0.15f, 0.11f, 0.14f}, 7, 4).Rough(0.012f).At({0.29f, 0.86f, 0.08f}), Lime);
    // The centres lie close to the surface of the leaves, so the fruits half show. The first is
    // about 0.95 of the way out in the large ball; moving or shrinking the leaves means moving
    // these as well.
    const std::array<Vec3, 6> fruits{{{0.36f, 1.0f, 0.24f},
                                      {-0.12f, 0.94f, 0.41f},
                                      {-0.4f, 1.12f, 0.26f},
                                      {0.16f, 1.24f, 0.29f},
                                      {0.38f, 1.36f, 0.08f},
                                      {-0.32f, 0.92f, -0.3f}}};
    for (const Vec3& fruit : fruits)
        figure.Add("Crown", Ball({0.05f, 0.055f, 0.05f}, 5, 3).At(fruit), Red);
    // The tree gets just this one clip. The crown's phases differ from the trunk's, so it doesn't
    // move stiffly with it, and its height breathes at twice the rate by a factor of 0.015.
    figure.Clip("Idle", 4, [](float t, Pose& pose) {
        pose.Turn("Trunk", {1.2f * Wave(t), 0, 1.6f * Wave(t, 0.2f)});
        pose.Turn("Crown", {2 * Wave(t, -0.1f), 2.5f * Wave(t), 2.5f * Wave(t, 0.1f)})
            .Scale("Crown", {1, 1 + 0.015f * Wave(t * 2), 1});
    });
    return figure;
}

}  // namespace

// Each call builds the whole set afresh, and the figures come back in the order written here.
std::vector<Figure> MakeExtras() {
    return {MakeWalker(), MakeArcher(), MakeGolem(), MakeMage(), MakeBird(), MakeTotem(), MakeTree()};
}

}  // namespace Tavro::Models
