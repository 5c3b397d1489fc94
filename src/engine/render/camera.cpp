/*
 * Builds a camera's matrices, converts between world, viewport and screen places with them, and
 * tests boxes against the planes of such a matrix. View undoes the object's position and rotation;
 * Projection follows the settings unless a matrix was set by hand. PixelRect supplies both the
 * aspect and the frame for screen places. The current RenderSystem holds a plain pointer to the
 * camera between OnEnable and OnDisable.
 */
#include "engine/render/camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/scene_object.h"
#include "engine/render/render_system.h"

namespace Tavro::Engine {

void Camera::Describe(Type<Camera>& type) {
    type.Field("fieldOfView", &Camera::FieldOfView);
    type.Field("near", &Camera::Near);
    type.Field("far", &Camera::Far);
    type.Field("orthographic", &Camera::Orthographic);
    type.Field("orthographicSize", &Camera::OrthographicSize);
    type.Field("depth", &Camera::Depth);
    type.Field("cullingMask", &Camera::CullingMask);
    type.Field("clear", &Camera::Clear);
    type.Field("background", &Camera::Background);
    type.Field("depthTexture", &Camera::DepthTexture);
    type.Field("viewport", &Camera::Viewport);
}

void Camera::OnEnable() { RenderSystem::Current()._cameras.push_back(this); }
void Camera::OnDisable() { std::erase(RenderSystem::Current()._cameras, this); }

// Fields are copied one by one, so a new setting must be added here too. If the other camera has
// no projection set by hand, this one loses its own.
void Camera::CopySettings(const Camera& other) {
    FieldOfView = other.FieldOfView;
    Near = other.Near;
    Far = other.Far;
    Orthographic = other.Orthographic;
    OrthographicSize = other.OrthographicSize;
    Depth = other.Depth;
    CullingMask = other.CullingMask;
    Clear = other.Clear;
    Background = other.Background;
    DepthTexture = other.DepthTexture;
    Target = other.Target;
    Viewport = other.Viewport;
    _projection = other._projection;
}

Rect Camera::PixelRect() const {
    const Vec2 size = Target ? Vec2(Target->Width(), Target->Height()) : Vec2(RenderSystem::Current().Size());
    // A viewport of {0.5, 0, 0.5, 1} on 1280 by 720 pixels gives {640, 0, 640, 720}.
    return {Viewport.X * size.x, Viewport.Y * size.y, Viewport.Width * size.x, Viewport.Height * size.y};
}

float Camera::Aspect() const {
    const Rect pixels = PixelRect();
    return pixels.Height > 0 ? pixels.Width / pixels.Height : 1;
}

Mat4 Camera::View() const {
    // For a unit rotation the conjugate is the inverse. The translation is multiplied in on the
    // right, so points are moved first and turned second.
    const Quat back = glm::conjugate(Object().Rotation());
    return glm::translate(glm::mat4_cast(back), -Object().Position());
}

Mat4 Camera::Projection() const {
    if (_projection) return *_projection;
    const float aspect = Aspect();
    if (!Orthographic) return glm::perspectiveLH_NO(glm::radians(FieldOfView), aspect, Near, Far);
    // Half the width: a size of 5 with an aspect of 2 sees from -10 to 10 across.
    const float width = OrthographicSize * aspect;
    return glm::orthoLH_NO(-width, width, -OrthographicSize, OrthographicSize, Near, Far);
}

Vec3 Camera::WorldToViewport(const Vec3& world) const {
    const Vec4 seen = View() * Vec4(world, 1);
    const Vec4 clip = Projection() * seen;
    // Brings -w to w onto 0 to 1 once 0.5 is added. A w of zero gives the centre instead of a
    // division by zero. Behind a perspective camera w is negative and the place comes out
    // mirrored, so callers should look at the sign of z.
    const float scale = clip.w != 0 ? 0.5f / clip.w : 0;
    return {clip.x * scale + 0.5f, clip.y * scale + 0.5f, seen.z};
}

Vec3 Camera::WorldToScreen(const Vec3& world) const {
    const Vec3 at = WorldToViewport(world);
    const Rect pixels = PixelRect();
    return {pixels.X + at.x * pixels.Width, pixels.Y + at.y * pixels.Height, at.z};
}

Ray Camera::ScreenRay(const Vec2& screen) const {
    const Rect pixels = PixelRect();
    const Vec2 clip((screen.x - pixels.X) / pixels.Width * 2 - 1, (screen.y - pixels.Y) / pixels.Height * 2 - 1);
    const Mat4 toWorld = glm::inverse(Projection() * View());
    // Clip depths -1 and 1 are the near and far planes, so the ray starts on the near plane and
    // not at the camera. This serves both kinds of projection.
    const Vec4 nearest = toWorld * Vec4(clip, -1, 1), farthest = toWorld * Vec4(clip, 1, 1);
    const Vec3 from = Vec3(nearest) / nearest.w, to = Vec3(farthest) / farthest.w;
    return {from, glm::normalize(to - from)};
}

Vec3 Camera::ScreenToWorld(const Vec3& screen) const {
    const Ray ray = ScreenRay(Vec2(screen));
    const Vec3 forward = Object().Forward();
    // The ray starts some way ahead of the camera, and z counts along the axis, not along the ray.
    // With z 10, a start of 0.3 and a slant of 0.8, the distance is 9.7 / 0.8 = 12.125.
    const float start = glm::dot(ray.Origin - Object().Position(), forward);
    return ray.At((screen.z - start) / glm::dot(ray.Direction, forward));
}

Frustum::Frustum(const Mat4& worldToClip) {
    // A point is inside when -w <= x <= w, and likewise for y and z, so each plane is the last row
    // plus or minus another. GLM indexes columns, hence the transpose. The planes aren't
    // normalised, as only the sign is used.
    const Mat4 rows = glm::transpose(worldToClip);
    for (int axis = 0; axis < 3; ++axis) {
        _planes[static_cast<size_t>(axis) * 2] = rows[3] + rows[axis];
        _planes[static_cast<size_t>(axis) * 2 + 1] = rows[3] - rows[axis];
    }
}

bool Frustum::Touches(const Bounds& bounds) const {
    for (const Vec4& plane : _planes) {
        const Vec3 inward(plane);
        // Adds the box's furthest reach along the plane's normal, so only a box wholly outside one
        // plane is refused. One beyond a corner of the frustum may still pass.
        if (glm::dot(inward, bounds.Center) + glm::dot(glm::abs(inward), bounds.Extents) + plane.w < 0) return false;
    }
    return true;
}

}  // namespace Tavro::Engine
