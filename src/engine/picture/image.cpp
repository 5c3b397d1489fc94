/*
 * Reads and writes PNG files through libpng's simplified interface and scales pictures down, with
 * four bytes a pixel. Both PNG functions pass a negative row stride, so the rows of an Image run
 * from the bottom up. Shrinking averages in floats and comes back to bytes through Colour32's
 * constructor, which clamps and rounds.
 */
#include "engine/picture/image.h"

#include <png.h>

#include <algorithm>
#include <cmath>

#include "engine/core/type_registry.h"

namespace Tavro::Engine {

namespace {

constexpr png_uint_32 LargestSide = 8192;

// Clamping comes first so that the cast can't wrap: 1.2 gives 255, and 0.5 gives 127.5, which
// rounds to 128.
uint8_t ToByte(float channel) { return static_cast<uint8_t>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255.0f)); }

}  // namespace

Colour32::Colour32(const Colour& colour)
    : R(ToByte(colour.r)), G(ToByte(colour.g)), B(ToByte(colour.b)), A(ToByte(colour.a)) {}

void Rect::Describe(Type<Rect>& type) {
    type.Field("x", &Rect::X).Field("y", &Rect::Y).Field("width", &Rect::Width).Field("height", &Rect::Height);
}

// Averages the area that each new pixel covers. From 5 columns to 2 the step is 2.5, so the first
// takes columns 0, 1 and half of 2. Both sizes must be above zero.
Image Image::Shrunk(int width, int height) const {
    Image result(width, height);
    const Vec2 step(static_cast<float>(Width) / static_cast<float>(width),
                    static_cast<float>(Height) / static_cast<float>(height));
    // The part of a pixel that lies between two places.
    const auto covered = [](int pixel, float from, float to) {
        return std::min(to, static_cast<float>(pixel + 1)) - std::max(from, static_cast<float>(pixel));
    };
    for (int y = 0; y < height; ++y) {
        const float bottom = static_cast<float>(y) * step.y, top = bottom + step.y;
        for (int x = 0; x < width; ++x) {
            const float left = static_cast<float>(x) * step.x, right = left + step.x;
            Vec3 colour(0);
            float alpha = 0, all = 0;
            // Rounding can put the last top slightly beyond Height; the bound on the row keeps At
            // inside the picture.
            for (int row = static_cast<int>(bottom); row < Height && static_cast<float>(row) < top; ++row) {
                for (int column = static_cast<int>(left); column < Width && static_cast<float>(column) < right;
                     ++column) {
                    const float share = covered(row, bottom, top) * covered(column, left, right);
                    const Colour32& pixel = At(column, row);
                    // Colours are weighted by alpha, so the hidden colour of a clear pixel doesn't
                    // bleed into its neighbours.
                    const float visible = share * static_cast<float>(pixel.A);
                    colour += Vec3(pixel.R, pixel.G, pixel.B) * visible;
                    alpha += visible;
                    all += share;
                }
            }
            // One opaque red pixel and one clear pixel give full red with alpha 127.5, stored as
            // 128. With no alpha at all the pixel stays as constructed, which also avoids dividing
            // by zero.
            if (alpha > 0) result.At(x, y) = Colour32(Colour(colour / alpha, alpha / all) / 255.0f);
        }
    }
    return result;
}

std::optional<Image> Image::ReadPng(std::span<const uint8_t> data) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, data.data(), data.size())) return std::nullopt;
    // Checked before the pixels are allocated. Leaving here skips png_image_finish_read, which
    // would have released libpng's state, so it is freed by hand.
    if (png.width > LargestSide || png.height > LargestSide) {
        png_image_free(&png);
        return std::nullopt;
    }
    png.format = PNG_FORMAT_RGBA;
    Image image(static_cast<int>(png.width), static_cast<int>(png.height));
    const int lowestRowFirst = -image.Width * 4;
    if (!png_image_finish_read(&png, nullptr, image.Pixels.data(), lowestRowFirst, nullptr)) return std::nullopt;
    return image;
}

bool Image::WritePng(const std::filesystem::path& file) const {
    // Taking an error code keeps this from throwing; if the folder is missing afterwards, the
    // write fails and returns false.
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(Width);
    png.height = static_cast<png_uint_32>(Height);
    png.format = PNG_FORMAT_RGBA;
    return png_image_write_to_file(&png, file.c_str(), 0, Pixels.data(), -Width * 4, nullptr) != 0;
}

}  // namespace Tavro::Engine
