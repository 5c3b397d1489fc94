/*
 * Fits a root canvas to the screen or its camera's view, and paints what stands on it into a batch
 * when something has changed. Follow has to bring the content up to date before it is used: Cast
 * calls it itself, Refresh does not. An overlay paints in world units, which are pixels, into its
 * own batch; the other modes paint in the canvas's own space into a BatchRenderer. The free
 * functions and the scaler translate between screen pixels and canvas units.
 */
#include "engine/canvas/canvas.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/canvas/canvas_system.h"
#include "engine/canvas/painter.h"
#include "engine/render/render_system.h"

namespace Tavro::Engine {

namespace {

/// A canvas in the world with a scaler and an orthographic camera of its own is a page: it stands where it is put, but
/// keeps the size of that camera's view, which pans over it.
bool IsPage(const Canvas& root) {
    return root.Mode() == CanvasMode::World && root.HasOwnCamera() && root.Camera()->Orthographic &&
           root.Object().Get<CanvasScaler>();
}

}  // namespace

void Canvas::Describe(Type<Canvas>& type) {
    type.Field("mode", &Canvas::_mode);
    type.Field("camera", &Canvas::_camera);
    type.Field("planeDistance", &Canvas::_planeDistance);
    type.Field("order", &Canvas::_order);
    type.Field("hasOwnOrder", &Canvas::_hasOwnOrder);
    type.Field("textScale", &Canvas::_textScale);
    type.Operation("SetOrder", &Canvas::SetOrder);
}

void Canvas::OnEnable() { Game::Current().System<CanvasSystem>().Add(*this); }

void Canvas::OnDisable() {
    Game::Current().System<CanvasSystem>().Remove(*this);
    if (_renderer) _renderer->SetEnabled(false);
}

void Canvas::SetOrder(int order) {
    _order = order;
    // Copied at once, since a new order alone doesn't make HasChanged report a change and Refresh
    // would not pass it on.
    if (_renderer) _renderer->SortingOrder = order;
}

void Canvas::SetHasOwnOrder(bool has) {
    if (has == _hasOwnOrder) return;
    _hasOwnOrder = has;
    // What stands here moves to or from the content of the canvas above, so the picture and the
    // collected lists both have to be made again.
    DrawAnew();
    Game::Current().System<CanvasSystem>().CollectAnew();
}

std::vector<PointerHit> Canvas::Cast(const Vec2& screen) {
    const bool overlay = Root().Mode() == CanvasMode::Overlay;
    const Engine::Camera* camera = overlay ? nullptr : Camera();
    // A camera that draws into a target, or whose picture doesn't cover the pixel, yields no hits.
    if (!overlay && (!camera || camera->Target || !camera->PixelRect().Contains(screen))) return {};
    Follow();
    const auto met = _content.Cast(overlay ? Ray{Vec3(screen, -1e5f), Vec3(0, 0, 1)} : camera->ScreenRay(screen));
    // One canvas is one thing to all others: its own order holds inside it.
    float distance = std::numeric_limits<float>::max();
    for (const auto& hit : met)
        distance = std::min(distance, hit.Distance);
    std::vector<PointerHit> hits;
    for (const auto& hit : met) {
        hits.push_back({.Object = &hit.Graphic->Object(),
                        .WorldPosition = hit.Point,
                        .WorldNormal = -hit.Graphic->Object().Forward(),
                        .ScreenPosition = screen,
                        .Distance = overlay ? 0 : distance,
                        .CameraDepth = overlay ? PointerHit::Overlay : camera->Depth,
                        .Order = _order});
    }
    return hits;
}

void Canvas::SetMode(CanvasMode mode) {
    _mode = mode;
    DrawAnew();
}

void Canvas::DrawAnew() {
    _content = {};
    // The renderer stays off until Refresh next paints in a mode that needs it.
    if (_renderer) _renderer->SetEnabled(false);
}

Camera* Canvas::Camera() const {
    const Canvas& root = Root();
    return root._camera ? root._camera.Get() : RenderSystem::Current().MainCamera();
}

const Canvas& Canvas::Root() const {
    const Canvas* root = this;
    // The walk doesn't stop at the first canvas found: the last one met on the way up is the root.
    for (const SceneObject* at = Object().Parent(); at; at = at->Parent()) {
        if (const auto* canvas = at->Get<Canvas>()) root = canvas;
    }
    return *root;
}

void Canvas::FitToScreen() {
    if (!IsRoot() || (_mode == CanvasMode::World && !IsPage(*this))) return;
    auto& rectangle = Rectangle::Of(Object());
    const Engine::Camera* camera = _mode == CanvasMode::Overlay ? nullptr : Camera();
    const Rect view = camera ? camera->PixelRect() : Rect{};
    const Vec2 screen = camera ? Vec2(view.Width, view.Height) : Vec2(RenderSystem::Current().Size());
    const auto* scaler = Object().Get<CanvasScaler>();
    _scaleFactor = scaler && scaler->IsEnabled() ? scaler->ScaleFor(screen) : 1;
    // With a width of 540 pixels against a reference of 1080 and a match of 0, the factor is 0.5
    // and the rectangle stays 1080 wide.
    rectangle.SetSize(screen / _scaleFactor);

    SceneObject& object = Object();
    if (!camera) {
        // The object stands at its pivot: for a pivot of 0.5 on 1080 by 1920 pixels that is (540,
        // 960).
        const Vec3 position(screen * rectangle.Pivot(), 0);
        if (object.Position() != position) object.SetPosition(position);
        if (object.LocalScale() != Vec3(_scaleFactor)) object.SetLocalScale(Vec3(_scaleFactor));
        return;
    }
    const SceneObject& viewer = camera->Object();
    // How much the camera sees from bottom to top, for perspective at the plane distance: 60
    // degrees at 100 give about 115.5, so a rectangle 1920 high gets a unit of about 0.06.
    const float height = camera->Orthographic ? 2 * camera->OrthographicSize
                                              : 2 * _planeDistance * std::tan(glm::radians(camera->FieldOfView) / 2);
    const float unit = height / rectangle.Height();
    if (object.LocalScale() != Vec3(unit)) object.SetLocalScale(Vec3(unit));
    if (_mode == CanvasMode::World) return;
    // Zero for a pivot in the middle; a pivot of (0, 0) gives minus half the size, the lower left
    // corner of the view.
    const Vec3 fromCentre((rectangle.Pivot() - 0.5f) * rectangle.Size() * unit, _planeDistance);
    object.SetPosition(viewer.Position() + viewer.Rotation() * fromCentre);
    object.SetRotation(viewer.Rotation());
}

PixelGrid Canvas::Grid() const {
    const Canvas& root = Root();
    if (root._mode == CanvasMode::Overlay) return {.Origin = Vec2(0)};
    const Engine::Camera* camera = Camera();
    if ((root._mode == CanvasMode::World && !IsPage(root)) || !camera) return {.PerUnit = root._textScale};
    const float scale = Object().LossyScale().x / root.Object().LossyScale().x;
    // A page is drawn for where it will be when the camera rests on it.
    const Vec3 pan(IsPage(root) ? camera->Object().Position().x - root.Object().Position().x : 0, 0, 0);
    // The projection takes the camera's position off again, so a page's origin stays the same
    // while its camera pans sideways.
    return {.PerUnit = root._scaleFactor * scale, .Origin = Vec2(camera->WorldToScreen(Object().Position() + pan))};
}

void Canvas::Follow() { _content.Follow(Object(), Game::Current().System<CanvasSystem>().Structure()); }

bool Canvas::Refresh() {
    // HasChanged records the new state as it answers, so a true has to be followed by a paint or
    // the change is lost.
    if (!_content.HasChanged()) return false;
    if (Root()._mode == CanvasMode::Overlay) {
        _content.Paint(_overlay, Mat4(1), Grid());
        return true;
    }
    if (!_renderer) _renderer = Object().Get<BatchRenderer>();  // a copy of a canvas has one already
    if (!_renderer) _renderer = Object().AddComponent<BatchRenderer>();
    _renderer->SetEnabled(true);
    _renderer->SortingOrder = _order;
    _content.Paint(_renderer->Batch, Object().WorldToLocal(), Grid());
    return true;
}

namespace {

/// What looks at the canvas that an object stands on; null for an overlay.
const Camera* ViewerOf(const SceneObject& object) {
    const Canvas* canvas = Canvas::Of(object);
    return canvas && canvas->Root().Mode() != CanvasMode::Overlay ? canvas->Camera() : nullptr;
}

}  // namespace

Vec2 ScreenToLocal(const SceneObject& object, const Vec2& screen) {
    const Camera* camera = ViewerOf(object);
    if (!camera) return Vec2(object.ToLocal(Vec3(screen, object.Position().z)));
    const Ray ray = camera->ScreenRay(screen);
    const Vec3 forward = object.Forward();
    const float slope = glm::dot(forward, ray.Direction);
    // The ray runs along the plane, so there is no single place where they meet.
    if (slope == 0) return Vec2(0);
    return Vec2(object.ToLocal(ray.At(glm::dot(forward, object.Position() - ray.Origin) / slope)));
}

Vec2 CanvasToScreen(const SceneObject& object, const Vec3& world) {
    const Camera* camera = ViewerOf(object);
    return Vec2(camera ? camera->WorldToScreen(world) : world);
}

int MainAxisOf(const SceneObject& object, const Vec2& fromScreen, const Vec2& toScreen) {
    const Vec2 way = glm::abs(ScreenToLocal(object, toScreen) - ScreenToLocal(object, fromScreen));
    return way.x > way.y ? 0 : 1;
}

void CanvasScaler::Describe(Type<CanvasScaler>& type) {
    type.Field("referenceSize", &CanvasScaler::_referenceSize);
    type.Field("match", &CanvasScaler::_match);
    type.Field("keepsWhole", &CanvasScaler::_keepsWhole);
}

float CanvasScaler::ScaleFor(const Vec2& screen) const {
    // Between the two in the logarithm, so that half and double lie equally far away.
    const Vec2 scale = glm::log2(screen / _referenceSize);
    // With 540 by 3840 pixels against 1080 by 1920 the logarithms are -1 and 1: a match of 0.5
    // gives a factor of 1, while _keepsWhole takes the smaller and gives 0.5.
    return std::exp2(_keepsWhole ? std::min(scale.x, scale.y) : glm::mix(scale.x, scale.y, _match));
}

}  // namespace Tavro::Engine
