/*
 * Builds the three figures that stand for spells and gives each of them the default animation.
 * Each builder only shapes its figure: bones first, then solids on them, then a muzzle point.
 * MakeSpells collects the results and animates them in one place, so a new spell needs no
 * animation call of its own.
 */
#include "tools/models/cast/anatomy.h"

namespace Tavro::Models {

namespace {

Figure FallingStar() {
    Figure figure = Begin("falling_star", 1, 20, 30);
    figure.Lift(0.2f);
    // Places one layer of the tail, `behind` units back along z. Only the paint's tone is used;
    // its other two values are replaced by 0 and 1.
    const auto ray = [&](const std::vector<Vec2>& outline, float behind, const Paint& paint) {
        figure.Add("Body", Cut(outline, 8).At({0, 66, -behind}), {paint.Tone, 0, 1});
    };
    ray({{-40, 10}, {10, 98}, {26, 70}, {62, 92}, {58, 54}, {92, 46}, {24, -38}}, 20, Orange);
    ray({{-26, 12}, {10, 72}, {22, 50}, {48, 62}, {44, 36}, {68, 26}, {20, -26}}, 12, Gold);
    figure.Add("Head", Cut(Star(5, 62, 38), 22).At({0, 62, 0}), Lemon);
    AddFace(figure, Mood::Fierce, {0, 60, 0}, {32, 32, 14});
    AddMuzzle(figure, "Head", {0, 60, 16});
    return figure;
}

Figure Overgrowth() {
    Figure figure = Begin("overgrowth", 1.1f, 10, 70);
    figure.Add("Base", Lathe({{0, 48}, {10, 40}, {18, 20}}, 9).Rough(2.5f), Green);
    figure.Add("Body", Rod({0, 12, 0}, {0, 76, 0}, 7, 6), Pine);
    figure.AddPair("Body", Leaf(46).Turned({0, 0, 58}).At({0, 18, 8}), Lime);
    for (int i = 0; i < 7; ++i) {
        const auto petal = [&](float out, float size, float behind, const Paint& paint) {
            // The petal is set `out` from the origin, turned there, and only then raised to the
            // flower's centre at 104; the other order would swing it round the foot. Seven steps
            // of 51.4 make 359.8 degrees, practically a full ring.
            figure.Add("Head", Egg({0, out, 0}, {size, size, 7}).Turned({0, 0, 51.4f * i}).At({0, 104, -behind}),
                       paint);
        };
        petal(36, 20, 8, Wine);
        petal(25, 15, 2, Pink);
    }
    figure.Add("Head", Egg({0, 104, 4}, {27, 27, 14}), Lemon);
    AddFace(figure, Mood::Fierce, {0, 104, 4}, {27, 27, 15});
    const Solid vine = Limb({{{-26, 12, 0}, 7}, {{-54, 34, 0}, 6}, {{-58, 74, 4}, 5}, {{-40, 92, 8}, 0}}, 5);
    figure.Bone("ArmL", "Body", {-26, 12, 0});
    figure.Bone("ArmR", "Body", {26, 12, 0});
    figure.AddPair("ArmL", vine, Pine);
    AddMuzzle(figure, "Head", {0, 104, 20});
    return figure;
}

Figure ReapersErrand() {
    Figure figure = Begin("reapers_errand", 1.1f);
    AddCoat(figure, Violet, 4, 34);
    AddScarf(figure);
    AddArms(figure, Purple, Paper);
    AddHead(figure, Paper, Mood::Kind);
    figure.Add("Head", Hair(), Violet);
    figure.Add("Head", Rod({0, 118, -12}, {0, 146, -40}, 20, 0, 7), Violet);
    figure.Add("HandL", Box({-36, 46, 26}, {34, 24, 5}), Sand);
    figure.Add("HandL", Dot({5, 5}).At({-36, 45, 29}), Wine);
    figure.Add("HandR", Rod({38, 2, 16}, {42, 138, 16}, 3), Straw);
    figure.Add("HandR", Cut({{46, 138}, {10, 150}, {-34, 128}, {-10, 132}, {20, 132}, {44, 124}}, 4).At({0, 0, 16}),
               Steel);
    AddMuzzle(figure, "HandR", RightHand);
    return figure;
}

}  // namespace

std::vector<Figure> MakeSpells() {
    std::vector spells{FallingStar(), Overgrowth(), ReapersErrand()};
    // The reference matters: a loop by value would animate copies and return still figures.
    for (Figure& spell : spells)
        Animate(spell, {});
    return spells;
}

}  // namespace Tavro::Models
