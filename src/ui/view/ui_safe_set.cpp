/*
 * Wraps common changes to interface objects in a check of the reference, so that callers need none
 * of their own. The setters act at once, while layout refreshes pass through RefreshLayoutOf and
 * DoNextFrame to a routine that waits for the end of the frame. Terms are looked up before they
 * are set, and one that isn't found is shown as plain text instead.
 */
#include "ui/view/ui_safe_set.h"

#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/layout_queue.h"
#include "engine/canvas/localised_text.h"
#include "engine/text/localisation.h"
#include "framework/singleton.h"

namespace Tavro::Gameplay::Halvane {

namespace {

void ShowMissingTerm(Engine::SceneObject& object, const std::string& term) {
    UISafeSet::SetText(object.Get<Engine::Text>(), Foundation::Format("KeyNotFound: {0}", term));
}

// The object stands in for a missing parent, so both callers have something to act on even at the
// root of a scene.
Engine::SceneObject& ParentOrSelf(const Engine::Component& component) {
    Engine::SceneObject& object = component.Object();
    return object.Parent() ? *object.Parent() : object;
}

}  // namespace

void UISafeSet::SetText(Target<Engine::Text> text, std::string content) {
    if (text) text->SetContent(std::move(content));
}

void UISafeSet::SetText(Target<Engine::Text> text, int32_t number) { SetText(text, std::to_string(number)); }
void UISafeSet::SetText(Target<Engine::Text> text, int64_t number) { SetText(text, std::to_string(number)); }

void UISafeSet::SetText(Target<Engine::InputField> field, std::string content) {
    if (field) field->SetContent(std::move(content));
}

void UISafeSet::SetLocalText(Target<Engine::Text> text, const std::string& term) {
    if (!text) return;
    if (auto* localised = text->Object().Get<Engine::LocalisedText>()) {
        SetLocalText(localised, term);
    } else {
        ShowMissingTerm(text->Object(), term);
    }
}

void UISafeSet::SetLocalText(Target<Engine::LocalisedText> localised, const std::string& term) {
    if (!localised) return;
    // A term that isn't found never reaches the component: its text is overwritten, and SetTerm is
    // not called.
    if (Engine::Localisation::Current().Find(term)) {
        localised->SetTerm(term);
    } else {
        ShowMissingTerm(localised->Object(), term);
    }
}

void UISafeSet::SetActive(Target<Engine::Component> component, bool active) {
    if (component) component->Object().SetActive(active);
}

void UISafeSet::SetActive(Target<Engine::SceneObject> object, bool active) {
    if (object) object->SetActive(active);
}

void UISafeSet::SetParentActive(Target<Engine::Component> component, bool active) {
    if (component) ParentOrSelf(*component).SetActive(active);
}

void UISafeSet::SetButtonInteractable(Target<Engine::Button> button, bool interactable) {
    if (button) button->SetInteractable(interactable);
}

void UISafeSet::RefreshLayout(Target<Engine::Component> component) {
    if (component) RefreshLayoutOf(component->Object());
}

void UISafeSet::RefreshParentLayout(Target<Engine::Component> component) {
    if (component) RefreshLayoutOf(ParentOrSelf(*component));
}

void UISafeSet::RefreshAllParentLayout(Target<Engine::Component> component, bool includeInactive) {
    if (!component) return;
    // Starts with the component's own object and goes up to the root. An inactive object is passed
    // over without ending the walk, so active groups above it are still refreshed.
    for (Engine::SceneObject* at = &component->Object(); at; at = at->Parent()) {
        if (at->Get<Engine::LayoutGroup>() && (includeInactive || at->IsActive())) RefreshLayoutOf(*at);
    }
}

void UISafeSet::RefreshAllChildrenLayout(Target<Engine::Component> component, bool includeInactive) {
    if (!component) return;
    for (auto* group : component->Object().GetAllInChildren<Engine::LayoutGroup>(includeInactive))
        RefreshLayoutOf(group->Object());
}

void UISafeSet::RefreshLayoutOf(Engine::SceneObject& object) {
    // The lambda holds a bare reference that is first used at the end of the frame, so the object
    // is also given to the action beside it. Without a Rectangle nothing is scheduled.
    if (object.Get<Engine::Rectangle>()) DoNextFrame({&object, [&object] { Engine::RebuildLayout(object); }});
}

void UISafeSet::DoNextFrame(Core::UI::Action action) {
    if (action) Framework::SingletonHost::StartRoutine(NextFrameAction(std::move(action)));
}

// Takes the action by value so that the coroutine owns it across the wait; a reference could
// outlive the caller's action.
Engine::Routine UISafeSet::NextFrameAction(Core::UI::Action action) {
    co_await Engine::EndOfFrame();
    action.Notify();
}

bool UISafeSet::CheckRectContain(Target<Engine::Rectangle> rectangle, const Engine::Vec2& point) {
    if (!rectangle) return false;
    const auto [lowerLeft, upperLeft, upperRight, lowerRight] = rectangle->WorldCorners();
    // Takes the sides to run along the axes of the world: the lower left corner gives the left and
    // bottom limits, the others the right and the top. For corners from (0, 0) to (4, 2), the
    // point (1, 1) is inside and (4, 1) is not.
    return point.x > lowerLeft.x && point.x < lowerRight.x && point.y > lowerLeft.y && point.y < upperLeft.y;
}

}  // namespace Tavro::Gameplay::Halvane
