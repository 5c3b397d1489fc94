/*
 * Opens several ModelControllers one after the other and gives them a common ghost material, alpha
 * and status anchor. Init awaits each controller before it starts the next; when a model arrives,
 * its event calls OnSpawnModelAction, which updates the anchor and applies the ghost material.
 * Release counts up _opening, which ends the loop of an Init that is still waiting. The
 * controllers stay in the list after a release and are used again.
 */
#include "battle/views/models/model_group_controller.h"

#include <algorithm>

#include "engine/core/type_registry.h"
#include "engine/render/material.h"

namespace Tavro::Gameplay::Halvane {

void ModelGroupController::Describe(Engine::Type<ModelGroupController>& type) {
    type.Required(TAVRO_MEMBERS(ModelGroupController, _alphaMaterial));
}

Engine::Routine ModelGroupController::Init(ModelGroupInitData data) {
    Release();
    // SetAlphaMaterial writes into the material it is given, so the controllers get a copy and the
    // asset stays as it is.
    if (!_materialInstance && _alphaMaterial) _materialInstance = _alphaMaterial->Copy();
    const int opening = _opening;
    for (size_t i = 0; i < data.Models.size() && opening == _opening; ++i) {
        const auto spawn = ControllerAt(i).Init(data.Models[i]);
        co_await spawn;
    }
}

ModelController& ModelGroupController::ControllerAt(size_t index) {
    // Init counts up from 0, so index is at most one past the end.
    if (index == _modelControllers.size()) {
        auto* added = Object().AddComponent<ModelController>();
        added->AlphaMaterial = _materialInstance;
        added->OnSpawnModelEvent.Add(this, &ModelGroupController::OnSpawnModelAction);
        _modelControllers.emplace_back(added);
    }
    return *_modelControllers[index];
}

void ModelGroupController::OnSpawnModelAction(ModelController& controller) {
    Engine::SceneObject& anchor = controller.ModelStatusAnchor();
    // With the group at z 0 and anchors arriving at 1, 3 and 2, the group's anchor moves to the
    // first, then to the second, and stays there; a tie keeps the earlier one.
    if (anchor.Position().z > ModelGroupStatusAnchor().Position().z) {
        _statusAnchor = &anchor;
        OnRefreshStatusAnchor.Notify(anchor);
    }
    controller.SetAlphaMaterial(_groupAlpha);
}

void ModelGroupController::Release() {
    ++_opening;
    for (const auto& controller : _modelControllers) {
        if (controller) controller->Release(/*isAutoDespawnModel=*/true);
    }
    _statusAnchor = nullptr;
}

bool ModelGroupController::IsReady() const {
    return !_modelControllers.empty() &&
           std::ranges::all_of(_modelControllers, [](const auto& controller) { return controller->IsReady(); });
}

void ModelGroupController::SetAlpha(float alpha, float duration) {
    _groupAlpha = alpha;
    for (const auto& controller : _modelControllers)
        controller->SetAlpha(alpha, duration);
}

void ModelGroupController::ForcedSetAlpha(float alpha) {
    _groupAlpha = alpha;
    for (const auto& controller : _modelControllers)
        controller->ForcedSetAlpha(alpha);
}

void ModelGroupController::ForcedSetShadowActive(bool active) {
    for (const auto& controller : _modelControllers)
        controller->ForcedSetShadowActive(active);
}

}  // namespace Tavro::Gameplay::Halvane
