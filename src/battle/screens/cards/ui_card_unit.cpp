/*
 * Runs the wipe on a card's mask. ShowMask sets the fill from the player's energy, and
 * OnLateUpdate then lowers it each frame at a speed that all cards share. Between two calls of
 * ShowMask the wipe is an estimate and doesn't read the energy again.
 */
#include "battle/screens/cards/ui_card_unit.h"

#include "battle/session/battle_agent.h"
#include "engine/canvas/canvas_image.h"

namespace Tavro::Gameplay::Halvane {

namespace {

struct EnergyRecovery {
    float Speed = 1, Rate = 1;
    static EnergyRecovery& Current() { return Engine::Game::Current().System<EnergyRecovery>(); }
};

float OwnEnergy() {
    const HVPlayerBattleStatus* status = HVBattleAgent::Instance().PlayerBattleInfoData();
    return status ? status->FloatMana() : 0;
}

}  // namespace

void UICardUnit::SetRecoverySpeed(float speed) { EnergyRecovery::Current().Speed = speed; }
void UICardUnit::SetRecoveryRate(float rate) { EnergyRecovery::Current().Rate = rate; }

void UICardUnit::ShowMask(bool show, int cdmax) {
    // Read before the base call changes the mask, so that OnReady fires only on the step from
    // shown to hidden.
    const bool wasShown = CardMask().IsActiveSelf();
    UIUnit::ShowMask(show, cdmax);
    _cdmax = cdmax;
    if (show) {
        const auto cost = static_cast<float>(cdmax);
        _cooldownimg = CardMask().Get<Engine::CanvasImage>();
        // With cost 4 and 1 energy the fill is (4 - 1) / 4 = 0.75. A cost below 1 fills it whole,
        // without dividing.
        _cooldownimg->SetFillAmount(cdmax >= 1 ? (cost - OwnEnergy()) / cost : 1);
    } else if (wasShown) {
        OnReady(this);
    }
}

void UICardUnit::OnLateUpdate() {
    if (!IsMask() || !_cooldownimg || _cdmax <= 0) return;
    const auto& recovery = EnergyRecovery::Current();
    const float regained = Foundation::Clock::Current().DeltaTime() * recovery.Speed * recovery.Rate;
    _cooldownimg->SetFillAmount(_cooldownimg->FillAmount() - regained / static_cast<float>(_cdmax));
}

}  // namespace Tavro::Gameplay::Halvane
