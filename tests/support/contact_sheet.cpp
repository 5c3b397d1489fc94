/*
 * Scales pictures down, blends them onto one coloured sheet in rows of cells, and writes it as a
 * PNG, with a test failure if that can't be done.
 */
#include "support/contact_sheet.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "support/paths.h"

namespace Tavro::Engine {

void LeaveContactSheet(const std::string& name, std::span<const Image> pictures, glm::ivec2 cell, int columns) {
    constexpr int Gap = 6;
    // Rounds up: 7 pictures in 3 columns make (7 + 2) / 3 = 3 rows.
    const int rows = (static_cast<int>(pictures.size()) + columns - 1) / columns;
    Image sheet(columns * (cell.x + Gap), rows * (cell.y + Gap), {0xE9, 0xDD, 0xC5});
    int place = 0;
    for (const Image& picture : pictures) {
        const Vec2 size(picture.Width, picture.Height), room = Vec2(cell) / size;
        // The 1 keeps small pictures at their size. One of 200 x 100 in a cell of 100 x 100
        // becomes 100 x 50.
        const glm::ivec2 fitted = size * std::min({room.x, room.y, 1.0f});
        const Image small = picture.Shrunk(fitted.x, fitted.y);
        // The first row gets the highest y, and half the spare room centres the picture.
        const glm::ivec2 corner =
            glm::ivec2(place % columns, rows - 1 - place / columns) * (cell + Gap) + (cell + Gap - fitted) / 2;
        for (int y = 0; y < small.Height; ++y) {
            for (int x = 0; x < small.Width; ++x) {
                Colour32& under = sheet.At(corner.x + x, corner.y + y);
                const Colour over = small.At(x, y).ToColour();
                under = Colour32(Colour(glm::mix(Vec3(under.ToColour()), Vec3(over), over.a), 1));
            }
        }
        ++place;
    }
    EXPECT_TRUE(sheet.WritePng(BinaryDir() / "screenshots" / (name + ".png")));
}

}  // namespace Tavro::Engine
