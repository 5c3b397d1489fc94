#include "framework/screen_log.h"

#include <deque>

#include "engine/core/game.h"
#include "engine/panels/panels.h"
#include "engine/render/render_system.h"

namespace Tavro::Framework {

namespace {

constexpr size_t MaxMessageCount = 100;

struct State {
    std::deque<std::string> Messages;
    Engine::Ref<ScreenLog::ScreenLogWriter> Writer;

    static State& Current() { return Engine::Game::Current().System<State>(); }
};

}  // namespace

void ScreenLog::Push(std::string message) {
    auto& messages = State::Current().Messages;
    if (messages.size() > MaxMessageCount) messages.pop_front();
    messages.push_back(std::move(message));
}

ScreenLog::ScreenLogWriter* ScreenLog::GetInstance() {
    auto& writer = State::Current().Writer;
    if (!writer) {
        auto* object = Engine::SceneObject::Create("ScreenLog");
        object->KeepAcrossScenes();
        writer = object->AddComponent<ScreenLogWriter>();
    }
    return writer.Get();
}

void ScreenLog::ScreenLogWriter::OnGui() {
    auto& panels = Engine::Panels::Current();
    const Engine::Vec2 screen(Engine::RenderSystem::Current().Size());
    _windowRect.Width = screen.x - 40;
    _windowRect.Height = _isShow ? screen.y * 0.7f : 100;

    panels.BeginWindow("ScreenLog", _windowRect);
    if (panels.Button(_isShow ? "Collapse" : "Expand")) _isShow = !_isShow;
    if (_isShow) {
        panels.BeginScroll(screen.y * 0.7f - 110, _scrollBarValue);
        for (const auto& message : State::Current().Messages)
            panels.Label(message);
        panels.End();
    }
    panels.End();
}

}  // namespace Tavro::Framework
