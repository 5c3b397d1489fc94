/*
 * Exercises the list widgets: recycling groups, binders, lazily filled lists and grids, a list
 * view with items of varying height, carousels and scroll helpers. Small types defined first
 * record what the widgets do to them, and a fixture registers them so that pages can name them in
 * JSON. Most scroll tests share one view of 450 high, and the expected entries follow from that
 * height and the row sizes. After a change a test lets frames pass, since widgets fill or move
 * their items during the frame.
 */
#include <numeric>

#include "engine/canvas/layout_group.h"
#include "engine/canvas/scroll_view.h"
#include "ui/lists/dynamic_scroll_vew.h"
#include "ui/lists/list_binder.h"
#include "ui/lists/list_view.h"
#include "ui/lists/ui_scroll_group_base.h"
#include "ui/scrolling/scroll_element_moving_top.h"
#include "ui/scrolling/ui_slide_over_event_controller.h"
#include "ui/scrolling/ui_sticky_scroll_view.h"
#include "widget_game.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

using Halvane::UIUnit;
using Numbers = std::vector<int>;

// The end is not included: Range(0, 5) holds 0 to 4. The end must not be below the start, because
// the difference becomes an unsigned size.
Numbers Range(int from, int end) {
    Numbers numbers(static_cast<size_t>(end - from));
    std::iota(numbers.begin(), numbers.end(), from);
    return numbers;
}

// Adds nothing to its base; only its type matters, so that a group can be asked for a unit of
// exactly this kind.
struct WideUnit : UIUnit {
    static void Describe(Type<WideUnit>& type) { type.Inherit<UIUnit>(); }
};
struct RowGroup : Halvane::UIGroup<UIUnit> {
    static void Describe(Type<RowGroup>& type) { type.Inherit<UIGroup>(); }
};
// Writes down each value it is told to fill in, in order, so a row filled twice or too early shows
// up. The initial info of -1 lies outside all ranges used here and would stand out.
struct LazyRows : Halvane::UIScrollGroupBase<RowGroup, UIUnit, int> {
    Numbers Filled;
    int InfoInitializer() override { return -1; }
    void RefreshElement(UIUnit&, const int& info) override { Filled.push_back(info); }
    static void Describe(Type<LazyRows>& type) { type.Inherit<UIScrollGroupBase>(); }
};
// Takes its entry as its height, which lets a test work out by adding up which entries fit in the
// view.
struct Bubble : Component {
    int Height = 0;
    void SetData(int height) { Rectangle::Of(Object()).SetHeight(static_cast<float>(Height = height)); }
    static void Describe(Type<Bubble>&) {}
};
struct Bubbles : ListView<Bubble, int> {
    static void Describe(Type<Bubbles>& type) { type.Inherit<ListViewBase>(); }
};
/// Filled in its first frame, before its page is laid out.
struct EarlyBubbles : Bubbles {
    void OnStart() override { DataSource.Assign({1, 2}); }
    static void Describe(Type<EarlyBubbles>& type) { type.Inherit<ListViewBase>(); }
};

// Holds the game for all list tests, each of which gets a new one.
class Lists : public testing::Test {
protected:
    // The types must be known before a page that names them is built.
    Lists() { game.Know<WideUnit, RowGroup, LazyRows, Bubble, Bubbles, EarlyBubbles>(); }

    /// A scroll view "View", 450 high.
    void View(const std::string& components, const std::string& content, const std::string& children) {
        // The arguments are pasted between commas, so each must be a bare run of JSON members or
        // objects, without a comma at either end.
        game.Screen(
            R"({"name": "View", "size": [430, 450], "colour": "clear", "Mask": {}, "ScrollView": {"content": "Content"}, )" +
            components + R"(, "children": [{"name": "Content", "anchor": "fillTop", )" + content +
            R"(, "children": [)" + children + "]}]}");
    }
    void ScrollBy(float y) {
        // Sets the content's position rather than adding to it, so ScrollBy(0) returns to the top.
        // The frames give the list time to notice.
        game.The<Rectangle>("Content").SetPosition({0, y});
        game.Frame(2);
    }

    WidgetGame game;
};

// The page brings a source and two units placed by hand, and the group takes a placed one before
// it makes any itself.
TEST_F(Lists, AGroupRecyclesItsUnitsNumbersThemAndShowsThemInTheirOrder) {
    game.Screen(R"({"name": "Rows", "column": 0, "RowGroup": {"CardSource": "Source"}, "children": [
        {"name": "Source", "height": 50, "UIUnit": {}}, {"name": "Placed", "height": 50, "UIUnit": {}}, {"name": "Wide", "height": 90, "WideUnit": {}}]})");
    auto& group = game.The<RowGroup>("Rows");
    std::string heard;
    group.OnNewCard.Add([&](UIUnit* unit) { heard += "+" + std::to_string(unit->Index); });
    group.OnDeleteCard.Add([&](UIUnit*) { heard += "-"; });
    // The parentheses make two zeros, not one entry of value 2. Both units are announced twice,
    // and none is deleted.
    group.ReloadGroup(Numbers(2));
    EXPECT_EQ(std::exchange(heard, ""), "+1+2+1+2");
    EXPECT_EQ(group.GetCard(1)->Object().Name(), "Placed");

    // Shrinking from 9 to 1 keeps five spare units. With the one still shown they make up the six
    // asked for next, so nothing new is cloned.
    for (const int amount : {9, 1, 6})
        group.SetCardAmount(amount);
    game.Frame();
    EXPECT_EQ(group.Object().ChildCount(), 2u + 6) << "five were kept, and used again";
    // y grows upwards, so each unit must lie lower than the one before it, even where recycled
    // units come back in another order.
    for (int index = 2; index <= 6; ++index)
        EXPECT_LT(group.GetCard(index)->Object().Position().y, group.GetCard(index - 1)->Object().Position().y)
            << index;

    heard.clear();
    // The list is by position: unit 1 may be of any type, unit 2 must be wide. Only unit 2 is
    // exchanged, which gives one deletion and one new card.
    group.SpecifiedUnitType = {std::nullopt, typeid(WideUnit)};
    group.SetCardAmount(6);
    EXPECT_EQ(heard, "-+2");
    EXPECT_NE(dynamic_cast<WideUnit*>(group.GetCard(2)), nullptr);

    int changes = 0, selections = 0;
    group.GetCard(2)->OnSelectionChange.Add([&](UIUnit*) { ++changes; });
    // Counts 1 for a unit and 10 for none. Selecting 2, 2 again and then the missing 9 gives 1 + 1
    // + 10 = 12. The unit itself hears only two changes, on being selected and on losing it.
    group.OnSelectCard.Add([&](UIUnit* unit) { selections += unit ? 1 : 10; });
    for (const int index : {2, 2, 9})
        group.SelectCard(index);
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(selections, 12);
    EXPECT_EQ(group.CurrentSelect(), -1);
}

TEST_F(Lists, ABinderAnswersATapOnceWithTheItemThatIsShownNow) {
    game.Screen(R"({"name": "Rows", "column": 0, "width": 600, "RowGroup": {"CardSource": "Source"}, "children": [
        {"template": "ui/button", "name": "Source", "UIUnit": {}, "onClick": "UIUnit.Click"}]})");
    Numbers tapped;
    int entered = 0;
    {
        Halvane::ListBinder<UIUnit, int> rows;
        rows.Bind(
            game.The<RowGroup>("Rows"),
            [](UIUnit& unit, int item) { unit.Object().GetInChildren<Text>()->SetContent("#" + std::to_string(item)); },
            [&](UIUnit&) { ++entered; });
        // The list is emptied before the item is read, so the item handed to the handler must
        // outlive the entries it came from and still read 6.
        rows.OnClick.Add([&](UIUnit&, const int& item) {
            rows.Show({});
            tapped.push_back(item);
        });
        // Three rounds use at most three units. The enter callback runs once for each unit, not
        // for each showing, and a unit bound several times must still answer a tap only once.
        rows.Show({1, 2, 3});
        rows.Show({4});
        rows.Show({5, 6, 7});
        game.TapText("#6");
        rows.Show({8});
    }
    // The binder is gone here while its units are still shown, and a tap on them must no longer be
    // answered.
    game.TapText("#8");
    EXPECT_EQ(tapped, Numbers{6});
    EXPECT_EQ(entered, 3);
}

TEST_F(Lists, ALazyListFillsOnlyWhatIsInViewAndEachOnce) {
    View(R"("LazyRows": {"_uiScroll": ".", "_uiGroup": "Content", "_loadInViewVertical": true})",
         R"("height": "fit", "column": 0, "RowGroup": {"CardSource": "Row"})",
         R"({"name": "Row", "height": 100, "UIUnit": {}})");
    auto& list = game.The<LazyRows>("View");
    // The first values are replaced before a frame has passed, so none of 100 to 109 may ever be
    // filled in.
    list.Init(10, Range(100, 110));
    list.SetGroupInfo(Range(0, 10));  // an answer that is faster than the list's start
    game.Frame(4);
    EXPECT_EQ(std::exchange(list.Filled, {}), Range(0, 5));
    // Rows are 100 high. At the top the view reaches 450, which takes in rows 0 to 4; at 230 it
    // reaches 680, so only 5 and 6 are new. IsInView counts units from 1: unit 2 ends at 200 and
    // is out, unit 3 ends at 300 and is partly in.
    ScrollBy(230);
    EXPECT_EQ(std::exchange(list.Filled, {}), Range(5, 7));
    EXPECT_FALSE(list.IsInView(2));
    EXPECT_TRUE(list.IsInView(3));

    // Entries count from 0 here. Row 0 is out of view, so its new value waits until the list is
    // back at the top, where the unchanged rows are not filled again.
    list.SetElementInfo(0, 42);
    EXPECT_TRUE(list.Filled.empty());
    ScrollBy(0);
    EXPECT_EQ(list.Filled, Numbers{42});
    list.SetGroupInfo(Range(0, 5));
    EXPECT_FALSE(list.UIGroup()->GetCard(6)->Object().IsActive());
    // After shrinking to five entries the list still accepts index 9, because its ten units
    // remain; index 10 is the first one refused. The last call looks for an equal entry to update,
    // and 77 matches none.
    list.SetElementInfo(9, 1);
    list.SetElementInfo(10, 1);
    list.SetGroupInfo({77}, std::equal_to<int>());
    EXPECT_EQ(game.TakeErrors("Out of range unitId 10 vs 10"), 1);
    EXPECT_EQ(game.TakeErrors("No info matched."), 1);
}

TEST_F(Lists, AGridAnnouncesRowsAsTheyComeIntoView) {
    View(R"("UICardGroupScrollVew": {})",
         R"("height": "fit", "GridLayout": {"cellSize": [90, 90], "spacing": [10, 10], "columnCount": 4})",
         R"({"active": false, "Rectangle": {}, "UIUnit": {}})");
    auto& grid = game.The<Halvane::UICardGroupScrollVew>("View");
    Numbers announced;
    grid.OnNewCard = [&](UIUnit*, int index) { announced.push_back(index); };
    grid.Init(42);
    game.Frame(2);
    // Four columns with a step of 100 show five rows in 450, so 20 units. Scrolled to 250 the view
    // ends at 700, and the row starting just there counts too, which gives 20 to 31. Going back to
    // the top announces nothing, as those rows have been seen.
    EXPECT_EQ(std::exchange(announced, {}), Range(0, 20));
    for (const auto& [scrolled, expected] :
         {std::pair(250.0f, Range(20, 32)), std::pair(640.0f, Range(32, 42)), std::pair(0.0f, Numbers())}) {
        ScrollBy(scrolled);
        EXPECT_EQ(std::exchange(announced, {}), expected) << scrolled;
    }
    // A new Init starts over: the six units are announced again and no others are left.
    grid.Init(6);
    EXPECT_EQ(announced, Range(0, 6));
    EXPECT_EQ(game.Find("Content")->GetAllInChildren<UIUnit>().size(), 6u);
}

TEST_F(Lists, AListViewHasItemsOnlyForTheEntriesInView) {
    View(R"("Bubbles": {"_scroll": ".", "_defaultItem": "Bubble"})", R"("height": 0)",
         R"({"name": "Bubble", "anchor": "fillTop", "height": 10, "Bubble": {}})");
    auto& list = game.The<Bubbles>("View");
    const auto shown = [&] {
        game.Frame();
        auto bubbles = game.Find("Content")->GetAllInChildren<Bubble>();
        // Reused items keep no useful order among the children, so they are sorted from top to
        // bottom by position.
        std::ranges::sort(bubbles, {}, [](const Bubble* bubble) { return -bubble->Object().Position().y; });
        Numbers heights;
        for (const Bubble* bubble : bubbles)
            heights.push_back(bubble->Height);
        return heights;
    };
    // Heights 100, 101, 102 and 103 add up to 406, so a fifth entry begins inside the 450 and a
    // sixth, at 510, does not.
    list.DataSource.Assign(Range(100, 200));
    EXPECT_EQ(shown(), Range(100, 105));
    list.DataSource.Add(300);
    // The last two entries are 300 and 199 high, 499 together, and so fill the view by themselves.
    list.ScrollToEnd();
    EXPECT_EQ(shown(), (Numbers{199, 300}));
    // A first entry of 440 leaves 10 of the view for the next, so two are shown. Through all this
    // the children stay few, although there are 102 entries.
    list.DataSource.Insert(0, 440);
    list.ScrollTo(0);
    EXPECT_EQ(shown(), (Numbers{440, 100}));
    EXPECT_LE(game.Find("Content")->ChildCount(), 7u);
    list.DataSource.Clear();
    EXPECT_TRUE(shown().empty());
}

// The entries arrive before the layout has given the view its width. Measured too narrow, the text
// would wrap into many lines and the content would grow past 300.
TEST_F(Lists, AListViewMeasuresItsEntriesInTheWidthThatTheyGet) {
    game.Screen(R"({"name": "Page", "anchor": "fill", "column": 0, "children": [
        {"name": "View", "grow": 1, "colour": "clear", "Mask": {}, "ScrollView": {"content": "Content"},
         "EarlyBubbles": {"_scroll": ".", "_defaultItem": "Bubble"}, "children": [{"name": "Content", "anchor": "fillTop", "height": 0,
          "children": [{"name": "Bubble", "anchor": "fillTop", "height": "fit", "column": 0, "Bubble": {},
           "children": [{"text": "Words that fill one line of a page, and many lines of anything narrower"}]}]}]}]})");
    EXPECT_LT(game.The<Rectangle>("Content").Height(), 300);
}

TEST_F(Lists, ACarouselGoesRoundAndSnapsBackFromAShortDrag) {
    game.Screen(R"({"name": "View", "anchor": "fill", "colour": "clear", "UIStickyScrollView": {},
        "ScrollView": {"content": "Content", "horizontal": true, "vertical": false}, "children": [
        {"name": "Content", "anchor": "fillLeft", "width": "fit", "GridLayout": {"columnCount": 5}, "children": [{"active": false},
         {"name": "A", "size": 9}, {"name": "B", "size": 9}, {"name": "C", "size": 9}, {"name": "D", "size": 9}, {"name": "E", "size": 9}]}]})");
    auto& carousel = game.The<Halvane::UIStickyScrollView>("View");
    std::string heard;
    const auto hear = [&](const char* what) {
        return [&heard, what](int index, std::optional<bool> way) {
            // The sign after the index is = for no direction, > for forwards and < for backwards.
            heard += Foundation::Format("{0}{1}{2} ", what, index, !way ? "=" : *way ? ">" : "<");
        };
    };
    carousel.OnIndexChangeStart.Add(hear("start"));
    carousel.OnIndexChangeEnd.Add(hear("end"));
    // Starts at index 3 of 4, so the next step forwards wraps to 0. Five page objects carry these
    // four indices in turn.
    carousel.InitScrollPos(3, 4);
    const Vec2 middle = game.PlaceOf("View");
    const auto drag = [&](float pages) {
        // The view fills the screen, so twice its middle is one page width. A negative share drags
        // to the left, which goes forwards.
        game.Drag(middle, middle + Vec2(pages * 2 * middle.x, 0));
        game.Run(1);
        return std::exchange(heard, "");
    };
    // Nothing emptied the record before this drag, so it begins with the settling on index 3. A
    // fifth of a page is enough to turn, and the foremost page, A, moves behind the others.
    EXPECT_EQ(drag(-0.2f), "end3= start0> end0> ");
    EXPECT_NEAR(game.PlaceOf("D").x, middle.x, 0.5);
    EXPECT_EQ(game.Find("Content")->Child(5)->Name(), "A");
    // Less than a tenth of a page snaps back: start and end name the same index and no direction.
    EXPECT_EQ(drag(0.09f), "start0= end0= ");
    EXPECT_EQ(drag(0.25f), "start3< end3< ");
    EXPECT_NEAR(game.PlaceOf("C").x, middle.x, 0.5);
}

TEST_F(Lists, ACarouselOfOnePageStaysOnIt) {
    game.Screen(R"({"name": "View", "anchor": "fill", "colour": "clear", "UIStickyScrollView": {},
        "ScrollView": {"content": "Content", "horizontal": true, "vertical": false}, "children": [
        {"name": "Content", "anchor": "fillLeft", "width": "fit", "GridLayout": {"columnCount": 1},
         "children": [{"active": false}, {"name": "A", "size": 9}]}]})");
    game.The<Halvane::UIStickyScrollView>("View").InitScrollPos(0, 1);
    const Vec2 middle = game.PlaceOf("View");
    // Half of the middle is a quarter of a page, a distance that turned the page in the carousel
    // above. With one page the view has to come back to it.
    game.Drag(middle, middle - Vec2(middle.x / 2, 0));
    game.Run(2);
    EXPECT_NEAR(game.PlaceOf("A").x, middle.x, 0.5);
}

TEST_F(Lists, ScrollBehavioursMoveTheViewAndShowWhereThereIsMore) {
    View(
        R"("ScrollElementMovingTop": {"_disFromTop": 20}, "UIScrollViewArrowHelper": {"_arrowOne": "Up", "_arrowTwo": "Down"},
            "UISlideOverEventController": {"WorkingDirection": "Vertical", "_eventType": "SliderOver"})",
        R"("height": 850)",
        R"({"name": "Up"}, {"name": "Down"}, {"name": "Target", "anchor": "top", "size": 50, "at": [0, -220]})");
    const auto& view = game.The<ScrollView>("View");
    // At the top there is nothing above, so only the arrow down is shown. Halfway, both are.
    EXPECT_TRUE(!game.Find("Up") && game.Find("Down"));
    game.The<Halvane::ScrollElementMovingTop>("View").SetTargetAndMove(&game.The<Rectangle>("Target"));
    game.Run(0.5);
    // The target starts 220 down and should stop 20 below the top edge, so the content moves by
    // 200. Inertia has to be on once the move is over.
    EXPECT_FLOAT_EQ(view.Content()->Position().y, 200);
    EXPECT_TRUE(view.HasInertia());
    EXPECT_TRUE(game.Find("Up") && game.Find("Down"));

    auto& slide = game.The<Halvane::UISlideOverEventController>("View");
    int overs = 0, unders = 0;
    slide.SliderOverEvent().Add([&] { ++overs; });
    slide.SliderUnderEvent().Add([&] { ++unders; });
    // The content can scroll 850 - 450 = 400, so 200 is position 0.5, and the view must return
    // there after each drag. A drag of 60 is too short to count; of the two long ones, just the
    // one in the "over" direction raises an event, as the configured type leaves the other out.
    for (const float pixels : {-60.0f, 150.0f, -150.0f}) {
        game.Drag(game.PlaceOf("View"), game.PlaceOf("View") + Vec2(0, pixels));
        game.Run(1);
        EXPECT_NEAR(view.Position().y, 0.5, 0.01) << pixels;
    }
    EXPECT_EQ(overs, 1);
    EXPECT_EQ(unders, 0);
}

}  // namespace

}  // namespace Tavro::Gameplay::Core::UI
