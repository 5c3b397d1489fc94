/*
 * Casts four rays from the object through the corners of a quad, meets them with the level plane
 * at GroundHeight, and draws the quad stretched between those points; bounds and drawing both rest
 * on Corners.
 */
#include "engine/render/projector.h"

#include <cmath>

#include "engine/core/scene_object.h"

namespace Tavro::Engine {

void Projector::Describe(Type<Projector>& type) {
    type.Inherit<Renderer>();
    type.Field("orthographic", &Projector::Orthographic).Field("orthographicSize", &Projector::OrthographicSize);
    type.Field("fieldOfView", &Projector::FieldOfView).Field("aspectRatio", &Projector::AspectRatio);
    type.Field("groundHeight", &Projector::GroundHeight);
}

std::optional<std::array<Vec3, 4>> Projector::Corners() const {
    // At 60 degrees this is tan 30, about 0.58: half the picture's height one unit ahead.
    const float reach = Orthographic ? OrthographicSize : std::tan(glm::radians(FieldOfView) / 2);
    std::array<Vec3, 4> corners;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec3 aside = Object().Rotation() * (Mesh::Quad()->Positions[i] * Vec3(AspectRatio, 1, 0) * 2.0f * reach);
        const Vec3 origin = Object().Position() + (Orthographic ? aside : Vec3(0));
        const Vec3 direction = Object().Forward() + (Orthographic ? Vec3(0) : aside);
        // A ray that is level, rising or barely sinking would land nowhere or very far off, so one
        // such corner drops the whole picture.
        if (direction.y > -0.01f) return std::nullopt;
        corners[i] = origin + direction * ((GroundHeight - origin.y) / direction.y);
    }
    return corners;
}

Bounds Projector::WorldBounds() const {
    const auto corners = Corners();
    return corners ? Bounds::Around(*corners) : Bounds{Object().Position(), Vec3(0)};
}

void Projector::Draw(DrawList& list) {
    const auto corners = Corners();
    if (!corners) return;
    if (_decal.Triangles.Count() == 0) {
        _decal.Uv = Mesh::Quad()->Uv.Read();
        _decal.Triangles = Mesh::Quad()->Triangles.Read();
    }
    // The corners are in the world already, hence the identity matrix below.
    _decal.Positions.Write().assign(corners->begin(), corners->end());
    list.Add(_decal, Mat4(1));
}

}  // namespace Tavro::Engine
