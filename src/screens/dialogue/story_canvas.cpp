/*
 * Hands canvases to a camera by way of a broadcast. The handle starts listening in OnCreate and
 * the target announces its canvas in OnStart, so a handle created in between still hears it.
 */
#include "screens/dialogue/story_canvas.h"

#include "engine/canvas/canvas.h"
#include "engine/core/type_registry.h"
#include "engine/render/camera.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Dialogue {

void UIStroyCanvasHandle::OnCreate() {
    MessageSystem::MessageCmd::RegisterStroyCanvas.AddListener(this, &UIStroyCanvasHandle::OnRegisterCanvas);
}

void UIStroyCanvasHandle::OnRegisterCanvas(Engine::Canvas* canvas) {
    canvas->SetMode(Engine::CanvasMode::Camera);
    canvas->SetCamera(_camera.Get());
}

void UIStroyCanvasHandle::Describe(Engine::Type<UIStroyCanvasHandle>& type) {
    type.Required(TAVRO_MEMBERS(UIStroyCanvasHandle, _camera));
}

// Empty when the object has no canvas, and OnStart then announces nothing.
void UIStroyTarget::OnCreate() { _canvas = Object().Get<Engine::Canvas>(); }

void UIStroyTarget::OnStart() {
    if (_canvas) MessageSystem::MessageCmd::RegisterStroyCanvas.BroadcastIfHeard(_canvas.Get());
}

}  // namespace Tavro::Gameplay::Dialogue
