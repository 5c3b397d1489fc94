/*
 * Tells a script where objects are on the screen. In each frame's input step it takes the names
 * that have arrived, one a line, and answers each with a line: absent, covered, or a position as
 * parts of the screen's size.
 */
#include "app/probe.h"

#include <poll.h>
#include <unistd.h>

#include <cstdio>

#include "engine/canvas/canvas.h"
#include "engine/input/event_system.h"
#include "engine/render/render_system.h"

namespace Tavro {

Probe::Probe(Engine::Game& game) : _game(game) { game.During(Engine::FrameStep::Input).Add(this, &Probe::Listen); }

void Probe::Listen() {
    pollfd input{STDIN_FILENO, POLLIN};
    char bytes[4096];
    // The timeout of 0 keeps the frame from waiting for input. What exceeds the buffer is read in
    // a later frame.
    const ssize_t count = poll(&input, 1, /*timeout=*/0) > 0 ? read(STDIN_FILENO, bytes, sizeof bytes) : 0;
    if (count <= 0) return;
    _heard.append(bytes, static_cast<size_t>(count));
    // A name whose line break hasn't come yet stays in _heard until the rest arrives.
    for (size_t end = 0; (end = _heard.find('\n')) != std::string::npos; _heard.erase(0, end + 1))
        std::puts(Locate(_heard.substr(0, end)).c_str());
    // Output to a pipe is buffered, and the script would otherwise wait for its answer.
    std::fflush(stdout);
}

std::string Probe::Locate(const std::string& name) const {
    using namespace Engine;
    const SceneObject* object = _game.Scenes.FindObject(name);
    if (!object) return "absent";
    const auto* rectangle = object->Get<Rectangle>();
    if (!rectangle || !EventSystem::Current().IsEnabled()) return "covered";
    const Vec2 at = CanvasToScreen(*object, rectangle->WorldCenter());
    const auto hits = EventSystem::Current().Cast(at);
    const SceneObject* met = hits.empty() ? nullptr : hits.front().Object.Get();
    // A hit on a child, such as a button's label, or on a parent counts as the object itself.
    if (!met || !(met->IsDescendantOf(object) || object->IsDescendantOf(met))) return "covered";
    const Vec2 part = at / Vec2(RenderSystem::Current().Size());
    // The vertical part is turned over: 0.25 of the height becomes 0.750.
    return Foundation::Format("{0:0.000} {1:0.000}", part.x, 1 - part.y);
}

}  // namespace Tavro
