/*
 * Builds what the units share: the trunk, limbs, clothes, faces and hair. Begin makes the Figure
 * with its bones Body and Head, and the Add functions then hang more bones and painted solids on
 * it, so Begin has to come first. Points are measured in the whole figure's space and not from the
 * parent bone, with +z to the front and -x to the left. AddFace makes the bone Eyes and leaves the
 * drawing to AddFeatures.
 */
#include "tools/models/cast/anatomy.h"

namespace Tavro::Models {

namespace {

void AddFeatures(Figure& figure, Mood mood, const Vec3& centre, const Vec3& radii) {
    // Features are drawn for a ball of radius 30, each so many degrees to the left and up.
    const auto on = [&](const Solid& feature, float left, float up, float height = 30) {
        // The turns slide the feature over the ball while it is still centred on the origin; only
        // then is the ball stretched to the radii and moved. With a depth of 2 a height of 30
        // shrinks to 2, which gives a nearly flat face.
        return feature.At({0, 0, height}).Turned({-up, -left, 0}).Scaled(radii / 30.0f).At(centre);
    };
    const Paint ink{Ink.Tone, 0, 1};
    if (mood == Mood::Asleep) {
        figure.AddPair("Eyes", on(Sheet({{-6, 2}, {0, -1}, {6, 2}, {3, -3}, {-3, -3}}), 23, 0), ink);
    } else {
        figure.AddPair("Eyes", on(Dot({4.4f, 5.8f}), 22, 0), ink);
        figure.AddPair("Eyes", on(Dot({1.7f, 1.7f}, 4), 20, 4, 30.5f), {Paper.Tone, 0, 1});
    }
    if (mood == Mood::Fierce) figure.AddPair("Head", on(Dot({7.5f, 2}, 4).Turned({0, 0, -22}), 22, 15, 30.4f), ink);
    figure.AddPair("Head", on(Dot({5.5f, 3.6f}), 40, -16), {Pink.Tone, 0, 1});
    figure.Add("Head", on(Dot({5, 3}, 5).Turned({0, 0, 180}), 0, -20), {Hex(0x561730), 0, 1});
}

}  // namespace

Figure Begin(const std::string& name, float size, float hip, float neck) {
    Figure figure(name, size / 100);
    figure.Bone("Body", "Base", {0, hip, 0});
    // With the default hip and neck the anchor is at (28 + 70) / 2 + 10 = 59.
    figure.Bone("A_Body", "Body", {0, (hip + neck) / 2 + 10, 0});
    figure.Bone("Head", "Body", {0, neck, 0});
    figure.Posture("Head", {-14, 0, 0});
    return figure;
}

void AddLegs(Figure& figure, const Paint& trousers, const Paint& boots) {
    figure.Bone("LegL", "Base", {-12, 28, 0});
    figure.Bone("LegR", "Base", {12, 28, 0});
    figure.AddPair("LegL", Band({6, 6}, {32, 7}, 5).At({-12, 0, 0}), trousers);
    figure.AddPair("LegL", Egg({-12, 6, 4}, {10, 8, 14}), boots);
}

void AddArms(Figure& figure, const Paint& sleeves, const Paint& hands, float thickness) {
    figure.Bone("ArmL", "Body", {-18, 62, 0});
    figure.Bone("ArmR", "Body", {18, 62, 0});
    figure.Bone("HandL", "ArmL", LeftHand);
    figure.Bone("HandR", "ArmR", RightHand);
    // The sleeve is open at its ends; at the default thickness it narrows to 5.95, and the hand of
    // radius 8.5 covers that end.
    figure.AddPair("ArmL", Rod({-15, 64, 0}, LeftHand, thickness, thickness * 0.85f).WithoutEnds(), sleeves);
    figure.AddPair("HandL", Orb(LeftHand, thickness + 1.5f), hands);
}

void AddCoat(Figure& figure, const Paint& paint, float hem, float width) {
    figure.Add("Body", Lathe({{hem, width}, {56, 21}, {72, 14}}, 8).WithoutEnds(), paint);
}

void AddScarf(Figure& figure, float length) {
    figure.Add("Body", Lathe({{58, 22}, {66, 28}, {75, 17}}, 7).WithoutEnds(), Team);
    const Solid half = Sheet({{0, 0}, {16, 0}, {27, -length}, {0, 8 - length}}).Turned({0, -18, 0});
    figure.AddPair("Body", half.Turned({32, 0, 0}).At({0, 68, -23}), Team);
}

void AddFace(Figure& figure, Mood mood, const Vec3& centre, const Vec3& radii) {
    figure.Bone("Eyes", "Head", centre);
    AddFeatures(figure, mood, centre, radii);
}

void AddTwoFaces(Figure& figure, Mood mood, const Vec3& centre, const Vec3& radii) {
    const Vec3 behind(1, 1, -1);
    AddFace(figure, mood, centre, radii);
    // AddFace has already made the bone Eyes, so only the features are repeated. Negating z in
    // centre and radii mirrors them to the back.
    AddFeatures(figure, mood, centre * behind, radii * behind);
    figure.Posture("Head", Vec3(0));
}

void AddHead(Figure& figure, const Paint& paint, Mood mood) {
    figure.Add("Head", Orb(HeadCentre, 30), {paint.Tone, 0, 0.92f});
    AddFace(figure, mood);
}

// The tilt lifts the front of the rim to about 98 + 33 * sin 42 = 120, clear of the face, and
// drops the back to about 76.
Solid Hair() { return Lathe({{0, 33}, {17, 29}, {29, 17}, {34, 0}}, 8).Turned({-42, 0, 0}).At(HeadCentre); }

void AddFlame(Figure& figure, const std::string& bone, const Vec3& at, float height, const Vec3& degrees) {
    const Solid tongue = Lathe({{0, 0}, {0.28f, 0.3f}, {0.55f, 0.22f}, {1, 0}}, 5).Scaled(Vec3(height));
    figure.Add(bone, tongue.Turned(degrees).At(at), {Orange.Tone, 0, 1});
    // Half of the 72 degrees between two corners, so the corners of the core fall between those of
    // the tongue.
    const Solid core = Lathe({{0, 0}, {0.22f, 0.31f}, {0.62f, 0}}, 5).Scaled(Vec3(height)).Turned({0, 36, 0});
    figure.Add(bone, core.Turned(degrees).At(at), {Lemon.Tone, 0, 1});
}

void AddMuzzle(Figure& figure, const std::string& bone, const Vec3& at) { figure.Bone("A_Muzzle", bone, at); }

}  // namespace Tavro::Models
