#pragma once

#include "engine/canvas/graphic.h"
#include "engine/render/sprite.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {

/// How a sprite fills its rectangle: stretched; with its borders unstretched; only a part of it, as a gauge;
/// repeated in its own size, from the middle of the upper edge; or unstretched and cut off where it is too large.
TAVRO_ENUM(ImageKind, uint8_t, Simple, Sliced, Filled, Tiled, Cover)
TAVRO_ENUM(FillMethod, uint8_t, Horizontal, Vertical, Radial360)

/// Shows a sprite, or a plain rectangle without one.
class CanvasImage : public Graphic, public ILayoutContent {
public:
    const Asset<Engine::Sprite>& Sprite() const { return _sprite; }
    void SetSprite(Asset<Engine::Sprite> sprite);
    /// Shown in the place of the sprite until it is null again.
    void SetOverrideSprite(Asset<Engine::Sprite> sprite);
    const Asset<Engine::Sprite>& ShownSprite() const { return _override ? _override : _sprite; }
    /// Takes the size of the shown sprite.
    void SetNativeSize();

    ImageKind Kind() const { return _kind; }
    void SetKind(ImageKind kind);
    /// Simple and filled ones stay inside their rectangle instead of being stretched.
    void SetKeepsAspect(bool keeps);

    FillMethod Method() const { return _method; }
    /// Where the filling starts. Horizontal: left, right; vertical: bottom, top; radial: bottom, right, top, left.
    void SetFill(FillMethod method, int origin, bool clockwise = true);
    float FillAmount() const { return _amount; }
    void SetFillAmount(float amount);

    LayoutSize DesiredSize(Axis axis) const override;
    void Paint(Painter& painter, const Rect& place) override;
    Rect Drawn(const Rect& place) const override;

    static void Describe(Type<CanvasImage>& type);

private:
    Rect FittedIn(const Rect& place) const;
    /// Sets what the sprite is drawn with where a pixel of it takes so much of a unit, and tells its place there.
    Rect SetDrawing(Painter& painter, const Engine::Sprite& sprite, float unitsPerPixel);
    void PaintSliced(Painter& painter, const Rect& place, const Engine::Sprite& sprite);
    void PaintTiled(Painter& painter, const Rect& place, const Engine::Sprite& sprite);
    void PaintCover(Painter& painter, const Rect& place, const Engine::Sprite& sprite);
    void PaintFilled(Painter& painter, const Rect& place, const Rect& uv) const;
    void PaintRadial(Painter& painter, const Rect& place, const Rect& uv) const;

    Asset<Engine::Sprite> _sprite, _override;
    Vec4 _reach{0};  // left, bottom, right, top: how far it goes beyond the rectangle, as a shadow does
    ImageKind _kind = ImageKind::Simple;
    bool _keepsAspect = false;
    FillMethod _method = FillMethod::Radial360;
    int _origin = 0;
    bool _clockwise = true;
    float _amount = 1;
    float _scaleBefore = 0;  // of the sprite, when it was last drawn
};

/// Shows a texture, or a part of it.
class RawImage : public Graphic {
public:
    const Asset<Engine::Texture>& Texture() const { return _texture; }
    void SetTexture(Asset<Engine::Texture> texture);
    const Rect& Uv() const { return _uv; }
    /// Takes the size of the texture's part.
    void SetNativeSize();

    void Paint(Painter& painter, const Rect& place) override;

    static void Describe(Type<RawImage>& type);

private:
    Asset<Engine::Texture> _texture;
    Rect _uv{0, 0, 1, 1};
};

}  // namespace Tavro::Engine
