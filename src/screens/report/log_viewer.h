#pragma once

#include <deque>
#include <string>

#include "engine/core/console.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// Keeps the last lines of the log from its first showing on, and has them in a text while that can be seen.
class LogViewer : public Engine::Component {
public:
    static void Describe(Engine::Type<LogViewer>& type);

private:
    void OnCreate() override;
    void OnUpdate() override;
    void Keep(const Engine::ConsoleEntry& entry);

    Engine::Ref<Engine::Text> _text;
    std::deque<std::string> _lines;  // the newest first
    bool _hasNews = false;
};

/// Shows or hides the log viewer as the remote configuration says, once that has arrived.
class ReporterHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<ReporterHelper>& type);

private:
    void OnCreate() override;
    static Engine::Routine SwitchWhenReady(Engine::Ref<Engine::SceneObject> reporter);

    Engine::Ref<Engine::SceneObject> _reporter;
};

}  // namespace Tavro::Gameplay::Halvane
