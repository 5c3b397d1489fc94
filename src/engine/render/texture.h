#pragma once

#include <string>
#include <vector>

#include "engine/core/assets.h"
#include "engine/render/gpu_copy.h"
#include "engine/render/image.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {

TAVRO_ENUM(TextureWrap, uint8_t, Clamp, Repeat)
TAVRO_ENUM(TextureFilter, uint8_t, Smooth, Nearest)
/// The picture of a volume is a column of square slices, that of a cube one of its six faces (+X, -X, +Y, -Y, +Z, -Z);
/// the first is the lowest.
TAVRO_ENUM(TextureShape, uint8_t, Flat, Volume, Cube)

/// A picture that shaders read. Coordinates start at the lower left corner. Shaders see its colours premultiplied by
/// their alpha.
class Texture {
public:
    std::string Name;
    TextureWrap Wrap = TextureWrap::Clamp;
    TextureFilter Filter = TextureFilter::Smooth;
    TextureShape Shape = TextureShape::Flat;
    bool Mipmaps = false;  // for surfaces seen at a distance

    explicit Texture(Engine::Image image, std::string name = {}) : Name(std::move(name)), _image(std::move(image)) {}

    /// Something that cameras draw into; its pixels are on the back-end's side only.
    static Asset<Texture> Target(int width, int height, std::string name = {});
    /// The same without depth, for full-screen passes.
    static Asset<Texture> ColourTarget(int width, int height, std::string name = {});
    bool IsTarget() const { return _isTarget; }
    /// The depth texture of a target, if it has one: 0 at the near plane, 1 at the far one.
    const Asset<Texture>& Depth() const { return _depth; }
    bool IsDepth() const { return _isDepth; }

    int Width() const { return _image.Width; }
    int Height() const { return _image.Height; }
    const Engine::Image& Image() const { return _image; }

    /// Copies a picture into this one, its lower left corner at (x, y); what lies outside is left out. Only the changed
    /// rows go to the back-end again.
    void Paste(const Engine::Image& part, int x, int y);

    /// A copy of a part of it.
    Engine::Image Cut(int x, int y, int width, int height) const;

    /// A single pixel, white or see-through.
    static const Asset<Texture>& White();
    static const Asset<Texture>& Clear();

    // The back-end's own.
    mutable GpuSlot Gpu;
    /// The rows changed since the back-end last asked; from >= to when none.
    struct Rows {
        int From = 0, To = 0;
    };
    Rows TakeChangedRows() const;

private:
    Engine::Image _image;
    bool _isTarget = false, _isDepth = false;
    Asset<Texture> _depth;
    mutable Rows _changed;
};

}  // namespace Tavro::Engine
