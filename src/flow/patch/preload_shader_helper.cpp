/*
 * Compiles a listed set of shaders ahead of use and keeps them in memory. The component's routine
 * loads the collection, warms up its entries one by one, and then hands the collection to a system
 * of the current game, so that the shaders outlive both the routine and the component's scene.
 */
#include "flow/patch/preload_shader_helper.h"

#include "assets/loading/load_manager.h"
#include "engine/render/render_system.h"
#include "flow/config/project_config.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// A shader that nobody holds is freed, and would be compiled again.
struct WarmShaders {
    Engine::Asset<ShaderVariantCollection> Collection;
};

}  // namespace

void ShaderVariantCollection::WarmUp() const {
    for (const auto& shader : Shaders) {
        // Empty entries in the list are skipped.
        if (shader) Engine::RenderSystem::Current().Backend().WarmUp(*shader);
    }
}

void ShaderVariantCollection::Describe(Engine::Type<ShaderVariantCollection>& type) {
    type.Fields(TAVRO_MEMBERS(ShaderVariantCollection, Shaders));
}

Engine::Routine PreloadShaderHelper::WarmUp() {
    if (Core::ProjectConfig::Instance().LoadType() != Core::BuildLoadType::assetBundle) co_return;
    const auto load = Framework::LoadSystem::LoadManager::LoadAssetAsync<ShaderVariantCollection>(
        "TechArtSystem/Shaders/HVShaderVariants.shadervariants");
    co_await load;
    const auto collection = load->Asset.As<ShaderVariantCollection>();
    // Also taken when the loaded asset is of another type.
    if (!collection) {
        Framework::DebugLogger::LogError("Load shader bundle fail!");
        co_return;
    }
    collection->WarmUp();
    // The load handle ends with this routine; from here on this reference holds the shaders.
    Engine::Game::Current().System<WarmShaders>().Collection = collection;
    Framework::DebugLogger::LogError("Shader warm up finish");
}

}  // namespace Tavro::Gameplay::Halvane
