/*
 * Plays local battles through the real client flow, from the start of an arcade, story or tutorial
 * battle to the return to the lobby. StartArcade supplies the cards and the deck and launches the
 * battle, after which console commands steer mana, the opponent and the outcome. The tests observe
 * ticks, phase messages, loaded scenes and requests to the fake server. One further test covers
 * the ping that keeps a session alive.
 */
#include <functional>
#include <set>

#include "bare_stage.h"
#include "battle/session/arcade_mode.h"
#include "battle/session/modes/scenario_flows.h"
#include "engine/input/event_system.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/console/command_router.h"
#include "services/story/scenario_system.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::Halvane::SessionTest {

namespace MessageCmd = MessageSystem::MessageCmd;

namespace {

/// With eight monsters in the selected deck.
void StartArcade(FakeGameServer& server, bool isScenario, int32_t opponent = 1) {
    constexpr auto service = SubsystemCategory::HVCardSystem;
    // The agent learns of the cards first, then of deck 3 that contains them, and then that deck 3
    // is selected. The battle starts only after that, since it is played with the selected deck.
    for (const int32_t id : EightMonsters())
        HVCardAgent::Instance().UpdateCardInfo(HVCardInfoData{id, 1});
    server.Send(service, CardCode::EventInitDecks, HVDeckInitInfoData{{{3, "Deck", 1, EightMonsters()}}});
    server.Send(service, CardCode::EventSelectedDeckId, HVCardPayload::PayloadDeckId::Create(3));
    auto* helper = Engine::SceneObject::Create("Arcade")->AddComponent<ArcadeModeHelper>();
    // Must be set before GameStart, which is told only whether this is a story battle. With 0 the
    // opponent is drawn at random.
    helper->ArcadeID = opponent;
    helper->GameStart(isScenario);
    HVSimpleCmdAgent::Init();
}

/// Notes the phases' messages, with a "!" while the screen is deaf.
void NotePhases(std::string& notes) {
    using namespace MessageCmd;
    for (const auto& message :
         {OpeningScenario, PreBattleOpening, OnBattleOpening, PostBattleOpening, PreBattleFighting, OnBattleFighting,
          PostBattleFighting, PreBattleEnding, OnBattleEnding, PostBattleEnding, EndingScenario}) {
        // The string is captured by reference and has to outlive the listeners, while the name is
        // copied. An entry reads "PreBattleFighting " or, with input disabled, "PreBattleOpening!
        // ".
        message.AddListener([&notes, name = message.Name().Text](const MessageSystem::ReadyCollector&) {
            notes += std::string(name) + (Engine::EventSystem::Current().IsEnabled() ? " " : "! ");
        });
    }
}

}  // namespace

TEST(LocalBattle, TheStorysHandDoesNotFollowFromTheGeneratorThatParticlesReseed) {
    std::set<std::vector<int32_t>> orders;
    for (int i = 0; i < 3; ++i) {
        BareStage game;
        ASSERT_TRUE(game.StartAtScene("Empty"));
        FakeGameServer server;
        // Each round starts from the same seed. If the hand were drawn from this generator, all
        // three orders would be equal and the set would hold one entry; two different orders
        // already prove otherwise.
        game.Game.Random = Foundation::Random(1);
        StartArcade(server, /*isScenario=*/true);
        std::vector<int32_t> order;
        const auto start = HVBattleAgent::Instance().PlayerBattleInfoData()->GenInfoData();
        for (const auto& card : start.CardList)
            order.push_back(card.CardId);
        orders.insert(order);
    }
    EXPECT_GT(orders.size(), 1u);
}

TEST(LocalBattle, PracticeDrawsOneOfItsPartnersAndAnArcadeWithoutAnIdAnybody) {
    BareStage game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    FakeGameServer server;
    const auto opponentsOf = [](const std::function<void()>& start) {
        std::set<std::string> names;
        // Draws often enough to see a whole small group: if ten partners are equally likely, a
        // given one is missed with a chance of 0.9 to the power of 100, about 0.003 percent.
        for (int i = 0; i < 100; ++i) {
            start();
            names.insert(HVBattleAgent::Instance().EnemyInfoData()->PlayerName);
        }
        return names;
    };
    EXPECT_GT(opponentsOf([&] { StartArcade(server, /*isScenario=*/false, /*opponent=*/0); }).size(), 15u);

    game.Game.Scenes.Load("UI_ChooseDeck_Arcade");
    ASSERT_TRUE(game.RunUntilShown("ChooseDeck"));
    std::set<std::string> partners;
    for (int32_t id = 1; id <= 10; ++id)
        partners.insert(OpponentName(AttributeData::ReplayAiSoParser::Instance()->TryGetData(id)->PlayerName));
    // Comparing the sets for equality checks both directions: nobody but partners 1 to 10 appears,
    // and each of their names does.
    EXPECT_EQ(opponentsOf([&] { game.Find("ChooseDeck")->Get<PracticeBattleEntry>()->Go(); }), partners);
}

TEST(LocalBattle, AnArcadeBattleGoesThroughItsPhasesAndTheFlowLeavesIt) {
    BareStage game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    FakeGameServer server;
    using namespace Core::DataDepositorySystem;
    // Has to be set before the start, because the battle picks its art scene from this key.
    DataDepositoryCenter::SetData(DataKeys::ArtSceneName, "OtherArt");
    StartArcade(server, /*isScenario=*/false);
    auto& agent = HVBattleAgent::Instance();
    std::string phases;
    // Indexed directly by camp, 1 or 2, so entry 0 stays unused.
    std::vector<int> displayed(3);
    agent.OnBattleStartEvent.Add([&] {
        NotePhases(phases);
        MessageCmd::DisplayCard.AddListener([&](const HVDeployInfoData& card) { ++displayed.at(card.OwnCamp); });
    });
    ASSERT_TRUE(game.RunIntoBattle("ArcadeBattle"));
    EXPECT_TRUE(game.Game.Scenes.Find("OtherArt") && !game.Game.Scenes.Find("BattleArt_Meadow"));
    EXPECT_FALSE(game.Game.Scenes.Find("UI_BattleOpening"));

    // Two cards within one tick are deployed once each.
    HVSimpleCmdAgent::Send("ManaFull true");
    // Lets the battle fill the mana before the command is switched off again. Left on, it would
    // hide the costs that are checked below.
    game.Run(0.2);
    HVSimpleCmdAgent::Send("ManaFull FALSE");
    auto& status = *agent.PlayerBattleInfoData();
    // Relies on the hand starting in deck order, so that slots 0 and 1 hold the first two
    // monsters.
    const auto cost = [&](size_t slot) { return HVUnitDataMgr::GetCardData(EightMonsters()[slot], 1)->Cost; };
    EXPECT_TRUE(Play(0) == ClickResult::Success && Play(1) == ClickResult::Success);
    EXPECT_EQ(status.Mana(), status.ManaMax - cost(0) - cost(1));
    game.Run(0.5);
    ASSERT_TRUE(game.RunUntil([&] { return displayed[2] > 0; }, 60)) << "The recorded opponent plays.";
    // A card deployed twice would make this 3 or more.
    EXPECT_EQ(displayed[1], 2);

    HVSimpleCmdAgent::Send("Stop2PDeploy True");
    const int before = displayed[2];
    game.Run(20);
    EXPECT_EQ(displayed[2], before);
    MessageCmd::SetTimeScale.Broadcast(0);
    // Lets what was already under way settle, so that the tick read next is really the one at
    // which the battle stands still.
    game.Run(0.5);
    const int32_t tick = agent.BattleField()->CurTick;
    game.Run(1);
    EXPECT_EQ(agent.BattleField()->CurTick, tick);
    MessageCmd::SetTimeScale.Broadcast(1);

    HVSimpleCmdAgent::Send("SetBattleEnd 2");
    // Fetched while the battle still runs, because the checks after the return to the lobby need
    // this same adapter.
    auto& adapter = PlayedAdapter();
    ASSERT_TRUE(game.RunUntilState("Lobby") && game.RunUntil([&] { return !adapter.IsReady(); }));
    // Input is off during the three opening phases and on from the fighting onwards. The two
    // scenario messages are missing because this isn't a story battle.
    EXPECT_EQ(phases,
              "PreBattleOpening! OnBattleOpening! PostBattleOpening! PreBattleFighting OnBattleFighting "
              "PostBattleFighting PreBattleEnding OnBattleEnding PostBattleEnding ");
    EXPECT_EQ(agent.BattleField()->Winner, HVCamp::Player2);
    EXPECT_FALSE(adapter.CardGameManager() || adapter.GetGameplayResultInfo());
    EXPECT_FALSE(HVSimpleCmdAgent::CheckIsArcadeMode());
}

TEST(LocalBattle, TheStoryWaitsForItsScenesAndOnlyAWinOfTheNewestSectionIsReported) {
    // Section 1 is played in each case. A win with progress at 1 shows the ending and is reported;
    // with progress at 2 the section was passed before, so only the ending follows; a defeat
    // brings neither.
    const struct {
        int32_t Winner, Reached;
        bool HasEnding, IsPassed;
    } cases[] = {{1, 1, true, true}, {1, 2, true, false}, {2, 1, false, false}};
    for (const auto& one : cases) {
        BareStage game(R"([{"template": "battle/scenario_flow"}, {"Camera": {}}, {
            "name": "Story", "ScenarioFlowEventDispatcher": {"_openingScenarios": ["Before"], "_endingScenarios": ["After"]},
            "children": [{"name": "Before", "active": false}, {"name": "After", "active": false}]}])");
        ASSERT_TRUE(game.StartAtScene("Empty"));
        FakeGameServer server;
        ScenarioSystem::Instance().SelectedSection = 1;
        server.Send(SubsystemCategory::HVMiscDataSystem, MiscDataCode::EventScenarioState,
                    HVScenarioInfoData{.ProgressSub = one.Reached});
        StartArcade(server, /*isScenario=*/true);
        ASSERT_TRUE(game.RunUntilShown("Before"));
        // Two seconds would be about twenty ticks, so a tick of 0 shows that the battle really
        // waits for the opening scenario to finish.
        game.Run(2);
        EXPECT_EQ(HVBattleAgent::Instance().BattleField()->CurTick, 0);
        game.Find("Story")->Call("ScenarioFinish");
        ASSERT_TRUE(game.RunIntoBattle("ArcadeBattle"));

        HVSimpleCmdAgent::Send(Foundation::Format("SetBattleEnd {0}", one.Winner));
        game.Run(2);
        ASSERT_EQ(game.IsShown("After"), one.HasEnding);
        // The flow waits for the ending too, so without this call the lobby would not be reached.
        if (one.HasEnding) game.Find("Story")->Call("ScenarioFinish");
        EXPECT_TRUE(game.RunUntilState("Lobby"));
        EXPECT_EQ(server.Requests(SubsystemCategory::HVMiscDataSystem, MiscDataCode::ReqPassScenarioLevel).size(),
                  one.IsPassed ? 1u : 0u);
    }
}

TEST(LocalBattle, TheTutorialStartsAtItsTick) {
    BareStage game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    FakeGameServer server;
    auto& agent = HVBattleAgent::Instance();
    // Must be set before TutorialStart, which runs the battle ahead to this tick.
    agent.TutorialStartTick = 300;
    agent.TutorialStart(FightersWithPlayerIn(HVCamp::Player1, 0), BothWith(EightMonsters()), {});
    ASSERT_TRUE(game.RunUntilSettled("ArcadeBattle"));
    EXPECT_FALSE(agent.IsFastForwarding());
    const int32_t tick = agent.BattleField()->CurTick;
    // Accepts 300 to 310, as some ticks may pass at normal speed before the state has settled.
    EXPECT_NEAR(tick, 305, 5);
    game.Run(2);
    // Two seconds bring twenty ticks, so the battle is back at its normal ten ticks a second.
    EXPECT_NEAR(agent.BattleField()->CurTick, tick + 20, 1);
}

TEST(LocalBattle, ThreePingsInARowWithoutAnAnswerEndTheSession) {
    BareStage game;
    // With these settings a ping counts as lost after one second, and the third loss in a row
    // disconnects.
    game.Servers.Configure("BattlePingWaitMs", "1000");
    game.Servers.Configure("BattlePingWaitTimes", "3");
    ASSERT_TRUE(game.StartIn("Login"));
    FakeGameServer server;
    int warnings = 0;
    MessageCmd::BadConnection.AddListener(&server, [&] { ++warnings; });
    HVMiscDataAgent::Instance().StartPing();
    game.Run(2.5);
    // Two pings are lost by now. The answer resets the row, so the two losses that follow raise
    // the warnings to 4 without ending the session.
    server.Send(SubsystemCategory::HVMiscDataSystem, MiscDataCode::RespPing);
    game.Run(3);
    EXPECT_EQ(std::pair(warnings, server.Disconnections), std::pair(4, 0));
    game.Run(5);
    // The fifth warning is the third in a row and disconnects. The remaining seconds bring no
    // sixth, so pinging has stopped.
    EXPECT_EQ(std::pair(warnings, server.Disconnections), std::pair(5, 1));
}

}  // namespace Tavro::Gameplay::Halvane::SessionTest
