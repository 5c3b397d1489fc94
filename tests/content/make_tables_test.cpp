/*
 * Feeds a small set of defaults and one card to the make_tables tool and reads back the tables and
 * settings it writes. Run writes both inputs into the temporary folder, starts the tool and
 * returns its complaints; Table and the look helper then read the results from the same folder, so
 * they come after a Run without complaints. The wrong inputs are made by changing one piece of the
 * good card at a time.
 */
#include <gtest/gtest.h>

#include "foundation/files.h"
#include "foundation/format.h"
#include "foundation/json.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "support/run_tool.h"
#include "support/temporary_folder.h"
#include "tables/account_rows.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::AttributeData {
namespace {

/// A card with a unit that burns whom it hits.
constexpr const char* DefaultsFile = R"({
    "Levels": 2, "HeadIcons": ["head_green"],
    "MonsterCard": { "Cost": 3, "CardType": "Monster", "IsShowData": true, "Units": { "MonsterLv": "Level", "PosXOffset": 0 } },
    "Monster": {
        "MoveSpeed": 1, "AttackRange": 0.3,
        "Look": {
            "EffectHit": "Hit{Colour}",
            "AudioEventDatas": [{ "ID": "Born", "Event": "{Voice}/Call" }, { "ID": "Attack", "Event": "Thud" }]
        }
    },
    "Skill": { "Affects": { "SpellAffectDelay": 0 } }
})";
// The entries hang together by their ids: the unit names its trigger, that one the skill, the
// skill its affect, and the affect the buff that burns. The error cases below replace pieces of
// this very text, so a change here must keep those pieces.
constexpr const char* CardsFile = R"([{
    "MonsterCard": {
        "Id": 100010100, "ElementType": "GreenNature", "IconId": "imps", "HeadIcon": 2,
        "Units": [{ "MonsterId": 500010100, "PosXOffset": -0.5 }, { "MonsterId": 500010100 }]
    },
    "Monster": {
        "Id": 500010100, "HpMax": "45 +10%", "AttackPattern1": 250010100, "SkillTrigger1": 240010100,
        "Look": { "Voice": "Imp", "AudioEventDatas": [{ "ID": "Attack", "TriggerRatio": 0.4 }] }
    },
    "AttackPattern": { "Id": 250010100, "AttackPeriod": [1, 0.8], "Hits": [{ "AttackTime": 0.5, "AttackDamage": 10 }] },
    "SkillTrigger": { "Id": 240010100, "SkillTriggerType": "Hit", "SkillTriggerArg1": 3, "SkillId": 210010100 },
    "Skill": { "Id": 210010100, "Affects": [{ "SpellAffectId": 220010100 }] },
    "SpellAffect": { "Id": 220010100, "SpellType": "Buff", "Arg1": 230010100 },
    "Buff": {
        "Id": 230010100, "PeriodSecs": 2, "CirculateAffectStart": 0.5, "CirculateAffectFrequency": 1,
        "CirculateAffectType": "Hp", "CirculateAffectArg1": -4
    },
    "AutoDeploy": { "Id": 260010100 },
    "Spell": { "Id": 200010100, "SkillRef": 210010100 }
}])";

class MakeTables : public testing::Test {
protected:
    /// Returns what the program complains about.
    std::string Run(const std::string& cards) {
        const auto path = [&](const char* name) { return (Folder.Path() / name).string(); };
        Foundation::WriteFile(path("defaults.json"), DefaultsFile);
        Foundation::WriteFile(path("cards.json"), cards);
        // The quotes keep a path with spaces together as one argument.
        const bool isGood = RunTool(
            "make_tables",
            Foundation::Format("'{0}' '{1}' '{2}'", Folder.Path().string(), path("defaults.json"), path("cards.json")),
            path("errors"));
        const auto errors = Foundation::ReadFile(path("errors")).value();
        // Complaints and exit must agree: a run that fails without a word is as wrong as a good
        // one that writes something.
        EXPECT_EQ(isGood, errors.empty());
        return errors;
    }
    template <class Row>
    BaseScriptableParser<Row> Table() const {
        // The file is read back through the row type's own parser, so tests compare typed values;
        // a missing file counts as empty text.
        const std::string file = Foundation::Format("{0}.xml", Row::XmlFileName);
        BaseScriptableParser<Row> table;
        table.FileParser(Foundation::ReadFile(Folder.Path() / "tables/AttributeData" / file).value_or(""));
        return table;
    }

    TemporaryFolder Folder;
};

}  // namespace

TEST_F(MakeTables, WritesARowForEachLevelOfWhatACardSaysOnce) {
    ASSERT_EQ(Run(CardsFile), "");
    const auto cards = Table<MonsterCardAttrData>();
    // One card at two levels gives two rows, and the entry at 1 is level 2.
    ASSERT_EQ(cards.GetDataCount(), 2);
    const auto& card = cards.Data()[1];
    EXPECT_EQ(card.CardLv, 2);
    EXPECT_EQ(card.Cost, 3) << "as the defaults say";
    EXPECT_EQ(card.ElementType, static_cast<int32_t>(Halvane::HVElementType::GreenNature));
    // The defaults say "Level" for MonsterLv, which becomes the level of the row, once for each of
    // the two units.
    EXPECT_EQ(card.MonsterLv, (std::vector{2, 2}));
    EXPECT_EQ(card.PosXOffset, (std::vector{-0.5f, 0.0f})) << "every group fills its columns";
    // The second level adds 10% to 45, which gives 49.5 and is rounded to 50.
    EXPECT_EQ(Table<MonsterAttrData>().Data()[1].HpMax, 50) << "49.5, and whole numbers stay whole";
    EXPECT_EQ(Table<AttackPatternAttrData>().Data()[1].AttackPeriod, 0.8f);

    EXPECT_EQ(card.TipAttrName,
              (std::vector<std::string>{"HV2/CardAttr/Hp", "HV2/CardAttr/Dps", "HV2/CardAttr/SkillDamage",
                                        "HV2/CardAttr/Speed", "HV2/CardAttr/Range", "HV2/CardAttr/Count"}));
    // Dps is 10 damage every 0.8 seconds, so 12.5 for one unit. The buff lasts 2 seconds and burns
    // at 0.5 and 1.5, which makes 2 * 4 = 8.
    EXPECT_EQ(card.TipAttrParam, (std::vector{50.0f, 12.5f, 8.0f, 1.0f, 0.3f, 2.0f})) << "it burns twice for 4";
}

TEST_F(MakeTables, WritesHowEachEntryLooksAndSoundsByItsCardOrElseByTheDefaults) {
    ASSERT_EQ(Run(CardsFile), "");
    const auto look = [&](const char* name) {
        // Parsing and dumping removes the layout of the file, so only content and order are
        // compared.
        return Foundation::Json::Parse(Foundation::ReadFile(Folder.Path() / "HV/Config" / name).value_or("")).Dump();
    };
    // "{Colour}" becomes Green from the card's GreenNature, and "{Voice}" its own Imp. Sounds are
    // joined by their ID: Attack keeps the event of the defaults and gains the card's ratio, while
    // Born stays as it was.
    EXPECT_EQ(look("EntityEffectData.json"),
              R"({"MonsterEffectSettingList":[{"ID":500010100,"EffectHit":"HitGreen","AudioEventDatas":[)"
              R"({"ID":"Born","Event":"Imp/Call"},{"ID":"Attack","Event":"Thud","TriggerRatio":0.4}]}]})");
    EXPECT_EQ(look("BuffEffectData.json"), R"({"BuffEffectList":[{"ID":230010100}]})");
    EXPECT_EQ(look("SkillHitEffectData.json"),
              R"({"SkillHitEffectList":[{"ID":500010100,"EffectHit":"HitGreen"},{"ID":220010100}]})")
        << "a unit can give back a blow itself";

    const auto icons = Table<IconAvatarAttrData>();
    ASSERT_EQ(icons.GetDataCount(), 2) << "everybody's, and the card's";
    EXPECT_EQ(icons.Data()[1].ID, 2);
    EXPECT_EQ(icons.Data()[1].ConditionID, 100010100);
    // The name is made of "head_" and the card's IconId, imps.
    EXPECT_EQ(icons.Data()[1].IconId, "head_imps");
}

TEST_F(MakeTables, NamesTheCardThatIsWrong) {
    const struct {
        std::string Right, Wrong, Error;
    } cases[] = {
        {"GreenNature", "Purple", "MonsterCard 100010100: ElementType can't be \"Purple\""},
        {"[1, 0.8]", "[1]", "AttackPattern 250010100: AttackPeriod has no value for level 2"},
        {"\"SpellAffectId\": 220010100", "\"SpellAffectId\": 7", "SpellAffect has no 7 at level 1"},
        {", \"Arg1\": 230010100", "", "SpellAffectId 220010100 lacks Arg1"},
        {"\"Buff\": {", "\"Buf\": {", "there is no table Buf"},
        {"\"HeadIcon\": 2", "\"HeadIcon\": 1", "MonsterCard 100010100: it needs a HeadIcon"},
        {"\"SkillTriggerType\"", "\"SkillTargetType\": \"Me\", \"SkillTriggerType\"",
         "SkillTrigger 240010100: SkillTargetType can"},
        {"\"ID\": \"Attack\"", "\"ID\": \"Atack\"", "Monster 500010100: there is no event Atack"},
    };
    for (const auto& c : cases) {
        std::string cards = CardsFile;
        // The first place where the right text stands is replaced. It must occur in the card, or
        // replace() throws for a position past the end.
        cards.replace(cards.find(c.Right), c.Right.size(), c.Wrong);
        // The second run happens only if the check fails, to show the complaints in full.
        EXPECT_NE(Run(cards).find(c.Error), std::string::npos) << Run(cards);
    }
}

}  // namespace Tavro::Gameplay::AttributeData
