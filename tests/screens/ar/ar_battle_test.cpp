/*
 * Plays AR battles from the lobby to the field and measures where that field lies, both in the
 * room and on the screen. Planes have to be found before a tap can place the field, and only a
 * placed field offers the match. The room position, heading and size are then compared across
 * scene changes, while the screen position may change with the camera. A plain battle at the end
 * of the first test shows that nothing of the AR rig is left behind.
 */
#include "ar_game.h"
#include "battle/screens/sides.h"
#include "battle/views/camera/camera_rig.h"
#include "engine/canvas/input_field.h"
#include "engine/core/layers.h"
#include "screens/ar/tracking/tracking_components.h"

namespace Tavro::Gameplay::AR {
namespace {

using ARBattle = ARGame;

// Runs calibration, AR battle, second calibration and arcade battle in one game, because leftovers
// show only in the scene that follows.
TEST_F(ARBattle, AWholeBattleIsPlayedOnTheTableAndTheNextOneIsAsBefore) {
    ASSERT_TRUE(EnterLobby(_game));
    StartDevice();
    ASSERT_TRUE(_game.Tap("FreeMatchEntry") && _game.RunUntilShown("PlayInAR") && _game.RunUntilGone("CardsLoading"));
    ScreenshotScreen(_game, "ar_entry");
    ASSERT_TRUE(_game.Tap("PlayInAR") && RunUntilPlanes());
    _game.Run(1.5);
    EXPECT_FALSE(_game.IsShown("Match"));
    ScreenshotScreen(_game, "ar_search");

    // Each tap on the table moves the field's centre there, to within a pixel, so the second one
    // decides where it lies from here on.
    _game.Tap(Pixel(0.4f, 0.6f));
    EXPECT_TRUE(IsNear(ScreenPointOf({0, 0}), Pixel(0.4f, 0.6f), 1));
    _game.Tap(Pixel(0.5f, 0.5f));
    EXPECT_TRUE(IsNear(ScreenPointOf({0, 0}), Pixel(0.5f, 0.5f), 1));
    const Engine::Vec3 centre = InRoom({0, 0, 0});
    EXPECT_NEAR(centre.y, 3.6f, 0.001f) << "the table's top";

    // One turn is 10 degrees, and two steps take the scale from 3000 to 2800. Ten cells then span
    // 2.8 metres, which is 28 centimetres a cell.
    ASSERT_TRUE(_game.Tap("TurnLeft") && _game.Tap("Smaller") && _game.Tap("Smaller"));
    // Run after the calibration, at the start of the battle, after the cards and in the next
    // calibration, always against the same numbers.
    const auto expectPlacement = [&] {
        EXPECT_TRUE(IsNear(InRoom({0, 0, 0}), centre));
        EXPECT_NEAR(FieldHeading(), -10, 0.01f);
        EXPECT_NEAR(glm::distance(InRoom({-5, 0, 0}), InRoom({5, 0, 0})), 2.8f, 0.002f);
    };
    expectPlacement();
    EXPECT_EQ(_game.TextOf("ScaleNow"), "28.0") << "centimetres a cell";
    ScreenshotScreen(_game, "ar_calibration");

    ASSERT_TRUE(_game.Tap("Match") && RunUntilFighting(_game));
    expectPlacement();
    // Taps belong to the cards now. If placing were still active, putting down a card could move
    // the field.
    EXPECT_FALSE(ARFixCenterBase::IsFixCenterActive());
    EXPECT_EQ(Engine::RenderSystem::Current().MainCamera(), ARInitializer::Find()->ARCamera());
    // A second feed would be one left over from the calibration scene.
    EXPECT_EQ(_game.Game.Scenes.FindAll<Tracking::CameraFeed>(true).size(), 1u);
    // The placement must not move the battle's own objects: the stage stays at the origin, where
    // the rules of the battle expect it.
    EXPECT_EQ(_game.Find("Stage")->Position(), Engine::Vec3(0));

    // The player steps aside: the field stays on its table, and takes the cards all the same.
    const Engine::Vec2 before = ScreenPointOf({0, 0});
    Engine::Input::Current().FeedKey(Engine::Key::A, true);
    _game.Run(0.1);
    Engine::Input::Current().FeedKey(Engine::Key::A, false);
    // Only the view shifts, by more than 20 pixels. That the field has not moved in the room is
    // checked after the cards.
    EXPECT_GT(ScreenPointOf({0, 0}).x, before.x + 20);
    _game.Run(6);
    // The slots go to x = -3, 0 and 3, so the cards don't land on each other.
    for (const int slot : {0, 1, 2})
        ASSERT_TRUE(PlayCard(_game, slot, {static_cast<float>(slot * 3 - 3), -6.5f}));
    _game.Run(2);
    expectPlacement();
    ScreenshotScreen(_game, "ar_battle");
    ASSERT_TRUE(PlayUntilBattleEnd(_game) && TapThroughResult(_game));
    EXPECT_EQ(Engine::RenderSystem::Current().MainCamera()->Object().Name(), "LobbyCamera");

    // The scale is kept for the next calibration, which finds the planes anew.
    ASSERT_TRUE(OpenCalibration() && RunUntilPlanes());
    expectPlacement();
    ASSERT_TRUE(_game.Tap("Back") && _game.RunUntilSettled("Lobby"));

    // An ordinary battle right after AR must get its own camera at its usual position, with no
    // manager, canvas or light estimator remaining.
    ASSERT_TRUE(EnterArcadeBattle(_game));
    EXPECT_FALSE(ARAbility::FindManagerObject());
    EXPECT_FALSE(ARAbility::HasCalibrate());
    const auto& rig = *_game.Game.Scenes.FindFirst<Halvane::CameraManager>();
    EXPECT_EQ(Engine::RenderSystem::Current().MainCamera(), rig.BattleCamera());
    EXPECT_EQ(rig.Object().Position(), Halvane::CameraConfig::Instance().Position1P);
    EXPECT_FALSE(_game.Game.Scenes.FindFirst<Tracking::AmbientLightEstimator>(true));
    EXPECT_FALSE(_game.Find("ARCanvas"));
}

TEST_F(ARBattle, AReplayBeginsWithTheToolsThatPlaceItsField) {
    ASSERT_TRUE(EnterLobby(_game));
    StartDevice();
    // A replay skips the calibration page, so the field is placed in the battle itself, with tools
    // that are open from the start. AR has to be switched on before the replay is started.
    ASSERT_TRUE(_game.Tap("ReplaysEntry") && _game.Tap("TopTab") && _game.Tap("ARSwitch") && _game.Tap("WatchReplay") &&
                RunUntilFighting(_game) && _game.RunUntilShown("FieldTools"));
    _game.Tap(Pixel(0.5f, 0.5f));
    ASSERT_TRUE(ARAbility::HasCalibrate() && _game.Tap("MoveField") && _game.RunUntilGone("FieldTools"));
    EXPECT_LT(glm::distance(ScreenPointOf({0, 0}), Pixel(0.5f, 0.5f)), 5);
}

TEST_F(ARBattle, TheSecondCampSitsAtItsOwnEndAndCanLayTheFieldAnew) {
    ASSERT_TRUE(StartCalibration());
    _game.Tap(Pixel(0.5f, 0.5f));
    Engine::RenderSystem::Current().QualityLevel = 2;  // with post effects
    // The opponent asks first, which makes this player the second camp. The assertion on the camp
    // guards this, since the headings below hold only for that side.
    DevServer::ScriptedPlayer opponent(_game.Servers, "Bob");
    opponent.Ask(SubsystemCategory::HVMatchSystem, Halvane::MatchCode::ReqMatchFree);
    ASSERT_TRUE(_game.Tap("Match") && RunUntilFighting(_game));
    ASSERT_EQ(Halvane::HVBattleAgent::Instance().OwnerCamp, Halvane::HVCamp::Player2);
    // The end at z = 7 is the second camp's own and must have the smaller y on the screen.
    EXPECT_LT(ScreenPointOf({0, 7}).y, ScreenPointOf({0, -7}).y);

    // Planes are hidden through the camera's culling mask and not removed: their count is still 2
    // when they are shown again.
    const auto showsPlanes = [] {
        return Engine::LayerMask{ARInitializer::Find()->ARCamera()->CullingMask}.Has(Engine::LayerOf("ARCalibration"));
    };
    EXPECT_FALSE(showsPlanes());
    _game.Run(2);
    // A card is selected on purpose, so that opening the tools has something to deselect.
    _game.Tap(ScreenPointOfSlot(0));
    ASSERT_GE(Halvane::PlayersHand()->HandCardUI()->CurrentSelect(), 0);
    ASSERT_TRUE(_game.Tap("MoveField"));
    EXPECT_LT(Halvane::PlayersHand()->HandCardUI()->CurrentSelect(), 0) << "or the next tap would play it";
    EXPECT_TRUE(showsPlanes());
    EXPECT_EQ(ARAbility::GetPlaneCount(), 2);
    ASSERT_TRUE(_game.Tap("HalfTurn"));
    EXPECT_NEAR(FieldHeading(), 0, 0.01f);

    // A drag points the far end at the finger, but not before that has left the centre. Each tap turns the own end
    // back.
    _game.Drag(Pixel(0.5f, 0.55f), Pixel(0.51f, 0.55f));
    // A half turn can come out as 180 or as -180, hence the absolute value. This drag covers a
    // hundredth of the width and counts as a tap.
    EXPECT_NEAR(std::abs(FieldHeading()), 180, 0.01f);
    _game.Drag(Pixel(0.5f, 0.55f), Pixel(0.5f, 0.4f));
    _game.Tap(Pixel(0.5f, 0.55f));
    EXPECT_NEAR(std::abs(FieldHeading()), 180, 0.01f);
    _game.Drag(Pixel(0.5f, 0.55f), Pixel(0.7f, 0.55f));
    // The far end of the second camp is the one at negative z. When that points right, the z axis
    // points left, which is -90 degrees clockwise.
    EXPECT_NEAR(FieldHeading(), -90, 0.1f);
    EXPECT_TRUE(IsNear(ScreenPointOf({0, 0}), Pixel(0.5f, 0.55f), 1));
    const Engine::Vec3 centre = InRoom({0, 0, 0});

    ASSERT_TRUE(_game.Tap("ScaleField"));
    _game.Type("1500");
    _game.Press(Engine::Key::Return);
    EXPECT_EQ(_game.TextOf("ScaleNow"), "15.0");
    EXPECT_EQ(ARInitializer::Find()->ScaleRateText()->Content(), "");
    EXPECT_TRUE(IsNear(InRoom({0, 0, 0}), centre));
    _game.Run(4);
    ScreenshotScreen(_game, "ar_battle_tools");

    // The next scene enables the manager anew: what a drag has turned stays so.
    ARManager::InstanceOrNull()->SetEnabled(false);
    ARManager::InstanceOrNull()->SetEnabled(true);
    EXPECT_TRUE(IsNear(InRoom({0, 0, 0}), centre));
    EXPECT_NEAR(FieldHeading(), -90, 0.1f);

    // Fingers that spread to twice their distance double the field.
    Engine::Input::Current().TakesSeveralTouches = true;
    // The fingers start 0.1 of the width apart and end 0.2 apart, so 1500 becomes 3000. Their
    // middle moves from 0.5 to 0.55, and the field's centre goes with it.
    _game.Press(Pixel(0.45f, 0.5f), 1);
    _game.Press(Pixel(0.55f, 0.5f), 2);
    _game.MoveTo(Pixel(0.65f, 0.5f), 2);
    _game.Release(Pixel(0.65f, 0.5f), 2);
    _game.Release(Pixel(0.45f, 0.5f), 1);
    EXPECT_NEAR(ARUtility::GetScaleNow(), 3000, 1);
    EXPECT_TRUE(IsNear(ScreenPointOf({0, 0}), Pixel(0.55f, 0.5f), 1));

    // Fitted to the table, the field lies in its middle, wherever that is tapped.
    ASSERT_TRUE(_game.Tap("WholeSurface"));
    _game.Tap(Pixel(0.55f, 0.5f));
    EXPECT_TRUE(IsNear(InRoom({0, 0, 0}), {0, 3.6f, 0}));
    // Twelve units across come to 0.6 * 4.7 = 2.82 metres.
    EXPECT_NEAR(glm::distance(InRoom({-6, 0, 0}), InRoom({6, 0, 0})), 0.6f * 4.7f, 0.02f);
    _game.Run(0.5);
    _game.Screenshot("ar_fitted");

    const Engine::Vec2 fitted = ScreenPointOf({0, 0});
    ASSERT_TRUE(_game.Tap("MoveField"));
    // A fitted field has its place already, so the tools show no planes and a tap elsewhere leaves
    // it where it is.
    EXPECT_FALSE(showsPlanes());
    _game.Tap(Pixel(0.3f, 0.5f));
    EXPECT_TRUE(IsNear(ScreenPointOf({0, 0}), fitted, 1));
}

}  // namespace
}  // namespace Tavro::Gameplay::AR
