#include <gtest/gtest.h>

#include <cstdlib>

#include "foundation/files.h"
#include "foundation/xml.h"
#include "support/paths.h"
#include "support/temporary_folder.h"

namespace Tavro {
namespace {

/// Runs the program with its output in a file of the folder, and returns what it wrote; fails unless it ends well.
class BattleProgram : public testing::Test {
protected:
    std::string Run(const std::string& arguments) {
        const auto output = Folder.Path() / "output";
        const std::string command =
            (BinaryDir() / "bin/battle").string() + " " + arguments + " > " + output.string() + " 2>&1";
        EXPECT_EQ(std::system(command.c_str()), 0) << Foundation::ReadFile(output).value_or("");
        return Foundation::ReadFile(output).value_or("");
    }

    TemporaryFolder Folder;
};

}  // namespace

TEST_F(BattleProgram, PlaysTheSameBattleForTheSameSeedAndRecordsIt) {
    const std::string opponents = (Folder.Path() / "opponents.xml").string();
    const std::string battle = Run("versus --seed 7 --out " + opponents);
    EXPECT_NE(battle.find(" cells\n"), std::string::npos) << battle;
    EXPECT_EQ(Run("versus --seed 7"), battle);
    EXPECT_NE(Run("versus --seed 8"), battle);

    const auto rows = Foundation::XmlElement::Load(opponents).Children;
    ASSERT_EQ(rows.size(), 2u);
    const auto replay = Folder.Path() / "replay";
    ASSERT_TRUE(Foundation::WriteFile(replay, rows[0].Child("ReplayData")->Text));
    const std::string dump = Run("replay " + replay.string());
    const std::string cells = battle.substr(battle.find(" s, ") + 4);
    const std::string player1 = cells.substr(0, cells.find(' '));
    EXPECT_NE(dump.find("P1:" + player1 + "("), std::string::npos)
        << "the replay ends as the battle did, with " << player1;
}

}  // namespace Tavro
