/*
 * Reads the theme's colours and styles once, when constructed, and then answers lookups by name. A
 * malformed colour stops construction with an error that names it, while asking for an unknown
 * colour later gives no value from FindColour and a reported magenta from ThemeColour.
 */
#include "engine/core/theme.h"

#include "engine/core/game.h"
#include "foundation/text.h"

namespace Tavro::Engine {

Theme::Theme(Game& game) {
    const std::string file = "ui/theme.json";
    const Foundation::Json theme = game.Content.ReadJson(file).value_or(Foundation::Json());
    for (const auto& [name, value] : theme["colours"].Members()) {
        if (!ParseColour(value.AsString().c_str(), _colours[name]))
            throw ContentError(file + ": colours." + name + ": a colour such as \"#1FA7A0\" expected");
    }
    _styles = theme["styles"];
}

const Theme& Theme::Current() { return Game::Current().System<Theme>(); }

std::optional<Colour> Theme::FindColour(std::string_view name) const {
    float percent = 100;
    if (const size_t blank = name.find(' '); blank != name.npos) {
        // The closing "%" guarantees a character after the blank, so the length can't wrap below
        // zero. For "ink 30%" it is 7 - 3 - 2 = 2, which leaves "30".
        if (!name.ends_with('%') || !Foundation::ParseNumber(name.substr(blank + 1, name.size() - blank - 2), percent))
            return std::nullopt;
        name = name.substr(0, blank);
    }
    const auto found = _colours.find(name);
    if (found == _colours.end()) return std::nullopt;
    // Scales only the opacity: 30% of a colour with opacity 0.5 gives 0.15.
    return found->second * Colour(1, 1, 1, percent / 100);
}

std::vector<std::string> Theme::ColourNames() const {
    std::vector<std::string> names;
    // The map is ordered, so the names come out sorted.
    for (const auto& [name, colour] : _colours)
        names.push_back(name);
    return names;
}

std::vector<std::string> Theme::StyleNames() const {
    std::vector<std::string> names;
    for (const auto& [name, style] : _styles.Members())
        names.push_back(name);
    return names;
}

Colour ThemeColour(std::string_view name) {
    if (const auto colour = Theme::Current().FindColour(name)) return *colour;
    Console::Current().Error("The theme has no colour \"{0}\".", name);
    return {1, 0, 1, 1};
}

}  // namespace Tavro::Engine
