#pragma once

#include <string>
#include <vector>

#include "battle/views/models/model_fade.h"
#include "battle/views/spawn_request.h"
#include "engine/animation/state_behaviour.h"
#include "engine/core/component.h"
#include "foundation/enum_names.h"

namespace Tavro::Art {
class ModelShadow;
}

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(ModelAnimState, int32_t, Deploy, Idle, Move, Attack, Death, Skill, TimeOut)

/// Which model is to be spawned, and how.
class IModelInitable {
public:
    virtual ~IModelInitable() = default;
    virtual std::string ModelName() const = 0;
    virtual Engine::Vec3 ModelOffset() const = 0;
    virtual float ModelAlpha() const = 0;
};

struct ModelInitData : IModelInitable {
    std::string Name;
    Engine::Vec3 Offset{0};
    float Alpha = 1;

    ModelInitData() = default;
    ModelInitData(std::string name, const Engine::Vec3& offset, float alpha)
        : Name(std::move(name)), Offset(offset), Alpha(alpha) {}
    /// The values as they are now.
    ModelInitData(const IModelInitable& of) : ModelInitData(of.ModelName(), of.ModelOffset(), of.ModelAlpha()) {}

    std::string ModelName() const override { return Name; }
    Engine::Vec3 ModelOffset() const override { return Offset; }
    float ModelAlpha() const override { return Alpha; }
};

/// Drives one model: turns requests into the parameters of its animation machine, fades it and shows it as a ghost. It
/// knows nothing of the simulation.
class ModelController : public Engine::Component {
public:
    using AnimState = ModelAnimState;
    static constexpr AnimState DefaultState = AnimState::Deploy;

    /// The parameters that every unit's machine has.
    struct AnimParams {
        static constexpr Engine::AnimatorName IdleSpeed = "IdleSpeed", MoveSpeed = "MoveSpeed",
                                              AttackSpeed = "AttackSpeed";
        static constexpr Engine::AnimatorName IsMove = "IsMove", IsDeployFinish = "IsDeployFinish",
                                              IsEnemyInsight = "IsEnemyInsight";
        static constexpr Engine::AnimatorName SkillIndex = "SkillIndex", AttackPattern = "AttackPattern";
        // Triggers.
        static constexpr Engine::AnimatorName Deploy = "Deploy", Attack = "Attack", UseSkill = "UseSkill",
                                              CancelBehavior = "CancelBehavior";
        static constexpr Engine::AnimatorName Death = "Death", TimeOut = "TimeOut", Revive = "Revive";
    };

    Engine::Event<ModelController&> OnSpawnModelEvent, OnDespawnModelEvent;
    // These outlast a release, like the filter.
    bool CanRotate = false;
    /// The ghost material.
    Engine::Asset<Engine::Material> AlphaMaterial;

    /// Takes that model, or spawns the one that the data names.
    Engine::Routine Init(ModelInitData data, Engine::Ref<Engine::SceneObject> model = nullptr);
    /// Without the flag the model's owner gives it back to the pool.
    void Release(bool isAutoDespawnModel);

    bool IsReady() const;
    Engine::SceneObject* Model() const { return _model.Get(); }
    Engine::Animator* Animator() const { return _animator.Get(); }
    Framework::RenderersAlphaModifier* AlphaModifier() const { return _fade.Modifier(); }
    /// Above the model's head; its own object while it has no model.
    Engine::SceneObject& ModelStatusAnchor() const { return _modelStatusAnchor ? *_modelStatusAnchor : Object(); }
    AnimState CurrentState() const { return _currentState; }

    // Animation. Nothing is written before the controller is ready.
    void SetFilterStates(std::vector<AnimState> refused) { _filterStates = std::move(refused); }
    bool CanMotion(AnimState state) const;
    void SetMotion(AnimState state, int skillIndex);
    void SetMotionSpeed(AnimState state, float speedRate);
    void SetIdleSpeed(float rate);
    void SetMoveSpeed(float rate);
    void SetAttackSpeed(float rate);
    void SwitchMove(bool isMove);
    void TriggerDeploy();
    void TriggerRevive();
    void TriggerAttack();
    void TriggerDeath();
    void TriggerSkill(int skillIndex);
    void TriggerTimeOut();
    void TriggerCancelBehavior();
    void DeployFinish();
    void TriggerEnemyInsight(bool isInsight);
    void SetAttackPattren(int pattern);
    void RotateModel(const Engine::Quat& rotation);

    // Its look.
    void SetAlpha(float alpha, float duration);
    void ForcedSetAlpha(float alpha);
    /// Each renderer gets a copy of the ghost material, with its own textures.
    void SetAlphaMaterial(float initialAlpha);
    void SetDefaultMaterial() { _fade.SetDefaultMaterial(); }
    static void CopyMaterial(const Engine::Material& source, Engine::Material& target);
    bool ShadowActive() const { return _shadowActive; }
    void ForcedSetShadowActive(bool active);

    static void Describe(Engine::Type<ModelController>&) {}

private:
    void OnSpawnModel(Engine::SceneObject* model);
    void OnDespawnModel();
    /// Logs that it isn't.
    bool IsReadyFor(std::string_view operation) const;
    void SetDepthWriting(bool on);

    ModelInitData _data;
    SpawnRequest _request;
    Engine::Ref<Engine::SceneObject> _model, _modelStatusAnchor;
    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<Art::ModelShadow> _shadowController;
    ModelFade _fade;
    std::vector<AnimState> _filterStates;
    AnimState _currentState = AnimState::Idle;
    bool _shadowActive = false;
};

}  // namespace Tavro::Gameplay::Halvane
