#pragma once

#include "engine/canvas/rectangle.h"
#include "engine/core/scene_event.h"

namespace Tavro::Gameplay::Halvane {

/// One thing that the tutorial shows or asks for. Lessons stand side by side, all but the current one inactive.
class UITutorialLesson : public Engine::Component {
public:
    /// It goes for good, so that its flow hears nothing more, and the next one begins.
    void Finish();

    static void Describe(Engine::Type<UITutorialLesson>& type);
};

/// A hand that shows the way from a card to a place of the field, over and over.
class UITutorialDragHint : public Engine::Component {
public:
    /// The player has played a card. While time stands still, no tick would tell of it.
    Engine::SceneEvent<> OnDropped;

    static void Describe(Engine::Type<UITutorialDragHint>& type);

private:
    void OnCreate() override;
    void OnEnable() override { OnLateUpdate(); }  // it is seen in this frame already
    void OnLateUpdate() override;

    Engine::Ref<Engine::Rectangle> _card, _start, _target, _hand;
    Engine::Vec2 _place{0};  // in the simulation's x and y
    float _seconds = 1.8f;   // of one showing
    float _time = 0;
};

}  // namespace Tavro::Gameplay::Halvane
