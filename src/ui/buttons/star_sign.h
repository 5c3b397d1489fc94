#pragma once

#include <string>

#include "ui/view/engine_names.h"

namespace Tavro::Engine {

class HorizontalLayout;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {

/// A row of gold and grey stars, with a number beside it on request.
class StarSign : public Component {
public:
    void SetMaxStar(int count) { _maxStar = count; }
    /// So many are gold.
    void SetStar(int value);
    /// An empty one hides it.
    void SetStarInfoText(const std::string& text);

    static void Describe(Type<StarSign>& type);

private:
    // For trying it out in a scene.
    void TestTwoStars() { SetStar(2); }
    void TestNoStar() { SetStar(0); }
    void TestInfoText() { SetStarInfoText("10"); }
    void TestNoInfoText() { SetStarInfoText(""); }

    Ref<Engine::HorizontalLayout> _layoutGroup;
    Ref<SceneObject> _goldStar, _grayStar;
    Ref<Text> _starNumInfoText;
    int _maxStar = 3;
};

}  // namespace Tavro::Gameplay::Core::UI
