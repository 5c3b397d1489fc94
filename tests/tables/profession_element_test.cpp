/*
 * Checks that profession entries are read from JSON by the engine's field traits and are then
 * found by profession.
 */
#include "tables/profession_element.h"

#include <gtest/gtest.h>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// The reader has to answer lookups of scene objects, but these entries need none, so it finds
// nothing.
struct NoObjects final : Engine::FieldReader {
    Engine::SceneObject* FindObject(const std::string&) override { return nullptr; }
    std::string Source() const override { return "test"; }
};

}  // namespace

TEST(ProfessionElement, IsReadFromAConfigurationAndTheFirstOfAProfessionCounts) {
    const auto json = Foundation::Json::Parse(R"([
        {"Profession": "Elf", "Element1": "GreenNature", "Element2": "WhiteLight", "HalfImage": "elf"},
        {"Profession": "Elf", "HalfImage": "another"},
        {"Opponent": 100010200, "HalfImage": "drum"}
    ])");
    std::vector<ProfessionElement> entries;
    NoObjects reader;
    Engine::FieldTraits<std::vector<ProfessionElement>>::Read(entries, json, reader);
    const ProfessionElement* elf = GetProfessionElement(entries, HVProfession::Elf);
    ASSERT_TRUE(elf);
    EXPECT_EQ(elf->Element2, HVElementType::WhiteLight);
    EXPECT_EQ(elf->HalfImage, "elf");
    // An opponent's number is looked up as if it were a profession: the third entry has no
    // "Profession", yet 100010200 finds it.
    EXPECT_EQ(GetProfessionElement(entries, HVProfession(100010200)), &entries[2]);
    EXPECT_EQ(GetProfessionElement(entries, HVProfession::Witch), nullptr);
    // The third entry leaves its profession unset, and a search for the empty value still mustn't
    // return it.
    EXPECT_EQ(GetProfessionElement(entries, {}), nullptr) << "nor an opponent";
}

}  // namespace Tavro::Gameplay::Halvane
