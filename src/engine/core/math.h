#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace Tavro::Engine {

// The world is left-handed with +Y up and +Z forward.
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Mat4 = glm::mat4;
using Quat = glm::quat;

/// Red, green, blue, alpha from 0 to 1.
using Colour = glm::vec4;

/// Degrees about Z, then X, then Y.
Quat FromEuler(const Vec3& degrees);
Vec3 ToEuler(const Quat& rotation);

/// Looks along `forward`; the identity for a zero vector, another up when both are parallel.
Quat LookRotation(const Vec3& forward, const Vec3& up = Vec3(0, 1, 0));

// Rotations. Angles are in degrees.
Quat AngleAxis(float degrees, const Vec3& axis);
void ToAngleAxis(const Quat& rotation, float& degrees, Vec3& axis);
/// The shortest one that turns one direction into another.
Quat FromToRotation(const Vec3& from, const Vec3& to);
float AngleBetween(const Quat& a, const Quat& b);
float AngleBetween(const Vec3& a, const Vec3& b);
/// Positive when the shorter way from a to b turns about the axis; 0 when either has no direction.
float SignedAngle(const Vec3& a, const Vec3& b, const Vec3& axis);
/// Straight through the numbers, by the shorter way; the ratio stays between 0 and 1.
Quat Lerp(const Quat& from, const Quat& to, float ratio);
/// Evenly in the angle.
Quat Slerp(const Quat& from, const Quat& to, float ratio);
Quat RotateTowards(const Quat& from, const Quat& to, float atMostDegrees);

// Numbers and places.
/// From one value to another; the ratio stays between 0 and 1.
template <class T>
T Lerp(const T& from, const T& to, float ratio) {
    return ratio <= 0 ? from : ratio >= 1 ? to : from + (to - from) * ratio;
}
float MoveTowards(float from, float to, float atMost);
Vec3 MoveTowards(const Vec3& from, const Vec3& to, float atMost);
/// Wrapped into 0 to length; also for numbers below 0.
float Repeat(float value, float length);
/// Up to the length and back again.
float PingPong(float value, float length);
/// Between two angles, by the shorter way.
float LerpAngle(float from, float to, float ratio);
Vec3 ProjectOnPlane(const Vec3& vector, const Vec3& normal);
/// Equal but for what rounding leaves.
bool IsClose(const Vec3& a, const Vec3& b);
/// Smooth noise over a plane, from 0 to 1; 0.5 at whole numbers.
float PerlinNoise(float x, float y);

/// The scale that an affine matrix has besides the given rotation.
Vec3 ScaleOf(const Mat4& matrix, const Quat& rotation);

/// "#1FA7A0" or "#1FA7A0CC"; false leaves the colour as it was.
bool ParseColour(const char* text, Colour& colour);

}  // namespace Tavro::Engine
