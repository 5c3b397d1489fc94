/*
 * Holds how a group fades, poses and locks what is below it, and answers whether the groups around
 * an object let it be used. A new alpha or pose raises a version number that others can compare. A
 * change of interactability is pushed at once to the controls below, which ask back through
 * GroupsAllowUse.
 */
#include "engine/canvas/canvas_group.h"

#include "engine/canvas/control.h"
#include "engine/core/scene_object.h"

namespace Tavro::Engine {

void CanvasGroup::Describe(Type<CanvasGroup>& type) {
    type.Field("alpha", &CanvasGroup::_alpha).Animate("alpha", &CanvasGroup::Alpha, &CanvasGroup::SetAlpha);
    type.Field("interactable", &CanvasGroup::_interactable);
    type.Field("takesHits", &CanvasGroup::_takesHits);
    type.Field("ignoresParents", &CanvasGroup::_ignoresParents);
    type.Operation("SetAlpha", &CanvasGroup::SetAlpha);
    type.Operation("SetInteractable", &CanvasGroup::SetInteractable);
}

void CanvasGroup::SetAlpha(float alpha) {
    if (alpha == _alpha) return;
    _alpha = alpha;
    ++_version;
}

void CanvasGroup::SetPose(const GroupPose& pose) {
    if (pose == _pose) return;
    _pose = pose;
    ++_version;
}

void CanvasGroup::SetInteractable(bool interactable) {
    if (interactable == _interactable) return;
    _interactable = interactable;
    for (auto* control : Object().GetAllInChildren<Control>(true))
        control->ShowState();
}

bool GroupsAllowUse(const SceneObject& object) {
    // The walk starts at the object itself. A locked group refuses even if it ignores its parents;
    // an open one that ignores them ends the walk before a locked group higher up is met.
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        const auto* group = at->Get<CanvasGroup>();
        if (!group || !group->IsEnabled()) continue;
        if (!group->IsInteractable()) return false;
        if (group->IgnoresParents()) return true;
    }
    return true;
}

}  // namespace Tavro::Engine
