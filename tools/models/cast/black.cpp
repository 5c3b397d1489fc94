/*
 * Builds the black units, one function for each, and gathers them in MakeBlackRoles. A function
 * starts from Begin, adds bones and painted solids, sets the muzzle, and returns the figure
 * together with its way of travelling, its blow and the settings of its moves. A bone is made
 * before the parts that hang on it: HandR, for instance, comes from AddArms, so whatever is held
 * in that hand follows that call. Settings that are not named keep their defaults, and those that
 * are named must stand in the order in which they are declared.
 */
#include "tools/models/cast/anatomy.h"

namespace Tavro::Models {

namespace {

// It has no legs or hands: the wings hang on ArmL and ArmR, which are made here because AddArms
// would add sleeves and hands too. For the same reason the eyes get their bone here and not from
// AddFace.
Role InkMoth() {
    Figure figure = Begin("ink_moth", 0.95f, 40, 48);
    figure.Lift(0.55f);
    figure.Add("Body", Egg({0, 36, -16}, {12, 12, 28}), Night);
    figure.Add("Body", Egg({0, 42, 4}, {20, 17, 11}), Team);
    figure.Add("Head", Orb({0, 54, 18}, 19), Night);
    figure.Bone("Eyes", "Head", {0, 56, 30});
    figure.AddPair("Eyes", Egg({-8, 57, 32}, {6, 7, 5}), Lemon);
    figure.AddPair("Head", Limb({{{-5, 68, 20}, 2.5f}, {{-10, 88, 24}, 2.5f}, {{-26, 96, 28}, 0}}, 3), Lemon);
    figure.Bone("ArmL", "Body", {-8, 44, 0});
    figure.Bone("ArmR", "Body", {8, 44, 0});
    // A wing is drawn flat, with y towards the front. The quarter turn lays it down and makes
    // `above` a height, the turn of -14 raises the tip, and the last step carries it to the
    // shoulder. A tip at x = -68 rises by about 68 * sin 14 = 16.
    const auto wing = [&](const Solid& part, float above, const Paint& paint) {
        figure.AddPair("ArmL", part.At({0, 0, -above}).Turned({90, 0, 0}).Turned({0, 0, -14}).At({-8, 44, -4}), paint);
    };
    wing(Sheet({{0, 6}, {-24, 34}, {-56, 42}, {-68, 24}, {-54, 0}, {0, -6}}), 0, Lilac);
    wing(Sheet({{0, -4}, {-42, -4}, {-52, -26}, {-34, -44}, {-12, -32}}), -1, Violet);
    // The layers lie one unit apart so that no two overlapping sheets share a plane: the fore wing
    // is at 0, this star at 1 and the smaller one at 2. The hind wing is at -1, and its star at 0.
    wing(Sheet(Star(3, 12, 12)).At({-44, 21, 0}), 1, Ink);
    wing(Sheet(Star(3, 6, 6)).At({-44, 21, 0}), 2, Lemon);
    wing(Sheet(Star(3, 11, 11)).At({-31, -22, 0}), 0, Team);
    AddMuzzle(figure, "Head", {0, 52, 36});
    return {figure, {Travel::Flies, Blow::Bump, {.Idle = 1.8f, .Step = 0.5f}}};
}

Role PatchworkJester() {
    Figure figure = Begin("patchwork_jester", 1.05f);
    AddLegs(figure, Violet, Gold);
    int patch = 0;
    // Each four-sided cone is set off to a corner and then turned about the middle of the figure,
    // so the cloths go round in steps of 90 degrees: Rose stands at (10, 10) in x and z, Gold at
    // (10, -10), and so on.
    for (const Paint& cloth : {Rose, Gold, Lilac, Purple})
        figure.Add("Body", Lathe({{22, 20}, {68, 12}}, 4).At({10, 0, 10}).Turned({0, 90 * patch++, 0}), cloth);
    figure.Add("Body", Sheet(Star(8, 40, 25)).Turned({90, 0, 0}).At({0, 69, 0}), Paper);
    AddArms(figure, Rose, Paper);
    AddHead(figure, Sand, Mood::Kind);
    figure.Add("Head", Rod({-10, 98, 26}, {-12, 98, 31}, 8, 8, 6), Purple);
    figure.Add("Head", Band({110, 31}, {118, 28}), Gold);
    const Solid horn = Limb({{{-8, 112, 0}, 20}, {{-30, 140, -2}, 14}, {{-52, 138, -2}, 7}, {{-58, 120, 0}, 0}}, 5);
    figure.Add("Head", horn, Team);
    // The two horns differ in paint, so the mirrored one is added by hand; AddPair takes one paint
    // for both sides.
    figure.Add("Head", horn.Mirrored(), Purple);
    figure.AddPair("Head", Orb({-58, 116, 0}, 8), Lemon);
    figure.Add("Body", Sheet({{-16, 0}, {16, 0}, {22, -36}, {-22, -36}}).Turned({20, 0, 0}).At({0, 64, -23}), Team);
    figure.Add("HandR", Rod({33, 34, 10}, {50, 104, 30}, 5.5f, 0, 4), Steel);
    AddMuzzle(figure, "HandR", {50, 100, 30});
    return {figure, {Travel::Walks, Blow::Thrust, {.Stride = 46, .Bounce = 0.1f, .Sway = 12}}};
}

Role Puppeteer() {
    Figure figure = Begin("puppeteer", 1.1f);
    AddCoat(figure, Wine, 0, 33);
    AddScarf(figure, 58);
    AddArms(figure, Wine, Paper);
    AddHead(figure, Paper, Mood::Kind);
    figure.Add("Head", Hair(), Ink);
    // At 29.6 the patches lie just behind the eyes, which AddFeatures puts at 30, so they frame
    // them and do not cover them.
    figure.AddPair("Head", Dot({13, 9}).At({0, 0, 29.6f}).Turned({0, -23, 0}).At(HeadCentre), Violet);
    const auto hat = [](const Solid& part) { return part.Turned({-14, 0, 0}).At({0, 119, -5}); };
    figure.Add("Head", hat(Lathe({{0, 36}, {4, 21}, {54, 24}}, 8)), Night);
    figure.Add("Head", hat(Band({4, 23}, {19, 23.5f})), Team);
    figure.Add("HandR", Rod(RightHand, {54, 104, 34}, 2.5f), Straw);
    figure.Add("HandR", Rod({36, 104, 34}, {74, 104, 34}, 3).Add(Rod({54, 104, 18}, {54, 104, 50}, 3)), Straw);
    // The puppet has a bone of its own below HandR, pivoted near the crossbars, so it can swing
    // apart from the hand that carries it. Strings, body and muzzle all hang on it and move
    // together.
    figure.Bone("Prop", "HandR", {54, 104, 40});
    figure.Add("Prop", Rod({38, 104, 34}, {44, 44, 44}, 1).Add(Rod({72, 104, 34}, {68, 44, 44}, 1)), Lemon);
    figure.Add("Prop", Orb({56, 58, 44}, 11).Add(Rod({43, 44, 44}, {69, 44, 44}, 3)), Straw);
    figure.Add("Prop", Rod({56, 22, 44}, {56, 50, 44}, 12, 4), Team);
    AddMuzzle(figure, "Prop", {56, 50, 48});
    return {figure, {Travel::Walks, Blow::Cast, {.Step = 0.9f, .Stride = 14, .Bounce = 0.02f}}};
}

Role DuskFencer() {
    Figure figure = Begin("dusk_fencer", 1.08f);
    AddLegs(figure, Ink, Violet);
    AddCoat(figure, Paper, 26, 21);
    figure.Add("Body", Band({60, 25}, {74, 16}), Team);
    const Solid cape = Sheet({{0, 0}, {26, 4}, {58, -22}, {42, -26}, {36, -44}, {18, -38}, {0, -52}});
    figure.AddPair("Body", cape.Turned({0, -10, 0}).Turned({38, 0, 0}).At({0, 68, -18}), Team);
    AddArms(figure, Paper, Ink, 6);
    // AddHead would also draw the usual face, so the head is made here, and the bone Eyes with it.
    figure.Add("Head", Orb(HeadCentre, 30), Lilac);
    figure.Add("Head", Band({91, 31}, {107, 31}), Ink);
    figure.Bone("Eyes", "Head", HeadCentre);
    figure.AddPair("Eyes", Sheet({{-20, 104}, {-4, 99}, {-8, 94}, {-17, 95}}).At({0, 0, 29.5f}), Lemon);
    figure.AddPair("Head", Rod({-6, 87, 27}, {-6, 78, 26}, 3, 0, 3), Paper);
    figure.Bone("EarL", "Head", {-16, 118, 0});
    figure.Bone("EarR", "Head", {16, 118, 0});
    figure.AddPair("EarL", Leaf(62).Turned({20, 0, 0}).Turned({0, 0, 26}).At({-12, 114, -2}), Lilac);
    // The pink leaf has the same turns as the lilac one but is shorter and 5 units further
    // forward, so it shows as the inside of the ear.
    figure.AddPair("EarL", Leaf(42).Turned({20, 0, 0}).Turned({0, 0, 26}).At({-15, 120, 3}), Pink);
    figure.Add("HandR", Rod({35, 52, 16}, {52, 124, 30}, 4, 1.5f, 4), Steel);
    figure.Add("HandR", Rod({35, 51, 16}, {36, 60, 20}, 13, 3, 6), Gold);
    AddMuzzle(figure, "HandR", {52, 120, 30});
    return {figure, {Travel::Walks, Blow::Thrust, {.Step = 0.5f, .Stride = 46}}};
}

Role HexLamp() {
    Figure figure = Begin("hex_lamp", 1.1f, 10, 134);
    figure.Add("Base", Lathe({{0, 36}, {9, 32}, {16, 12}}, 7).At({10, 0, 0}), Team);
    figure.Add("Body",
               Limb({{{14, 10, 0}, 8},
                     {{44, 50, 0}, 6},
                     {{48, 130, 0}, 5},
                     {{28, 160, 0}, 5},
                     {{0, 154, 0}, 4},
                     {{-6, 132, 0}, 3}},
                    5),
               Night);
    // The post bends over and ends at x = -6. The parts of the lamp are drawn around x = 0 and
    // moved there together; turns about the lamp's own axis therefore have to be made before this
    // step.
    const auto add = [&](const Solid& part, const Paint& paint) { figure.Add("Head", part.At({-6, 0, 0}), paint); };
    add(Lathe({{58, 25}, {108, 34}}, 4), {Lime.Tone, 0, 1});
    add(Lathe({{106, 42}, {118, 20}, {136, 8}}, 4), Violet);
    add(Lathe({{103, 43}, {108, 43}}, 4), Team);
    add(Lathe({{36, 0}, {52, 12}, {53, 29}, {59, 29}}, 4), Purple);
    figure.Bone("Eyes", "Head", {-6, 82, 0});
    for (const float turn : {0.0f, 90.0f, 180.0f, 270.0f}) {
        add(Rod({-18, 58, 18}, {-24, 106, 24}, 3).Turned({0, turn, 0}), Ink);
        const auto eye = [&](const Vec2& radii, float out, const Paint& paint) {
            // The glass widens from 25 to 34 over a height of 50, so its sides lean out by about 7
            // degrees, and the first turn gives the eye the same lean. At height 80 a side is
            // about 20.5 from the axis, which leaves the white at 21.5 just in front of it.
            figure.Add("Eyes", Dot(radii).Turned({7, 0, 0}).At({0, 80, out}).Turned({0, turn, 0}).At({-6, 0, 0}),
                       paint);
        };
        eye({17, 12}, 21.5f, Paper);
        eye({9, 10}, 22, Purple);
        eye({3, 7}, 22.5f, Ink);
    }
    AddMuzzle(figure, "Head", {-6, 80, 24});
    return {figure, {Travel::Stands, Blow::Peal}};
}

}  // namespace

std::vector<Role> MakeBlackRoles() { return {InkMoth(), PatchworkJester(), Puppeteer(), DuskFencer(), HexLamp()}; }

}  // namespace Tavro::Models
