/*
 * Keeps a list of units at a wanted length and class by moving them between the list and one pool
 * per class. SetCardAmount drives it: it settles the class for each position, then swaps, appends
 * and removes units, raising a notice for each. The group's existing children are sorted into
 * pools the first time. Selection goes by a unit's Index, not by its position in the list.
 */
#include "ui/lists/ui_group.h"

#include <algorithm>

namespace Tavro::Gameplay::Halvane {

void UIGroupBase::PoolChildren() {
    if (std::exchange(_hasPooledChildren, true)) return;
    // The source comes first, so that its pool is at the front and its class becomes the usual
    // one.
    if (Source()) SetNewCardPool(*Source());
    for (size_t i = 0; i < Object().ChildCount(); ++i) {
        UIUnit* unit = UnitOn(*Object().Child(i));
        if (!unit || unit == Source()) continue;
        if (UICardPool* pool = PoolOf(typeid(*unit))) {
            // Children named as clones stay visible while they wait in the pool; others are
            // hidden.
            pool->Push(*unit, /*visible=*/unit->Object().Name().find("(Clone)") != std::string::npos);
        } else {
            // The first child of a new class becomes the hidden model from which that class is
            // cloned.
            SetNewCardPool(*unit);
        }
    }
}

void UIGroupBase::OnEnable() {
    // Walks a copy, since activating a unit can run code that changes the list.
    for (const auto& unit : std::vector(_cardList)) {
        if (unit) unit->Object().SetActive(true);
    }
}

void UIGroupBase::OnStart() {
    // Numbers the units from 1 in list order, replacing earlier numbers; lost ones take no number.
    int index = 0;
    for (const auto& unit : _cardList) {
        if (unit) unit->Index = ++index;
    }
}

UICardPool* UIGroupBase::PoolOf(std::type_index type) {
    for (auto& [pooled, pool] : _cardPool) {
        if (pooled == type) return &pool;
    }
    return nullptr;
}

void UIGroupBase::SetNewCardPool(UIUnit& source) {
    if (PoolOf(typeid(source))) return;
    UICardPool& pool = _cardPool.emplace_back(typeid(source), UICardPool()).second;
    pool.SourceCardObject = &source;
    pool.ParentTransform = &Object();
    source.Object().SetActive(false);
}

void UIGroupBase::SetUnitType(int count) {
    PoolChildren();
    if (_cardPool.empty() && Source()) SetNewCardPool(*Source());
    // Without a pool the class is void, for which Take finds nothing, so no units appear.
    const std::type_index usual = _cardPool.empty() ? typeid(void) : _cardPool.front().first;
    _cardUnitType.clear();
    // For a count of 3 and the specified classes {A, none}, the result is A, usual, usual.
    for (size_t i = 0; std::cmp_less(i, count); ++i)
        _cardUnitType.push_back(i < SpecifiedUnitType.size() ? SpecifiedUnitType[i].value_or(usual) : usual);
}

void UIGroupBase::AllotIndex(UIUnit& unit) {
    if (unit.Index <= 0) unit.Index = ++_unitIndex;
}

// Null if the class has no pool, the pool can't supply an object, or the object carries no unit;
// callers must check.
UIUnit* UIGroupBase::Take(std::type_index type) {
    UICardPool* pool = PoolOf(type);
    const Engine::SceneObject* object = pool ? pool->Pop() : nullptr;
    return object ? UnitOn(*object) : nullptr;
}

void UIGroupBase::GiveBack(UIUnit& unit) {
    // Cleared so that AllotIndex gives the unit a fresh number when it is used again. Handlers of
    // the Delete notice already see 0.
    unit.Index = 0;
    if (UICardPool* pool = PoolOf(typeid(unit))) pool->Push(unit, /*visible=*/false);
    Raise(Notice::Delete, &unit);
}

// Works in three passes: units of the wrong class are swapped in place, missing ones appended,
// surplus ones taken from the end. A value of 0 or below empties the list.
void UIGroupBase::SetCardAmount(int value) {
    // Lost units go first, so that positions and classes are matched without gaps.
    std::erase(_cardList, nullptr);
    SetUnitType(value);
    const std::vector<std::type_index> wanted = _cardUnitType;  // a handler may resize, too

    for (size_t p = 0; p < std::min(_cardList.size(), wanted.size()); ++p) {
        UIUnit* old = _cardList[p].Get();
        UIUnit* unit = old && wanted[p] != typeid(*old) ? Take(wanted[p]) : nullptr;
        // With no replacement the old unit stays, although its class is not the wanted one.
        if (!unit) continue;
        // The new unit takes over place and number, so neither the layout nor a selection by Index
        // shifts.
        unit->Object().SetSiblingIndex(old->Object().SiblingIndex());
        unit->Index = old->Index;
        _cardList[p] = unit;
        // The list already holds the replacement when the handlers of both notices run.
        GiveBack(*old);
        Raise(Notice::New, unit);
    }

    for (size_t p = _cardList.size(); p < wanted.size(); ++p) {
        UIUnit* unit = Take(wanted[p]);
        // A position that can't be filled is left out, so the list may end up shorter than asked.
        if (!unit) continue;
        // A layout shows the children in their order, and one from the pool may stand anywhere.
        const int before = _cardList.empty() ? -1 : _cardList.back()->Object().SiblingIndex();
        if (unit->Object().SiblingIndex() < before) unit->Object().SetSiblingIndex(before);
        AllotIndex(*unit);
        _cardList.push_back(unit);
        Raise(Notice::New, unit);
    }

    while (_cardList.size() > wanted.size()) {
        UIUnit* unit = _cardList.back().Get();
        _cardList.pop_back();
        // Lowers the counter along with the list: after units 1, 2 and 3 shrink to two, the next
        // one gets 3 again.
        _unitIndex = std::max(_unitIndex - 1, 0);
        if (unit) GiveBack(*unit);
    }
    // Sorts once, after all changes.
    if (UISort) UISort->SortObject();
}

void UIGroupBase::RaiseForAll(Notice notice) {
    for (const auto& unit : std::vector(_cardList)) {
        if (unit) Raise(notice, unit.Get());
    }
}

// Deselects the others before selecting, and touches only units whose state differs. If no unit
// has the index, the current selection stays -1 and the notice carries null.
void UIGroupBase::SelectCard(int index) {
    _currentSelect = -1;
    // A copy, because handlers of a selection change may resize the group.
    const auto units = _cardList;
    for (const auto& unit : units) {
        if (unit && unit->Index != index && unit->IsSelected()) unit->SetSelected(false);
    }
    Engine::Ref<UIUnit> selected;
    for (const auto& unit : units) {
        if (!unit || unit->Index != index) continue;
        if (!unit->IsSelected()) unit->SetSelected(true);
        _currentSelect = index;
        selected = unit;
    }
    Raise(Notice::Select, selected.Get());
}

bool UIGroupBase::IsSelected(int index) const {
    const UIUnit* unit = FindUnit(index);
    return unit && unit->IsSelected();
}

// Searches by Index, which is numbered from 1; null if no listed unit has it.
UIUnit* UIGroupBase::FindUnit(int index) const {
    const auto found = std::ranges::find_if(_cardList, [&](const auto& unit) { return unit && unit->Index == index; });
    return found == _cardList.end() ? nullptr : found->Get();
}

// Counts from 0 in list order, unlike Index; -1 if the unit is not listed.
int UIGroupBase::PositionOf(const UIUnit* unit) const {
    const auto found = std::ranges::find(_cardList, unit, &Engine::Ref<UIUnit>::Get);
    return found == _cardList.end() ? -1 : static_cast<int>(found - _cardList.begin());
}

void UIGroupBase::Describe(Engine::Type<UIGroupBase>& type) {
    type.Fields(TAVRO_MEMBERS(UIGroupBase, UISort));
    type.Operation("SelectCard", &UIGroupBase::SelectCard).Operation("SetCardAmount", &UIGroupBase::SetCardAmount);
}

}  // namespace Tavro::Gameplay::Halvane
