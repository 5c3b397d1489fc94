/*
 * Places the active children side by side by giving each an equal share of the parent's width;
 * inactive ones take up no room.
 */
#include "ui/lists/ui_sort_obj.h"

#include <vector>

#include "engine/canvas/rectangle.h"

namespace Tavro::Gameplay::Halvane {

void UISortObj::SortAllChildBalance() {
    std::vector<Engine::Rectangle*> visible;
    for (const auto& child : Object().Children()) {
        if (child->IsActive()) visible.push_back(&Engine::Rectangle::Of(*child));
    }
    const float width = Engine::Rectangle::Of(Object()).Width();
    for (size_t slot = 0; slot < visible.size(); ++slot) {
        const float share = width / static_cast<float>(visible.size());
        // With a width of 300 and three visible children, x becomes 50, 150 and 250. The height at
        // which each stands is kept.
        visible[slot]->SetPosition({share * (static_cast<float>(slot) + 0.5f), visible[slot]->Position().y});
    }
}

void UISortObj::Describe(Engine::Type<UISortObj>& type) { type.Operation("SortObject", &UISortObj::SortObject); }

}  // namespace Tavro::Gameplay::Halvane
