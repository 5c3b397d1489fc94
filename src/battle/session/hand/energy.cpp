#include "battle/session/hand/energy.h"

#include "battle/screens/cards/ui_card_unit.h"
#include "battle/session/battle_agent.h"
#include "engine/core/type_registry.h"
#include "ui/cards/card.h"

namespace Tavro::Gameplay::Halvane {

void Energy::Init(IUIEnergy* view, int32_t max, float speed, float factor) {
    // The view comes first, since the setters below write through it.
    Init(view);
    SetMaxEnergy(max);
    SetSpeed(speed);
    SetSpeedFactor(factor);
}

void ShowEnergyOfTick(Energy& energy, const HVPlayerBattleStatus& status, float regenFactor) {
    // Thousandths per tick become whole energy per second: 50 per tick at a step of 0.1 s would
    // give 50 / 0.1 / 1000 = 0.5. The cast keeps the division in floating point.
    const float speed =
        static_cast<float>(HVPlayerBattleStatus::MiniManaRegenPerTick()) / BattleRules::WorldStepDeltaSec / 1000;
    const float factor = regenFactor / BattleRules::ManaRegenFactorNormal;
    energy.SetSpeed(speed);
    energy.SetSpeedFactor(factor);
    energy.SetCurrentValue(status.FloatMana());
    UICardUnit::SetRecoverySpeed(speed);
    UICardUnit::SetRecoveryRate(factor);
}

void EnergyController::Init(IUIEnergy* energyUI, int32_t max, float speed, float factor) {
    EnergyUI = energyUI;
    Energy.emplace().Init(energyUI, max, speed, factor);
    Energy->SetPause(true);
}

void EnergyController::Release() {
    // Paused while Energy still holds the view.
    if (Energy) Energy->SetPause(true);
    Energy.reset();
    EnergyUI = nullptr;
}

void EnergyController::UseCard(const ICard& card) {
    if (Energy) Energy->UseEnergy(card.Cost);
}

void SampleManager::Describe(Engine::Type<SampleManager>& type) {
    type.Required(TAVRO_MEMBERS(SampleManager, EnergyBar));
    type.Operation("SetStyle", &SampleManager::SetStyle).Operation("SetSpeed", &SampleManager::SetSpeed);
    type.Operation("SetSpeedFactor", &SampleManager::SetSpeedFactor).Operation("Use", &SampleManager::Use);
    type.Operation("RunOrPause", &SampleManager::RunOrPause);
}

}  // namespace Tavro::Gameplay::Halvane
