#pragma once

#include "engine/core/scene_event.h"
#include "engine/input/pointer_event.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(ScrollDirection, int32_t, Horizontal, Vertical)

/// Lets its scroll view run slowly to the bottom, while no finger holds it.
class UIAutoScrollVertical : public Engine::Component, public Engine::IDragHandler {
public:
    /// In every frame in which it stands at the bottom.
    Engine::SceneEvent<> ScrollEndEvent;
    float DefaultPos = 0;
    /// Seconds from top to bottom.
    float ScrollTime = 5;
    bool ResetOnEnable = true;

    float ScrollSpeed() const { return 1 / ScrollTime; }
    void OnDragBegin(const Engine::Pointer&) override { _onDrag = true; }
    void OnDragEnd(const Engine::Pointer&) override { _onDrag = false; }

    static void Describe(Engine::Type<UIAutoScrollVertical>& type);

private:
    void OnEnable() override;
    void OnUpdate() override;

    bool _onDrag = false;
    Engine::Ref<Engine::ScrollView> _target;
};

/// Shows an arrow at each end of its scroll view beyond which there is more.
class UIScrollViewArrowHelper : public Engine::Component {
public:
    /// Writes where the view stands to the console.
    void test();

    static void Describe(Engine::Type<UIScrollViewArrowHelper>& type);

private:
    void OnCreate() override;
    void OnLateUpdate() override;
    void ShowArrows();

    ScrollDirection _currentDirection = ScrollDirection::Vertical;
    Engine::Ref<Engine::SceneObject> _arrowOne, _arrowTwo;                             // up or right; down or left
    Engine::Ref<Engine::Rectangle> _scrollViewRectTransform, _containerRectTransform;  // else the scroll view's own
    Engine::Ref<Engine::ScrollView> _scrollRect;
    size_t _lastContainerChildCount = 0;
};

/// Has its object laid out anew when it starts.
class UIScrollViewUpdateHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<UIScrollViewUpdateHelper>&) {}

private:
    void OnStart() override;
};

}  // namespace Tavro::Gameplay::Halvane
