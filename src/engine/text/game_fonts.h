#pragma once

#include <memory>

#include "engine/core/game.h"
#include "engine/text/glyph_cache.h"

namespace Tavro::Engine {

/// The game's fonts stay loaded, with the pictures of their glyphs.
struct GameFonts {
    GlyphCache Glyphs;
    std::shared_ptr<Font> Regular = AssetTable::Current().Load<Font>("fonts/regular");

    static GameFonts& Current() { return Game::Current().System<GameFonts>(); }
};

}  // namespace Tavro::Engine
