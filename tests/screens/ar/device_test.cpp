/*
 * Checks how a device's support for AR and its camera permission decide what the player gets: no
 * entry, the AR page, or a way back to the lobby with a reason. The device's facts have to be set
 * before the AR device starts, because the start is what asks for support and permission. A table
 * of devices covers the dialogs in their order, and the single tests after it cover missing
 * content, the title screen, a failing tracking service and a battle without a camera.
 */
#include "ar_game.h"
#include "battle/views/camera/camera_rig.h"
#include "engine/store/settings_store.h"
#include "flow/machine/game_flow.h"
#include "screens/ar/tracking/sim_tracking.h"

namespace Tavro::Gameplay::AR {
namespace {

// Where the player ends: without the AR button, on the calibration page, or back in the lobby with
// a notice about the camera.
enum class Outcome { NoEntry, InAR, CameraNotice };

// Facts that a case doesn't give keep the profile's defaults, with which AR works, as the case
// with no facts shows. The notices must come in the order listed.
struct DeviceCase {
    const char* Name;
    decltype(Engine::DeviceProfile::Facts) Facts;
    std::vector<std::string> Notices;
    Outcome Ends;
};

// These strings have to stand above the table: objects of one file are initialised in order, and
// the table copies them.
const std::string Camera = Tracking::CameraPermission;
const std::string InstallNotice = "UI/AR/Install", RefusalNotice = "UI/AR/Refused";

// A camera refused once is asked for again and granted, unless permissionAnswer says otherwise. At
// API level 22 the refusal doesn't count and no notice comes, since Android asks for permissions
// at run time only from level 23 on.
const DeviceCase DeviceCases[] = {
    {"NotCapable", {{"arAvailability", "DeviceNotCapable"}}, {}, Outcome::NoEntry},
    {"InstallDeclined",
     {{"arAvailability", "SupportedNotInstalled"}, {"arInstall", "Declined"}, {Camera, "NotAsked"}},
     {InstallNotice},
     Outcome::NoEntry},
    {"UpdatedAndAskedAtTheFirstRun",
     {{"arAvailability", "SupportedTooOld"}, {Camera, "NotAsked"}},
     {InstallNotice},
     Outcome::InAR},
    {"Granted", {}, {}, Outcome::InAR},
    {"RefusedOnceThenGranted", {{Camera, "RefusedOnce"}}, {InstallNotice, RefusalNotice}, Outcome::InAR},
    {"RefusedTwice",
     {{Camera, "RefusedOnce"}, {"permissionAnswer", "Refuse"}},
     {InstallNotice, RefusalNotice},
     Outcome::CameraNotice},
    {"ApiLevel22", {{"apiLevel", "22"}, {Camera, "Refused"}}, {}, Outcome::InAR},
};

// The parameter is an index into the table, from which the tests also take their names.
class OnDevice : public ARGame, public testing::WithParamInterface<size_t> {};

TEST_P(OnDevice, ThePlayerEndsInAROrIsToldWhyNot) {
    const DeviceCase& device = DeviceCases[GetParam()];
    ASSERT_TRUE(EnterLobby(_game));
    SetFacts(device.Facts);
    StartDevice();
    for (const auto& notice : device.Notices) {
        ASSERT_TRUE(_game.RunUntilText(notice));
        // The game stands still while a notice is open.
        EXPECT_EQ(_game.Clock.TimeScale(), 0);
        // Support is settled only after the install notice is answered, so it is false during that
        // one and true by the time a refusal is explained.
        EXPECT_EQ(ARDeviceSettingHelper::IsDeviceSupported(), notice == RefusalNotice);
        _game.Frame(3);
        // Escape answers a notice like a button does, and the next one follows.
        _game.Press(Engine::Key::Escape);
    }
    _game.Run(0.5);
    // Catches a notice that the case doesn't list: it would still hold the clock at 0 and its
    // popup would be found.
    EXPECT_EQ(_game.Clock.TimeScale(), 1);
    EXPECT_FALSE(_game.Game.Scenes.Find("UI_PopupConfirm"));

    if (device.Ends == Outcome::NoEntry) {
        ASSERT_TRUE(_game.Tap("FreeMatchEntry") && _game.RunUntilShown("Match"));
        EXPECT_FALSE(_game.IsShown("PlayInAR"));
        EXPECT_EQ(_game.Take(Engine::ConsoleEntryType::Warning, "[ARSessionBase."), 1);
        return;
    }
    ASSERT_TRUE(OpenCalibration());
    if (device.Ends == Outcome::InAR) {
        ASSERT_TRUE(RunUntilPlanes());
        _game.Tap(Pixel(0.5f, 0.5f));
        EXPECT_TRUE(_game.RunUntilShown("Match"));
    } else {
        // The calibration opens even without a camera, then returns to the lobby by itself and
        // says why.
        ASSERT_TRUE(_game.RunUntilSettled("Lobby"));
        EXPECT_TRUE(_game.ShowsText("UI/AR/NoCamera"));
        _game.Screenshot("ar_no_camera");
        EXPECT_GT(_game.TakeErrors("[ARManager.Awake] Camera is null!"), 0);
    }
    EXPECT_EQ(ARAbility::UserAllowance(), device.Ends == Outcome::InAR);
    EXPECT_EQ(ARAbility::HasARFaculty(), device.Ends == Outcome::InAR);
}

// The range follows the size of the table, so a new row is run without a change here.
INSTANTIATE_TEST_SUITE_P(Profiles, OnDevice, testing::Range<size_t>(0, std::size(DeviceCases)),
                         [](const auto& one) { return DeviceCases[one.param].Name; });

using ARDevice = ARGame;

TEST_F(ARDevice, WithoutItTheFreeMatchOffersNoAR) {
    ASSERT_TRUE(EnterLobby(_game) && _game.Tap("FreeMatchEntry") && _game.RunUntilShown("Match"));
    EXPECT_FALSE(_game.IsShown("PlayInAR"));
}

TEST_F(ARDevice, ContentWithoutItAnswersNoToEverything) {
    // No template can be loaded from here on, so the start of the device finds nothing that could
    // answer its request.
    _game.Game.Assets.SetLoader<Engine::Template>([](const std::string&) { return nullptr; });
    StartDevice();
    std::string why;
    EXPECT_FALSE(ARDeviceSettingHelper::RequestDeviceSupported(why));
    EXPECT_EQ(why, "[ARDeviceSettingHelper.RequestDeviceSupported] OnRequestDeviceSupported Event is null!");
    EXPECT_FALSE(ARAbility::IsSupported() || ARAbility::AccumulateRotate(10) || ARAbility::AccumulateScaleRate(100));
    EXPECT_FALSE(ARAbility::HasARFaculty());
    // The default of -1 tells a stored 0 from a value that was never written.
    EXPECT_EQ(Engine::SettingsStore::Current().GetInt("HasARFaculty", -1), 0);
    EXPECT_TRUE(ARAbility::UserAllowance());
    EXPECT_TRUE(_game.Entries.empty());
}

TEST_F(ARDevice, TheTitleScreenBringsItAndItsNoticeAtTheFirstRun) {
    // Title and facts are set before the start, as the title screen itself brings the device here.
    _game.ShowsTitle = true;
    SetFacts({{Camera, "NotAsked"}});
    _game.Start();
    ASSERT_TRUE(_game.RunUntilText(InstallNotice));
    ScreenshotScreen(_game, "ar_notice");
    ASSERT_TRUE(_game.Confirm());
    _game.Run(0.5);
    EXPECT_TRUE(ARDeviceSettingHelper::IsSessionSupported());
    EXPECT_TRUE(ARAbility::AccumulateRotate(10)) << "also without a manager";

    // Works like the simulated tracking except that asking for its status throws. The exception
    // must end as "not supported" with one logged error, not reach the caller.
    struct Broken : Tracking::SimTracking {
        Tracking::SessionStatus Status() const override { throw std::runtime_error("The service has died."); }
    };
    Tracking::ITrackingService::Install(std::make_unique<Broken>());
    EXPECT_FALSE(ARAbility::IsSupported());
    EXPECT_EQ(_game.TakeErrors("[ARSessionBase.CheckDeviceSupported] Error Exception!"), 1);
}

TEST_F(ARDevice, ABattleWhoseCameraIsRefusedIsFilmedAsEver) {
    ASSERT_TRUE(EnterLobby(_game));
    SetFacts({{Camera, "RefusedOnce"}, {"permissionAnswer", "Refuse"}});
    StartDevice();
    ASSERT_TRUE(_game.Confirm() && _game.RunUntilText(RefusalNotice) && _game.Confirm());
    // Set by hand, because with a refused camera the calibration page would lead back to the lobby
    // before any battle.
    Halvane::GameFlow::Controller()->SetBool(Halvane::GameFlow::IsAR, true);
    ASSERT_TRUE(EnterArcadeBattle(_game));
    EXPECT_GT(_game.TakeErrors("[ARManager.Awake] Camera is null!"), 0);

    EXPECT_FALSE(ARAbility::UserAllowance() || ARAbility::HasARFaculty());
    // The battle has to drop the whole AR rig and keep its own camera, tag and position, or
    // nothing would film it.
    EXPECT_FALSE(ARAbility::FindManagerObject() || ARInitializer::Find() || _game.Find("ARCanvas") ||
                 _game.Find("ARCamera"));
    const auto& rig = *_game.Game.Scenes.FindFirst<Halvane::CameraManager>();
    EXPECT_EQ(rig.BattleCamera()->Object().Tag(), "MainCamera");
    EXPECT_EQ(rig.Object().Position(), Halvane::CameraConfig::Instance().Position1P);
    _game.Run(6);
    EXPECT_TRUE(PlayCard(_game, 0, {0, -6.5f}));
}

}  // namespace
}  // namespace Tavro::Gameplay::AR
