#pragma once

#include <array>

#include "engine/core/math.h"

namespace Tavro::TechArt {

/// The channels of a scene's look that can be blended, in the order in which they are.
enum MixChannel : uint8_t { EnvChannel, SkyChannel, ModelChannel, EffectChannel, FogChannel, MixChannelCount };

/// What one channel shows. A grey of 0.5 changes nothing; the parameters are scale, add and contrast, or for the fog
/// the distances at which it starts and ends.
struct ChannelLook {
    Engine::Colour Tint;
    Engine::Vec3 Param;
};
using GlobalLook = std::array<ChannelLook, MixChannelCount>;

inline const GlobalLook DefaultLook{{{Engine::Colour(0.5f), {1, 0, 1}},
                                     {Engine::Colour(0.5f), {1, 0, 0}},
                                     {Engine::Colour(0.5f), {1, 0, 1}},
                                     {Engine::Colour(0.5f), {1, 0, 0}},
                                     {{0.5f, 0.5f, 0.5f, 1}, {20, 200, 0}}}};

/// Hands it to all shaders, or to the renderer's fog.
void Publish(MixChannel channel, const ChannelLook& look);

}  // namespace Tavro::TechArt
