#include "battle/views/models/held_model.h"

#include "engine/render/renderer.h"
#include "framework/object_extension.h"
#include "media/fades/renderer_alpha_modifiers.h"

namespace Tavro::Gameplay::Halvane {

void HeldModel::Hold(Engine::SceneObject& model, Engine::SceneObject& holder, Engine::SceneObject* icon) {
    _model = &model;
    _statusAnchor = icon ? icon : &model;
    _alphaModifier = Framework::GameObjectExtension::GetOrAddComponent<Framework::RenderersAlphaModifier>(model);
    _defaultMaterialsCache.clear();
    for (const auto& renderer : _alphaModifier->Renderer()) {
        if (!renderer) continue;
        Found& found = _defaultMaterialsCache.emplace_back(Found{renderer, {}});
        for (size_t i = 0; i < renderer->MaterialCount(); ++i)
            found.Materials.push_back(renderer->SharedMaterial(i));
    }
    if (&model != &holder) model.SetParent(&holder, /*keepWorldPose=*/false);
    model.SetLocalPosition(Data.Offset);
    model.SetLocalRotation(Engine::Quat(1, 0, 0, 0));
}

void HeldModel::Release(bool givesBack) {
    _request.Cancel();
    if (_alphaModifier) _alphaModifier->ForcedSet(1);
    SetDefaultMaterial();
    _alphaModifier = nullptr;
    _defaultMaterialsCache.clear();
    _statusAnchor = nullptr;
    if (givesBack) GiveBack(_model);
    _model = nullptr;
    Data = {};
}

void HeldModel::SetDefaultMaterial() const {
    for (const auto& [renderer, materials] : _defaultMaterialsCache) {
        if (renderer) renderer->SetSharedMaterials(materials);
    }
}

std::vector<Engine::Renderer*> HeldModel::Renderers() const {
    std::vector<Engine::Renderer*> renderers;
    for (const auto& found : _defaultMaterialsCache) {
        if (found.Renderer) renderers.push_back(found.Renderer.Get());
    }
    return renderers;
}

}  // namespace Tavro::Gameplay::Halvane
