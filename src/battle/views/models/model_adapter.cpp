/*
 * Loads one model at a time and drives it through a list of controllers, one per part. Init spawns
 * the model, hides it in OnSpawnModel, registers a controller for each part, then shows the model
 * and replays the recorded motion. The waits for the spawn and for the parts can be overtaken by
 * Release, which counts up _releases, so Init compares that count with its own copy before it goes
 * on. Until _mainAnimator is set, SetMotion records its request and passes nothing on.
 */
#include "battle/views/models/model_adapter.h"

#include "battle/views/models/model_settings.h"
#include "engine/animation/animator.h"
#include "framework/object_extension.h"
#include "media/fades/renderer_alpha_modifiers.h"

namespace Tavro::Gameplay::Halvane {

using Engine::SceneObject;

Engine::Routine ModelAdapter::Init(ModelInitData data) {
    if (Model()) Release();
    _held.Data = data;
    if (data.Name.empty()) co_return;

    const int releases = _releases;
    const auto spawn = _held.Spawn([this](SceneObject* model) { OnSpawnModel(*model); });
    co_await spawn;
    if (releases != _releases || !Model()) co_return;

    // A model without a MultiModelSetting counts as a single part that may rotate and refuses no
    // motion.
    std::vector<MultiModelSetting::Setting> parts{{Model(), /*CanRotate=*/true, {}}};
    Engine::Ref<Engine::Animator> mainAnimator = Model()->Get<Engine::Animator>();
    if (const auto* multi = Model()->Get<MultiModelSetting>()) {
        parts = multi->Settings;
        mainAnimator = multi->EffectTrigger;
    }
    for (const auto& part : parts) {
        const auto registration = RegistModelController(part.Model, part.CanRotate, part.FilterStates);
        co_await registration;
        if (releases != _releases) co_return;
    }

    // Set after the last part is registered, so that the SetMotion below reaches all the
    // controllers.
    _mainAnimator = mainAnimator;
    ShowModel();
    SetMotion(_currentState, _currentSkillIndex);
    OnSpawnModelEvent(*this);
    co_await Engine::NextFrame();
}

void ModelAdapter::OnSpawnModel(SceneObject& model) {
    _held.Hold(model, Object(), model.FindRecursively("A_Icon"));
    AlphaModifier()->ForcedSet(ModelAlpha());

    // Registering takes frames, and nobody is to see the model whole before it is born.
    for (Engine::Renderer* renderer : Renderers()) {
        // Renderers that are already off aren't listed, so ShowModel leaves them off.
        if (renderer->IsEnabled()) _hidden.emplace_back(renderer)->SetEnabled(false);
    }
}

void ModelAdapter::ShowModel() {
    for (const auto& renderer : std::exchange(_hidden, {})) {
        if (renderer) renderer->SetEnabled(true);
    }
}

Engine::Routine ModelAdapter::RegistModelController(Engine::Ref<SceneObject> part, bool canRotate,
                                                    std::vector<AnimState> filterStates) {
    auto* controller = Framework::GameObjectExtension::GetOrAddComponent<ModelController>(*part);
    controller->CanRotate = canRotate;
    controller->SetFilterStates(std::move(filterStates));
    controller->ForcedSetShadowActive(true);
    // Listed before its Init starts, so that a Release during that wait reaches this controller
    // too.
    _controllers.emplace_back(controller);
    return controller->Init({part->Name(), part->LocalPosition(), ModelAlpha()}, part);
}

void ModelAdapter::UnregistModelController() {
    for (const auto& controller : std::exchange(_controllers, {})) {
        if (controller) controller->Release(/*isAutoDespawnModel=*/false);
    }
}

void ModelAdapter::Release() {
    ++_releases;
    OnDespawnModelEvent(*this);
    UnregistModelController();
    // Comes before _held.Release, so that the model doesn't go back to its pool with its renderers
    // switched off.
    ShowModel();
    _mainAnimator = nullptr;
    _held.Release();
}

bool ModelAdapter::IsReady() const { return _mainAnimator && _mainAnimator->IsInitialized(); }

void ModelAdapter::SetMotion(AnimState state, int skillIndex) {
    _currentState = state;
    _currentSkillIndex = skillIndex;
    if (_mainAnimator) Tell(&ModelController::SetMotion, state, skillIndex);
}

}  // namespace Tavro::Gameplay::Halvane
