/*
 * Keeps track of the slots that still await their content and fills those whose units overlap the
 * mask. While the component is enabled, each scroll event starts a pass over the pending slots;
 * derived lists start passes too, after marking slots. The mask's world bounds must be measured
 * before a pass can test against them, so an earlier request is only noted and made good through
 * RunOwedPass. What a unit shows is left to the derived class, through FillUnit.
 */
#include "ui/lists/ui_scroll_group_core.h"

#include <algorithm>
#include <numeric>

#include "engine/canvas/layout_queue.h"
#include "engine/canvas/mask.h"
#include "engine/canvas/scroll_view.h"

namespace Tavro::Gameplay::Halvane {

bool UIScrollGroupCore::CheckParts() {
    const char* missing = !_uiScroll ? "scroll" : !Group() ? "group" : nullptr;
    if (!missing && !_uiScroll->Viewport().Object().Get<Engine::Mask>()) missing = "mask";
    if (missing) {
        Logger().Error("[{0}.Awake] Missing ui {1}.", _name, missing);
        return false;
    }
    _scrollMask = &_uiScroll->Viewport();
    return true;
}

bool UIScrollGroupCore::IsValid() const {
    const char* problem = !_uiScroll    ? "Missing ui scroll."
                          : !Group()    ? "Missing ui group."
                          : !HasSlots() ? "info list is not initialized."
                                        : nullptr;
    if (problem) Logger().Error("[{0}.IsValid] {1}", _name, problem);
    return !problem;
}

void UIScrollGroupCore::OnEnable() {
    if (_uiScroll) _uiScroll->OnValueChanged.Add(this, &UIScrollGroupCore::OnScrolled);
}

void UIScrollGroupCore::OnDisable() {
    if (_uiScroll) _uiScroll->OnValueChanged.Remove(this, &UIScrollGroupCore::OnScrolled);
}

// Takes two opposite corners, the lowest and the highest on both axes. Without a mask it still
// counts as measured, with the bounds left at zero.
void UIScrollGroupCore::MeasureMask() {
    _isMeasured = true;
    if (!_scrollMask) return;
    const auto corners = _scrollMask->WorldCorners();
    _lowerBounds = corners[0];
    _upperBounds = corners[2];
}

// Two spans meet when each starts no later than the other ends. With a mask from 0 to 100, a unit
// from 100 to 150 counts, one from 101 to 150 doesn't.
bool UIScrollGroupCore::Overlaps(const Engine::Rectangle& unit, int axis) const {
    const auto corners = unit.WorldCorners();
    return _lowerBounds[axis] <= corners[2][axis] && _upperBounds[axis] >= corners[0][axis];
}

bool UIScrollGroupCore::IsInView(int unitIndex) const {
    const UIUnit* unit = IsValid() ? Group()->FindUnit(unitIndex) : nullptr;
    const auto* place = unit ? unit->Object().Get<Engine::Rectangle>() : nullptr;
    return place && Overlaps(*place, 0) && Overlaps(*place, 1);
}

void UIScrollGroupCore::MarkPending(int slot) {
    if (std::ranges::count(_refreshIdList, slot) == 0) _refreshIdList.push_back(slot);
}

// A count of 3 leaves 0, 1, 2 pending; zero or less leaves nothing.
void UIScrollGroupCore::ResetPending(int count) {
    _refreshIdList.resize(static_cast<size_t>(std::max(count, 0)));
    std::iota(_refreshIdList.begin(), _refreshIdList.end(), 0);
}

void UIScrollGroupCore::RefreshPass() {
    if (!IsValid() || _refreshIdList.empty()) return;
    // With both flags off no bounds are needed, so the pass goes ahead even before the measuring.
    if (!_isMeasured && (_loadInViewVertical || _loadInViewHorizontal)) {
        _owesPass = true;
        return;
    }
    // Runs over a copy, because the loop erases from the list itself. Slots out of view stay
    // pending for a later pass.
    for (const int slot : std::vector(_refreshIdList)) {
        UIUnit* unit = Group()->FindUnit(slot + 1);
        const auto* place = unit ? unit->Object().Get<Engine::Rectangle>() : nullptr;
        if (!unit) {
            Logger().Error("[{0}.OnScrolled] Missing ui element with index: {1}", _name, slot + 1);
        } else if (!place) {
            Logger().Error("[{0}.OnScrolled] Missing rect transform for: {1}", _name, unit->Object().Name());
        } else if ((!_loadInViewHorizontal || Overlaps(*place, 0)) && (!_loadInViewVertical || Overlaps(*place, 1))) {
            // Erased before the fill, so that a slot marked again during FillUnit stays pending.
            // If a nested pass has already taken it, nothing is erased and it isn't filled twice.
            if (std::erase(_refreshIdList, slot) > 0) FillUnit(*unit, slot);
        }
    }
}

void UIScrollGroupCore::LayOutAndRefresh() {
    // The overlap test reads the units' corners, which are out of date until the layout has placed
    // new units.
    if (_uiScroll && _uiScroll->Content()) Engine::RebuildLayout(_uiScroll->Content()->Object());
    RefreshPass();
}

void UIScrollGroupCore::RunOwedPass() {
    if (std::exchange(_owesPass, false)) LayOutAndRefresh();
}

void UIScrollGroupCore::Describe(Engine::Type<UIScrollGroupCore>& type) {
    type.Fields(TAVRO_MEMBERS(UIScrollGroupCore, _uiScroll, _loadInViewVertical, _loadInViewHorizontal));
}

}  // namespace Tavro::Gameplay::Halvane
