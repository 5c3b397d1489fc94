/*
 * Evaluates curves and gradients over time and reads both from content files. The constructors
 * that take a list sort it by time, and Evaluate relies on that order to find the two keys around
 * a moment by binary search. Curves blend with the slopes of their keys, gradients in a straight
 * line. The readers accept a constant or a list of keys and raise a ContentError through the
 * reader for other shapes.
 */
#include "engine/core/curve.h"

#include <algorithm>

namespace Tavro::Engine {

namespace {

template <class Key>
std::vector<Key> ByTime(std::vector<Key> keys) {
    // Stable, so keys of equal time keep the order in which they were given. Two keys at time 1
    // with values 0 and 5 make a jump: just before 1 the curve nears 0, and from 1 on it starts at
    // 5.
    std::stable_sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.Time < b.Time; });
    return keys;
}

/// The first key after that time, or the end.
template <class Key>
auto KeyAfter(const std::vector<Key>& keys, float time) {
    return std::upper_bound(keys.begin(), keys.end(), time, [](float at, const Key& key) { return at < key.Time; });
}

}  // namespace

Curve::Curve(std::vector<Key> keys) : _keys(ByTime(std::move(keys))) {}

Curve Curve::Line(float startTime, float startValue, float endTime, float endValue) {
    // Without a positive length the slope is 0, which avoids a division by zero.
    const float slope = endTime > startTime ? (endValue - startValue) / (endTime - startTime) : 0;
    return Curve({{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}});
}

Curve Curve::Through(const std::vector<Vec2>& points) {
    std::vector<Key> keys;
    for (size_t i = 0; i < points.size(); ++i) {
        // The first and last points stand in for their own missing neighbour. For (0, 0), (1, 2),
        // (4, 3) the slopes are 2 / 1 = 2, 3 / 4 = 0.75 and 1 / 3. Neighbours are taken in list
        // order, so the points should already be in order of time.
        const Vec2 before = points[i > 0 ? i - 1 : i], after = points[std::min(i + 1, points.size() - 1)];
        const float slope = after.x > before.x ? (after.y - before.y) / (after.x - before.x) : 0;
        keys.push_back({points[i].x, points[i].y, slope, slope});
    }
    return Curve(std::move(keys));
}

float Curve::Evaluate(float time) const {
    if (_keys.empty()) return 0;
    const auto next = KeyAfter(_keys, time);
    if (next == _keys.begin()) return _keys.front().Value;
    if (next == _keys.end()) return _keys.back().Value;
    const Key &from = *(next - 1), &to = *next;
    // Never 0: the search gives from.Time <= time < to.Time, even when keys share a time.
    const float length = to.Time - from.Time;
    const float t = (time - from.Time) / length, t2 = t * t, t3 = t2 * t;
    // A cubic Hermite blend. Slopes are per unit of time while t runs from 0 to 1, hence the
    // factor length. For Line(0, 0, 2, 4) at time 1, t is 0.5 and the terms are 0 + 0.5 + 2 - 0.5
    // = 2, which lies on the line.
    return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * length * from.SlopeOut +
           (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * length * to.SlopeIn;
}

Gradient::Gradient(std::vector<Key> keys) : _keys(ByTime(std::move(keys))) {}

Colour Gradient::Evaluate(float time) const {
    if (_keys.empty()) return Colour(1);
    const auto next = KeyAfter(_keys, time);
    if (next == _keys.begin()) return _keys.front().Tint;
    if (next == _keys.end()) return _keys.back().Tint;
    const Key &from = *(next - 1), &to = *next;
    return glm::mix(from.Tint, to.Tint, (time - from.Time) / (to.Time - from.Time));
}

void FieldTraits<Curve>::Read(Curve& curve, const Foundation::Json& json, FieldReader& reader) {
    if (json.IsNumber()) {
        curve = Curve(static_cast<float>(json.AsNumber()));
        return;
    }
    std::vector<Curve::Key> keys;
    std::vector<Vec2> points;
    for (const auto& item : json.Items()) {
        std::vector<float> numbers;
        FieldTraits<std::vector<float>>::Read(numbers, item, reader);
        if (numbers.size() == 2) {
            points.emplace_back(numbers[0], numbers[1]);
        } else if (numbers.size() == 4) {
            keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
        } else {
            reader.Fail("a key has a time and a value, and perhaps two slopes");
        }
    }
    // Equal means both lists are empty or both are filled, so an empty list fails as well as a mix
    // of points and keys with slopes.
    if (keys.empty() == points.empty()) reader.Fail("a number, or keys of one kind, expected");
    curve = keys.empty() ? Curve::Through(points) : Curve(std::move(keys));
}

void FieldTraits<Gradient>::Read(Gradient& gradient, const Foundation::Json& json, FieldReader& reader) {
    if (json.IsString()) {
        Colour constant(1);
        FieldTraits<Colour>::Read(constant, json, reader);
        gradient = Gradient(constant);
        return;
    }
    std::vector<Gradient::Key> keys;
    for (const auto& item : json.Items()) {
        if (item.Items().size() != 2) reader.Fail("a key has a time and a colour");
        Gradient::Key key;
        FieldTraits<float>::Read(key.Time, item.Items()[0], reader);
        FieldTraits<Colour>::Read(key.Tint, item.Items()[1], reader);
        keys.push_back(key);
    }
    if (keys.empty()) reader.Fail("a colour, or a list of times and colours, expected");
    gradient = Gradient(std::move(keys));
}

}  // namespace Tavro::Engine
