#include "engine/text/markup.h"

#include <array>
#include <utility>

#include "engine/core/game.h"
#include "engine/core/theme.h"
#include "foundation/text.h"

namespace Tavro::Engine {

namespace {

constexpr std::string_view opening = "<color=";
constexpr std::string_view closing = "</color>";

constexpr std::array<std::pair<std::string_view, const char*>, 11> namedColours = {{
    {"black", "#000000"},
    {"blue", "#0000FF"},
    {"cyan", "#00FFFF"},
    {"green", "#008000"},
    {"grey", "#808080"},
    {"magenta", "#FF00FF"},
    {"orange", "#FFA500"},
    {"purple", "#800080"},
    {"red", "#FF0000"},
    {"white", "#FFFFFF"},
    {"yellow", "#FFFF00"},
}};

bool ReadColour(std::string_view text, Colour& colour) {
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
    const auto name = Foundation::ToLowerAscii(text);
    for (const auto& [known, value] : namedColours) {
        if (name == known) return ParseColour(value, colour);
    }
    if (name.starts_with('#') || !Game::CurrentOrNull()) return ParseColour(name.c_str(), colour);
    const auto themed = Theme::Current().FindColour(text);
    if (themed) colour = *themed;
    return themed.has_value();
}

}  // namespace

MarkedText ReadMarkup(std::string_view text) {
    MarkedText marked;
    marked.Plain.reserve(text.size());
    std::vector<Colour> open;
    const auto changeTo = [&] {
        const auto at = static_cast<uint32_t>(marked.Plain.size());
        marked.Colours.push_back(open.empty() ? ColourChange{at} : ColourChange{at, false, open.back()});
    };
    size_t i = 0;
    while (i < text.size()) {
        const auto rest = text.substr(i);
        if (rest.starts_with(opening)) {
            const size_t end = rest.find('>');
            Colour colour;
            if (end != rest.npos && ReadColour(rest.substr(opening.size(), end - opening.size()), colour)) {
                open.push_back(colour);
                changeTo();
                i += end + 1;
                continue;
            }
        } else if (!open.empty() && rest.starts_with(closing)) {
            open.pop_back();
            changeTo();
            i += closing.size();
            continue;
        }
        marked.Plain += text[i++];
    }
    return marked;
}

}  // namespace Tavro::Engine
