#include "engine/input/event_system.h"

#include <algorithm>
#include <tuple>

#include "engine/core/guard.h"
#include "engine/input/drag_watch.h"
#include "engine/input/question.h"
#include "engine/render/render_system.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

namespace {

/// The nearest object, from this one upwards, with an enabled component of that kind.
template <class Handler>
SceneObject* FindHandler(SceneObject* object) {
    for (; object; object = object->Parent()) {
        for (const auto& component : object->Components()) {
            if (component->IsActiveAndEnabled() && ComponentCast<Handler>(component.get())) return object;
        }
    }
    return nullptr;
}

/// Calls every component of that kind on an object; one may end another.
template <class Handler, class Call>
void Tell(SceneObject* object, Call call, bool evenDisabled = false) {
    if (!object) return;
    std::vector<Ref<Component>> components;
    for (const auto& component : object->Components())
        components.emplace_back(component.get());
    for (const auto& component : components) {
        if (!component || !(evenDisabled || component->IsActiveAndEnabled())) continue;
        if (auto* handler = ComponentCast<Handler>(component.Get())) Guard(component.Get(), [&] { call(*handler); });
    }
}

/// Who shall get the drag that a pointer is about to begin.
SceneObject* FindClaimant(const Pointer& pointer) {
    for (SceneObject* at = pointer->Dragged.Get(); at; at = FindHandler<IDragHandler>(at->Parent())) {
        for (const auto& component : at->Components()) {
            const auto* handler = ComponentCast<IDragHandler>(component.get());
            if (handler && component->IsActiveAndEnabled() && handler->ClaimsDrag(pointer)) return at;
        }
    }
    return pointer->Dragged.Get();
}

/// Whether it is one of several answers to a question.
bool IsAnswer(const SceneObject* clickable) {
    const SceneObject* row = clickable ? clickable->Parent() : nullptr;
    return row && row->Get<Question>() &&
           std::ranges::count_if(row->Children(), [](const auto& answer) { return answer->IsActiveSelf(); }) > 1;
}

}  // namespace

void DragWatch::OnDisable() {
    const Pointer pointer = std::exchange(Watched, nullptr);
    if (!pointer) return;
    EventSystem::Current().EndDrag(pointer);
    pointer->Dragged = nullptr;
}

EventSystem::EventSystem(Game& game) : _game(game) { game.System<Input>().OnTaken.Add(this, &EventSystem::Run); }

void EventSystem::SetEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    if (!enabled) CancelAll();
}

std::vector<PointerHit> EventSystem::Cast(const Vec2& screen) const {
    std::vector<PointerHit> hits;
    for (auto* caster : _casters)
        caster->Cast(screen, hits);
    std::stable_sort(hits.begin(), hits.end(), [](const PointerHit& a, const PointerHit& b) {
        return std::tie(b.CameraDepth, b.Order, a.Distance) < std::tie(a.CameraDepth, a.Order, b.Distance);
    });
    return hits;
}

void EventSystem::Select(SceneObject* object) {
    if (object == _selected.Get()) return;
    const auto old = std::exchange(_selected, Ref<SceneObject>(object));
    Tell<ISelectHandler>(
        old.Get(), [](ISelectHandler& handler) { handler.OnDeselect(); }, true);
    // A handler may have selected something else.
    if (_selected == object) Tell<ISelectHandler>(object, [](ISelectHandler& handler) { handler.OnSelect(); });
}

void EventSystem::Run() {
    const Input& input = _game.System<Input>();
    const auto touches = input.Touches();
    FollowTaps(touches);
    for (const Touch& touch : touches) {
        if (!_enabled) return;  // perhaps by a handler
        if (touch.Phase == TouchPhase::Began) Press(touch);
        const auto known = _pointers.find(touch.Id);
        if (known == _pointers.end()) continue;  // came while the system was off
        const Pointer pointer = known->second;
        const bool ends = touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Cancelled;
        if (touch.Phase != TouchPhase::Began) Move(pointer, touch);
        if (ends) Release(pointer, touch.Phase == TouchPhase::Ended);
    }
    if (!_enabled) return;
    if (input.Wheel() != 0) {
        const auto hits = Cast(input.PointerPosition());
        SceneObject* over = hits.empty() ? nullptr : hits.front().Object.Get();
        Tell<IWheelHandler>(FindHandler<IWheelHandler>(over),
                            [&](IWheelHandler& handler) { handler.OnWheel(input.Wheel()); });
    }
    SendKeys();
}

void EventSystem::SendKeys() {
    const Input& input = _game.System<Input>();
    const auto tell = [&](Key key, auto call) {
        if (input.WentDown(key) && _selected) Tell<ISelectHandler>(_selected.Get(), call);
    };
    tell(Key::Return, [](ISelectHandler& handler) { handler.OnSubmit(); });
    tell(Key::Escape, [](ISelectHandler& handler) { handler.OnCancel(); });
}

void EventSystem::Meet(PointerEvent& pointer) {
    pointer.Hits = Cast(pointer.Position);
    pointer.Hit = pointer.Hits.empty() ? PointerHit{} : pointer.Hits.front();
    pointer.Hit.ScreenPosition = pointer.Position;
}

void EventSystem::Hover(const Pointer& pointer, SceneObject* over) {
    std::vector<Ref<SceneObject>> hovered;
    for (SceneObject* at = over; at; at = at->Parent())
        hovered.emplace_back(at);
    if (hovered == pointer->Hovered) return;
    const auto old = std::exchange(pointer->Hovered, hovered);
    const auto contains = [](const auto& list, const auto& one) {
        return std::find(list.begin(), list.end(), one) != list.end();
    };
    for (const auto& one : old) {
        if (one && !contains(hovered, one))
            Tell<IHoverHandler>(
                one.Get(), [&](IHoverHandler& handler) { handler.OnPointerExit(pointer); }, true);
    }
    for (const auto& one : hovered) {
        if (one && !contains(old, one))
            Tell<IHoverHandler>(one.Get(), [&](IHoverHandler& handler) { handler.OnPointerEnter(pointer); });
    }
}

float EventSystem::Length(float pixels) const {
    const glm::ivec2 screen = _game.System<RenderSystem>().Size();
    return pixels * static_cast<float>(std::min(screen.x, screen.y)) / 720;
}

// A finger doesn't wait for a device that loads: it is followed while the system is off, too, and of a long frame only
// so much counts.
void EventSystem::FollowTaps(const std::vector<Touch>& touches) {
    if (!_click) return;
    constexpr float longestPause = 0.6f;
    const float passed = std::min(Foundation::Clock::Current().UnscaledDeltaTime(), 0.1f);
    _click->Unread = SecondsUnread() - passed;
    _click->There = FindClickable(_click->Place);
    float pause = _click->Pause + passed;
    for (const Touch& touch : touches) {
        if (IsInHaste(touch.Position)) {
            pause = 0;
        } else if (touch.Phase == TouchPhase::Began ||
                   touch.Phase == TouchPhase::Ended) {  // a thumb may rest elsewhere
            return _click.reset();
        }
    }
    _click->Pause = pause;
    if (pause >= longestPause) _click.reset();
}

bool EventSystem::IsInHaste(const Vec2& screen) const {
    constexpr float fingerWidth = 80;
    return _click && glm::distance(screen, _click->Place) < Length(fingerWidth);
}

bool EventSystem::IsSecondTap(const Vec2& screen) const {
    return IsInHaste(screen) && (SecondsUnread() > 0 || IsAnswer(FindClickable(screen)));
}

SceneObject* EventSystem::FindClickable(const Vec2& screen) const {
    const auto hits = Cast(screen);
    return hits.empty() ? nullptr : FindHandler<IClickHandler>(hits.front().Object.Get());
}

float EventSystem::SecondsUnread() const {
    constexpr float noticed = 1.5f, longestDoubleTap = 0.3f;
    const SceneObject* there = FindClickable(_click->Place);
    if (there == _click->There.Get()) return _click->Unread;
    if (!there) return noticed;
    if ((_click->Successors && _click->Successors == there->Parent()) || TakesAllTaps(*there)) return 0;
    return there->Name() == _click->Name ? longestDoubleTap : noticed;
}

bool EventSystem::TakesAllTaps(const SceneObject& handler) const {
    const Vec2 screen(_game.System<RenderSystem>().Size());
    for (float part = 0.05f; part < 1; part += 0.1f) {  // whatever lies on it lies across the middle
        const auto hits = Cast(screen * Vec2(0.5f, part));
        if (hits.empty() || FindHandler<IClickHandler>(hits.front().Object.Get()) != &handler) return false;
    }
    return true;
}

void EventSystem::Press(const Touch& touch) {
    const auto pointer = std::make_shared<PointerEvent>();
    _pointers[touch.Id] = pointer;
    pointer->PointerId = touch.Id;
    pointer->Position = pointer->PressPosition = touch.Position;
    Meet(*pointer);
    pointer->PressHit = pointer->Hit;
    const Ref<SceneObject> met = pointer->Hit.Object;

    // Of a press that wasn't meant, only a drag can come: a flick is no tap.
    pointer->MayClick = !IsSecondTap(touch.Position);
    // What is selected stays so only while the press is on it.
    if (pointer->MayClick && _selected && FindHandler<ISelectHandler>(met.Get()) != _selected.Get()) Select(nullptr);
    Hover(pointer, met.Get());
    if (pointer->MayClick) pointer->Pressed = FindHandler<IPressHandler>(met.Get());
    pointer->Dragged = FindHandler<IDragHandler>(met.Get());
    Tell<IPressHandler>(pointer->Pressed.Get(), [&](IPressHandler& handler) { handler.OnPointerDown(pointer); });
    Tell<IDragHandler>(pointer->Dragged.Get(), [&](IDragHandler& handler) { handler.OnDragReady(pointer); });
}

void EventSystem::Move(const Pointer& pointer, const Touch& touch) {
    pointer->Delta = touch.Delta;
    // What a handler has written into the hit of a drag holds until the pointer moves on.
    if (pointer->IsDragging && touch.Delta == Vec2(0)) return;
    pointer->Position = touch.Position;
    Meet(*pointer);
    Hover(pointer, pointer->Hit.Object.Get());
    const bool farEnough = glm::distance(pointer->Position, pointer->PressPosition) >= Length(DragThreshold);
    // Who took the press may be gone or switched off by now.
    const bool isWanted = pointer->Dragged && FindHandler<IDragHandler>(pointer->Dragged.Get()) == pointer->Dragged;
    if (!pointer->IsDragging && isWanted && farEnough) BeginDrag(pointer);
    if (pointer->IsDragging)
        Tell<IDragHandler>(pointer->Dragged.Get(), [&](IDragHandler& handler) { handler.OnDrag(pointer); });
}

void EventSystem::BeginDrag(const Pointer& pointer) {
    if (SceneObject* claimant = FindClaimant(pointer); claimant != pointer->Dragged.Get()) {
        pointer->Dragged = claimant;
        Tell<IDragHandler>(claimant, [&](IDragHandler& handler) { handler.OnDragReady(pointer); });
    }
    pointer->IsDragging = true;
    // A drag of something else takes the press away from who had it.
    if (pointer->Pressed && pointer->Pressed != pointer->Dragged) {
        const auto pressed = std::exchange(pointer->Pressed, nullptr);
        Tell<IPressHandler>(
            pressed.Get(), [&](IPressHandler& handler) { handler.OnPointerUp(pointer); }, true);
    }
    pointer->MayClick = false;
    if (!pointer->Dragged) return;
    pointer->Dragged->AddComponent<DragWatch>()->Watched = pointer;
    Tell<IDragHandler>(pointer->Dragged.Get(), [&](IDragHandler& handler) { handler.OnDragBegin(pointer); });
}

void EventSystem::EndDrag(const Pointer& pointer) {
    if (!std::exchange(pointer->IsDragging, false) || !pointer->Dragged) return;
    const auto dragged = pointer->Dragged;
    Tell<IDragHandler>(
        dragged.Get(), [&](IDragHandler& handler) { handler.OnDragEnd(pointer); }, true);
    if (!dragged) return;
    for (auto* watch : dragged->GetAll<DragWatch>()) {
        if (watch->Watched != pointer) continue;
        watch->Watched = nullptr;
        SceneObject::Destroy(watch);
    }
}

void EventSystem::Release(const Pointer& pointer, bool clicks) {
    _pointers.erase(pointer->PointerId);
    const auto pressed = std::exchange(pointer->Pressed, nullptr);
    Tell<IPressHandler>(
        pressed.Get(), [&](IPressHandler& handler) { handler.OnPointerUp(pointer); }, true);

    SceneObject* const over = pointer->Hit.Object.Get();
    if (clicks && pointer->MayClick) {
        SceneObject* clicked = FindHandler<IClickHandler>(over);
        if (clicked && clicked == FindHandler<IClickHandler>(pointer->PressHit.Object.Get())) {
            const Ref<SceneObject> handler = clicked, parent = clicked->Parent();
            _click = {.Place = pointer->Position, .There = handler, .Name = clicked->Name()};
            Tell<IClickHandler>(clicked, [&](IClickHandler& component) { component.OnPointerClick(pointer); });
            if (_click && !(handler && handler->IsActiveSelf())) _click->Successors = parent;
        }
    }
    if (clicks && pointer->IsDragging) {
        Tell<IDropHandler>(FindHandler<IDropHandler>(pointer->Hit.Object.Get()),
                           [&](IDropHandler& handler) { handler.OnDrop(pointer); });
    }
    EndDrag(pointer);
    const auto hovered = pointer->Hovered;
    Hover(pointer, nullptr);
    pointer->Hovered = hovered;
}

void EventSystem::CancelAll() {
    while (!_pointers.empty())
        Release(Pointer(_pointers.begin()->second), false);
}

}  // namespace Tavro::Engine
