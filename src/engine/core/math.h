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

/// The scale that an affine matrix has besides the given rotation.
Vec3 ScaleOf(const Mat4& matrix, const Quat& rotation);

/// "#1FA7A0" or "#1FA7A0CC"; false leaves the colour as it was.
bool ParseColour(const char* text, Colour& colour);

}  // namespace Tavro::Engine
