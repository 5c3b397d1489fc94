/*
 * Paints the battlefield's mask in two looks, covered and free, both taken from
 * BattleFieldBuilderConfig. Open first locks whole rows by the placement type, then sets the look
 * of each owner's cells by the territory type, and shows the mask if either step covered
 * something. Close only switches the mask off and leaves the painted looks for the next Open to
 * replace.
 */
#include "battle/views/markers/deploy_mask.h"

#include "battle/session/battle_agent.h"
#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/field_config.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

namespace {

struct MaskLook {
    Engine::Colour32 Color;
    int32_t UvId;

    static MaskLook Of(bool isCovered) {
        const auto& config = BattleFieldBuilderConfig::Instance();
        if (isCovered) return {Engine::Colour32(config.TargetColor), config.TargetUvId};
        return {Engine::Colour32(config.InitialColor), config.InitialUvId};
    }
};

// Open and Close ask this first, which lets the helpers here use the builder's instance without a
// check.
bool HasDeployMask() {
    return BattleFieldBuilder::Instance() && HVBattleAgent::Instance().OwnerCamp != HVCamp::Obeserver;
}

// Player2 counts from the last row; the other camps count from row 0.
int32_t GetStartRowIndex(HVCamp camp) { return camp == HVCamp::Player2 ? BattleRules::Get().GridYNum - 1 : 0; }

// Turns a count into an inclusive last row: 3 rows from 17 end at 19.
void LockMaskRows(int32_t first, int32_t count, MaskLook look) {
    BattleFieldBuilder::Instance()->ForceSetMaskGridsColor(first, first + count - 1, look.Color, look.UvId, true);
}

void SetHalfCourtMask(HVCamp camp, MaskLook look) {
    const int32_t half = BattleRules::Get().GridYNum / 2;
    // With 20 rows, Player1 starts at min(0, 10) and gets rows 0 to 9, while Player2 starts at
    // min(19, 10) and gets 10 to 19.
    LockMaskRows(std::min(GetStartRowIndex(camp), half), half, look);
}

void SetConservationAreaMask(HVCamp camp, MaskLook look) {
    const int32_t rows = BattleRules::Get().ConservationAreaRowNum, start = GetStartRowIndex(camp);
    // Player2's rows are counted back from the far edge: with 20 rows and an area of 3, start 19
    // becomes 17. Player1's start of 0 stays.
    LockMaskRows(start > rows ? start - rows + 1 : start, rows, look);
}

void SetMaskLook(HVGridValue value, MaskLook look) {
    BattleFieldBuilder::Instance()->SetMaskGridColor(value, look.Color);
    BattleFieldBuilder::Instance()->SetMaskGridUv(value, look.UvId);
}

void SetCampMaskColor(HVCamp camp, MaskLook look) {
    if (camp != HVCamp::Player1 && camp != HVCamp::Player2) return;
    // A camp's cells carry either of two grid values, and both must get the same look or its
    // ground would appear patchy.
    SetMaskLook(camp == HVCamp::Player1 ? HVGridValue::Player1 : HVGridValue::Player2, look);
    SetMaskLook(camp == HVCamp::Player1 ? HVGridValue::Player1Fixed : HVGridValue::Player2Fixed, look);
}

}  // namespace

void DeployMaskHelper::SetType(HVDeployInitPosType initPosType, HVDeployTerritoryType territoryType) {
    _initPosType = initPosType;
    _territoryType = territoryType;
}

void DeployMaskHelper::Open() const {
    if (!HasDeployMask()) return;
    // Each call paints as well as answers, so both must run before the results are joined; written
    // straight into the ||, a true from the first would skip the second.
    const bool limitsRows = SetMaskOfInitPosType();
    const bool limitsOwners = SetMaskOfTerritoryType();
    MessageSystem::MessageCmd::RefreshFieldColor.Broadcast();
    BattleFieldBuilder::Instance()->SwitchMask(limitsRows || limitsOwners);
}

void DeployMaskHelper::Close() const {
    if (HasDeployMask()) BattleFieldBuilder::Instance()->SwitchMask(false);
}

bool DeployMaskHelper::SetMaskOfInitPosType() const {
    const auto& agent = HVBattleAgent::Instance();
    // Rows locked for an earlier card are released before this card locks its own.
    BattleFieldBuilder::Instance()->UnlockAllMask();
    switch (_initPosType) {
        case HVDeployInitPosType::ConservationArea:
            SetConservationAreaMask(agent.PlayerCamp(), MaskLook::Of(false));
            SetConservationAreaMask(agent.EnemyCamp(), MaskLook::Of(true));
            return true;
        case HVDeployInitPosType::BackCourt: SetHalfCourtMask(agent.PlayerCamp(), MaskLook::Of(true)); return true;
        case HVDeployInitPosType::FrontCourt: SetHalfCourtMask(agent.EnemyCamp(), MaskLook::Of(true)); return true;
        default: return false;
    }
}

bool DeployMaskHelper::SetMaskOfTerritoryType() const {
    const auto& agent = HVBattleAgent::Instance();
    const bool needsOwn = _territoryType == HVDeployTerritoryType::OwnCamp;
    const bool needsEnemy = _territoryType == HVDeployTerritoryType::EnemyCamp;
    // Cells without an owner are covered under either limit, and a camp's cells when the other
    // camp's are needed. The looks are set even without a limit, which clears what an earlier card
    // covered.
    SetMaskLook(HVGridValue::None, MaskLook::Of(needsOwn || needsEnemy));
    SetCampMaskColor(agent.PlayerCamp(), MaskLook::Of(needsEnemy));
    SetCampMaskColor(agent.EnemyCamp(), MaskLook::Of(needsOwn));
    return needsOwn || needsEnemy;
}

}  // namespace Tavro::Gameplay::Halvane
