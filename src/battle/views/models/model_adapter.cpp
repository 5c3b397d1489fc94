#include "battle/views/models/model_adapter.h"

#include "battle/views/models/model_settings.h"
#include "engine/animation/animator.h"
#include "framework/object_extension.h"
#include "media/fades/renderer_alpha_modifiers.h"

namespace Tavro::Gameplay::Halvane {

using Engine::SceneObject;

Engine::Routine ModelAdapter::Init(ModelInitData data) {
    if (_model) Release();
    _data = data;
    if (_data.Name.empty()) co_return;

    const int releases = _releases;
    const auto path = PrefabSystem::PrefabConfig::Instance().GetPath(_data.Name, PrefabSystem::PrefabType::Model);
    const auto spawn = _request.Start<SceneObject>(path, [this](SceneObject* model) { OnSpawnModel(*model); });
    co_await spawn;
    if (releases != _releases || !_model) co_return;

    std::vector<MultiModelSetting::Setting> parts{{_model, /*CanRotate=*/true, {}}};
    Engine::Ref<Engine::Animator> mainAnimator = _model->Get<Engine::Animator>();
    if (const auto* multi = _model->Get<MultiModelSetting>()) {
        parts = multi->Settings;
        mainAnimator = multi->EffectTrigger;
    }
    for (const auto& part : parts) {
        const auto registration = RegistModelController(part.Model, part.CanRotate, part.FilterStates);
        co_await registration;
        if (releases != _releases) co_return;
    }

    _mainAnimator = mainAnimator;
    ShowModel();
    SetMotion(_currentState, _currentSkillIndex);
    OnSpawnModelEvent(*this);
    co_await Engine::NextFrame();
}

void ModelAdapter::OnSpawnModel(SceneObject& model) {
    SceneObject* icon = model.FindRecursively("A_Icon");
    _modelStatusAnchor = icon ? icon : &model;
    _fade.Hold(model);
    AlphaModifier()->ForcedSet(_data.Alpha);
    Attach(model, Object(), _data.Offset);
    _model = &model;

    // Registering takes frames, and nobody is to see the model whole before it is born.
    for (Engine::Renderer* renderer : Renderers()) {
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
    _controllers.emplace_back(controller);
    return controller->Init({part->Name(), part->LocalPosition(), _data.Alpha}, part);
}

void ModelAdapter::UnregistModelController() {
    for (const auto& controller : std::exchange(_controllers, {})) {
        if (controller) controller->Release(/*isAutoDespawnModel=*/false);
    }
}

void ModelAdapter::Release() {
    ++_releases;
    _request.Cancel();
    OnDespawnModelEvent(*this);
    UnregistModelController();
    ShowModel();
    _fade.Release();
    _modelStatusAnchor = nullptr;
    _mainAnimator = nullptr;
    GiveBack(_model);
    _data = {};
}

bool ModelAdapter::IsReady() const { return _mainAnimator && _mainAnimator->IsInitialized(); }

void ModelAdapter::SetMotion(AnimState state, int skillIndex) {
    _currentState = state;
    _currentSkillIndex = skillIndex;
    if (_mainAnimator) Tell(&ModelController::SetMotion, state, skillIndex);
}

}  // namespace Tavro::Gameplay::Halvane
