#include <gtest/gtest.h>

#include "simulation/packed_records.h"
#include "support/paths.h"
#include "tables/activity_rows.h"
#include "tables/battle_data.h"
#include "tables/battle_rows.h"
#include "tools/battle/drill_battle.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using namespace Gameplay::AttributeData;

/// A drill player with the chapter's starting deck against the section's recording, which is placed anew as in the
/// game. Tells the player's lead in cells at the end.
int32_t LeadAgainst(const ScenarioAttrData& section, uint64_t seed) {
    const auto& opponent = *ReplayAiSoParser::Instance()->TryGetData(section.AiID);
    auto recording = Unpack<HVDeployCmdQueue>(opponent.ReplayData);
    recording.Filter(static_cast<HVCamp>(opponent.Camp));

    const Tools::Deck deck{static_cast<HVProfession>(section.Character), 1,
                           InitCardsSoParser::Instance()->TryGetData(section.Character)->CardId};
    const Tools::Deck noCards{.Profession = deck.Profession};
    Tools::DrillBattle battle(deck, noCards, seed);
    HVBattleField& field = battle.Field();
    HVAIMachine placer(field, Foundation::NullLogger::Default(), Foundation::Random(seed));
    int32_t lastTick = 0;
    for (const auto& [tick, deploys] : recording) {
        while (field.CurTick < tick && !field.IsBattleEnd)
            battle.PlayTick();
        for (const auto& deploy : deploys) {
            lastTick = tick;
            HVDeployInfoTargetData order;
            order.OwnCamp = HVCamp::Player2;
            order.DeployId = deploy.Card->CardId;
            order.DeployLevel = deploy.Card->CardLevel;
            order.PosX = deploy.PosX;
            order.PosY = deploy.PosY;
            if (field.IsBattleEnd || !placer.CalcBestDeployPosition(order)) continue;
            HVBattleAck ack{};
            EXPECT_TRUE(field.Deploy(order, ack)) << section.Title << " at tick " << tick;
        }
    }
    EXPECT_GT(lastTick, 1000) << section.Title << ": the opponent stops long before the end";
    battle.PlayToEnd();
    return field.GridP1() - field.GridP2();
}

TEST(StoryOpponents, PlayToTheEndAndGetHarder) {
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
