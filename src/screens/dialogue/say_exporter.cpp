/*
 * Turns the texts held in a flowchart's say commands into entries of a text source.
 * ExportHVSayTerms sends each command's line either to UpdateTerm or to AddNewTerm, which picks a
 * number through GenerateNewTerm and writes through ExportTerm. The numbers in use are cached for
 * one category at a time: FlushCache fills the cache, GenerateNewTerm has it refilled when the
 * category changes, and AddNewTerm keeps it current in between.
 */
#include "screens/dialogue/say_exporter.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/core/type_registry.h"
#include "engine/text/localisation.h"
#include "foundation/text.h"
#include "framework/debug_logger.h"
#include "screens/dialogue/say_command.h"

namespace Tavro::Gameplay::Dialogue {

using Framework::DebugLogger;

int HVSayLocalizeExporter::ExportHVSayTerms(Flowchart& flowchart) {
    const auto write = [&](LocalizationSetting& line) {
        if (line.Mode == LocalizationMode::Update) return UpdateTerm(line.Term, line.Text);
        if (line.Mode != LocalizationMode::Add) return false;
        const auto term = AddNewTerm(flowchart.Object().Name(), line.Text);
        if (term) line.Term = *term;
        return term.has_value();
    };
    int count = 0;
    for (const Block& block : flowchart.Blocks) {
        for (const auto& command : block.Commands) {
            auto* say = dynamic_cast<HVSayCommand*>(command.get());
            if (!say || !write(say->LocSetting())) continue;
            // From now on the command is in Use mode, so a second export passes over it: write
            // only takes lines in Update or Add mode.
            say->LocSetting().Mode = LocalizationMode::Use;
            ++count;
        }
    }
    return count;
}

std::optional<std::string> HVSayLocalizeExporter::AddNewTerm(const std::string& flowchartName,
                                                             const std::string& text) {
    const int key = GenerateNewTerm(flowchartName);
    const std::string term = GetCategory(flowchartName) + std::to_string(key);
    if (!ExportTerm(term, text)) return std::nullopt;
    _cacheTermList.push_back(term);
    // Inserted at its sorted place, because GenerateNewTerm counts correctly only over ascending
    // keys.
    _cacheKeyList.insert(std::ranges::upper_bound(_cacheKeyList, key), key);
    return term;
}

bool HVSayLocalizeExporter::UpdateTerm(const std::string& term, const std::string& text) {
    if (!HasTerm(term)) {
        DebugLogger::LogError("Source not contains Term '{0}'.", term);
        return false;
    }
    Texts().SetText(term, text);
    return true;
}

bool HVSayLocalizeExporter::ExportTerm(const std::string& term, const std::string& text) {
    if (HasTerm(term)) {
        DebugLogger::LogError("Term '{0}' already exists.", term);
        return false;
    }
    Texts().SetText(term, text);
    return true;
}

int HVSayLocalizeExporter::GenerateNewTerm(const std::string& flowchartName) {
    if (const std::string category = GetCategory(flowchartName); category != _cacheCategory) FlushCache(category);
    // Each key equal to the candidate pushes it up by one: with 1, 2, 4 it goes to 2, then to 3,
    // and 4 doesn't match, so 3 is free. An empty list gives 1, and duplicates do no harm.
    int free = 1;
    for (const int key : _cacheKeyList)
        free += key == free;
    return free;
}

std::string HVSayLocalizeExporter::GetCategory(const std::string& flowchartName) {
    return Foundation::Format("{0}/{1}/{2}/", "HV2", SceneName(), flowchartName);
}

void HVSayLocalizeExporter::FlushCache(const std::string& category) {
    _cacheCategory = category;
    _cacheTermList = Texts().Terms(category);
    _cacheKeyList.clear();
    for (const std::string& term : _cacheTermList) {
        int key = 0;
        // A term whose rest isn't a number is reported and left out of the keys, so it takes up no
        // number.
        if (Foundation::ParseNumber(std::string_view(term).substr(category.size()), key)) {
            _cacheKeyList.push_back(key);
        } else {
            DebugLogger::LogError(
                "Non integer key of exported full term: {0},\n this should be auto-generated integer.", term);
        }
    }
    std::ranges::sort(_cacheKeyList);
}

const std::string& HVSayLocalizeExporter::SceneName() {
    if (_sceneName.empty()) _sceneName = Object().Scene()->Name();
    return _sceneName;
}

Engine::Localisation& HVSayLocalizeExporter::Texts() const {
    return Source ? *Source : Engine::Localisation::Current();
}

// Find would miss a term that has a text in other languages only.
bool HVSayLocalizeExporter::HasTerm(const std::string& term) const {
    // Only an exact match counts, so a longer term such as one ending in "/10" can't pass for the
    // one ending in "/1".
    return std::ranges::count(Texts().Terms(term), term) > 0;
}

void HVSayLocalizeExporter::Export(Flowchart* flowchart) {
    if (flowchart) ExportHVSayTerms(*flowchart);
}

void HVSayLocalizeExporter::Describe(Engine::Type<HVSayLocalizeExporter>& type) {
    type.Operation("ExportHVSayTerms", &HVSayLocalizeExporter::Export);
}

}  // namespace Tavro::Gameplay::Dialogue
