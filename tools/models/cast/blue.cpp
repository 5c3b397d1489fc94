/*
 * Builds the blue units in the same way throughout: Begin, then limbs, clothes and head from the
 * shared parts, then what is peculiar to the unit, and last the muzzle and the moves. Units of an
 * unusual shape leave out some of the shared parts and make the bones those would have brought by
 * themselves. Flat details are laid in front of one another by small steps in z. MakeBlueRoles
 * calls the functions and returns their results in a list.
 */
#include "tools/models/cast/anatomy.h"

namespace Tavro::Models {

namespace {

Role TideSkipper() {
    Figure figure = Begin("tide_skipper", 1.08f);
    AddLegs(figure, Ink, Red);
    AddCoat(figure, Gold, 20, 29);
    AddScarf(figure, 22);
    AddArms(figure, Gold, Oak);
    AddHead(figure, Oak, Mood::Kind);
    figure.Add("Head", Egg({0, 86, 24}, {14, 10, 11}), Cream);
    figure.Add("Head", Orb({0, 91, 34}, 5), Ink);
    // Crown and band go through the same tilt and move, so they stay together when the hat is
    // shifted. The band is drawn a little wider than the crown: at height 6 it measures 29 where
    // the crown has about 28.
    const auto hat = [](const Solid& part) { return part.Turned({-22, 0, 0}).At({0, 111, -5}); };
    figure.Add("Head", hat(Lathe({{-2, 42}, {7, 26}, {24, 20}, {31, 0}}, 8)), Lemon);
    figure.Add("Head", hat(Band({6, 29}, {16, 24.5f})), Team);
    figure.Add("Body", Limb({{{0, 26, -18}, 10}, {{0, 14, -44}, 11}, {{0, 26, -72}, 0}}, 5), Oak);
    figure.Add("HandR", Egg({42, 58, 20}, {17, 10, 16}), Slate);
    AddMuzzle(figure, "HandR", {42, 58, 20});
    return {figure, {Travel::Walks, Blow::Swing, {.Step = 0.6f, .Sway = 9}}};
}

Role MirrorDancer() {
    Figure figure = Begin("mirror_dancer", 1.12f);
    AddLegs(figure, Skin, Rose);
    AddCoat(figure, Purple, 30, 13);
    figure.Add("Body", Lathe({{26, 10}, {29, 47}, {37, 14}}, 10).WithoutEnds(), Team);
    // With ten corners, 36 degrees apart, a turn of 18 puts the corners of the paper frill between
    // those of the skirt.
    figure.Add("Body", Band({35, 36}, {44, 14}, 10).Turned({0, 18, 0}), Paper);
    AddArms(figure, Skin, Skin, 5);
    AddHead(figure, Skin, Mood::Asleep);
    figure.Add("Head", Hair().Add(Orb({0, 140, -10}, 15)), Navy);
    figure.Add("Head", Band({126, 13}, {135, 18}, 6).At({0, 0, -8}), Gold);
    figure.Add("HandR", Rod({34, 38, 14}, {44, 70, 16}, 3.5f), Brass);
    // The disc is stretched to an oval while it is still centred on the origin, since stretching
    // it after the move would shift it upwards as well. The glass is narrower than the frame but
    // thicker, 3 against 2, so it stands out by one unit on both sides.
    const auto pane = [](float radius, float thickness) {
        return Rod({0, 0, -thickness}, {0, 0, thickness}, radius, radius, 8).Scaled({1, 1.3f, 1}).At({52, 94, 16});
    };
    figure.Add("HandR", pane(23, 2), Gold);
    figure.Add("HandR", pane(17, 3), Ice);
    AddMuzzle(figure, "HandR", {52, 94, 20});
    return {figure, {Travel::Walks, Blow::Twirl, {.Step = 0.6f, .Stride = 48, .Bounce = 0.12f}}};
}

Role FrostWeaver() {
    Figure figure = Begin("frost_weaver", 1.08f);
    AddCoat(figure, Navy, 0, 37);
    figure.Add("Body", Band({4, 37}, {11, 35}), Sky);
    figure.Add("Body", Band({46, 33}, {74, 17}), Team);
    figure.Add("Body", Sheet({{-26, 0}, {26, 0}, {0, -36}}).Turned({22, 0, 0}).At({0, 56, -27}), Team);
    AddArms(figure, Violet, Skin);
    AddHead(figure, Skin, Mood::Asleep);
    figure.Add("Head", Hair().Add(Orb({0, 138, -12}, 17)), Paper);
    // Each needle runs down through the bun: at x = 0 it is at height 140, and the bun has its
    // centre at 138 and a radius of 17.
    figure.AddPair("Head", Rod({-34, 154, -12}, {24, 130, -12}, 2.5f), Gold);
    figure.AddPair("Head", Orb({-35, 154, -12}, 5.9f), Rose);
    figure.AddPair("HandL", Rod({-56, 62, 4}, {4, 34, 40}, 2.5f), Gold);
    // The snowflake floats where the two needles from the hands cross, close to (0, 36, 38). Its
    // parent is Body and not a hand, so it does not follow either arm.
    figure.Bone("Prop", "Body", {0, 36, 44});
    figure.Add("Prop", Sheet(Star(6, 30, 12)).Turned({-36, 0, 0}).At({0, 36, 44}), Ice);
    figure.Add("Prop", Orb({0, 36, 44}, 8), Sea);
    AddMuzzle(figure, "Prop", {0, 36, 48});
    return {figure, {Travel::Walks, Blow::Cast, {.Step = 0.8f, .Bounce = 0.02f, .Sway = 7}}};
}

// Head and trunk are one solid on the bone Head, which is why the neck is as low as 40. The face
// gets radii slightly larger than the 30 of that solid, so that the features lie on its surface
// and do not sink in.
Role ShapeBorrower() {
    Figure figure = Begin("shape_borrower", 1.1f, 28, 40);
    AddLegs(figure, Ink, Ink);
    figure.Add("Head", Lathe({{20, 37}, {56, 30}, {92, 30}, {110, 22}, {120, 0}}, 9), Paper);
    figure.Add("Head", Sheet(Star(9, 45, 34)).Turned({90, 0, 0}).At({0, 22, 0}), Steel);
    AddFace(figure, Mood::Kind, {0, 88, 0}, {32, 34, 32});
    figure.Add("Head", Lathe({{50, 31}, {57, 37}, {64, 30}}, 9).WithoutEnds(), Team);
    // The tilt of 16 degrees is about the point (0, 100, 0), inside the head; about the origin it
    // would carry the cap far off to the side.
    figure.Add("Head", Egg({0, 118, 0}, {28, 11, 28}).Turned({0, 0, 16}, {0, 100, 0}).Add(Orb({-9, 131, 0}, 6)), Team);
    AddArms(figure, Paper, Paper);
    figure.Add("HandR", Rod({34, 38, 14}, {46, 80, 24}, 3), Bark);
    figure.Add("HandR", Egg({48, 90, 24}, {27, 22, 9}), Sea);
    // The mask is 9 deep around z = 24, so its front is at 33, where these two eye holes lie.
    figure.Add("HandR", Dot({5, 5}).At({40, 92, 33}).Add(Dot({5, 5}).At({56, 92, 33})), Paper);
    figure.Bone("Tail", "Body", {0, 24, -28});
    // The tail is drawn upright and then tipped backwards by 60 degrees: a tip at height 42 ends
    // up 21 above the root and about 36 behind it.
    figure.Add(
        "Tail",
        Sheet({{-7, 0}, {-5, 22}, {-24, 42}, {0, 34}, {24, 42}, {5, 22}, {7, 0}}).Turned({-60, 0, 0}).At({0, 22, -30}),
        DeepBlue);
    AddMuzzle(figure, "HandR", {48, 90, 30});
    return {figure, {Travel::Walks, Blow::Swing, {.Step = 0.5f, .Sway = 10}}};
}

// Nearly the whole animal hangs on Head, so the posture is set again, to a gentler -8 than the -14
// from Begin. The fins use ArmL and ArmR without hands, and the muzzle sits on the snout, at z = 4
// + 58 = 62.
Role BorrowedWhale() {
    Figure figure = Begin("borrowed_whale", 1.25f, 40, 44);
    figure.Posture("Head", {-8, 0, 0});
    figure.Add("Head", Ball({52, 44, 58}, 10, 7).At({0, 48, 4}), Blue);
    figure.Add("Head", Lathe({{2, 26}, {14, 46}, {32, 53}}, 10).Scaled({1, 1, 1.12f}).At({0, 0, 5}), Paper);
    AddFace(figure, Mood::Kind, {0, 60, 6}, {50, 46, 55});
    figure.Add("Head", Lathe({{0, 33}, {9, 27}, {14, 0}}, 8).At({0, 82, -2}), Team);
    figure.Bone("Prop", "Head", {0, 94, 0});
    figure.Add("Prop", Lathe({{92, 4}, {116, 7}, {122, 20}, {130, 12}, {126, 0}}, 6), Ice);
    figure.Bone("Tail", "Body", {0, 40, -40});
    figure.Add("Tail", Limb({{{0, 40, -34}, 28}, {{0, 46, -68}, 15}, {{0, 74, -84}, 7}}, 6), Blue);
    figure.AddPair("Tail", Leaf(48).Turned({-40, 0, 0}).Turned({0, 0, 58}).At({0, 72, -84}), Team);
    figure.Bone("ArmL", "Body", {-46, 32, 8});
    figure.Bone("ArmR", "Body", {46, 32, 8});
    figure.AddPair("ArmL", Egg({-60, 28, 8}, {20, 5, 12}), DeepBlue);
    AddMuzzle(figure, "Head", {0, 44, 62});
    return {figure, {Travel::Swims, Blow::Bump, {.Step = 0.9f}}};
}

Role TideClock() {
    Figure figure = Begin("tide_clock", 1.1f, 14, 66);
    figure.Add("Base", Lathe({{0, 42}, {9, 40}, {14, 30}}, 8), Team);
    figure.Add("Body", Lathe({{12, 32}, {70, 24}}, 4).Scaled({1, 1, 0.8f}), Oak);
    figure.Bone("Tail", "Body", {0, 62, 0});
    figure.Bone("Prop", "Head", {0, 102, 0});
    figure.Add("Head", Rod({0, 102, -13}, {0, 102, 13}, 44, 44, 10), Oak);
    figure.Add("Head", Rod({0, 102, -15}, {0, 102, 15}, 38, 38, 10), Gold);
    // It has a dial on either side, for both players.
    for (const float turn : {0.0f, 180.0f}) {
        const auto add = [&](const char* bone, const Solid& part, const Paint& paint) {
            // The half turn is about the vertical axis through the origin, so it works only
            // because the clock is centred on x = 0 and z = 0.
            figure.Add(bone, part.Turned({0, turn, 0}), paint);
        };
        add("Head", Dot({32, 32}, 10).At({0, 102, 15.5f}), Paper);
        add("Head",
            Sheet({{-30, 94}, {-15, 90}, {0, 95}, {15, 90}, {30, 94}, {19, 76}, {0, 70}, {-19, 76}}).At({0, 0, 16}),
            Sea);
        // At 18 the pointer clears all that lies below it: the dial at 15.5, the water at 16 and
        // the face, which reaches about 17. Its bone is in the middle of the dial, at height 102.
        add("Prop", Sheet({{-3, 99}, {0, 130}, {3, 99}}).At({0, 0, 18}), Ink);
        add("Tail", Rod({0, 62, 18}, {0, 34, 21}, 2).Add(Orb({0, 30, 21}, 8)), Gold);
    }
    // This also sets the head upright, so that neither dial leans away from its player.
    AddTwoFaces(figure, Mood::Kind, {0, 108, 15}, {32, 30, 2});
    figure.Add("Head", Cut(Star(8, 24, 19), 8).At({0, 150, 0}), Team);
    AddMuzzle(figure, "Head", {0, 90, 20});
    return {figure, {Travel::Stands, Blow::Peal}};
}

}  // namespace

std::vector<Role> MakeBlueRoles() {
    return {TideSkipper(), MirrorDancer(), FrostWeaver(), ShapeBorrower(), BorrowedWhale(), TideClock()};
}

}  // namespace Tavro::Models
