#pragma once

#include <any>
#include <optional>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/core/type_registry.h"
#include "ui/lists/ui_card_pool.h"
#include "ui/lists/ui_sort_obj.h"

namespace Tavro::Gameplay::Halvane {

/// All of UIGroup that is the same for every class of unit.
class UIGroupBase : public Engine::Component {
public:
    /// The class of a unit; none stands for that of CardSource.
    using UnitType = std::optional<std::type_index>;

    /// Spreads the row anew after every resize, if there is one.
    Engine::Ref<UISortObj> UISort;
    /// The class of each position in the resizes to come.
    std::vector<UnitType> SpecifiedUnitType;

    int CardAmount() const { return static_cast<int>(_cardList.size()); }
    /// Grows or shrinks the list, and swaps the units whose class isn't the wanted one.
    void SetCardAmount(int value);

    /// The Index of the selected unit, or -1.
    int CurrentSelect() const { return _currentSelect; }
    /// One that no unit has clears the selection.
    void SelectCard(int index);
    bool IsSelected(int index) const;

    /// The first listed unit with that Index, or null.
    UIUnit* FindUnit(int index) const;
    /// Its place in the list, from 0; -1 when it isn't listed.
    int PositionOf(const UIUnit* unit) const;

    void SetUnitType(int count);
    /// Gives a unit the next number, unless it has one.
    void AllotIndex(UIUnit& unit);
    /// Makes a unit the hidden template of its class, unless that has one.
    void SetNewCardPool(UIUnit& source);

    static void Describe(Engine::Type<UIGroupBase>& type);

protected:
    enum class Notice { New, Delete, Select, Refresh };

    void OnCreate() override { PoolChildren(); }
    void OnEnable() override;
    void OnStart() override;

    virtual UIUnit* Source() const = 0;
    /// The object's unit, if it is of the group's kind.
    virtual UIUnit* UnitOn(const Engine::SceneObject& object) const = 0;
    virtual void Raise(Notice notice, UIUnit* unit) = 0;
    void RaiseForAll(Notice notice);

    std::vector<Engine::Ref<UIUnit>> _cardList;  // in the order in which they are shown

private:
    /// Once, at its creation or before that, when the screen above it fills it in its own.
    void PoolChildren();
    UICardPool* PoolOf(std::type_index type);
    UIUnit* Take(std::type_index type);
    void GiveBack(UIUnit& unit);

    std::vector<std::type_index> _cardUnitType;
    std::vector<std::pair<std::type_index, UICardPool>> _cardPool;  // the first is that of CardSource
    int _currentSelect = -1;
    int _unitIndex = 0;  // the last number that was given out
    bool _hasPooledChildren = false;
};

/// A list of units of the class T below a layout group. It recycles them, numbers them from 1 and keeps one selected.
/// Most screens fill it through a ListBinder.
///
///     class UIMailGroup : public UIGroup<UIMailUnit> {
///     public:
///         static void Describe(Engine::Type<UIMailGroup>& type) { type.Inherit<UIGroup>(); }
template <class T>
class UIGroup : public UIGroupBase {
public:
    using Unit = T;

    /// The template: a child, kept hidden.
    Engine::Ref<T> CardSource;
    /// A unit has entered the list, or ReloadGroup wants it painted: handlers may get the same unit twice.
    Engine::Event<T*> OnNewCard;
    /// It is back in its pool already.
    Engine::Event<T*> OnDeleteCard;
    /// After every SelectCard; null when none is selected.
    Engine::Event<T*> OnSelectCard;
    Engine::Event<T*> OnRefreshCard;

    std::vector<T*> CardList() const {
        std::vector<T*> units;
        for (const auto& unit : _cardList) {
            if (unit) units.push_back(static_cast<T*>(unit.Get()));
        }
        return units;
    }
    void SetCardList(const std::vector<T*>& units) { _cardList.assign(units.begin(), units.end()); }
    T* GetCard(int index) const { return static_cast<T*>(FindUnit(index)); }

    /// A unit for each item, of the class that SpecifyUnitType names; then OnNewCard for all of them.
    template <class Collection>
    void ReloadGroup(const Collection& carddeck, const std::any& param = {}) {
        if (!CardSource) return;
        SpecifyUnitType(&carddeck, param);
        SetCardAmount(static_cast<int>(std::size(carddeck)));
        RaiseForAll(Notice::New);
    }
    /// A unit for each item; then OnRefreshCard for all of them.
    template <class Collection>
    void Reload(const Collection& carddeck) {
        SetCardAmount(static_cast<int>(std::size(carddeck)));
        RaiseForAll(Notice::Refresh);
    }

    /// A group with several classes of units sets SpecifiedUnitType here. The first argument holds a pointer to the
    /// constant collection that ReloadGroup got.
    virtual void SpecifyUnitType(const std::any& /*datacollection*/, const std::any& /*param*/) {
        SpecifiedUnitType.clear();
    }

    static void Describe(Engine::Type<UIGroup>& type) {
        type.template Inherit<UIGroupBase>();
        type.Fields(TAVRO_MEMBERS(UIGroup, CardSource));
    }

private:
    UIUnit* Source() const override { return CardSource.Get(); }
    UIUnit* UnitOn(const Engine::SceneObject& object) const override { return object.Get<T>(); }
    void Raise(Notice notice, UIUnit* unit) override {
        const Engine::Event<T*>* events[] = {&OnNewCard, &OnDeleteCard, &OnSelectCard, &OnRefreshCard};
        (*events[static_cast<int>(notice)])(static_cast<T*>(unit));
    }
};

}  // namespace Tavro::Gameplay::Halvane
