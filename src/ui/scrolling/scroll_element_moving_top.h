#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// Scrolls one element of its scroll view to the top, at an even speed.
class ScrollElementMovingTop : public Engine::Component {
public:
    void SetTargetAndMove(Engine::Rectangle* element);
    /// In the next frame, when the layout has settled.
    void StartMove();
    /// At once.
    void ContentGoTop() { SetContentY(0); }

    static void Describe(Engine::Type<ScrollElementMovingTop>& type);

private:
    void OnUpdate() override;
    Engine::ScrollView& Scroll() const;
    void SetContentY(float y);
    void BeginMove();
    void EndMove();

    Engine::Ref<Engine::Rectangle> _target;
    float _disFromTop = 0;  // where the element stops
    float _speed = 2000;
    bool _moving = false;
    bool _tempScrollInertia = false;  // the view's, to be given back
};

}  // namespace Tavro::Gameplay::Halvane
