/*
 * Drives the immediate-mode panels, and clicks on colliders, with simulated touches. A component
 * describes its controls in OnGui; PlaceOf then looks up where a text was last drawn, and the test
 * taps there and reads the component's fields. Frames must therefore have run before a place is
 * looked up. Drawn places and touches count Y upwards, while the rectangle given to a window
 * counts it downwards.
 */
#include "engine/panels/panels.h"

#include <gtest/gtest.h>

#include "engine/input/collider_caster.h"
#include "engine/input/pointer_event.h"
#include "engine/physics/physics_system.h"
#include "engine/render/camera.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {

namespace {

// Holds the state of its controls in its own fields: the panels are given the current values and
// hand back the new ones, which the test reads after a tap.
class QualityPanel final : public Component {
public:
    int Level = 1;
    bool ShowsBars = false;
    float Scale = 1;
    Rect Place{20, 20, 400, 500};
    float Offset = 0;

private:
    void OnGui() override {
        Panels& panels = Panels::Current();
        panels.BeginWindow("Quality", Place);
        // The label comes before the buttons, so a press changes Level too late for this pass and
        // shows in the next one.
        panels.Label("Level " + std::to_string(Level));
        panels.BeginRow();
        if (panels.Button("Low")) Level = 0;
        if (panels.Button("High")) Level = 2;
        panels.End();
        ShowsBars = panels.Toggle("Bars", ShowsBars);
        Scale = panels.Slider(Scale, 0, 2);
        // Of the two End calls below, the first closes this view and the second the window; the
        // row was closed by its own.
        panels.BeginScroll(100, Offset);
        for (int i = 0; i < 10; ++i)
            panels.Label("Line " + std::to_string(i));
        panels.End();
        panels.End();
    }
};

// Gives the centre of the first drawn item with exactly this text. A miss is recorded as a failure
// but doesn't stop the test.
Vec2 PlaceOf(const std::string& text) {
    for (const auto& drawn : Panels::Current().LastDrawn()) {
        if (drawn.Text == text) return drawn.Place.Center();
    }
    ADD_FAILURE() << "nothing shows " << text;
    return {};
}

class Clicked final : public Component, public IClickHandler {
public:
    int Count = 0;
    Vec3 At{0};
    void OnPointerClick(const Pointer& pointer) override {
        ++Count;
        At = pointer->Hit.WorldPosition;
    }
};

}  // namespace

TEST(Panels, ControlsAnswerTheFinger) {
    HeadlessGame game;
    auto* panel = SceneObject::Create("Panel")->AddComponent<QualityPanel>();
    game.Frame(2);
    game.Tap(PlaceOf("High"));
    EXPECT_EQ(panel->Level, 2);
    game.Frame(2);
    game.Tap(PlaceOf("Low"));
    EXPECT_EQ(panel->Level, 0);
    // The box before the name is part of the text and changes with the state, so finding the text
    // also checks what is drawn.
    game.Tap(PlaceOf("□ Bars"));
    EXPECT_TRUE(panel->ShowsBars);
    game.Frame(2);
    game.Tap(PlaceOf("■ Bars"));
    EXPECT_FALSE(panel->ShowsBars);

    game.Press(PlaceOf("Low"));
    game.MoveTo({700, 10});
    game.Release({700, 10});
    game.Frame(2);
    EXPECT_EQ(panel->Level, 0) << "let go elsewhere, a button does nothing";

    const Vec2 title = PlaceOf("Quality");
    // Dragging the title down by 50 adds 50 to Y, from 20 to 70, since the window's Y runs
    // downwards.
    game.Drag(title, title + Vec2(100, -50));
    EXPECT_NEAR(panel->Place.X, 120, 1);
    EXPECT_NEAR(panel->Place.Y, 70, 1);
}

TEST(Panels, ALongLabelTakesTheLinesThatItNeeds) {
    struct Log final : Component {
        void OnGui() override {
            auto& panels = Panels::Current();
            panels.BeginArea({0, 0, 200, 400});
            panels.Label("a line of the log that is far too long for this");
            panels.Label("next");
            panels.End();
        }
    };
    HeadlessGame game;
    game.Game.Content.AddRoot(BinaryDir() / "content");
    SceneObject::Create("Log")->AddComponent<Log>();
    game.Frame(2);
    const auto& drawn = Panels::Current().LastDrawn();
    // At 22 a line, the text must take at least three lines in a width of 200. Y is the lower
    // edge, so the second label starts at or below it.
    EXPECT_GE(drawn[0].Place.Height, 3 * 22);
    EXPECT_LE(drawn[1].Place.Top(), drawn[0].Place.Y);
}

TEST(Panels, ColumnsStandBesideEachOtherInARow) {
    struct Table final : Component {
        void OnGui() override {
            auto& panels = Panels::Current();
            panels.BeginArea({0, 0, 400, 400});
            panels.BeginRow();
            for (const char* column : {"A", "B"}) {
                panels.BeginColumn(100);
                for (const char* row : {"1", "2"})
                    panels.Label(column + std::string(row));
                panels.End();
            }
            panels.End();
            panels.Label("below");
            panels.End();
        }
    };
    HeadlessGame game;
    SceneObject::Create("Table")->AddComponent<Table>();
    game.Frame(2);
    // Unlike PlaceOf, this gives the whole rectangle, whose edges the checks compare.
    const auto placeOf = [](std::string_view text) {
        const auto& drawn = Panels::Current().LastDrawn();
        return std::find_if(drawn.begin(), drawn.end(), [&](const auto& one) { return one.Text == text; })->Place;
    };
    EXPECT_EQ(placeOf("A1").X, placeOf("A2").X);
    EXPECT_EQ(placeOf("A1").Y, placeOf("B1").Y);
    EXPECT_GT(placeOf("B1").X, placeOf("A1").Right());
    EXPECT_GT(placeOf("A1").Y, placeOf("A2").Y);
    EXPECT_GT(placeOf("B2").Y, placeOf("below").Y);
}

TEST(Panels, CollidersAreClickedThroughTheCameraButNotThroughAPanel) {
    HeadlessGame game;
    SceneObject* camera = SceneObject::Create("Camera");
    camera->AddComponent<Camera>();
    auto* caster = camera->AddComponent<ColliderCaster>();
    SceneObject* box = SceneObject::Create("Box");
    box->SetLocalPosition({0, 0, 10});
    box->AddComponent<BoxCollider>()->SetSize({8, 8, 1});
    auto* clicked = box->AddComponent<Clicked>();
    const Vec2 middle{360, 640};
    game.Frame();
    game.Tap(middle);
    EXPECT_EQ(clicked->Count, 1);
    // The box is 1 deep around z = 10, so the ray from the middle of the screen meets its front at
    // 9.5.
    EXPECT_NEAR(clicked->At.z, 9.5f, 1e-3f);
    caster->SetEnabled(false);
    game.Tap(middle);
    EXPECT_EQ(clicked->Count, 1);
    caster->SetEnabled(true);

    auto* panel = SceneObject::Create("Panel")->AddComponent<QualityPanel>();
    // The window now fills the screen of 720 by 1280 and the caster is on again, so the panel is
    // what keeps the tap from the box.
    panel->Place = {0, 0, 720, 1280};
    game.Frame(2);
    game.Tap(middle);
    EXPECT_EQ(clicked->Count, 1);
}

}  // namespace Tavro::Engine
