/*
 * Checks how numbers, texts, enums and dates are written by pattern, and that broken format
 * strings are refused. Format fills numbered places with an optional width, while TextOf writes
 * one value by one pattern. Both are compared with literal expected texts.
 */
#include "foundation/format.h"

#include <gtest/gtest.h>

#include "foundation/log.h"

namespace Tavro::Foundation {

TEST(Format, WritesEveryPatternTheGameUses) {
    // Halves round away from zero, as 0.125 to 0.13. 1.005 has no exact double and is stored
    // slightly lower, yet must give 1.01, so rounding the raw binary value would fail. A negative
    // that rounds to zero loses its sign.
    const std::pair<std::string, std::string> cases[] = {
        {Format("{0,4}|{1,-3}|", 7, "ab"), "   7|ab |"},
        {Format("{{{0}}}", nullptr), "{}"},
        {TextOf(0.125f, "0.00"), "0.13"},
        {TextOf(1.005, "0.00"), "1.01"},
        {TextOf(-0.004f, "0.00"), "0.00"},
        {TextOf(9.96f, "0.0"), "10.0"},
        {TextOf(2.5f, "0."), "3"},
        {TextOf(0.123f, "0.0%"), "12.3%"},
        {TextOf(1234567, "#,0"), "1,234,567"},
        {TextOf(0, "#,0"), "0"},
        {TextOf(7, "#00"), "07"},
        {TextOf(7, "00"), "07"},
        {TextOf(1.5f, "0.##"), "1.5"},
        {TextOf(2.0f, "0.##"), "2"},
        {TextOf(1234.5f, "N0"), "1,235"},
        {TextOf(1234.5f, "N2"), "1,234.50"},
        {TextOf(7, "D2"), "07"},
        {TextOf(0.5f, "F0"), "1"},
        {TextOf(0.25f, "F1"), "0.3"},
        {TextOf(0.256f, "P2"), "25.60 %"},
        {TextOf(0.1f), "0.1"},
        {TextOf(-7.5f), "-7.5"},
        {TextOf(3.0f), "3"},
        {TextOf(true), "True"},
        {TextOf('x'), "x"},
        {TextOf(LogLevel::Warn), "Warn"},
        {TextOf(static_cast<LogLevel>(9)), "9"},
        {TextOf(DateTime(2024, 2, 9, 7, 5), "yyyy/MM/dd HH:mm"), "2024/02/09 07:05"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
}

// A pointer converts implicitly to bool, so without this rule it would be written as True.
static_assert(!std::is_constructible_v<FormatArgument, const int*>, "A pointer is no boolean.");

TEST(Format, RefusesBrokenFormats) {
    // "{1}" is broken because only argument 0 is given, and -2147483648 has no positive
    // counterpart in a 32-bit int.
    for (const char* broken : {"{0", "}", "{1}", "{x}", "{0,y}", "{0,-2147483648}"})
        EXPECT_THROW(Format(broken, 1), FormatError) << broken;
}

}  // namespace Tavro::Foundation
