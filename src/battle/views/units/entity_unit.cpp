/*
 * Runs the life of a unit's view, from binding to despawn. Init resets the shown values and
 * subscribes to the unit and to the model adapter; SpawnControllers then brings up the model and
 * the controllers over several frames, and OnSpawnModelAction finishes what needs a model. Each
 * frame OnUpdate tells the move controller where to face, and OnLateUpdate copies the resulting
 * position and rotation to the scene. The ends share DespawnUnitSequence, while DespawnControllers
 * releases the controllers, the model last. Since a view serves one unit after another, whatever a
 * unit changes here has to be put back.
 */
#include "battle/views/units/entity_unit.h"

#include "battle/session/modes/base_adapter.h"
#include "battle/views/acts/act_controller.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/models/model_settings.h"
#include "battle/views/motion/scale_controller.h"
#include "battle/views/settings/curve_setting.h"
#include "battle/views/settings/entity_effect_data.h"
#include "battle/views/status/side_base.h"
#include "battle/views/status/status_controller.h"
#include "battle/views/viewpoint.h"
#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "engine/render/skinned_renderer.h"
#include "foundation/clock.h"
#include "framework/message_cmd.h"
#include "media/audio/audio_manager.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Quat;
using Engine::SceneObject;
using Engine::Vec3;
using Framework::DebugLogger;

void EntityUnit::Describe(Engine::Type<EntityUnit>& type) {
    using Self = EntityUnit;
    // The required controllers are used without a null check. The status bar, the marker and the
    // side base are optional, so each use of them tests first.
    type.Required(
        TAVRO_MEMBERS(Self, _modelAdapter, _moveController, _scaleController, _shakeController, _actController));
    type.Fields(TAVRO_MEMBERS(Self, _statusController, _markerController, _sideBase));
}

HVEntityUnit* EntityUnit::Entity() const { return Unit() ? Unit()->AsEntityUnit() : nullptr; }
const HVEntityUnitData* EntityUnit::EntityData() const { return dynamic_cast<const HVEntityUnitData*>(UnitData()); }
bool EntityUnit::HasModel() const { return _modelAdapter->IsReady(); }
SceneObject& EntityUnit::StatusAnchor() const { return _modelAdapter->ModelStatusAnchor(); }

// A mind-controlled unit gets a half turn about the vertical axis; without a unit the rotation is
// the identity.
Quat EntityUnit::OffsetRotation() const {
    return Entity() && Entity()->IsMindControlled() ? Engine::AngleAxis(180, {0, 1, 0}) : Quat(1, 0, 0, 0);
}

// ---- Binding

void EntityUnit::Init(HVUnitBase& unit) {
    // The base has to take the unit first, because Entity() reads it back through Unit() and is
    // dereferenced at once.
    UnitBase::Init(unit);
    HVEntityUnit& entity = *Entity();
    _shown = {};
    _shown.MaxHP = static_cast<float>(entity.HpMax());
    _shown.HP = static_cast<float>(entity.Hp);
    _shown.Radius = EntityData()->Radius;
    _shown.UnitColor = BaseAdapter::Instance().GetCampColor(Camp());
    _modelAdapter->SetMotion(ModelAnimState::Idle);  // it still has the last unit's death on record

    FollowCombat(entity);
    // Followed before the model is loaded, so that its arrival is not missed.
    Follow(_modelAdapter->OnSpawnModelEvent, &EntityUnit::OnSpawnModelAction);
    Follow(_modelAdapter->OnDespawnModelEvent, &EntityUnit::OnDespawnModelAction);
}

void EntityUnit::Release() {
    _rendererController.Dispose();
    _shown = {};
    // This counter lies outside Shown, so the reset above does not reach it.
    NormalAtkCombo = 0;
    UnitBase::Release();
}

// The model is awaited before the status controller starts, because StatusAnchor() is answered by
// the model adapter. Entity() is dereferenced after several waits, so the routine must be stopped
// before the unit is gone.
Engine::Routine EntityUnit::SpawnControllers() {
    const auto model = _modelAdapter->Init(*this);
    co_await model;
    _moveController->Init(*this);
    if (_statusController) co_await _statusController->Init(*this);
    if (_markerController) co_await _markerController->Init(*this, Camp());
    _shakeController->Init(*this);
    const auto scale = _scaleController->Init(Entity()->Scale, &Object());
    co_await scale;
}

void EntityUnit::DespawnControllers() {
    _actController->ReleaseActs();
    if (_statusController) _statusController->Release();
    if (_markerController) _markerController->Release();
    if (_sideBase) _sideBase->Release();
    // The scale controller was given this very object to work on; the next unit has to start from
    // size 1.
    Object().SetLocalScale(Vec3(1));
    _scaleController->Release();
    _shakeController->Release();
    _moveController->Release();
    _modelAdapter->Release();
}

// ---- The model

void EntityUnit::ShowModelAlone(const std::string& modelName) {
    // Stored before the adapter is handed this view, since ModelName() answers with it.
    _shown.ModelName = modelName;
    StartSetUp(_modelAdapter->Init(*this));
}

void EntityUnit::OnSpawnModelAction(Halvane::ModelAdapter& adapter) {
    SceneObject& model = *adapter.Model();
    // A model without such a setting keeps CanRotate at its default, true.
    if (const auto* setting = model.GetInChildren<IUnitSetting>()) _shown.CanRotate = setting->CanRotate();
    // An id of 0 means that there is no act to create.
    if (AutoDeployId != 0) _actController->CreateAct(AutoDeployId, *this);
    if (const auto* helper = Object().GetInChildren<EntityAngleHelper>(); helper && !IsSeenInAR())
        CustomCameraAngle(*helper);
    // A speed set while the model was loading, such as the 0 of a frozen unit, was only stored;
    // here it takes effect.
    SetAnimatorSpeed(_shown.AnimatorSpeed);

    std::vector<Engine::Renderer*> skins = adapter.Renderers();
    // Only skinned renderers take the unit's colour and the renderer states; the others keep their
    // own look.
    std::erase_if(skins, [](Engine::Renderer* renderer) { return !dynamic_cast<Engine::SkinnedRenderer*>(renderer); });
    for (Engine::Renderer* skin : skins)
        skin->Block.Set(SkinColorId, _shown.UnitColor);
    _rendererController.Init(skins, _shown.ModelName, IsOwnSide());
    if (_sideBase) _sideBase->Show(IsOwnSide(), _shown.Radius);
    MessageSystem::MessageCmd::SpawnUnitModel.BroadcastIfHeard(this);

    // Everything above also serves a model shown without a unit. The birth look, the deploy motion
    // and the birth effect are for a bound unit that was not deployed automatically.
    if (!IsReady() || Unit()->IsAutoDeploy) return;
    _rendererController.SwitchState(RendererState::Born, RendererState::None);
    // While this is set, StopAnimatorAndReturnIdle does not cancel the behaviour;
    // OnUnitDeployFinish clears it.
    _shown.IsDeploying = DeploySec > 0 && Unit()->IsDeploying;
    if (_shown.IsDeploying) adapter.SetMotion(ModelAnimState::Deploy);
    PlayBornEffect();
}

void EntityUnit::OnDespawnModelAction(Halvane::ModelAdapter& adapter) {
    MessageSystem::MessageCmd::DespawnUnitModel.BroadcastIfHeard(this);
    // The model's next user may be a ghost.
    _rendererController.Dispose();
    for (Engine::Renderer* renderer : adapter.Renderers())
        renderer->Block.Remove(SkinColorId);
    // Clearing the reference also stops OnLateUpdate from tilting a model that has been given
    // back.
    if (const auto root = std::exchange(_tiltedRoot, nullptr)) root->SetLocalRotation(Quat(1, 0, 0, 0));
}

void EntityUnit::CustomCameraAngle(const EntityAngleHelper& helper) {
    SceneObject* root = _modelAdapter->Model()->FindRecursively("Root");
    if (!root)
        return DebugLogger::LogError("[EntityUnit.CustomCameraAngle] Missing Root GameObject for {0}.",
                                     Object().Name());
    const Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    if (!camera) return DebugLogger::LogError("[EntityUnit.CustomCameraAngle] Missing camera.");
    const float z = camera->Object().Position().z;
    if (z == 0) return;
    // The sign follows the camera's side: with an angle of 30, a camera at z = -10 gives a tilt of
    // 30 degrees about x, and one at z = 10 gives -30.
    _tilt = Engine::AngleAxis(z < 0 ? helper.Angle : -helper.Angle, {1, 0, 0});
    _tiltedRoot = root;
    // The tilt stands on the left of the product, so it is applied about the world's x axis, after
    // the turn of the body.
    root->SetRotation(_tilt * Object().Rotation());
}

void EntityUnit::PlayBornEffect() {
    const auto* setting = EntityEffectData::Instance().GetData(StaticID(), Level());
    if (!setting) return;
    // Sound and effect are looked up separately under the same id, so a birth may have one without
    // the other.
    const std::string_view id = IsOwnSide() ? BornSelfEffectID : BornEnemyEffectID;
    if (const auto* audio = setting->FindAudioEvent(id)) PlayBornAudio(*audio);
    if (const auto* effect = setting->FindEffectEvent(id)) PlayStartAndEnd(*effect);
}

void EntityUnit::PlayBornAudio(const AudioEventData& data) {
    if (data.Event.empty()) return;
    Framework::AudioManager::PrepareAudioEvent(Object(), data.Event, data.AllowFadeout, data.UseOnStopDelegate)
        ->Retrigger({});
}

// Looks below the main animator first, then through the extra models in their order until one has
// the name. If none has it, an error is logged and the base class decides. On the quiet false for
// a view without a unit, the anchor is null.
bool EntityUnit::TryGetAnchor(SceneObject*& anchor, const std::string& anchorName) {
    anchor = nullptr;
    if (!HasModel()) {
        if (!IsReady()) return false;  // its unit has left while the missile or beam loaded
        DebugLogger::LogError("[EntityUnit.TryGetAnchor] {0}'s Model is not ready.", Object().Name());
        return UnitBase::TryGetAnchor(anchor, anchorName);
    }
    anchor = _modelAdapter->MainAnimator()->Object().FindRecursively(anchorName);
    if (const auto* multi = anchor ? nullptr : _modelAdapter->Model()->GetInChildren<MultiModelSetting>()) {
        for (size_t i = 0; i < multi->Settings.size() && !anchor; ++i)
            anchor = multi->Settings[i].Model->FindRecursively(anchorName);
    }
    if (anchor) return true;
    DebugLogger::LogError("[EntityUnit.TryGetAnchor] {0}'s Anchor is Null.", Object().Name());
    return UnitBase::TryGetAnchor(anchor, anchorName);
}

void EntityUnit::SwitchRendererState(RendererState state, RendererState switchOffFlags) {
    if (IsReady()) _rendererController.SwitchState(state, switchOffFlags);
}

// An alpha of 1 or more needs no work. Otherwise it waits for the model frame by frame and without
// a limit, so whoever runs it must stop it if the model will not come.
Engine::Routine EntityUnit::SetModelAlpha(float alpha) {
    if (alpha >= 1) co_return;
    while (!HasModel())
        co_await Engine::NextFrame();
    _modelAdapter->ForcedSetAlpha(alpha);
}

// ---- Movement

void EntityUnit::SetMove(const Vec3& nextPosition) {
    // SpawnControllers starts the move controller only after the model has loaded; until then the
    // position is set directly and no motion is chosen.
    if (!_moveController->IsReady()) return SetBasePosition(nextPosition);
    _moveController->SetMovePosition(nextPosition);
    _modelAdapter->SetMotion(_moveController->IsSyncingPosition() ? ModelAnimState::Move : ModelAnimState::Idle);
}

void EntityUnit::ChangeScale(float startScale, float endScale) {
    _scaleController->Scale(startScale, endScale, CurveSetting::Instance().GetCurve(CurveType::Enlarge));
    // A bigger body strides more slowly: a rate of 1 at an end scale of 2 plays the move motion at
    // 0.5. The test keeps a scale of 0 out of the division.
    if (endScale > 0) _modelAdapter->SetMotionSpeed(ModelAnimState::Move, _shown.MoveSpeedRate / endScale);
}

void EntityUnit::ForceIdle() {
    if (_modelAdapter->CurrentState() != ModelAnimState::Death) _modelAdapter->SetMotion(ModelAnimState::Idle);
}

void EntityUnit::OnUpdate() {
    UnitBase::OnUpdate();
    // The place kept from the beginning of an attack goes before the live target, so the unit does
    // not turn after a target that walks on. With neither, both locks are taken off.
    if (_shown.TargetUnitPositionCache) return LockBehaviorUpdate(*_shown.TargetUnitPositionCache);
    if (const EntityUnit* target = TargetUnit()) return LockBehaviorUpdate(target->Object().Position());
    _moveController->IsLockPosition = _moveController->IsLockRoatation = false;
    _moveController->SetLockPosition(Vec3(0));
    _moveController->SetLockRotation(Quat(1, 0, 0, 0));
}

// The direction is flattened onto the ground plane, so the body turns only about the vertical: a
// target 4 ahead and 3 higher is faced as if it stood level.
void EntityUnit::LockBehaviorUpdate(const Vec3& targetPosition) {
    auto& move = *_moveController;
    const Vec3 position = Object().Position(), up(0, 1, 0);
    move.SetLockPosition(Engine::Lerp(position, move.MovePosition, Foundation::Clock::Current().DeltaTime()));
    move.IsLockPosition = false;
    if (!_shown.CanRotate) return;
    // Stored even within the dead zone: the lock may still hold the identity from when it was off.
    move.LockRotation = Engine::LookRotation(Engine::ProjectOnPlane(targetPosition - position, up));
    move.IsLockRoatation = true;
}

void EntityUnit::OnLateUpdate() {
    if (SceneObject* model = _modelAdapter->Model(); model && _shakeController->IsReady()) {
        // The shake goes to the model's local transform and the movement to the object above it,
        // so shaking does not shift the unit's own position.
        model->SetLocalPosition(_shakeController->ShakePosition);
        model->SetLocalRotation(_shakeController->ShakeRotation);
    }
    if (!_moveController->IsReady()) return;
    Object().SetPosition(_moveController->Position);
    _modelAdapter->RotateModel(_moveController->Rotation);
    // Set after the model has turned, because the root's world rotation would otherwise turn along
    // with it and lose its lean.
    if (_tiltedRoot) _tiltedRoot->SetRotation(_tilt * _moveController->Rotation);
}

Quat EntityUnit::CustomRotationHandler(const Quat& customAngle) const {
    return customAngle * _moveController->Rotation;
}

// ---- Its ends

void EntityUnit::SetDead(bool isTimeOut) {
    DespawnUnitSequence();
    if (!HasModel()) return Despawn();  // nobody has seen it
    SetAnimatorSpeed(1);                // a frozen model would never come to its death state
    // The despawn is left to UnitEndStateEvent, which starts it from the animation state.
    _modelAdapter->SetMotion(isTimeOut ? ModelAnimState::TimeOut : ModelAnimState::Death);
}

void EntityUnit::SetVanish() {
    SetCancelBehavior();
    DespawnUnitSequence();
    Despawn();
}

// Only takes down what surrounds the model; the model stays and the despawn is not started here.
void EntityUnit::SetTouchDown() {
    _rendererController.SwitchState(RendererState::TouchDown, RendererState::None);
    DespawnUnitSequence();
}

void EntityUnit::DespawnUnitSequence() {
    // The set-up stops first, or it could start the bar or the marker again after their release
    // below. DespawnControllers releases acts, bar and marker as well, so their release has to
    // bear a second call.
    StopSetUp();
    StopALLEffects();
    if (_markerController) _markerController->Release();
    if (_statusController) _statusController->Release();
    if (_sideBase) _sideBase->Hide();
    _actController->ReleaseActs();
}

}  // namespace Tavro::Gameplay::Halvane
