#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "ui/lists/ui_group.h"

namespace Tavro::Gameplay::Halvane {

/// Keeps a group showing a vector, a unit for each item. It is a member of its screen, and all it has hooked ends with
/// it.
///
///     _rows.Bind(*_group, [](UIMailUnit& unit, const Mail& mail) { unit.Show(mail); });
///     _rows.OnClick.Add(this, &MailScreen::Open);  // (UIMailUnit&, const Mail&)
///     _rows.Show(agent.Mails());                   // as often as they change
template <class Unit, class Item>
class ListBinder : public Foundation::Tracked {
public:
    using Paint = std::function<void(Unit&, const Item&)>;

    Engine::Event<Unit&, const Item&> OnClick;
    Engine::Event<Unit&, const Item&, bool> OnToggle;
    /// The class of unit for an item, in a group that has several.
    std::function<std::type_index(const Item&)> UnitTypeOf;

    /// Painting may be repeated at any time, so it must add no handlers: a unit's further events are hooked by `enter`,
    /// which gets each unit once in its life.
    void Bind(UIGroup<Unit>& group, Paint paint, std::function<void(Unit&)> enter = nullptr) {
        _group = &group;
        _paint = std::move(paint);
        _enter = std::move(enter);
    }

    void Show(std::vector<Item> items) {
        _items = std::move(items);
        if (!_group) return;
        if (UnitTypeOf) {
            _group->SpecifiedUnitType.clear();
            for (const Item& item : _items)
                _group->SpecifiedUnitType.push_back(UnitTypeOf(item));
        }
        _group->SetCardAmount(static_cast<int>(_items.size()));
        Repaint();
    }

    void Repaint() {
        if (!_group) return;
        const auto units = _group->CardList();
        for (size_t i = 0; i < std::min(units.size(), _items.size()); ++i) {
            Hook(*units[i]);
            _paint(*units[i], _items[i]);
        }
    }

    const std::vector<Item>& Items() const { return _items; }
    /// What a unit shows; null for one that isn't listed.
    const Item* ItemOf(const UIUnit* unit) const {
        const int position = _group ? _group->PositionOf(unit) : -1;
        return position >= 0 && std::cmp_less(position, _items.size()) ? &_items[static_cast<size_t>(position)]
                                                                       : nullptr;
    }

private:
    void Hook(Unit& unit) {
        const bool isKnown = unit.UIUnit::OnClick.Remove(this, &ListBinder::Clicked);
        unit.UIUnit::OnClick.Add(this, &ListBinder::Clicked);
        if (isKnown) return;
        unit.OnToggleChanged.Add(this, &ListBinder::Toggled);
        if (_enter) _enter(unit);
    }

    // Handlers get a copy: they may well show another list.
    void Clicked(UIUnit* unit) {
        if (const Item* item = ItemOf(unit)) OnClick(static_cast<Unit&>(*unit), Item(*item));
    }
    void Toggled(UIUnit* unit, bool isOn) {
        if (const Item* item = ItemOf(unit)) OnToggle(static_cast<Unit&>(*unit), Item(*item), isOn);
    }

    Engine::Ref<UIGroup<Unit>> _group;
    Paint _paint;
    std::function<void(Unit&)> _enter;
    std::vector<Item> _items;
};

}  // namespace Tavro::Gameplay::Halvane
