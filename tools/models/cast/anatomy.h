#pragma once

#include "tools/models/papers.h"
#include "tools/models/recipes.h"
#include "tools/models/shapes.h"

/// What the units share. They are measured in hundredths of a cell, all as if of middling size: feet at 0, hips at 28,
/// neck at 70, a head of radius 30 around 98.
namespace Tavro::Models {

inline const Vec3 HeadCentre{0, 98, 0};
inline const Vec3 RightHand{34, 46, 14}, LeftHand{-34, 46, 14};

/// A figure with the bones Body and Head and the anchor A_Body. Its chin is up, since the camera looks from above.
Figure Begin(const std::string& name, float size, float hip = 28, float neck = 70);

void AddLegs(Figure& figure, const Paint& trousers, const Paint& boots);
/// With the bones HandL and HandR for what they hold.
void AddArms(Figure& figure, const Paint& sleeves, const Paint& hands, float thickness = 7);
/// From the hem, which is that wide, up to the neck.
void AddCoat(Figure& figure, const Paint& paint, float hem = 22, float width = 27);
/// The side's colour around the neck, and flying out behind.
void AddScarf(Figure& figure, float length = 44);

enum class Mood { Kind, Fierce, Asleep };
/// Eyes, cheeks and mouth on a head of those radii. A flat face is that of a very shallow head.
void AddFace(Figure& figure, Mood mood, const Vec3& centre = HeadCentre, const Vec3& radii = Vec3(30));
/// A totem looks at both players: the same face in front and behind, on an upright head.
void AddTwoFaces(Figure& figure, Mood mood, const Vec3& centre, const Vec3& radii);
/// A round head with a face.
void AddHead(Figure& figure, const Paint& paint, Mood mood);
/// Covers the top and back of a round head.
Solid Hair();

/// Stands on `at` and points up, or as it is turned.
void AddFlame(Figure& figure, const std::string& bone, const Vec3& at, float height, const Vec3& degrees = Vec3(0));
/// The anchor from which blows and missiles leave.
void AddMuzzle(Figure& figure, const std::string& bone, const Vec3& at);

}  // namespace Tavro::Models
