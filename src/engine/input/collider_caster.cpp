#include "engine/input/collider_caster.h"

#include "engine/input/event_system.h"
#include "engine/physics/physics_system.h"
#include "engine/render/camera.h"

namespace Tavro::Engine {

void ColliderCaster::OnEnable() { EventSystem::Current().AddCaster(*this); }
void ColliderCaster::OnDisable() { EventSystem::Current().RemoveCaster(*this); }

void ColliderCaster::Cast(const Vec2& screen, std::vector<PointerHit>& hits) {
    const auto* camera = Object().Get<Camera>();
    if (!camera || !camera->IsEnabled() || camera->Target || !camera->PixelRect().Contains(screen)) return;
    const Ray ray = camera->ScreenRay(screen);
    auto& physics = Game::Current().System<PhysicsSystem>();
    for (const RayHit& hit :
         physics.RayCastAll(ray.Origin, ray.Direction, camera->Far, {.Layers = Layers & camera->CullingMask})) {
        hits.push_back({.Object = &hit.What->Object(),
                        .WorldPosition = hit.Point,
                        .WorldNormal = hit.Normal,
                        .ScreenPosition = screen,
                        .Distance = hit.Distance,
                        .CameraDepth = camera->Depth});
    }
}

}  // namespace Tavro::Engine
