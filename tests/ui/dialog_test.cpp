/*
 * Covers what lies over a page or decorates it: confirm dialogs and notices, loading screens, the
 * waiting blocker and system messages, modular pop-ups, and icons. The tests call the static entry
 * points, wait until a text or object appears, press something, and compare what the callbacks
 * recorded. Much of this state is shared, so several tests open a second dialog, pop-up or loading
 * screen while or after the first one is up, to see that nothing old leaks into it. Times passed
 * to Run matter, because opening, fading and closing take several frames.
 */
#include "framework/load_ui_scene_helper.h"
#include "framework/message_cmd.h"
#include "framework/scene_services.h"
#include "ui/dialog/ask.h"
#include "ui/dialog/error_helper.h"
#include "ui/icons/icon_configs.h"
#include "ui/icons/ui_icon_helper.h"
#include "ui/loading/ui_loading_screen.h"
#include "ui/popup/pop_up_manager.h"
#include "ui/popup/ui_pop_up_middle_module_config.h"
#include "ui/popup_modules/ui_pop_up_level_up.h"
#include "ui/popup_modules/ui_pop_up_sweep_reward.h"
#include "ui/view/ui_manager.h"
#include "widget_game.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

// Each call makes a new record, so a test can change one icon's data without touching another's.
std::shared_ptr<IconInfoData> CharacterIcon() {
    auto icon = std::make_shared<IconInfoData>();
    icon->Type = IconTypeEnum::Character;
    icon->TexturePath = "sprites/characters/100000001.png";
    icon->ElementTexturePath = "sprites/elements/element_red.png";
    icon->Level = 7;
    icon->Star = 3;
    icon->NumberQuality = 2;
    return icon;
}

/// Shows a module of that kind in the pop-up, after the test has filled it.
template <class T>
void PopUpModule(PopUpEnum::PopUp kind, const std::function<void(T&)>& fill) {
    // The module is cloned from the prefab that the configuration names for this kind, and is
    // filled before the pop-up takes it. Its root must carry both T and IUIPopUpBase, as both are
    // fetched from the same object.
    SceneObject* module =
        FakeUIManager::Instance()->GetCloneObject(UIPopUpMiddleModuleConfig::Instance().GetModulePrefabPath(kind));
    fill(*module->Get<T>());
    PopUpManager::PopUp(true, "Rewards", &PopUpManager::ClosePopUp, module->Get<IUIPopUpBase>(),
                        [](IUIPopUpBottomModule& bottom) {
                            bottom.AddButton({1, 1, "OK", &PopUpManager::ClosePopUp});
                        });
}

// Two questions asked before a dialog is up share one: the later one gives the texts, and a single
// press runs the actions of both in the order of asking.
TEST(ConfirmDialog, APressRunsTheActionsOfAllWhoAskedAndTheNextDialogIsFresh) {
    WidgetGame game;
    game.Page("");
    std::string heard;
    Ask(
        "First", "One?", [&] { heard += "yes1 "; }, [&] { heard += "no1 "; });
    // Being dangerous puts ConfirmDanger in the place of the plain Confirm button, so only one of
    // the two may be visible.
    Ask({"Delete deck?", "The deck Paper Moons will be gone for good.", "Delete", "Keep", [&] { heard += "yes2 "; },
         nullptr, /*IsDangerous=*/true});
    ASSERT_TRUE(game.RunUntilText("Delete deck?"));
    EXPECT_EQ(game.TextOf("ConfirmDanger"), "Delete");
    EXPECT_FALSE(game.IsShown("Confirm"));
    ScreenshotScreen(game, "confirm_dialog");
    game.Tap("ConfirmDanger");
    ASSERT_TRUE(game.RunUntilGone("PopupConfirm"));
    EXPECT_EQ(heard, "yes1 yes2 ");

    // The missing yes action must be accepted, and neither the danger button nor the "Delete"
    // label may remain from the dialog before. Escape counts as a no.
    Ask("Again", "Two?", nullptr, [&] { heard = "no3"; });
    ASSERT_TRUE(game.RunUntilText("Again"));
    EXPECT_EQ(game.TextOf("Confirm"), "OK");
    game.Run(0.5);
    game.Press(Engine::Key::Escape);
    ASSERT_TRUE(game.RunUntilGone("PopupConfirm"));
    EXPECT_EQ(heard, "no3");
}

TEST(ConfirmDialog, ANoticeFromItsOwnButtonIsSeenAndOneOfAGoneScreenIsHarmless) {
    WidgetGame game;
    game.Screen(R"({"name": "Asker"})");
    bool reachedTheGone = false;
    // Messages are registered by code for the whole process, so the code is freed again at the
    // end.
    ErrorSystem::ErrorHelper::AddMessage(12, [] { return "Oops"; });
    // The action opens a new dialog while its own is still closing. The new one must not be
    // swallowed by that closing, which is why it is checked again after half a second.
    ShowNotice("Timeout", "Please Check Internet", [] { ErrorSystem::ErrorHelper::OpenUI(12); });
    // This action is tied to an owner. The owner is destroyed before the press, so the action has
    // to be dropped while the first notice's action still runs.
    ShowNotice("Timeout", "Please Check Internet", {game.Find("Asker"), [&] { reachedTheGone = true; }});
    game.Find("Asker")->Destroy();
    game.Tap("Ok");
    EXPECT_TRUE(game.RunUntilText("Oops\n\nError Code: 12"));
    game.Run(0.5);
    EXPECT_TRUE(game.IsShown("Ok"));
    EXPECT_FALSE(game.IsShown("Cancel"));
    EXPECT_FALSE(reachedTheGone);
    ErrorSystem::ErrorHelper::RemoveMessage(12);
}

TEST(LoadingScreen, OutlivesItsSceneFollowsTheProgressUpwardsAndRemovesItself) {
    WidgetGame game;
    float progress = 0;
    int fadeOuts = 0;
    // The screen asks this function for the progress, so changing the local variable is enough to
    // steer it.
    Framework::SceneServices::Current().SceneChangeProgress = [&] { return progress; };
    // The callback runs once the loading scene has its screen. The fade handler is added before
    // the progress is followed, so that no fade can be missed.
    LoadUISceneSystem::LoadUISceneHelper::GetUISceneInstance<IUILoading>("UI_Loading_L", [&](IUILoading* loading) {
        loading->OnStartFadeOutLoadingUI().Add([&] { ++fadeOuts; });
        loading->StartScyncProgress();
    });
    ASSERT_TRUE(game.RunUntilText("0.0%"));
    progress = 0.453f;
    game.Run(0.1);
    EXPECT_NE(game.TextOf("Percent"), "45.3%") << "it climbs";
    ASSERT_TRUE(game.RunUntilText("45.3%"));
    // The scene is already unloaded while its screen is still shown.
    EXPECT_EQ(game.Game.Scenes.Find("UI_Loading_L"), nullptr);
    ScreenshotScreen(game, "loading");
    // A drop from 0.453 to 0.2 must not move the number back, nor start the fade.
    progress = 0.2f;
    game.Run(0.5);
    EXPECT_EQ(game.TextOf("Percent"), "45.3%");
    EXPECT_EQ(fadeOuts, 0);
    // Full progress leads through one fade to the screen's own removal, all within 2 seconds.
    progress = 1;
    EXPECT_TRUE(game.RunUntil([&] { return !game.Find("Loading"); }, 2));
    EXPECT_EQ(fadeOuts, 1);
}

TEST(LoadingScreen, CoversAWaitThatBeginsWhileItIsEnding) {
    WidgetGame game;
    // Starting at full progress makes the screen begin to end as soon as it is opened.
    float progress = 1;
    Framework::SceneServices::Current().SceneChangeProgress = [&] { return progress; };
    const auto open = [] {
        LoadUISceneSystem::LoadUISceneHelper::GetUISceneInstance<IUILoading>(
            "UI_Loading_L", [](IUILoading* loading) { loading->StartScyncProgress(); });
    };
    for (const double seconds : {0.1, 0.4}) {  // in its delay, and in its fade
        open();
        ASSERT_TRUE(game.RunUntil([&] { return game.Find("Loading") != nullptr; }));
        game.Run(seconds);
        // The progress falls before the second request, so the screen that is about to vanish has
        // work again. After 2 seconds, longer than an ending takes, it must still be there at
        // 50.0%.
        progress = 0.5f;
        open();
        game.Run(2);
        EXPECT_TRUE(game.IsShown("Loading") && game.ShowsText("50.0%")) << seconds;
        // Lets the screen finish, so that the next round starts without one.
        progress = 1;
        EXPECT_TRUE(game.RunUntil([&] { return !game.Find("Loading"); }, 2));
    }
}

TEST(LoadingScreen, OfTheBundlesStaysWhileNothingHasArrived) {
    WidgetGame game;
    // Without a callback nobody starts the progress, and the screen must stay at 0.0% by itself.
    LoadUISceneSystem::LoadUISceneHelper::GetUISceneInstance<IUILoading>("UI_BundleDownloading_L", nullptr);
    ASSERT_TRUE(game.RunUntilText("UI/Loading/Downloading"));
    ScreenshotScreen(game, "bundle_download");
    EXPECT_EQ(game.TextOf("Percent"), "0.0%");
}

// The blocker is built after the page, and the touch is aimed at a place instead of an object, so
// whatever lies on top there receives it.
TEST(Overlays, TheWaitingBlockerTakesTouchesAndASystemMessageComesAndGoes) {
    WidgetGame game;
    game.Build(R"([{"template": "UI/Prefabs/SystemMessage"}])", "Messages");
    game.Page(R"({"template": "ui/button", "name": "Buy", "text": "Buy"})");
    int clicks = 0;
    game.The<Button>("Buy").OnClick.Add([&] { ++clicks; });
    game.Build(R"([{"template": "UI/Prefabs/Waiting"}])", "Blocker");
    game.Frame();
    game.Tap(game.PlaceOf("Buy"));
    EXPECT_EQ(clicks, 0);

    // Of two messages sent back to back the later one is read, "All done". It is up after 1 second
    // and gone after 3; the second round shows that the same toast can come again.
    for (int round = 0; round < 2; ++round) {
        MessageSystem::MessageCmd::SystemMsg.Broadcast("UI/Popup/Bonus");
        MessageSystem::MessageCmd::SystemMsg.Broadcast("UI/Popup/Finished");
        game.Run(1);
        EXPECT_TRUE(game.IsShown("Toast"));
        EXPECT_EQ(game.TextOf("Toast/Label"), "All done");
        if (round == 0) game.Screenshot("screens/waiting");
        game.Run(2);
        EXPECT_FALSE(game.IsShown("Toast"));
    }
}

TEST(ModularPopUp, ANewerOneReplacesTheShownOneAndOldHandlersAreForgotten) {
    WidgetGame game;
    game.Page("");
    std::string heard;
    const auto close = [&](std::string who) {
        // The name is copied because the returned function outlives the parameter; the record of
        // calls is shared by reference.
        return [&heard, who] {
            heard += who;
            PopUpManager::ClosePopUp();
        };
    };
    // The first number of a button is its identity within the pop-up. Both pop-ups use 1 and 2,
    // which is allowed because the newer one starts with an empty row: two buttons in the end, not
    // four.
    PopUpManager::OpenSimpleConfirm(true, "Old", close("old"), "Gone soon", {1, 1, "Yes"}, {2, 2, "No"});
    PopUpManager::OpenSimpleConfirm(true, "Leave the guild?", close("new"),
                                    "You will lose the territory that you have gathered this week.",
                                    {1, 3, "Leave", close("yes")}, {2, 2, "Stay", close("no")});
    ScreenshotScreen(game, "modular_popup");
    EXPECT_FALSE(game.ShowsText("Gone soon"));
    EXPECT_EQ(game.Find("PopUpPage(Clone)/Buttons")->ChildCount(), 2u);
    EXPECT_EQ(game.The<Rectangle>("PopUpPage(Clone)/Board").Width(), 840 + 2 * 40);
    // Only the newer pop-up's close handler may answer, so "old" must not be heard.
    game.Tap("PopUpPage(Clone)/Close");
    EXPECT_EQ(heard, "new");
    EXPECT_FALSE(PopUpManager::IsOpening());

    // Two buttons share identity 1: the second is refused with an error and the first keeps
    // working. This form has no title, and the title bar is then scaled to zero.
    PopUpManager::OpenSimpleConfirm("Twice", {1, 1, "Yes", close("yes")}, {1, 1, "Again"});
    EXPECT_EQ(game.TakeErrors("AddButton: Button identify:1 exist!"), 1);
    EXPECT_EQ(game.Find("PopUpPage(Clone)")->Find("TitleBar")->LocalScale(), Vec3(0));
    game.TapText("Yes");
    EXPECT_EQ(heard, "newyes");

    // After unloading there is nothing to show a message in, so the call only logs an error.
    PopUpManager::UnLoad();
    PopUpManager::ShowMessageBox("Nobody sees this");
    EXPECT_EQ(game.TakeErrors("PopModule Not Ready..."), 1);
}

TEST(ModularPopUp, ItsModulesShowRewardsAndLevelUps) {
    WidgetGame game;
    game.Page("");
    PopUpModule<IUIPopUpReward>(PopUpEnum::PopUp::StageReward, [](IUIPopUpReward& reward) {
        reward.SetMessage("For clearing the stage");
        // Setting icons again replaces the earlier ones: one and then three leave three, not four.
        reward.SetIcon({SampleIcon("card", 99)});
        reward.SetIcon({SampleIcon("money", 300), SampleIcon("orb_small", 20), CharacterIcon()});
        reward.SetTakenStatus(true);
    });
    ScreenshotScreen(game, "popup_reward");
    EXPECT_EQ(game.Find("Reward(Clone)/Icons")->ChildCount(), 3u);

    PopUpModule<IUIPopUpLevelUp>(PopUpEnum::PopUp::LevelUp, [](IUIPopUpLevelUp& levelUp) {
        // The level row prints the new level with the last value, "7/20"; the other rows hold a
        // name with the value before and after.
        levelUp.Set(CharacterIcon(), {"Level", 6, 7, 10, 20}, {{"Health", 120, 132}, {"Attack", 17, 19}});
    });
    ScreenshotScreen(game, "popup_level_up");
    EXPECT_EQ(game.TextOf("LevelRow/Now"), "7/20");
    EXPECT_TRUE(game.ShowsText("132"));

    PopUpModule<IUIPopUpSweepReward>(PopUpEnum::PopUp::RaidReward, [](IUIPopUpSweepReward& sweep) {
        // One icon for the total, two for the first battle and none for the second make the three
        // counted below. The battle without rewards shows a text instead.
        sweep.SetSweepReward({SampleIcon("diamond_small", 5)},
                             {{10, 40, {SampleIcon("card", 1), SampleIcon("money", 9)}}, {12, 35, {}}});
    });
    // The battles come up over time, so the end is waited for, up to 6 seconds.
    ASSERT_TRUE(game.RunUntilShown("Finished", 6));
    game.Run(0.5);
    game.Screenshot("screens/popup_sweep");
    EXPECT_TRUE(game.ShowsText("Battle 2"));
    EXPECT_TRUE(game.ShowsText("UI/Popup/Nothing"));
    EXPECT_EQ(game.Find("SweepReward(Clone)")->GetAllInChildren<UIIcon>().size(), 3u);
}

TEST(ModularPopUp, TheViewerShowsEveryModule) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("PopUpViewer"));
    for (const auto& [button, text] : {std::pair{"ShowMessage", "A message, as long as it has to be."},
                                       {"ShowReward", "300"},
                                       {"ShowSweep", "Battle 1"},
                                       {"ShowLevelUp", "132"}}) {
        game.Tap(button);
        game.Run(0.3);
        // The number of modules must be the same in every round, whichever of them is being shown.
        EXPECT_EQ(game.Find("ViewerPage/Modules")->ChildCount(), 3u) << button;
        EXPECT_TRUE(game.RunUntilText(text));
        game.Screenshot(std::string("viewer_") + button);
        game.Tap(Vec2(10, 10));
    }
}

// An entry's value has to be the hash of its own name. Renaming an entry therefore changes its
// value, and a new one needs its hash computed.
TEST(Icons, AllKindsAreNamedByTheHashOfTheirName) {
    for (const auto entries :
         {Foundation::EnumEntries<IconTypeEnum>(), Foundation::EnumEntries<IconUnitTypeEnum>(),
          Foundation::EnumEntries<IconCustomDataEnum>(), Foundation::EnumEntries<PopUpEnum::PopUp>()}) {
        for (const auto& entry : entries)
            EXPECT_EQ(entry.Value, MessageSystem::StringToHash(entry.Name)) << entry.Name;
    }
}

TEST(Icons, FollowTheirRecordsUntilTheyAreDestroyed) {
    WidgetGame game;
    game.Page(R"({"name": "Shelf", "row": 40})");
    // Called for each icon once it is loaded; the icon has no place on the page until it gets a
    // parent here.
    const auto place = [&](const auto&, UIIcon& icon) { icon.SetParent(game.Find("Shelf")); };
    const auto hero = CharacterIcon(), fragment = CharacterIcon();
    int clicks = 0;
    hero->OnClick = [&] { ++clicks; };
    fragment->Type = IconTypeEnum::Fragment;
    // More fragments than needed are shown as they are, "12 / 10", without capping.
    fragment->CurrentFragment = 12;
    fragment->MaxFragment = 10;
    UIIconHelper::LoadIconsAsync(IconList{hero, fragment}, place, 200);
    // Gives one closed and one open chest, so four icons with the two above.
    for (const bool isOpen : {false, true})
        UIIconHelper::LoadIconAsync(
            std::make_shared<IconChestData>(ChestSpriteEnum::Database_gold, isOpen, 9, !isOpen, nullptr), place, 200);
    game.Run(0.3);
    const auto icons = game.Find("Shelf")->GetAllInChildren<UIIcon>();
    ASSERT_EQ(icons.size(), 4u);
    EXPECT_TRUE(game.ShowsText("12 / 10"));
    EXPECT_EQ(game.Find("Stars")->ChildCount(), 6u);
    game.Tap("Icon(Clone)/Button");
    EXPECT_EQ(clicks, 1);

    // Writing to the record changes nothing on screen by itself. Each aspect is refreshed
    // separately: Info brings the level, Select the selection and Mask the lock.
    hero->Level = 8;
    hero->IsSelected = hero->IsLocked = true;
    for (const auto aspect : {IconRefreshType::Info, IconRefreshType::Select, IconRefreshType::Mask})
        hero->Refresh(aspect);
    EXPECT_TRUE(game.ShowsText("LV.8"));
    EXPECT_TRUE(game.IsShown("Select") && game.IsShown("Lock"));
    game.Screenshot("screens/icons");
    // A fragment icon follows only Info, so another aspect is reported as an error.
    fragment->Refresh(IconRefreshType::Select);
    EXPECT_EQ(game.TakeErrors("Not Info RefreshType"), 1);
    // The record lives longer than its icon, so the icon must take its handler off when it is
    // destroyed. Otherwise a later refresh would call into a dead object.
    icons[0]->DestroySelf(/*isImmediate=*/true);
    EXPECT_TRUE(hero->OnRefresh.IsEmpty());
    EXPECT_NE(IconResourcesConfig::LoadChestSprite(ChestSpriteEnum::Database_silver, true), nullptr);
}

}  // namespace

}  // namespace Tavro::Gameplay::Core::UI
