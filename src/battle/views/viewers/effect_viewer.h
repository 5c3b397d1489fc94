#pragma once

#include "battle/views/models/entity_renderer_controller.h"
#include "battle/views/triggers/effect_triggers.h"
#include "battle/views/viewers/fx_pack_viewer.h"

namespace Tavro::Gameplay::Halvane {

class CustomCircleMesh;
class ShakeController;

/// The names of a unit's motions. Those of the skills choose the skill trigger whose effects are shown.
TAVRO_ENUM(HVAnimatorState, int32_t, Idle, Attack, Move, Skill1, Skill2, Skill3, Death, Deploy)

/// For authors: shows a unit's attack and skills outside a battle, with the effects of its records, their areas, the
/// hit on a target and the camera's shakes.
class HVEffectViewer : public Core::EffectSystem::FXPackViewer, public IEffectViewer {
public:
    /// The chosen unit.
    int32_t MonsterID = 0, CardLevel = 1;
    /// A view without a unit of the simulation. Unless there is a dummy, it takes the chosen unit's model for one.
    Engine::Ref<Engine::SceneObject> MonsterUnitInstance;
    /// Another one, which becomes the target of the first and takes that model.
    Engine::Ref<EntityUnit> TargetUnit;
    std::string TargetModel;
    /// Unless it is said, the first one below the viewer.
    Engine::Ref<CustomCircleMesh> Marker;

    const HVEntityUnitData* MonsterData() const override;
    std::optional<int> SkillIndex() const override { return _skillIndex; }

    void PlayHitEffect(const Core::EffectSystem::EffectStage& stage);
    void ShowAOERange(const Core::EffectSystem::EffectStage& stage);
    void HideAOERange();
    void StopEffect() override;

    static void Describe(Engine::Type<HVEffectViewer>& type);

private:
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

    void ModelSetup() override;
    void OnStageStart(const Core::EffectSystem::EffectStage& stage) override;
    void OnMotionStart(const Core::EffectSystem::EffectStage& stage) override;
    void OnStageEnd() override;
    float StageDeltaTime() const override;
    EffectPlayer* StartPack(Engine::SceneObject& target, const Core::EffectSystem::EffectStage::Pack& pack) override;

    EntityUnit* Unit() const;
    EntityUnit* Target() const;
    void Hit(EntityUnit& target);

    std::optional<int> _skillIndex;
    bool _waitsForModel = false;
    Engine::Ref<ShakeController> _shakeController;
    EntityRendererController _rendererController;
};

}  // namespace Tavro::Gameplay::Halvane
