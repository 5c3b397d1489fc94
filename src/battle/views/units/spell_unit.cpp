/*
 * Shows a spell from its deployment to its landing and gives the view back by itself. Init looks
 * up the card, its skill and the skill's effects; SpawnSpellDeploy puts up the area, and the
 * simulation's deploy finish event starts the landing effects. These two and SetDead each raise
 * one flag, and OnUpdate despawns the view once all three are up.
 */
#include "battle/views/units/spell_unit.h"

#include "battle/views/areas/spell_areas.h"
#include "battle/views/units/unit_factories.h"
#include "simulation/battle_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/unit_base.h"

namespace Tavro::Gameplay::Halvane {

void SpellUnit::Init(HVUnitBase& unit) {
    UnitBase::Init(unit);
    _isDeployDone = _isDeadDone = false;
    // Starting with the flag up also keeps SpawnSpellDeploy from showing an area.
    _isEffectDone = !unit.IsDeploying;  // for a viewer who came late it has landed already

    _spellCardData =
        dynamic_cast<const HVSpellCardData*>(HVUnitDataMgr::GetCardData(StaticID(), Level(), /*isStrictMode=*/true));
    // Without a card the skill and its effects stay null, so the area and the landing are skipped,
    // but the flags are still raised and the view can despawn.
    if (!_spellCardData) return;
    _skillData = HVUnitDataMgr::GetSkillData(_spellCardData->SkillRef, _spellCardData->Level);
    _skillEffectEventData = GetSkillEffectEventData(_spellCardData->SkillRef, _spellCardData->Level);
}

void SpellUnit::Release() {
    // The request's callback captures this view, so it is cancelled before the view is unbound.
    _request.Cancel();
    _spellCardData = nullptr;
    _skillData = nullptr;
    _skillEffectEventData = nullptr;
    UnitBase::Release();
}

void SpellUnit::Despawn() { SpellUnitFactory::Instance()->DespawnUint(UID()); }

Engine::Routine SpellUnit::SpawnSpellDeploy() {
    // Skill data is looked up only after a card was found, so a skill here implies a card.
    if (_skillData && _spellCardData->DeploySecs > 0 && !_isEffectDone) {
        const auto& config = PrefabSystem::PrefabConfig::Instance();
        const auto& path =
            _skillData->AffectRadius2 != 0 ? config.RectangleSpellDeployPath : config.CircleSpellDeployPath;
        const auto spawn = _request.Start<DeployBase>(path, [this](DeployBase* area) {
            area->Object().SetPosition(Object().Position());
            // The view has to stay at least as long as the area's deploy effect.
            SetLifeTime(area->StartDeployEffect(StaticID(), Level(), Camp()));
        });
        co_await spawn;
    }
    // Raised even when no area was due, or OnUpdate would wait for it forever.
    _isDeployDone = true;
}

void SpellUnit::OnUnitDeployFinish(int32_t uid, HVUnitBase& unit) {
    UnitBase::OnUnitDeployFinish(uid, unit);
    _isEffectDone = true;
    if (_skillData && _skillEffectEventData && !IsCatchingUp()) PlayLanding(*_skillEffectEventData);
}

void SpellUnit::PlayLanding(const EffectEventData& event) {
    // Without a flying effect the start and end effects play on the view itself; a link effect is
    // only reported.
    if (event.EffectFlying.empty()) {
        if (event.EffectLink.empty()) return PlayStartAndEnd(event);
        return Framework::DebugLogger::LogError("[SpellUnit.OnUnitDeployFinish] 未實做. Name: {0}, EffectName: {1}.",
                                                Object().Name(), event.EffectLink);
    }

    constexpr float heightOfSky = 25;
    Engine::Vec3 from(0);
    float distance = 0;
    if (_skillData->ShiftType == HVMissileType::FromSky) {
        distance = heightOfSky;
    } else if (_skillData->ShiftType == HVMissileType::FromBehind) {
        from = OnGround(BattleRules::Get().MoveInfo(Camp()).MissileStartPos);
        distance = glm::distance(from, OnGround(Unit()->GetPos()));
    }
    // The flight time is distance over speed: from the sky at speed 50 it is 25 / 50 = 0.5. Other
    // shift types have distance 0 and so arrive at once, as does a speed of 0, which must not be
    // divided by.
    const float time = _skillData->ShiftSpeed > 0 ? distance / _skillData->ShiftSpeed : 0;
    PlayMotionEffect(from, Object().Position(), time, event, EffectSystem::MotionEffectAttachType::None);
}

void SpellUnit::OnUpdate() {
    UnitBase::OnUpdate();
    if (!_isDeployDone || !_isEffectDone || !_isDeadDone) return;
    // Lowered before the despawn, so that later updates of the same view don't ask for it again.
    _isDeployDone = _isEffectDone = _isDeadDone = false;
    Despawn();
}

}  // namespace Tavro::Gameplay::Halvane
