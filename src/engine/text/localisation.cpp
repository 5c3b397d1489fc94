#include "engine/text/localisation.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/core/guard.h"

namespace Tavro::Engine {

namespace {

constexpr std::string_view Folder = "texts";
constexpr std::string_view LanguagesFile = "languages";

}  // namespace

Localisation& Localisation::Current() { return Game::Current().System<Localisation>(); }

Localisation::Localisation(Game& game) {
    const auto read = [&](std::string_view name) {
        const auto json = game.Content.ReadJson(std::string(Folder) + "/" + std::string(name) + ".json");
        return json.value_or(Foundation::Json());
    };
    Guard([&] {
        const Foundation::Json languages = read(LanguagesFile);
        for (const auto& language : languages.Items())
            _languages.push_back(
                {language["name"].AsString(), language["code"].AsString(), language["isRightToLeft"].AsBool()});
    });
    if (_languages.empty()) _languages.push_back({"English", "en"});

    for (const std::string& file : game.Content.List(Folder, ".json")) {
        if (file == LanguagesFile) continue;
        Guard([&] {
            const Foundation::Json texts = read(file);
            for (const auto& [term, translations] : texts.Members()) {
                auto& all = _texts[term];
                for (const auto& language : _languages)
                    all.push_back(translations[language.Code].AsString());
            }
        });
    }
}

const std::string* Localisation::Find(std::string_view term) const {
    const auto found = _texts.find(std::string(term));
    if (found == _texts.end() || found->second[_current].empty()) return nullptr;
    return &found->second[_current];
}

std::string Localisation::Translate(std::string_view term) const {
    const std::string* text = Find(term);
    return text ? *text : std::string();
}

void Localisation::SetLanguage(std::string_view name) {
    const auto found = std::find_if(_languages.begin(), _languages.end(),
                                    [&](const Language& language) { return language.Name == name; });
    const size_t wanted = found == _languages.end() ? 0 : static_cast<size_t>(found - _languages.begin());
    if (wanted == _current) return;
    _current = wanted;
    RaiseGuarded(OnLanguageChanged);
}

}  // namespace Tavro::Engine
