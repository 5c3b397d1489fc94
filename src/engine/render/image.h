#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/math.h"

namespace Tavro::Engine {

template <class T>
class Type;

/// Eight bits a channel, as meshes and pictures hold colours.
struct Colour32 {
    uint8_t R = 0, G = 0, B = 0, A = 0;

    constexpr Colour32() = default;
    constexpr Colour32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : R(r), G(g), B(b), A(a) {}
    explicit Colour32(const Colour& colour);
    Colour ToColour() const { return Colour(R, G, B, A) / 255.0f; }
    friend bool operator==(const Colour32&, const Colour32&) = default;
};

/// A rectangle by its lower left corner and size.
struct Rect {
    float X = 0, Y = 0, Width = 0, Height = 0;

    float Right() const { return X + Width; }
    float Top() const { return Y + Height; }
    Vec2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    bool Contains(const Vec2& point) const {
        return point.x >= X && point.x < Right() && point.y >= Y && point.y < Top();
    }
    friend bool operator==(const Rect&, const Rect&) = default;

    static void Describe(Type<Rect>& type);
};

/// A picture in memory. Row 0 is the lowest, as everywhere in the engine; alpha is straight.
struct Image {
    int Width = 0, Height = 0;
    std::vector<Colour32> Pixels;

    Image() = default;
    Image(int width, int height, Colour32 fill = {})
        : Width(width), Height(height), Pixels(static_cast<size_t>(width) * static_cast<size_t>(height), fill) {}

    Colour32& At(int x, int y) {
        return Pixels[static_cast<size_t>(y) * static_cast<size_t>(Width) + static_cast<size_t>(x)];
    }
    const Colour32& At(int x, int y) const { return const_cast<Image*>(this)->At(x, y); }

    /// A smaller copy, in which each pixel is the mean of those that it covers.
    Image Shrunk(int width, int height) const;

    /// None when the data is no PNG, is broken or larger than any picture of ours.
    static std::optional<Image> ReadPng(std::span<const uint8_t> data);
    /// Makes the folders on the way; false when the file can't be written.
    bool WritePng(const std::filesystem::path& file) const;
};

}  // namespace Tavro::Engine
