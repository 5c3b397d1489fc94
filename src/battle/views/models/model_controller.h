#pragma once

#include <string>
#include <vector>

#include "battle/views/models/held_model.h"
#include "engine/animation/state_behaviour.h"
#include "engine/core/component.h"
#include "foundation/enum_names.h"

namespace Tavro::Art {
class ModelShadow;
}

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(ModelAnimState, int32_t, Deploy, Idle, Move, Attack, Death, Skill, TimeOut)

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
    Engine::SceneObject* Model() const { return _held.Model(); }
    Engine::Animator* Animator() const { return _animator.Get(); }
    Framework::RenderersAlphaModifier* AlphaModifier() const { return _held.AlphaModifier(); }
    /// Above the model's head; its own object while it has no model.
    Engine::SceneObject& ModelStatusAnchor() const { return _held.StatusAnchor() ? *_held.StatusAnchor() : Object(); }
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
    void SetDefaultMaterial() { _held.SetDefaultMaterial(); }
    static void CopyMaterial(const Engine::Material& source, Engine::Material& target);
    bool ShadowActive() const { return _shadowActive; }
    void ForcedSetShadowActive(bool active);

    static void Describe(Engine::Type<ModelController>&) {}

private:
    void OnSpawnModel(Engine::SceneObject* model);
    /// Logs that it isn't.
    bool IsReadyFor(std::string_view operation) const;
    void SetDepthWriting(bool on);

    HeldModel _held;
    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<Art::ModelShadow> _shadowController;
    std::vector<AnimState> _filterStates;
    AnimState _currentState = AnimState::Idle;
    bool _shadowActive = false;
};

}  // namespace Tavro::Gameplay::Halvane
