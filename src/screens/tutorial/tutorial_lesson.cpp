/*
 * Drives a chain of sibling objects, one active at a time, and an animated hand that loops from a
 * card to a spot on the field. Finishing a lesson removes its object and activates the sibling
 * after it, so the order of the children is the order of play. The hint recomputes both ends on
 * each late update.
 */
#include "screens/tutorial/tutorial_lesson.h"

#include <cmath>

#include "battle/screens/hand/drag_items.h"
#include "engine/core/type_registry.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "foundation/clock.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

// A second call finds the object inactive and does nothing, so one lesson can't advance the chain
// twice. The lesson at index 2 activates child 3; with no parent or no further child, nothing
// follows.
void UITutorialLesson::Finish() {
    if (!Object().IsActiveSelf()) return;
    Object().SetActive(false);
    Object().Destroy();
    const auto* lessons = Object().Parent();
    if (auto* next = lessons ? lessons->Child(static_cast<size_t>(Object().SiblingIndex()) + 1) : nullptr)
        next->SetActive(true);
}

void UITutorialLesson::Describe(Engine::Type<UITutorialLesson>& type) {
    type.Operation("Finish", &UITutorialLesson::Finish);
}

void UITutorialDragHint::OnCreate() {
    MessageSystem::MessageCmd::CardEndDrag.AddListener(this, [this](const Engine::Pointer&, ClickResult result) {
        // The listener is registered at creation, not on enabling, so drops made while the hint is
        // inactive must be filtered out here.
        if (result != ClickResult::Fail && IsActiveAndEnabled()) OnDropped();
    });
}

void UITutorialDragHint::OnLateUpdate() {
    const auto* camera = Engine::RenderSystem::Current().MainCamera();
    if (!camera) return;
    const Engine::Vec3 from = _card->WorldCenter();
    // The simulation's y becomes the world's z on the ground plane, and the projected depth is
    // dropped.
    const Engine::Vec3 to(Engine::Vec2(camera->WorldToScreen({_place.x, 0, _place.y})), 0);
    _start->Object().SetPosition(from);
    _target->Object().SetPosition(to);

    // The hand rests at both ends, and keeps out of the way of the real one.
    _time = DragableItem::IsDragging() ? 0 : _time + Foundation::Clock::Current().UnscaledDeltaTime();
    _hand->Object().SetActive(_time > 0);
    // With 1.8 seconds per loop, the hand rests for 0.36 seconds, moves until 1.35, then rests at
    // the target until the loop restarts.
    _hand->Object().SetPosition(glm::mix(from, to, glm::smoothstep(0.2f, 0.75f, std::fmod(_time / _seconds, 1.0f))));
}

void UITutorialDragHint::Describe(Engine::Type<UITutorialDragHint>& type) {
    using Self = UITutorialDragHint;
    type.Required(TAVRO_MEMBERS(Self, _card, _start, _target, _hand));
    type.Fields(TAVRO_MEMBERS(Self, _place, _seconds, OnDropped));
}

}  // namespace Tavro::Gameplay::Halvane
