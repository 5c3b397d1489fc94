#include "tools/battle/opponents.h"

#include <gtest/gtest.h>

#include "devserver/battles/computer_player.h"
#include "support/paths.h"
#include "tables/activity_rows.h"
#include "tables/battle_data.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using namespace Gameplay::AttributeData;

/// The lead in cells, at the end, of somebody who plays the chapter's starting deck with sense but without haste.
int32_t LeadAgainst(const ScenarioAttrData& section, uint64_t seed) {
    const Tools::Deck deck{static_cast<HVProfession>(section.Character), 1,
                           InitCardsSoParser::Instance()->TryGetData(section.Character)->CardId};
    Tools::DrillBattle battle(deck, {}, seed);
    battle.Seat(HVCamp::Player1, DevServer::ComputerPlayer(/*ticksBetweenCards=*/40));
    Tools::RecordedOpponent opponent(*ReplayAiSoParser::Instance()->TryGetData(section.AiID), battle.Field(), seed);
    while (!battle.Field().IsBattleEnd) {
        opponent.Play();
        battle.PlayTick();
    }
    return battle.Field().GridP1() - battle.Field().GridP2();
}

TEST(StoryOpponents, GetHarder) {
    ASSERT_TRUE(LoadGameData(BinaryDir() / "content/tables").empty());
    const auto& sections = ScenarioSoParser::Instance()->Data();
    ASSERT_EQ(sections.size(), 30u);
    constexpr int Seeds = 3;
    int wins[3] = {};  // in each third of the story
    for (size_t i = 0; i < sections.size(); ++i) {
        for (uint64_t seed = 1; seed <= Seeds; ++seed) {
            const bool isWon = LeadAgainst(sections[i], seed) > 0;
            EXPECT_TRUE(isWon || i > 0) << "the first section, with seed " << seed;
            wins[i / 10] += isWon;
        }
    }
    std::cout << "won of 30 in each third: " << wins[0] << ", " << wins[1] << ", " << wins[2] << "\n";
    EXPECT_GT(wins[0], wins[1]);
    EXPECT_GT(wins[1], wins[2]);
}

}  // namespace
}  // namespace Tavro
