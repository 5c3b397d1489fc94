#pragma once

#include <optional>

#include "battle/session/hand/hand_views.h"
#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

class HVPlayerBattleStatus;

/// Holds the numbers of an energy bar where there is none to be seen.
class DefaultUIEnergyBar final : public IUIEnergy {
public:
    int32_t MaxValue() const override { return _maxValue; }
    void SetMaxValue(int32_t value) override { _maxValue = value; }
    float CurrentEnergy() const override { return _currentEnergy; }
    void SetCurrentEnergy(float value) override { _currentEnergy = value; }
    float Speed() const override { return _speed; }
    void SetSpeed(float value) override { _speed = value; }
    float SpeedFactor() const override { return _speedFactor; }
    void SetSpeedFactor(float value) override { _speedFactor = value; }
    void Use(int32_t) override {}
    void Pause(bool) override {}
    bool IsPause() const override { return false; }

private:
    int32_t _maxValue = 0;
    float _currentEnergy = 0, _speed = 0, _speedFactor = 0;
};

/// The player's energy as the screen shows it. The numbers are those of its view.
class Energy {
public:
    void Init(IUIEnergy* view) { _energyUI = view; }
    void Init(IUIEnergy* view, int32_t max, float speed, float factor);

    float CurrentValue() const { return View().CurrentEnergy(); }
    void SetCurrentValue(float value) { View().SetCurrentEnergy(value); }
    int32_t MaxEnergy() const { return View().MaxValue(); }
    void SetMaxEnergy(int32_t value) { View().SetMaxValue(value); }
    float Speed() const { return View().Speed(); }
    void SetSpeed(float value) { View().SetSpeed(value); }
    float SpeedFactor() const { return View().SpeedFactor(); }
    void SetSpeedFactor(float value) { View().SetSpeedFactor(value); }
    bool Pause() const { return View().IsPause(); }
    void SetPause(bool pause) { View().Pause(pause); }
    void UseEnergy(int32_t value) { View().Use(value); }

private:
    IUIEnergy& View() const { return _energyUI ? *_energyUI : _withoutView; }

    Foundation::Ref<IUIEnergy> _energyUI;
    mutable DefaultUIEnergyBar _withoutView;
};

/// After a tick: the energy as the status has it, and the pace, also that of the cards' masks. A factor of 10000 is
/// normal.
void ShowEnergyOfTick(Energy& energy, const HVPlayerBattleStatus& status, float regenFactor);

/// Takes an energy bar over for a battle, in which the ticks fill it and not its own clock.
class EnergyController {
public:
    void Init(IUIEnergy* energyUI, int32_t max, float speed, float factor);
    void Release();
    void UseCard(const ICard& card);

    /// None before Init and after Release.
    std::optional<Halvane::Energy> Energy;
    Foundation::Ref<IUIEnergy> EnergyUI;
};

/// The buttons of a scene in which an energy bar is tried out.
class SampleManager : public Engine::Component {
public:
    void SetStyle(int32_t gridCount) { EnergyBar->SetMaxValue(gridCount); }
    void SetSpeed(float speed) { EnergyBar->SetSpeed(speed); }
    void SetSpeedFactor(float factor) { EnergyBar->SetSpeedFactor(factor); }
    void RunOrPause() { EnergyBar->Pause(!EnergyBar->IsPause()); }
    void Use(int32_t value) { EnergyBar->Use(value); }
    static void Describe(Engine::Type<SampleManager>& type);

    Engine::Ref<IUIEnergy> EnergyBar;
};

}  // namespace Tavro::Gameplay::Halvane
