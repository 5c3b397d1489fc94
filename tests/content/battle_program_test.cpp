/*
 * Checks the battle tool from outside, by its exit and its text. The fixture sends the output of a
 * run to a file in its own temporary folder and hands the text back for comparison. The recording
 * written by the first versus run is the input of the later replay run, so that order matters.
 */
#include <gtest/gtest.h>

#include "foundation/files.h"
#include "support/run_tool.h"
#include "support/temporary_folder.h"

namespace Tavro {
namespace {

/// Runs the program with its output in a file of the folder, and returns what it wrote; fails unless it ends as
/// expected.
class BattleProgram : public testing::Test {
protected:
    std::string Run(const std::string& arguments, bool endsWell = true) {
        const auto output = Folder.Path() / "output";
        // An unexpected end is noted without stopping the test, and an output file that can't be
        // read counts as empty text.
        EXPECT_EQ(RunTool("battle", arguments, output), endsWell) << Foundation::ReadFile(output).value_or("");
        return Foundation::ReadFile(output).value_or("");
    }

    TemporaryFolder Folder;
};

}  // namespace

TEST_F(BattleProgram, PlaysTheSameBattleForTheSameSeedAndRecordsIt) {
    const std::string recording = (Folder.Path() / "recording").string();
    const std::string battle = Run("versus --seed 7 --out " + recording);
    EXPECT_NE(battle.find(" cells\n"), std::string::npos) << battle;
    EXPECT_EQ(Run("versus --seed 7"), battle);
    EXPECT_NE(Run("versus --seed 8"), battle);

    const std::string dump = Run("replay " + recording);
    // The tabs on both sides make the name fill a whole column, so a longer word that contains it
    // doesn't match.
    for (const std::string what : {"Deploy", "Damage", "Dead", "TouchDown", "Skill"})
        EXPECT_NE(dump.find("\t" + what + "\t"), std::string::npos) << what;
    // If the output held " s, 120 : 96 cells", the first cut would leave "120 : 96 cells" and the
    // second "120".
    const std::string cells = battle.substr(battle.find(" s, ") + 4);
    const std::string player1 = cells.substr(0, cells.find(' '));
    EXPECT_NE(dump.find("P1:" + player1 + "("), std::string::npos)
        << "the replay ends as the battle did, with " << player1;
}

TEST_F(BattleProgram, TellsHowHardEachOpponentIs) {
    const std::string table = Run("opponents --battles 1");
    for (const std::string row : {"battle 1 ", "rank 6 ", "arcade ", "story 10 "})
        EXPECT_NE(table.find("\n" + row), std::string::npos) << table;
}

TEST_F(BattleProgram, SaysWhichDeckItCannotPlay) {
    const std::string good = (Folder.Path() / "good.json").string();
    const std::string bad = (Folder.Path() / "bad.json").string();
    Foundation::WriteFile(
        good, R"({ "Profession": "Elf", "Cards": [100040100, 100040200, 100040300, 100030100, 100030300] })");
    // The good deck has to pass first, so that a failure below can be put down to the other one.
    Run("versus --decks " + good + " " + good);
    for (const std::string deck : {"{", "{}", R"({ "Profession": "Elf", "Cards": [1, 2, 3, 4, 5] })",
                                   R"({ "Profession": "Elf", "Cards": [100010100, 1, 1, 1, 1] })"}) {
        Foundation::WriteFile(bad, deck);
        const std::string output = Run("versus --decks " + good + " " + bad, false);
        EXPECT_TRUE(output.starts_with("battle: " + bad + ": ")) << output;
    }
}

}  // namespace Tavro
