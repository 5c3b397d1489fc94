/*
 * Plays the pack viewer's stages on a unit's model and adds what goes with them: skill motions,
 * area markers, hits on a target and camera shakes. On start it asks the unit for its model, and
 * it holds the base's update back until that model can serve as the dummy. After that the base
 * class runs the stages and calls the hooks overridden here. Within a stage the motion hook comes
 * before the stage hook, so the viewer has already turned to its target when the area is placed.
 */
#include "battle/views/viewers/effect_viewer.h"

#include <numbers>

#include "battle/views/areas/custom_circle_mesh.h"
#include "battle/views/camera/battle_camera_helper.h"
#include "battle/views/effects/effects_factory.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/units/entity_unit.h"
#include "engine/animation/animator.h"
#include "engine/render/skinned_renderer.h"
#include "foundation/clock.h"
#include "simulation/catalogue/catalogue.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {

using Core::EffectSystem::EffectStage;

void HVEffectViewer::Describe(Engine::Type<HVEffectViewer>& type) {
    using Self = HVEffectViewer;
    type.Inherit<FXPackViewer>();
    type.Fields(TAVRO_MEMBERS(Self, MonsterID, CardLevel, MonsterUnitInstance, Marker, TargetUnit, TargetModel));
}

// Null without a chosen ID, and also when the record found is not that of an entity unit.
const HVEntityUnitData* HVEffectViewer::MonsterData() const {
    return MonsterID == 0 ? nullptr
                          : dynamic_cast<const HVEntityUnitData*>(HVUnitDataMgr::GetUnitData(MonsterID, CardLevel));
}

EntityUnit* HVEffectViewer::Unit() const {
    return MonsterUnitInstance ? MonsterUnitInstance->Get<EntityUnit>() : nullptr;
}
EntityUnit* HVEffectViewer::Target() const { return Unit() ? Unit()->TargetUnit() : nullptr; }

void HVEffectViewer::OnCreate() {
    EffectSystem::EffectsFactory::BaseOnStart().Add(this, &BattleCameraHelper::BroadcastCameraShakeOnFxStartDelegate);
}

void HVEffectViewer::OnStart() {
    if (!Unit()) return;
    if (TargetUnit) {
        Unit()->SetTargetUnit(TargetUnit.Get());
        if (!TargetModel.empty()) TargetUnit->ShowModelAlone(TargetModel);
    }
    // A dynamic_cast of null gives null, so one test covers both a missing record and a record
    // without view columns.
    const auto* look = dynamic_cast<const AttributeData::UnitViewColumns*>(MonsterData());
    _waitsForModel = look && !Dummy;
    if (_waitsForModel) Unit()->ShowModelAlone(look->ModelId);
}

void HVEffectViewer::OnUpdate() {
    if (_waitsForModel) {
        // The base's update leads to the first StartPlay. Calling it before the model is there
        // would start the stages without a dummy.
        if (!Unit() || !Unit()->HasModel()) return;
        _waitsForModel = false;
        Dummy = Unit()->ModelAdapter()->Model();
    }
    FXPackViewer::OnUpdate();
}

// Scaled time, where the base takes unscaled time, so PlayTime here follows changes of the game's
// speed.
float HVEffectViewer::StageDeltaTime() const { return Foundation::Clock::Current().DeltaTime(); }

// ---- Stages

void HVEffectViewer::ModelSetup() {
    // The base looks up the dummy's animator, so it must run before the trigger is asked for.
    FXPackViewer::ModelSetup();
    if (auto* trigger = _dummyAnimator ? _dummyAnimator->GetBehaviour<StateEffectViewerTrigger>() : nullptr)
        trigger->Init(this);
}

void HVEffectViewer::OnMotionStart(const EffectStage& stage) {
    if (const EntityUnit* target = Target())
        Object().SetRotation(Engine::LookRotation(target->Object().Position() - Object().Position()));
    // The trigger's values and _skillIndex are set before "Play" is, so that they are in place
    // when the animator enters the state.
    if (auto* trigger = _dummyAnimator->GetBehaviour<StateEffectViewerTrigger>()) {
        trigger->ViewerMissileSpeed = stage.ShiftSpeed;
        trigger->ID = stage.MotionIndex < MotionNames.size() ? MotionNames[stage.MotionIndex] : "";
        const auto motion = Foundation::ParseEnum<HVAnimatorState>(trigger->ID);
        _skillIndex.reset();
        // Relies on the skills standing side by side in the enum: Skill1 gives 0 and Skill3 gives
        // 2. Any other motion, or a name the enum lacks, leaves the index empty.
        if (motion && motion >= HVAnimatorState::Skill1 && motion <= HVAnimatorState::Skill3)
            _skillIndex = static_cast<int>(*motion) - static_cast<int>(HVAnimatorState::Skill1);
    }
    _dummyAnimator->SetTrigger("Play");
}

void HVEffectViewer::OnStageStart(const EffectStage& stage) {
    if (stage.AOEMarkerSetting.IsActive) ShowAOERange(stage);
    PlayHitEffect(stage);
}

void HVEffectViewer::OnStageEnd() {
    HideAOERange();
    if (_dummyAnimator && _dummyAnimator->HasParameter("Stop")) _dummyAnimator->SetTrigger("Stop");
}

HVEffectViewer::EffectPlayer* HVEffectViewer::StartPack(Engine::SceneObject& target, const EffectStage::Pack& pack) {
    EffectPlayer* player = FXPackViewer::StartPack(target, pack);
    player->AddOnStart(&BattleCameraHelper::BroadcastCameraShakeOnFxStartDelegate);
    return player;
}

void HVEffectViewer::StopEffect() {
    FXPackViewer::StopEffect();
    // The base just disables the players. The empty target goes too, and is made again when a pack
    // next needs it.
    DestroyEmptyTarget();
}

// ---- The hit

void HVEffectViewer::PlayHitEffect(const EffectStage& stage) {
    if (!stage.HitEffectSetting.IsActive) return;
    // The pack is copied into the callback because it is used after the delay, when the stage may
    // have changed. The target is looked up at that moment too. StopPlay ends the wait, and then
    // the hit does not come.
    StartRoutine(CountdownTimer(stage.HitEffectSetting.DelayTime, [this, pack = stage.HitEffectSetting.FXPack] {
        EntityUnit* target = Target();
        if (target) Hit(*target);
        if (pack) StartPack(target ? target->Object() : CreateEmptyTarget(), pack);
    }));
}

void HVEffectViewer::Hit(EntityUnit& target) {
    _shakeController = target.ShakeController();
    _shakeController->Init(target);
    _shakeController->Shake();
    const auto skins = target.Object().GetAllInChildren<Engine::SkinnedRenderer>();
    // The shake has begun by now, so a target without skins still shakes but does not flash.
    if (skins.empty()) return;
    _rendererController.Dispose();  // or it would take the last flash for the model's own look
    _rendererController.Init({skins.begin(), skins.end()}, skins.front()->Object().Name(), /*isOwnCamp=*/true);
    _rendererController.SwitchState(RendererState::OnHit, RendererState::None);
}

void HVEffectViewer::OnLateUpdate() {
    if (!_shakeController || !_shakeController->IsReady() || !Target()) return;
    // Replaces the local position and rotation instead of adding to them, so the offsets do not
    // pile up from frame to frame.
    Target()->Object().SetLocalPosition(_shakeController->ShakePosition);
    Target()->Object().SetLocalRotation(_shakeController->ShakeRotation);
}

// ---- The area

void HVEffectViewer::ShowAOERange(const EffectStage& stage) {
    // Inactive objects are searched as well, since the marker is switched off while no area is
    // shown.
    if (!Marker) Marker = Object().GetInChildren<CustomCircleMesh>(/*includeInactive=*/true);
    if (!Marker) return;
    const auto& area = stage.AOEMarkerSetting;
    Engine::Vec3 centre = Object().Position();
    // A melee area lies ahead of the viewer: at the origin, facing +z, an offset of 2 puts the
    // centre at (0, 0, 2). Without a dummy the centre stays at the viewer.
    if (Dummy && area.IsMelee) {
        centre += Object().Forward() * area.MeleeOffset;
    } else if (Dummy && Target()) {
        centre = Target()->Object().Position();
    }
    Marker->Object().SetPosition(centre);
    // The last argument is ten times the full circumference, whatever the angle: a radius of 2
    // gives 125.66, cut to 125.
    Marker->UpdateMesh(area.Angle, area.Radius, static_cast<int32_t>(area.Radius * 2 * std::numbers::pi_v<float> * 10));
    Marker->Object().SetActive(true);
}

void HVEffectViewer::HideAOERange() {
    if (Marker) Marker->Object().SetActive(false);
}

}  // namespace Tavro::Gameplay::Halvane
