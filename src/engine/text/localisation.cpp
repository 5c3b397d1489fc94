#include "engine/text/localisation.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "engine/store/settings_store.h"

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
            _languages.push_back({language["name"].AsString(), language["code"].AsString(),
                                  language["isRightToLeft"].AsBool(), language["isEnabled"].AsBool(true)});
    });
    if (_languages.empty()) _languages.push_back({"English", "en"});
    _current = static_cast<size_t>(&FindLanguage("") - _languages.data());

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

const Localisation::Language& Localisation::FindLanguage(std::string_view name) const {
    const auto base = [](std::string_view full) { return full.substr(0, full.find(" (")); };
    const Language* first = nullptr;
    const Language* similar = nullptr;
    for (const Language& language : _languages) {
        if (!language.IsEnabled) continue;
        if (language.Name == name) return language;
        if (!first) first = &language;
        if (!similar && base(language.Name) == base(name)) similar = &language;
    }
    return similar ? *similar : first ? *first : _languages.front();
}

void Localisation::SetLanguage(std::string_view name) {
    const Language& wanted = FindLanguage(name);
    if (_store) _store->SetText(SavedLanguageKey, wanted.Name);
    const auto index = static_cast<size_t>(&wanted - _languages.data());
    if (index == _current) return;
    _current = index;
    RaiseGuarded(OnLanguageChanged);
}

void Localisation::RememberIn(SettingsStore& store) {
    if (store.Has(SavedLanguageKey)) SetLanguage(store.GetText(SavedLanguageKey));
    _store = &store;
}

std::vector<std::string> Localisation::Terms(std::string_view category) const {
    std::vector<std::string> terms;
    for (const auto& [term, texts] : _texts) {
        if (term.starts_with(category)) terms.push_back(term);
    }
    std::sort(terms.begin(), terms.end());
    return terms;
}

void Localisation::SetText(const std::string& term, std::string text) {
    auto& texts = _texts[term];
    texts.resize(_languages.size());
    texts[_current] = std::move(text);
}

}  // namespace Tavro::Engine
