/*
 * Draws the renderers below this object with _camera, ahead of the frame's cameras. It listens
 * only while enabled, and draws nothing when the backend reports no margins.
 */
#include "flow/widgets/window_surroundings.h"

#include "engine/render/render_system.h"
#include "engine/render/renderer.h"

namespace Tavro::Gameplay::Halvane {

void WindowSurroundings::OnEnable() {
    Engine::RenderSystem::Current().OnBeforeCameras.Add(this, &WindowSurroundings::Draw);
}

void WindowSurroundings::OnDisable() {
    Engine::RenderSystem::Current().OnBeforeCameras.Remove(this, &WindowSurroundings::Draw);
}

void WindowSurroundings::Draw() {
    auto& renderer = Engine::RenderSystem::Current();
    if (!renderer.Backend().HasMargins()) return;
    // Gathered anew at each draw, so renderers added or removed below are noticed.
    const auto drawn = Object().GetAllInChildren<Engine::Renderer>();
    if (!drawn.empty()) renderer.DrawOnly(*_camera, drawn);
}

void WindowSurroundings::Describe(Engine::Type<WindowSurroundings>& type) {
    type.Required(TAVRO_MEMBERS(WindowSurroundings, _camera));
}

}  // namespace Tavro::Gameplay::Halvane
