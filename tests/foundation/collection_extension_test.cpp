/*
 * Checks reading typed values out of loosely typed parameter maps, their text dump, digests, Unix
 * seconds and a map with two keys. Every test builds its own values and shares none with the
 * others, so their order doesn't matter. The cases sit at the borders: a missing key beside a
 * null, half a second before the epoch, the last second that fits 32 bits.
 */
#include "foundation/collection_extension.h"

#include <gtest/gtest.h>

#include "foundation/crypto_helper.h"
#include "foundation/dual_key_dictionary.h"
#include "foundation/unix_timestamp.h"

namespace Tavro::Foundation {

TEST(CollectionExtension, ReadsOnlyTheExactTypeAndNullOnlyWhereItCanBe) {
    // Key 2 is left out on purpose, so that a missing key, a null, a wrong type and an exact match
    // can be told apart.
    const Params params{{1, int16_t{5}}, {3, nullptr}, {4, std::vector<int32_t>{1}}, {5, Bytes{1, 2}}};
    int32_t wide = 9;
    // The optional form has three outcomes: true, false for a value of another type, and nullopt
    // for a missing key. An int16_t is not widened to int32_t.
    EXPECT_EQ(TryGetAndCastOptionalValue(params, 1, wide), false);
    EXPECT_EQ(wide, 0) << "what is not read leaves the value empty";
    int16_t exact = 0;
    EXPECT_TRUE(TryGetAndCastValue(params, 1, exact));
    EXPECT_EQ(exact, 5);
    EXPECT_EQ(TryGetAndCastOptionalValue(params, 2, exact), std::nullopt);
    EXPECT_FALSE(TryGetAndCastValue(params, 2, exact));

    // Null counts as an empty text, but a number or a DateTime has no null to give, so those reads
    // fail.
    std::string text = "old";
    EXPECT_TRUE(TryGetAndCastValue(params, 3, text));
    EXPECT_EQ(text, "");
    EXPECT_FALSE(TryGetAndCastValue(params, 3, wide));
    DateTime time;
    EXPECT_FALSE(TryGetAndCastValue(params, 3, time));

    std::vector<int64_t> longs;
    EXPECT_FALSE(TryGetAndCastValue(params, 4, longs));
    Value any;
    EXPECT_TRUE(TryGetAndCastValue(params, 5, any));
    EXPECT_EQ(*any.Get<Bytes>(), (Bytes{1, 2}));
}

TEST(CollectionExtension, DumpOfParametersShowsNoBytesAnywhere) {
    const Params parameters{
        {0, int16_t{-5}}, {1, Params{{0, true}, {1, Bytes(16)}}}, {2, nullptr}, {3, DateTime(2024, 2, 9)}};
    EXPECT_EQ(Dump(parameters), "0:-5, 1:{0:True, 1:Bytes[16]}, 2:, 3:02/09/2024 00:00:00");
    EXPECT_EQ(Dump({}), "");
    EXPECT_EQ(Dump(Bytes{1, 0, 255}), "1, 0, 255") << "a list that is dumped by itself is meant to be read";
    EXPECT_EQ(Dump(std::vector<std::string>{"", "b"}, "|"), "|b");
}

TEST(CryptoHelper, DigestsTheTextsOfAllValuesAsAscii) {
    EXPECT_EQ(CryptoHelper::GetSHA1("ab", 12), "8252bf8992ff56621589ea3a3c32658172b1651a");
    // A character outside ASCII is digested as a question mark, so different texts can share a
    // digest.
    EXPECT_EQ(CryptoHelper::GetSHA1("火"), CryptoHelper::GetSHA1("?"));
}

TEST(UnixTimestampHelper, CutsTowardZeroAndRefusesWhatDoesNotFit) {
    using namespace UnixTimestampHelper;
    const DateTime last(2038, 1, 19, 3, 14, 7, DateTimeKind::Utc);
    EXPECT_EQ(ToUnixTimeSeconds(last), INT32_MAX);
    EXPECT_THROW(ToUnixTimeSeconds(last + TimeSpan::FromSeconds(1)), std::overflow_error);
    // This is -0.5 s: cutting toward zero gives 0, where rounding down would give -1.
    EXPECT_EQ(ToUnixTimeSeconds(DateTime(DateTime::UnixEpochTicks - TimeSpan::PerSecond / 2, DateTimeKind::Utc)), 0);
    EXPECT_EQ(FromUnixTimeSeconds(-1).ToUtc(), DateTime(1969, 12, 31, 23, 59, 59));
    EXPECT_EQ(FromUnixTimeSeconds(0).Kind(), DateTimeKind::Local);
}

TEST(DualKeyDictionary, ReplacesByBothKeysAndReusesTheLatestFreedPlace) {
    DualKeyDictionary<int, int, char> map;
    map.Set(1, 1, 'a');
    map.Set(1, 2, 'b');
    map.Set(2, 1, 'c');
    map.Set(1, 2, 'B');
    map.erase({1, 1});
    // 'd' takes the place that 'a' left and 'B' stays where 'b' was, hence "dBc".
    map.Set(5, 5, 'd');
    std::string order;
    for (const auto& [keys, value] : map)
        order += value;
    EXPECT_EQ(order, "dBc");
}

}  // namespace Tavro::Foundation
