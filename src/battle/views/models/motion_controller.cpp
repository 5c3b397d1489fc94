/*
 * Plays a model's motions by setting animator parameters, and reports when they start and end.
 * PlayMotion has no effect before Init, which measures the clips, prepares the materials and
 * remembers their shaders for SetGhostMode. The measured attack length lets SetAttackSpeed turn a
 * wanted duration into a rate. Apart from that, the notices of the action receiver, joined in
 * OnEnable and left in OnDisable, become the start and end events.
 */
#include "battle/views/models/motion_controller.h"

#include <algorithm>

#include "engine/animation/animation_clip.h"
#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"
#include "engine/render/renderer.h"
#include "framework/debug_logger.h"
#include "framework/material_extension.h"
#include "media/behaviours/state_actions.h"

namespace Tavro::Gameplay::Halvane {

void MotionController::Describe(Engine::Type<MotionController>& type) {
    type.Required(TAVRO_MEMBERS(MotionController, Anim));
    type.Fields(TAVRO_MEMBERS(MotionController, _defaultState));
    type.Operation("Init", &MotionController::Init).Operation("SetGhostMode", &MotionController::SetGhostMode);
}

bool MotionController::IsAnimatorReady() const { return Anim && Anim->IsInitialized(); }

void MotionController::Init() {
    // The setup runs once; a later Init just plays the default state again.
    if (!std::exchange(_isInit, true)) {
        ParseMotionLength();
        _ghostShader = Engine::Shader::Find("TA_Model_High/Standard/Blend");
        for (auto* renderer : Object().GetAllInChildren<Engine::Renderer>(/*includeInactive=*/true)) {
            Engine::Material* material = renderer->OwnMaterial();
            if (!material) continue;
            _normalShaderMap.emplace_back(renderer, material->Shader());
            // Only the ghost shader heeds the alpha.
            Framework::MaterialExtension::SetMainColor(*material, {1, 1, 1, 0.5f});
            material->Set(Framework::MaterialExtension::ZWrite, 1);
        }
    }
    PlayMotion(_defaultState);
}

void MotionController::ParseMotionLength() {
    // The first match decides, and letter case counts: a clip named Run_Atk is filed under Move.
    // emplace keeps an existing entry, so the first clip found for a state sets its length.
    for (const auto& clip : Anim->Clips()) {
        const auto isNamed = [&](std::initializer_list<std::string_view> marks) {
            return std::ranges::any_of(marks, [&](auto mark) { return clip->Name.find(mark) != std::string::npos; });
        };
        if (isNamed({"Walk", "walk", "Run"})) {
            _motionLengthMap.emplace(AnimState::Move, clip->Length);
        } else if (isNamed({"skill", "Atk", "Sk-"})) {
            _motionLengthMap.emplace(AnimState::Attack, clip->Length);
        } else if (isNamed({"Death", "death"})) {
            _motionLengthMap.emplace(AnimState::Death, clip->Length);
        }
    }
}

void MotionController::PlayMotion(AnimState state, float speed) {
    if (!_isInit) return;
    // Hurt leaves both flags alone, so a walk or an attack under way isn't switched off by it.
    if (state != AnimState::Hurt) {
        Anim->SetBool(AnimParams::IsMove, state == AnimState::Move);
        Anim->SetBool(AnimParams::IsAttack, state == AnimState::Attack);
    }
    switch (state) {
        case AnimState::Idle:
            if (_currentState == AnimState::Death) Anim->SetTrigger(AnimParams::Revive);
            break;
        case AnimState::Move: Anim->SetFloat(AnimParams::MoveSpeed, speed); break;
        // For an attack, speed is the time in seconds that it should take, not a rate.
        case AnimState::Attack: SetAttackSpeed(speed); break;
        case AnimState::Death: Anim->SetTrigger(AnimParams::Death); break;
        case AnimState::Hurt: Anim->SetTrigger(AnimParams::Hurt); break;
    }
    _currentState = state;
}

void MotionController::SetAttackSpeed(float attackTime) {
    const auto length = _motionLengthMap.find(AnimState::Attack);
    if (length == _motionLengthMap.end() || attackTime <= 0) {
        return Framework::DebugLogger::LogError("[MotionController.SetAttackSpeed] {0} has no attack of {1} seconds.",
                                                Object().Name(), attackTime);
    }
    // A clip of 1.5 seconds that has to last 0.5 gives 1.5 / 0.5 = 3. The check above keeps out a
    // division by zero.
    Anim->SetFloat(AnimParams::AttackSpeed, length->second / attackTime);
}

void MotionController::SetGhostMode(bool isGhost) {
    for (const auto& [renderer, normalShader] : _normalShaderMap) {
        Engine::Material* material = renderer ? renderer->OwnMaterial() : nullptr;
        if (!material) continue;
        // Without a ghost shader the normal one stays, and just the effect colour changes.
        material->SetShader(isGhost && _ghostShader ? _ghostShader : normalShader);
        material->Set("_EffectColor", isGhost ? Engine::Colour(1, 1, 0.5f, 1) : Engine::Colour(0));
    }
}

void MotionController::OnEnable() {
    if (!_actionReceiver) _actionReceiver = Object().Get<Core::StateActionReceiver>();
    if (!_actionReceiver) return;
    _actionReceiver->OnStateEnter.Add(this, &MotionController::OnStateEnter);
    _actionReceiver->OnStateExit.Add(this, &MotionController::OnStateExit);
}

void MotionController::OnDisable() {
    // This resets the record alone; no animator parameter is written here.
    _currentState = _defaultState;
    if (!_actionReceiver) return;
    _actionReceiver->OnStateEnter.Remove(this, &MotionController::OnStateEnter);
    _actionReceiver->OnStateExit.Remove(this, &MotionController::OnStateExit);
}

void MotionController::OnStateEnter(const Engine::AnimatorStateInfo& state, Engine::SceneObject&) {
    _startingState = state.NameHash;
    OnPlayStartEvent();
}

void MotionController::OnStateExit(const Engine::AnimatorStateInfo& state, Engine::SceneObject& object) {
    // Only the state entered last can report its end. If B starts before A has finished, A's exit
    // is ignored and B's exit raises the event; the hash is then cleared, so a repeated exit of B
    // raises nothing.
    if (_startingState == NoState || _startingState != state.NameHash) return;
    OnPlayEndEvent(state, object);
    _startingState = NoState;
}

}  // namespace Tavro::Gameplay::Halvane
