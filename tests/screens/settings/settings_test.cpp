#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "engine/render/render_system.h"
#include "engine/text/localisation.h"
#include "media/audio/audio_manager.h"
#include "screens/settings/screen_orientation.h"
#include "support/game/lobby.h"

namespace Tavro {
namespace {

std::string Language() { return Engine::Localisation::Current().CurrentLanguage().Name; }
float MusicVolume() { return Framework::AudioManager::Instance()->GetBus("bus:/Music")->Volume; }
int Quality() { return Engine::Game::Current().System<Engine::RenderSystem>().QualityLevel; }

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
    ScreenshotScreen(game, "system_menu");
    ASSERT_TRUE(game.Tap("SystemMenu/Back") && game.RunUntilGone("BackToLogin"));

    game.Restart();
    game.Run(0.5);
    EXPECT_NEAR(MusicVolume(), 0.5, 0.05);
    EXPECT_EQ(Quality(), 2);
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
