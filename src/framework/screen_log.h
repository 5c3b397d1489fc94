#pragma once

#include <string>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/text.h"
#include "engine/input/pointer_event.h"

namespace Tavro::Framework {

/// The last messages that were pushed, in a window over the game that a developer can open, move and scroll.
class ScreenLog {
public:
    class ScreenLogWriter;

    static void Push(const std::string& message);
    /// Every message that is kept, oldest first, each with a line feed.
    static std::string Text();

    /// The window; made when it is first asked for, it stays over all scenes. Null when its template is missing.
    static ScreenLogWriter* GetInstance();
};

class ScreenLog::ScreenLogWriter : public Engine::Component, public Engine::IDragHandler {
public:
    /// Opens the window or leaves only its bar.
    void Toggle();
    void Refresh();

    void OnDrag(const Engine::Pointer& pointer) override;

    static void Describe(Engine::Type<ScreenLogWriter>& type);

private:
    void OnStart() override { Refresh(); }

    Engine::Ref<Engine::SceneObject> _panel;
    Engine::Ref<Engine::Text> _messages, _caption;
};

}  // namespace Tavro::Framework
