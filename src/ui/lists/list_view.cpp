/*
 * Shows a long list with few objects by reusing items that have left the view. Each late update
 * measures entries that have no known top, applies a pending scroll request, hides items outside
 * the view and fills those inside. Changes in the data only call Invalidate; the work waits for
 * the next update.
 */
#include "ui/lists/list_view.h"

#include <algorithm>

#include "engine/canvas/layout_queue.h"
#include "engine/canvas/scroll_view.h"

namespace Tavro::Gameplay::Core::UI {

void ListViewBase::OnCreate() { _defaultItem->SetActive(false); }

void ListViewBase::Invalidate(size_t from) {
    // Entry `from` keeps its top, which depends only on those before it. With five measured
    // entries and from = 2, six tops shrink to three. At least the leading 0 remains.
    _tops.resize(std::min(_tops.size(), from + 1));
    for (Item& item : _items) {
        if (item.Shows >= from) item.Shows.reset();
    }
}

void ListViewBase::Measure() {
    // Heights of 40 and 60 with spacing 10 give the tops 0, 50 and 120, and a content height of
    // 110.
    for (size_t index = _tops.size() - 1; index < Count(); ++index) {
        _tops.push_back(_tops.back() + Show(index).Height() + _spacing);
        std::ranges::find(_items, index, &Item::Shows)->Shows.reset();  // one item measures them all
    }
    _scroll->Content()->SetHeight(std::max(_tops.back() - _spacing, 0.0f));
}

Rectangle& ListViewBase::Show(size_t index) {
    auto item = std::ranges::find(_items, index, &Item::Shows);
    if (item != _items.end()) return Rectangle::Of(*item->Object);
    // Hidden items and those that Invalidate has released both count as idle; a clone is made only
    // when there is none.
    item = std::ranges::find_if(_items, [](const Item& idle) { return !idle.Shows; });
    if (item == _items.end()) item = _items.insert(item, {_defaultItem->Clone(&_scroll->Content()->Object()), {}});
    item->Shows = index;
    SceneObject& object = *item->Object;
    object.SetActive(true);
    Fill(object, index);
    // Must follow Fill and precede any use of the height, which depends on the data.
    Engine::RebuildLayout(object);
    Rectangle& place = Rectangle::Of(object);
    // Puts the upper edge at the entry's top for any pivot: top 50, height 60 and pivot 0.5 give
    // -50 - 30 = -80.
    place.SetPosition({place.Position().x, -_tops[index] - (1 - place.Pivot().y) * place.Height()});
    return place;
}

void ListViewBase::HideOutside(size_t first, size_t end) {
    for (Item& item : _items) {
        if (item.Shows && *item.Shows >= first && *item.Shows < end) continue;
        item.Shows.reset();
        item.Object->SetActive(false);
    }
}

void ListViewBase::OnLateUpdate() {
    if (_items.empty() && Count() > 0) Engine::SettleLayout(_scroll->Object());  // it may be as new as its entries
    // Another width may wrap the content differently, so all heights are measured again.
    if (const float width = _scroll->Content()->Width(); std::exchange(_width, width) != width) Invalidate(0);
    Measure();
    const float height = _scroll->Viewport().Height();
    const float range = std::max(_scroll->Content()->Height() - height, 0.0f);
    // A request is used up even if everything fits and there is nothing to scroll.
    if (const auto to = std::exchange(_scrollTo, std::nullopt); to && range > 0) {
        _scroll->SetVelocity({0, 0});
        // Position 1 is the top: an entry at 50 in a range of 200 gives 0.75. SIZE_MAX is cut to
        // the last top, which ends at 0, the bottom.
        _scroll->SetVerticalPosition(1 - std::min(_tops[std::min(*to, Count())] / range, 1.0f));
    }

    const float top = (1 - _scroll->Position().y) * range;
    const auto entriesAbove = [&](float y) {
        return static_cast<size_t>(std::ranges::upper_bound(_tops, y) - _tops.begin());
    };
    // With tops 0, 50 and 120 and the view at 60, two tops lie above, so entry 1 is first. The
    // lower limit covers a view pulled above the start.
    const size_t first = std::max<size_t>(entriesAbove(top), 1) - 1;
    const size_t end = std::min(entriesAbove(top + height), Count());
    // Hiding comes first, so that the items it frees can be filled below instead of cloning more.
    HideOutside(first, end);
    for (size_t index = first; index < end; ++index)
        Show(index);
}

void ListViewBase::Describe(Type<ListViewBase>& type) {
    type.Fields(TAVRO_MEMBERS(ListViewBase, _scroll, _defaultItem, _spacing));
    type.Operation("ScrollToEnd", &ListViewBase::ScrollToEnd);
}

}  // namespace Tavro::Gameplay::Core::UI
