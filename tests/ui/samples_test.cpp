#include "engine/canvas/scroll_view.h"
#include "engine/device/device.h"
#include "services/login/header/resource_bars.h"
#include "ui/buttons/ui_button_group.h"
#include "ui/icons/icon_units.h"
#include "ui/title_bar/ui_page_title_info.h"
#include "widget_game.h"

namespace Tavro::Gameplay::Core::UI {
namespace {

TEST(WidgetSamples, EveryHelperWorksByHandAndLeadsOn) {
    WholeGame game;
    game.FrameTime = 1.0 / 30;
    ASSERT_TRUE(game.StartAtScene("WidgetSamples"));

    for (int i = 0; i < 2; ++i)
        game.Tap("AddTab");
    game.TapText("TesterTab_1");
    game.Tap("RemoveTab");
    EXPECT_TRUE(game.ShowsText("TesterTab_0") && !game.ShowsText("TesterTab_1"));
    EXPECT_TRUE(game.ShowsText("What this tab shows")) << "the tab that is left is chosen again";

    for (const bool isTeal : {true, false, true}) {
        game.Tap("NextLamp");
        EXPECT_EQ(game.IsShown("Teal"), isTeal);
        EXPECT_EQ(game.IsShown("Gold"), !isTeal);
    }
    game.Tap("Tinted");
    EXPECT_TRUE(
        game.RunUntil([&] { return static_cast<bool>(game.Find("Picture")->Get<Engine::RawImage>()->Texture()); }));
    EXPECT_TRUE(game.RunUntilShown("GateLamp") && game.RunUntilGone("GateLamp"));
    const auto& credits = *game.Find("Credits")->Get<Engine::ScrollView>();
    EXPECT_GT(credits.Position().y, 0.3f);
    EXPECT_TRUE(game.RunUntil([&] { return credits.Position().y == 0; }));

    auto& title = *game.Find("Samples")->Get<AccountInfo::UIResourceTitle>();
    title.SetMoney(1234567);
    EXPECT_EQ(game.TextOf("Money") + "|" + game.TextOf("Diamonds"), "123    |0");
    auto& kept = *game.Find("Money")->AddComponent<UIIconCustomData>();
    EXPECT_EQ(kept.GetData<int>(), nullptr);
    kept.SetData(7);
    EXPECT_EQ(*kept.GetData<int>(), 7);
    EXPECT_THROW(kept.GetData<float>(), std::bad_any_cast);
    game.Screenshot("widget_samples");

    ASSERT_TRUE(game.Tap("ToMore") && game.RunUntilShown("Shutters"));
    auto& pages = *game.Find("PageTitle")->Get<UIPageTitleInfo>();
    pages.SetPageName("Second page");
    for (const bool isShown : {false, true})
        pages.SetIsShowGoBackBtn(isShown);
    pages.PushGoBackHandler([](IUIPageTitle& title) { title.SetPageName("First page again"); });
    game.Tap("StepBack");
    EXPECT_TRUE(game.ShowsText("First page again"));
    game.Tap("OpenLeft");
    game.Tap("OpenRight");
    EXPECT_TRUE(game.IsShown("BehindRight") && !game.IsShown("BehindLeft"));
    EXPECT_TRUE(game.IsShown("MoreRight") && !game.IsShown("MoreLeft"));
    game.Drag(game.PlaceOf("Lamps") + Engine::Vec2(200, 0), game.PlaceOf("Lamps") - Engine::Vec2(200, 0));
    game.Run(1);
    EXPECT_TRUE(game.IsShown("MoreLeft"));
    game.Drag(game.PlaceOf("Pull") + Engine::Vec2(300, 0), game.PlaceOf("Pull") - Engine::Vec2(300, 0));
    EXPECT_TRUE(game.RunUntilShown("Pulled"));
    for (const bool isWet : {true, false}) {
        game.Tap("Weather");
        EXPECT_EQ(game.IsShown("Wet"), isWet);
    }
    auto& groups = *game.Find("Groups")->Get<UIButtonGroupController>();
    groups.AddUIButtonGroup(1, game.Find("LeftGroup")->Get<UIButtonGroup>());
    groups.AddUIButtonGroup(2, game.Find("RightGroup")->Get<UIButtonGroup>());
    groups.GetUIButtonGroup(1)->AddButton(7, game.Find("Handed")->Get<UIGroupButton>());
    EXPECT_TRUE(groups.ChangeBtnGroup(7, 2) && game.Find("RightGroup/Handed"));
    game.Run(0.3);
    game.Screenshot("widget_samples_more");
    ASSERT_TRUE(game.Tap("MoreSamples/Back") && game.RunUntilGone("Shutters"));

    game.Tap("Sideways");
    EXPECT_EQ(Engine::Device::Current().Orientation(), Engine::ScreenOrientation::LandscapeLeft);
    game.Tap("Upright");
    EXPECT_EQ(Engine::Device::Current().Orientation(), Engine::ScreenOrientation::Portrait);
    ASSERT_TRUE(game.Tap("StartOver") && game.RunUntilGone("Samples"));
    ASSERT_TRUE(game.Tap("ToBattle") && game.RunUntilShown("Deal5"));
    EXPECT_FALSE(game.Find("Samples"));
}

}  // namespace
}  // namespace Tavro::Gameplay::Core::UI
