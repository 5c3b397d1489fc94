#pragma once

#include "battle/views/spawn_request.h"
#include "battle/views/units/unit_base.h"

namespace Tavro::Gameplay::Halvane {

struct HVSpellCardData;

/// The view of a spell: shows its area while it is deployed. It despawns itself once the area is shown, the
/// spell has landed and the simulation has ended it, in whatever order.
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

    const HVSpellCardData* _spellCardData = nullptr;
    const HVSkillData* _skillData = nullptr;
    SpawnRequest _request;
    bool _isDeployDone = false, _isEffectDone = false, _isDeadDone = false;
};

}  // namespace Tavro::Gameplay::Halvane
