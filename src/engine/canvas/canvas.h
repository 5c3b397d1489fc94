#pragma once

#include "engine/canvas/canvas_content.h"
#include "engine/input/pointer_caster.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"

namespace Tavro::Engine {

/// Overlay: over the whole picture, a unit of the world is a pixel, the origin at the bottom left. Camera: fills the
/// view of a camera at some distance, among the things that it sees. World: stands where its object stands.
TAVRO_ENUM(CanvasMode, uint8_t, Overlay, Camera, World)

/// The root of a tree of rectangles, and what draws the graphics in it, later siblings over earlier ones. Below another
/// canvas it belongs to that one, unless it has an order of its own.
class Canvas : public Component {
public:
    CanvasMode Mode() const { return _mode; }
    void SetMode(CanvasMode mode);
    /// For the modes Camera and World: what looks at it. Without one, the main camera.
    Engine::Camera* Camera() const;
    bool HasOwnCamera() const { return static_cast<bool>(_camera); }
    void SetCamera(Engine::Camera* camera) { _camera = camera; }
    float PlaneDistance() const { return _planeDistance; }

    /// Canvases with a higher one stand over those with a lower one; of equal ones the one that was enabled later.
    int Order() const { return _order; }
    void SetOrder(int order);
    /// For one below another: whether its tree has a place of its own among all canvases.
    bool HasOwnOrder() const { return _hasOwnOrder || IsRoot(); }
    void SetHasOwnOrder(bool has);

    /// Its own graphics that take hits at a place on the screen, topmost first.
    std::vector<PointerHit> Cast(const Vec2& screen);

    /// Itself, or the canvas at the top of the tree that it is in.
    const Canvas& Root() const;
    bool IsRoot() const { return &Root() == this; }
    /// Screen pixels for a unit of its rectangles.
    float ScaleFactor() const { return Root()._scaleFactor; }

    /// The canvas that an object stands on.
    static Canvas* Of(const SceneObject& object) { return object.GetInParents<Canvas>(true); }

    static void Describe(Type<Canvas>& type);

private:
    friend class CanvasSystem;

    void OnCreate() override { FitToScreen(); }
    void OnEnable() override;
    void OnDisable() override;

    void FitToScreen();
    PixelGrid Grid() const;
    void DrawAnew();
    void Follow();
    /// Draws it anew if anything has changed, and tells whether it did.
    bool Refresh();

    CanvasMode _mode = CanvasMode::Overlay;
    Ref<Engine::Camera> _camera;
    float _planeDistance = 100;
    int _order = 0;
    bool _hasOwnOrder = false;
    float _textScale = 1;  // World: how many pixels a unit takes in the pictures of its texts and sprites

    float _scaleFactor = 1;
    CanvasContent _content;
    TriangleBatch _overlay;
    Ref<BatchRenderer> _renderer;  // of the other modes
};

/// Where a place on the screen lies on the plane of an object on a canvas, in the object's own space.
Vec2 ScreenToLocal(const SceneObject& object, const Vec2& screen);
/// The pixel at which a place on a canvas is seen.
Vec2 CanvasToScreen(const SceneObject& object, const Vec3& world);

/// The axis of an object, 0 or 1, along which a way on the screen mostly runs.
int MainAxisOf(const SceneObject& object, const Vec2& fromScreen, const Vec2& toScreen);

/// Keeps a canvas at a reference size whatever the screen's is.
class CanvasScaler : public Component {
public:
    /// 0 keeps the reference width, 1 the height, between them a mixture.
    float Match() const { return _match; }
    void SetMatch(float match) { _match = match; }
    const Vec2& ReferenceSize() const { return _referenceSize; }
    void SetReferenceSize(const Vec2& size) { _referenceSize = size; }

    float ScaleFor(const Vec2& screen) const;

    static void Describe(Type<CanvasScaler>& type);

private:
    Vec2 _referenceSize{1080, 1920};
    float _match = 0;
    bool _keepsWhole = false;  // instead of matching: never narrower nor lower than the reference
};

}  // namespace Tavro::Engine
