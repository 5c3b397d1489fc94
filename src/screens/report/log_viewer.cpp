/*
 * Collects console entries in a short list and writes them into a text while that can be seen.
 * Keep fills the list and raises a flag, and OnUpdate joins the lines at most once a frame,
 * however many came. Apart from that, ReporterHelper waits for the web configuration and then
 * switches an object on or off by it.
 */
#include "screens/report/log_viewer.h"

#include <utility>

#include "engine/canvas/text.h"
#include "flow/config/web_config_loader.h"
#include "framework/singleton.h"
#include "screens/social/social_texts.h"

namespace Tavro::Gameplay::Halvane {

void LogViewer::OnCreate() { Engine::Console::Current().OnEntry.Add(this, &LogViewer::Keep); }

void LogViewer::Keep(const Engine::ConsoleEntry& entry) {
    constexpr size_t mostLines = 60;
    // The back holds the oldest line, so a 61st entry pushes out the first.
    if (_lines.size() == mostLines) _lines.pop_back();
    _lines.push_front(Foundation::Format("{0}: {1}\n", entry.Type, PlayerWords(entry.Text)));
    _hasNews = true;
}

void LogViewer::OnUpdate() {
    // The order matters: while the text is hidden the flag stays raised, so the first update after
    // it shows again writes what came meanwhile.
    if (!_text->IsActiveAndEnabled() || !std::exchange(_hasNews, false)) return;
    std::string all;
    for (const std::string& line : _lines)
        all += line;
    _text->SetContent(std::move(all));
}

void LogViewer::Describe(Engine::Type<LogViewer>& type) { type.Required(TAVRO_MEMBERS(LogViewer, _text)); }

void ReporterHelper::OnCreate() {
    if (_reporter) Framework::SingletonHost::StartRoutine(SwitchWhenReady(_reporter));
}

Engine::Routine ReporterHelper::SwitchWhenReady(Engine::Ref<Engine::SceneObject> reporter) {
    using Core::WebConfigLoader;
    // The object may be destroyed during a wait, so it is tested on each turn and again before its
    // use.
    while (reporter && WebConfigLoader::LoadStatus() != WebConfigLoader::StatusCode::Ready)
        co_await Engine::Seconds(1);
    if (reporter) reporter->SetActive(WebConfigLoader::Instance().IsShowReporter());
}

void ReporterHelper::Describe(Engine::Type<ReporterHelper>& type) {
    type.Fields(TAVRO_MEMBERS(ReporterHelper, _reporter));
}

}  // namespace Tavro::Gameplay::Halvane
