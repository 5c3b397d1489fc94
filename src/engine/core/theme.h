#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "foundation/json.h"

namespace Tavro::Engine {

class Game;

/// The named colours and text styles of the game, from the content's "ui/theme.json".
class Theme {
public:
    explicit Theme(Game& game);
    /// The running game's.
    static const Theme& Current();

    /// "ink", or with a part of its opacity, "ink 30%".
    std::optional<Colour> FindColour(std::string_view name) const;
    std::vector<std::string> ColourNames() const;

    /// The fields of a Text that a style stands for; null when there is no such style.
    const Foundation::Json* FindStyle(std::string_view name) const { return _styles.Find(name); }
    std::vector<std::string> StyleNames() const;

private:
    std::map<std::string, Colour, std::less<>> _colours;
    Foundation::Json _styles;
};

/// A colour of the theme, for code. An unknown name is reported and gives magenta.
Colour ThemeColour(std::string_view name);

}  // namespace Tavro::Engine
