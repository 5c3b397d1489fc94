#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"

namespace Tavro::Engine {
class Localisation;
}

namespace Tavro::Gameplay::Dialogue {

class Flowchart;

/// For authors: moves the lines of a flowchart into numbered terms, "HV2/<scene>/<flowchart>/<key>", in the current
/// language, and has its commands use those.
class HVSayLocalizeExporter : public Engine::Component {
public:
    /// Where the terms go; without one, into the game's own texts.
    Engine::Localisation* Source = nullptr;

    /// Tells how many lines were written. One that failed stays as it was.
    int ExportHVSayTerms(Flowchart& flowchart);
    std::optional<std::string> AddNewTerm(const std::string& flowchartName, const std::string& text);
    /// Only of a term that exists.
    bool UpdateTerm(const std::string& term, const std::string& text);
    /// Only of one that doesn't.
    bool ExportTerm(const std::string& term, const std::string& text);
    /// The smallest key that is free.
    int GenerateNewTerm(const std::string& flowchartName);
    std::string GetCategory(const std::string& flowchartName);
    void FlushCache(const std::string& category);
    const std::string& SceneName();

    static void Describe(Engine::Type<HVSayLocalizeExporter>& type);

private:
    Engine::Localisation& Texts() const;
    bool HasTerm(const std::string& term) const;
    void Export(Flowchart* flowchart);

    std::string _sceneName;
    std::string _cacheCategory;
    std::vector<std::string> _cacheTermList;
    std::vector<int> _cacheKeyList;  // ascending
};

}  // namespace Tavro::Gameplay::Dialogue
