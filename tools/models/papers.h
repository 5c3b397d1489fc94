/*
 * Names the paints that figures are coloured with, so that recipes can share one palette. Hex
 * splits a 24-bit RGB number into the channels of an opaque Colour, and each constant hands such a
 * Colour to Paint. The constants are inline, so sources that include this header share one object
 * per paint.
 */
#pragma once

#include "tools/models/figure.h"

namespace Tavro::Models {

constexpr Colour Hex(uint32_t rgb) {
    return {static_cast<float>(rgb >> 16) / 255.0f, static_cast<float>(rgb >> 8 & 255) / 255.0f,
            static_cast<float>(rgb & 255) / 255.0f, 1};
}

// The theatre's papers, the same as those of the drawings.
inline const Paint Ink{Hex(0x22303C)};
inline const Paint Night{Hex(0x2C3E52)};
inline const Paint Paper{Hex(0xFFFBF2)};
inline const Paint Cream{Hex(0xF6F0E4)};
inline const Paint Sand{Hex(0xE9DDC5)};
inline const Paint Stone{Hex(0xCFC7B8)};
inline const Paint Pebble{Hex(0xA79D8D)};
inline const Paint Steel{Hex(0xE3ECF2)};
inline const Paint Slate{Hex(0x9FB4CE)};
inline const Paint Skin{Hex(0xF9D2A8)};
inline const Paint Tan{Hex(0xC98B5E)};
inline const Paint Pink{Hex(0xF28F86)};
inline const Paint Straw{Hex(0xE6BA82)};
inline const Paint Wood{Hex(0xCD955C)};
inline const Paint Oak{Hex(0x9B653B)};
inline const Paint Bark{Hex(0x5E3B28)};
inline const Paint Lemon{Hex(0xFCE08F)};
inline const Paint Gold{Hex(0xE9B44C)};
inline const Paint Brass{Hex(0xB97F24)};
inline const Paint Orange{Hex(0xF58A2E)};
inline const Paint Red{Hex(0xD9483B)};
inline const Paint Rose{Hex(0xC64A5E)};
inline const Paint Wine{Hex(0xA8324A)};
inline const Paint Ice{Hex(0xC4E3FA)};
inline const Paint Sky{Hex(0x8CC2F2)};
inline const Paint Sea{Hex(0x4A92E0)};
inline const Paint Blue{Hex(0x3F7FD1)};
inline const Paint DeepBlue{Hex(0x28539B)};
inline const Paint Navy{Hex(0x34507F)};
inline const Paint Lime{Hex(0xA9D675)};
inline const Paint Green{Hex(0x5BA24A)};
inline const Paint Pine{Hex(0x37733C)};
inline const Paint Lilac{Hex(0xCDB6F7)};
inline const Paint Violet{Hex(0x9570DE)};
inline const Paint Purple{Hex(0x6847B0)};

/// The colour of the player whom the figure belongs to, in three depths.
inline const Paint Team{Hex(0xFFFFFF), 1, 0.92f};
// The grey is 196 / 255, about 0.77 in the three channels, so it brings no hue of its own.
inline const Paint DeepTeam{Hex(0xC4C4C4), 1};
inline const Paint PaleTeam{Hex(0xFFFFFF), 0.45f};

}  // namespace Tavro::Models
