#include "screens/console/ui_terminal.h"

#include <algorithm>

#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/scroll_view.h"
#include "engine/input/event_system.h"
#include "foundation/text.h"
#include "services/agents/simple_cmd_agent.h"
#include "services/console/command_router.h"
#include "ui/framework/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void CommandLine::SetData(const std::string& name, const std::string& content, const std::string& time) {
    UISafeSet::SetText(Name, name);
    UISafeSet::SetText(Content, content);
    UISafeSet::SetText(Time, time);
}

void CommandLine::Describe(Engine::Type<CommandLine>& type) {
    type.Field("Name", &CommandLine::Name).Field("Content", &CommandLine::Content).Field("Time", &CommandLine::Time);
}

void UITerminal::OnCreate() {
    UIScene::OnCreate();
    if (auto* agent = HVSimpleCmdAgent::Instance()) agent->UIGmCommandCallFunc.Add(this, &UITerminal::CommandResponse);
    OnSendCommand.Add([](const std::string& text) { HVSimpleCmdAgent::Send(text); });
}

void UITerminal::SendCommand() {
    const std::string text = Message->Content();
    if (Foundation::Trim(text).empty()) return;
    AddLine(*OutCommand, "Send Command...", text);
    OnSendCommand(text);
    _historyCmd.insert(_historyCmd.begin(), text);
    _historyIndex = -1;
    Message->SetContent({});
    Engine::EventSystem::Current().Select(nullptr);
}

void UITerminal::CommandResponse(const std::string& text) { AddLine(*InCommand, "Command Response...", text); }

void UITerminal::AddLine(const CommandLine& source, const std::string& name, const std::string& content) {
    Engine::SceneObject* line = source.Object().Clone(Chat.Get());
    line->Get<CommandLine>()->SetData(name, content, Foundation::TextOf(Foundation::Clock::Current().Now()));
    line->SetActive(true);
    UISafeSet::DoNextFrame({this, [this] { _scroll->SetVerticalPosition(0); }});
}

void UITerminal::Browse(int older) {
    if (_historyCmd.empty()) return;
    _historyIndex = std::clamp(_historyIndex + older, -1, static_cast<int>(_historyCmd.size()) - 1);
    Message->SetContent(_historyIndex < 0 ? std::string() : _historyCmd[static_cast<size_t>(_historyIndex)]);
}

void UITerminal::Clear() {
    for (size_t i = Chat->ChildCount(); i-- > 0;)
        Chat->Child(i)->Destroy();
}

void UITerminal::Describe(Engine::Type<UITerminal>& type) {
    type.Inherit<UIScene>();
    type.Required("_scroll", &UITerminal::_scroll)
        .Required("Chat", &UITerminal::Chat)
        .Required("Message", &UITerminal::Message);
    type.Required("InCommand", &UITerminal::InCommand).Required("OutCommand", &UITerminal::OutCommand);
    type.Operation("SendCommand", &UITerminal::SendCommand)
        .Operation("Clear", &UITerminal::Clear)
        .Operation("Close", &UITerminal::Close);
    type.Operation("HistoryCmdOlder", &UITerminal::HistoryCmdOlder)
        .Operation("HistoryCmdNewer", &UITerminal::HistoryCmdNewer);
}

void UICommandKeyHandler::OnStart() {
    CommandLine->OnEntered.Add(this, [this](const std::string&) { EndLine(*Send); });
    CommandLine->OnEndEdit.Add(this, [this](const std::string&) {
        if (CommandLine->WasCancelled()) EndLine(*Clear);
    });
}

void UICommandKeyHandler::OnUpdate() {
    if (!CommandLine->IsActivated()) return;
    if (Engine::Input::Current().WentDown(Engine::Key::Up)) OlderCommand->Click();
    if (Engine::Input::Current().WentDown(Engine::Key::Down)) NewerCommand->Click();
}

void UICommandKeyHandler::EndLine(Engine::Button& button) {
    button.Click();
    UISafeSet::DoNextFrame({this, [this] { CommandLine->Activate(); }});
}

void UICommandKeyHandler::Describe(Engine::Type<UICommandKeyHandler>& type) {
    using Self = UICommandKeyHandler;
    type.Required("CommandLine", &Self::CommandLine).Required("Send", &Self::Send).Required("Clear", &Self::Clear);
    type.Required("OlderCommand", &Self::OlderCommand).Required("NewerCommand", &Self::NewerCommand);
}

}  // namespace Tavro::Gameplay::Halvane
