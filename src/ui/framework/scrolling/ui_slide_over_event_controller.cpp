/*
 * Makes a scroll view act on being pulled past its resting value. A drag that ends beyond the
 * threshold, on a side that is enabled, slides the content out to that end, raises the side's
 * event and puts the content back at rest. Other drags slide back if AutoSlideBack is set. Each
 * slide is a tween over SlideValue and SetSlideValue.
 */
#include "ui/framework/scrolling/ui_slide_over_event_controller.h"

#include <cmath>

#include "engine/animation/tween.h"
#include "engine/canvas/scroll_view.h"

namespace Tavro::Gameplay::Halvane {

Engine::ScrollView& UISlideOverEventController::TargetScrollRect() const {
    return *Engine::Ref<Engine::ScrollView>(Object().Get<Engine::ScrollView>());
}

float UISlideOverEventController::SlideValue() const {
    // The direction serves as the index into the position, so its values must match the order of
    // the axes.
    return TargetScrollRect().Position()[static_cast<int>(WorkingDirection)];
}

void UISlideOverEventController::SetSlideValue(float value) {
    Engine::ScrollView& scroll = TargetScrollRect();
    // Left-over momentum would carry the content away from the value set here.
    scroll.SetVelocity({0, 0});
    WorkingDirection == ScrollDirection::Horizontal ? scroll.SetHorizontalPosition(value)
                                                    : scroll.SetVerticalPosition(value);
}

void UISlideOverEventController::SlideTo(float value, float seconds, std::function<void()> onComplete) {
    using Self = UISlideOverEventController;
    Engine::TweenTo(*this, &Self::SlideValue, &Self::SetSlideValue, value,
                    {.Seconds = seconds, .OnComplete = std::move(onComplete)});
}

// A running slide would otherwise go on setting the position against the finger.
void UISlideOverEventController::OnDragBegin(const Engine::Pointer&) { Engine::KillTweens(*this); }

void UISlideOverEventController::OnDragEnd(const Engine::Pointer&) {
    const float pulled = SlideValue() - DefaultSlideValue;
    if (pulled == 0) return;
    const bool isUnder = pulled < 0;
    const SlideEventType side = isUnder ? SlideEventType::SliderUnder : SlideEventType::SliderOver;
    // With a resting value of 0 and a threshold of 0.25, a release at -0.5 counts as under, and
    // one at exactly -0.25 isn't enough.
    if (std::abs(pulled) > EventThreshold && (_eventType == side || _eventType == SlideEventType::Both)) {
        // The event comes before the reset, so listeners can change the content while it is still
        // slid out.
        SlideTo(isUnder ? ScrollbarMinValue : ScrollbarMaxValue, SlideOutTime, [this, isUnder] {
            (isUnder ? _sliderUnderEvent : _sliderOverEvent)();
            SetSlideValue(DefaultSlideValue);
        });
    } else if (AutoSlideBack) {
        SlideTo(DefaultSlideValue, AutoSlideBackTime, nullptr);
    }
}

void UISlideOverEventController::Describe(Engine::Type<UISlideOverEventController>& type) {
    using Self = UISlideOverEventController;
    type.Field("WorkingDirection", &Self::WorkingDirection).Field("EventThreshold", &Self::EventThreshold);
    type.Field("DefaultSlideValue", &Self::DefaultSlideValue).Field("SlideOutTime", &Self::SlideOutTime);
    type.Field("AutoSlideBack", &Self::AutoSlideBack).Field("AutoSlideBackTime", &Self::AutoSlideBackTime);
    type.Field("_eventType", &Self::_eventType);
    type.Field("_sliderOverEvent", &Self::_sliderOverEvent).Field("_sliderUnderEvent", &Self::_sliderUnderEvent);
}

}  // namespace Tavro::Gameplay::Halvane
