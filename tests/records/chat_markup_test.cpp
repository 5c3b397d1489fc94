/*
 * Checks that chat text wrapped in a type tag and a subtype tag unpacks to what was packed. A
 * regular expression serves as the reference for random texts, and a long run of brackets
 * exercises the parser at a size the pattern is not meant for. Text without matching tags comes
 * back whole as the message.
 */
#include "records/chat_markup.h"

#include <gtest/gtest.h>

#include <random>
#include <regex>

namespace {

using namespace Tavro::Foundation;
using namespace Tavro::Gameplay::Halvane;

TEST(ChatMarkup, PacksAndUnpacksEveryKind) {
    for (const auto& type : EnumEntries<HVMsgType>()) {
        for (const auto& subType : EnumEntries<HVMsgSubType>()) {
            // Some texts look like tags themselves, so the body must not be mistaken for its
            // wrapping.
            for (const std::string text : {"hi", "", "a\nb", "[x][y]z[/y][/x]", "]["}) {
                const HVMsgData sent{static_cast<HVMsgType>(type.Value), static_cast<HVMsgSubType>(subType.Value),
                                     text};
                const auto read = HVMsgData::Unpack(HVMsgData::Pack(sent));
                EXPECT_EQ(read.Type, sent.Type);
                EXPECT_EQ(read.SubType, sent.SubType);
                EXPECT_EQ(read.Msg, text);
            }
        }
    }
    EXPECT_EQ(HVMsgData::Pack({.Msg = "hi"}), "[Normal][Text]hi[/Text][/Normal]");
}

/// The tags as their pattern defines them; fine for short texts only.
HVMsgData UnpackByPattern(const std::string& text) {
    // [^] also matches line breaks. Tag names are matched lazily but the body greedily, so it runs
    // to the last closing pair that fits. Groups 1 and 5 are the outer names, 2 and 4 the inner
    // ones.
    static const std::regex filter(R"(\[([^]*?)\]\[([^]*?)\]([^]*)\[/([^]*?)\]\[/([^]*?)\])");
    std::smatch match;
    if (std::regex_search(text, match, filter) && match[1] == match[5] && match[2] == match[4]) {
        const auto type = ParseEnum<HVMsgType>(match[1].str());
        const auto subType = ParseEnum<HVMsgSubType>(match[2].str());
        if (type && subType) return {*type, *subType, match[3].str()};
    }
    return {.Msg = text};
}

TEST(ChatMarkup, ReadsTagsWhereThePatternFindsThem) {
    const std::string pieces[] = {"[", "]", "[/", "][", "][/", "Text", "Stamp", "Normal", "[Stamp]", "[/Stamp]", "x"};
    // The fixed seed repeats the same texts on each run.
    std::mt19937 random(7);
    int tagged = 0;
    for (int i = 0; i < 100'000; ++i) {
        // About a quarter of the texts get both a valid opening and a valid closing.
        std::string text = random() % 2 ? "[Stamp][Stamp]" : "";
        for (unsigned n = random() % 12; n > 0; --n)
            text += pieces[random() % std::size(pieces)];
        if (random() % 2) text += "[/Stamp][/Stamp]";
        const auto read = HVMsgData::Unpack(text);
        const auto expected = UnpackByPattern(text);
        ASSERT_EQ(read.Msg, expected.Msg) << text;
        ASSERT_EQ(read.Type, expected.Type) << text;
        tagged += read.Type == HVMsgType::Stamp;
    }
    // Guards against a run in which hardly any text was tagged and the comparison proved little.
    EXPECT_GT(tagged, 1000);
}

TEST(ChatMarkup, AMegabyteOfBracketsTakesNoTime) {
    std::string text;
    for (int i = 0; i < 250'000; ++i)
        text += "[a][/";
    EXPECT_EQ(HVMsgData::Unpack(text).Msg, text);
}

}  // namespace
