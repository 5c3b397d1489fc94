/*
 * Turns float colours into bytes, shrinks pictures and carries them to and from PNG. Shrinking
 * goes by area: Shares works out for one axis which pixels of the long line fall under each pixel
 * of the short one and how much each weighs, and Shrunk uses one such table for the columns and
 * one for the rows. PNG goes through libpng's simplified interface with a negative row stride,
 * because files start with the top row and Pixels with the lowest.
 */
#include "engine/render/image.h"

#include <png.h>

#include <algorithm>
#include <cmath>

#include "engine/core/type_registry.h"

namespace Tavro::Engine {

namespace {

// Tested once the header is read and before pixels are allocated, so a tiny file that claims a
// huge size costs no memory.
constexpr png_uint_32 LargestSide = 8192;

// Clamped before the cast, since channels brighter than 1 would otherwise wrap. 0.5 gives 127.5,
// which rounds to 128.
uint8_t ToByte(float channel) { return static_cast<uint8_t>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255.0f)); }

}  // namespace

Colour32::Colour32(const Colour& colour)
    : R(ToByte(colour.r)), G(ToByte(colour.g)), B(ToByte(colour.b)), A(ToByte(colour.a)) {}

void Rect::Describe(Type<Rect>& type) {
    type.Field("x", &Rect::X).Field("y", &Rect::Y).Field("width", &Rect::Width).Field("height", &Rect::Height);
}

namespace {

/// What the pixels of a shrunk line take from the long one.
struct Shares {
    struct Share {
        int First;  // of the long line's pixels
        size_t Start, Count;
    };
    std::vector<Share> Each;
    std::vector<float> Weights;  // of all; a vector for each would take longer than the mixing

    // Five pixels shrunk to two make a step of 2.5. The first takes pixels 0, 1 and half of 2,
    // with weights 0.4, 0.4 and 0.2; the second starts at pixel 2 again with 0.2, 0.4 and 0.4.
    Shares(int length, int shrunk) {
        const float step = static_cast<float>(length) / static_cast<float>(shrunk);
        for (int i = 0; i < shrunk; ++i) {
            const float from = static_cast<float>(i) * step, to = from + step;
            const auto first = static_cast<int>(from);
            const size_t start = Weights.size();
            // The test against length matters when rounding puts the last `to` slightly past the
            // end.
            for (int pixel = first; pixel < length && static_cast<float>(pixel) < to; ++pixel) {
                const float covered =
                    std::min(to, static_cast<float>(pixel + 1)) - std::max(from, static_cast<float>(pixel));
                Weights.push_back(covered / step);
            }
            Each.push_back({first, start, Weights.size() - start});
        }
    }
    std::span<const float> WeightsOf(const Share& share) const {
        return std::span(Weights).subspan(share.Start, share.Count);
    }
};

}  // namespace

Image Image::Shrunk(int width, int height) const {
    // The rows that make one are mixed first, then that line is shrunk; colours count as much as they are seen.
    struct Sum {
        float R = 0, G = 0, B = 0, A = 0;
    };
    const Shares columns(Width, width), rows(Height, height);
    const auto toByte = [](float value) { return static_cast<uint8_t>(value + 0.5f); };
    Image result(width, height);
    std::vector<Sum> line;
    for (int y = 0; y < height; ++y) {
        line.assign(static_cast<size_t>(Width), {});
        const auto& mixed = rows.Each[static_cast<size_t>(y)];
        // Rows lie one after another in Pixels, so this pointer runs on from the end of one row
        // into the next, Width pixels for each weight.
        const Colour32* pixel = &At(0, mixed.First);
        for (const float weight : rows.WeightsOf(mixed)) {
            for (Sum& sum : line) {
                const auto [r, g, b, a] = *pixel++;
                // Weighting by alpha keeps unseen colours out: opaque red mixed evenly with clear
                // black stays full red, at alpha 128.
                const float seen = weight * a;
                sum = {sum.R + r * seen, sum.G + g * seen, sum.B + b * seen, sum.A + seen};
            }
        }
        Colour32* made = &result.At(0, y);
        for (const auto& share : columns.Each) {
            const Sum* part = &line[static_cast<size_t>(share.First)];
            Sum sum;
            for (const float weight : columns.WeightsOf(share)) {
                const auto [r, g, b, a] = *part++;
                sum = {sum.R + r * weight, sum.G + g * weight, sum.B + b * weight, sum.A + a * weight};
            }
            // Undoes the weighting by alpha. The lower limit avoids a division by zero where
            // everything is clear.
            const float perSeen = 1 / std::max(sum.A, 1e-3f);
            *made++ = {toByte(sum.R * perSeen), toByte(sum.G * perSeen), toByte(sum.B * perSeen), toByte(sum.A)};
        }
    }
    return result;
}

std::optional<Image> Image::ReadPng(std::span<const uint8_t> data) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, data.data(), data.size())) return std::nullopt;
    if (png.width > LargestSide || png.height > LargestSide) {
        png_image_free(&png);
        return std::nullopt;
    }
    // Set after the header is read, as that fills in the file's own format; libpng then converts
    // to RGBA.
    png.format = PNG_FORMAT_RGBA;
    Image image(static_cast<int>(png.width), static_cast<int>(png.height));
    const int lowestRowFirst = -image.Width * 4;
    if (!png_image_finish_read(&png, nullptr, image.Pixels.data(), lowestRowFirst, nullptr)) return std::nullopt;
    return image;
}

bool Image::WritePng(const std::filesystem::path& file) const {
    std::error_code error;
    // A failure here isn't reported by itself: the write below then fails too.
    std::filesystem::create_directories(file.parent_path(), error);
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(Width);
    png.height = static_cast<png_uint_32>(Height);
    png.format = PNG_FORMAT_RGBA;
    return png_image_write_to_file(&png, file.c_str(), 0, Pixels.data(), -Width * 4, nullptr) != 0;
}

}  // namespace Tavro::Engine
