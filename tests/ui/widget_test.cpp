#include "engine/animation/tween_animation.h"
#include "flow/widgets/ui_boundary_canvas.h"
#include "framework/message_cmd.h"
#include "tables/account_rows.h"
#include "ui/buttons/star_sign.h"
#include "ui/buttons/switch_button.h"
#include "ui/buttons/ui_button_group.h"
#include "ui/canvases/model_view.h"
#include "ui/effects/gyro_parallax_helper.h"
#include "ui/input/ui_input_event_helper.h"
#include "ui/pictures/set_picture.h"
#include "ui/random_name_system.h"
#include "ui/tabs/ui_tab_helper.h"
#include "ui/tabs/ui_tabs_controller.h"
#include "ui/title_bar/ui_page_title_info.h"
#include "ui/tooltips/ui_tooltip.h"
#include "ui/tweens/tween_animation_controller.h"
#include "ui/view/ui_message_helper.h"
#include "ui/view/ui_prefab_helper.h"
#include "ui/view/ui_safe_set.h"
#include "widget_game.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

using Engine::Key;

TEST(BackKey, OnlyTheTopmostPageAnswersAndThenNobodyForItsDelay) {
    WidgetGame game;
    const auto page = [](const std::string& name) {
        return R"({"name": ")" + name +
               R"(", "Button": {"onClick": [{"on": ".", "call": "SetActive", "with": false}]}, "UIInputEventHelper": {"InputKey": "Escape"}})";
    };
    game.Screen(page("Lower") + "," + page("Upper") +
                R"(, {"name": "Blocker", "UIInputEventHelper": {"InputKey": "Escape", "EscapeDelaySecs": -1}})");
    const Ref<SceneObject> upper = game.Find("Upper");
    const auto openAfterBack = [&] {
        game.Press(Key::Escape);
        return std::string(game.Find("Lower") ? "L" : "") + (game.Find("Upper") ? "U" : "");
    };
    EXPECT_EQ(openAfterBack(), "LU");
    game.Find("Blocker")->SetActive(false);
    EXPECT_EQ(openAfterBack(), "L");
    EXPECT_EQ(openAfterBack(), "L");
    game.Run(1.1);
    EXPECT_EQ(openAfterBack(), "");
    game.Run(1.1);
    EXPECT_FALSE(MessageSystem::MessageCmd::EscapeButtonOpen.HaveListener());
    upper->SetActive(true);
    game.Frame();
    EXPECT_EQ(openAfterBack(), "");
}

TEST(Buttons, LockThemselvesInRealTimeAndMoveBetweenGroups) {
    WidgetGame game;
    game.Screen(R"({"template": "ui/button", "name": "Send", "UIGroupButton": {"_isAutoRecover": true}},
                   {"name": "Left", "UIButtonGroup": {}, "UIButtonGroupController": {}}, {"name": "Right", "UIButtonGroup": {}})");
    auto& button = game.The<UIButton>("Send");
    int clicks = 0;
    button.OnClickCallBack.Add([&] { clicks += button.IsInteractable(); });
    game.Clock.SetTimeScale(0);
    for (const double pause : {1.0, 4.1, 0.0}) {
        game.Tap(game.PlaceOf("Send"));
        game.Run(pause);
    }
    EXPECT_EQ(clicks, 2);
    button.SetAutoRecoverTime(0);
    EXPECT_TRUE(button.IsInteractable());

    auto& groups = game.The<UIButtonGroupController>("Left");
    groups.AddUIButtonGroup(1, &game.The<UIButtonGroup>("Left"));
    groups.AddUIButtonGroup(2, &game.The<UIButtonGroup>("Right"));
    groups.GetUIButtonGroup(1)->AddButton(7, &button);
    EXPECT_FALSE(groups.ChangeBtnGroup(7, 3));
    EXPECT_EQ(game.TakeErrors("Key not found. groupID: 3"), 1);
    EXPECT_TRUE(groups.ChangeBtnGroup(7, 2));
    EXPECT_EQ(button.Object().Parent()->Name(), "Right");
    EXPECT_EQ(groups.GetButton(7), &button);
    EXPECT_EQ(groups.GetButton(8), nullptr);
}

TEST(TweenControllers, AStaggerStartsGroupAfterGroupAndTurnsWhereItStands) {
    WidgetGame game;
    std::string children;
    for (int i = 0; i < 5; ++i)
        children += std::string(i ? "," : "") +
                    R"({"TweenAnimation": {"value": "position", "to": [1, 0, 0], "seconds": 0.01, "autoPlay": false}})";
    game.Screen(
        R"({"name": "Stagger", "TweenAnimationDelayController": {"UnitCount": 2, "DelayTime": 0.5}, "children": [)" +
        children + "]}");
    auto& stagger = game.The<TweenAnimationDelayController>("Stagger");
    stagger.GetComponentsInChildren();
    const auto movedAfter = [&](double seconds) {
        game.Run(seconds);
        std::string moved;
        for (const auto& child : stagger.Object().Children())
            moved += child->LocalPosition().x > 0.5f ? '1' : '0';
        return moved;
    };
    stagger.DoPlayToggle(true);
    EXPECT_EQ(movedAfter(0.2), "11000");
    EXPECT_EQ(movedAfter(0.5), "11110");
    stagger.DoPlayToggle(false);
    EXPECT_EQ(movedAfter(0.1), "11000");
    EXPECT_EQ(movedAfter(0.3), "00000");
    stagger.DelayTime = 0.001f;
    stagger.DoPlayForward();
    EXPECT_EQ(movedAfter(0.2), "11111") << "also with a delay shorter than a frame";
}

TEST(MessageLink, ReachesReceiversThatComeLaterAndWithASingleReceiverOnlyTheFirst) {
    for (const bool single : {false, true}) {
        WidgetGame game;
        game.Screen(
            std::string(
                R"({"name": "Sender", "UIMessageHelper": {"_message": "Deck", "_useReBroadcast": true, "_singleReceiver": )") +
            (single ? "true}}" : "false}}"));
        game.The<Halvane::UIMessageHelper>("Sender").SendMessage();
        for (const bool isFirst : {true, false}) {
            const auto* scene = game.Build(R"([{"UIMessageHelper": {"_message": "Deck", "_useReBroadcast": true,
                "_onReceiveMessage": [{"on": "Got", "call": "SetActive", "with": true}]}, "children": [{"name": "Got", "active": false}]}])");
            game.Frame();
            EXPECT_EQ(scene->Roots()[0]->Child(0)->IsActive(), isFirst || !single);
        }
    }
}

TEST(SafeSet, SkipsWhatIsGoneAndMarksMissingTerms) {
    using Halvane::UISafeSet;
    WidgetGame game;
    game.Screen(R"({"name": "Plain", "text": "x"}, {"name": "Term", "term": "UI/Popup/Ok"})");
    const Ref<Text> plain = &game.The<Text>("Plain"), term = &game.The<Text>("Term");
    UISafeSet::SetLocalText(plain, "UI/Popup/Cancel");
    EXPECT_EQ(plain->Content(), "KeyNotFound: UI/Popup/Cancel");
    UISafeSet::SetLocalText(term, "UI/Popup/Cancel");
    EXPECT_EQ(term->Content(), "Cancel");
    UISafeSet::SetLocalText(term, "No/Such");
    EXPECT_EQ(term->Content(), "KeyNotFound: No/Such");
    UISafeSet::RefreshLayout(plain);
    plain->Object().DestroyNow();
    UISafeSet::SetText(plain, 3);
    game.Frame();
}

TEST(Pictures, TheNewestRequestWinsAlsoOverOneThatArrivesLater) {
    WidgetGame game;
    game.Screen(R"({"name": "Head", "CanvasImage": {}}, {"name": "Gone", "CanvasImage": {}})");
    auto& image = game.The<CanvasImage>("Head");
    SetPicture(&image, "moss_bear", SpriteType::CardIcon);
    EXPECT_FALSE(image.IsEnabled());
    game.Frame(3);
    const auto bear = image.Sprite();
    ASSERT_TRUE(bear && image.IsEnabled());

    SetPicture(&image, "great_wave", SpriteType::CardIcon);
    SetPicture(&image, "moss_bear", SpriteType::CardIcon);
    SetPicture(&game.The<CanvasImage>("Gone"), "splash", SpriteType::CardIcon, [] { ADD_FAILURE(); });
    game.Find("Gone")->DestroyNow();
    game.Frame(3);
    EXPECT_EQ(image.Sprite(), bear);
}

TEST(Templates, StayLoadedUntilTheirLastUserGoes) {
    WidgetGame game;
    std::vector<Ref<SceneObject>> copies;
    for (const char* name : {"Icon", "Icon"})
        UIPrefabHelper::LoadUIPrefabAsync(name, [&](SceneObject* copy) { copies.push_back(copy); });
    bool misfitWasNull = false;
    UIPrefabHelper::LoadUIPrefabAsync<Button>("SimpleMessage", [&](Button* button) { misfitWasNull = !button; });
    game.Frame(3);
    ASSERT_EQ(copies.size(), 2u);
    EXPECT_TRUE(misfitWasNull);
    for (const auto& copy : copies)
        UIPrefabHelper::UnLoad("Icon", copy.Get());
    game.Frame();
    EXPECT_TRUE(copies[0] && !copies[1]);
    UIPrefabHelper::UnLoad("Icon", nullptr);
    EXPECT_EQ(game.TakeErrors("no key exist"), 1);
}

TEST(Tabs, ShowOneContentAndTellByName) {
    WidgetGame game;
    game.Screen(
        R"({"name": "Tabs", "width": 1000, "row": 0, "UITabsController": {"DefaultTabButton": "Other", "ActiveTabButton": "Chosen"}, "children": [
        {"template": "ui/button_quiet", "name": "Other"}, {"template": "ui/button", "name": "Chosen"}]})");
    auto& tabs = game.The<UITabsController>("Tabs");
    std::string heard;
    for (const char* name : {"Red", "Blue"})
        tabs.AddTab(std::make_shared<UITabData>(
            name, nullptr, [&](const std::string& tab) { heard += "+" + tab; },
            [&](const std::string& tab) { heard += "-" + tab; }, &tabs.Object()));
    EXPECT_FALSE(tabs.AddTab(tabs.GetTab(0)));
    heard.clear();
    game.TapText("Blue");
    EXPECT_EQ(heard, "-Red+Blue");
    EXPECT_TRUE(tabs.RemoveTab("Blue"));
    EXPECT_EQ(tabs.SelectedTab()->Name, "Red");
    EXPECT_EQ(tabs.GetTab(1), nullptr);
    tabs.ClearTabs();
}

TEST(TitleBar, GoesBackThroughItsHandlersLatestFirst) {
    WidgetGame game;
    game.Screen(
        R"({"template": "ui/title_bar", "UIPageTitleInfo": {"_pageName": "BarTitle", "_gobackButton": "Back"}, "inside": {"Back": {"UIButton": {}}}})");
    std::string heard;
    for (const char level : {'a', 'b'})
        game.The<UIPageTitleInfo>("TitleBar").PushGoBackHandler([&heard, level](IUIPageTitle&) { heard += level; });
    for (int i = 0; i < 3; ++i)
        game.Tap("Back");
    EXPECT_EQ(heard, "ba");
}

TEST(Boundary, IsShownByTheScenesThatAreLoadedUnlessItIsSwitchedOff) {
    WidgetGame game;
    game.Find("Boundary")->Destroy();  // the game's own
    game.Frame();
    for (const char* name : {"Scenes/Wide.json", "Scenes/Framed.json"})
        game.Game.Content.Provide(name, "[]");
    game.Build(
        R"([{"UIBoundaryCanvas": {"_hideScenes": ["Wide"], "_showScenes": ["Framed"]}, "children": [{"name": "Border"}]}])");
    const auto isShown = [&] {
        game.Frame(3);
        return game.Find("Border") != nullptr;
    };
    EXPECT_FALSE(isShown());
    game.Game.Scenes.Load("Framed", Engine::LoadMode::Additive);
    game.Game.Scenes.Load("Wide", Engine::LoadMode::Additive);
    EXPECT_TRUE(isShown());
    game.Game.Scenes.Unload("Framed");
    EXPECT_FALSE(isShown());
    MessageSystem::MessageCmd::SetBoundaryActive.Broadcast(false);
    game.Game.Scenes.Load("Framed", Engine::LoadMode::Additive);
    EXPECT_FALSE(isShown());
}

TEST(ModelView, GivesEachModelASlabAndSharesOneCamera) {
    WidgetGame game;
    const std::string canvas =
        R"([{"name": "Models", "Canvas": {}, "children": [{}, {"ModelViewTargetUtility": {"TargetZSize": 80}}, {}, {"ModelViewTargetUtility": {}}]}])";
    SceneObject& first = *game.Build(canvas, "One")->Roots()[0];
    SceneObject& second = *game.Build(canvas, "Two")->Roots()[0];
    game.Frame(3);
    std::vector<float> depths;
    for (const auto& child : first.Children())
        depths.push_back(child->LocalPosition().z - first.Child(0)->LocalPosition().z);
    EXPECT_EQ(depths, (std::vector<float>{0, -80, -160, -240}));

    auto& tester = *first.AddComponent<ModelViewCanvasUtilityTester>();
    tester.TargetObj = first.Child(1);
    tester.MoveFront();
    EXPECT_FLOAT_EQ(first.Child(1)->LocalPosition().z, first.Child(0)->LocalPosition().z)
        << "what it has changed places with";
    tester.MoveBack();
    tester.MoveBack();
    tester.MoveBack();
    EXPECT_EQ(tester.TargetObj.Get(), first.Child(0));
    EXPECT_EQ(first.Get<Canvas>()->Camera(), second.Get<Canvas>()->Camera());
    for (SceneObject* closed : {&first, &second}) {
        EXPECT_NE(game.Find("ModelViewCamera"), nullptr);
        closed->Destroy();
        game.Frame(2);
    }
    EXPECT_EQ(game.Find("ModelViewCamera"), nullptr);
}

TEST(Effects, AGradientColoursATextFromBottomToTopAndATiltFadesByAFifth) {
    WidgetGame game;
    game.Screen(R"({"anchor": "fill", "colour": "#000000"}, {"name": "Tilted", "GyroParallaxHelper": {}},
        {"size": [600, 300], "text": "HIH", "style": "hero", "TextGradient": {"_topColor": "#FF0000", "_bottomColor": "#0000FF"}})");
    const Engine::Image picture = game.Screenshot("text_gradient");
    std::vector<int> redness;  // of each row of the letters
    for (int y = 0; y < picture.Height; ++y) {
        const Engine::Colour32 pixel = picture.At(picture.Width / 2, y);
        if (pixel.R + pixel.B > 200) redness.push_back(pixel.R - pixel.B);
    }
    ASSERT_GT(redness.size(), 20u);
    EXPECT_LT(redness.front(), -150);
    EXPECT_GT(redness.back(), 150);

    game.Press(Key::Left);
    EXPECT_FLOAT_EQ(game.The<GyroParallaxHelper>("Tilted").Tilt().y, 5 * 0.8f);
}

TEST(Tooltips, ShowTheirTextsWhilePressedAndOneAtATime) {
    using namespace Tooltip;
    WidgetGame game;
    game.Screen(R"({"name": "Help", "colour": "teal", "size": 200, "UITooltip": {"_tipGO": "Tip"}}, {"name": "Other"},
                   {"name": "Tip", "active": false, "children": [{"name": "Title Text", "text": ""}, {"name": "Description Text", "text": ""}]})");
    const auto tips = std::make_shared<TooltipDataUtilities>();
    tips->AddTipData(0, "Energy", "Pays for cards.", 1);
    tips->AddTipData(0, "Later", "", 2);
    EXPECT_EQ(game.TakeErrors("Tip ID [0] already exists."), 1);
    UITooltip::ContentProvider() = tips;
    game.The<UITooltip>("Help").TipIDProvider = std::make_shared<SimpleToolTipIDProvider>();
    game.Press(game.PlaceOf("Help"));
    EXPECT_EQ(game.TextOf("Title Text"), "Energy");
    EXPECT_EQ(game.The<Text>("Title Text").Colour(), Colour(0, 1, 0, 1));
    UITooltip::Get(*game.Find("Other")).Show();
    EXPECT_EQ(game.Find("Tip"), nullptr);
}

TEST(RandomNames, JoinAPrefixAndASuffixOfTheLanguage) {
    using namespace NameSystem;
    WidgetGame game;
    AttributeData::RandomNameSoParser::LoadSO();
    ASSERT_TRUE(game.RunUntil(&AttributeData::RandomNameSoParser::IsLoaded));
    const auto& rows = AttributeData::RandomNameSoParser::Instance()->Data();
    const auto parts = [&](const std::string& text, NamePosition notAt) {
        return std::ranges::count_if(
            rows, [&](const auto& row) { return row.Name[2] == text && row.Position[2] != static_cast<int>(notAt); });
    };
    for (int draw = 0; draw < 20; ++draw) {
        const std::string name = RandomNameSystem().GenerateName(NameLocalization::English, NameType::Female);
        bool splits = false;
        for (size_t at = 1; at < name.size(); ++at)
            splits |= parts(name.substr(0, at), NamePosition::Suffix) && parts(name.substr(at), NamePosition::Prefix);
        EXPECT_TRUE(splits) << name;
    }
    EXPECT_EQ(RandomNameSystem().GenerateName(static_cast<NameLocalization>(9), NameType::All), "");
    EXPECT_EQ(game.TakeErrors("No Prefix Data in this Type."), 1);
}

TEST(SmallWidgets, StarsAreReplacedASwitchGoesRoundAndOneTabIsOpen) {
    WidgetGame game;
    game.Page(R"(
        {"name": "Stars", "row": 4, "StarSign": {"_layoutGroup": ".", "_goldStar": "Gold", "_grayStar": "Grey"}},
        {"name": "Gold", "active": false, "colour": "gold", "size": 40},
        {"name": "Grey", "active": false, "colour": "ink", "size": 40},
        {"template": "ui/button_primary", "name": "Switch", "text": "Next", "SwitchButtonHelper": {"TextList": ["One", "Two"]}},
        {"name": "One", "text": "one"}, {"name": "Two", "text": "two"},
        {"name": "Tabs", "UITabGroupHelper": {"TabHelpers": ["TabA", "TabB"]}},
        {"name": "TabA", "UITabHelper": {"GroupHelper": "Tabs", "Tab_Content": "PageA"}}, {"name": "PageA"},
        {"name": "TabB", "UITabHelper": {"GroupHelper": "Tabs", "Tab_Content": "PageB"}}, {"name": "PageB"})");
    for (const auto& [gold, expected] : {std::pair{2, "**-"}, {0, "---"}, {7, "***"}}) {
        game.The<StarSign>("Stars").SetStar(gold);
        game.Frame();
        std::string row;
        for (const auto& star : game.Find("Stars")->Children())
            row += star->Name().starts_with("Gold") ? '*' : '-';
        EXPECT_EQ(row, expected);
    }
    for (const bool showsFirst : {true, false, true}) {
        EXPECT_EQ(game.IsShown("One"), showsFirst);
        EXPECT_EQ(game.IsShown("Two"), !showsFirst);
        game.Tap("Switch");
    }
    EXPECT_FALSE(game.Find("PageA") || game.Find("PageB"));
    game.The<Halvane::UITabHelper>("TabA").TabOpenFromButton();
    game.The<Halvane::UITabHelper>("TabB").TabOpenFromButton();
    EXPECT_TRUE(!game.Find("PageA") && game.Find("PageB"));
}

}  // namespace

}  // namespace Tavro::Gameplay::Core::UI
