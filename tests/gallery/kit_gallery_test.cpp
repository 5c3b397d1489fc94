/*
 * Loads the gallery scene of the kit into a headless game and uses it by taps, drags and typing,
 * as a finger would. Every test gets a fresh game from the fixture, finds objects by name and
 * checks the state of their components or the pixels of a screenshot. Time moves only when a test
 * runs frames, so values can be read in the middle of an animation. Names in the scene and
 * distances of drags belong together: a change of its layout can break the numbers here.
 */
#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/spinner.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"
#include "support/headless_game.h"
#include "support/paths.h"
#include "support/screenshots.h"
#include "ui/input/ui_input_event_helper.h"

namespace Tavro::Engine {
namespace {

/// The gallery of the kit, as a player sees and uses it. Its screenshots go into the build folder.
struct KitGallery : testing::Test {
    HeadlessGame Game;

    KitGallery() {
        Game.Game.Types.Add<Gameplay::Halvane::UIInputEventHelper>();  // closes dialogs by the back key
        // The content root is added before Load, which asks for the scene by its name.
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        Game.Game.Scenes.Load("KitGallery");
        // Gives the scene time to settle before a test measures or taps anything.
        Game.Run(0.4);
    }

    template <class T>
    T& Get(const std::string& name) {
        // Neither the object nor its component is checked, so use Find where something may be
        // missing.
        return *Game.Find(name)->Get<T>();
    }
};

/// How many pixels are nearly that colour.
int Count(const Image& screen, Colour32 colour) {
    // Adds up the differences of the three channels and leaves out alpha. For DB A4 40, the pixel
    // D8 A8 44 differs by 3 + 4 + 4 = 11 and counts; one step more and it doesn't.
    return static_cast<int>(std::count_if(screen.Pixels.begin(), screen.Pixels.end(), [&](const Colour32& pixel) {
        return std::abs(pixel.R - colour.R) + std::abs(pixel.G - colour.G) + std::abs(pixel.B - colour.B) < 12;
    }));
}

TEST_F(KitGallery, EveryPageFitsEveryLanguageAndShape) {
    // The buttons are the page that is open at the start, so they need no tap on a tab.
    ScreenshotScreen(Game, "kit_buttons");
    for (const auto& [tab, name] : {std::pair("PanelsTab", "kit_panels"),
                                    {"CardsTab", "kit_cards"},
                                    {"PiecesTab", "kit_pieces"},
                                    {"StageTab", "kit_stage"}}) {
        Game.Tap(tab);
        ScreenshotScreen(Game, name);
    }
    // Changing the tab has to take the former page away, not just cover it.
    EXPECT_FALSE(Game.Find("Buttons"));
}

TEST_F(KitGallery, ATextThatDoesNotFitIsFound) {
    // The untouched page must have no finding, or the count of two below would prove nothing.
    EXPECT_EQ(FindUnfitTexts(), std::vector<std::string>());
    Get<Text>("Primary/Label").SetContent("A label that no button could ever hold");
    Get<LocalisedText>("Danger/Label").SetTerm("UI/Kit/Unknown");
    // The new texts need frames to be laid out before they can be measured.
    Game.Frame(2);
    EXPECT_EQ(FindUnfitTexts().size(), 2u);
}

TEST_F(KitGallery, DialogAndToastComeAndGoWhileTheGameStandsStill) {
    // With the time scale at 0, the dialog and the toast can only move by time that is not scaled.
    Game.Clock.SetTimeScale(0);
    Game.Tap("Save");
    Game.Tap("Danger");
    // Read straight after the tap, while the board is still growing; 0.3 seconds later it must
    // have reached its resting pose exactly.
    EXPECT_LT(Get<CanvasGroup>("Board").Pose().Scale, 1);
    Game.Run(0.3);
    EXPECT_EQ(Get<CanvasGroup>("Board").Pose(), GroupPose());
    ScreenshotScreen(Game, "kit_dialog");
    EXPECT_TRUE(Game.Find("Toast"));
    Game.Tap("Cancel");
    Game.Run(1.5);
    EXPECT_FALSE(Game.Find("Question"));
    EXPECT_FALSE(Game.Find("Toast"));
    // Opens the same dialog a second time and closes it by its other button, at once. A board that
    // stayed deaf to hits after its first closing would leave Question standing.
    Game.Tap("Danger");
    Game.Tap("BoardClose");
    Game.Run(0.2);
    EXPECT_FALSE(Game.Find("Question")) << "it takes hits again when it comes back";
}

TEST_F(KitGallery, EveryControlDoesWhatAFingerAsksOfIt) {
    // Both buttons add to one counter, so a 1 shows that Primary clicked and Locked did not.
    int clicks = 0;
    Get<Button>("Primary").OnClick.Add([&] { ++clicks; });
    Get<Button>("Locked").OnClick.Add([&] { ++clicks; });
    Game.Tap("Primary");
    Game.Tap("Locked");
    EXPECT_EQ(clicks, 1);

    Game.Tap("Mute");
    EXPECT_FALSE(Get<Toggle>("Mute").IsOn());

    const Vec2 knob = Game.PlaceOf("Volume/Knob");
    // The finger also strays 100 sideways from the track. The last test drags 79 along it only and
    // expects the same 0.3.
    Game.Drag(knob, knob - Vec2(79, 100));
    EXPECT_NEAR(Get<Slider>("Volume").Value(), 0.3f, 0.03f);
    const Vec2 upper = Game.PlaceOf("Costs/Upper");
    // Far beyond the end, so the upper knob must stop at 1 and leave the lower one at 0.2.
    Game.Drag(upper, upper + Vec2(500, 0));
    EXPECT_EQ(Get<RangeSlider>("Costs").UpperValue(), 1);
    EXPECT_NEAR(Get<RangeSlider>("Costs").LowerValue(), 0.2f, 0.001f);

    // The third tap reaches the highest value, where the button for more must lock itself.
    for (int i = 0; i < 3; ++i)
        Game.Tap("Number/More");
    EXPECT_EQ(Get<Spinner>("Number").Value(), 5);
    EXPECT_FALSE(Get<Button>("Number/More").IsInteractable());

    Game.Tap("Search");
    Game.Type("魔力 tower with a very long name");
    EXPECT_TRUE(Get<InputField>("Search").IsActivated());

    // Held down, not tapped, since the screenshot needs the pressed face. Pressing outside the
    // field must also end the typing.
    Game.Press(Game.PlaceOf("Primary"));
    Game.Run(0.2);
    EXPECT_GT(Count(Screenshot(Game, "kit_pressed"), {0xDB, 0xA4, 0x40}), 5000) << "the pressed face";
    Game.Release({5, 5});
    EXPECT_FALSE(Get<InputField>("Search").IsActivated());
}

TEST_F(KitGallery, AListRunsOnAfterTheFingerAndSpringsBackAtItsEnd) {
    auto& list = Get<ScrollView>("Buttons");
    EXPECT_EQ(list.Position().y, 1);
    const Vec2 middle = Game.PlaceOf("Locked");
    // Pulled by 60 and let go in motion, so the list must go on by itself.
    Game.Drag(middle, middle + Vec2(0, 60), true, 5);
    const float left = list.Position().y;
    EXPECT_LT(left, 1);
    Game.Run(0.2);
    EXPECT_LT(list.Position().y, left) << "it runs on";
    Game.Run(3);
    // However far it ran, it must come to rest within its range, whose ends are 0 and 1.
    EXPECT_GE(list.Position().y, 0);

    // The false keeps the finger down, so the list stays stretched beyond 1 until the Release
    // below lets it spring back.
    Game.Drag(middle, middle - Vec2(0, 400), false, 10);
    Game.Run(0.3);
    EXPECT_GT(list.Position().y, 1) << "pulled beyond its end";
    Game.Release(middle - Vec2(0, 400));
    Game.Run(1);
    EXPECT_EQ(list.Position().y, 1);
}

TEST_F(KitGallery, ACanvasBeforeACameraLooksAndFeelsLikeAnOverlay) {
    const Image overlay = Screenshot(Game, "kit_overlay");
    auto* eye = SceneObject::Create("Eye");
    // An odd place and a tilt on all three axes, so a canvas that didn't follow the camera would
    // show at once.
    eye->SetPosition({3, 1, -7});
    eye->SetLocalEuler({20, 30, 5});
    eye->AddComponent<Camera>();
    Get<Canvas>("Gallery").SetMode(CanvasMode::Camera);
    Game.Frame(2);
    const Image camera = Screenshot(Game, "kit_camera");

    int64_t difference = 0;
    for (size_t i = 0; i < overlay.Pixels.size(); ++i)
        difference += std::abs(overlay.Pixels[i].R - camera.Pixels[i].R);
    // The mean difference of red for each pixel. In a million pixels, 39 that flip by 255 add up
    // to 9945 and pass, while 40 make 10200 and fail.
    EXPECT_LT(static_cast<double>(difference) / static_cast<double>(overlay.Pixels.size()), 0.01);

    // Looks are not enough: hits and drags must also find their way through the camera to the
    // canvas.
    Game.Tap("Mute");
    EXPECT_FALSE(Get<Toggle>("Mute").IsOn());
    const Vec2 knob = Game.PlaceOf("Volume/Way/Knob");
    Game.Drag(knob, knob - Vec2(79, 0));
    EXPECT_NEAR(Get<Slider>("Volume").Value(), 0.3f, 0.03f);
}

}  // namespace
}  // namespace Tavro::Engine
