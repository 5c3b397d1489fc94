#pragma once

#include <string>
#include <vector>

#include "battle/views/models/model_controller.h"

namespace Tavro::Gameplay::Halvane {

/// Stands between a unit's view and whatever model it shows: spawns the model, gives each of its animated parts a
/// controller, and passes every request on to all of them.
class ModelAdapter : public Engine::Component {
public:
    using AnimState = ModelController::AnimState;

    /// The model has all its controllers; it is about to be taken down.
    Engine::Event<ModelAdapter&> OnSpawnModelEvent, OnDespawnModelEvent;

    /// The routine ends early when the adapter is released or set up anew.
    Engine::Routine Init(ModelInitData data);
    /// The last motion asked for stays recorded.
    void Release();

    bool IsReady() const;
    const std::string& ModelName() const { return _held.Data.Name; }
    const Engine::Vec3& ModelOffset() const { return _held.Data.Offset; }
    float ModelAlpha() const { return _held.Data.Alpha; }
    Engine::SceneObject* Model() const { return _held.Model(); }
    /// The one machine of the model whose states play effects.
    Engine::Animator* MainAnimator() const { return _mainAnimator.Get(); }
    Framework::RenderersAlphaModifier* AlphaModifier() const { return _held.AlphaModifier(); }
    std::vector<Engine::Renderer*> Renderers() const { return _held.Renderers(); }
    /// Above the model's head; its own object while it has no model.
    Engine::SceneObject& ModelStatusAnchor() const { return _held.StatusAnchor() ? *_held.StatusAnchor() : Object(); }
    AnimState CurrentState() const { return _currentState; }

    /// The last one asked for while the model loads reaches it when it is there; other requests of that time are lost.
    void SetMotion(AnimState state, int skillIndex = -1);
    void SetMotionSpeed(AnimState state, float speedRate) { Tell(&ModelController::SetMotionSpeed, state, speedRate); }
    void SetAttackPattern(int pattern) { Tell(&ModelController::SetAttackPattren, pattern); }
    void DeployFinish() { Tell(&ModelController::DeployFinish); }
    void TriggerCancelBehavior() { Tell(&ModelController::TriggerCancelBehavior); }
    void TriggerEnemyInsight(bool isInsight) { Tell(&ModelController::TriggerEnemyInsight, isInsight); }
    void RotateModel(const Engine::Quat& rotation) { Tell(&ModelController::RotateModel, rotation); }
    void ForcedSetAlpha(float alpha) { Tell(&ModelController::ForcedSetAlpha, alpha); }

    static void Describe(Engine::Type<ModelAdapter>&) {}

private:
    template <class Request, class... A>
    void Tell(Request request, const A&... arguments) {
        for (const auto& controller : _controllers) {
            if (controller) (controller.Get()->*request)(arguments...);
        }
    }

    void OnSpawnModel(Engine::SceneObject& model);
    Engine::Routine RegistModelController(Engine::Ref<Engine::SceneObject> part, bool canRotate,
                                          std::vector<AnimState> filterStates);
    void UnregistModelController();
    void ShowModel();

    HeldModel _held;
    int _releases = 0;
    Engine::Ref<Engine::Animator> _mainAnimator;
    std::vector<Engine::Ref<Engine::Renderer>> _hidden;
    std::vector<Engine::Ref<ModelController>> _controllers;
    AnimState _currentState = AnimState::Idle;
    int _currentSkillIndex = -1;
};

}  // namespace Tavro::Gameplay::Halvane
