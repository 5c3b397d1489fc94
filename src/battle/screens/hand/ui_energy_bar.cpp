/*
 * Counts the player's energy up over time and shows it, with dividing lines and effects.
 * UIEnergyBar holds the value and writes it to two sliders, one exact and one in whole points.
 * UIEnergyBarGrid rebuilds its lines for a number of cells. UIEnergyBarEffectController sits on
 * the bar's object, follows its OnValueChange and compares each value with the one before to tell
 * spending from filling up.
 */
#include "battle/screens/hand/ui_energy_bar.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/layout_group.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text.h"
#include "engine/core/template.h"
#include "engine/render/particle_system.h"
#include "foundation/clock.h"
#include "media/audio/audio_manager.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Stops first, so that an effect that is still running begins again.
void Replay(const Engine::Ref<Engine::ParticleSystem>& effect) {
    if (!effect) return;
    effect->Stop();
    effect->Play();
}

}  // namespace

void UIEnergyBar::Describe(Engine::Type<UIEnergyBar>& type) {
    using Self = UIEnergyBar;
    type.Inherit<UIHelper>();
    type.Required(TAVRO_MEMBERS(Self, _energyValueSlider, _energyCurrentSlider));
    type.Fields(TAVRO_MEMBERS(Self, _energyValueText, _maxValue, _currentEnergy, _speedFactor, _baseSpeed, _enable));
    type.Operation("ValueChang", &Self::ValueChang);
}

void UIEnergyBar::Start() {
    // The ranges go first, so that the values below are set against the right limits.
    SliderBarSetting();
    ShowCurrentValue();
    ShowCurrentPercent();
}

void UIEnergyBar::OnUpdate() {
    if (!_enable) return;
    // At base speed 0.5 and factor 2, a frame of 0.1 seconds gains 0.1 energy.
    const float gained = Foundation::Clock::Current().DeltaTime() * _baseSpeed * _speedFactor;
    // The cap is applied here, as SetCurrentEnergy takes a value as it is. It also brings the
    // energy down after the maximum was lowered.
    SetCurrentEnergy(std::min(_currentEnergy + gained, static_cast<float>(_maxValue)));
}

void UIEnergyBar::SetMaxValue(int32_t value) {
    _maxValue = value;
    SliderBarSetting();
}

void UIEnergyBar::SetCurrentEnergy(float value) {
    _currentEnergy = value;
    ShowCurrentPercent();
    ShowCurrentValue();
}

void UIEnergyBar::Use(int32_t useValue) {
    const auto cost = static_cast<float>(useValue);
    // All or nothing: a cost of 5 at 4.9 energy changes nothing.
    if (cost <= _currentEnergy) SetCurrentEnergy(_currentEnergy - cost);
}

void UIEnergyBar::SliderBarSetting() {
    _energyValueSlider->SetRange(0, static_cast<float>(_maxValue));
    _energyCurrentSlider->SetRange(0, static_cast<float>(_maxValue));
}

void UIEnergyBar::ShowCurrentPercent() { _energyCurrentSlider->SetValue(_currentEnergy); }

void UIEnergyBar::ShowCurrentValue() {
    // At 3.7 energy the text and this slider show 3, while the other slider stands at 3.7.
    UISafeSet::SetText(_energyValueText, static_cast<int32_t>(_currentEnergy));
    _energyValueSlider->SetValue(std::trunc(_currentEnergy));  // last: a listener may spend energy
}

// --- The lines ---

void UIEnergyBarGrid::Describe(Engine::Type<UIEnergyBarGrid>& type) {
    type.Fields(TAVRO_MEMBERS(UIEnergyBarGrid, LineWidth, LineHeight));
    type.Required(TAVRO_MEMBERS(UIEnergyBarGrid, _linePrefab));
    type.Operation("SetGridCount", &UIEnergyBarGrid::SetGridCount);
}

void UIEnergyBarGrid::OnCreate() {
    _gridLayout = Object().Get<Engine::GridLayout>();
    if (!_gridLayout) _gridLayout = Object().AddComponent<Engine::GridLayout>();
    // Measured once; SetGridCount spaces its lines by this width even if the object is resized
    // later.
    _objWidth = Engine::Rectangle::Of(Object()).Width();
}

void UIEnergyBarGrid::SetGridCount(int gridCount) {
    // The list is emptied before the old lines are destroyed, and lines that are already gone are
    // skipped.
    for (const auto& line : std::exchange(_lineList, {})) {
        if (line) line->Destroy();
    }
    if (gridCount < 2) return;
    // Lines stand only between cells, so 5 cells take 4 of them.
    for (int i = 1; i < gridCount; ++i)
        _lineList.emplace_back(_linePrefab->Clone(&Object()));

    auto padding = _gridLayout->Padding();
    padding.x = 2 * std::trunc(LineWidth);
    _gridLayout->SetPadding(padding);
    _gridLayout->SetCellSize({LineWidth, LineHeight});
    const auto cells = static_cast<float>(gridCount);
    // What the lines leave of the width is shared among the cells: width 100, 5 cells and lines of
    // 2 give (100 - 8) / 5 = 18.4 between lines.
    _gridLayout->SetSpacing({(_objWidth - (cells - 1) * LineWidth) / cells, 0});
}

// --- The effects ---

void UIEnergyBarEffectController::Describe(Engine::Type<UIEnergyBarEffectController>& type) {
    using Self = UIEnergyBarEffectController;
    type.Fields(TAVRO_MEMBERS(Self, _useEffects, _energyFullEffect, _energyFullBreathEffect, _energyFullAudio));
}

void UIEnergyBarEffectController::OnStart() {
    _energyBar = Object().Get<UIEnergyBar>();
    if (!_energyBar) return;
    _energyBar->OnValueChange.Add(this, &UIEnergyBarEffectController::OnValueChange);
    // Gives the first change something to be compared with. Unlike later values it may carry a
    // fraction.
    _preEnergyValue = _energyBar->CurrentEnergy();
    SwitchEnergyFullBreath(false);
}

void UIEnergyBarEffectController::OnValueChange(int32_t value) {
    const auto now = static_cast<float>(value), full = static_cast<float>(_energyBar->MaxValue());
    const float before = std::exchange(_preEnergyValue, now);
    // Leaving the full state ends the breathing, before the effects of the drop are played.
    if (before == full && before != now) SwitchEnergyFullBreath(false);
    if (now < before) {
        // A drop from 7 to 4 plays cells 4, 5 and 6. A first drop from 3.7 to 3 has a count of 0
        // and plays none.
        PlayUseEffect(value, static_cast<int>(before) - value);
    } else if (now == full) {
        PlayEnergyFullEffect();
        SwitchEnergyFullBreath(true);
    }
}

void UIEnergyBarEffectController::SwitchEnergyFullBreath(bool isEnable) {
    if (!_energyFullBreathEffect) return;
    isEnable ? _energyFullBreathEffect->Play() : _energyFullBreathEffect->Stop();
}

void UIEnergyBarEffectController::PlayUseEffect(int index, int count) {
    // Both ends are cut to the list, so a bar with more points than effects plays those that
    // exist.
    const int end = std::min(index + count, static_cast<int>(_useEffects.size()));
    for (int cell = std::max(index, 0); cell < end; ++cell)
        Replay(_useEffects[static_cast<size_t>(cell)]);
}

void UIEnergyBarEffectController::PlayEnergyFullEffect() {
    Replay(_energyFullEffect);
    if (!_energyFullAudio.empty()) Framework::AudioManager::Instance()->PlayOneShot(_energyFullAudio);
}

}  // namespace Tavro::Gameplay::Halvane
