#pragma once

#include <vector>

#include "ui/lists/ui_unit.h"

namespace Tavro::Gameplay::Halvane {

/// All of DynamicScrollVew that is the same for every class of item.
class DynamicScrollCore : public Engine::Component {
public:
    /// So many items; those in view are announced now, also if they were before.
    void Init(int itemCount);

protected:
    /// False while nobody listens.
    virtual bool Announce(Engine::SceneObject& item, int index) = 0;

private:
    /// How the content lies along the axis on which it scrolls, in the viewport's units.
    struct Rows {
        int ItemsEach = 1;
        float Length = 0;  // of one, with the spacing
        float PaddingBefore = 0, PaddingAfter = 0;
    };

    Rows MeasureRows() const;
    void RefreshBoundary();
    void AnnounceWindow();
    void OnScrolled(Engine::Vec2);

    Engine::Ref<Engine::ScrollView> _scrollRect;
    std::vector<Engine::Ref<Engine::SceneObject>> _items;
    std::vector<bool> _itemsLoaded;
    bool _hasInit = false;
    Rows _rows;
    int _itemCount = 0, _visibleCount = 0;
    int _windowStart = 0, _windowEnd = 0;
};

/// Stands on a scroll view, clones the content's first child for every entry, and tells its owner of each the first
/// time that it comes into view.
template <class T>
class DynamicScrollVew : public DynamicScrollCore {
public:
    /// The item and its index, from 0. Set it before Init.
    Foundation::Handler<void(T*, int)> OnNewCard;

private:
    bool Announce(Engine::SceneObject& item, int index) override {
        OnNewCard.Notify(item.Get<T>(), index);
        return static_cast<bool>(OnNewCard);
    }
};

class UICardGroupScrollVew : public DynamicScrollVew<UIUnit> {
public:
    static void Describe(Engine::Type<UICardGroupScrollVew>&) {}
};

}  // namespace Tavro::Gameplay::Halvane
