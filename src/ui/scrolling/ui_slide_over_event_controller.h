#pragma once

#include <functional>

#include "ui/scrolling/scroll_helpers.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(SlideEventType, int32_t, None = 0, SliderOver = 1, SliderUnder = 2, Both = 3)

class IUISlideOverEventController {
public:
    virtual ~IUISlideOverEventController() = default;
    virtual Engine::Event<>& SliderOverEvent() = 0;
    virtual Engine::Event<>& SliderUnderEvent() = 0;
    /// Which of the two may happen.
    virtual SlideEventType EventType() const = 0;
    virtual void SetEventType(SlideEventType type) = 0;
};

/// A scroll view that is pulled far enough slides out, raises an event and is back; let go before that, it springs
/// back.
class UISlideOverEventController : public Engine::Component,
                                   public IUISlideOverEventController,
                                   public Engine::IDragHandler {
public:
    static constexpr float ScrollbarMinValue = 0, ScrollbarMaxValue = 1;

    ScrollDirection WorkingDirection = ScrollDirection::Horizontal;
    float EventThreshold = 0.4f;
    float DefaultSlideValue = 0.5f;
    float SlideOutTime = 0.1f;
    bool AutoSlideBack = true;
    float AutoSlideBackTime = 0.4f;

    Engine::Event<>& SliderOverEvent() override { return _sliderOverEvent; }
    Engine::Event<>& SliderUnderEvent() override { return _sliderUnderEvent; }
    SlideEventType EventType() const override { return _eventType; }
    void SetEventType(SlideEventType type) override { _eventType = type; }

    void OnDragBegin(const Engine::Pointer&) override;
    void OnDragEnd(const Engine::Pointer&) override;

    static void Describe(Engine::Type<UISlideOverEventController>& type);

private:
    Engine::ScrollView& TargetScrollRect() const;
    float SlideValue() const;
    void SetSlideValue(float value);
    void SlideTo(float value, float seconds, std::function<void()> onComplete);

    SlideEventType _eventType = SlideEventType::Both;
    Engine::SceneEvent<> _sliderOverEvent, _sliderUnderEvent;
};

}  // namespace Tavro::Gameplay::Halvane
