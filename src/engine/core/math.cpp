#include "engine/core/math.h"

#include <algorithm>
#include <cmath>
#include <cstring>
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
