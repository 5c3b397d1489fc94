#include "engine/core/curve.h"

#include <gtest/gtest.h>

namespace Tavro::Engine {
namespace {

TEST(Curve, PassesItsKeysWithTheirSlopesAndStandsStillOutside) {
    const Curve line = Curve::Line(1, 10, 3, 20);
    EXPECT_FLOAT_EQ(line.Evaluate(0), 10);
    EXPECT_FLOAT_EQ(line.Evaluate(1.5f), 12.5f);
    EXPECT_FLOAT_EQ(line.Evaluate(9), 20);
    EXPECT_FLOAT_EQ(line.Length(), 3);

    const Curve soft({{1, 1}, {0, 0}});  // flat at both ends, given out of order
    EXPECT_FLOAT_EQ(soft.Evaluate(0.5f), 0.5f);
    EXPECT_LT(soft.Evaluate(0.1f), 0.05f);

    EXPECT_FLOAT_EQ(Curve::Through({{0, 0}, {1, 1}, {2, 2}}).Evaluate(0.75f), 0.75f);
    EXPECT_FLOAT_EQ(Curve().Evaluate(5), 0);
    EXPECT_FLOAT_EQ(Curve({{1, 5}, {1, 7}}).Evaluate(1), 7) << "a step";
}

TEST(Gradient, MixesBetweenItsKeys) {
    const Gradient gradient({{0.5f, Colour(1, 0, 0, 1)}, {1, Colour(0, 0, 0, 0)}});
    EXPECT_EQ(gradient.Evaluate(0), Colour(1, 0, 0, 1));
    EXPECT_EQ(gradient.Evaluate(0.75f), Colour(0.5f, 0, 0, 0.5f));
    EXPECT_EQ(Gradient().Evaluate(0), Colour(1));
}

}  // namespace
}  // namespace Tavro::Engine
