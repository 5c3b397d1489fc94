/*
 * Sends tables of keyed values through the binary codec and checks that each value returns with
 * its exact type. Encode and Decode form the round trip; the refusal tests call WriteParams
 * directly or hand Decode bytes written by hand. Unsupported values make the writer return false,
 * whereas bad bytes make the reader throw DecodeError. Custom types go through static registration
 * calls, so tests that need them call TransitionToNewSystem first.
 */
#include "net/realtime/value_codec.h"

#include "foundation/random.h"
#include "net/realtime/payload_packing_system.h"
#include "net/realtime/serialize_helper.h"

namespace Tavro::Framework {

using namespace Foundation;
using Gameplay::Common::PayloadPackingSystem;
using Gameplay::Payload::BinaryReader;
using Gameplay::Payload::BinaryWriter;
using Gameplay::Payload::DecodeError;

namespace {

// A failed write marks the test as failed but does not stop it, so the bytes written so far still
// come back.
Bytes Encode(const Params& parameters) {
    BinaryWriter writer;
    EXPECT_TRUE(WriteParams(writer, parameters));
    return writer.Take();
}

Params Decode(const Bytes& bytes) {
    BinaryReader reader(bytes);
    return ReadParams(reader);
}

// Packs into one byte. Unpack reads the first byte without looking at the length, so it needs a
// span that is not empty.
struct Coin {
    uint8_t Worth = 0;
    static Bytes Pack(const Coin& coin) { return {coin.Worth}; }
    static Coin Unpack(std::span<const uint8_t> bytes) { return {bytes[0]}; }
};

}  // namespace

TEST(ValueCodec, KeepsEveryExactType) {
    // Types are spelled out because the comparison is between typed values: 200 goes in as
    // uint8_t, not int. The empty int16_t array checks that an element type survives without
    // elements.
    const Params sent{{0, nullptr},
                      {1, true},
                      {2, uint8_t{200}},
                      {3, int16_t{-32768}},
                      {4, int32_t{7}},
                      {5, int64_t{1} << 60},
                      {6, 1.5f},
                      {7, "火A"},
                      {8, Bytes{0, 255}},
                      {9, std::vector<bool>{true, false}},
                      {10, std::vector<int16_t>{}},
                      {11, std::vector<int32_t>{1, -1}},
                      {12, std::vector<int64_t>{5}},
                      {13, std::vector<std::string>{"", "b"}},
                      {255, Params{{1, Params{}}, {0, "order stays"}}}};
    EXPECT_EQ(Decode(Encode(sent)), sent);
}

TEST(ValueCodec, CarriesRegisteredTypesAloneAndInArrays) {
    PayloadPackingSystem::TransitionToNewSystem();
    const DateTime local = DateTime(2026, 3, 4, 5, 6, 7, DateTimeKind::Local);
    const DateTime unmarked(2026, 3, 4, 5, 6, 7);
    const Params read = Decode(Encode({{0, uint16_t{0x1234}},
                                       {1, local},
                                       {2, unmarked},
                                       {3, std::vector<Guid>{Guid{{1}}, Guid{{2}}}},
                                       {4, std::vector<TimeSpan>{}}}));
    EXPECT_EQ(*read.Find(0)->Get<uint16_t>(), 0x1234);
    EXPECT_EQ(*read.Find(1)->Get<DateTime>(), local);
    // Kind is checked by itself, so the test does not depend on equality covering it.
    EXPECT_EQ(read.Find(1)->Get<DateTime>()->Kind(), DateTimeKind::Local);
    EXPECT_EQ(read.Find(2)->Get<DateTime>()->Kind(), DateTimeKind::Unspecified);
    EXPECT_EQ(*read.Find(3)->Get<std::vector<Guid>>(), (std::vector{Guid{{1}}, Guid{{2}}}));
    EXPECT_TRUE(read.Find(4)->Get<std::vector<TimeSpan>>()->empty());

    // The low byte goes first: 0x1234 becomes 34 12.
    EXPECT_EQ(PayloadPackingSystem::UShortSerialize(0x1234), (Bytes{0x34, 0x12}));
    EXPECT_THROW(PayloadPackingSystem::ULongDeserialize(Bytes(7)), DecodeError);
}

TEST(ValueCodec, RefusesWhatCannotTravel) {
    struct Unregistered {};
    BinaryWriter writer;
    EXPECT_FALSE(WriteParams(writer, {{0, Unregistered{}}}));
    // Each pass wraps the previous table in a new one, so the writer meets 40 levels around an
    // empty table and must give up.
    Params deep;
    for (int i = 0; i < 40; ++i)
        deep = Params{{0, deep}};
    EXPECT_FALSE(WriteParams(writer, deep));
}

TEST(ValueCodec, RefusesBrokenBytesWithoutTrustingTheirCounts) {
    // The last row reads as a two-byte count of 2, then key 0 with type 0, twice. In the row of
    // type 12, FF FF FF 7F is the count 2147483647 with no elements behind it.
    const struct {
        const char* Why;
        Bytes Data;
    } cases[] = {
        {"nothing", {}},
        {"more entries than keys", {0xFF, 0x7F}},
        {"unknown type", {1, 0, 0, 99}},
        {"unregistered type", {1, 0, 0, 15, 250, 0, 0, 0, 0}},
        {"text longer than the data", {1, 0, 0, 7, 0xFF, 0xFF, 0xFF, 0xFF, 0x0F}},
        {"two thousand million numbers", {1, 0, 0, 12, 0xFF, 0xFF, 0xFF, 0x7F}},
        {"a negative count", {1, 0, 0, 8, 0xFF, 0xFF, 0xFF, 0xFF}},
        {"a key twice", {2, 0, 0, 0, 0, 0}},
    };
    for (const auto& [why, data] : cases)
        EXPECT_THROW(Decode(data), DecodeError) << why;

    // Each group of four bytes opens a table whose single value is the next table, giving 100,000
    // levels in 400,000 bytes.
    Bytes nested;
    for (int i = 0; i < 100'000; ++i)
        nested.insert(nested.end(), {1, 0, 0, 14});
    EXPECT_THROW(Decode(nested), DecodeError) << "must not use up the stack";
}

TEST(SerializeHelper, TellsEachListenerOfEveryTypeOnce) {
    PayloadPackingSystem::TransitionToNewSystem();
    std::vector<int> heard;
    struct : Tracked {
    } owner;
    const RegistrationListener listener(&owner,
                                        [&heard](const SerializeInfo& info) { heard.push_back(info.TypeCode); });
    SerializeHelper::SubscribeRegistrationListener(listener);
    // Compares the first seven codes, so further registered types may follow them.
    EXPECT_EQ(std::vector(heard.begin(), heard.begin() + 7), (std::vector{0, 1, 2, 3, 4, 5, 6}));

    heard.clear();
    SerializeHelper::SubscribeRegistrationListener(listener);
    EXPECT_TRUE(heard.empty());

    // The order matters: code 6 is refused while Coin is still new, 200 then succeeds, and 201
    // fails because Coin now has a code.
    EXPECT_FALSE(SerializeHelper::RegisterCustomTypeHandler(6, &Coin::Pack, &Coin::Unpack)) << "the code is taken";
    EXPECT_TRUE(SerializeHelper::RegisterCustomTypeHandler(200, &Coin::Pack, &Coin::Unpack));
    EXPECT_FALSE(SerializeHelper::RegisterCustomTypeHandler(201, &Coin::Pack, &Coin::Unpack)) << "the type is taken";
    // Refused registrations are not announced. The braces make a vector holding the one value 200,
    // not 200 elements.
    EXPECT_EQ(heard, std::vector{200});
}

}  // namespace Tavro::Framework
