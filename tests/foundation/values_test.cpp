/*
 * Checks the basic value types that other code builds on: typed values, a map with reusable slots,
 * dates, identifiers, text conversion, JSON, XML and type names. The tests are independent of one
 * another. Many compare exact bytes, order or text, since a change there would alter stored or
 * transmitted data even where the values still look equal.
 */
#include <gtest/gtest.h>

#include "foundation/date_time.h"
#include "foundation/digest.h"
#include "foundation/guid.h"
#include "foundation/json.h"
#include "foundation/slot_map.h"
#include "foundation/text.h"
#include "foundation/type_name.h"
#include "foundation/value.h"
#include "foundation/xml.h"

namespace Tavro::Foundation {

TEST(Value, IsReadOnlyAsExactlyItsOwnType) {
    const Params params{{1, int16_t{5}}, {2, "text"}, {3, nullptr}, {4, DateTime(2020, 1, 1)}, {5, Params{{0, true}}}};
    // Get returns a null pointer for any other type, even a wider integer. Find returns a null
    // pointer only for a missing key, so a stored null remains distinct from that.
    EXPECT_EQ(params.Find(1)->Get<int32_t>(), nullptr);
    EXPECT_EQ(*params.Find(1)->Get<int16_t>(), 5);
    EXPECT_EQ(*params.Find(2)->Get<std::string>(), "text");
    EXPECT_TRUE(params.Find(3)->IsNull());
    EXPECT_EQ(params.Find(4)->Get<DateTime>()->Year(), 2020);
    EXPECT_EQ(*params.Find(5)->Get<Params>()->Find(0)->Get<bool>(), true);
    EXPECT_EQ(params.Find(9), nullptr);
}

TEST(SlotMap, IteratesInSlotOrderAndReusesTheLatestFreedSlot) {
    SlotMap<int, int> map;
    for (int i = 0; i < 20; ++i)
        map[i] = i;
    map.erase(3);
    map.erase(11);
    map[100] = 0;  // in the place of 11
    map[101] = 0;  // in the place of 3
    map[102] = 0;  // at the end
    std::vector<int> order;
    for (const auto& [key, value] : map)
        order.push_back(key);
    EXPECT_EQ(order, (std::vector{0, 1, 2, 101, 4, 5, 6, 7, 8, 9, 10, 100, 12, 13, 14, 15, 16, 17, 18, 19, 102}));

    map.erase(0);
    SlotMap<int, int> copy = map;
    // Slot 0 of map is free at this point. Had the copy taken over the list of freed slots, 200
    // would land there and come first.
    copy[200] = 0;
    EXPECT_EQ(copy.begin()->first, 1) << "a copy has no freed slots";
    const SlotMap<int, int> moved = std::move(copy);
    // There were 21 entries, one was erased and 200 was added.
    EXPECT_EQ(moved.size(), 21u);
    EXPECT_FALSE(copy.contains(1));
    copy[1] = 1;
    EXPECT_EQ(copy.size(), 1u) << "what was moved from is empty and of use again";
    map.clear();
    // After clear the earlier freed slots no longer count, so new entries start again in the order
    // they are added.
    map[7] = 7;
    map[8] = 8;
    EXPECT_EQ(map.begin()->first, 7);
    EXPECT_EQ(map.size(), 2u);
}

TEST(DateTime, KeepsItsKindThroughTheBinaryForm) {
    const DateTime utc(2024, 2, 29, 23, 59, 59, DateTimeKind::Utc);
    EXPECT_EQ(DateTime::FromBinary(utc.ToBinary()).Kind(), DateTimeKind::Utc);
    // Only round trips are compared and no local hour is written out, so the test holds in any
    // time zone.
    const DateTime local = utc.ToLocal();
    const DateTime back = DateTime::FromBinary(local.ToBinary());
    EXPECT_EQ(back.Kind(), DateTimeKind::Local);
    EXPECT_EQ(back.Ticks(), local.Ticks());
    EXPECT_EQ(local.ToUtc().Ticks(), utc.Ticks());
    // 29 February doesn't exist in 2025, so the day is cut to the 28th instead of running over
    // into March.
    EXPECT_EQ(utc.AddYears(1), DateTime(2025, 2, 28, 23, 59, 59));
    EXPECT_THROW(DateTime(-1), std::out_of_range);
}

TEST(Guid, HasAMixedEndianWireForm) {
    const auto guid = Guid::Parse("00010203-0405-0607-0809-0a0b0c0d0e0f");
    ASSERT_TRUE(guid);
    // The first three groups have their bytes reversed, as 00010203 becomes 03020100, while the
    // last eight bytes keep their order.
    EXPECT_EQ(Hex(guid->Bytes),
              "03020100050407060809"
              "0a0b0c0d0e0f");
    EXPECT_EQ(guid->ToString(), "00010203-0405-0607-0809-0a0b0c0d0e0f");
    EXPECT_FALSE(Guid::Parse("00010203-0405-0607-0809-0a0b0c0d0e0g"));
}

TEST(Text, ConvertsBothWaysAndMarksBrokenSequences) {
    const std::string text = "aé火😀";
    // The first three characters take one UTF-16 unit each and the emoji takes a surrogate pair, 5
    // in all.
    EXPECT_EQ(ToUtf16(text).size(), 5u);
    EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
    EXPECT_EQ(ToUtf8(ToCodePoints(text)), text);
    // FF, C0 and the stray 80 are marked one by one, but E7 81, the start of a three-byte
    // sequence, gets a single mark: four in all.
    EXPECT_EQ(ToCodePoints("\xFF\xC0\x80\xE7\x81"), U"\xFFFD\xFFFD\xFFFD\xFFFD");
}

TEST(Json, KeepsOrderAndNamesThePlaceOfAnError) {
    const Json json = Json::Parse(R"({"b": 1, "a": [true, 2.5, "x\n", null]})");
    EXPECT_EQ(json.Dump(), R"({"b":1,"a":[true,2.5,"x\n",null]})");
    EXPECT_EQ(Json("a \"b\" c:\\ 5% \x7f").Dump(), "\"a \\\"b\\\" c:\\\\ 5% \x7f\"");
    EXPECT_EQ(Json("戰\x01 \xff").Dump(), "\"戰\\u0001 \xEF\xBF\xBD\"") << "what is no UTF-8 is replaced";
    // Reading a missing key is no error; the conversion then gives the default passed to it.
    EXPECT_EQ(json["missing"].AsInteger(7), 7);
    try {
        Json::Parse("{\n  \"a\": }");
        FAIL();
    } catch (const JsonError& error) {
        EXPECT_NE(std::string(error.what()).find("line 2"), std::string::npos) << error.what();
    }
    // Nesting this deep must end in a JsonError; a parser that recursed without a limit would
    // exhaust the stack.
    EXPECT_THROW(Json::Parse(std::string(100000, '[')), JsonError);
}

TEST(Xml, ReadsElementsAndAttributes) {
    const auto root = XmlElement::Parse("<R><!-- c --><A Type=\"x\">1 &amp; 2</A><A/></R>");
    // The XML comment is not counted as a child, and of the two elements named A, Child finds the
    // first.
    EXPECT_EQ(root.Children.size(), 2u);
    EXPECT_EQ(root.Child("A")->Text, "1 & 2");
    EXPECT_EQ(*root.Child("A")->Attribute("Type"), "x");
    EXPECT_THROW(XmlElement::Parse("<R><A></R>"), XmlError);
}

TEST(TypeName, IsDotted) { EXPECT_EQ(TypeName<Params>(), "Tavro.Foundation.Params"); }

}  // namespace Tavro::Foundation
