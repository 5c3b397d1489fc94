#include <gtest/gtest.h>

#include "engine/canvas/toggle.h"
#include "engine/device/device.h"
#include "engine/device/notification_bridge.h"
#include "engine/render/render_system.h"
#include "engine/text/localisation.h"
#include "flow/machine/game_flow_config.h"
#include "media/audio/audio_manager.h"
#include "screens/notifications/local_notifications.h"
#include "screens/settings/screen_orientation.h"
#include "screens/settings/set_resolution.h"
#include "services/login/member/tavro_member.h"
#include "support/game/lobby.h"
#include "support/game/sound_log.h"
#include "ui/canvases/canvas_components.h"

namespace Tavro {
namespace {

std::string Language() { return Engine::Localisation::Current().CurrentLanguage().Name; }
float MusicVolume() { return Framework::AudioManager::Instance()->GetBus("bus:/Music")->Volume; }
int Quality() { return Engine::Game::Current().System<Engine::RenderSystem>().QualityLevel; }
bool HasQuestReminder() { return Engine::NotificationBridge::Current().Find(6) != nullptr; }

TEST(Settings, TheGameStartsInTheDevicesLanguageOrInEnglish) {
    const std::pair<std::string, std::string> cases[] = {{"Japanese", "Japanese"},
                                                         {"ChineseTraditional", "Chinese (Traditional)"},
                                                         {"French", "English"},
                                                         {"", "English"}};
    for (const auto& [spoken, expected] : cases) {
        WholeGame game;
        game.BeforeStart = [&spoken] {
            auto profile = Engine::Device::Current().Profile();
            profile.SystemLanguage = spoken;
            Engine::Device::Current().SetProfile(profile);
            Engine::Localisation::Current().SetLanguage(spoken == "Japanese" ? "English" : "Japanese");
        };
        game.Start();
        game.Run(0.5);
        EXPECT_EQ(Language(), expected) << spoken;
    }
}

TEST(Settings, WhatIsChosenInTheMenuOutlastsARestart) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.TapText("UI/Lobby/Menu") && game.RunUntilShown("BackToLogin"));
    EXPECT_EQ(Quality(), 1);
    ASSERT_TRUE(game.Tap("MusicVolume/Slider") && game.Tap("MediumQuality"));
    EXPECT_NEAR(MusicVolume(), 0.5, 0.05);
    std::set<std::string> heard;
    Engine::SoundSystem::Current().SetOutput(std::make_unique<SoundLog>(heard));
    ASSERT_TRUE(game.Tap("EffectsVolume/Slider") && game.Tap("VoiceVolume/Slider"));
    EXPECT_TRUE(heard.contains("event:/UI/Confirm") && heard.contains("event:/Voice/Maiden/Call"));
    ScreenshotScreen(game, "system_menu");
    ASSERT_TRUE(game.Tap("MoreTab") && game.RunUntilShown("RewardNoti"));
    ScreenshotScreen(game, "system_menu_more");
    Remind(Gameplay::Halvane::LocalNotiKey::QuestOnMax, game.Clock.Now().AddMonths(1), "Quests", "");
    EXPECT_TRUE(HasQuestReminder());
    ASSERT_TRUE(game.Tap("RewardNoti/Switch") && game.Tap("GuildNoti/Switch"));
    EXPECT_FALSE(HasQuestReminder());
    game.Servers.Restart();  // the menu goes with the link
    ASSERT_TRUE(game.RunUntilShown("PopupConfirm", 60) && game.Confirm() && ReturnToLobby(game));
    ASSERT_TRUE(game.TapText("UI/Lobby/Menu") && game.RunUntilShown("BackToLogin"));
    EXPECT_NEAR(MusicVolume(), 0.5, 0.05);
    EXPECT_EQ(Quality(), 2);
    ASSERT_TRUE(game.Tap("SystemMenu/Back") && game.RunUntilGone("BackToLogin"));

    game.Restart();
    game.Run(0.5);
    EXPECT_NEAR(MusicVolume(), 0.5, 0.05);
    EXPECT_EQ(Quality(), 2);
    ASSERT_TRUE(game.Tap("Enter") && EnterLobby(game) && game.TapText("UI/Lobby/Menu") && game.Tap("MoreTab"));
    EXPECT_FALSE(game.Find("RewardNoti/Switch")->Get<Engine::Toggle>()->IsOn() || HasQuestReminder());
    EXPECT_FALSE(game.Find("GuildNoti/Switch")->Get<Engine::Toggle>()->IsOn());
    ASSERT_TRUE(game.Tap("RewardNoti/Switch"));
    EXPECT_TRUE(HasQuestReminder());
    EXPECT_TRUE(game.Tap("BackToLogin") && game.RunUntilSettled("Login"));
}

TEST(Settings, OnlyAPlayerWithALinkedAccountReachesTheReport) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    Gameplay::Core::GameFlowConfig::Instance().UesVarsk = true;
    ASSERT_TRUE(game.TapText("UI/Lobby/Menu") && game.Tap("MoreTab"));
    ASSERT_TRUE(game.Tap("OpenCredits") && game.RunUntilText("UI/Settings/Thanks"));
    ScreenshotScreen(game, "system_menu_credits");
    game.Press(Engine::Key::Escape);
    ASSERT_TRUE(game.RunUntilGone("Credits"));
    EXPECT_EQ(game.TextOf("BindAmount") + " " + game.TextOf("BindCurrency"), "50 Diamonds");
    EXPECT_FALSE(game.IsShown("ArLink"));
    ASSERT_TRUE(game.Tap("OpenHelp") && game.Tap("HelpPage/Back") && game.RunUntilGone("HelpPage"));

    ASSERT_TRUE(game.Tap("ReportProblem") && game.RunUntilShown("BindFirst"));
    ScreenshotScreen(game, "system_menu_bind_first");
    EXPECT_FALSE(game.IsShown("ReportPage"));
    ASSERT_TRUE(game.Tap("BindLater") && game.Tap("SystemMenu/Back") && game.RunUntilGone("BackToLogin"));

    Brakk::Member::TavroMember::Current().IsBind = true;
    game.Run(1);
    ASSERT_TRUE(game.TapText("UI/Lobby/Menu") && game.Tap("MoreTab"));
    EXPECT_FALSE(game.IsShown("BindReward"));
    EXPECT_TRUE(game.Tap("ReportProblem") && game.RunUntilShown("ReportPage"));
}

TEST(Settings, WhereNoAccountCanBeLinkedNoneIsAskedFor) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.TapText("UI/Lobby/Menu") && game.Tap("MoreTab"));
    EXPECT_FALSE(game.IsShown("BindReward"));
    EXPECT_TRUE(game.Tap("ReportProblem") && game.RunUntilShown("ReportPage"));
}

TEST(Settings, TheLanguageChosenAtTheLoginOutlastsARestart) {
    WholeGame game;
    ASSERT_TRUE(game.StartIn("Login") && game.Tap("ChooseLanguage") && game.RunUntilText("日本語"));
    ScreenshotScreen(game, "language_popup");
    ASSERT_TRUE(game.TapText("繁體中文") && game.RunUntilState("WebConfig") && game.RunUntilSettled("Login"));
    EXPECT_FALSE(game.IsShown("LanguagePopup"));
    game.Screenshot("login_in_chinese");
    game.Restart();
    game.Run(0.5);
    EXPECT_EQ(Language(), "Chinese (Traditional)");
}

TEST(Settings, TheResolutionKeepsTheScreensShapeAndCanvasesMatchItsTighterSide) {
    using namespace Gameplay::Halvane;
    const struct {
        glm::ivec2 Screen, Requested;
        std::string Scene;
        Engine::Vec3 Match;  // of a landscape canvas, a landscape background and a portrait canvas
    } cases[] = {{{2340, 1080}, {1920, 886}, "Any", {0, 1, 1}},
                 {{2048, 1536}, {1440, 1080}, "Any", {1, 0, 0}},
                 {{1280, 720}, {1920, 1080}, "HV2_Login", {0, 0, 1}},
                 {{1280, 720}, {1920, 1080}, "UI_PopupConfirm", {0.5f, 0.5f, 0.5f}}};
    for (const auto& c : cases) {
        Engine::HeadlessGame game;
        game.Game.Types.Add<SetResolution, UIBackgroundCanvas>();
        auto& device = Engine::Device::Current();
        device.SetScreenSize(c.Screen.x, c.Screen.y);
        game.Build(R"([{"SetResolution": {}}])");
        game.Frame();
        EXPECT_EQ(glm::ivec2(device.Profile().RequestedWidth, device.Profile().RequestedHeight), c.Requested);

        game.Game.Content.Provide("Scenes/" + c.Scene + ".json", R"([
            {"Canvas": {}, "CanvasScaler": {"referenceSize": [1920, 1080], "match": 0.5}},
            {"Canvas": {}, "CanvasScaler": {"referenceSize": [1920, 1080], "match": 0.5}, "UIBackgroundCanvas": {}},
            {"Canvas": {}, "CanvasScaler": {"match": 0.5}}, {"Canvas": {}}, {}])");
        game.Game.Scenes.Load(c.Scene);
        game.Frame(4);
        const auto scalers = game.Game.Scenes.FindAll<Engine::CanvasScaler>();
        ASSERT_EQ(scalers.size(), 3u);
        EXPECT_EQ(Engine::Vec3(scalers[0]->Match(), scalers[1]->Match(), scalers[2]->Match()), c.Match) << c.Screen.x;
    }
}

TEST(Settings, OnlyAConfirmedLanguageCountsAndLeadsBackToTheLogin) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.TapText("UI/Lobby/Menu"));
    ASSERT_TRUE(game.Tap("Chinese") && game.Tap("KeepLanguage") && game.RunUntilGone("CheckLanguage"));
    EXPECT_EQ(Language(), "English");
    ASSERT_TRUE(game.Tap("Japanese") && game.Tap("ChangeLanguage") && game.RunUntilSettled("Login"));
    EXPECT_EQ(Language(), "Japanese");

    game.Restart();
    game.Run(0.5);
    EXPECT_EQ(Language(), "Japanese");
}

TEST(Settings, AnUprightScreenThatTurnsOnItsSideSwapsItsResolution) {
    using Gameplay::Halvane::ScreenOrientationHelper;
    Engine::HeadlessGame game;
    const auto& device = Engine::Device::Current();
    ScreenOrientationHelper::AutoRotateToLandscape();
    EXPECT_EQ(device.Profile().RequestedWidth, device.Profile().ScreenHeight);
    EXPECT_TRUE(device.MayRotateTo(Engine::ScreenOrientation::LandscapeRight));
    EXPECT_FALSE(ScreenOrientationHelper::IsAutoRotateTo(Engine::ScreenOrientation::Portrait));
    ScreenOrientationHelper::AutoRotateToPortrait();
    EXPECT_FALSE(device.MayRotateTo(Engine::ScreenOrientation::LandscapeRight));
    EXPECT_TRUE(ScreenOrientationHelper::IsAutoRotateTo(Engine::ScreenOrientation::Portrait));
}

}  // namespace
}  // namespace Tavro
