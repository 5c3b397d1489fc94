/*
 * Records the shared materials of a model's renderers in Hold, so that they can be put back after
 * a fade or a material swap. Hold must therefore run before anything replaces them. Release
 * restores alpha and materials while it still has the modifier and the list, then forgets both.
 */
#include "battle/views/models/model_fade.h"

#include "engine/render/renderer.h"
#include "framework/object_extension.h"
#include "media/fades/renderer_alpha_modifiers.h"

namespace Tavro::Gameplay::Halvane {

void ModelFade::Hold(Engine::SceneObject& model) {
    _modifier = Framework::GameObjectExtension::GetOrAddComponent<Framework::RenderersAlphaModifier>(model);
    _defaultMaterialsCache.clear();
    for (const auto& renderer : _modifier->Renderer()) {
        if (!renderer) continue;
        Found& found = _defaultMaterialsCache.emplace_back(Found{renderer, {}});
        // Every slot is recorded, because SetDefaultMaterial replaces the renderer's whole set.
        for (size_t i = 0; i < renderer->MaterialCount(); ++i)
            found.Materials.push_back(renderer->SharedMaterial(i));
    }
}

void ModelFade::Release() {
    if (_modifier) _modifier->ForcedSet(1);
    SetDefaultMaterial();
    _modifier = nullptr;
    _defaultMaterialsCache.clear();
}

void ModelFade::SetDefaultMaterial() const {
    for (const auto& [renderer, materials] : _defaultMaterialsCache) {
        // An entry whose renderer is gone is skipped.
        if (renderer) renderer->SetSharedMaterials(materials);
    }
}

std::vector<Engine::Renderer*> ModelFade::Renderers() const {
    std::vector<Engine::Renderer*> renderers;
    for (const auto& found : _defaultMaterialsCache) {
        if (found.Renderer) renderers.push_back(found.Renderer.Get());
    }
    return renderers;
}

}  // namespace Tavro::Gameplay::Halvane
