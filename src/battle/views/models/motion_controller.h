#pragma once

#include <map>
#include <vector>

#include "engine/animation/state_behaviour.h"
#include "engine/core/assets.h"
#include "engine/core/component.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {
class Renderer;
class Shader;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core {
class StateActionReceiver;
}

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(MotionAnimState, int32_t, Idle, Move, Attack, Death, Hurt)

/// Animates a model that a scene wires to it directly, and can show it as a ghost. The battle's units have a
/// ModelController instead, and another machine.
class MotionController : public Engine::Component {
public:
    using AnimState = MotionAnimState;

    struct AnimParams {
        static constexpr Engine::AnimatorName MoveSpeed = "MoveSpeed", AttackSpeed = "AttackSpeed";
        static constexpr Engine::AnimatorName IsAttack = "IsAttack", IsMove = "IsMove";
        static constexpr Engine::AnimatorName Hurt = "Hurt", Death = "Death", Revive = "Revive";
    };

    /// A state was entered; the one entered last was left.
    Engine::Event<> OnPlayStartEvent;
    Engine::Event<const Engine::AnimatorStateInfo&, Engine::SceneObject&> OnPlayEndEvent;
    Engine::Ref<Engine::Animator> Anim;

    /// Sets up, the first time, and plays the default motion.
    void Init();
    bool IsAnimatorReady() const;
    AnimState CurrentState() const { return _currentState; }

    /// For an attack, `speed` is how many seconds one is to take.
    void PlayMotion(AnimState state, float speed = 1);
    void SetGhostMode(bool isGhost);

    static void Describe(Engine::Type<MotionController>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnStateEnter(const Engine::AnimatorStateInfo& state, Engine::SceneObject& object);
    void OnStateExit(const Engine::AnimatorStateInfo& state, Engine::SceneObject& object);
    void ParseMotionLength();
    void SetAttackSpeed(float attackTime);

    static constexpr int32_t NoState = -1;

    AnimState _defaultState = AnimState::Idle, _currentState = AnimState::Idle;
    bool _isInit = false;
    std::map<AnimState, float> _motionLengthMap;
    std::vector<std::pair<Engine::Ref<Engine::Renderer>, Engine::Asset<Engine::Shader>>> _normalShaderMap;
    Engine::Asset<Engine::Shader> _ghostShader;
    Engine::Ref<Core::StateActionReceiver> _actionReceiver;
    int32_t _startingState = NoState;
};

}  // namespace Tavro::Gameplay::Halvane
