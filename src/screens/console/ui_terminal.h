#pragma once

#include <string>
#include <vector>

#include "framework/ui_scene.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// A line of the console's transcript.
class CommandLine : public Engine::Component {
public:
    Engine::Ref<Engine::Text> Name, Content, Time;

    void SetData(const std::string& name, const std::string& content, const std::string& time);

    static void Describe(Engine::Type<CommandLine>& type);
};

class IUITerminal {
public:
    virtual ~IUITerminal() = default;
    /// With each command, as it was typed.
    Engine::Event<const std::string&> OnSendCommand;
    virtual void CommandResponse(const std::string& text) = 0;
};

/// The developer console, "UI_CommandTerminal": commands go to the simple-command agent, and its answers are listed.
class UITerminal : public Core::LoadUISceneSystem::UIScene, public IUITerminal {
public:
    Engine::Ref<Engine::SceneObject> Chat;
    Engine::Ref<Engine::InputField> Message;
    /// The templates of an answer's line and of a command's.
    Engine::Ref<CommandLine> InCommand, OutCommand;

    void SendCommand();
    void CommandResponse(const std::string& text) override;
    void HistoryCmdOlder() { Browse(1); }
    void HistoryCmdNewer() { Browse(-1); }
    void Clear();
    void Close() { UnloadSceneAsync(); }

    static void Describe(Engine::Type<UITerminal>& type);

private:
    void OnCreate() override;
    void AddLine(const CommandLine& source, const std::string& name, const std::string& content);
    void Browse(int older);

    Engine::Ref<Engine::ScrollView> _scroll;
    int _historyIndex = -1;                // while nobody browses
    std::vector<std::string> _historyCmd;  // the newest first
};

/// Binds keys to the console's buttons while its field is typed in.
class UICommandKeyHandler : public Engine::Component {
public:
    Engine::Ref<Engine::InputField> CommandLine;
    Engine::Ref<Engine::Button> OlderCommand, NewerCommand, Send, Clear;

    static void Describe(Engine::Type<UICommandKeyHandler>& type);

private:
    void OnStart() override;
    void OnUpdate() override;
    /// Presses the button, and goes on with the next line.
    void EndLine(Engine::Button& button);
};

}  // namespace Tavro::Gameplay::Halvane
