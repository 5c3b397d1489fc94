#include "art/render/shadows/shadow_shapes.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/core/game.h"
#include "engine/physics/physics_system.h"

namespace Tavro::TechArt {

using Engine::Vec3;

void ShadowPlane::Describe(Engine::Type<ShadowPlane>& type) {
    using Self = ShadowPlane;
    type.Inherit<Engine::MeshRenderer>();
    type.Setting("Length", &Self::SetLength).Setting("UvRect", &Self::SetUvRect);
}

void ShadowPlane::SetLength(float length) {
    const float end = length / 2;
    Engine::Mesh plane;
    plane.Name = "shadow";
    plane.Positions = {{0.5f, 0, -end}, {-0.5f, 0, -end}, {0.5f, 0, end}, {-0.5f, 0, end}};
    plane.Triangles = {0, 1, 3, 0, 3, 2};
    SetSharedMesh(WithUv(plane, {0, 0, 1, 1}));
}

Engine::Asset<Engine::Mesh> ShadowPlane::WithUv(const Engine::Mesh& plane, const Engine::Rect& uv) {
    auto copy = plane.Copy();
    copy->Uv = {{uv.Right(), uv.Y}, {uv.X, uv.Y}, {uv.Right(), uv.Top()}, {uv.X, uv.Top()}};
    return copy;
}

void ShadowPlane::SetUvRect(const Engine::Rect& uv) {
    if (SharedMesh()) SetSharedMesh(WithUv(*SharedMesh(), uv));
}

void GroundShadow::Describe(Engine::Type<GroundShadow>& type) {
    using Self = GroundShadow;
    type.Required(TAVRO_MEMBERS(Self, Plane));
    type.Fields(TAVRO_MEMBERS(Self, HoverHeight, MaxProjectionDistance, Girth, GroundLayers));
}

void GroundShadow::OnLateUpdate() {
    if (!Plane) return;
    const auto hit = Engine::Game::Current().System<Engine::PhysicsSystem>().RayCast(
        Object().Position(), {0, -1, 0}, MaxProjectionDistance, {GroundLayers.Bits, /*IncludeTriggers=*/false});
    Plane->SetEnabled(hit.has_value());
    if (!hit) return;
    const Vec3 ahead = Object().Forward();
    const Engine::Quat heading = glm::angleAxis(std::atan2(ahead.x, ahead.z), Vec3(0, 1, 0));
    Plane->Object().SetPosition(hit->Point + hit->Normal * HoverHeight);
    Plane->Object().SetRotation(Engine::Quat(Vec3(0, 1, 0), hit->Normal) * heading);
    Plane->Object().SetLocalScale(Vec3(Girth * 2));
}

}  // namespace Tavro::TechArt
