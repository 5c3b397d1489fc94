/*
 * Feeds a unit's state into the parts of its status bar and draws the hit point bar.
 * UIStatusBarHelper holds the unit between Init and Release and pushes its values to each part in
 * every frame. UIStatusHPBar starts collapsed and opens a slider once its value leaves the
 * maximum. Changes to hit points only set a flag; the dividing lines are then redone in the bar's
 * own OnUpdate.
 */
#include "battle/views/status/status_bar.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane::UI {

using Engine::Rectangle;

// ---- UIStatusBarHelper

const std::vector<Engine::Ref<IUIStatusBarable>>& UIStatusBarHelper::StatusObjects() {
    // The parts are collected once and kept, so one added later is not seen. Inactive ones count
    // too, because a released bar has its object switched off.
    if (_statusObjects.empty()) {
        const auto parts = Object().GetAllInChildren<IUIStatusBarable>(/*includeInactive=*/true);
        _statusObjects.assign(parts.begin(), parts.end());
    }
    return _statusObjects;
}

void UIStatusBarHelper::Init(IStatusInitable& unit) {
    StatusInfo = &unit;
    for (const auto& part : StatusObjects())
        part->Init(unit.Level(), unit.MaxHP(), unit.MaxRemainTime(), unit.ShieldActive(), unit.Radius());
}

void UIStatusBarHelper::Release() {
    for (const auto& part : StatusObjects())
        part->Release();
    StatusInfo = nullptr;
}

// Holds only until the next OnUpdate, which sets the unit's own state again.
void UIStatusBarHelper::SetShieldActive(bool active) {
    for (const auto& part : StatusObjects())
        part->SetShieldActive(active);
}

void UIStatusBarHelper::OnUpdate() {
    const IStatusInitable* unit = StatusInfo.Get();
    // Without a unit the parts keep their last values.
    if (!unit) return;
    for (const auto& part : StatusObjects()) {
        // Each range goes before its value, because SetHP and SetTime compare the value with the
        // limits at once.
        part->SetHPRange(unit->MaxHP(), 0);
        part->SetHP(unit->HP());
        part->SetTimeRange(unit->MaxRemainTime(), 0);
        part->SetTime(unit->RemainTime());
        part->SetShieldActive(unit->ShieldActive());
    }
}

// ---- UIStatusHPBar

void UIStatusHPBar::RangeInfo::Describe(Engine::Type<RangeInfo>& type) {
    type.Fields(TAVRO_MEMBERS(RangeInfo, Range, SliderSize, HPSprite, TimeSprite));
}

void UIStatusHPBar::Describe(Engine::Type<UIStatusHPBar>& type) {
    using Self = UIStatusHPBar;
    type.Required(TAVRO_MEMBERS(Self, _levelText, _shieldImage, _hpSlider, _hpImage, _timeSlider, _timeImage,
                                _lineImage, _layoutGroup));
    type.Fields(TAVRO_MEMBERS(Self, _unitHP, _rangeInfos));
}

void UIStatusHPBar::OnCreate() {
    // Taken before Collapse sets the size to 0. It serves until SetRange finds an entry that fits.
    _sliderSizeCache = Rectangle::Of(Object()).Size();
    _lineImage->SetEnabled(false);
    _lineImage->Object().SetActive(false);  // or it would take a share of the row
}

// Both values start at their maximum, so no slider opens yet. A maxTime of 0 makes an empty range,
// which CheckVisible ignores, so such a unit gets no time slider.
void UIStatusHPBar::Init(int level, float maxHP, float maxTime, bool shieldActive, float range) {
    SetRange(range);
    SetLevel(level);
    SetHPRange(maxHP, 0);
    SetHP(maxHP);
    SetTimeRange(maxTime, 0);
    SetTime(maxTime);
    SetShieldActive(shieldActive);
    Collapse();
    // The only place that switches the bar on again after CheckVisible or Release has switched it
    // off.
    Object().SetActive(true);
}

void UIStatusHPBar::Release() {
    // Comes first, so the resets below are not seen.
    Object().SetActive(false);
    Collapse();
    SetShieldActive(false);
    SetTimeRange(0, 0);
    SetHPRange(0, 0);
    SetLevel(0);
    SetRange(0);
}

void UIStatusHPBar::Collapse() {
    _hpSlider->Object().SetActive(false);
    _timeSlider->Object().SetActive(false);
    Rectangle::Of(Object()).SetSize(Engine::Vec2(0));
}

void UIStatusHPBar::SetLevel(int level) { _levelText->SetContent(std::to_string(level)); }

void UIStatusHPBar::SetRange(float range) {
    // The comparison is strict: with entries for 0.5 and 1, a radius of 0.5 takes the second. A
    // radius of 1 finds none and keeps the look set before. The entries must be in rising order
    // for this to pick the closest.
    const auto info = std::ranges::find_if(_rangeInfos, [&](const RangeInfo& each) { return each.Range > range; });
    if (info == _rangeInfos.end()) return;
    _sliderSizeCache = info->SliderSize;
    _hpImage->SetSprite(info->HPSprite);
    _timeImage->SetSprite(info->TimeSprite);
}

void UIStatusHPBar::SetHPRange(float maxHP, float minHP) {
    // The helper calls this in every frame; without the check the lines would be redone each time.
    if (maxHP == _hpSlider->Max() && minHP == _hpSlider->Min()) return;
    _hpSlider->SetRange(minHP, maxHP);
    _isLineAnchorDirty = true;
}

void UIStatusHPBar::SetHP(float hp) {
    const float before = _hpSlider->Value();
    _hpSlider->SetValue(hp);
    if (_hpSlider->Value() != before) _isLineAnchorDirty = true;
    CheckVisible(*_hpSlider, *_timeSlider);
}

void UIStatusHPBar::SetTimeRange(float maxTime, float minTime) {
    if (maxTime != _timeSlider->Max() || minTime != _timeSlider->Min()) _timeSlider->SetRange(minTime, maxTime);
}

void UIStatusHPBar::SetTime(float time) {
    _timeSlider->SetValue(time);
    CheckVisible(*_timeSlider, *_hpSlider);
}

void UIStatusHPBar::SetShieldActive(bool active) { _shieldImage->Object().SetActive(active); }

// An empty range decides nothing. A value at the minimum hides the whole bar, not just its slider.
// With a range of 0 to 100, 99 opens the slider, and going back to 100 does not close it.
void UIStatusHPBar::CheckVisible(Engine::Slider& slider, const Engine::Slider& other) {
    if (slider.Min() >= slider.Max()) return;
    if (slider.Value() <= slider.Min()) return Object().SetActive(false);
    if (slider.Value() >= slider.Max() || slider.Object().IsActiveSelf()) return;
    auto& own = Rectangle::Of(Object());
    // The first slider to open sets the width and leaves the height that Collapse set, 0; the
    // second brings the full height.
    own.SetSize({_sliderSizeCache.x, other.Object().IsActiveSelf() ? _sliderSizeCache.y : own.Height()});
    slider.Object().SetActive(true);
}

void UIStatusHPBar::OnUpdate() {
    // Clears the flag while reading it, so several changes within a frame cost one pass.
    if (!std::exchange(_isLineAnchorDirty, false)) return;
    UpdateLineObjects();
    if (_hpSlider->IsActiveAndEnabled()) UpdateLineImages();
}

// Counts whole amounts: unless the cap is lower, 250 hit points in units of 100 give 2. Negative
// hit points give 0, and the first check keeps a unit of 0 out of the division.
int UIStatusHPBar::LinesWithin(float hp) const {
    if (_hpSlider->Max() <= 0 || _unitHP <= 0) return 0;
    return static_cast<int>(std::min(std::max(hp / _unitHP, 0.0f), _hpSlider->Max() / _lineImage->Rectangle().Width()));
}

void UIStatusHPBar::UpdateLineObjects() {
    // The lines are spread over the whole amounts; what is left over stays free at the right.
    const float maxHP = _hpSlider->Max();
    // With a maximum of 250 and units of 100, 50 are left over, a share of 0.2; a bar 60 wide then
    // keeps 12 free.
    const float rest = maxHP > 0 && _unitHP > 0 ? std::fmod(maxHP, _unitHP) / maxHP : 0;
    const Engine::Padding padding(0, 0, std::nearbyint(Rectangle::Of(Object()).Width() * rest), 0);
    if (padding != _layoutGroup->Padding()) _layoutGroup->SetPadding(padding);

    _lineCount = LinesWithin(maxHP);
    // Copies are only ever added. Going from five lines to two switches three off below and keeps
    // them for later.
    while (std::ssize(_lineObjectCache) < _lineCount) {
        const Engine::SceneObject& pattern = _lineImage->Object();
        _lineObjectCache.emplace_back(pattern.Clone(pattern.Parent())->Get<Engine::CanvasImage>());
    }
    for (int i = 0; const auto& line : _lineObjectCache)
        line->Object().SetActive(i++ < _lineCount);
}

void UIStatusHPBar::UpdateLineImages() {
    const float hp = _hpSlider->Value();
    // At 250 hit points in units of 100 two lines are lit. At 200 the second would sit on the edge
    // of the fill, so only one is.
    const int lit = LinesWithin(hp) - (std::fmod(hp, _unitHP) == 0 ? 1 : 0);  // none at the very edge of the fill
    // Unlit lines lose their image but keep their active object and so their place in the row; the
    // others do not shift.
    for (int i = 0; i < _lineCount; ++i)
        _lineObjectCache[static_cast<size_t>(i)]->SetEnabled(i < lit);
}

}  // namespace Tavro::Gameplay::Halvane::UI
