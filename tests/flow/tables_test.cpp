/*
 * Checks the loading of data tables and some of what reads them: the calendar of activities and
 * the settings for professions and card tips. The loader works on one batch at a time, over
 * several frames, and reports by callback and on the console, so the tests run the game until it
 * is finished and read its messages. Rows for the calendar are added by hand, without a file.
 */
#include "flow/tables/attribute_data_loader.h"
#include "flow/tables/calendar_checker.h"
#include "flow/tables/table_files.h"
#include "simulation/catalogue/catalogue.h"
#include "tables/activity_rows.h"
#include "tests/flow/flow_rig.h"
#include "ui/game_system_config.h"

namespace Tavro {
namespace {

using namespace Gameplay::Core::AttributeDataSystem;
using namespace Gameplay::Halvane;

TEST(TableBatch, LoadsByNameOneBatchAtATime) {
    FlowRig game;
    game.ReadsOwnTables = true;
    game.StartFlow();
    // Turns the loader's messages into Diary entries. The name starts 8 characters after the start
    // of "parser [" and ends before "SoParser", so AccountSoParser is noted as Account.
    game.Game.Console.OnEntry.Add([](const Engine::ConsoleEntry& entry) {
        const size_t start = entry.Text.find("parser [");
        if (start != std::string::npos)
            Diary::Current().push_back(entry.Text.substr(start + 8, entry.Text.find("SoParser") - start - 8));
    });
    // Starts a batch from within the callback of another, so the first must already count as
    // finished when it calls back.
    const auto loadMore = [] {
        AttributeDataLoader::Load({"FAQSoParser"}, [] { Diary::Current().push_back("done"); });
    };
    // An unknown name is passed over without stopping the batch, and a name given twice is loaded
    // twice.
    AttributeDataLoader::Load({"AccountSoParser", "NoSuch", "VoucherSoParser", "AccountSoParser"}, loadMore);
    AttributeDataLoader::Load({"QuestSoParser"}, [] { ADD_FAILURE() << "A refused batch has called back."; });
    EXPECT_EQ(game.TakeErrors("AttributeDataLoader still works in process."), 1);
    game.RunUntil(&AttributeDataLoader::IsAllAttrDataLoadingFinished);
    EXPECT_EQ(Diary::Take(), "Account Voucher Account FAQ done");
}

TEST(TableBatch, TakesNoFrameForEachTableAndCallsNoneSlowForThat) {
    FlowRig game;
    game.ReadsOwnTables = true;
    game.StartFlow();
    int loaded = 0, slow = 0;
    game.Game.Console.OnEntry.Add([&](const Engine::ConsoleEntry& entry) {
        // A table that had taken a frame would report that frame's time instead of 0 ms and be
        // counted as slow.
        if (entry.Text.find("parser [") != std::string::npos) ++(entry.Text.ends_with("[0] ms.") ? loaded : slow);
    });
    AttributeDataLoader::LoadAll({});
    game.RunUntil(&AttributeDataLoader::IsAllAttrDataLoadingFinished);
    // Has to be changed along with the number of tables that LoadAll loads.
    EXPECT_EQ(loaded, 34);
    EXPECT_EQ(slow, 0);
}

TEST(TableBatch, AStateLoadsTheTablesOfItsSelectorAndAnAuthorGetsTheirFiles) {
    FlowRig game;
    game.ReadsOwnTables = true;
    game.StartFlow(
        R"("Tables": {"AttributeDataEvent": {"_attrData": {"AttributeDataSelector": {"ParserNames": ["RoutineSoParser"]}}}})");
    ASSERT_TRUE(game.RunUntilSettled("Tables"));
    EXPECT_TRUE(Gameplay::AttributeData::RoutineSoParser::IsLoaded());

    std::string firstWord;
    // The stream is handed over in a callback, so the word is compared only after some frames. For
    // a missing table there is an error and no call.
    RuntimeXmlFileLoader().GetStream("FAQAttrData", [&](std::istream& stream) { stream >> firstWord; });
    RuntimeXmlFileLoader().GetStream("NoSuch", [](std::istream&) { ADD_FAILURE(); });
    game.Frame(3);
    EXPECT_EQ(firstWord, "<?xml");
    EXPECT_EQ(game.TakeErrors("Attribute data table [NoSuch] is missing."), 1);
    game.TakeErrors("NoSuch");
}

TEST(TableBatch, AMissingTableIsToldOfBeforeAScreenMissesIt) {
    FlowRig game;
    game.ReadsOwnTables = true;
    // The wrong folder has to be in place before the game starts and reads its settings.
    game.BeforeStart = [&game] {
        game.Game.Content.Provide("Core/Config/SOLoaderConfig.json", R"({"SODataRootPath": "nowhere/"})");
    };
    game.StartFlow(
        R"("Tables": {"AttributeDataEvent": {"_attrData": {"AttributeDataSelector": {"ParserNames": ["QuestSoParser"]}}}})");
    // The state itself tells the player, so a lost table is known here and not first on a screen
    // that needs it.
    EXPECT_TRUE(game.RunUntilText("Error/Loading/DataError"));
    EXPECT_EQ(game.TakeErrors("[QuestSoParser] is missing"), 1);
    game.TakeErrors();
}

TEST(Calendar, KeepsTheFirstRowOfAnActivityAndRefusesAnUnknownRepeat) {
    Engine::HeadlessGame game;
    Gameplay::AttributeData::RoutineAttrData row;
    row.Id = 201;
    // 257 is 0x101, whose lowest byte is 1.
    row.RepeatType = 256 + 1;  // only the lowest byte counts
    row.Duration = 60;
    row.InitiateTime = row.ExecutionStartTime = "2027-3-7 08:05:09";
    row.TerminateTime = "2030-01-01 00:00:00";
    CalendarChecker::Add(row);
    // The first row runs from 08:05:09 to 09:05:09, so it holds at 8:30 and not at 9:30. Had this
    // row of 600 minutes replaced it, 9:30 would still be running.
    row.Duration = 600;
    CalendarChecker::Add(row);
    row.SubId = 1;
    row.RepeatType = 5;
    CalendarChecker::Add(row);

    const auto at = [](int hour) { return Foundation::DateTime(2027, 3, 7, hour, 30, 0); };
    auto& calendar = CalendarChecker::Checker();
    EXPECT_EQ(calendar.IsActivityRunning(201, 0, at(8)), true);
    // The row with repeat type 5 was not taken in, so there is no answer at all, which differs
    // from an activity that is known but not running.
    EXPECT_EQ(calendar.IsActivityRunning(201, 1, at(8)), std::nullopt);
    EXPECT_NE(calendar.IsActivityRunning(201, 0, at(9)), true);
}

TEST(GameSystemConfig, ShowsEachProfessionWithTheElementsThatItsDecksMayHold) {
    FlowRig game;
    game.StartFlow();
    const auto& config = GameSystemConfig::Instance();
    EXPECT_TRUE(config.LayerMask.Has(Engine::LayerOf("Ground")));
    // Goes through the enumeration and not the settings, so a profession that the settings lack
    // fails here.
    for (const auto& entry : Foundation::EnumEntries<HVProfession>()) {
        const auto profession = static_cast<HVProfession>(entry.Value);
        const ProfessionElement* shown = config.GetProfessionElement(profession);
        ASSERT_TRUE(shown) << entry.Name;
        // The two elements must differ and both be allowed by the rules, or the screen would
        // promise decks that cannot be built.
        EXPECT_TRUE(shown->Element1 != shown->Element2 &&
                    HVUnitDataMgr::CheckProfessionElement(profession, shown->Element1) &&
                    HVUnitDataMgr::CheckProfessionElement(profession, shown->Element2))
            << entry.Name;
        for (const std::string& picture :
             {"characters/" + shown->CharacterIcon, "characters/" + shown->HalfImage, "elements/" + shown->SimpleIcon})
            EXPECT_TRUE(game.Game.Content.Exists("sprites/" + picture + ".png")) << picture;
    }

    // A value picks its name by its whole part: 1.7 gives entry 1, where rounding would give 2.
    // Past the last name or below zero the number itself is shown, to two places at most, so
    // -0.126 becomes -0.13.
    const CardTipAttrSetting named{.ValueName = {"none", "UI/Title/Start", "none"}};
    EXPECT_EQ(named.ValueText(1.7f), "Start");
    EXPECT_EQ(named.ValueText(3), "3");
    EXPECT_EQ(named.ValueText(-0.126f), "-0.13");
}

}  // namespace
}  // namespace Tavro
