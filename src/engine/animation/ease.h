#pragma once

#include <cstdint>

#include "foundation/enum_names.h"

namespace Tavro::Engine {

TAVRO_ENUM(Ease, uint8_t, Linear, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut, SineIn, SineOut, SineInOut,
           ExpoIn, ExpoOut, ExpoInOut, CircIn, CircOut, CircInOut, BackIn, BackOut, BackInOut, ElasticIn, ElasticOut,
           ElasticInOut, BounceIn, BounceOut, BounceInOut)

/// How far a movement is, from 0 to 1 and for some curves beyond, when that share of its time has passed.
float EaseRatio(Ease ease, float share);

}  // namespace Tavro::Engine
