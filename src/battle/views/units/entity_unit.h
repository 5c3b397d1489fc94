#pragma once

#include <optional>
#include <string>

#include "battle/views/areas/range_circle.h"
#include "battle/views/models/entity_renderer_controller.h"
#include "battle/views/models/model_controller.h"
#include "battle/views/motion/move_controller.h"
#include "battle/views/motion/shake_controller.h"
#include "battle/views/status/status_info.h"
#include "battle/views/units/unit_base.h"
#include "foundation/dual_key_dictionary.h"
#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {

class ActController;
class EntityAngleHelper;
class HVEntityUnit;
class ModelAdapter;
class ScaleController;
class SideBase;
class StatusController;
struct HVEntityUnitData;

/// The view of a unit with a body: keeps its model, bar, base and range circle in step with the simulation. What
/// concerns the whole unit comes through EntityUnitManager; all else are events of the unit itself.
class EntityUnit : public UnitBase,
                   public IStatusInitable,
                   public IModelInitable,
                   public IMarkerInitable,
                   public IShakeInitable,
                   public IMoveInitable {
public:
    using Super = UnitBase;

    // The ids of the effect and the sound of a birth, by side.
    static constexpr std::string_view BornSelfEffectID = "Born", BornEnemyEffectID = "Born_Enemy";

    /// The step of the attack's combo, as the model's machine tells it.
    int NormalAtkCombo = 0;

    // --- Life and movement (entity_unit.cpp) ---
    void Init(HVUnitBase& unit) override;
    void Release() override;
    /// One after the other, over some frames.
    Engine::Routine SpawnControllers();
    void DespawnControllers();
    /// For previews, while it serves no unit.
    void ShowModelAlone(const std::string& modelName);

    void SetMove(const Engine::Vec3& nextPosition);
    void ChangeScale(float startScale, float endScale);
    void ForceIdle();
    /// The model's death state despawns the view.
    void SetDead(bool isTimeOut) override;
    void SetVanish();
    /// It has reached the enemy's end line.
    virtual void SetTouchDown();
    void SwitchRendererState(RendererState state, RendererState switchOffFlags);
    Engine::Routine SetModelAlpha(float alpha);
    Engine::Quat CustomRotationHandler(const Engine::Quat& customAngle) const;

    HVEntityUnit* Entity() const;
    const HVEntityUnitData* EntityData() const;
    /// False for the first frames of a unit.
    bool HasModel() const;
    bool TryGetAnchor(Engine::SceneObject*& anchor, const std::string& anchorName) override;

    Halvane::ModelAdapter* ModelAdapter() const { return _modelAdapter.Get(); }
    Halvane::StatusController* StatusController() const { return _statusController.Get(); }
    Halvane::MarkerController* MarkerController() const { return _markerController.Get(); }
    Halvane::ShakeController* ShakeController() const { return _shakeController.Get(); }
    Halvane::MoveController* MoveController() const { return _moveController.Get(); }
    Halvane::ScaleController* ScaleController() const { return _scaleController.Get(); }
    EntityRendererController& RendererController() { return _rendererController; }

    // What the controllers read.
    HVCamp Camp() const override { return UnitBase::Camp(); }
    int Level() const override { return UnitBase::Level(); }
    float MaxHP() const override { return _shown.MaxHP; }
    float HP() const override { return _shown.HP; }
    float MaxRemainTime() const override { return _shown.MaxRemainTime; }
    float RemainTime() const override { return _shown.RemainTime; }
    bool ShieldActive() const override { return _shown.ShieldActive; }
    float Radius() const override { return _shown.Radius; }
    Engine::SceneObject& StatusAnchor() const override;
    std::string ModelName() const override { return _shown.ModelName; }
    Engine::Vec3 ModelOffset() const override { return Engine::Vec3(0); }
    float ModelAlpha() const override { return 1; }
    float TerritoryRange() const override { return _shown.TerritoryRange; }
    Engine::Colour UnitColor() const override { return _shown.UnitColor; }
    Engine::Vec3 BasePosition() const override { return UnitBase::BasePosition(); }
    Engine::Quat BaseRotation() const override { return UnitBase::BaseRotation(); }
    Engine::Vec3 OffsetPosition() const override { return Engine::Vec3(0); }
    /// A unit that fights for the other camp turns about.
    Engine::Quat OffsetRotation() const override;

    // --- Fighting (entity_unit_combat.cpp) ---
    /// None once that view serves another unit.
    EntityUnit* TargetUnit() const;
    void SetTargetUnit(EntityUnit* target);
    std::string GetEffectFlyingName(const EffectEventData& effectEvent) const override;
    static float GetBuffSize(float radius, float radius2);

    static void Describe(Engine::Type<EntityUnit>& type);

protected:
    /// What belongs to one unit; the next one on this view starts from these values.
    struct Shown {
        std::string ModelName;
        float MaxHP = 1, HP = 0;
        float MaxRemainTime = 0, RemainTime = 0;
        float Radius = 0, TerritoryRange = 0;
        bool ShieldActive = false;
        Engine::Colour UnitColor{0};
        float MoveSpeedRate = 1, AnimatorSpeed = 1;
        bool IsDeploying = false, CanRotate = true;

        Engine::Ref<EntityUnit> Target;
        Engine::Ref<const Service> TargetService;
        /// Where the target stood when the attack began.
        std::optional<Engine::Vec3> TargetUnitPositionCache;
        /// The tints and the opacities of its buffs, by id and level.
        Foundation::DualKeyDictionary<int32_t, int32_t, const ShaderSetting*> BuffCache;
        Foundation::DualKeyDictionary<int32_t, int32_t, float> Fades;
    };

    void OnUnitDeployFinish(int32_t uid, HVUnitBase& unit) override;
    void OnUpdate() override;
    /// Takes down all but the model.
    void DespawnUnitSequence();

    Shown _shown;

private:
    void OnLateUpdate() override;
    void LockBehaviorUpdate(const Engine::Vec3& targetPosition);
    void OnSpawnModelAction(Halvane::ModelAdapter& adapter);
    void OnDespawnModelAction(Halvane::ModelAdapter& adapter);
    void CustomCameraAngle(const EntityAngleHelper& helper);
    void PlayBornEffect();
    void PlayBornAudio(const AudioEventData& data);

    void FollowCombat(HVEntityUnit& entity);
    void SetAttackSpeed(int32_t uid, float speedRate);
    void SetAttackTargetPosition(int32_t uid, int32_t targetUid);
    void SetAttackTargetUnit(int32_t uid, int32_t targetUid);
    void SetAttackState(int32_t uid, bool isActive);
    void SetCancelBehavior();
    void StopAnimatorAndReturnIdle(bool isStop, HVInactiveType type);
    void SetAnimatorSpeed(float speed);
    void SetDamageShieldState(int32_t uid, bool isActive);
    void SetBuffState(int32_t uid, int32_t buffId, int32_t buffLv, bool isActive);
    void EffectHitEvent(HVEffectSourceType sourceType, int32_t sourceId, int32_t sourceLv);
    void PlayHitEffect(HVEffectSourceType sourceType, int32_t sourceId, int32_t sourceLv);
    void SetSkillState(int32_t skillId, int32_t skillLv, int32_t skillIndex);
    void OnPreEffectTriggerHitEventHandler(const std::string& effectName);
    void OnSkillTriggerEvent(HVSkillTriggerType type);
    void HpChangeEvent();

    Engine::Ref<Halvane::StatusController> _statusController;
    Engine::Ref<Halvane::ModelAdapter> _modelAdapter;
    Engine::Ref<Halvane::MarkerController> _markerController;
    Engine::Ref<Halvane::ShakeController> _shakeController;
    Engine::Ref<Halvane::MoveController> _moveController;
    Engine::Ref<Halvane::ScaleController> _scaleController;
    Engine::Ref<ActController> _actController;
    Engine::Ref<SideBase> _sideBase;
    EntityRendererController _rendererController;
    // The model's root leans back from the camera, whichever way the model faces.
    Engine::Ref<Engine::SceneObject> _tiltedRoot;
    Engine::Quat _tilt{1, 0, 0, 0};
};

}  // namespace Tavro::Gameplay::Halvane
