/*
 * Tests the calibration page: scale and heading of the field, the buttons held or tapped, and the
 * way into a match and back. Most tests start from a page that has found its two planes, then act
 * through taps or straight through the ability functions and measure the result. Positions are
 * kept in units that depend on the scale, so each change of scale has to convert them, or the
 * field would wander through the room.
 */
#include "ar_game.h"
#include "screens/ar/calibration/calibration_setting.h"
#include "screens/ar/tracking/sim_room.h"

namespace Tavro::Gameplay::AR {
namespace {

using Calibration = ARGame;

TEST_F(Calibration, TheScaleKeepsTheCentreInTheRoomAndDoesNotDrift) {
    ASSERT_TRUE(StartCalibration());
    EXPECT_NEAR(ARUtility::GetScaleNow(), 3000, 0.01f);
    // The unit scale is 10000 divided by the scale: 10000 / 3000 = 3.3333. A smaller scale
    // therefore gives larger coordinates for the same place.
    EXPECT_NEAR(ARUtility::UnitScale(), 3.3333f, 0.0001f);
    Anchoring().FixPosition = {2, 0, -3};
    EXPECT_TRUE(ARAbility::AccumulateScaleRate(1500));
    // Half the scale doubles the unit scale, so {2, 0, -3} has to become {4, 0, -6} to stay at the
    // same place in the room.
    EXPECT_TRUE(IsNear(Anchoring().FixPosition, {4, 0, -6}, 0.0001f));

    // Such values would give a zero, negative or infinite unit scale. Numbers and typed texts
    // alike must be ignored and leave the position as it was.
    for (const float bad : {0.0f, -1.0f, INFINITY, NAN})
        ARAbility::AccumulateScaleRate(bad);
    for (const char* bad : {"", "big", "0", "-5", "inf", "nan"})
        Anchoring().SetUnitScaleRateText(bad);
    EXPECT_TRUE(IsNear(Anchoring().Object().Position(), {4, 0, -6}, 0.0001f));

    // Leaving and reopening the page goes through the stored scale, which keeps whole numbers and
    // cuts the rest: 2999.7 comes back as 2999, not as 3000.
    for (const auto& [set, kept] : {std::pair(1500.0f, 1500.0f), {3000.0f, 3000.0f}, {2999.7f, 2999.0f}}) {
        ARAbility::AccumulateScaleRate(set);
        ASSERT_TRUE(_game.Tap("Back") && _game.RunUntilSettled("Lobby") && OpenCalibration() && RunUntilPlanes());
        EXPECT_NEAR(ARUtility::GetScaleNow(), kept, 0.01f);
    }
    EXPECT_EQ(_game.Take(Engine::ConsoleEntryType::Warning, "inactive"), 0) << "from the page that was left";
}

TEST_F(Calibration, HeldButtonsSpeedUpAndKeepToTheirLimits) {
    ASSERT_TRUE(StartCalibration());
    // At this rate a tap changes the scale by 10, as the table of zooms below expects.
    ARCalibrationSetting::Instance().UnitScaleRate = 0.1f;
    _game.Tap(Pixel(0.5f, 0.5f));
    _game.Run(1);
    const Engine::Vec2 left = _game.PlaceOf("TurnLeft"), right = _game.PlaceOf("TurnRight");

    // By the size of a step, when the first of that size came.
    std::map<int, double> firstSteps;
    float heading = FieldHeading();
    const double start = _game.Clock.Time();
    // The touch begins and is not ended until much later, so the button counts as held through the
    // whole loop.
    Engine::Input::Current().FeedTouch(1, Engine::TouchPhase::Began, left);
    while (_game.Clock.Time() < start + 15) {
        _game.Frame();
        // The exchange yields the old heading and stores the new one. Wrapping keeps a step across
        // the half turn small: from -175 to 175 gives -350 + 180 = -170, wrapped 190, less 180 is
        // 10.
        const float step = Engine::Repeat(std::exchange(heading, FieldHeading()) - FieldHeading() + 180, 360) - 180;
        // Frames without a turn are left out, and emplace keeps the first time for each size.
        if (std::abs(step) > 1) firstSteps.emplace(static_cast<int>(std::lround(step)), _game.Clock.Time() - start);
    }
    // Steps of 10 degrees grow by 5 after 2, 6 and 10 seconds. Comparing the number of sizes shows
    // that no other one came in 15 seconds.
    const std::map<int, double> expected = {{10, 0}, {15, 2}, {20, 6}, {25, 10}};
    ASSERT_EQ(firstSteps.size(), expected.size());
    for (const auto& [degrees, seconds] : expected)
        EXPECT_NEAR(firstSteps.at(degrees), seconds, 0.15) << degrees;

    // The opposite button stops it, and the next press starts small.
    Engine::Input::Current().TakesSeveralTouches = true;
    _game.Press(right, 2);
    // Taken after the second press, so only what happens while both buttons are held is compared.
    heading = FieldHeading();
    _game.Run(3);
    EXPECT_EQ(FieldHeading(), heading);
    _game.Release(right, 2);
    _game.Release(left, 1);
    _game.Tap(right);
    // Ten degrees again, not 25: the growth must not outlast the release. Wrapping covers a turn
    // from 175 to -175.
    EXPECT_NEAR(Engine::Repeat(FieldHeading() - heading, 360), 10, 0.01f);

    // A step beyond a limit is not taken, so 9995 stays instead of going up to the limit. A scale
    // already below the lower one, like 50, is lifted to 1500.
    const struct {
        float From;
        const char* Button;
        float To;
    } zooms[] = {{2000, "Larger", 2010},
                 {2000, "Smaller", 1990},
                 {9995, "Larger", 9995},
                 {1500, "Smaller", 1500},
                 {50, "Smaller", 1500}};
    for (const auto& [from, button, to] : zooms) {
        ARAbility::AccumulateScaleRate(from);
        ASSERT_TRUE(_game.Tap(button));
        EXPECT_NEAR(ARUtility::GetScaleNow(), to, 0.01f);
    }
}

TEST_F(Calibration, WithoutAPlaneTheFieldCanBePutBelowTheDevice) {
    ASSERT_TRUE(EnterLobby(_game));
    StartDevice();
    // Must come before the page opens. The usual start can't be used here, since it waits for two
    // planes.
    Tracking::SimRoom::Instance().Surfaces.clear();
    ASSERT_TRUE(OpenCalibration() && _game.RunUntilSettled("ARCalibration"));
    _game.Run(17);
    _game.Tap(Pixel(0.5f, 0.5f));
    // After 17 seconds there is neither help nor notice, and the tap has placed nothing. The
    // notice is then due within 4 more seconds.
    EXPECT_FALSE(ARAbility::HasCalibrate() || _game.IsShown("Help") || _game.IsShown("NoSurface"));
    ASSERT_TRUE(_game.RunUntilShown("NoSurface", 4));
    EXPECT_TRUE(_game.IsShown("Help"));
    ScreenshotScreen(_game, "ar_no_surface");

    ASSERT_TRUE(_game.Tap("PlaceHere") && _game.RunUntilShown("Step2"));
    EXPECT_FALSE(_game.IsShown("PlaceHere") || _game.IsShown("Step1"));
    const Engine::Camera& camera = *ARInitializer::Find()->ARCamera();
    // The camera stands straight above the origin, at the downward part of its view direction
    // times the near distance. A forward y of -0.5 and a near distance of 0.1 would give 0.05.
    EXPECT_TRUE(IsNear(camera.Object().Position(), {0, -camera.Object().Forward().y * camera.Near, 0}));
}

TEST_F(Calibration, ACancelledOrRefusedMatchLeadsBackToTheField) {
    ASSERT_TRUE(StartCalibration());
    _game.Tap(Pixel(0.5f, 0.5f));
    const Engine::Vec3 centre = InRoom({0, 0, 0});
    ASSERT_TRUE(_game.Tap("Match") && _game.Tap("CancelMatch") && _game.RunUntilGone("Searching"));

    _game.Servers.Fail("29/0=Refuse:6");
    ASSERT_TRUE(_game.Tap("Match") && _game.RunUntilText("Error") && _game.Confirm());
    // Taking the errors removes them, so the same count of 1 after the timeout is a new one.
    EXPECT_EQ(_game.TakeErrors("[UIARCalibrateHelper.OnRespCancalMatch] ackCode = "), 1);
    EXPECT_FALSE(_game.IsShown("Searching"));

    _game.Servers.Fail("opponent=Silent:2000");
    ASSERT_TRUE(_game.Tap("Match") && _game.RunUntilText("TimeoutCanceled"));
    _game.Tap(Pixel(0.5f, 0.4f));  // beside the dialog
    ASSERT_TRUE(_game.Confirm());
    EXPECT_EQ(_game.TakeErrors("[UIARCalibrateHelper.OnRespCancalMatch] ackCode = "), 1);
    EXPECT_FALSE(_game.IsShown("Searching"));
    EXPECT_TRUE(IsNear(InRoom({0, 0, 0}), centre)) << "a tap on a control or a dialog has moved the field";
}

TEST_F(Calibration, AMatchThatIsWantedAgainBeforeTheServerHasAnsweredBegins) {
    ASSERT_TRUE(StartCalibration());
    _game.Tap(Pixel(0.5f, 0.5f));
    for (const char* fault : {"29/0=Delay:4000", "29/4=Delay:4000"})  // as on a slow line, in their order
        _game.Servers.Fail(fault);
    // Both answers are late, so the second wish comes while the first request and its cancellation
    // are still open. The late answer to the cancellation must not end the new search.
    ASSERT_TRUE(_game.Tap("Match") && _game.Tap("CancelMatch") && _game.Tap("Match"));
    EXPECT_TRUE(RunUntilFighting(_game));
}

TEST_F(Calibration, InLandscapeTheStoredPlacementIsTurnedOnce) {
    ASSERT_TRUE(StartCalibration());
    // Stores the same pose under each orientation, so only the orientation can make a difference.
    const auto placed = [&](Engine::ScreenOrientation orientation) {
        Engine::Device::Current().SetOrientation(orientation);
        Anchoring().SetFixPosAndRot({0, 0, 2}, {1, 0, 0, 0});
        return Anchoring().Object().Position();
    };
    using enum Engine::ScreenOrientation;
    // A quarter turn takes {0, 0, 2} to {-2, 0, 0}. If the second landscape call turned the result
    // of the first again, it would end at {0, 0, -2}.
    EXPECT_TRUE(IsNear(placed(LandscapeLeft), {-2, 0, 0}));
    EXPECT_TRUE(IsNear(placed(LandscapeRight), {-2, 0, 0}));
    EXPECT_TRUE(IsNear(placed(Portrait), {0, 0, 2}));
}

}  // namespace
}  // namespace Tavro::Gameplay::AR
