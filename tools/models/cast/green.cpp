/*
 * Builds the green units; each function returns a finished figure with its moves, and
 * MakeGreenRoles lists them. Most of them put shared parts from the anatomy together with solids
 * of their own, while the two gourd units are shaped from one common profile, Gourd. Solids are
 * first drawn in a handy position around the origin and then turned and moved into place, so the
 * order of these steps matters throughout.
 */
#include "tools/models/cast/anatomy.h"

namespace Tavro::Models {

namespace {

/// A gourd that stands on the origin, 100 tall.
Solid Gourd(int around) { return Lathe({{0, 14}, {14, 34}, {38, 37}, {58, 19}, {74, 24}, {90, 18}, {100, 0}}, around); }

// The seed is head and trunk in one, 37 wide at height 58, and the face has the same centre and
// radius. The two leaves differ in length, lean and paint, so they are added one by one; AddPair
// would make them alike.
Role SeedlingScout() {
    Figure figure = Begin("seedling_scout", 0.92f, 24, 30);
    AddLegs(figure, Bark, Bark);
    figure.Add("Head", Lathe({{22, 18}, {36, 34}, {58, 37}, {78, 26}, {92, 9}, {104, 4}}, 9), {Hex(0xF7EDC0)});
    AddFace(figure, Mood::Kind, {0, 58, 0}, Vec3(37));
    figure.Add("Head", Lathe({{22, 26}, {28, 38}, {38, 35.5f}}, 9).WithoutEnds(), Team);
    figure.Add("Head", Lathe({{84, 21}, {92, 18}, {98, 6}}, 7).WithoutEnds(), Team);
    figure.Bone("EarL", "Head", {0, 100, 0});
    figure.Bone("EarR", "Head", {0, 100, 0});
    figure.Add("EarL", Leaf(54).Turned({25, 0, 0}).Turned({0, 0, 52}).At({0, 100, 0}), Lime);
    figure.Add("EarR", Leaf(64).Turned({25, 0, 0}).Turned({0, 0, -42}).At({0, 100, 0}), Green);
    AddMuzzle(figure, "Head", {0, 70, 34});
    return {figure, {Travel::Walks, Blow::Bump, {.Step = 0.45f, .Stride = 45, .Bounce = 0.08f, .Sway = 8}}};
}

Role HedgeKnight() {
    Figure figure = Begin("hedge_knight", 1.12f);
    AddLegs(figure, Ink, Bark);
    AddCoat(figure, Slate);
    figure.Add("Body", Band({56, 27}, {74, 17}), Team);
    AddArms(figure, Slate, Straw);
    figure.Add("Body", Egg({0, 54, -20}, {32, 34, 26}), Pine);
    // Twelve spines form a ring in steps of 30 degrees, and the thirteenth points straight back.
    // Even ones lean out by 72 degrees and are green, odd ones by only 40 and are lime, so a wide
    // ring and a narrow one alternate: number 3 leans by 40 and is rolled by 90.
    for (int i = 0; i < 13; ++i) {
        const Vec3 way = i == 12 ? Vec3(0) : Vec3(i % 2 == 0 ? 72 : 40, 0, 0);
        const Solid spine = Rod({0, 0, -20}, {0, 0, -52}, 12, 0, 3).Turned(way).Turned({0, 0, 30 * i});
        figure.Add("Body", spine.At({0, 54, -18}), i % 2 == 0 ? Green : Lime);
    }
    AddHead(figure, Straw, Mood::Fierce);
    figure.Add("Head", Rod({0, 90, 24}, {0, 91, 40}, 10, 3), Cream);
    figure.Add("Head", Orb({0, 92, 41}, 5), Ink);
    figure.Add("Head", Lathe({{12, 32}, {26, 23}, {36, 0}}, 8).Turned({-16, 0, 0}).At(HeadCentre), Steel);
    figure.Add("Head", Egg({0, 140, -14}, {6, 14, 17}), Team);
    // The two blades of a pair of shears. Scaling x by -1 mirrors one of them, and the turns of
    // -22 and -2 open them by 20 degrees around a common lean of -12. The mirroring has to come
    // before the turn, or the lean would be mirrored too.
    for (const float side : {-1.0f, 1.0f})
        figure.Add("HandR",
                   Cut({{-5, 0}, {-6, 36}, {0, 68}, {6, 0}}, 3)
                       .Scaled({side, 1, 1})
                       .Turned({12, 0, 10 * side - 12})
                       .At({37, 52, 16}),
                   Steel);
    figure.Add("HandL",
               Cut({{-18, 20}, {18, 20}, {18, -6}, {0, -24}, {-18, -6}}, 5).Turned({-16, -24, 0}).At({-34, 44, 25}),
               Team);
    AddMuzzle(figure, "HandR", {48, 104, 28});
    // Empty braces leave the way of travelling, the blow and the settings of the moves at their
    // defaults.
    return {figure, {}};
}

Role BramblePiper() {
    Figure figure = Begin("bramble_piper", 1.08f);
    AddLegs(figure, Ink, Bark);
    AddCoat(figure, Purple);
    AddScarf(figure, 20);
    AddArms(figure, Purple, Bark);
    AddHead(figure, Orange, Mood::Asleep);
    figure.AddPair("Head", Rod({-8, 86, 16}, {-42, 86, 6}, 13, 0, 4), Paper);
    figure.Add("Head", Rod({0, 88, 22}, {0, 89, 40}, 11, 4), Paper);
    figure.Add("Head", Orb({0, 91, 41}, 5), Ink);
    figure.Bone("EarL", "Head", {-18, 118, 0});
    figure.Bone("EarR", "Head", {18, 118, 0});
    figure.AddPair("EarL", Rod({-17, 114, 0}, {-34, 154, 10}, 15, 0, 4), Orange);
    figure.Add("Head", Lathe({{120, 21}, {134, 14}, {140, 0}}, 6).At({0, 0, -4}), Team);
    figure.Add("Body", Limb({{{0, 28, -18}, 6}, {{10, 30, -46}, 17}, {{16, 52, -62}, 14}}, 6), Orange);
    // The white tip starts at the point where the tail ends and with the same radius of 14, so the
    // two join without a step.
    figure.Add("Body", Rod({16, 52, -62}, {20, 80, -68}, 14, 0, 6), Paper);
    figure.Add("Head", Rod({0, 82, 30}, {10, 62, 56}, 3.5f), Gold);
    // The bell of the pipe has a bone of its own at the end of the tube. It hangs on Head, not on
    // a hand, so pipe and mouth stay together when the head moves.
    figure.Bone("Prop", "Head", {10, 62, 56});
    figure.Add("Prop", Rod({9, 64, 54}, {15, 54, 72}, 4, 15, 6), Gold);
    AddMuzzle(figure, "Prop", {15, 54, 72});
    return {figure, {Travel::Walks, Blow::Breath, {.Step = 0.6f, .Bounce = 0.08f}}};
}

// The arms are thick eggs without hands, so their bones are made here, further out than those of
// AddArms: 30 from the middle where those are 18. With no hand to hold it, the muzzle goes in
// front of the snout.
Role MossBear() {
    Figure figure = Begin("moss_bear", 1.4f);
    AddLegs(figure, Bark, Bark);
    figure.Add("Body", Egg({0, 44, -2}, {38, 36, 33}), Oak);
    figure.Add("Body", Egg({0, 38, 22}, {21, 21, 11}), Straw);
    figure.Add("Body", Band({48, 42}, {76, 22}, 9).Rough(3).Turned({-10, 0, 0}, {0, 60, 0}), Pine);
    figure.Add("Body", Lathe({{62, 30}, {69, 35}, {78, 20}}, 7).WithoutEnds(), Team);
    figure.Add("Body", Sheet({{-24, 0}, {24, 0}, {0, -32}}).Turned({40, 0, 0}).At({0, 68, -29}), Team);
    figure.Bone("ArmL", "Body", {-30, 60, 0});
    figure.Bone("ArmR", "Body", {30, 60, 0});
    figure.AddPair("ArmL", Egg({-42, 42, 10}, {13, 23, 14}), {Hex(0x845230)});
    AddHead(figure, Oak, Mood::Kind);
    figure.Add("Head", Egg({0, 87, 25}, {14, 10, 11}), Straw);
    figure.Add("Head", Orb({0, 92, 35}, 5.5f), Ink);
    figure.AddPair("Head", Egg({-26, 122, 0}, {12, 12, 7}), Oak);
    figure.Add("Head", Lathe({{116, 26}, {128, 17}, {132, 0}}, 7).WithoutEnds().Rough(2), Lime);
    figure.Add("Head", Rod({7, 128, 0}, {9, 140, 0}, 4), Paper);
    figure.Add("Head", Lathe({{138, 13}, {146, 9}, {150, 0}}, 6).At({9, 0, 0}), Red);
    AddMuzzle(figure, "Head", {0, 86, 36});
    return {figure, {Travel::Walks, Blow::Claws, {.Step = 0.95f, .Stride = 28, .Sway = 9}}};
}

Role GourdNest() {
    Figure figure = Begin("gourd_nest", 1.1f, 10, 16);
    figure.Add("Body", Lathe({{0, 34}, {16, 52}, {30, 52}, {24, 36}}, 9).Rough(2.5f), Oak);
    figure.Add("Body", Band({14, 53}, {23, 56}, 9), Team);
    // Stretched and lifted, the gourd reaches from 12 to 12 + 115 = 127. Its waist, at 58 in the
    // profile, comes to about 79, which is where the scarf between 72 and 85 goes round it.
    figure.Add("Head", Gourd(9).Scaled({1, 1.15f, 1}).At({0, 12, 0}), Gold);
    AddTwoFaces(figure, Mood::Asleep, {0, 100, 0}, Vec3(24));
    figure.Add("Head", Lathe({{72, 24}, {78, 29}, {85, 21}}, 7).WithoutEnds(), Team);
    figure.Add("Head", Limb({{{0, 122, 0}, 4}, {{2, 138, 0}, 3}, {{16, 142, 0}, 0}}, 4), Pine);
    figure.Add("Head", Leaf(36).Turned({-50, 50, 40}).At({0, 124, 0}), Green);
    // Each small gourd is shrunk to a height of 42, leans outwards by 14 degrees, is moved out to
    // the rim and only then carried round the nest. No gourd stands at 0 degrees, so the front
    // stays free.
    for (const float turn : {48.0f, -48.0f, 180.0f})
        figure.Add("Body", Gourd(5).Scaled(Vec3(0.42f)).Turned({14, 0, 0}).At({0, 22, 38}).Turned({0, turn, 0}),
                   Orange);
    AddMuzzle(figure, "Head", {0, 40, 40});
    return {figure, {Travel::Stands, Blow::Swell}};
}

Role RollingGourd() {
    Figure figure = Begin("rolling_gourd", 0.9f, 37, 37);
    figure.Posture("Head", {-25, 0, 0});
    // It lies on its side, and rolls about its long axis.
    const auto lying = [](const Solid& part) { return part.At({0, -32, 0}).Turned({0, 0, -90}).At({-8, 37, 0}); };
    figure.Add("Head", lying(Gourd(9)), Orange);
    figure.Add("Head", lying(Lathe({{50, 27}, {58, 30}, {67, 23}}, 9).WithoutEnds()), Team);
    figure.Add("Head", lying(Lathe({{-2, 0}, {-1, 16}, {7, 26}}, 9).WithoutEnds()), Team);
    figure.Add("Head", lying(Rod({0, 96, 0}, {4, 112, 0}, 4)), Pine);
    figure.Add("Head", lying(Leaf(28).Turned({0, 0, 60}).At({0, 100, 0})), Green);
    // The face looks out sideways from the belly: x = -14 is a height of 26 on the upright gourd,
    // where its radius is about 35.
    AddFace(figure, Mood::Fierce, {-14, 37, 0}, {22, 35, 36});
    AddMuzzle(figure, "Head", {0, 37, 36});
    return {figure, {Travel::Rolls, Blow::Bump, {.Step = 0.9f}}};
}

}  // namespace

std::vector<Role> MakeGreenRoles() {
    return {SeedlingScout(), HedgeKnight(), BramblePiper(), MossBear(), GourdNest(), RollingGourd()};
}

}  // namespace Tavro::Models
