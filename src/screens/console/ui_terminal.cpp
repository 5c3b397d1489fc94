/*
 * Runs the developer console. Typed text leaves through OnSendCommand for the agent, answers come
 * back through CommandResponse, and both are added to the chat as clones of a template line. The
 * key handler calls no method of the terminal but clicks its buttons, so keys and pointer take the
 * same path.
 */
#include "screens/console/ui_terminal.h"

#include <algorithm>

#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/scroll_view.h"
#include "engine/input/event_system.h"
#include "foundation/text.h"
#include "services/agents/simple_cmd_agent.h"
#include "services/console/command_router.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void CommandLine::SetData(const std::string& name, const std::string& content, const std::string& time) {
    UISafeSet::SetText(Name, name);
    UISafeSet::SetText(Content, content);
    UISafeSet::SetText(Time, time);
}

void CommandLine::Describe(Engine::Type<CommandLine>& type) {
    type.Fields(TAVRO_MEMBERS(CommandLine, Name, Content, Time));
}

void UITerminal::OnCreate() {
    UIScene::OnCreate();
    if (auto* agent = HVSimpleCmdAgent::Instance()) agent->UIGmCommandCallFunc.Add(this, &UITerminal::CommandResponse);
    OnSendCommand.Add([](const std::string& text) { HVSimpleCmdAgent::Send(text); });
}

void UITerminal::SendCommand() {
    const std::string text = Message->Content();
    // Trimming only decides whether there is anything to send; the text itself goes out with its
    // blanks.
    if (Foundation::Trim(text).empty()) return;
    AddLine(*OutCommand, "Send Command...", text);
    OnSendCommand(text);
    _historyCmd.insert(_historyCmd.begin(), text);
    // Browsing starts over, so the next older step shows the command just sent, at index 0.
    _historyIndex = -1;
    Message->SetContent({});
    Engine::EventSystem::Current().Select(nullptr);
}

void UITerminal::CommandResponse(const std::string& text) { AddLine(*InCommand, "Command Response...", text); }

void UITerminal::AddLine(const CommandLine& source, const std::string& name, const std::string& content) {
    Engine::SceneObject* line = source.Object().Clone(Chat.Get());
    line->Get<CommandLine>()->SetData(name, content, Foundation::TextOf(Foundation::Clock::Current().Now()));
    line->SetActive(true);
    // Waits a frame, so that the new line is part of the content before the view scrolls.
    UISafeSet::DoNextFrame({this, [this] { _scroll->SetVerticalPosition(0); }});
}

void UITerminal::Browse(int older) {
    if (_historyCmd.empty()) return;
    // With three commands the index runs from -1 to 2. Older stays at 2, the first command sent,
    // and newer goes from 0 to -1, which empties the field.
    _historyIndex = std::clamp(_historyIndex + older, -1, static_cast<int>(_historyCmd.size()) - 1);
    Message->SetContent(_historyIndex < 0 ? std::string() : _historyCmd[static_cast<size_t>(_historyIndex)]);
}

void UITerminal::Clear() {
    // Counts down, so that removing a child never shifts one still to be visited. All children go,
    // so the line templates have to stand outside Chat.
    for (size_t i = Chat->ChildCount(); i-- > 0;)
        Chat->Child(i)->Destroy();
}

void UITerminal::Describe(Engine::Type<UITerminal>& type) {
    type.Inherit<UIScene>();
    type.Required(TAVRO_MEMBERS(UITerminal, _scroll, Chat, Message, InCommand, OutCommand));
    type.Operation("SendCommand", &UITerminal::SendCommand)
        .Operation("Clear", &UITerminal::Clear)
        .Operation("Close", &UITerminal::Close);
    type.Operation("HistoryCmdOlder", &UITerminal::HistoryCmdOlder)
        .Operation("HistoryCmdNewer", &UITerminal::HistoryCmdNewer);
}

void UICommandKeyHandler::OnStart() {
    CommandLine->OnEntered.Add(this, [this](const std::string&) { EndLine(*Send); });
    // Editing also ends when the field merely loses its focus, so only a cancelled edit presses
    // Clear.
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
    // SendCommand takes the selection away during the click; activating a frame later gives the
    // field its focus back.
    UISafeSet::DoNextFrame({this, [this] { CommandLine->Activate(); }});
}

void UICommandKeyHandler::Describe(Engine::Type<UICommandKeyHandler>& type) {
    using Self = UICommandKeyHandler;
    type.Required(TAVRO_MEMBERS(Self, CommandLine, Send, Clear, OlderCommand, NewerCommand));
}

}  // namespace Tavro::Gameplay::Halvane
