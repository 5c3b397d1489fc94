#include "engine/input/event_system.h"

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/render/render_system.h"
#include "support/headless_game.h"

namespace Tavro::Engine {
namespace {

std::vector<std::string> heard;

std::string Said(const Component& component, const char* what) { return component.Object().Name() + " " + what; }

struct PressListener : Component, IPressHandler, IClickHandler, IHoverHandler {
    void OnPointerDown(const Pointer&) override { heard.push_back(Said(*this, "down")); }
    void OnPointerUp(const Pointer&) override { heard.push_back(Said(*this, "up")); }
    void OnPointerClick(const Pointer&) override { heard.push_back(Said(*this, "click")); }
    void OnPointerEnter(const Pointer&) override { heard.push_back(Said(*this, "enter")); }
    void OnPointerExit(const Pointer&) override { heard.push_back(Said(*this, "exit")); }
    static void Describe(Type<PressListener>&) {}
};

struct DragListener : Component, IDragHandler {
    void OnDragBegin(const Pointer&) override { heard.push_back(Said(*this, "begin")); }
    void OnDrag(const Pointer& pointer) override { pointer->Hit.WorldPosition = Vec3(1, 2, 3); }
    void OnDragEnd(const Pointer& pointer) override {
        heard.push_back(Said(*this, "end"));
        Last = pointer;
    }
    static void Describe(Type<DragListener>&) {}
    static inline Pointer Last;
};

struct DropListener : Component, IDropHandler {
    void OnDrop(const Pointer& pointer) override { heard.push_back(Said(*this, "gets ") + pointer->Dragged->Name()); }
    static void Describe(Type<DropListener>&) {}
};

/// A bag at the lower left with a card in it, and a field above.
struct EventSystemTest : testing::Test {
    HeadlessGame Game;

    EventSystemTest() {
        heard.clear();
        Game.Game.Types.Add<PressListener, DragListener, DropListener>();
        Game.Build(R"([{"name": "Canvas", "Canvas": {}, "Rectangle": {}, "children": [
            {"name": "Field", "DropListener": {}, "CanvasImage": {},
             "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0, 0], "position": [100, 400], "size": [200, 200]}},
            {"name": "Bag", "PressListener": {}, "CanvasImage": {},
             "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0, 0], "position": [100, 100], "size": [200, 200]}, "children": [
                {"name": "Card", "DragListener": [{}, {}], "Rectangle": {"size": [50, 50]}, "children": [
                    {"name": "Face", "CanvasImage": {}, "Rectangle": {"size": [50, 50]}}]}]}]}])");
        Game.Frame();
    }
    ~EventSystemTest() override { DragListener::Last = nullptr; }

    std::vector<std::string> Heard() { return std::exchange(heard, {}); }
    using Expected = std::vector<std::string>;
};

TEST_F(EventSystemTest, ThePressGoesToTheNearestHandlerAboveTheTopmostGraphic) {
    Game.Tap("Face");
    EXPECT_EQ(Heard(), (Expected{"Bag enter", "Bag down", "Bag up", "Bag click", "Bag exit"}));
    Game.Press({30, 30});
    Game.Release({500, 900});
    EXPECT_EQ(Heard(), (Expected{"Bag enter", "Bag down", "Bag exit", "Bag up"})) << "released elsewhere: no click";
}

TEST_F(EventSystemTest, ADragReachesEveryHandlerTakesThePressAndDropsOnWhatIsBelow) {
    Game.Find("Face")->Get<CanvasImage>()->SetTakesHits(true);
    Game.Drag(Game.PlaceOf("Face"), Game.PlaceOf("Field"));
    EXPECT_EQ(Heard(), (Expected{"Bag enter", "Bag down", "Bag up", "Card begin", "Card begin", "Bag exit",
                                 "Field gets Card", "Card end", "Card end"}));
}

TEST_F(EventSystemTest, WhatAHandlerWritesIntoTheHitHoldsForLaterReadersAndAfterTheDrag) {
    Game.Drag(Game.PlaceOf("Face"), {400, 900});
    ASSERT_TRUE(DragListener::Last);
    const Pointer kept = DragListener::Last;
    EXPECT_EQ(kept->Hit.WorldPosition, Vec3(1, 2, 3));
    Game.Drag(Game.PlaceOf("Face"), {300, 900}, false);
    EXPECT_EQ(kept->Position, Vec2(400, 900)) << "the next press is another event";
}

TEST_F(EventSystemTest, ADraggedObjectThatGoesAwayGetsItsDragEndOnce) {
    const auto drag = [&] { Game.Drag(Game.PlaceOf("Face"), {400, 900}, false); };
    const Expected both{"Card end", "Card end"};
    drag();
    heard.clear();
    Game.Find("Card")->SetActive(false);
    EXPECT_EQ(Heard(), both);
    Game.Release({400, 900});
    Game.Find("Bag")->Child(0)->SetActive(true);
    heard.clear();
    drag();
    heard.clear();
    Game.Find("Card")->Destroy();
    Game.Frame();
    EXPECT_EQ(Heard(), both);
    Game.Release({400, 900});
    EXPECT_EQ(Heard(), Expected{});
}

TEST_F(EventSystemTest, WhatIsSwitchedOffUnderThePressIsNotDragged) {
    Game.Press(Game.PlaceOf("Face"));
    Game.Find("Card")->SetActive(false);
    heard.clear();
    Game.MoveTo({400, 900});
    Game.Release({400, 900});
    EXPECT_EQ(Heard(), (Expected{"Bag exit", "Bag up"}));
}

TEST_F(EventSystemTest, AFingerMayTrembleAsMuchOnAFineScreen) {
    for (const auto& [width, drags] : {std::pair{720, true}, std::pair{1440, false}}) {
        RenderSystem::Current().SetSize({width, width * 2});
        const Vec2 face = Game.PlaceOf("Face");
        Game.Drag(face, face + Vec2(14, 0), true, 1);
        EXPECT_EQ(std::erase(heard, "Card begin") > 0, drags) << width;
    }
}

TEST_F(EventSystemTest, SwitchingItOffEndsWhatIsUnderWayAndSilencesTheRest) {
    Game.Drag(Game.PlaceOf("Face"), {400, 900}, false);
    heard.clear();
    EventSystem::Current().SetEnabled(false);
    EXPECT_EQ(Heard(), (Expected{"Card end", "Card end"}));
    Game.Release({400, 900});
    Game.Tap("Face");
    EXPECT_EQ(Heard(), Expected{});
    EXPECT_TRUE(Input::Current().PointerWentUp()) << "the raw pointer can still be read";
    EventSystem::Current().SetEnabled(true);
    Game.Tap("Face");
    EXPECT_EQ(Heard().size(), 5u);
}

/// Buttons, and what comes when they are clicked: a question, a card to be tapped away, the next of two orders.
struct HastyTaps : EventSystemTest {
    HastyTaps() {
        Game.Build(R"([{"name": "Shop", "Canvas": {"order": 1}, "Rectangle": {}, "children": [
            {"name": "Buy", "size": 100, "CanvasImage": {}, "onClick": {"on": "Question", "call": "SetActive", "with": true}},
            {"name": "More", "at": [60, 0], "size": 20, "CanvasImage": {}, "PressListener": {}},
            {"name": "Later", "active": false, "at": [60, 0], "size": 20, "CanvasImage": {}, "PressListener": {}},
            {"name": "ByCost", "at": [0, 400], "size": 100, "CanvasImage": {}, "PressListener": {},
             "onClick": [{"on": "ByName", "call": "SetActive", "with": true}, {"on": ".", "call": "SetActive", "with": false}]},
            {"name": "ByName", "active": false, "at": [0, 400], "size": 100, "CanvasImage": {}, "PressListener": {},
             "onClick": [{"on": "ByCost", "call": "SetActive", "with": true}, {"on": ".", "call": "SetActive", "with": false}]},
            {"name": "Light", "at": [0, -400], "size": 100, "CanvasImage": {},
             "onClick": {"on": "Reveal", "call": "SetActive", "with": true}},
            {"name": "Question", "active": false, "size": [600, 300], "CanvasImage": {}, "DragListener": {}, "Question": {}, "children": [
                {"name": "Pay", "size": 200, "CanvasImage": {}, "PressListener": {}},
                {"name": "Keep", "at": [200, 0], "size": 100, "CanvasImage": {}, "PressListener": {}}]},
            {"name": "Reveal", "active": false, "anchor": "fill", "children": [
                {"name": "Card", "anchor": "fill", "CanvasImage": {}, "PressListener": {}}]}]}])");
        Game.Frame();
    }

    /// Presses for that long, as often as told, and rests that long after each, whenever the frames come.
    void Tap(const Vec2& at, int times, double held, double pause) {
        double ahead = 0;  // of the last frame
        const auto feed = [&](TouchPhase phase, const Vec2& place, double seconds) {
            Input::Current().FeedTouch(1, phase, place);
            for (ahead += seconds; ahead >= Game.FrameTime; ahead -= Game.FrameTime)
                Game.Frame();
        };
        for (int i = 0; i < times; ++i) {
            const Vec2 trembling = at + Vec2(4, -3) * static_cast<float>(i % 3);
            feed(TouchPhase::Began, trembling, held);
            feed(TouchPhase::Ended, trembling, pause);
        }
    }
    int64_t Clicks(const std::string& name) { return std::ranges::count(Heard(), name + " click"); }
};

TEST_F(HastyTaps, ReachNothingThatTheFirstHasBroughtThereHoweverManyFollow) {
    const Vec2 buy = Game.PlaceOf("Buy");
    for (const double frameTime : {1.0 / 64, 0.1, 0.3}) {
        for (const double held : {0.03, 0.15}) {
            for (const double pause : {0.05, 0.2, 0.55}) {
                for (const int taps : {2, 3, 8}) {
                    Game.Find("Shop")->Find("Question")->SetActive(false);
                    Game.Run(2);
                    Heard();
                    Game.FrameTime = frameTime;
                    Tap(buy, taps, held, pause);
                    Game.Frame(2 * taps);  // what came between two frames is heard in the next ones
                    Game.FrameTime = 1.0 / 64;
                    EXPECT_EQ(Clicks("Pay"), 0)
                        << taps << " taps, held " << held << ", after " << pause << ", frames of " << frameTime;
                }
            }
        }
    }
    Tap(buy, 2, 0.1, 0.65);
    EXPECT_EQ(Clicks("Pay"), 2) << "after a rest it is meant";

    Game.Find("Question")->SetActive(false);
    Game.Run(2);
    Tap(buy, 1, 0.1, 0.2);
    EventSystem::Current().SetEnabled(false);
    Tap(buy, 3, 0.1, 0.2);
    EventSystem::Current().SetEnabled(true);
    Tap(buy, 1, 0.1, 0.2);
    EXPECT_EQ(Clicks("Pay"), 0) << "it went on while the screen took no taps";

    Game.Find("Question")->SetActive(false);
    Game.Run(2);
    Game.Press({700, 30}, 2);
    Tap(buy, 4, 0.1, 0.2);
    EXPECT_EQ(Clicks("Pay"), 0) << "a thumb rests elsewhere";
    Game.Release({700, 30}, 2);

    Game.Find("Question")->SetActive(false);
    Game.Run(2);
    Tap(Game.PlaceOf("More"), 1, 0.1, 0.2);
    Game.Find("More")->SetActive(false);
    Game.Find("Shop")->Find("Later")->SetActive(true);
    Tap(Game.PlaceOf("Later"), 4, 0.1, 0.2);
    EXPECT_EQ(Clicks("Later"), 0) << "news, though it stands in the same row";
    Tap(Game.PlaceOf("Later"), 4, 0.1, 0.2);
    EXPECT_GT(Clicks("Later"), 0) << "by now it has been noticed";
}

TEST_F(HastyTaps, GoBackPageByPageButADoubleTapOnlyOnce) {
    Game.Build(R"([{"name": "Pages", "Canvas": {"order": 2}, "Rectangle": {}, "children": [
        {"name": "Profile", "at": [-250, 500], "size": 100, "CanvasImage": {}, "PressListener": {}},
        {"name": "Menu", "anchor": "fill", "CanvasImage": {}, "children": [
            {"name": "Back", "at": [-250, 500], "size": 100, "CanvasImage": {}, "onClick": {"on": "Menu", "call": "SetActive", "with": false}}]},
        {"name": "Help", "anchor": "fill", "CanvasImage": {}, "children": [
            {"name": "Back", "at": [-250, 500], "size": 100, "CanvasImage": {}, "onClick": {"on": "Help", "call": "SetActive", "with": false}}]}]}])");
    Game.Frame();
    const Vec2 back = Game.PlaceOf("Profile");
    Tap(back, 2, 0.05, 0.1);
    EXPECT_FALSE(Game.Find("Help"));
    EXPECT_TRUE(Game.Find("Menu"));
    Tap(back, 8, 0.05, 0.1);
    EXPECT_FALSE(Game.Find("Menu"));
    EXPECT_EQ(Clicks("Profile"), 0);
}

TEST_F(HastyTaps, AreAsQuickAsEverWhereTheyAreMeant) {
    for (const double pause : {0.05, 0.2, 0.55}) {
        const auto tap = [&](const Vec2& at, int times = 1) { Tap(at, times, 0.05, pause); };
        const auto ask = [&] {
            if (SceneObject* last = Game.Find("Question")) last->SetActive(false);
            Game.Run(0.7);
            tap(Game.PlaceOf("Buy"));
        };
        Game.Run(0.7);
        tap(Game.PlaceOf("More"), 5);
        EXPECT_EQ(Clicks("More"), 5) << "one button";
        tap(Game.PlaceOf("ByCost"), 4);
        EXPECT_EQ(std::ranges::count(heard, "ByCost down"), 2) << "buttons that take turns";
        EXPECT_EQ(std::ranges::count(heard, "ByName down"), 2);
        tap(Game.PlaceOf("Light"), 4);
        EXPECT_EQ(Clicks("Card"), 3) << "what is there to be tapped away";
        Game.Find("Reveal")->SetActive(false);

        ask();
        tap(Game.PlaceOf("Pay") + Vec2(-90, 0));
        EXPECT_EQ(Clicks("Pay"), 1) << "elsewhere";
        ask();
        const Vec2 pay = Game.PlaceOf("Pay");
        Game.Drag(pay, pay + Vec2(0, 120));
        EXPECT_EQ(std::ranges::count(heard, "Question begin"), 1) << "a drag";
        tap(pay);
        EXPECT_EQ(Clicks("Pay"), 1) << "after the finger has been elsewhere";
        Game.Find("Question")->SetActive(false);
    }
}

TEST_F(EventSystemTest, TwoFingersHaveEventsOfTheirOwn) {
    Game.Press({30, 30}, 1);
    Game.Press(Game.PlaceOf("Face"), 2);
    Game.MoveTo({400, 900}, 2);
    Game.Release({30, 30}, 1);
    Game.Release({400, 900}, 2);
    EXPECT_EQ(Heard(), (Expected{"Bag enter", "Bag down", "Bag enter", "Bag down", "Bag exit", "Bag up", "Card begin",
                                 "Card begin", "Bag up", "Bag click", "Bag exit", "Card end", "Card end"}));
    EXPECT_EQ(DragListener::Last->PointerId, 2);
}

TEST_F(EventSystemTest, ASecondFingerCountsOnlyWhereSeveralAreWanted) {
    Input::Current().TakesSeveralTouches = false;
    Game.Press({30, 30}, 1);
    heard.clear();
    Game.Press(Game.PlaceOf("Face"), 2);
    EXPECT_EQ(Heard(), Expected{});
    Game.Release({30, 30}, 1);
    Game.Press(Game.PlaceOf("Face"), 2);
    EXPECT_FALSE(Heard().empty());
}

TEST_F(EventSystemTest, ATapBetweenTwoFramesIsStillATap) {
    Input::Current().FeedTouch(1, TouchPhase::Began, {30, 30});
    Input::Current().FeedTouch(1, TouchPhase::Ended, {30, 30});
    Game.Frame(2);
    EXPECT_EQ(Heard(), (Expected{"Bag enter", "Bag down", "Bag up", "Bag click", "Bag exit"}));
}

TEST_F(EventSystemTest, AGraphicHidesAllBelowItUnlessItLetsHitsThrough) {
    auto* blocker = Game.Find("Field")->Clone(Game.Find("Canvas"));
    blocker->Get<Rectangle>()->SetSize({5000, 5000});
    Game.Tap("Face");
    EXPECT_EQ(Heard(), Expected{});
    blocker->Get<CanvasImage>()->SetTakesHits(false);
    Game.Tap("Face");
    EXPECT_EQ(Heard().size(), 5u);
}

}  // namespace
TEST(EventSystem, WhatACanvasDrawsOverAnotherIsMetFirst) {
    HeadlessGame game;
    game.Build(R"([{"name": "Eye", "tag": "MainCamera", "Camera": {}},
        {"name": "Near", "Canvas": {"mode": "Camera", "planeDistance": 5},
         "children": [{"name": "Low", "CanvasImage": {}}]},
        {"name": "Far", "Canvas": {"mode": "Camera", "planeDistance": 50},
         "children": [{"name": "High", "CanvasImage": {}}]}])");
    game.Frame(2);
    const auto topmost = [&] { return EventSystem::Current().Cast({360, 640}).at(0).Object->Name(); };
    EXPECT_EQ(topmost(), "Low") << "of one order, the nearer one";
    game.Find("Far")->Get<Canvas>()->SetOrder(1);
    EXPECT_EQ(topmost(), "High");
    EXPECT_EQ(game.Find("Far")->Get<Renderer>()->SortingOrder, 1) << "and it is drawn so, without being painted anew";
}

}  // namespace Tavro::Engine
