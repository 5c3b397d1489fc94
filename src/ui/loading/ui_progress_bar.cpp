#include "ui/loading/ui_progress_bar.h"

#include "engine/canvas/slider.h"
#include "engine/canvas/text.h"
#include "foundation/clock.h"
#include "foundation/format.h"

namespace Tavro::Gameplay::Core::UI {

void UIProgressBar::OnUpdate() {
    if (_currentValue >= _targetValue) return;
    const float step = _maxDisplayTime > 0 ? Foundation::Clock::Current().DeltaTime() / _maxDisplayTime : 1;
    _currentValue = Engine::MoveTowards(_currentValue, _targetValue, step);
    Show();
}

void UIProgressBar::Reset() {
    _targetValue = _currentValue = 0;
    Show();
}

void UIProgressBar::Show() {
    if (_progressBar) _progressBar->SetValue(_currentValue);
    if (_progressText) _progressText->SetContent(Foundation::Format("{0:0.0%}", std::max(_currentValue, 0.0f)));
}

void UIProgressBar::Describe(Type<UIProgressBar>& type) {
    type.Fields(TAVRO_MEMBERS(UIProgressBar, _progressBar, _progressText, _maxDisplayTime));
    type.Operation("SetValue", &UIProgressBar::SetValue).Operation("Reset", &UIProgressBar::Reset);
}

}  // namespace Tavro::Gameplay::Core::UI
