/*
 * Checks the data behind the shows rather than their screens. A reward message goes into the pack
 * model, which compares it with the cards the player already had and draws disguises; currency
 * totals go into the misc agent, which turns rises into rewards for the flight. Both keep what
 * they found in lists that the tests read through static helpers. The player's earlier state must
 * therefore be in place before a reward or total is told.
 */
#include <gtest/gtest.h>

#include "framework/message_cmd.h"
#include "screens/collection/card_models.h"
#include "screens/rewards/booster_pack_data.h"
#include "screens/rewards/currency_rewards.h"
#include "screens/rewards/reward_show.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "support/game/lobby.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
namespace Cmd = Gameplay::MessageSystem::MessageCmd;

// Keeps the order of the catalogue, so the same positions give the same cards in every run.
std::vector<int32_t> CardsOfRarity(HVRarity rarity) {
    std::vector<int32_t> ids;
    for (const HVCardData* card : CardsAtBeginLevel()) {
        if (card->Rarity == rarity) ids.push_back(card->Id);
    }
    return ids;
}

// A card needs an entry in both lists: what was given, and the card's state after it. The test
// below leaves the second one out for its third card.
void AddCard(HVCardPackRewardInfoDataList& pack, const HVCardInfoData& after, int32_t copies) {
    pack.DataList.push_back({static_cast<int32_t>(HVRewardType::Card), after.CardId, copies});
    pack.UpdatedCardList.push_back({after, 0});
}

TEST(PackModel, ACardGainsFromWhatThePlayerHadAndOnlyThePromisedOnesAreNeverDisguised) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    auto& model = *game.Game.Scenes.FindFirst<BoosterPackDataHelper>();
    const auto rares = CardsOfRarity(HVRarity::SuperRare);
    // Told before the pack, since the model takes the "current" level and experience from here.
    HVCardAgent::Instance().UpdateCardInfo(HVCardInfoData{rares.at(0), 1, 1, 4});

    HVCardPackRewardInfoDataList pack;
    pack.CardPackId = 1501;
    pack.PoolId = 705;  // promises one of that rarity
    AddCard(pack, {rares.at(0), 2, 1, 24}, /*copies=*/2);
    AddCard(pack, {rares.at(1), 1, 0, 0}, /*copies=*/1);
    pack.DataList.push_back({static_cast<int32_t>(HVRewardType::Card), rares.at(2), 1});  // without its change
    model.OnReward(pack);

    // The third card has no state after the reward and is passed over.
    ASSERT_EQ(BoosterPackDataHelper::Rewards().size(), 2u);
    // Refers into the helper's list, so it is read before OnReward runs again below.
    const RewardData& raised = BoosterPackDataHelper::Rewards()[0];
    EXPECT_FALSE(raised.IsNew);
    EXPECT_EQ(std::tuple(raised.CurrentLv, raised.CurrentExp, raised.FinalLv, raised.FinalExp),
              std::tuple(1, 4.0f, 2, 24.0f));
    // The experience gained on the way: 20 - 4 = 16 to finish level 1 and 24 into level 2 make 40.
    EXPECT_EQ(raised.LevelUpRemainExp, 40);
    EXPECT_EQ(raised.RequestLevelUpExps, (std::vector{20.0f, 60.0f}));

    std::array<int, 2> disguises{};
    // Disguises are drawn at random, hence many draws. The pool's promise covers the first card,
    // which must show its rarity in all 100; the second has to be disguised at least once. The
    // rarity for the whole pack stays the same throughout.
    for (int draw = 0; draw < 100; ++draw) {
        model.OnReward(pack);
        for (const size_t i : {0u, 1u})
            disguises[i] += BoosterPackDataHelper::Rewards()[i].HasDisguise();
        EXPECT_EQ(BoosterPackDataHelper::DisguiseRarityOfRewards(), HVRarity::SuperRare);
    }
    EXPECT_EQ(disguises[0], 0);
    EXPECT_GT(disguises[1], 0);

    constexpr int32_t puppeteer = 100050400;
    HVCardPackRewardInfoDataList first;
    AddCard(first, {puppeteer, 1, 0, 0}, /*copies=*/1);
    model.OnReward(first);
    EXPECT_TRUE(BoosterPackDataHelper::Rewards()[0].IsNew);
    EXPECT_EQ(BoosterPackDataHelper::Rewards()[0].LevelUpRemainExp, 0) << "The first copy is the card itself.";
}

TEST(CurrencyShow, TheLastRiseFliesFromTheOnlyPlaceAndSpendingIsNoRise) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    auto& agent = HVMiscDataAgent::Instance();
    // Hands the agent a new total, not a difference; whether it is a rise depends on the total
    // before.
    const auto tell = [&](HVCurrencyType currency, int64_t total) {
        agent.OnEventCurrencyCallback({static_cast<int32_t>(currency), total});
    };
    HVCardPackRewardInfoDataList gift;
    gift.DataList.push_back(
        {static_cast<int32_t>(HVRewardType::FreeDiamond), static_cast<int32_t>(HVCurrencyType::FreeDiamond), 50});
    game.Servers.With([&](DevServer::World& world) {
        world.Clients.Tell(OwnPlayerId(), Gameplay::SubsystemCategory::HVMiscDataSystem, MiscDataCode::EventReward,
                           DevServer::PayloadOf(gift));
    });
    ASSERT_TRUE(game.RunUntil([&] { return agent.MiscInfoData()->Diamond == 1050; }));
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Warning, "Can't find"), 0) << "for a gift without a pack";
    // Down from 1050, so it counts as spending. The empty list also shows that the gifted diamonds
    // made no flight.
    tell(HVCurrencyType::Diamond, 1030);
    EXPECT_TRUE(CurrencyRewardDataHelper::Rewards().empty());

    tell(HVCurrencyType::Orb, 10050);
    tell(HVCurrencyType::Money, 10020);
    std::vector<HVCurrencyType> flown;
    Cmd::TitleResourceAnim.AddListener(game.Find("LobbyWaiting"), [&](HVCurrencyType one) { flown.push_back(one); });
    bool isDone = false;
    // Two currencies have risen, but there is one place to fly from. The later one, Money, gets
    // it, and the other is reported with a warning.
    RewardShow::Play({.CurrencyFrom = {{360, 640}}}, [&] { isDone = true; });
    ASSERT_TRUE(game.RunUntil([&] { return !flown.empty(); }));
    // The show must end between 1.4 and 1.6 s after the flight began.
    game.Run(1.4);
    EXPECT_FALSE(isDone);
    game.Run(0.2);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(flown, std::vector{HVCurrencyType::Money});
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Warning, "flyuiForm Coount Not Enough"), 1);
    // Rewards and places must both be used up, or the next show would start with them.
    EXPECT_TRUE(CurrencyRewardDataHelper::Rewards().empty() && CurrencyRewardDataHelper::FlyFormScreenPos().empty());
}

}  // namespace
}  // namespace Tavro
