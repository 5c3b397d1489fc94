#pragma once

#include <vector>

#include "engine/core/fields.h"

namespace Tavro::Engine {

/// A value that changes over time, through keys with a slope on each side. Before the first and after the last key it
/// stands still.
class Curve {
public:
    struct Key {
        float Time = 0, Value = 0;
        float SlopeIn = 0, SlopeOut = 0;
    };

    Curve() = default;
    Curve(float constant) : _keys{{0, constant}} {}
    explicit Curve(std::vector<Key> keys);

    /// Straight from one value to another.
    static Curve Line(float startTime, float startValue, float endTime, float endValue);
    /// Through points of time and value, softly: each key's slope leads from its neighbour to the next.
    static Curve Through(const std::vector<Vec2>& points);

    /// 0 when there are no keys.
    float Evaluate(float time) const;
    /// The time of the last key.
    float Length() const { return _keys.empty() ? 0 : _keys.back().Time; }
    const std::vector<Key>& Keys() const { return _keys; }

private:
    std::vector<Key> _keys;  // by time
};

/// A colour that changes from 0 to 1, evenly between its keys.
class Gradient {
public:
    struct Key {
        float Time = 0;
        Colour Tint{1};
    };

    Gradient() = default;
    Gradient(const Colour& constant) : _keys{{0, constant}} {}
    explicit Gradient(std::vector<Key> keys);

    /// White when there are no keys.
    Colour Evaluate(float time) const;
    const std::vector<Key>& Keys() const { return _keys; }

private:
    std::vector<Key> _keys;
};

/// In files: 2, or [[0, 1], [0.5, 2]] for a soft curve through points, or [[0, 1, 0, 3], ...] with the slopes before
/// and after each key.
template <>
struct FieldTraits<Curve> : PlainField {
    static void Read(Curve& curve, const Foundation::Json& json, FieldReader& reader);
};

/// In files: "#FFFFFF", or [[0, "#FFFFFF"], [1, "#FFFFFF00"]].
template <>
struct FieldTraits<Gradient> : PlainField {
    static void Read(Gradient& gradient, const Foundation::Json& json, FieldReader& reader);
};

}  // namespace Tavro::Engine
