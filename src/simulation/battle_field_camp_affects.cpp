/*
 * Applies the spell effects that act on a whole camp instead of on single units.
 * OnSpellAffectOfCamps works out which camps an effect reaches and runs the matching case once for
 * each of them; the cases claim grid cells, create deploy orders, raise an event or add a camp
 * buff. Unlocking territory has its own method because it depends on the shape of the area. Effect
 * types without a case here change nothing.
 */
#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/entity_unit.h"
#include "simulation/territory_cover.h"

namespace Tavro::Gameplay::Halvane {

void HVBattleField::OnSpellAffectOfCamps(const HVSpellAffectData& affect, const SpellAffectCall& call) {
    auto* source = TryGetEntityUnit(call.SrcUnitUid);
    for (const HVCamp camp : HVUtility::JudgeSpellAffectCamps(affect, call.SrcCamp)) {
        switch (affect.AffectType) {
            case HVSpellAffectType::TakeTerritory:
                if (call.AoeRange) {
                    // Passing false claims cells one by one, so cells that a touchdown has fixed
                    // keep their owner.
                    SetRangeGrid(call.Pos, HVUtility::GenTerritoryCover(call.AoeRange->Arg1), 1.0f, camp, false);
                }
                break;
            case HVSpellAffectType::DeployMonsterCard:
                // Null or another kind of custom data fails the cast, and nothing is deployed. The
                // order shares the data, because DeployUnits reads it again for what the new units
                // inherit.
                if (const auto* data = dynamic_cast<const HVAutoDeployMonsterCustomData*>(call.CustomData.get())) {
                    HVAutoDeployInfoData deploy(camp, data->TargetId, data->Level, call.Pos);
                    deploy.DeployInitPosType = data->DeployInitPosType;
                    deploy.CustomData = call.CustomData;
                    SetAutomaticDeploy(std::move(deploy));
                }
                break;
            case HVSpellAffectType::ManaRecover:
                Raise(OnPlayerManaChangeEvent, camp,
                      static_cast<float>(ArgOf<HVSpellAffectArgsOfManaRecover>(affect).Amount), source);
                break;
            case HVSpellAffectType::CampBuff:
                // AddCampBuff takes the source by reference, so it needs a real one. A source that
                // has left the field is passed over silently; one that is still there but is no
                // entity unit is logged.
                if (source) {
                    _buffManager.AddCampBuff(camp, ArgOf<HVSpellAffectArgsOfBuff>(affect).BuffId, affect.Level,
                                             call.AffectRatio, *source);
                } else if (FindUnit(call.SrcUnitUid)) {
                    Logger->Error("[HVBattleField.OnSpellEffectByAffectData] generatorEntityUnit null @ srcUid = {0}",
                                  call.SrcUnitUid);
                }
                break;
            case HVSpellAffectType::DeploySpellCard: {
                const auto& argument = ArgOf<HVSpellAffectArgsOfDeploySpellCard>(affect);
                HVAutoDeployInfoData deploy(camp, argument.CardId, argument.CardLevel, call.Pos);
                deploy.DeployInitPosType = argument.InitPosType;
                deploy.DelaySecs = argument.DelaySecs;
                if (argument.CardId == static_cast<int32_t>(HVCardId::DeployMonsterCard)) {
                    // No unit is passed, so a record that takes anything from a unit yields null
                    // and the order carries no custom data.
                    deploy.CustomData = GenAutoDeployCustomData(affect, nullptr);
                }
                SetAutomaticDeploy(std::move(deploy));
                break;
            }
            case HVSpellAffectType::UnlockTerritory:
                UnlockTerritory(ArgOf<HVSpellAffectArgsOfUnlockTerritory>(affect).TargetGrid, call, camp);
                break;
            default: break;  // what only concerns units
        }
    }
}

void HVBattleField::UnlockTerritory(HVTargetCampType targetGrid, const SpellAffectCall& call, HVCamp camp) {
    if (!call.AoeRange) return;
    const bool isRectangle = call.AoeRange->OwnRangeType == HVAffectRangeType::Rectangle;
    if (!isRectangle && call.AoeRange->OwnRangeType != HVAffectRangeType::Circle) return;
    // A rectangle gives its full side: an Arg1 of 6 becomes a radius of 3, while a circle's Arg1
    // is already the radius.
    const float radius = isRectangle ? call.AoeRange->Arg1 * 0.5f : call.AoeRange->Arg1;
    const auto camps = HVUtility::JudgeSpellTargetCamps(targetGrid, camp);
    SetGridByAction(call.Pos, HVUtility::GenTerritoryCover(radius), 1.0f, [&](HVGridPos cell) {
        for (const HVCamp owner : camps)
            UnfixLineGrid(cell, owner);
    });
}

}  // namespace Tavro::Gameplay::Halvane
