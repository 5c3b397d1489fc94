#include "engine/text/markup.h"

#include <gtest/gtest.h>

namespace Tavro::Engine {
namespace {

TEST(Markup, ColoursAreTakenOutAndEverythingElseStays) {
    const auto marked = ReadMarkup("a<color=#FF0000>b<color=blue>c</color>d</color>e");
    EXPECT_EQ(marked.Plain, "abcde");
    ASSERT_EQ(marked.Colours.size(), 4u);
    EXPECT_EQ(marked.Colours[0].To, Colour(1, 0, 0, 1));
    EXPECT_EQ(marked.Colours[1].To, Colour(0, 0, 1, 1));
    EXPECT_EQ(marked.Colours[2].To, Colour(1, 0, 0, 1));
    EXPECT_TRUE(marked.Colours[3].Own);
    for (const std::string text : {"1 < 2", "<color=nothing>x", "<color=red", "x</color>", "<b>x</b>"})
        EXPECT_EQ(ReadMarkup(text).Plain, text);
}

}  // namespace
}  // namespace Tavro::Engine
