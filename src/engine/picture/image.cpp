#include "engine/picture/image.h"

#include <png.h>

#include <algorithm>
#include <cmath>

#include "engine/core/type_registry.h"

namespace Tavro::Engine {

namespace {

constexpr png_uint_32 LargestSide = 8192;

uint8_t ToByte(float channel) { return static_cast<uint8_t>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255.0f)); }

}  // namespace

Colour32::Colour32(const Colour& colour)
    : R(ToByte(colour.r)), G(ToByte(colour.g)), B(ToByte(colour.b)), A(ToByte(colour.a)) {}

void Rect::Describe(Type<Rect>& type) {
    type.Field("x", &Rect::X).Field("y", &Rect::Y).Field("width", &Rect::Width).Field("height", &Rect::Height);
}

std::optional<Image> Image::ReadPng(std::span<const uint8_t> data) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, data.data(), data.size())) return std::nullopt;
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
