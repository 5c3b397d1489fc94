#include "art/render/global_mix/global_look.h"

#include "engine/render/render_system.h"

namespace Tavro::TechArt {

void Publish(MixChannel channel, const ChannelLook& look) {
    struct Names {
        Engine::ValueId Tint, Param;
    };
    static constexpr std::array<Names, FogChannel> names{{{"_GlobalEnvAdjust", "_LmpAdjustParam"},
                                                          {"_GlobalSkyAdjust", "_SkyAdjustParam"},
                                                          {"_GlobalModelAdjust", "_ModelAdjustParam"},
                                                          {"_GlobalEffectAdjust", "_EffectAdjustParam"}}};
    auto& renderer = Engine::RenderSystem::Current();
    if (channel == FogChannel) {
        renderer.Fog = {renderer.Fog.IsOn, look.Tint, look.Param.x, look.Param.y};
    } else {
        renderer.Globals.Set(names[channel].Tint, look.Tint);
        renderer.Globals.Set(names[channel].Param, Engine::Vec4(look.Param, 0));
    }
}

}  // namespace Tavro::TechArt
