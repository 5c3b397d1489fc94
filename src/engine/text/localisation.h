#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "foundation/event.h"

namespace Tavro::Engine {

class Game;
class SettingsStore;

/// The game's texts in each of its languages. A text is known by its term, a path such as "Error/Login/Disconnected".
/// They stand in the content's folder "texts", which also says what languages there are.
class Localisation {
public:
    struct Language {
        std::string Name;  // "Chinese (Traditional)"
        std::string Code;  // "zh-TW"
        bool IsRightToLeft = false;
        bool IsEnabled = true;  // else nobody can choose it
    };
    /// The setting under which the chosen language is remembered.
    static constexpr const char* SavedLanguageKey = "Vocra Language";

    explicit Localisation(Game& game);
    /// The running game's.
    static Localisation& Current();

    /// The text in the current language; null when there is none.
    const std::string* Find(std::string_view term) const;
    /// The same; empty when there is none.
    std::string Translate(std::string_view term) const;

    const std::vector<Language>& Languages() const { return _languages; }
    const Language& CurrentLanguage() const { return _languages[_current]; }
    /// The enabled language of that name, or else of that name without its region, "English (Canada)"; an unknown or
    /// empty name means the first enabled one.
    const Language& FindLanguage(std::string_view name) const;
    void SetLanguage(std::string_view name);
    /// Goes back to the language that was remembered in the store, if any, and remembers every later choice there.
    void RememberIn(SettingsStore& store);
    Foundation::Event<> OnLanguageChanged;

    // For tools that write texts.
    /// Those that begin so, in alphabetical order.
    std::vector<std::string> Terms(std::string_view category) const;
    /// In the current language; adds a new term.
    void SetText(const std::string& term, std::string text);

private:
    std::vector<Language> _languages;
    std::unordered_map<std::string, std::vector<std::string>> _texts;  // by term, a text for each language
    size_t _current = 0;
    SettingsStore* _store = nullptr;
};

}  // namespace Tavro::Engine
