/*
 * Opens the page of widgets in a headless game and checks them by touch and by picture. The
 * fixture loads the scene anew for each test, which then taps, drags or types by object name and
 * reads the components. A real backend is in place only while a picture is taken; afterwards a
 * null backend stands in again. As a picture costs one frame, it also moves the game on a little.
 */
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/spinner.h"
#include "engine/canvas/toggle.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {
namespace {

/// The page with every widget, as a player sees and uses it. Its pictures go into the build folder.
struct WidgetGallery : testing::Test {
    HeadlessGame Game;

    WidgetGallery() {
        // Both roots come before Load: the built content and the gallery's own from the source
        // folder.
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        Game.Game.Content.AddRoot(SourceDir() / "tests/gallery/content");
        Game.Game.Scenes.Load("WidgetGallery");
        Game.Run(0.3);
    }

    template <class T>
    T& Get(const std::string& name) {
        // Dereferences without a check, so a wrong name crashes the test instead of failing an
        // expectation.
        return *Game.Find(name)->Get<T>();
    }
    /// Draws one frame, writes it into the build folder and hands it over.
    Image Screenshot(const std::string& name) {
        // The backend has to be there before the frame, or Capture would have nothing drawn to
        // read.
        RenderSystem::Current().SetBackend(OpenOffscreen());
        Game.Frame();
        Image screen = RenderSystem::Current().Capture();
        EXPECT_TRUE(screen.WritePng(BinaryDir() / "screenshots" / (name + ".png")));
        // Frames after this need no drawing, until the next picture brings a fresh offscreen
        // backend.
        RenderSystem::Current().SetBackend(std::make_unique<NullBackend>());
        return screen;
    }
};

/// How many pixels are nearly that colour.
int Count(const Image& screen, Colour32 colour) {
    return static_cast<int>(std::count_if(screen.Pixels.begin(), screen.Pixels.end(), [&](const Colour32& pixel) {
        // The three differences are added up, so 4 + 4 + 3 = 11 still counts, while 12 in a single
        // channel doesn't. Alpha plays no part.
        return std::abs(pixel.R - colour.R) + std::abs(pixel.G - colour.G) + std::abs(pixel.B - colour.B) < 12;
    }));
}

TEST_F(WidgetGallery, EveryWidgetDoesWhatAFingerAsksOfIt) {
    EXPECT_GT(Count(Screenshot("widgets"), {0x1F, 0xA7, 0xA0}), 10000) << "buttons, bars and gauges are there";

    // One counter for both, so Locked would show up as a 2.
    int clicks = 0;
    Get<Button>("Play").OnClick.Add([&] { ++clicks; });
    Get<Button>("Locked").OnClick.Add([&] { ++clicks; });
    Game.Tap("Play");
    Game.Tap("Locked");
    EXPECT_EQ(clicks, 1);

    Game.Tap("Mute");
    EXPECT_FALSE(Get<Toggle>("Mute").IsOn());
    // Turning Ranked on must leave Free off, as only one of the two may be chosen.
    Game.Tap("Ranked");
    EXPECT_TRUE(Get<Toggle>("Ranked").IsOn());
    EXPECT_FALSE(Get<Toggle>("Free").IsOn());

    const Vec2 knob = Game.PlaceOf("Volume/Way/Knob");
    // The 30 across the track must not matter: the last test drags 90 straight along it and gets
    // 0.3 too.
    Game.Drag(knob, knob - Vec2(90, 30));
    EXPECT_NEAR(Get<Slider>("Volume").Value(), 0.3f, 0.03f);
    const Vec2 upper = Game.PlaceOf("Costs/Way/Upper");
    // Pulled well past the end to show that the value stops at 1 and the lower knob keeps its
    // place.
    Game.Drag(upper, upper + Vec2(500, 0));
    EXPECT_EQ(Get<RangeSlider>("Costs").UpperValue(), 1);
    EXPECT_NEAR(Get<RangeSlider>("Costs").LowerValue(), 0.2f, 0.001f);

    for (int i = 0; i < 3; ++i)
        Game.Tap("Count/More");
    EXPECT_EQ(Get<Spinner>("Count").Value(), 5);
    // At 5 the spinner is full, and its button must refuse more taps.
    EXPECT_FALSE(Get<Button>("Count/More").IsInteractable());

    Game.Tap("Search");
    Game.Type("魔力 tower with a very long name");
    EXPECT_TRUE(Get<InputField>("Search").IsActivated());
    Screenshot("widgets_used");

    // The finger stays down through the run and the picture, so the pressed look can be seen. The
    // search field loses its focus by this touch elsewhere.
    Game.Press(Game.PlaceOf("Deck"));
    Game.Run(0.2);
    Screenshot("widgets_pressed");
    Game.Release({5, 5});
    EXPECT_FALSE(Get<InputField>("Search").IsActivated());
}

TEST_F(WidgetGallery, AListRunsOnAfterTheFingerAndSpringsBackAtItsEnd) {
    auto& list = Get<ScrollView>("List");
    EXPECT_EQ(list.Position().y, 1);
    const Vec2 middle = Game.PlaceOf("List");
    Game.Drag(middle, middle + Vec2(0, 120), true, 5);
    // Kept as a mark from the moment the finger lets go; a position below it later can only come
    // from the list's own motion.
    const float left = list.Position().y;
    EXPECT_LT(left, 1);
    Game.Run(0.2);
    EXPECT_LT(list.Position().y, left) << "it runs on";
    Game.Run(3);
    // The lower end is 0, so after three seconds no overshoot may be left.
    EXPECT_GE(list.Position().y, 0);

    // The finger is not lifted here, which holds the list beyond its end while it is photographed;
    // Release then sets it free.
    Game.Drag(middle, middle - Vec2(0, 400), false, 10);
    Game.Run(0.3);
    Screenshot("widgets_pulled");
    EXPECT_GT(list.Position().y, 1) << "pulled beyond its end";
    Game.Release(middle - Vec2(0, 400));
    Game.Run(1);
    // Exactly 1, so the spring must end on the edge and not just near it.
    EXPECT_EQ(list.Position().y, 1);
}

TEST_F(WidgetGallery, ACanvasBeforeACameraLooksAndFeelsLikeAnOverlay) {
    const Image overlay = Screenshot("widgets_overlay");
    // The camera stands off centre and tilted, which the canvas has to make up for to look the
    // same as before.
    auto* eye = SceneObject::Create("Eye");
    eye->SetPosition({3, 1, -7});
    eye->SetLocalEuler({20, 30, 5});
    eye->AddComponent<Camera>();
    Get<Canvas>("Canvas").SetMode(CanvasMode::Camera);
    // Lets the change of mode take effect before the picture is taken.
    Game.Frame(2);
    const Image camera = Screenshot("widgets_camera");

    int64_t difference = 0;
    for (size_t i = 0; i < overlay.Pixels.size(); ++i)
        difference += std::abs(overlay.Pixels[i].R - camera.Pixels[i].R);
    // Compares red only, as a mean over all pixels, so a few edges that are rounded differently
    // pass, but a shifted page doesn't.
    EXPECT_LT(static_cast<double>(difference) / static_cast<double>(overlay.Pixels.size()), 0.01);

    Game.Tap("Mute");
    EXPECT_FALSE(Get<Toggle>("Mute").IsOn());
    // The place is asked anew, as the knob now reaches the screen by way of the camera.
    const Vec2 knob = Game.PlaceOf("Volume/Way/Knob");
    Game.Drag(knob, knob - Vec2(90, 0));
    EXPECT_NEAR(Get<Slider>("Volume").Value(), 0.3f, 0.03f);
}

}  // namespace
}  // namespace Tavro::Engine
