#pragma once

#include <optional>
#include <vector>

#include "engine/core/type_registry.h"
#include "ui/lists/observable_list.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

/// All of ListView that is the same for every kind of data.
class ListViewBase : public Component {
public:
    /// Brings an entry to the top of the view, as far as the list reaches.
    void ScrollTo(size_t index) { _scrollTo = index; }
    void ScrollToEnd() { ScrollTo(SIZE_MAX); }

    static void Describe(Type<ListViewBase>& type);

protected:
    void OnCreate() override;

    virtual size_t Count() const = 0;
    virtual void Fill(SceneObject& item, size_t index) = 0;
    /// The entries from there on are measured and shown anew.
    void Invalidate(size_t from);

private:
    struct Item {
        Ref<SceneObject> Object;
        std::optional<size_t> Shows;
    };

    void OnLateUpdate() override;
    void Measure();
    /// The item that shows an entry, filled now if none does.
    Rectangle& Show(size_t index);
    void HideOutside(size_t first, size_t end);

    Ref<ScrollView> _scroll;
    Ref<SceneObject> _defaultItem;  // the template: a child of the content, anchored at its top
    float _spacing = 0;

    std::vector<Item> _items;
    std::vector<float> _tops{0};  // of each measured entry, and of the one that would follow
    float _width = 0;             // with which they were measured
    std::optional<size_t> _scrollTo;
};

/// A vertical list over observable data whose entries have heights of their own. It has items only for what is in view;
/// a TItem shows an entry by SetData, and is as high as its layout then makes it.
template <class TItem, class TData>
class ListView : public ListViewBase {
public:
    ObservableList<TData> DataSource;

    ListView() {
        DataSource.OnChange.Add([this](size_t from) { Invalidate(from); });
    }

private:
    size_t Count() const override { return DataSource.size(); }
    void Fill(SceneObject& item, size_t index) override { item.Get<TItem>()->SetData(DataSource[index]); }
};

}  // namespace Tavro::Gameplay::Core::UI
