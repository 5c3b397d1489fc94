/*
 * Builds the five roles of the red cast, one function each, and hands them back in a fixed order.
 * Each function starts a figure with Begin, hangs coloured solids on named bones, marks a muzzle
 * point, and returns the figure together with its way of travelling and striking. Props go on
 * after the shared helpers have run, so AddArms comes before anything placed on HandL or HandR.
 * Nothing is kept between the calls.
 */
#include "tools/models/cast/anatomy.h"

namespace Tavro::Models {

namespace {

Role TorchRunner() {
    Figure figure = Begin("torch_runner", 1);
    AddLegs(figure, Ink, Gold);
    AddCoat(figure, Paper, 26, 23);
    AddScarf(figure, 26);
    AddArms(figure, Skin, Skin, 6);
    AddHead(figure, Skin, Mood::Kind);
    figure.Add("Head", Hair(), Night);
    figure.Add("Head", Band({9, 34}, {19, 31}).Turned({-16, 0, 0}).At(HeadCentre), Team);
    figure.AddPair("Head", Sheet({{0, 0}, {24, 20}, {18, 30}, {8, 30}}).Turned({-80, 0, 0}).At({0, 103, -31}), Team);
    figure.Add("HandR", Rod({33, 32, 12}, {44, 90, 24}, 3, 7), Bark);
    // The flame starts at y 84, six below the rod's end at 90, so stick and fire overlap; the
    // muzzle shares their x and z but sits higher, at 100.
    AddFlame(figure, "HandR", {44, 84, 24}, 66);
    AddMuzzle(figure, "HandR", {44, 100, 24});
    return {figure, {Travel::Walks, Blow::Swing, {.Step = 0.45f, .Stride = 55, .Bounce = 0.09f}}};
}

Role DrumBrute() {
    Figure figure = Begin("drum_brute", 1.3f);
    AddLegs(figure, Ink, Bark);
    figure.Add("Body", Lathe({{22, 26}, {56, 32}, {74, 16}}, 8).WithoutEnds(), Navy);
    AddScarf(figure);
    AddArms(figure, Skin, Skin, 10);
    AddHead(figure, Skin, Mood::Fierce);
    figure.Add("Head", Egg({0, 77, 15}, {23, 15, 18}), Bark);
    figure.Add("Head", Lathe({{12, 31}, {26, 22}, {35, 0}}, 8).Turned({-18, 0, 0}).At(HeadCentre), Team);
    figure.AddPair("Head", Limb({{{-22, 116, -4}, 8}, {{-38, 126, -4}, 6}, {{-37, 148, -4}, 0}}, 4), Lemon);
    // The drum's pieces are modelled upright around the origin and share this one pose. Turning
    // has to come before moving, or the 14 degrees would swing a piece round the figure's foot and
    // not round the drum itself.
    const auto drum = [](const Solid& part) { return part.Turned({14, 0, 0}).At({0, 16, 36}); };
    figure.Add("Body", drum(Band({0, 25}, {26, 25})), Gold);
    figure.Add("Body", drum(Band({-2, 26}, {5, 27}).Add(Band({22, 27}, {29, 26}))), Wine);
    figure.Add("Body", drum(Dot({26, 26}, 8).Turned({-90, 22.5f, 0}).At({0, 29, 0})), Paper);
    figure.AddPair("HandL", Rod(LeftHand, {-46, 82, 26}, 3), Bark);
    figure.AddPair("HandL", Orb({-46, 84, 26}, 9), Paper);
    AddMuzzle(figure, "Body", {0, 48, 42});
    // The fourth value gives a second blow, which no other role here has. Gait fields that aren't
    // named keep their defaults.
    return {figure, {Travel::Walks, Blow::Swing, {.Step = 0.85f, .Sway = 9}, Blow::Smash}};
}

Role FireEater() {
    Figure figure = Begin("fire_eater", 1.05f);
    AddLegs(figure, Navy, Gold);
    AddCoat(figure, Paper, 24, 26);
    figure.Add("Body", Band({38, 25}, {44, 24}).Add(Band({50, 23}, {56, 22})), Navy);
    figure.Add("Body", Band({22, 28}, {32, 26}), Gold);
    AddScarf(figure, 30);
    AddArms(figure, Skin, Skin);
    AddHead(figure, Skin, Mood::Asleep);
    figure.AddPair("Head", Limb({{{0, 91, 30}, 3}, {{-12, 88, 29}, 5}, {{-24, 96, 25}, 0}}, 4), Bark);
    const auto hat = [](const Solid& part) { return part.Turned({-14, 0, 8}).At({-2, 117, -4}); };
    figure.Add("Head", hat(Lathe({{0, 35}, {4, 21}, {42, 26}}, 8)), Navy);
    // The hat's side has radius 21 at height 4 and about 23 at height 19, so 23 and 24.5 keep the
    // ribbon 1.5 to 2 outside it.
    figure.Add("Head", hat(Band({4, 23}, {19, 24.5f})), Team);
    figure.Add("Head", hat(Sheet(Star(4, 16, 5)).Turned({90, 0, 0}).At({0, 43, 0})), Lemon);
    figure.Bone("Prop", "Head", {0, 85, 28});
    AddFlame(figure, "Prop", {0, 85, 28}, 40, {104, 0, 0});
    figure.Add("HandR", Rod({34, 36, 14}, {42, 72, 20}, 3), Bark);
    AddMuzzle(figure, "Head", {0, 85, 34});
    return {figure, {Travel::Walks, Blow::Breath}};
}

Role PowderKeg() {
    Figure figure = Begin("powder_keg", 1.08f, 28, 30);
    figure.Posture("Head", {-10, 0, 0});
    AddLegs(figure, Ink, Ink);
    figure.Add("Head", Lathe({{20, 28}, {44, 36}, {72, 36}, {96, 28}}, 10), Wood);
    // Ten sides make steps of 36 degrees, so 18 is half a step. The lid lies at 96.5, just above
    // the keg's end at 96, which keeps the two faces apart.
    figure.Add("Head", Dot({25, 25}, 10).Turned({-90, 18, 0}).At({0, 96.5f, 0}), Straw);
    figure.Add("Head", Band({24, 31}, {35, 35}, 10).Add(Band({82, 34.5f}, {94, 30.5f}, 10)), Team);
    AddFace(figure, Mood::Fierce, {0, 61, 0}, {38, 40, 38});
    // The keg is drawn on Head, so the arms hang from Head too and follow it when it tips.
    figure.Bone("ArmL", "Head", {-32, 56, 0});
    figure.Bone("ArmR", "Head", {32, 56, 0});
    figure.AddPair("ArmL", Rod({-32, 56, 0}, {-50, 68, 6}, 4), Ink);
    figure.AddPair("ArmL", Orb({-52, 70, 6}, 9), Paper);
    figure.Add("Head", Limb({{{0, 96, 0}, 5}, {{0, 112, 0}, 4}, {{10, 122, 0}, 3}}, 4), Ink);
    figure.Bone("Prop", "Head", {12, 126, 0});
    figure.Add("Prop", Sheet(Star(7, 22, 10)).Turned({-40, 0, 0}).At({12, 126, 0}), Orange);
    figure.Add("Prop", Orb({12, 126, 0}, 9), Lemon);
    AddMuzzle(figure, "Prop", {12, 126, 0});
    return {figure, {Travel::Walks, Blow::Swell, {.Step = 0.45f, .Stride = 45, .Sway = 11}}};
}

Role WarBanner() {
    Figure figure = Begin("war_banner", 1.1f, 20, 146);
    figure.Posture("Head", Vec3(0));
    figure.Add("Base", Lathe({{0, 38}, {12, 34}, {22, 20}}, 6), Stone);
    figure.Add("Base", Lathe({{22, 15}, {30, 12}}, 6), Team);
    // The pole is left out between 72 and 144 because its radius of 5 would poke through cloth
    // only 4 thick. The cloth's notch is at 68, so the lower end stays covered.
    figure.Add("Body", Rod({0, 20, 0}, {0, 72, 0}, 5).Add(Rod({0, 144, 0}, {0, 160, 0}, 5)), Bark);
    figure.Add("Body", Lathe({{156, 0}, {164, 10}, {186, 0}}, 4), Lemon);
    figure.Add("Body", Rod({-46, 146, 0}, {46, 146, 0}, 4.5f), Bark);
    figure.AddPair("Body", Orb({-48, 146, 0}, 8).Add(Rod({-48, 108, 0}, {-48, 142, 0}, 6, 0)), Gold);
    // The four layers share one plane, and their growing depth (4, 6, 8, 10) makes each stand out
    // from the one before.
    figure.Add("Head", Cut({{-38, 146}, {38, 146}, {38, 48}, {0, 68}, {-38, 48}}, 4), Team);
    figure.Add("Head", Cut({{-28, 138}, {28, 138}, {28, 66}, {0, 80}, {-28, 66}}, 6), Paper);
    figure.Add("Head", Cut({{2, 134}, {18, 106}, {14, 92}, {0, 86}, {-14, 92}, {-18, 106}, {-11, 118}, {-6, 111}}, 8),
               Red);
    figure.Add("Head", Cut({{0, 111}, {8, 97}, {0, 89}, {-8, 97}}, 10), Gold);
    AddMuzzle(figure, "Head", {0, 104, 6});
    return {figure, {Travel::Stands, Blow::Peal}};
}

}  // namespace

std::vector<Role> MakeRedRoles() { return {TorchRunner(), DrumBrute(), FireEater(), PowderKeg(), WarBanner()}; }

}  // namespace Tavro::Models
