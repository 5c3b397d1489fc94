#include "cast/cast_test.h"
#include "engine/render/texture.h"

namespace Tavro::Engine {
namespace {

using Names = std::set<std::string>;

class CastPictures : public CastTest {
protected:
    Foundation::Json Config(const std::string& name) {
        return Game.Game.Content.ReadJson("HV/Config/" + name + ".json").value();
    }

    /// All are in the folder that the sprite configuration names, none is empty, and no two are alike.
    void ExpectOwnPictures(const std::string& folder, const Names& names, const std::string& prefix = "") {
        EXPECT_FALSE(names.empty()) << folder;
        std::vector<Asset<Texture>> seen;
        for (const std::string& name : names) {
            const std::string path = _sprites[folder].AsString() + prefix + name;
            const auto picture = Game.Game.Assets.Load<Texture>(path);
            if (!picture) {
                ADD_FAILURE() << "There is no " << path;
                continue;
            }
            const auto& pixels = picture->Image().Pixels;
            const auto drawn = std::ranges::count_if(pixels, [&](Colour32 pixel) { return pixel != pixels[0]; });
            EXPECT_GT(drawn, std::ssize(pixels) / 10) << path << " is nearly empty";
            for (const auto& other : seen)
                EXPECT_FALSE(other->Image().Pixels == pixels) << path << " is the same as " << other->Name;
            seen.push_back(picture);
        }
    }

    Names Listed(const std::string& list) const {
        Names names;
        for (const auto& name : _sprites[list].Items())
            names.insert(name.AsString());
        return names;
    }

private:
    Foundation::Json _sprites = Config("SpriteConfig");
};

TEST_F(CastPictures, EveryCardHasAPictureOfItsOwn) {
    std::map<std::string, Names> cardsByPicture;
    for (const auto& [table, id] : {std::pair{"MonsterCard", "CardId"}, {"Spell", "SpellId"}}) {
        for (const auto& row : Rows(table))
            cardsByPicture[Cell(row, "IconId")].insert(Cell(row, id));
    }
    Names pictures;
    for (const auto& [picture, cards] : cardsByPicture) {
        EXPECT_EQ(cards.size(), 1u) << picture;
        pictures.insert(picture);
    }
    ExpectOwnPictures("CardIconPath", pictures);
}

TEST_F(CastPictures, WhatOtherTablesNameIsDrawn) {
    const struct {
        const char *Table, *Column, *Folder, *Prefix = "";
    } columns[] = {
        {"IconAvatar", "IconId", "HeadIconPath"},
        {"RankSetting", "RankBadgeId", "LadderIconPath"},
        {"RankSetting", "FieldId", "BackgroundIconPath", "rank_"},
        {"Product", "Icon", "MerchantsIconPath"},
        {"Product", "Package", "BannerShopIconPath"},
        {"EventReward", "Icon", "MerchantsIconPath"},
        {"CardPackProb", "Icon", "MerchantsIconPath"},
        {"Voucher", "IconID", "CurrencyIconPath"},
        {"Scenario", "BattlefieldConcept", "ElementIconPath"},
        {"MonsterCard", "TipAttrIcon", "SkillIconPath"},
        {"Spell", "TipAttrIcon", "SkillIconPath"},
    };
    for (const auto& column : columns)
        ExpectOwnPictures(column.Folder, Column(column.Table, column.Column), column.Prefix);
}

TEST_F(CastPictures, WhatTheConfigurationNamesIsDrawn) {
    ExpectOwnPictures("ElementIconPath", Listed("FixedElementIcon"));
    ExpectOwnPictures("CurrencyIconPath", Listed("FixedCurrencyIcon"));
    ExpectOwnPictures("GuildBadgeIconPath", Listed("FixedGuildBadgeIcon"));
    ExpectOwnPictures("CardBackIconPath", Listed("FixedCardBackIcon"));

    Names figures, icons;
    const auto game = Config("GameSystemConfig");
    for (const auto& profession : game["ProfessionElements"].Items()) {
        const std::string half = profession["HalfImage"].AsString();
        figures.insert({half, half + "_DeckEditor", profession["CharacterIcon"].AsString()});
        icons.insert(profession["SimpleIcon"].AsString());
    }
    EXPECT_EQ(icons.size(), 10u);
    ExpectOwnPictures("CharacterPath", figures);
    ExpectOwnPictures("ElementIconPath", icons);
}

TEST_F(CastPictures, EverySheetBecomesPicturesThatLoad) {
    for (const auto& file : std::filesystem::directory_iterator(SourceDir() / "content/drawings/sheets")) {
        const std::string folder = file.path().stem();
        std::vector<Image> pictures;
        for (const auto& drawing : Foundation::XmlElement::Load(file.path()).Children) {
            const auto picture = Game.Game.Assets.Load<Texture>("sprites/" + folder + "/" + *drawing.Attribute("id"));
            ASSERT_TRUE(picture) << folder << "/" << *drawing.Attribute("id");
            pictures.push_back(picture->Image());
        }
        const bool isWide = pictures.at(0).Width > 600;
        LeaveSheet(folder, pictures, isWide ? glm::ivec2(480, 290) : glm::ivec2(180, 225), isWide ? 3 : 9);
    }
}

}  // namespace
}  // namespace Tavro::Engine
