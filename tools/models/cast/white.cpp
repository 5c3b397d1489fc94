/*
 * Builds the five roles of the white cast, one function each, and returns them in a fixed order.
 * Each function shapes a figure from solids on named bones, sets a muzzle point, and pairs the
 * figure with its travel, blow and, where the defaults don't fit, its gait. Some lean on the
 * shared helpers for legs, arms and head, while others make those bones by hand, always before
 * hanging parts on them.
 */
#include "tools/models/cast/anatomy.h"

namespace Tavro::Models {

namespace {

Role LanternGuard() {
    Figure figure = Begin("lantern_guard", 1.15f);
    AddLegs(figure, Ink, Bark);
    AddCoat(figure, Navy, 18, 31);
    figure.Add("Body", Band({17, 32}, {23, 31}), Gold);
    AddScarf(figure);
    AddArms(figure, Navy, Paper);
    figure.Add("Head", Lathe({{74, 29}, {118, 36}}, 4), {Lemon.Tone, 0, 1});
    // The loop gives front and back and AddPair gives left and right, so four posts come out. They
    // follow the lantern's corners: 20 out on both axes is 28.3 from the middle, just inside
    // radius 29, and 25 is 35.4, just inside 36.
    for (const float z : {-1.0f, 1.0f})
        figure.AddPair("Head", Rod({-20, 74, 20 * z}, {-25, 118, 25 * z}, 3.5f), Ink);
    // At height 97 the lantern's radius is about 32.7, which puts its flat front pane 23.1 from
    // the axis. The shallow face at z 22 therefore sits on the pane and not around the middle.
    AddFace(figure, Mood::Kind, {0, 97, 22}, {26, 28, 3});
    figure.Add("Head", Lathe({{116, 45}, {121, 45}}, 4), Team);
    figure.Add("Head", Lathe({{121, 42}, {132, 20}, {146, 8}}, 4), Navy);
    figure.Add("Head", Orb({0, 151, 0}, 8), Gold);
    figure.Add("HandR", Rod({38, 8, 16}, {42, 128, 16}, 3), Oak);
    figure.Add("HandR", Lathe({{124, 0}, {134, 9}, {158, 0}}, 4).At({42, 0, 16}), Steel);
    figure.Add("HandR", Sheet({{42, 122}, {68, 122}, {61, 113}, {68, 104}, {42, 104}}).At({0, 0, 16}), Team);
    // Shield parts are modelled facing z at the origin and posed together. Their local depths set
    // the layering: the board ends at 3, the paper lies at 3.5 and the star at 4.5.
    const auto shield = [](const Solid& part) { return part.Turned({-16, -24, 0}).At({-34, 44, 25}); };
    figure.Add("HandL", shield(Rod({0, 0, -2}, {0, 0, 3}, 27, 27, 8)), Gold);
    figure.Add("HandL", shield(Dot({21, 21}, 8).At({0, 0, 3.5f})), Paper);
    figure.Add("HandL", shield(Sheet(Star(4, 18, 6)).At({0, 0, 4.5f})), Brass);
    AddMuzzle(figure, "HandR", {42, 150, 16});
    return {figure, {Travel::Walks, Blow::Thrust, {.Step = 0.8f}}};
}

Role PaperColossus() {
    Figure figure = Begin("paper_colossus", 1.38f, 40, 92);
    figure.Bone("LegL", "Base", {-16, 40, 0});
    figure.Bone("LegR", "Base", {16, 40, 0});
    figure.AddPair("LegL", Lathe({{0, 20}, {44, 13}}, 4).At({-17, 0, 0}), Slate);
    // The turn comes before the scaling, so the body is flattened exactly from front to back. The
    // belt below repeats the turn but uses 0.72 in place of 0.68, which keeps it outside the body.
    figure.Add("Body", Lathe({{36, 24}, {84, 44}, {96, 20}}, 6).Turned({0, 30, 0}).Scaled({1, 1, 0.68f}), Paper);
    figure.Add("Body", Lathe({{-15, 0}, {0, 12}, {15, 0}}, 4).Turned({0, 45, 0}).At({0, 68, 22}), Red);
    figure.Add("Body", Lathe({{-22, 0}, {0, 18}, {18, 0}}, 4).Turned({0, 45, 0}).At({0, 70, -20}), Team);
    figure.Add("Body", Band({34, 26}, {44, 29}, 6).Turned({0, 30, 0}).Scaled({1, 1, 0.72f}), Team);
    figure.Bone("ArmL", "Body", {-40, 82, 0});
    figure.Bone("ArmR", "Body", {40, 82, 0});
    figure.AddPair("ArmL", Rod({-40, 84, 0}, {-56, 48, 4}, 11, 17, 4), Steel);
    figure.AddPair("ArmL", Limb({{{-56, 50, 4}, 17}, {{-56, 34, 8}, 20}, {{-52, 16, 12}, 0}}, 4), Slate);
    figure.AddPair("ArmL", Rod({-42, 82, 0}, {-50, 112, 0}, 24, 0, 4), Team);
    figure.Add("Head", Lathe({{88, 0}, {98, 20}, {120, 21}}, 4).At({0, 0, 4}), Paper);
    figure.Bone("Eyes", "Head", {0, 108, 0});
    // The head's front pane is about 18.5 forward at this height, so boxes reaching from 18 to 20
    // are sunk slightly and still show.
    figure.AddPair("Eyes", Box({-7, 108, 19}, {8, 5, 2}), Ink);
    figure.Add("Head", Lathe({{118, 34}, {150, 0}}, 4).At({0, 0, 2}), Navy);
    AddMuzzle(figure, "ArmR", {54, 24, 12});
    return {figure, {Travel::Walks, Blow::Smash, {.Step = 1.2f, .Stride = 24, .Bounce = 0.04f, .Sway = 7}}};
}

Role ChoirSprite() {
    Figure figure = Begin("choir_sprite", 0.98f);
    figure.Lift(0.55f);
    figure.Add("Body", Lathe({{14, 0}, {16, 30}, {70, 13}}, 8), Paper);
    figure.Add("Body", Band({46, 28}, {73, 15}), Team);
    figure.Add("Body", Band({15, 31}, {22, 29.5f}), Team);
    AddHead(figure, Skin, Mood::Asleep);
    figure.Add("Head", Hair(), Orange);
    figure.AddPair("Head", Orb({-30, 88, -4}, 12), Orange);
    // Six rods turned in steps of 60 degrees close into a hexagon. At 18 from the middle a side
    // needs a half length of 10.4, so 11 lets the ends overlap. The shift back by 6 comes last, to
    // keep the turning centred.
    for (int i = 0; i < 6; ++i)
        figure.Add("Head", Rod({-11, 146, 18}, {11, 146, 18}, 3.5f).Turned({0, 60 * i, 0}).At({0, 0, -6}), Gold);
    // Each half opens by 24 degrees first and the whole book tips by 36 afterwards; two separate
    // turns fix that order. The inner edge reaches x 0.5, so the halves meet across the spine.
    figure.AddPair("Body", Box({-9, 0, 0}, {19, 24, 3}).Turned({0, -24, 0}).Turned({36, 0, 0}).At({0, 46, 36}), Navy);
    figure.AddPair("Body", Orb({-19, 44, 29}, 6), Skin);
    figure.Bone("ArmL", "Body", {-10, 58, -16});
    figure.Bone("ArmR", "Body", {10, 58, -16});
    const Solid wing =
        Sheet({{0, 6}, {-36, 30}, {-66, 32}, {-62, 14}, {-50, 10}, {-52, -4}, {-36, -4}, {-32, -18}, {0, -10}});
    figure.AddPair("ArmL", wing.Turned({-10, 0, 0}).At({-10, 58, -18}), Sky);
    AddMuzzle(figure, "Head", {0, 88, 32});
    return {figure, {Travel::Flies, Blow::Breath}};
}

Role SunArcher() {
    Figure figure = Begin("sun_archer", 1.08f);
    AddLegs(figure, Oak, Bark);
    AddCoat(figure, Wine);
    figure.Add("Body", Band({32, 26.5f}, {40, 25}), Gold);
    AddScarf(figure);
    AddArms(figure, Wine, Lemon);
    AddHead(figure, Lemon, Mood::Fierce);
    figure.Add("Head", Cut(Star(10, 54, 37), 6).Turned({16, 0, 0}).At({0, 102, -2}), Orange);
    const Solid limb = Limb({{{0, 0, 0}, 4.5f}, {{0, 28, -5}, 4}, {{0, 50, -22}, 2}}, 4);
    const auto bow = [](const Solid& part) { return part.Turned({0, 0, 32}).At({-32, 52, 36}); };
    // The lower half is the upper limb mirrored in y, so a change to `limb` alters both. The
    // string's ends repeat the limb's tip, {0, 50, -22}, and must follow it.
    figure.Add("HandL", bow(limb).Add(bow(limb.Scaled({1, -1, 1}))), Bark);
    figure.Add("HandL", bow(Rod({0, -50, -22}, {0, 50, -22}, 1.2f)), Paper);
    figure.Bone("Prop", "HandL", {-28, 54, 30});
    figure.Add("Prop", Rod({-22, 54, 8}, {-31, 54, 56}, 2), Ink);
    figure.Add("Prop", Rod({-31, 54, 54}, {-34, 54, 72}, 8, 0, 4), Gold);
    AddMuzzle(figure, "HandL", {-32, 54, 50});
    return {figure, {Travel::Walks, Blow::Shot}};
}

Role ChapelBell() {
    Figure figure = Begin("chapel_bell", 1.1f, 10, 118);
    figure.Add("Base", Lathe({{0, 48}, {9, 44}}, 8).Scaled({1.1f, 1, 0.7f}), Stone);
    figure.AddPair("Body", Rod({-42, 8, 0}, {-42, 128, 0}, 6), Oak);
    figure.Add("Body", Rod({-42, 120, 0}, {42, 120, 0}, 5), Bark);
    // Each roof half runs from x -60 to 2 before it is turned, so the two cross slightly at the
    // ridge and leave no slit.
    figure.AddPair("Body", Box({-29, 0, 0}, {62, 8, 26}).Turned({0, 0, 32}).At({0, 156, 0}), Team);
    figure.Add("Body", Cut(Star(4, 15, 6), 5).At({0, 170, 0}), Lemon);
    figure.Add("Head", Lathe({{54, 29}, {66, 25}, {96, 23}, {110, 14}, {118, 0}}, 10), Gold);
    figure.Add("Head", Lathe({{44, 35}, {50, 35}, {55, 29}}, 10), Brass);
    AddTwoFaces(figure, Mood::Asleep, {0, 82, 0}, {26, 28, 26});
    figure.Bone("Tail", "Head", {0, 80, 0});
    // The clapper hangs 41 below its pivot at 80. With radius 9 it spans 30 to 48, so most of it
    // shows below the bell's mouth at 44.
    figure.Add("Tail", Orb({0, 39, 0}, 9), Bark);
    AddMuzzle(figure, "Head", {0, 50, 0});
    return {figure, {Travel::Stands, Blow::Peal}};
}

}  // namespace

std::vector<Role> MakeWhiteRoles() {
    return {LanternGuard(), PaperColossus(), ChoirSprite(), SunArcher(), ChapelBell()};
}

}  // namespace Tavro::Models
