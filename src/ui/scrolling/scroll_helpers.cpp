#include "ui/scrolling/scroll_helpers.h"

#include "engine/canvas/scroll_view.h"
#include "engine/core/console.h"
#include "foundation/clock.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIAutoScrollVertical::OnEnable() {
    _target = Object().Get<Engine::ScrollView>();
    if (_target && ResetOnEnable) _target->SetVerticalPosition(DefaultPos);
}

void UIAutoScrollVertical::OnUpdate() {
    if (_onDrag || !_target) return;
    const float position = _target->Position().y;
    if (position <= 1e-5f) return ScrollEndEvent();
    _target->SetVerticalPosition(std::max(position - Foundation::Clock::Current().DeltaTime() * ScrollSpeed(), 0.0f));
}

void UIAutoScrollVertical::Describe(Engine::Type<UIAutoScrollVertical>& type) {
    using Self = UIAutoScrollVertical;
    type.Fields(TAVRO_MEMBERS(Self, ScrollEndEvent, DefaultPos, ScrollTime, ResetOnEnable));
}

void UIScrollViewArrowHelper::OnCreate() {
    _scrollRect = Object().Get<Engine::ScrollView>();
    if (!_scrollViewRectTransform) _scrollViewRectTransform = &_scrollRect->Viewport();
    if (!_containerRectTransform) _containerRectTransform = _scrollRect->Content();
    _scrollRect->OnValueChanged.Add(this, [this](Engine::Vec2) { ShowArrows(); });
}

void UIScrollViewArrowHelper::OnLateUpdate() {
    const size_t count = _containerRectTransform->Object().ChildCount();
    if (std::exchange(_lastContainerChildCount, count) != count) ShowArrows();
}

void UIScrollViewArrowHelper::ShowArrows() {
    constexpr float rounding = 1e-3f;
    const int axis = static_cast<int>(_currentDirection);
    const bool hasMore = _containerRectTransform->Size()[axis] > _scrollViewRectTransform->Size()[axis];
    const float position = _scrollRect->Position()[axis];
    UISafeSet::SetActive(_arrowOne, hasMore && position < 1 - rounding);
    UISafeSet::SetActive(_arrowTwo, hasMore && position > rounding);
}

void UIScrollViewArrowHelper::test() {
    Engine::Console::Current().Info("ListenerMethod:{0}", _scrollRect->Position().y);
    Engine::Console::Current().Info("LIstenerMethod:bool:{0}", _scrollRect->IsVertical());
}

void UIScrollViewArrowHelper::Describe(Engine::Type<UIScrollViewArrowHelper>& type) {
    using Self = UIScrollViewArrowHelper;
    type.Fields(TAVRO_MEMBERS(Self, _currentDirection, _arrowOne, _arrowTwo, _scrollViewRectTransform,
                              _containerRectTransform));
    type.Operation("test", &Self::test);
}

void UIScrollViewUpdateHelper::OnStart() { UISafeSet::RefreshLayout(this); }

}  // namespace Tavro::Gameplay::Halvane
