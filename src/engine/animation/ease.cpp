/*
 * Maps a share of time to a share of movement by running the chosen tweeny curve from 0 to 1. For
 * a share of 0.5, QuadIn gives 0.25 and QuadOut 0.75.
 */
#include "engine/animation/ease.h"

#include <tweeny/tweeny.h>

namespace Tavro::Engine {

float EaseRatio(Ease ease, float share) {
    using tweeny::easing;
    // Each tweeny curve is an object of a type of its own, so the parameter is generic and the
    // curves can't be kept in one plain table.
    const auto run = [share](const auto& curve) { return curve.run(share, 0.0f, 1.0f); };
    switch (ease) {
        // Needs no curve: it leaves the switch and returns the share as it came.
        case Ease::Linear: break;
        case Ease::QuadIn: return run(easing::quadraticIn);
        case Ease::QuadOut: return run(easing::quadraticOut);
        case Ease::QuadInOut: return run(easing::quadraticInOut);
        case Ease::CubicIn: return run(easing::cubicIn);
        case Ease::CubicOut: return run(easing::cubicOut);
        case Ease::CubicInOut: return run(easing::cubicInOut);
        case Ease::SineIn: return run(easing::sinusoidalIn);
        case Ease::SineOut: return run(easing::sinusoidalOut);
        case Ease::SineInOut: return run(easing::sinusoidalInOut);
        case Ease::ExpoIn: return run(easing::exponentialIn);
        case Ease::ExpoOut: return run(easing::exponentialOut);
        case Ease::ExpoInOut: return run(easing::exponentialInOut);
        case Ease::CircIn: return run(easing::circularIn);
        case Ease::CircOut: return run(easing::circularOut);
        case Ease::CircInOut: return run(easing::circularInOut);
        // The Back and Elastic curves leave the range from 0 to 1 on their way, so callers must
        // bear ratios outside it.
        case Ease::BackIn: return run(easing::backIn);
        case Ease::BackOut: return run(easing::backOut);
        case Ease::BackInOut: return run(easing::backInOut);
        case Ease::ElasticIn: return run(easing::elasticIn);
        case Ease::ElasticOut: return run(easing::elasticOut);
        case Ease::ElasticInOut: return run(easing::elasticInOut);
        case Ease::BounceIn: return run(easing::bounceIn);
        case Ease::BounceOut: return run(easing::bounceOut);
        case Ease::BounceInOut: return run(easing::bounceInOut);
    }
    // Also reached by a value that is none of the enumerators.
    return share;
}

}  // namespace Tavro::Engine
