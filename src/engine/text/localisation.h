#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "foundation/event.h"

namespace Tavro::Engine {

class Game;

/// The game's texts in each of its languages. A text is known by its term, a path such as "Error/Login/Disconnected".
/// They stand in the content's folder "texts", which also says what languages there are.
class Localisation {
public:
    struct Language {
        std::string Name;  // "Chinese (Traditional)"
        std::string Code;  // "zh-TW"
        bool IsRightToLeft = false;
    };

    explicit Localisation(Game& game);
    /// The running game's.
    static Localisation& Current();

    /// The text in the current language; null when there is none.
    const std::string* Find(std::string_view term) const;
    /// The same; empty when there is none.
    std::string Translate(std::string_view term) const;

    const std::vector<Language>& Languages() const { return _languages; }
    const Language& CurrentLanguage() const { return _languages[_current]; }
    /// By name; an unknown or empty one means the first language.
    void SetLanguage(std::string_view name);
    Foundation::Event<> OnLanguageChanged;

private:
    std::vector<Language> _languages;
    std::unordered_map<std::string, std::vector<std::string>> _texts;  // by term, a text for each language
    size_t _current = 0;
};

}  // namespace Tavro::Engine
