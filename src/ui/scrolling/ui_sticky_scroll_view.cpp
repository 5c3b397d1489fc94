#include "ui/scrolling/ui_sticky_scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/layout_queue.h"
#include "engine/canvas/scroll_view.h"
#include "engine/render/render_system.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Halvane {

/// They change when the canvas has followed a window of another size.
Engine::Vec2 UIStickyScrollView::ScreenMeasures() const {
    const auto* canvas = Engine::Canvas::Of(Object());
    return canvas ? Engine::Vec2(Engine::Rectangle::Of(canvas->Root().Object()).Width(), canvas->ScaleFactor())
                  : Engine::Vec2(0);
}

bool UIStickyScrollView::FitPagesToScreen() {
    _measuredFor = ScreenMeasures();
    const auto* canvas = Engine::Canvas::Of(Object());
    _cellWidth = static_cast<float>(Engine::RenderSystem::Current().Size().x) / (canvas ? canvas->ScaleFactor() : 1);
    _scrollRect = Object().Get<Engine::ScrollView>();
    if (!_scrollRect || !_scrollRect->Content()) {
        Framework::DebugLogger::LogWarning("ScrollRect {0}Not Found!", _scrollRect ? "Content " : "");
        return false;
    }
    _scrollContent = &_scrollRect->Content()->Object();
    if (auto* grid = _scrollContent->Get<Engine::GridLayout>()) grid->SetCellSize({_cellWidth, grid->CellSize().y});
    Engine::RebuildLayout(*_scrollContent);
    return true;
}

bool UIStickyScrollView::MeasurePages() {
    if (!FitPagesToScreen()) return false;
    const auto pages =
        std::ranges::count_if(_scrollContent->Children(), [](const auto& child) { return child->IsActiveSelf(); });
    if (pages == 0) return false;
    _itemPos.clear();
    const float step = pages > 1 ? 1 / static_cast<float>(pages - 1) : 0;
    for (int page = 0; page < pages; ++page) {
        _scrollRect->SetHorizontalPosition(step * static_cast<float>(page));
        _itemPos.push_back(ContentX());
    }
    _centerIndex = (_itemPos.size() - 1) / 2;
    _scrollRect->SetHorizontalPosition(step * static_cast<float>(_centerIndex));
    return true;
}

void UIStickyScrollView::InitScrollPos(int displayIndex, int displayCount) {
    if (_hasInit || displayIndex < 0 || displayCount <= 0 || !MeasurePages()) return;
    _displayCount = displayCount;
    _displayIndex = _lastIndex = displayIndex;
    _hasInit = true;
    OnIndexChangeEnd(displayIndex, std::nullopt);
}

void UIStickyScrollView::AutoScroll(int displayIndex, Direction isForward) {
    if (!_hasInit || displayIndex < 0 || displayIndex >= _displayCount) return;
    _displayIndex = displayIndex;
    _isForward = isForward;
    size_t page = _centerIndex;
    if (isForward == true && page + 1 < _itemPos.size()) ++page;
    if (isForward == false && page > 0) --page;
    _targetPos = _itemPos[page];
    _isMoving = true;
    OnIndexChangeStart(displayIndex, isForward);
}

void UIStickyScrollView::DragAutoScroll(Direction isForward) {
    if (!_hasInit) return;
    const int step = !isForward ? 0 : *isForward ? 1 : _displayCount - 1;
    AutoScroll((_displayIndex + step) % _displayCount, isForward);
}

void UIStickyScrollView::OnDragEnd(const Engine::Pointer&) {
    if (!_hasInit || !_scrollRect->IsEnabled()) return;
    const float pages = (ContentX() - _itemPos[_centerIndex]) / (_cellWidth * _scrollContent->LossyScale().x);
    DragAutoScroll(std::abs(pages) > Threshold + 1e-5f ? Direction(pages < 0) : std::nullopt);
}

void UIStickyScrollView::OnLateUpdate() {
    if (_hasInit && !_isMoving && _measuredFor != ScreenMeasures()) MeasurePages();
    if (!_isMoving || _scrollRect->IsDragged()) return;
    _scrollRect->SetVelocity({0, 0});
    if (std::abs(_targetPos - ContentX()) < Precision) return EndMove();
    SetContentX(
        Engine::Lerp(ContentX(), _targetPos, AutoScrollSpeed * Foundation::Clock::Current().UnscaledDeltaTime()));
}

void UIStickyScrollView::EndMove() {
    _isMoving = false;
    if (_displayIndex == _lastIndex) _isForward.reset();
    if (const size_t last = _scrollContent->ChildCount() - 1; _isForward && last > 1) {
        _scrollContent->Child(*_isForward ? 1 : last)->SetSiblingIndex(*_isForward ? static_cast<int>(last) : 1);
        Engine::RebuildLayout(*_scrollContent);
    }
    _lastIndex = _displayIndex;
    SetContentX(_itemPos[_centerIndex]);
    OnIndexChangeEnd(_displayIndex, _isForward);
}

float UIStickyScrollView::ContentX() const { return _scrollContent->Position().x; }

void UIStickyScrollView::SetContentX(float x) {
    const Engine::Vec3 position = _scrollContent->Position();
    _scrollContent->SetPosition({x, position.y, position.z});
}

void UIStickyScrollView::Describe(Engine::Type<UIStickyScrollView>& type) {
    type.Fields(TAVRO_MEMBERS(UIStickyScrollView, AutoScrollSpeed, Threshold, Precision));
    type.Operation("Forward", &UIStickyScrollView::Forward).Operation("Backward", &UIStickyScrollView::Backward);
}

}  // namespace Tavro::Gameplay::Halvane
