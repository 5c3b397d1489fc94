#pragma once

#include <vector>

#include "battle/session/hand/hand_views.h"
#include "ui/view/ui_base.h"

namespace Tavro::Engine {
class GridLayout;
class ParticleSystem;
class Slider;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// The energy bar. It fills by itself only until somebody pauses it; in a battle the ticks fill it.
class UIEnergyBar : public UIHelper, public IUIEnergy {
public:
    void Start() override;

    int32_t MaxValue() const override { return _maxValue; }
    void SetMaxValue(int32_t value) override;
    float CurrentEnergy() const override { return _currentEnergy; }
    void SetCurrentEnergy(float value) override;
    float Speed() const override { return _baseSpeed; }
    void SetSpeed(float value) override { _baseSpeed = value; }
    float SpeedFactor() const override { return _speedFactor; }
    void SetSpeedFactor(float value) override { _speedFactor = value; }
    void Use(int32_t useValue) override;
    void Pause(bool pause) override { _enable = !pause; }
    bool IsPause() const override { return !_enable; }

    /// Whether it fills by itself.
    bool Enable() const { return _enable; }
    void SetEnable(bool enable) { _enable = enable; }

    /// The scene wires the slider of the whole energy to this.
    void ValueChang(float changValue) { OnValueChange(static_cast<int32_t>(changValue)); }
    void ShowCurrentPercent();

    static void Describe(Engine::Type<UIEnergyBar>& type);

private:
    void OnUpdate() override;
    void SliderBarSetting();
    void ShowCurrentValue();

    Engine::Ref<Engine::Slider> _energyValueSlider, _energyCurrentSlider;  // the whole part, and all of it
    Engine::Ref<Engine::Text> _energyValueText;
    int32_t _maxValue = 10;
    float _currentEnergy = 5, _speedFactor = 1, _baseSpeed = 0;
    bool _enable = true;
};

/// Lines between the cells of a bar that is drawn in one piece.
class UIEnergyBarGrid : public Engine::Component {
public:
    float LineWidth = 5, LineHeight = 40;

    void SetGridCount(int gridCount);

    static void Describe(Engine::Type<UIEnergyBarGrid>& type);

private:
    void OnCreate() override;

    Engine::Asset<Engine::Template> _linePrefab;
    std::vector<Engine::Ref<Engine::SceneObject>> _lineList;
    Engine::Ref<Engine::GridLayout> _gridLayout;
    float _objWidth = 10;
};

/// Sparks for the cells that are spent, and for a bar that is full. It stands on the bar's object.
class UIEnergyBarEffectController : public Engine::Component {
public:
    void SwitchEnergyFullBreath(bool isEnable);
    /// Cells without an effect are skipped.
    void PlayUseEffect(int index, int count);
    void PlayEnergyFullEffect();

    static void Describe(Engine::Type<UIEnergyBarEffectController>& type);

private:
    void OnStart() override;
    void OnValueChange(int32_t value);

    std::vector<Engine::Ref<Engine::ParticleSystem>> _useEffects;
    Engine::Ref<Engine::ParticleSystem> _energyFullEffect, _energyFullBreathEffect;
    std::string _energyFullAudio;
    Engine::Ref<UIEnergyBar> _energyBar;
    float _preEnergyValue = 0;
};

}  // namespace Tavro::Gameplay::Halvane
