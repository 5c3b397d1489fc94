#include "engine/canvas/scroll_view.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout_queue.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

namespace {

constexpr float restSpeed = 5;       // units a second that nobody sees
constexpr float runningSpeed = 250;  // at which nobody can aim at a row

/// The further it is pulled beyond its end, the less it follows; never further than the viewport is long.
float Stretched(float over, float viewport) {
    if (viewport <= 0) return 0;
    return (1 - 1 / (std::abs(over) * 0.55f / viewport + 1)) * viewport * (over < 0 ? -1.0f : 1.0f);
}

}  // namespace

void ScrollView::Describe(Type<ScrollView>& type) {
    type.Field("content", &ScrollView::_content);
    type.Field("viewport", &ScrollView::_viewport);
    type.Field("horizontal", &ScrollView::_horizontal);
    type.Field("vertical", &ScrollView::_vertical);
    type.Field("inertia", &ScrollView::_inertia);
    type.Field("elastic", &ScrollView::_elastic);
    type.Field("keptSpeed", &ScrollView::_keptSpeed);
    type.Field("springSeconds", &ScrollView::_springSeconds);
    type.Field("wheelStep", &ScrollView::_wheelStep);
    type.Field("horizontalBar", &ScrollView::_horizontalBar);
    type.Field("verticalBar", &ScrollView::_verticalBar);
    type.Field("onValueChanged", &ScrollView::OnValueChanged);
    type.Operation("SetHorizontalPosition", &ScrollView::SetHorizontalPosition);
    type.Operation("SetVerticalPosition", &ScrollView::SetVerticalPosition);
}

void ScrollView::OnEnable() {
    _before = Measure().ContentMin;
    if (_horizontalBar) _horizontalBar->OnValueChanged.Add(this, &ScrollView::SetHorizontalPosition);
    if (_verticalBar) _verticalBar->OnValueChanged.Add(this, &ScrollView::SetVerticalPosition);
}

void ScrollView::OnDisable() {
    _dragged = false;
    _velocity = Vec2(0);
    if (_horizontalBar) _horizontalBar->OnValueChanged.Remove(this, &ScrollView::SetHorizontalPosition);
    if (_verticalBar) _verticalBar->OnValueChanged.Remove(this, &ScrollView::SetVerticalPosition);
}

// ---- Where it stands

ScrollView::Extents ScrollView::Measure() const {
    if (!_content) return {};
    const Rectangle& viewport = Viewport();
    const Rect view = viewport.Local();
    Vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (const Vec3& corner : _content->WorldCorners()) {
        const Vec2 local(viewport.Object().ToLocal(corner));
        low = glm::min(low, local);
        high = glm::max(high, local);
    }
    return {low, high - low, {view.X, view.Y}, {view.Width, view.Height}};
}

Vec2 ScrollView::Extents::Position() const {
    constexpr float unseen = 0.01f;  // so near to an end it is at the end, whatever rounding made of it
    Vec2 position;
    for (int i = 0; i < 2; ++i) {
        const float hidden = ContentSize[i] - ViewSize[i], before = ViewMin[i] - ContentMin[i];
        if (hidden <= unseen) {
            position[i] = static_cast<float>(i);  // a content that fits is at its beginning, left and top
        } else if (std::abs(before) < unseen) {
            position[i] = 0;
        } else {
            position[i] = std::abs(before - hidden) < unseen ? 1 : before / hidden;
        }
    }
    return position;
}

Vec2 ScrollView::Extents::Missing() const {
    Vec2 missing(0);
    for (int i = 0; i < 2; ++i) {
        const float toLow = ViewMin[i] - ContentMin[i];
        const float toHigh = ViewMin[i] + ViewSize[i] - ContentMin[i] - ContentSize[i];
        if (ContentSize[i] <= ViewSize[i]) {
            missing[i] = i == 0 ? toLow : toHigh;  // it rests left and at the top
        } else if (toLow < 0) {
            missing[i] = toLow;
        } else if (toHigh > 0) {
            missing[i] = toHigh;
        }
    }
    return missing;
}

Vec2 ScrollView::Position() const { return Measure().Position(); }

void ScrollView::SetPosition(const Vec2& position) {
    SettleLayout(Object());  // the list may have been filled just now
    const Extents extents = Measure();
    const Vec2 hidden = glm::max(extents.ContentSize - extents.ViewSize, Vec2(0));
    const Vec2 wanted = extents.ViewMin - position * hidden;
    Vec2 by(0);
    for (int i = 0; i < 2; ++i) {
        if (hidden[i] > 0) by[i] = wanted[i] - extents.ContentMin[i];
    }
    if (glm::length(by) < 0.001f) return;
    _velocity = Vec2(0);
    MoveContent(by);
    _before = Measure().ContentMin;
    Report();
}

void ScrollView::SetHorizontalPosition(float position) { SetPosition({position, Position().y}); }
void ScrollView::SetVerticalPosition(float position) { SetPosition({Position().x, position}); }

void ScrollView::MoveContent(Vec2 by) {
    if (!_content || by == Vec2(0)) return;
    SceneObject& content = _content->Object();
    // The viewport's units and the content's may differ by a scale between them.
    const Vec3 world = Viewport().Object().ToWorld(Vec3(by, 0)) - Viewport().Object().Position();
    content.SetPosition(content.Position() + world);
}

// ---- How it moves

void ScrollView::OnDragReady(const Pointer& pointer) {
    // A touch that stops a running list means the list, not what happens to pass under the finger.
    if (glm::length(_velocity) > runningSpeed) pointer->MayClick = false;
    _velocity = Vec2(0);
}

bool ScrollView::ClaimsDrag(const Pointer& pointer) const {
    return MainAxisOf(Object(), pointer->PressPosition, pointer->Position) == 0 ? _horizontal : _vertical;
}

void ScrollView::OnDragBegin(const Pointer& pointer) {
    _dragged = true;
    _grabbedAt = ScreenToLocal(Viewport().Object(), pointer->Position);
    _startedAt = Measure().ContentMin;
}

void ScrollView::OnDrag(const Pointer& pointer) {
    if (!_dragged) return;
    Extents extents = Measure();
    const Vec2 carried = ScreenToLocal(Viewport().Object(), pointer->Position) - _grabbedAt;
    Vec2 wanted = _startedAt;
    if (_horizontal) wanted.x += carried.x;
    if (_vertical) wanted.y += carried.y;

    const Vec2 from = extents.ContentMin;
    extents.ContentMin = wanted;
    const Vec2 missing = extents.Missing();
    for (int i = 0; i < 2; ++i) {
        if (missing[i] == 0) continue;
        wanted[i] += missing[i];
        if (_elastic) wanted[i] -= Stretched(missing[i], extents.ViewSize[i]);
    }
    MoveContent({_horizontal ? wanted.x - from.x : 0, _vertical ? wanted.y - from.y : 0});
}

void ScrollView::OnWheel(float turns) {
    Extents extents = Measure();
    const float by = -turns * _wheelStep;
    const Vec2 wanted = _vertical ? Vec2(0, by) : Vec2(-by, 0);
    extents.ContentMin += wanted;
    MoveContent(wanted + extents.Missing());
}

void ScrollView::Glide(float seconds) {
    const Extents extents = Measure();
    const Vec2 missing = extents.Missing();
    Vec2 by(0);
    for (int i = 0; i < 2; ++i) {
        if (!(i == 0 ? _horizontal : _vertical)) continue;
        if (missing[i] != 0) {
            const float back = _elastic ? 1 - std::exp(-3 * seconds / std::max(0.001f, _springSeconds)) : 1;
            by[i] = std::abs(missing[i]) < 0.5f ? missing[i] : missing[i] * back;
            _velocity[i] = 0;
        } else if (_velocity[i] != 0) {
            _velocity[i] *= _inertia ? std::pow(_keptSpeed, seconds) : 0;
            if (std::abs(_velocity[i]) < restSpeed) _velocity[i] = 0;
            by[i] = _velocity[i] * seconds;
        }
    }
    MoveContent(by);
}

void ScrollView::OnLateUpdate() {
    if (!_content) return;
    const float seconds = Foundation::Clock::Current().UnscaledDeltaTime();
    if (!_dragged) {
        Glide(seconds);
    } else if (seconds > 0) {
        const Vec2 speed = (Measure().ContentMin - _before) / seconds;
        _velocity = glm::mix(_velocity, speed, std::min(1.0f, seconds * 20));
    }
    _before = Measure().ContentMin;
    Report();
}

void ScrollView::Report() {
    const Extents extents = Measure();
    if (extents == _reported) return;
    _reported = extents;
    ShowBars(extents);
    OnValueChanged(extents.Position());
}

void ScrollView::ShowBars(const Extents& extents) {
    const auto show = [&](const Ref<Scrollbar>& bar, int axis) {
        if (!bar) return;
        const float seen = extents.ContentSize[axis] > 0 ? extents.ViewSize[axis] / extents.ContentSize[axis] : 1;
        bar->Object().SetActive(seen < 0.999f);
        bar->SetSize(seen);
        bar->SetValueSilently(extents.Position()[axis]);
    };
    show(_horizontalBar, 0);
    show(_verticalBar, 1);
}

}  // namespace Tavro::Engine
