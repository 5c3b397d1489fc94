#include "framework/screen_log.h"

#include <deque>

#include "engine/canvas/canvas.h"
#include "engine/core/game.h"
#include "engine/core/template.h"

namespace Tavro::Framework {

namespace {

constexpr size_t MaxMessageCount = 100;

struct State {
    std::deque<std::string> Messages;
    Engine::Ref<ScreenLog::ScreenLogWriter> Writer;

    static State& Current() { return Engine::Game::Current().System<State>(); }
};

}  // namespace

void ScreenLog::Push(const std::string& message) {
    auto& state = State::Current();
    if (state.Messages.size() > MaxMessageCount) state.Messages.pop_front();
    state.Messages.push_back(message);
    if (state.Writer) state.Writer->Refresh();
}

std::string ScreenLog::Text() {
    std::string text;
    for (const auto& message : State::Current().Messages)
        text += message + '\n';
    return text;
}

ScreenLog::ScreenLogWriter* ScreenLog::GetInstance() {
    auto& writer = State::Current().Writer;
    if (writer) return writer.Get();
    const auto window = Engine::AssetTable::Current().Load<Engine::Template>("Framework/ScreenLog");
    if (!window) return nullptr;
    Engine::SceneObject* object = window->Clone();
    object->SetName("ScreenLog");
    object->KeepAcrossScenes();
    writer = object->GetInChildren<ScreenLogWriter>();
    return writer.Get();
}

void ScreenLog::ScreenLogWriter::Toggle() {
    const bool opens = !_panel->IsActiveSelf();
    _panel->SetActive(opens);
    _caption->SetContent(opens ? "Collapse" : "Expand");
}

void ScreenLog::ScreenLogWriter::Refresh() { _messages->SetContent(ScreenLog::Text()); }

void ScreenLog::ScreenLogWriter::OnDrag(const Engine::Pointer& pointer) {
    auto* window = Object().Get<Engine::Rectangle>();
    window->SetPosition(window->Position() + pointer->Delta / Engine::Canvas::Of(Object())->ScaleFactor());
}

void ScreenLog::ScreenLogWriter::Describe(Engine::Type<ScreenLogWriter>& type) {
    type.Field("panel", &ScreenLogWriter::_panel);
    type.Field("messages", &ScreenLogWriter::_messages);
    type.Field("caption", &ScreenLogWriter::_caption);
    type.Operation("Toggle", &ScreenLogWriter::Toggle);
}

}  // namespace Tavro::Framework
