/*
 * Runs the game into a battle and compares what the field, the camera and the arena scene show
 * with the rules and the config. Cell changes travel as column, row and value: a test listens to
 * the agent's OnGridChangeEvent, raises it by hand, or calls the builder's OnGridChangeAction
 * directly. The field is looked at after further frames have run, because the view catches up with
 * a change there. The battle agent and the field builder are reached through their Instance calls
 * after the battle has been entered. The test of the last locked row needs no game and drives a
 * bare effect controller.
 */
#include <set>

#include "battle/views/camera/camera_rig.h"
#include "battle/views/field/field_effects.h"
#include "battle/views/motion/shake_controller.h"
#include "battle/views/preload/art_scene_choice.h"
#include "battle/views/viewpoint.h"
#include "engine/render/render_system.h"
#include "flow/machine/game_flow.h"
#include "media/effects/effect_player.h"
#include "shown_cells.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::RenderSystem;
using Engine::Vec2;
using Engine::Vec3;

TEST(Territory, TheCellsAreTheSimulationsAtEveryTickOfAWholeBattle) {
    WholeGame game;
    game.FrameTime = 0.05;
    ASSERT_TRUE(EnterArcadeBattle(game));
    const auto& agent = HVBattleAgent::Instance();
    std::set<HVGridValue> met;
    // The handler writes into a local set that is destroyed before the game is, so it is kept by
    // its handle and removed once the battle is over.
    const auto counting = HVBattleAgent::Instance().OnGridChangeEvent.Add(
        [&](uint8_t, uint8_t, uint8_t value) { met.insert(static_cast<HVGridValue>(value)); });
    // The loop has no fixed number of rounds: it goes on until the agent says that the battle is
    // no longer ready. The columns run from -4 to 4 and back to -4 every nine rounds, mirrored for
    // the second camp. The card choices alternate by two and by three, so the pairings repeat
    // after six rounds.
    for (int32_t round = 0; agent.IsBattleReady(); ++round) {
        // They start in opposite corners, so that both get through before they meet.
        DeployCard(HVCamp::Player1, round % 2 == 0 ? TorchRunners : LanternGuard, {round % 9 - 4, -6.5f});
        DeployCard(HVCamp::Player2, round % 3 == 0 ? TorchRunners : LanternGuard, {4 - round % 9, 6.5f});
        ASSERT_TRUE(FollowsTheTerritory(game, 50));
        if (round == 3) game.Screenshot("field_mid_battle");
    }
    HVBattleAgent::Instance().OnGridChangeEvent.Remove(counting);
    for (const auto value :
         {HVGridValue::Player1, HVGridValue::Player2, HVGridValue::Player1Fixed, HVGridValue::Player2Fixed})
        EXPECT_TRUE(met.contains(value)) << "no cell took the value " << static_cast<int>(value);
}

TEST(Territory, CellsAndValuesThatDoNotExistChangeNothing) {
    WholeGame game;
    ASSERT_TRUE(EnterArcadeBattle(game));
    const auto& change = HVBattleAgent::Instance().OnGridChangeEvent;
    // The field has columns 0 to 9 and rows 0 to 15. The first three calls miss it by column, by
    // row and by both; the last names a real cell but an unknown value, and is reported with the
    // same message, hence four errors.
    change(10, 0, 1), change(0, 16, 1), change(255, 255, 2), change(3, 5, 9);
    game.Frame(2);
    EXPECT_EQ(game.TakeErrors("There is no cell"), 4);
    EXPECT_TRUE(ShowsTheTerritory());

    auto& builder = *BattleFieldBuilder::Instance();
    builder.SetMaskGridUv(static_cast<HVGridValue>(9), 1);
    EXPECT_EQ(game.TakeErrors("[BattleFieldBuilder.SetMaskGridUv] Can't find grid type"), 1);
    EXPECT_FALSE(builder.TryGetGridPosition(10, 0));
    // Cells are one unit wide and centred on the origin, so column 9 lies at 9 - 4.5 = 4.5 and row
    // 0 at 0 - 7.5 = -7.5.
    EXPECT_EQ(builder.TryGetGridPosition(9, 0), Vec3(4.5f, 0, -7.5f));
}

TEST(Territory, CellsOfTheTargetGroupJoinWhateverTheirValues) {
    WholeGame game;
    // The replaced config gives Player1 and Player1Fixed the same UV id, 1, which is also the
    // target's. It is provided in BeforeStart, ahead of entering the battle, so that the builder
    // works with it from the outset.
    game.BeforeStart = [&] {
        game.Game.Content.Provide("HV/Config/BattleFieldBuilderConfig.json",
                                  R"({"BuilderPrefabPath": "battle/field/builder", "SymbolPrefabPath": "battle/symbol",
            "BattleAreaSize": [10, 16], "PlayerUvId": 1, "PlayerFixUvId": 1, "EnemyUvId": 2, "TargetUvId": 1})");
    };
    ASSERT_TRUE(EnterArcadeBattle(game));
    BattleFieldBuilder::Instance()->OnGridChangeAction(3, 1, BattleFieldBuilder::Player1Fixed);
    // The locked cell must still join its unlocked neighbours. The tiles are 23 and 30: both
    // contain 16, 2 and 4, and they differ in 1 and 8 because the two cells lie on opposite sides
    // of their common edge.
    EXPECT_EQ(TerritoryCell(3, 1).Tile, 16 + 1 + 2 + 4);
    EXPECT_EQ(TerritoryCell(3, 0).Tile, 16 + 2 + 4 + 8);
}

TEST(Territory, TheStartingRowsLightUpAsTheFightBeginsAndNoCellChangesHands) {
    WholeGame game;
    struct : Foundation::Tracked {
    } listener;
    int changes = 0;
    // A set gathers the cells over many frames, so a cell that stays lit for several of them
    // counts once, and cells that are lit at different times are all found.
    std::set<std::pair<int32_t, int32_t>> lit;
    const auto watch = [&] {
        for (int32_t x = 0; x < BattleRules::Get().GridXNum; ++x) {
            for (int32_t y = 0; y < BattleRules::Get().GridYNum; ++y) {
                if (IsLit(x, y)) lit.emplace(x, y);
            }
        }
    };
    ASSERT_TRUE(EnterLobby(game));
    // Counting starts when PreBattleFighting is sent, so changes made while the battle is being
    // set up are left out. The watch runs in every input step from then on.
    MessageSystem::MessageCmd::PreBattleFighting.AddListener(&listener, [&](const MessageSystem::ReadyCollector&) {
        HVBattleAgent::Instance().OnGridChangeEvent.Add(&listener, [&](uint8_t, uint8_t, uint8_t) { ++changes; });
        game.Game.During(Engine::FrameStep::Input).Add(&listener, watch);
    });
    ASSERT_TRUE(EnterArcadeBattle(game));
    game.Screenshot("opening_sweep");
    game.Run(0.5);
    EXPECT_EQ(changes, 0);
    // Both camps have their starting rows, each as wide as the field, hence the factor of two. A
    // cell lit outside those rows would make the set too large.
    EXPECT_EQ(lit.size(), 2 * static_cast<size_t>(BattleRules::Get().GridYInitNum * BattleRules::Get().GridXNum));
}

TEST(Territory, ColumnsThatLockInOneFramePlayOneLineOfEffects) {
    WholeGame game;
    ASSERT_TRUE(EnterArcadeBattle(game));
    game.Run(2);
    auto& builder = *BattleFieldBuilder::Instance();
    builder.SetBlockEffectName(BattleFieldBuilder::Player1Fixed, "GroundRing");
    // Players that exist already are remembered, so that the search below can tell the new effects
    // from them.
    const auto before = game.Game.Scenes.FindAll<Framework::EffectSystem::EffectPlayer>();
    for (const uint8_t x : {6, 2, 3})
        builder.OnGridChangeAction(x, 0, BattleFieldBuilder::Player1Fixed);
    // Three columns of row 0 and one of row 1 lock before the next frame, so the builder has to
    // deal with them together.
    builder.OnGridChangeAction(9, 1, BattleFieldBuilder::Player1Fixed);
    game.Frame();

    std::vector<float> columns;
    for (const auto* player : game.Game.Scenes.FindAll<Framework::EffectSystem::EffectPlayer>()) {
        if (std::ranges::count(before, player) > 0) continue;
        EXPECT_EQ(player->Object().Position().z, 0);
        columns.push_back(player->Object().Position().x);
    }
    std::ranges::sort(columns);
    // The line runs from the lowest to the highest locked column of row 0, 2 to 6, which is -2.5
    // to 1.5 in the world. Columns 4 and 5 get an effect though they did not lock, and column 9 of
    // the other row gets none.
    EXPECT_EQ(columns, (std::vector{-2.5f, -1.5f, -0.5f, 0.5f, 1.5f}));
}

TEST(Territory, TheLastLockedRowMovesOnlyWithItsSidesAdvance) {
    BattleFieldEffectController effects;
    // The steps share one controller, so their order matters. With value 3 the remembered row only
    // rises: after 5, row 4 leaves it at 5. With value 4 it only falls: after 12, row 13 leaves it
    // at 12. Values 1 and 2 take over the row they bring, as 15 replaces 5 and 1 replaces 12.
    const struct {
        uint8_t Row, Value, Remembered;
    } changes[] = {{3, 3, 3}, {5, 3, 5}, {4, 3, 5}, {15, 2, 15}, {12, 4, 12}, {13, 4, 12}, {1, 1, 1}};
    for (const auto& [row, value, remembered] : changes) {
        effects.OnGridChangeAction(row, row, value);
        EXPECT_EQ(effects.LatestChangeGridX, row);
        EXPECT_EQ(effects.LatestChangeGridZ, remembered);
    }
}

TEST(BattleCamera, TheWholeFieldFillsTheWidthOfEveryScreen) {
    WholeGame game;
    ASSERT_TRUE(EnterArcadeBattle(game));
    DeployCard(HVCamp::Player1, LanternGuard, {0, -6.5f});
    auto& rig = *game.Game.Scenes.FindFirst<CameraManager>();
    // The sizes straddle a height of twice the width: 2159 to 1080 stays just below it and keeps
    // the narrow angle, 2160 reaches it and gets the wide one.
    for (const auto& [size, angle] : {std::pair{glm::ivec2(720, 1280), 27.5f},
                                      {{1080, 2159}, 27.5f},
                                      {{1080, 2160}, 55.0f},
                                      {{720, 1600}, 55.0f}}) {
        RenderSystem::Current().SetSize(size);
        // The camera is set up again after each resize, since the angle depends on the size of the
        // screen.
        rig.InitCamera(GameCameraSwitcher::GetCameraType());
        game.Frame(2);
        EXPECT_EQ(rig.BattleCamera()->FieldOfView, angle);
        // Dividing by the size turns pixels into fractions of the screen, so one set of limits
        // fits all sizes. The near corner at 0.96 leaves a margin of about 4 percent beside the
        // field.
        const Vec2 nearCorner = ScreenPointOf({5, -8}) / Vec2(size), farCorner = ScreenPointOf({5, 8}) / Vec2(size);
        EXPECT_NEAR(nearCorner.x, 0.96f, 0.01f);
        EXPECT_GT(nearCorner.y, 0.23f);
        EXPECT_LT(farCorner.y, 0.81f);
    }
    game.Run(4);
    game.Screenshot("field_tall");
}

TEST(BattleCamera, ItFollowsModeAndARAndComesToRestAfterAShake) {
    WholeGame game;
    ASSERT_TRUE(EnterArcadeBattle(game));
    auto& rig = *game.Game.Scenes.FindFirst<CameraManager>();
    const Vec3 resting = rig.BattleCamera()->Object().Position();
    MessageSystem::MessageCmd::ShakeCamera.Broadcast(ShakeSettings{.Duration = 0.5f});
    // 0.12 seconds fall within the shake of 0.5; with the next 0.6 it is well over. The position
    // must then be exactly the old one, so no remainder may pile up from shake to shake.
    game.Run(0.12);
    EXPECT_NE(rig.BattleCamera()->Object().Position(), resting);
    game.Run(0.6);
    EXPECT_EQ(rig.BattleCamera()->Object().Position(), resting);

    auto& agent = HVBattleAgent::Instance();
    const struct {
        GameplayMode Mode;
        bool IsAR;
        CameraType Type;
    } cases[] = {{GameplayMode::Observer, true, CameraType::ObserverPlayer1AR},
                 {GameplayMode::Replay, false, CameraType::ReplayPlayer1},
                 {GameplayMode::Reinit, true, CameraType::BattlePlayer1AR},
                 {GameplayMode::Arcade, false, CameraType::BattlePlayer1}};
    // The AR flag alone is not enough: until the support test is replaced below, the ordinary
    // camera is still chosen.
    GameFlow::Controller()->SetBool(GameFlow::IsAR, true);
    EXPECT_EQ(GameCameraSwitcher::GetCameraType(), CameraType::BattlePlayer1) << "on a device without AR";
    SetARSupportTest([] { return true; });
    for (const auto& [mode, isAR, type] : cases) {
        agent.Mode = mode;
        GameFlow::Controller()->SetBool(GameFlow::IsAR, isAR);
        EXPECT_EQ(GameCameraSwitcher::GetCameraType(), type);
        rig.InitCamera(type);
        // The ARSpecific layer is drawn by the cameras outside AR and left out by those in AR.
        EXPECT_EQ(Engine::LayerMask{rig.BattleCamera()->CullingMask}.Has(Engine::LayerOf("ARSpecific")), !isAR);
        // Only watchers have a pose of their own in AR.
        EXPECT_EQ(rig.Object().Position() == CameraConfig::Instance().Position1P,
                  type != CameraType::ObserverPlayer1AR);
    }
}

TEST(ArtScene, TheFirstChoiceStandsUnlessAnotherIsForced) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    // The unforced choice comes first and the forced one replaces it. The forced call with the id
    // 9999 must leave BattleArt_Night standing.
    BattleArtSceneUtility::AssignNextArtSceneBySceneName("BattleArt_Forge", false);
    BattleArtSceneUtility::AssignNextArtSceneBySceneName("BattleArt_Night", true);
    BattleArtSceneUtility::AssignNextArtSceneBySceneID(9999, true);
    BattleArtSceneUtility::AssignNextArtSceneBySceneName("", true);
    const auto isOpen = [&](std::string_view name) {
        return std::ranges::any_of(game.Game.Scenes.Loaded(), [&](const auto& scene) { return scene->Name() == name; });
    };
    ASSERT_TRUE(EnterArcadeBattle(game));
    EXPECT_TRUE(isOpen("BattleArt_Night"));
    EndArcadeBattle(HVCamp::Player1);
    ASSERT_TRUE(LeaveBattle(game) && EnterArcadeBattle(game));
    // The choice holds for one battle: the next one, for which none was made, opens
    // BattleArt_Meadow.
    EXPECT_TRUE(isOpen("BattleArt_Meadow"));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
