/*
 * Turns requests for motion, alpha and shadow into writes on one model's animator, materials and
 * shadow component. Init either takes a model that it is given or spawns one; both paths meet in
 * OnSpawnModel, which looks up the components and applies the recorded alpha and shadow. SetMotion
 * puts a request through CanMotion and then sets the matching animator parameters. Release resets
 * the shadow and the animator's speed while it still has their references, then leaves the rest to
 * _held.
 */
#include "battle/views/models/model_controller.h"

#include <algorithm>

#include "art/model_shadow.h"
#include "engine/animation/animator.h"
#include "engine/render/material.h"
#include "framework/material_extension.h"
#include "media/fades/renderer_alpha_modifiers.h"

namespace Tavro::Gameplay::Halvane {

using Engine::SceneObject;

namespace {

/// What a ghost keeps of the material that it replaces, besides the switches of depth writing.
constexpr Engine::ValueId GhostKeeps[] = {"_MainTex", "_GlowTex",  "_CustRampTex",  "_MatcapSpecTex",
                                          "_SpecTex", "_GlowMode", "_OutlineWidth", "_OutlineColor"};
constexpr Engine::ValueId DepthSwitches[] = {"_UserZWrite", "_OutlineZWrite"};

}  // namespace

// ---- The model

Engine::Routine ModelController::Init(ModelInitData data, Engine::Ref<SceneObject> model) {
    if (IsReady()) Release(/*isAutoDespawnModel=*/true);
    _held.Data = data;
    _currentState = AnimState::Idle;
    // Without a name there is nothing to show: a model that was passed in is handed to GiveBack
    // instead of being held.
    if (data.Name.empty()) {
        GiveBack(model);
        co_return;
    }

    if (model) {
        OnSpawnModel(model.Get());
    } else {
        const auto spawn = _held.Spawn([this](SceneObject* arrived) { OnSpawnModel(arrived); });
        co_await spawn;
    }
    co_await Engine::NextFrame();
}

void ModelController::OnSpawnModel(SceneObject* model) {
    _animator = model->Get<Engine::Animator>();
    _shadowController = model->Get<Art::ModelShadow>();
    ForcedSetShadowActive(_shadowActive);
    _held.Hold(*model, Object(), model->Find("Root/A_Icon"));
    ForcedSetAlpha(_held.Data.Alpha);
    // Raised last, since a listener such as ModelGroupController reads the status anchor and swaps
    // the materials, which needs the alpha modifier from Hold.
    OnSpawnModelEvent(*this);
}

void ModelController::Release(bool isAutoDespawnModel) {
    OnDespawnModelEvent(*this);
    // Has to come before _shadowController is cleared, or the component would stay enabled. It
    // also records the shadow as off for the next model, until somebody asks for it again.
    ForcedSetShadowActive(false);
    if (_animator) _animator->Speed = 1;  // it may have left the field frozen
    _shadowController = nullptr;
    _animator = nullptr;
    _held.Release(isAutoDespawnModel);
    _currentState = AnimState::Idle;
}

bool ModelController::IsReady() const { return _animator && _animator->IsInitialized(); }

bool ModelController::IsReadyFor(std::string_view operation) const {
    if (IsReady()) return true;
    Framework::DebugLogger::LogError("[ModelController.{0}] ModelController is not ready. Name: {1}.", operation,
                                     Object().Name());
    return false;
}

// ---- Animation

bool ModelController::CanMotion(AnimState state) const {
    // _filterStates lists what is refused, so an empty list lets every defined state through; with
    // {Move}, Move is refused and Attack passes.
    return IsReady() && Foundation::IsDefined(state) && std::ranges::find(_filterStates, state) == _filterStates.end();
}

void ModelController::SetMotion(AnimState state, int skillIndex) {
    if (!CanMotion(state)) return;
    // A refused request has returned by now and leaves _currentState alone. The old state is
    // needed below: Death to Idle also triggers Revive, while Move to Idle just clears IsMove.
    const AnimState previous = std::exchange(_currentState, state);
    switch (state) {
        case AnimState::Deploy: TriggerDeploy(); break;
        case AnimState::Idle:
            SwitchMove(false);
            if (previous == AnimState::Death) TriggerRevive();
            break;
        case AnimState::Move: SwitchMove(true); break;
        case AnimState::Attack: TriggerAttack(); break;
        case AnimState::Death:
            SwitchMove(false);
            TriggerDeath();
            break;
        case AnimState::Skill: TriggerSkill(skillIndex); break;
        case AnimState::TimeOut:
            SwitchMove(false);
            TriggerTimeOut();
            break;
    }
}

void ModelController::SetMotionSpeed(AnimState state, float speedRate) {
    // Checked here so that a controller that isn't ready stays silent, as the setters below would
    // log an error. States other than these three are ignored.
    if (!IsReady()) return;
    if (state == AnimState::Idle) SetIdleSpeed(speedRate);
    if (state == AnimState::Move) SetMoveSpeed(speedRate);
    if (state == AnimState::Attack) SetAttackSpeed(speedRate);
}

void ModelController::SetIdleSpeed(float rate) {
    if (IsReadyFor("SetIdleSpeed")) _animator->SetFloat(AnimParams::IdleSpeed, rate);
}

void ModelController::SetMoveSpeed(float rate) {
    if (IsReadyFor("SetMoveSpeed")) _animator->SetFloat(AnimParams::MoveSpeed, rate);
}

void ModelController::SetAttackSpeed(float rate) {
    if (IsReadyFor("SetAttackSpeed")) _animator->SetFloat(AnimParams::AttackSpeed, rate);
}

void ModelController::SwitchMove(bool isMove) {
    if (IsReadyFor("SwitchMove")) _animator->SetBool(AnimParams::IsMove, isMove);
}

void ModelController::TriggerDeploy() {
    if (IsReadyFor("TriggerDeploy")) _animator->SetTrigger(AnimParams::Deploy);
}

void ModelController::TriggerRevive() {
    if (IsReadyFor("TriggerRevive")) _animator->SetTrigger(AnimParams::Revive);
}

void ModelController::TriggerAttack() {
    if (IsReadyFor("TriggerAttack")) _animator->SetTrigger(AnimParams::Attack);
}

void ModelController::TriggerDeath() {
    if (IsReadyFor("TriggerDeath")) _animator->SetTrigger(AnimParams::Death);
}

void ModelController::TriggerSkill(int skillIndex) {
    if (!IsReadyFor("TriggerSkill")) return;
    _animator->SetTrigger(AnimParams::UseSkill);
    _animator->SetInteger(AnimParams::SkillIndex, skillIndex);
}

void ModelController::TriggerTimeOut() {
    if (IsReadyFor("TriggerTimeOut")) _animator->SetTrigger(AnimParams::TimeOut);
}

void ModelController::TriggerCancelBehavior() {
    if (IsReadyFor("TriggerCancelBehavior")) _animator->SetTrigger(AnimParams::CancelBehavior);
}

void ModelController::DeployFinish() {
    if (IsReady()) _animator->SetBool(AnimParams::IsDeployFinish, true);
}

void ModelController::TriggerEnemyInsight(bool isInsight) {
    if (IsReady()) _animator->SetBool(AnimParams::IsEnemyInsight, isInsight);
}

void ModelController::SetAttackPattren(int pattern) {
    if (IsReady()) _animator->SetInteger(AnimParams::AttackPattern, pattern);
}

void ModelController::RotateModel(const Engine::Quat& rotation) {
    // Turns the object that carries this controller, so it needs no ready animator.
    if (CanRotate) Object().SetRotation(rotation);
}

// ---- Its look

void ModelController::SetAlpha(float alpha, float duration) {
    // Recorded even without a model, so that one still loading starts with this alpha in
    // OnSpawnModel.
    _held.Data.Alpha = alpha;
    if (!AlphaModifier()) return;
    AlphaModifier()->MaxDuration = duration;
    AlphaModifier()->SetAlpha(alpha);
    // A timed fade keeps depth writing on even when it goes to 0; ForcedSetAlpha switches it off
    // there.
    SetDepthWriting(true);
}

void ModelController::ForcedSetAlpha(float alpha) {
    _held.Data.Alpha = alpha;
    if (!AlphaModifier()) return;
    AlphaModifier()->ForcedSet(alpha);
    // An alpha of 0.5 sets the depth switches to 1 and an alpha of 0 sets them to 0, so that an
    // invisible model doesn't cover what is behind it.
    SetDepthWriting(alpha > 0);
}

void ModelController::SetDepthWriting(bool on) {
    for (Engine::Renderer* renderer : _held.Renderers()) {
        Engine::Material* material = renderer->OwnMaterial();
        for (const auto id : DepthSwitches) {
            if (material && material->Has(id)) material->Set(id, on ? 1 : 0);
        }
    }
}

void ModelController::SetAlphaMaterial(float initialAlpha) {
    using namespace Framework::MaterialExtension;
    if (!AlphaModifier() || !AlphaMaterial) return;
    // Keeps the ghost's colour and replaces its alpha, before the loop so that each copy made
    // there has it.
    SetMainColor(*AlphaMaterial, {Engine::Vec3(GetMainColor(*AlphaMaterial)), initialAlpha});
    for (Engine::Renderer* renderer : _held.Renderers()) {
        // AlphaMaterial serves as a mould: it first takes over this renderer's textures and
        // outline, then a copy of it goes to the renderer.
        if (const auto own = renderer->SharedMaterial()) CopyMaterial(*own, *AlphaMaterial);
        renderer->SetSharedMaterial(AlphaMaterial->Copy());
    }
    // Comes after the swap, because the depth switches just copied from the old materials have to
    // follow the new alpha.
    ForcedSetAlpha(initialAlpha);
}

void ModelController::CopyMaterial(const Engine::Material& source, Engine::Material& target) {
    const auto copy = [&](Engine::ValueId id) {
        if (source.Has(id) && target.Has(id)) target.Set(id, *source.Find(id));
    };
    std::ranges::for_each(GhostKeeps, copy);
    std::ranges::for_each(DepthSwitches, copy);
}

void ModelController::ForcedSetShadowActive(bool active) {
    _shadowActive = active;
    if (_shadowController) _shadowController->SetEnabled(active);
}

}  // namespace Tavro::Gameplay::Halvane
