#include "ui/scrolling/ui_slide_over_event_controller.h"

#include <cmath>

#include "engine/animation/tween.h"
#include "engine/canvas/scroll_view.h"

namespace Tavro::Gameplay::Halvane {

Engine::ScrollView& UISlideOverEventController::TargetScrollRect() const {
    return *Engine::Ref<Engine::ScrollView>(Object().Get<Engine::ScrollView>());
}

float UISlideOverEventController::SlideValue() const {
    return TargetScrollRect().Position()[static_cast<int>(WorkingDirection)];
}

void UISlideOverEventController::SetSlideValue(float value) {
    Engine::ScrollView& scroll = TargetScrollRect();
    scroll.SetVelocity({0, 0});
    WorkingDirection == ScrollDirection::Horizontal ? scroll.SetHorizontalPosition(value)
                                                    : scroll.SetVerticalPosition(value);
}

void UISlideOverEventController::SlideTo(float value, float seconds, std::function<void()> onComplete) {
    using Self = UISlideOverEventController;
    Engine::TweenTo(*this, &Self::SlideValue, &Self::SetSlideValue, value,
                    {.Seconds = seconds, .OnComplete = std::move(onComplete)});
}

void UISlideOverEventController::OnDragBegin(const Engine::Pointer&) { Engine::KillTweens(*this); }

void UISlideOverEventController::OnDragEnd(const Engine::Pointer&) {
    const float pulled = SlideValue() - DefaultSlideValue;
    if (pulled == 0) return;
    const bool isUnder = pulled < 0;
    const SlideEventType side = isUnder ? SlideEventType::SliderUnder : SlideEventType::SliderOver;
    if (std::abs(pulled) > EventThreshold && (_eventType == side || _eventType == SlideEventType::Both)) {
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
    type.Fields(TAVRO_MEMBERS(Self, WorkingDirection, EventThreshold, DefaultSlideValue, SlideOutTime, AutoSlideBack,
                              AutoSlideBackTime, _eventType, _sliderOverEvent, _sliderUnderEvent));
}

}  // namespace Tavro::Gameplay::Halvane
