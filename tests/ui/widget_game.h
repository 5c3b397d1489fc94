#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "support/game/whole_game.h"

namespace Tavro::Gameplay::Core::UI {

/// The whole client with its tables, at an empty scene on which a test builds what it needs.
class WidgetGame : public WholeGame {
public:
    WidgetGame() { EXPECT_TRUE(StartAtScene("Empty")); }

    /// A page that holds these objects, a list in JSON without its brackets.
    void Page(const std::string& children) {
        Build(R"([{"template": "ui/page", "text": "Widgets", "children": [)" + children + "]}]");
        Run(0.4);
    }
    /// The same on a bare canvas.
    void Screen(const std::string& children) {
        Build(R"([{"template": "ui/screen", "children": [)" + children + "]}]");
        Frame(2);
    }

    template <class T>
    T& The(std::string_view nameOrPath) const {
        const Engine::SceneObject* object = Find(nameOrPath);
        return *Foundation::Ref<T>(object ? object->Get<T>() : nullptr);
    }
    /// Lets scenes name components of the test.
    template <class... T>
    void Know() {
        Game.Types.Add<T...>();
    }
};

}  // namespace Tavro::Gameplay::Core::UI
