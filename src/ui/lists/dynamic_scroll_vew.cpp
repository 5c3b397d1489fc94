/*
 * Creates an object for every entry up front but announces each only when its row first comes into
 * view. Init clones and measures, RefreshBoundary turns the scroll position into a range of
 * indices, and AnnounceWindow reports those in it that are still due. Scrolling repeats the last
 * two steps; only a new Init makes announced entries due again.
 */
#include "ui/lists/dynamic_scroll_vew.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/layout_group.h"
#include "engine/canvas/layout_queue.h"
#include "engine/canvas/scroll_view.h"

namespace Tavro::Gameplay::Halvane {

void DynamicScrollCore::Init(int itemCount) {
    _scrollRect = Object().Get<Engine::ScrollView>();
    Engine::SceneObject& content = _scrollRect->Content()->Object();
    _itemCount = std::max(itemCount, 0);
    // Clones are kept when the count falls: the surplus is only switched off and serves a later,
    // longer list.
    while (std::cmp_less(_items.size(), _itemCount))
        _items.push_back(content.Child(0)->Clone(&content));
    for (size_t i = 0; i < _items.size(); ++i)
        _items[i]->SetActive(std::cmp_less(i, _itemCount));
    _itemsLoaded.assign(static_cast<size_t>(_itemCount), false);

    // Rows and corners are read from the layout, so it must be up to date before they are
    // measured.
    Engine::RebuildLayout(content);
    _rows = MeasureRows();
    RefreshBoundary();
    // The first time, the window starts at entry 0 whatever the boundary says, and the scroll
    // handler is hooked once. Later calls keep the computed window, as the view may be scrolled.
    if (!std::exchange(_hasInit, true)) {
        _windowStart = 0;
        _windowEnd = _visibleCount;
        _scrollRect->OnValueChanged.Add(this, &DynamicScrollCore::OnScrolled);
    }
    AnnounceWindow();
}

auto DynamicScrollCore::MeasureRows() const -> Rows {
    const Engine::SceneObject& content = _scrollRect->Content()->Object();
    const bool horizontal = _scrollRect->IsHorizontal();
    const int axis = horizontal ? 0 : 1;
    if (const auto* grid = content.Get<Engine::GridLayout>()) {
        const Engine::Padding& padding = grid->Padding();
        // One spacing is added because n cells have only n - 1 gaps. With width 310, paddings of
        // 10, cells of 90 and spacing 10, this gives 300 / 100 = 3 columns; without it, 2.9 would
        // be cut to 2.
        const float across = _scrollRect->Content()->Width() - padding.x - padding.z + grid->Spacing().x;
        const int fitting = static_cast<int>(across / (grid->CellSize().x + grid->Spacing().x));
        return {.ItemsEach = horizontal ? 1 : std::max(grid->ColumnCount() > 0 ? grid->ColumnCount() : fitting, 1),
                .Length = grid->CellSize()[axis] + grid->Spacing()[axis],
                .PaddingBefore = horizontal ? padding.x : padding.w,
                .PaddingAfter = horizontal ? padding.z : padding.y};
    }
    const auto* line = content.Get<Engine::LineLayout>();
    // The first child's size stands for every row, so entries in a line must be equally long.
    return {.Length = Engine::Rectangle::Of(*content.Child(0)).Size()[axis] + (line ? line->Spacing() : 0)};
}

void DynamicScrollCore::RefreshBoundary() {
    const Engine::Rectangle& mask = _scrollRect->Viewport();
    const auto corners = _scrollRect->Content()->WorldCorners();
    const Engine::Vec3 low = mask.Object().ToLocal(corners[0]), high = mask.Object().ToLocal(corners[2]);
    const Engine::Rect view = mask.Local();
    const bool horizontal = _scrollRect->IsHorizontal();

    // At least 1, so that an empty or unmeasured row can't cause a division by zero.
    const float length = std::max(_rows.Length, 1.0f);
    // Rounds down, so a row that is partly hidden still counts as in view.
    const auto wholeRows = [&](float hidden) { return static_cast<int>(std::max(hidden, 0.0f) / length); };
    const int before = wholeRows((horizontal ? view.X - low.x : high.y - view.Top()) - _rows.PaddingBefore);
    const int after = wholeRows((horizontal ? high.x - view.Right() : view.Y - low.y) - _rows.PaddingAfter);
    const int rowCount = (_itemCount + _rows.ItemsEach - 1) / _rows.ItemsEach;
    _visibleCount = static_cast<int>(std::ceil((horizontal ? view.Width : view.Height) / length)) * _rows.ItemsEach;
    // With 10 entries in threes there are (10 + 2) / 3 = 4 rows. If 2 are hidden before and 1
    // after, the window runs from 6 up to, not including, 9. With none hidden after, its end is
    // 12, which AnnounceWindow cuts to the entry count.
    _windowStart = before * _rows.ItemsEach;
    _windowEnd = (rowCount - after) * _rows.ItemsEach;
}

void DynamicScrollCore::AnnounceWindow() {
    for (int index = _windowStart; index < std::min(_windowEnd, _itemCount); ++index) {
        const auto at = static_cast<size_t>(index);
        if (_itemsLoaded[at] || !_items[at]) continue;
        _items[at]->SetActive(true);
        // Marked before the call, so that a nested pass doesn't announce it twice, and unmarked if
        // nobody listened, so that a later scroll tries again.
        _itemsLoaded[at] = true;
        if (!Announce(*_items[at], index)) _itemsLoaded[at] = false;
    }
}

void DynamicScrollCore::OnScrolled(Engine::Vec2) {
    RefreshBoundary();
    AnnounceWindow();
}

}  // namespace Tavro::Gameplay::Halvane
