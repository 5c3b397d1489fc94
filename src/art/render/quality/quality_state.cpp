#include "art/render/quality/quality_state.h"

#include "art/render/quality/quality_config.h"
#include "art/render/quality/render_data.h"
#include "engine/core/game.h"

namespace Tavro::TechArt {

QualityState& QualityState::Current() { return Engine::Game::Current().System<QualityState>(); }

void QualityState::LoadRecords() {
    auto& assets = Engine::AssetTable::Current();
    if (!UserConfig) UserConfig = assets.Load<QualityConfig>(QualityPath);
    if (!UserRenderInclude) UserRenderInclude = assets.Load<RenderData>(RenderDataIncludePath);
}

Engine::Asset<Engine::Texture> QualityState::Noise() const {
    const auto data =
        UserRenderInclude ? UserRenderInclude : Engine::AssetTable::Current().Load<RenderData>(RenderDataIncludePath);
    return data ? data->RandomVectorForAO : nullptr;
}

}  // namespace Tavro::TechArt
