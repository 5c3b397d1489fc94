#pragma once

#include <cmath>
#include <cstdint>
#include <limits>

namespace Tavro::Gameplay::Halvane {

/// A point or direction on the battle field. Every operation rounds to single precision, in the written order: both
/// sides of a battle must get the same bits.
struct Vector2 {
    float X = 0.0f;
    float Y = 0.0f;

    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend Vector2 operator*(Vector2 a, float s) { return {a.X * s, a.Y * s}; }
    friend bool operator==(Vector2, Vector2) = default;

    Vector2& operator+=(Vector2 b) { return *this = *this + b; }

    bool IsZero() const { return X == 0.0f && Y == 0.0f; }
    float Length() const { return std::sqrt(X * X + Y * Y); }

    /// The same direction with length 1; a vector too short to have a direction stays as it is.
    Vector2 Normalized() const {
        const float length = Length();
        if (length < std::numeric_limits<float>::epsilon()) return *this;
        const float scale = 1.0f / length;
        return {X * scale, Y * scale};
    }
};

inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }

/// The integer part, toward zero. What no int32 can hold becomes the nearest one that can, and what is not a number 0:
/// a plain cast would leave both to the processor.
inline int32_t TruncateToInt(float value) {
    if (std::isnan(value)) return 0;
    if (value >= 2147483648.0f) return std::numeric_limits<int32_t>::max();
    if (value <= -2147483648.0f) return std::numeric_limits<int32_t>::min();
    return static_cast<int32_t>(value);
}

}  // namespace Tavro::Gameplay::Halvane
