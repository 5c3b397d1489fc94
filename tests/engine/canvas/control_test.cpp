#include "engine/canvas/button.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/progress_bar.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/toggle.h"
#include "engine/core/template.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {
namespace {

/// Controls from the game's own templates.
struct ControlTest : testing::Test {
    HeadlessGame Game;

    ControlTest() { Game.Game.Content.AddRoot(BinaryDir() / "content"); }

    void Build(const std::string& children) {
        Game.Build(R"([{"name": "Canvas", "Canvas": {}, "Rectangle": {}, "CanvasGroup": {}, "children": [)" + children +
                   "]}]");
        Game.Frame();
    }
    template <class T>
    T& Get(const std::string& name) {
        return *Game.Find(name)->Get<T>();
    }
};

TEST_F(ControlTest, ClearingAButtonsHandlersKeepsWhatTheSceneWired) {
    Build(
        R"({"template": "ui/button", "name": "Buy", "Button": {"onClick": [{"on": "Bar", "call": "ProgressBar.SetValue", "with": 1}]}},
             {"template": "ui/progress_bar", "name": "Bar"})");
    int clicks = 0;
    auto& button = Get<Button>("Buy");
    button.OnClick.Add([&] { ++clicks; });
    Game.Tap({360, 640});
    EXPECT_EQ(clicks, 1);
    Get<ProgressBar>("Bar").SetValue(0);
    button.OnClick.Clear();
    button.Click();
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(Get<ProgressBar>("Bar").Value(), 1);
    EXPECT_TRUE(button.OnClick.HasWiredCalls());
}

TEST_F(ControlTest, ALockedGroupLocksEveryControlInIt) {
    Build(R"({"template": "ui/button", "name": "Buy"})");
    int clicks = 0;
    Get<Button>("Buy").OnClick.Add([&] { ++clicks; });
    Get<CanvasGroup>("Canvas").SetInteractable(false);
    Game.Tap("Buy");
    Get<Button>("Buy").Click();
    EXPECT_EQ(clicks, 0);
    Get<CanvasGroup>("Canvas").SetInteractable(true);
    Game.Tap("Buy");
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlTest, AButtonAnswersWhileTheGameStandsStill) {
    Build(R"({"template": "ui/button", "name": "Buy"})");
    Game.Clock.SetTimeScale(0);
    Game.Press(Game.PlaceOf("Buy"));
    Game.Run(0.2);
    EXPECT_EQ(Get<CanvasGroup>("Buy/Face").Pose().Shift.y, -10);
    Game.Release({5, 5});
    Game.Run(0.2);
    EXPECT_EQ(Get<CanvasGroup>("Buy/Face").Pose().Shift.y, 0);
}

TEST_F(ControlTest, TheCloneOfAPressedButtonIsNotPressed) {
    Build(R"({"template": "ui/round_button", "name": "Mail"})");
    Game.Press(Game.PlaceOf("Mail"));
    Game.Run(0.2);
    SceneObject* pressed = Game.Find("Mail");
    ASSERT_LT(pressed->LocalScale().x, 1);
    EXPECT_FLOAT_EQ(pressed->Clone(pressed->Parent())->LocalScale().x, 1);
}

TEST_F(ControlTest, AGroupHasOneToggleOnAndTellsOnlyOfChanges) {
    Build(R"({"name": "Tabs", "ToggleGroup": {}, "children": [
        {"name": "A", "Rectangle": {}, "Toggle": {"group": "Tabs", "isOn": true}},
        {"name": "B", "Rectangle": {}, "Toggle": {"group": "Tabs"}}]})");
    std::string told;
    for (const char* name : {"A", "B"})
        Get<Toggle>(name).OnValueChanged.Add([&told, name](bool on) { told += name + std::string(on ? "+" : "-"); });
    Get<Toggle>("B").SetIsOn(true);
    Get<Toggle>("B").SetIsOn(true);
    Get<Toggle>("B").SetIsOn(false);
    EXPECT_EQ(told, "A-B+") << "the last one that is on stays on";
    EXPECT_EQ(Get<ToggleGroup>("Tabs").Active(), &Get<Toggle>("B"));
    Get<ToggleGroup>("Tabs").AllOff();
    EXPECT_EQ(told, "A-B+B-");
    Get<Toggle>("A").SetGroup(nullptr);
    Get<Toggle>("A").SetIsOn(true);
    Get<Toggle>("B").SetIsOn(true);
    EXPECT_TRUE(Get<Toggle>("A").IsOn()) << "it has left the group";
}

TEST_F(ControlTest, AToggleChosenWhileItsPageIsClosedIsTheOneThatIsOn) {
    Build(R"({"name": "Tabs", "ToggleGroup": {}, "children": [
        {"name": "A", "Rectangle": {}, "Toggle": {"group": "Tabs"}},
        {"name": "B", "Rectangle": {}, "Toggle": {"group": "Tabs", "isOn": true}}]})");
    auto& tabs = *Game.Find("Tabs");
    auto &a = *tabs.Find("A")->Get<Toggle>(), &b = *tabs.Find("B")->Get<Toggle>();
    for (Toggle* chosen : {&a, &b, &a}) {
        tabs.SetActive(false);
        chosen->SetIsOn(true);
        tabs.SetActive(true);
        EXPECT_EQ(tabs.Get<ToggleGroup>()->Active(), chosen);
        EXPECT_NE(a.IsOn(), b.IsOn());
    }
}

TEST_F(ControlTest, ASliderClampsAndTellsOnlyOfRealChanges) {
    Build(
        R"({"template": "ui/slider", "name": "Volume", "Slider": {"min": 1, "max": 5, "value": 1, "wholeNumbers": true}})");
    std::vector<float> told;
    auto& slider = Get<Slider>("Volume");
    slider.OnValueChanged.Add([&](float value) { told.push_back(value); });
    for (const float value : {1.2f, 2.6f, 3.0f, 9.0f, 7.0f})
        slider.SetValue(value);
    EXPECT_EQ(told, (std::vector<float>{3, 5}));
    slider.SetValueSilently(2);
    EXPECT_EQ(told.size(), 2u);
}

TEST_F(ControlTest, AnInputFieldTakesStrokesInTheirOrder) {
    Build(R"({"template": "ui/input_field", "name": "Name", "InputField": {"characterLimit": 6}})");
    auto& field = Get<InputField>("Name");
    std::vector<std::string> changes, ends, entered;
    field.OnValueChanged.Add([&](const std::string& text) { changes.push_back(text); });
    field.OnEndEdit.Add([&](const std::string& text) { ends.push_back(text); });
    field.OnEntered.Add([&](const std::string& text) { entered.push_back(text); });
    field.SetContent("old");
    EXPECT_EQ(changes, std::vector<std::string>{"old"}) << "also when code writes it";

    field.Activate();
    auto& input = Input::Current();
    input.FeedKey(Key::Backspace, true);
    input.FeedText("魔力");
    input.FeedKey(Key::Left, true);
    input.FeedText("ab cd");
    Game.Frame();
    EXPECT_EQ(field.Content(), "ol魔ab力") << "six characters, whatever their bytes";
    Game.Press(Key::Return);
    EXPECT_EQ(ends, std::vector<std::string>{"ol魔ab力"});
    EXPECT_FALSE(field.WasCancelled());

    field.Activate();
    field.SetSelection(0, field.Content().size());
    Game.Type("x");
    EXPECT_EQ(field.Content(), "x");
    Input::Current().FeedKey(Key::Escape, true);
    Game.Frame();
    EXPECT_FALSE(Input::Current().WentDown(Key::Escape)) << "or the screen behind it would close";
    Input::Current().FeedKey(Key::Escape, false);
    EXPECT_EQ(field.Content(), "ol魔ab力");
    EXPECT_TRUE(field.WasCancelled());
    EXPECT_EQ(ends.size(), 2u);
    EXPECT_EQ(entered, std::vector<std::string>{"ol魔ab力"});
}

TEST_F(ControlTest, WhatAFieldSuggestsGivesWayToTheFirstLetterButNotWhatThePlayerWrote) {
    Build(R"({"template": "ui/input_field", "name": "Name"})");
    auto& field = Get<InputField>("Name");
    const auto tapAndType = [&](int taps, const char* letter) {
        for (; taps > 0; --taps)
            Game.Tap("Name");
        Game.Type(letter);
        return field.Content().size();
    };
    field.Suggest("A Room");
    EXPECT_EQ(tapAndType(1, "D"), 1u);
    field.Deactivate();
    EXPECT_EQ(tapAndType(1, "D"), 2u);
    field.Deactivate();
    field.Suggest("A Room");
    EXPECT_EQ(tapAndType(2, "s"), 7u) << "a second tap goes into the words";
}

TEST_F(ControlTest, APasswordThatIsThereGivesWayToTheOneThatIsTypedWheneverTheFieldIsTapped) {
    Build(R"({"template": "ui/input_field", "name": "Key", "InputField": {"kind": "Password"}})");
    auto& field = Get<InputField>("Key");
    field.SetContent("remembered");
    for (const char* key : {"wrong", "right"}) {
        Game.Tap("Key");
        Game.Type(key);
        EXPECT_EQ(field.Content(), key);
        field.Deactivate();
    }
    Game.Tap("Key");
    Game.Tap("Key");
    Game.Type("s");
    EXPECT_EQ(field.Content().size(), 6u) << "a second tap goes among the dots";
}

TEST_F(ControlTest, TheSelectionCanBeCopiedAndCutButNeverAPassword) {
    Build(R"({"template": "ui/input_field", "name": "Key"})");
    std::vector<std::string> copied;
    auto& input = Input::Current();
    input.OnCopied.Add([&](const std::string& text) { copied.push_back(text); });
    Get<InputField>("Key").Activate();
    Game.Type("魔力 7");
    input.FeedKey(Key::LeftControl, true);
    for (const Key key : {Key::C, Key::A, Key::C, Key::X})
        Game.Press(key);
    EXPECT_EQ(copied, (std::vector<std::string>{"魔力 7", "魔力 7"}));
    EXPECT_EQ(Get<InputField>("Key").Content(), "");
    input.FeedKey(Key::LeftControl, false);

    Game.Type("old");
    for (const bool down : {true, false}) {
        input.FeedKey(down ? Key::LeftControl : Key::A, down);
        input.FeedKey(down ? Key::A : Key::LeftControl, down);
    }
    Game.Frame();
    Game.Type("new");
    EXPECT_EQ(Get<InputField>("Key").Content(), "new") << "both keys came and went between two frames";

    Build(R"({"template": "ui/input_field", "name": "Word", "InputField": {"kind": "Password"}})");
    Get<InputField>("Word").Activate();
    Game.Type("secret");
    for (const Key key : {Key::A, Key::C, Key::X})
        Game.Press(key);
    EXPECT_EQ(copied.size(), 2u);
    EXPECT_EQ(Get<InputField>("Word").Content(), "secret");
}

TEST_F(ControlTest, AFieldOfSeveralLinesFollowsItsCaretUpAndDown) {
    Build(R"({"template": "ui/input_field", "name": "Note", "InputField": {"multiLine": true},
              "inside": {"Room/Text": {"Text": {"style": {"size": 30}}}}})");
    auto& field = Get<InputField>("Note");
    field.Activate();
    Game.Type("one\ntwo words\nthree\nfour");
    const auto& text = *Game.Find("Note/Room/Text")->Get<Text>();
    const auto caretIsSeen = [&] {
        const float caret =
            text.Object().ToWorld({0, text.Rectangle().Local().Y, 0}).y + text.Layout().PointOf(field.Caret()).y;
        const auto room = Game.Find("Note/Room")->Get<Rectangle>()->WorldCorners();
        return caret > room[0].y && caret < room[1].y;
    };
    EXPECT_TRUE(caretIsSeen()) << "the last line";
    Game.Press(Key::Up);
    EXPECT_EQ(field.Caret(), 18u) << "before the last letters of \"three\"";
    for (int i = 0; i < 2; ++i)
        Game.Press(Key::Up);
    EXPECT_EQ(field.Caret(), 3u) << "the end of a shorter line";
    EXPECT_TRUE(caretIsSeen()) << "the first line";
    Game.Press(Key::Up);
    EXPECT_EQ(field.Caret(), 0u);
    field.SetSelection(0, field.Content().size());
    Game.Type("1\n2\n3\n4");
    EXPECT_GT(text.Rectangle().Position().y, 0) << "it has scrolled";
    for (int i = 0; i < 6; ++i)
        Game.Press(Key::Backspace);
    EXPECT_NEAR(text.Rectangle().Position().y, 0, 0.01f) << "what is left stands in its place again";
    field.Deactivate();
    EXPECT_NEAR(text.Rectangle().Position().y, 0, 0.01f);
}

TEST_F(ControlTest, TheCaretKeepsToALineThatWasWrapped) {
    Build(R"({"template": "ui/text_area", "name": "Note"})");
    auto& field = Get<InputField>("Note");
    field.Activate();
    auto& text = *Game.Find("Note/Room/Text")->Get<Text>();
    while (text.Layout().Lines.size() < 3)
        Game.Type("字");
    Game.Type("\nfour");
    const auto lines = text.Layout().Lines;
    const Rect place = text.Rectangle().Local();
    Game.Tap(Vec2(text.Object().ToWorld({place.X + lines[1].End, place.Y + lines[1].Baseline, 0})));
    EXPECT_EQ(field.Caret(), lines[1].To);
    Game.Press(Key::Down);
    EXPECT_EQ(field.Caret(), lines[2].To) << "the end of the next line, not of the one below";
    field.SetSelection(lines[1].To, lines[1].To);
    Game.Press(Key::Down);
    EXPECT_EQ(field.Caret(), lines[3].From) << "from the start of that line";

    field.SetSelection(lines[1].From, lines[1].From);
    for (int times = 0; times < 2; ++times) {
        Game.Press(Key::End);
        EXPECT_EQ(field.Caret(), lines[1].To);
    }
    Game.Press(Key::Home);
    EXPECT_EQ(field.Caret(), lines[1].From);
}

TEST_F(ControlTest, ALetterThatComesApartFromItsMarkBecomesOneCharacter) {
    Build(R"({"template": "ui/input_field", "name": "Name"})");
    Get<InputField>("Name").Activate();
    Game.Type("か\u3099は\u309AE\u0301x\u0301");
    EXPECT_EQ(Get<InputField>("Name").Content(), "がぱÉx\u0301") << "not every letter has one";
    for (const char* typed : {"a", "o", "\u0302", "\u0323"})
        Game.Type(typed);
    EXPECT_EQ(Get<InputField>("Name").Content(), "がぱÉx\u0301aộ") << "nor does each keyboard send them as one";
    Build(R"({"template": "ui/input_field", "name": "Key", "InputField": {"kind": "Password"}})");
    Get<InputField>("Key").Activate();
    Game.Type("e\u0301");
    EXPECT_EQ(Get<InputField>("Key").Content(), "e\u0301");
}

TEST_F(ControlTest, WhatIsTypedIntoATextAreaMovesNothingInTheLinesBefore) {
    Build(R"({"template": "ui/text_area", "name": "Note"})");
    Get<InputField>("Note").Activate();
    const auto& lines = Game.Find("Note/Room/Text")->Get<Text>()->Layout().Lines;
    for (uint32_t firstEnds = 0; lines.size() < 3;) {
        Game.Type("字");
        if (lines.size() == 2 && firstEnds == 0) firstEnds = lines[0].To;
        if (lines.size() > 1) {
            ASSERT_EQ(lines[0].To, firstEnds) << lines.back().To;
        }
    }
}

TEST_F(ControlTest, AFieldForNumbersTakesOnlyWhatMakesOne) {
    Build(R"({"template": "ui/input_field", "name": "Scale", "InputField": {"kind": "Decimal"}})");
    auto& field = Get<InputField>("Scale");
    field.Activate();
    Game.Type("-1-2.5.x7");
    EXPECT_EQ(field.Content(), "-12.57");
    field.SetSelection(0, 0);
    Game.Type("3-.");
    EXPECT_EQ(field.Content(), "-12.57") << "nothing stands before the sign";
    field.SetSelection(0, 4);
    Game.Type("-8.");
    EXPECT_EQ(field.Content(), "-8.57");
}

TEST_F(ControlTest, AnAddressTakesNoBlanks) {
    Build(R"({"template": "ui/input_field", "name": "Mail", "InputField": {"kind": "Address"}})");
    Get<InputField>("Mail").Activate();
    Game.Type(" ann@example.org \u3000");
    EXPECT_EQ(Get<InputField>("Mail").Content(), "ann@example.org");
}

TEST_F(ControlTest, APasswordIsNeverShown) {
    Build(R"({"template": "ui/input_field", "name": "Word", "InputField": {"kind": "Password"}})");
    Get<InputField>("Word").Activate();
    Game.Type("<b>é");
    EXPECT_EQ(Game.Find("Word/Room/Text")->Get<Text>()->Content(), "••••");
    Game.Press(Key::Backspace);
    EXPECT_EQ(Get<InputField>("Word").Content(), "<b>");
}

TEST_F(ControlTest, AScrollViewTellsOfEveryMoveAndOfNewContent) {
    Build(R"({"template": "ui/scroll_view", "name": "List"})");
    Game.Frame();
    auto* content = Game.Find("List/Viewport/Content");
    auto& list = Get<ScrollView>("List");
    std::vector<float> told;
    list.OnValueChanged.Add([&](const Vec2& position) { told.push_back(position.y); });
    for (int i = 0; i < 10; ++i)
        SceneObject::Create("Row", content)->AddComponent<Rectangle>();
    for (const auto& row : content->Children())
        row->AddComponent<LayoutElement>()->SetPreferredSize({-1, 84});
    Game.Frame(3);
    EXPECT_EQ(told, std::vector<float>{1}) << "the layout made it longer";

    const float before = content->Position().y;
    list.SetVerticalPosition(0.5f);
    EXPECT_FLOAT_EQ(content->Position().y - before, (10 * 100 - 16 - 400) / 2.0f) << "at once";
    EXPECT_EQ(told, (std::vector<float>{1, 0.5f}));
    Game.Frame(3);
    EXPECT_EQ(told.size(), 2u);
}

TEST_F(ControlTest, ATouchThatStopsARunningListPressesNoRow) {
    Build(R"({"template": "ui/scroll_view", "name": "List"})");
    int clicks = 0;
    auto* content = Game.Find("List/Viewport/Content");
    for (int i = 0; i < 30; ++i)
        Game.Game.Assets.Load<Template>("ui/button")->Clone(content)->Get<Button>()->OnClick.Add([&] { ++clicks; });
    Game.Frame(3);
    const Vec2 middle = Game.PlaceOf("List");
    Game.Drag(middle, middle + Vec2(0, 150), true, 4);
    Game.Tap(middle);
    EXPECT_EQ(clicks, 0);
    Game.Tap(middle);
    EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace Tavro::Engine
