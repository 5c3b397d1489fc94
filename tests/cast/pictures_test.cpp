/*
 * Checks that cards can be told apart by their pictures, first through the icon ids in the tables
 * and then through the pixels of the drawings. The drawings' source sheets give the list of
 * sprites to load, and each sheet also yields a contact sheet.
 */
#include "cast/cast_test.h"
#include "engine/render/texture.h"

namespace Tavro::Engine {
namespace {

using CastPictures = CastTest;

TEST_F(CastPictures, NoTwoCardsShareAPicture) {
    // Both tables fill one map, so a spell that borrows a unit's picture is noticed. The cards are
    // kept as a set because a card may have several rows, which count once.
    std::map<std::string, std::set<std::string>> cardsByPicture;
    for (const auto& [table, id] : {std::pair{"MonsterCard", "CardId"}, {"Spell", "SpellId"}}) {
        for (const auto& row : Rows(table))
            cardsByPicture[Cell(row, "IconId")].insert(Cell(row, id));
    }
    for (const auto& [picture, cards] : cardsByPicture)
        EXPECT_EQ(cards.size(), 1u) << picture;
}

TEST_F(CastPictures, EveryDrawingBecomesAPictureOfItsOwn) {
    for (const auto& file : std::filesystem::directory_iterator(SourceDir() / "content/drawings/sheets")) {
        const std::string folder = file.path().stem();
        std::vector<Image> pictures;
        for (const auto& drawing : Foundation::XmlElement::Load(file.path()).Children) {
            const std::string path = "sprites/" + folder + "/" + *drawing.Attribute("id");
            const auto picture = Game.Game.Assets.Load<Texture>(path);
            ASSERT_TRUE(picture) << path;
            const auto& pixels = picture->Image().Pixels;
            const auto drawn = std::ranges::count_if(pixels, [&](Colour32 pixel) { return pixel != pixels[0]; });
            // More than a fiftieth of the picture, 2 percent, must differ from its first pixel.
            EXPECT_GT(drawn, std::ssize(pixels) / 50) << path << " is nearly empty";
            // Each picture is compared with the earlier ones of its sheet, which covers every pair
            // once. Names ending in "Diamond" may repeat an earlier picture.
            for (const Image& other : pictures)
                EXPECT_TRUE(other.Pixels != pixels || path.ends_with("Diamond")) << path << " is the same as another";
            pictures.push_back(picture->Image());
        }
        // The first picture decides the layout for its whole sheet. A sheet without drawings makes
        // at() throw here.
        const bool isWide = pictures.at(0).Width > 600;
        LeaveSheet(folder, pictures, isWide ? glm::ivec2(480, 290) : glm::ivec2(180, 225), isWide ? 3 : 9);
    }
}

}  // namespace
}  // namespace Tavro::Engine
