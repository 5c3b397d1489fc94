#include "engine/text/text_layout.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <sstream>

#include "foundation/random.h"
#include "foundation/text.h"
#include "support/paths.h"

namespace Tavro::Engine {
namespace {

std::shared_ptr<Font> OpenFont(const std::string& name) {
    const auto folder = BinaryDir() / "content/fonts";
    std::ifstream file(folder / (name + ".json"));
    std::stringstream text;
    text << file.rdbuf();
    return Font::FromDescription(Foundation::Json::Parse(text.str()), folder);
}

struct TextLayoutTest : testing::Test {
    std::shared_ptr<Font> Regular = OpenFont("regular");

    std::vector<std::string> LinesOf(const std::string& text, const TextStyle& style, Vec2 box) {
        std::vector<std::string> lines;
        for (const auto& line : LayOutText(*Regular, text, style, box).Lines)
            lines.push_back(text.substr(line.From, line.To - line.From));
        return lines;
    }
};

TEST_F(TextLayoutTest, EveryScriptOfTheGameHasItsGlyphs) {
    for (const std::string text :
         {"Deck 12/30", "魔力不足 發布時間：", "バトル開始、ひらがな", "“…” – ×", "a\tb\r\x01", "gg 😀🤣"}) {
        for (const auto& glyph : Regular->Shape(text)->Glyphs)
            EXPECT_NE(glyph.Glyph, 0u) << text << " at byte " << glyph.Cluster;
    }
}

TEST_F(TextLayoutTest, AnEmojiOfSeveralCharactersIsOnePictureWithItsOwnColours) {
    for (const std::string text : {"👍🏽", "👩‍🚀", "❤️", "🇯🇵"}) {
        const auto shaped = Regular->Shape(text);
        EXPECT_EQ(std::ranges::count_if(shaped->Glyphs, [](const auto& glyph) { return glyph.Advance > 0; }), 1)
            << text;
        const FontFace& face = Regular->Face(shaped->Glyphs[0].Face);
        const Image drawn = face.Rasterise(shaped->Glyphs[0].Glyph, 40).Picture;
        EXPECT_TRUE(face.IsColoured() && drawn.Height > 30 && drawn.Height < 60) << text << drawn.Height;
        EXPECT_TRUE(std::ranges::any_of(drawn.Pixels, [](Colour32 c) { return c.A == 255 && c.R != c.B; })) << text;
    }
}

TEST_F(TextLayoutTest, NothingThatAPlayerSendsEndsTheGame) {
    Foundation::Random chance(1);
    for (int times = 0; times < 3000; ++times) {
        std::string text;
        for (int i = 0; i < 12; ++i)
            text += static_cast<char>(chance.Range(times % 2 == 0 ? 0x80 : 1, 256));
        Regular->Shape(text);
    }
    for (const char32_t code : {0x1F1EFu, 0xFFFEu, 0xFFFFu, 0xE000u, 0x1FFFFu, 0x10FFFFu})
        Regular->Shape("a" + Foundation::ToUtf8(std::u32string{code, code, U'b'}));
}

TEST_F(TextLayoutTest, LinesBreakWhereTheScriptAllowsAndInsideWordsOnlyWhenTheyMust) {
    const TextStyle style{.Size = 10};
    EXPECT_EQ(LinesOf("one two three", style, {45, 100}), (std::vector<std::string>{"one two", "three"}));
    EXPECT_EQ(LinesOf("魔力不足", style, {21, 100}), (std::vector<std::string>{"魔力", "不足"}));
    // Neither a closing mark nor a small kana begins a line.
    EXPECT_EQ(LinesOf("魔力、不足", style, {21, 100}), (std::vector<std::string>{"魔", "力、", "不足"}));
    EXPECT_EQ(LinesOf("開始じゃカード", style, {31, 100}), (std::vector<std::string>{"開始", "じゃ", "カード"}));
    EXPECT_GT(LinesOf("Donaudampfschiff", style, {40, 100}).size(), 1u);
    EXPECT_EQ(LinesOf("a\n\nb", style, {45, 100}), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_EQ(LinesOf("", style, {45, 100}).size(), 1u);
}

TEST_F(TextLayoutTest, NoCharacterIsLeftAloneOnTheLastLine) {
    const TextStyle style{.Size = 10};
    using Lines = std::vector<std::string>;
    EXPECT_EQ(LinesOf("ランク戦を3回する\nはい", style, {81, 100}), (Lines{"ランク戦を", "3回する", "はい"}));
    EXPECT_EQ(LinesOf("到商店開啟你的卡包。", style, {81, 100}), (Lines{"到商店開啟你", "的卡包。"}));
    EXPECT_EQ(LinesOf("怪物", style, {11, 100}), (Lines{"怪", "物"})) << "where there is nothing to give";
}

TEST_F(TextLayoutTest, WhatIsTypedMovesNothingThatStandsInTheLinesBefore) {
    const TextStyle style{.Size = 10, .KeepLines = true};
    std::vector<std::string> before;
    std::string text;
    for (const char32_t character : std::u32string(U"到商店開啟你的卡包ランク戦を3回する")) {
        text += Foundation::ToUtf8(std::u32string(1, character));
        const auto lines = LinesOf(text, style, {81, 100});
        for (size_t i = 0; i + 1 < before.size(); ++i)
            EXPECT_EQ(lines[i], before[i]) << text;
        before = lines;
    }
    EXPECT_EQ(before.size(), 3u);
}

TEST_F(TextLayoutTest, TheCaretFollowsTypedBlanksAsFarAsTheBoxReaches) {
    const auto caretAfter = [&](const std::string& text, bool wrap) {
        return LayOutText(*Regular, text, {.Size = 10, .Wrap = wrap}, {30, 100}).PointOf(text.size()).x;
    };
    EXPECT_GT(caretAfter("one ", true), caretAfter("one", true) + 1);
    EXPECT_FLOAT_EQ(caretAfter("one" + std::string(20, ' '), true), 30);
    EXPECT_GT(caretAfter("one" + std::string(20, ' '), false), 40) << "a single line scrolls";
}

TEST_F(TextLayoutTest, ABoxMadeToMeasureHoldsItsText) {
    const std::string text = "Collect 30 cards of 魔力不足 before the season ends";
    for (const float size : {17.0f, 24.0f, 36.5f}) {
        const TextStyle style{.Size = size};
        const Vec2 room = MeasureText(*Regular, text, style, 1e6f);
        EXPECT_EQ(LayOutText(*Regular, text, style, room).Lines.size(), 1u) << size;
    }
    // The last line gets wider than the one that gives to it.
    const std::string uneven = "iiii魔力足。";
    const float room = MeasureText(*Regular, uneven, {.Size = 10}, 45).x;
    EXPECT_EQ(LinesOf(uneven, {.Size = 10}, {room, 100}), (std::vector<std::string>{"iiii", "魔力足。"}));
    EXPECT_FLOAT_EQ(room, 40);
}

TEST_F(TextLayoutTest, BestFitTakesTheLargestSizeThatFitsWhole) {
    const std::string text = "Season finale begins tomorrow";
    TextStyle style{.Size = 60, .BestFit = true, .MinSize = 8};
    const Vec2 box(200, 80);
    const float fitted = LayOutText(*Regular, text, style, box).Size;
    const auto extentAt = [&](float size) { return LayOutText(*Regular, text, TextStyle{.Size = size}, box).Extent; };
    EXPECT_GT(fitted, 8);
    EXPECT_LE(extentAt(fitted).y, box.y);
    EXPECT_GT(extentAt(fitted + 1).y, box.y);
}

TEST_F(TextLayoutTest, WhatTheBoxCannotHoldIsTreatedAsAsked) {
    const std::string text = "one two three four five six";
    const Vec2 box(60, 26);  // two lines of size 10
    TextStyle style{.Size = 10};
    EXPECT_GT(LayOutText(*Regular, text, style, box).Lines.size(), 2u);
    style.Overflow = TextOverflow::Truncate;
    EXPECT_EQ(LayOutText(*Regular, text, style, box).Lines.size(), 2u);
    style.Overflow = TextOverflow::Ellipsis;
    const auto dotted = LayOutText(*Regular, text, style, box);
    const auto dots = Regular->Shape("…")->Glyphs[0].Glyph;
    EXPECT_EQ(dotted.Glyphs.back().Glyph, dots);
    EXPECT_LE(dotted.Extent.x, box.x + 0.1f);
    style.Wrap = false;
    EXPECT_EQ(LayOutText(*Regular, text, style, box).Glyphs.back().Glyph, dots);
    EXPECT_NE(LayOutText(*Regular, "one", style, box).Glyphs.back().Glyph, dots);
}

TEST_F(TextLayoutTest, ACaretComesBackToTheByteItWasPlacedBefore) {
    const std::string text = "ab 魔力\ncd";
    const auto layout = LayOutText(*Regular, text, {.Size = 20, .Horizontal = HorizontalAlign::Centre}, {300, 100});
    for (const size_t byte : {0u, 1u, 3u, 6u, 9u, 10u, 11u, 12u})
        EXPECT_EQ(layout.CaretAt(layout.PointOf(byte) + Vec2(0.1f, 1)).Byte, byte);
}

TEST_F(TextLayoutTest, ACaretIsDrawnInTheLineThatWasClicked) {
    const Vec2 box(60, 100);
    for (const std::string text :
         {"one two", "one     two", "魔力不足魔力不足", "魔力。\u3000不足魔力", "lllllllllllllllllllll", "a\n\nb"}) {
        for (const auto align : {HorizontalAlign::Left, HorizontalAlign::Centre, HorizontalAlign::Right}) {
            const auto layout = LayOutText(*Regular, text, {.Size = 20, .Horizontal = align}, box);
            ASSERT_GT(layout.Lines.size(), 1u) << text;
            for (const TextLine& line : layout.Lines) {
                const Vec2 behind = layout.PointOf(layout.CaretAt({box.x, line.Baseline}));
                EXPECT_EQ(behind.y, line.Baseline) << text;
                EXPECT_GE(behind.x, line.Left + line.Width) << text;
                EXPECT_EQ(layout.PointOf(layout.CaretAt({0, line.Baseline})), Vec2(line.Left, line.Baseline)) << text;
            }
        }
    }
    EXPECT_EQ(LayOutText(*Regular, "one two", {.Size = 20}, box).CaretAt({60, 90}).Byte, 3u)
        << "what is typed there goes on with the word";
}

TEST_F(TextLayoutTest, AShapedTextIsRememberedForEverySize) {
    const int before = Regular->ShapeCount();
    for (const float size : {10.0f, 20.0f, 30.0f})
        LayOutText(*Regular, "remembered", {.Size = size}, {300, 100});
    EXPECT_EQ(Regular->ShapeCount(), before + 1);
}

}  // namespace
}  // namespace Tavro::Engine
