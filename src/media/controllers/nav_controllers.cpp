/*
 * Turns clicks and keys into destinations for a navigation agent, which does the walking itself.
 * The shared base finds the agent at the start, and the handlers check for it because they may run
 * without one. The mouse variant reacts to MouseManager's events, the keyboard variant polls each
 * frame and turns the object directly.
 */
#include "media/controllers/nav_controllers.h"

#include "engine/input/input.h"
#include "engine/physics/physics_system.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::Framework {

using Engine::Key;
using Engine::Vec3;

void NavController::OnStart() {
    _navMeshAgent = Object().Get<Engine::NavMeshAgent>();
    if (_navMeshAgent) return;
    DebugLogger::LogError("No Nav Mesh Agent assigned. Please correct and restart.");
    Engine::SceneObject::Destroy(this);
}

void NavMouseController::OnEnable() {
    MouseManager::Instance()->MouseClicked.Add(this, &NavMouseController::OnMouseClicked);
}

void NavMouseController::OnDisable() {
    if (MouseManager* mouse = MouseManager::InstanceOrNull())
        mouse->MouseClicked.Remove(this, &NavMouseController::OnMouseClicked);
}

void NavMouseController::OnMouseClicked(MouseManager& mouse, const MouseEventArgs& args) {
    const Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    // MouseClicked comes only after a double click is ruled out, so the agent sets off a little
    // over 0.2 s after the release.
    if (args.Button != MouseButton::Right || !camera || !_navMeshAgent) return;
    const Engine::Ray ray = camera->ScreenRay(mouse.MousePosition());
    auto& physics = Engine::Game::Current().System<Engine::PhysicsSystem>();
    if (const auto hit = physics.RayCast(ray.Origin, ray.Direction, camera->Far, {_navMeshAgent->AreaMask.Bits}))
        _navMeshAgent->SetDestination(hit->Point);
}

void NavKeyboardController::OnUpdate() {
    if (!_navMeshAgent) return;
    const Engine::Input& input = Engine::Input::Current();
    const Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    if (input.IsKeyDown(Key::W) && camera) {
        const Vec3 ahead = camera->Object().Forward() * Vec3(1, 0, 1);
        const float squared = glm::dot(ahead, ahead);
        // The goal moves along while W is held and is at least one unit away. A camera looking 60
        // degrees down has a flat part of 0.5, squared 0.25, so the goal is 0.5 / 0.25 = 2 units
        // ahead. Looking straight down leaves no direction, and the old goal stays.
        if (squared > 1e-6f) _navMeshAgent->SetDestination(Object().Position() + ahead / std::min(squared, 1.0f));
    } else if (input.WentUp(Key::W)) {
        // Its own position as the goal stops the agent, which would otherwise walk on to the last
        // one.
        _navMeshAgent->SetDestination(Object().Position());
    }
    if (const int turn = input.IsKeyDown(Key::D) - input.IsKeyDown(Key::A)) {
        const float degrees =
            static_cast<float>(turn) * 0.5f * _navMeshAgent->AngularSpeed * Foundation::Clock::Current().DeltaTime();
        Object().SetRotation(Engine::AngleAxis(degrees, Object().Up()) * Object().Rotation());
    }
}

}  // namespace Tavro::Framework
