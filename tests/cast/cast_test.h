#pragma once

#include <gtest/gtest.h>

#include <set>
#include <span>

#include "art/art_types.h"
#include "engine/render/image.h"
#include "foundation/xml.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {

/// A game with all content, and the means to read its tables and to leave contact sheets.
class CastTest : public testing::Test {
protected:
    CastTest() {
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        RegisterArtTypes(Game.Game.Types);
    }

    static std::vector<Foundation::XmlElement> Rows(const std::string& table);
    /// A cell's text; empty when the row lacks it.
    static std::string Cell(const Foundation::XmlElement& row, const std::string& column);
    /// What stands in a column, and in those numbered after it.
    static std::set<std::string> Column(const std::string& table, const std::string& column);

    /// Lays pictures out in rows on paper, each shrunk to fit its cell, as screenshots/cast_<name>.png.
    static void LeaveSheet(const std::string& name, std::span<const Image> pictures, glm::ivec2 cell, int columns);

    HeadlessGame Game;
};

}  // namespace Tavro::Engine
