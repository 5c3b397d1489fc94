/*
 * Plays five battles from each side in one running game and checks that leaving for the lobby
 * takes the battle's views, listeners and event handlers away. PlayEveryMode strings the modes
 * together, with Watch comparing the view to the agent's battle, Fight playing cards between such
 * checks, and Leave counting what is still alive. The order of modes matters: the reconnection
 * resumes the match dropped just before it, and the replay needs an entry in the list of replays.
 * The test compares the count after the first five battles with the count after the next five.
 */
#include <map>

#include "battle/session/modes/base_adapter.h"
#include "battle/session/modes/phase_flows.h"
#include "battle/session/observer_agent.h"
#include "battle/session/replay_agent.h"
#include "battle/views/camera/light_controller.h"
#include "battle/views/markers/unit_base_marker.h"
#include "battle/views/units/unit_base.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "media/effects/effect_player.h"
#include "shown_cells.h"

namespace Tavro::Gameplay::Halvane {

// The host doesn't tell how many routines it runs; an explicit instantiation may name its private list.
size_t CountRoutines(const Engine::RoutineHost& host);
// The friend's body sits inside the template, so instantiating the template is what defines the
// free function declared above. The pointer to the member travels in as the template argument.
template <auto Entries>
struct RoutineCounter {
    friend size_t CountRoutines(const Engine::RoutineHost& host) {
        // Null slots and ended routines are left out, so entries the host hasn't cleared away yet
        // don't change the number.
        return std::ranges::count_if(host.*Entries, [](const auto& entry) { return entry && !entry->HasEnded(); });
    }
};
// Without this instantiation CountRoutines is declared but has no body, and the call in Leave
// wouldn't link.
template struct RoutineCounter<&Engine::RoutineHost::_entries>;

namespace {

using DevServer::ScriptedPlayer;
namespace MessageCmd = MessageSystem::MessageCmd;

class ManyBattles : public testing::Test {
protected:
    /// The view is this battle's own, and follows it for so many ticks.
    void Watch(GameplayMode mode, HVCamp side, int32_t ticks) {
        const auto& agent = HVBattleAgent::Instance();
        EXPECT_EQ(agent.Mode, mode);
        EXPECT_EQ(agent.PlayerCamp(), side);
        // Player 2 looks from the other end, so z is mirrored. For either side the own end, at -7
        // * forward, must have the smaller y on the screen.
        const float forward = side == HVCamp::Player1 ? 1 : -1;
        EXPECT_LT(ScreenPointOf({0, -7 * forward}).y, ScreenPointOf({0, 7 * forward}).y);
        EXPECT_GT(_game.Game.Scenes.FindFirst<LightController>()->Object().Forward().z * forward, 0);
        EXPECT_EQ(_game.Game.Scenes.FindAll<BattleFieldBuilder>(true).size(), 1u);
        EXPECT_EQ(_game.Game.Scenes.FindAll<UnitBaseMarker>(true).size(), 3u);
        // Entries whose marker is gone are left out: exactly three live ones must answer, as many
        // as there are markers in the scenes.
        EXPECT_EQ(std::ranges::count_if(*BaseAdapter::Instance().GetMarkerPosition.Snapshot(),
                                        [](const auto& marker) { return !marker.IsGone(); }),
                  3);
        EXPECT_TRUE(FollowsTheTerritory(_game, ticks));
    }

    /// Plays a card whenever there is the energy for any.
    void Fight(ScriptedPlayer& fighter, GameplayMode mode, HVCamp side, int32_t rounds = 100) {
        for (int32_t round = 0; round < rounds && HVBattleAgent::Instance().IsBattleReady(); ++round) {
            // The hand slot goes 0, 1, 2, 3 and the column -4, -1, 2, then both start over. With
            // periods of four and three, twelve rounds pass before a pair of slot and column
            // repeats.
            fighter.PlayCard(round % 4, static_cast<float>(round * 3 % 9 - 4), 0);
            Watch(mode, side, 40);
        }
        // A card that costs more than the energy at hand leaves this error, which is expected
        // here.
        _game.TakeErrors("Mana not enough");
    }

    /// What lives on in the lobby.
    std::map<std::string, size_t> Leave() {
        EXPECT_TRUE(LeaveBattle(_game));
        // Whatever still winds down after the battle gets this time to end, since all the counts
        // below are taken at once.
        _game.Run(5);
        auto& scenes = _game.Game.Scenes;
        EXPECT_TRUE(scenes.FindAll<UnitBase>(true).empty());
        EXPECT_TRUE(scenes.FindAll<Framework::EffectSystem::EffectPlayer>().empty());
        EXPECT_FALSE(BattleFieldBuilder::Instance() || UnitBaseMarker::Instance(HVUnitType::Spell));

        for (const auto& message :
             {MessageCmd::RefreshFieldColor.Name(), MessageCmd::CardBeginDrag.Name(), MessageCmd::BeginDrag.Name(),
              MessageCmd::SpawnUnitModel.Name(), MessageCmd::DespawnUnitModel.Name(), MessageCmd::ShakeCamera.Name(),
              MessageCmd::PreBattleOpening.Name(), MessageCmd::OnBattleFighting.Name(),
              MessageCmd::OnBattleEnding.Name(), MessageCmd::BrocastRemainTime.Name(), MessageCmd::DisplayCard.Name(),
              MessageCmd::OpenUnitMarker.Name(), MessageCmd::PlayEmoticon.Name(), MessageCmd::UseCard.Name()})
            EXPECT_FALSE(MessageSystem::MessageManager::HaveListener(message)) << message.Text;
        const auto& agent = HVBattleAgent::Instance();
        EXPECT_TRUE(agent.OnGridChangeEvent.IsEmpty() && agent.OnUnitDeployEvent.IsEmpty() &&
                    agent.OnUnitMoveEvent.IsEmpty() && agent.OnUnitDeadEvent.IsEmpty() &&
                    agent.OnManaRecoveryChangeEvent.IsEmpty() && agent.OnPlayEmoticonEvent.IsEmpty());

        std::map<std::string, size_t> census{{"routines", CountRoutines(_game.Game.Routines)}};
        // The lambda gets itself as its first argument because it has no name of its own to
        // recurse with.
        const auto count = [&](const auto& self, const Engine::SceneObject& object) -> void {
            if (object.Name().empty() && !object.IsActive()) return;  // idle in the pool of bare objects
            // Each object counts as one plus its components, so a component added to an old object
            // shows too. Objects that share a path add up: two with two components each make 6.
            census[object.Path()] += 1 + object.Components().size();
            for (const auto& child : object.Children())
                self(self, *child);
        };
        for (const auto& root : scenes.Kept().Roots())
            count(count, *root);
        return census;
    }

    /// Five battles, one of each mode; the player fights on that side in those with a server.
    std::map<std::string, size_t> PlayEveryMode(HVCamp side) {
        auto& agent = HVBattleAgent::Instance();
        ScriptedPlayer bob(_game.Servers, "Bob"), cat(_game.Servers, "Cat");

        EXPECT_TRUE(EnterArcadeBattle(_game, {.HasOpponent = true}));
        for (const int32_t card : {TorchRunners, WarBanner, FallingStar, GreatWave})
            DeployCard(HVCamp::Player1, card, {1, -6.5f});
        Watch(GameplayMode::Arcade, HVCamp::Player1, 8);  // it ends in the middle of their effects
        EndArcadeBattle(HVCamp::Player2);
        Leave();

        EXPECT_TRUE(EnterMatchedBattle(_game, bob, side));
        // Five rounds of at most 40 ticks leave the match unfinished, for the reconnection below
        // to find.
        Fight(bob, GameplayMode::Battle, side, 5);
        _game.Screenshot(side == HVCamp::Player1 ? "field_camp_1" : "field_camp_2");
        agent.OnBattleResult();  // as when the link is lost
        BattleFlowHelper::LeaveBattle();
        EXPECT_TRUE(_game.RunUntilState("Lobby"));

        // The answer leads back into the match left above, on the same side but in Reinit mode.
        // This time Fight has its full hundred rounds.
        agent.SendReqCheckBattling();
        EXPECT_TRUE(RunUntilFighting(_game));
        Fight(bob, GameplayMode::Reinit, side);
        Leave();

        auto& replays = HVReplayAgent::Instance();
        replays.SendReqRetrieve();
        _game.Run(1);
        // The list is filled by the answer to the request above, hence the run in between; at(0)
        // throws if it is still empty.
        replays.SendReqGetOneReplay(replays.ReplayList().at(0).ReplayId);
        EXPECT_TRUE(RunUntilFighting(_game));
        Watch(GameplayMode::Replay, side, 200);
        // The replay isn't played out: after 200 ticks this command ends it.
        agent.OnReplayCommand({"SetBattleEnd"});
        Leave();

        // Registers before Bob and Cat ask for a match, so that the battle they get is the one
        // observed. The observer sees it as Player 1 whatever the side passed in.
        HVObserverAgent::Instance().SendReqRegister(bob.Id);
        _game.Run(1);
        for (auto* fighter : {&bob, &cat})
            fighter->Ask(SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchFree);
        EXPECT_TRUE(RunUntilFighting(_game));
        Fight(cat, GameplayMode::Observer, HVCamp::Player1);
        HVObserverAgent::Instance().SendReqUnregister();
        // Of the four counts taken in this method only this last one is returned; the earlier
        // calls to Leave serve for their checks.
        return Leave();
    }

    WholeGame _game;
};

// Services that come with their first use are there after the first five; the next five must add nothing.
TEST_F(ManyBattles, TenFromBothSidesAndInEveryModeLeaveNothingBehind) {
    ASSERT_TRUE(EnterLobby(_game));
    _game.FrameTime = 0.1;
    const auto afterFive = PlayEveryMode(HVCamp::Player1);
    // A failed first pass gives no fair count to compare with, so the second isn't played.
    ASSERT_FALSE(HasFailure());
    // The maps must agree in paths and numbers, so something missing fails the test as well as
    // something left over.
    EXPECT_EQ(PlayEveryMode(HVCamp::Player2), afterFive);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
