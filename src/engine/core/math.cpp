#define GLM_ENABLE_EXPERIMENTAL  // the rotation between two directions

#include "engine/core/math.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <glm/gtc/noise.hpp>
#include <glm/gtx/quaternion.hpp>
#include <glm/trigonometric.hpp>

namespace Tavro::Engine {

Quat FromEuler(const Vec3& degrees) {
    const Vec3 half = glm::radians(degrees) * 0.5f;
    const Quat x(std::cos(half.x), std::sin(half.x), 0, 0);
    const Quat y(std::cos(half.y), 0, std::sin(half.y), 0);
    const Quat z(std::cos(half.z), 0, 0, std::sin(half.z));
    return y * x * z;
}

Vec3 ToEuler(const Quat& rotation) {
    const glm::mat3 m = glm::mat3_cast(rotation);  // m[column][row]
    const float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
    Vec3 angles(std::asin(sinX), 0, 0);
    if (std::abs(sinX) < 0.999999f) {
        angles.y = std::atan2(m[2][0], m[2][2]);
        angles.z = std::atan2(m[0][1], m[1][1]);
    } else {  // looking straight up or down, one of the two is enough
        angles.y = std::atan2(-m[0][2], m[0][0]);
    }
    angles = glm::degrees(angles);
    for (int i = 0; i < 3; ++i) {
        if (angles[i] < 0) angles[i] += 360;
    }
    return angles;
}

Quat LookRotation(const Vec3& forward, const Vec3& up) {
    const float length = glm::length(forward);
    if (!(length > 1e-12f)) return {1, 0, 0, 0};
    const Vec3 z = forward / length;
    Vec3 x = glm::cross(up, z);
    if (glm::dot(x, x) < 1e-12f) x = glm::cross(std::abs(z.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(0, 0, z.y > 0 ? -1 : 1), z);
    x = glm::normalize(x);
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

Quat AngleAxis(float degrees, const Vec3& axis) {
    const float length = glm::length(axis);
    return length > 0 ? glm::angleAxis(glm::radians(degrees), axis / length) : Quat(1, 0, 0, 0);
}

void ToAngleAxis(const Quat& rotation, float& degrees, Vec3& axis) {
    const float sine = glm::length(Vec3(rotation.x, rotation.y, rotation.z));
    degrees = glm::degrees(2 * std::atan2(sine, rotation.w));
    axis = sine > 1e-6f ? Vec3(rotation.x, rotation.y, rotation.z) / sine : Vec3(1, 0, 0);
}

Quat FromToRotation(const Vec3& from, const Vec3& to) {
    if (glm::dot(from, from) < 1e-12f || glm::dot(to, to) < 1e-12f) return {1, 0, 0, 0};
    return glm::rotation(glm::normalize(from), glm::normalize(to));
}

float AngleBetween(const Quat& a, const Quat& b) {
    const float cosine = std::min(std::abs(glm::dot(a, b)), 1.0f);
    return cosine > 1 - 1e-6f ? 0 : glm::degrees(2 * std::acos(cosine));
}

float AngleBetween(const Vec3& a, const Vec3& b) {
    const float lengths = std::sqrt(glm::dot(a, a) * glm::dot(b, b));
    return lengths < 1e-15f ? 0 : glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)));
}

float SignedAngle(const Vec3& a, const Vec3& b, const Vec3& axis) {
    const float angle = AngleBetween(a, b);
    return glm::dot(axis, glm::cross(a, b)) < 0 ? -angle : angle;
}

Quat Lerp(const Quat& from, const Quat& to, float ratio) {
    const float share = std::clamp(ratio, 0.0f, 1.0f);
    return glm::normalize(from * (1 - share) + to * (glm::dot(from, to) < 0 ? -share : share));
}

Quat Slerp(const Quat& from, const Quat& to, float ratio) {
    return glm::slerp(from, to, std::clamp(ratio, 0.0f, 1.0f));
}

Quat RotateTowards(const Quat& from, const Quat& to, float atMostDegrees) {
    const float angle = AngleBetween(from, to);
    return angle <= atMostDegrees ? to : glm::slerp(from, to, atMostDegrees / angle);
}

float MoveTowards(float from, float to, float atMost) {
    return std::abs(to - from) <= atMost ? to : from + std::copysign(atMost, to - from);
}

Vec3 MoveTowards(const Vec3& from, const Vec3& to, float atMost) {
    const float distance = glm::distance(from, to);
    return distance <= atMost ? to : from + (to - from) * (atMost / distance);
}

float Repeat(float value, float length) {
    return length > 0 ? std::clamp(value - std::floor(value / length) * length, 0.0f, length) : 0;
}

float PingPong(float value, float length) { return length - std::abs(Repeat(value, length * 2) - length); }

float LerpAngle(float from, float to, float ratio) {
    float way = Repeat(to - from, 360);
    if (way > 180) way -= 360;
    return from + way * std::clamp(ratio, 0.0f, 1.0f);
}

Vec3 ProjectOnPlane(const Vec3& vector, const Vec3& normal) {
    const float square = glm::dot(normal, normal);
    return square < 1e-12f ? vector : vector - normal * (glm::dot(vector, normal) / square);
}

bool IsClose(const Vec3& a, const Vec3& b) { return glm::dot(a - b, a - b) < 1e-10f; }

float PerlinNoise(float x, float y) { return std::clamp(glm::perlin(Vec2(x, y)) * 0.5f + 0.5f, 0.0f, 1.0f); }

Vec3 ScaleOf(const Mat4& matrix, const Quat& rotation) {
    const glm::mat3 unrotated = glm::transpose(glm::mat3_cast(rotation)) * glm::mat3(matrix);
    return {unrotated[0][0], unrotated[1][1], unrotated[2][2]};
}

bool ParseColour(const char* text, Colour& colour) {
    const size_t length = std::strlen(text);
    if (text[0] != '#' || (length != 7 && length != 9)) return false;
    uint32_t value = 0;
    for (size_t i = 1; i < length; ++i) {
        const char c = text[i];
        const int digit = c >= '0' && c <= '9'   ? c - '0'
                          : c >= 'a' && c <= 'f' ? c - 'a' + 10
                          : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                                 : -1;
        if (digit < 0) return false;
        value = value << 4 | static_cast<uint32_t>(digit);
    }
    if (length == 7) value = value << 8 | 0xFF;
    for (int i = 0; i < 4; ++i)
        colour[i] = static_cast<float>(value >> (24 - 8 * i) & 0xFF) / 255.0f;
    return true;
}

}  // namespace Tavro::Engine
