#pragma once

#include "battle/views/settings/entity_effect_data.h"
#include "battle/views/spawn_request.h"
#include "battle/views/units/unit_base.h"

namespace Tavro::Gameplay::Halvane {

struct HVSpellCardData;

/// The view of a spell: shows its area while it is deployed and its effects when it lands. It despawns itself once
/// both have begun and the simulation has ended the spell, in whatever order.
class SpellUnit : public UnitBase {
public:
    using Super = UnitBase;

    void Init(HVUnitBase& unit) override;
    void Release() override;
    void SetDead(bool) override { _isDeadDone = true; }
    void Despawn() override;

    /// Shows the area, which then lives by itself.
    Engine::Routine SpawnSpellDeploy();

    const HVSpellCardData* SpellCardData() const { return _spellCardData; }
    const HVSkillData* SkillData() const { return _skillData; }

    static void Describe(Engine::Type<SpellUnit>&) {}

private:
    void OnUnitDeployFinish(int32_t uid, HVUnitBase& unit) override;
    void OnUpdate() override;
    void PlayLanding(const EffectEventData& event);

    const HVSpellCardData* _spellCardData = nullptr;
    const HVSkillData* _skillData = nullptr;
    const EffectEventData* _skillEffectEventData = nullptr;
    SpawnRequest _request;
    bool _isDeployDone = false, _isEffectDone = false, _isDeadDone = false;
};

}  // namespace Tavro::Gameplay::Halvane
