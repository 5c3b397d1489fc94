#include "foundation/collection_extension.h"

#include <gtest/gtest.h>

namespace Tavro::Foundation {

TEST(CollectionExtension, ReadsOnlyTheExactTypeAndNullOnlyWhereItCanBe) {
    const Params params{{1, int16_t{5}}, {3, nullptr}, {4, std::vector<int32_t>{1}}, {5, Bytes{1, 2}}};
    int32_t wide = 9;
    EXPECT_EQ(TryGetAndCastOptionalValue(params, 1, wide), false);
    EXPECT_EQ(wide, 0) << "what is not read leaves the value empty";
    int16_t exact = 0;
    EXPECT_TRUE(TryGetAndCastValue(params, 1, exact));
    EXPECT_EQ(exact, 5);
    EXPECT_EQ(TryGetAndCastOptionalValue(params, 2, exact), std::nullopt);
    EXPECT_FALSE(TryGetAndCastValue(params, 2, exact));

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

TEST(CollectionExtension, DumpShowsNoBytesAnywhere) {
    const Params parameters{{0, int16_t{-5}}, {1, Params{{0, true}, {1, Bytes(16)}}}, {2, nullptr}, {3, "name"}};
    EXPECT_EQ(Dump(parameters), "0:-5, 1:{0:True, 1:Bytes[16]}, 2:, 3:name");
    EXPECT_EQ(Dump({}), "");
}

}  // namespace Tavro::Foundation
