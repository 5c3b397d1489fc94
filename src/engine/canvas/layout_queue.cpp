/*
 * Collects requests for layout and carries them out later, each from the highest object that the
 * change can affect. Request climbs to that root and stores it once; Run empties the list and
 * rebuilds each root that is still active. A rebuild goes down the tree twice, first for widths
 * and then for heights, and calls the OnArranged handlers last. RebuildLayout and SettleLayout
 * skip the queue and work at once.
 */
#include "engine/canvas/layout_queue.h"

#include <algorithm>

#include "engine/canvas/layout_group.h"
#include "engine/core/game.h"
#include "engine/core/guard.h"

namespace Tavro::Engine {

namespace {

template <class T>
T* EnabledOn(const SceneObject& object) {
    T* found = object.Get<T>();
    return found && found->IsEnabled() ? found : nullptr;
}

bool IsLaidOut(const SceneObject& object) { return EnabledOn<LayoutGroup>(object) || EnabledOn<ContentFitter>(object); }

// Goes from the top down: the fitter sets the object's size, the group places children within it,
// and only then do the children arrange their own content in the sizes they were given.
void Arrange(SceneObject& object, Axis axis, std::vector<Ref<LayoutGroup>>& arranged) {
    if (auto* fitter = EnabledOn<ContentFitter>(object)) fitter->Arrange(axis);
    if (auto* group = EnabledOn<LayoutGroup>(object)) {
        group->Arrange(axis);
        if (!group->OnArranged.IsEmpty()) arranged.emplace_back(group);
    }
    for (const auto& child : object.Children()) {
        if (child->IsActiveSelf()) Arrange(*child, axis, arranged);
    }
}

}  // namespace

void LayoutQueue::Request(const SceneObject& object) {
    // Its size may change that of the group around it, and so on up to the first that doesn't care.
    const SceneObject* root = IsLaidOut(object) ? &object : nullptr;
    const SceneObject* below = &object;
    for (const SceneObject* at = object.Parent(); at; below = at, at = at->Parent()) {
        const auto* group = EnabledOn<LayoutGroup>(*at);
        // A group that ignores desired sizes still has to move its children when a fitter resizes
        // the one directly below it on this path.
        const bool cares = group && (group->FollowsDesiredSizes() || EnabledOn<ContentFitter>(*below));
        if (!cares && !EnabledOn<ContentFitter>(*at)) break;
        root = at;
    }
    if (!root) return;
    const Ref<SceneObject> entry(const_cast<SceneObject*>(root));
    if (std::find(_roots.begin(), _roots.end(), entry) == _roots.end()) _roots.push_back(entry);
}

void LayoutQueue::Run() {
    // The list is emptied before the loop, so a request made by a handler waits for the next run
    // and doesn't disturb this one.
    for (const auto& root : std::exchange(_roots, {})) {
        if (!root || !root->IsActive()) continue;
        ++_runCount;
        Rebuild(*root);
    }
}

void LayoutQueue::Rebuild(SceneObject& object) {
    std::vector<Ref<LayoutGroup>> arranged;
    Arrange(object, Axis::Horizontal, arranged);
    // The horizontal pass has collected the same groups; without this their handlers would be
    // called twice.
    arranged.clear();
    Arrange(object, Axis::Vertical, arranged);
    // Only now: a handler may change the tree.
    for (const auto& group : arranged) {
        // An earlier handler may have removed this group.
        if (group) group->OnArranged();
    }
}

void RequestLayout(const SceneObject& object) {
    if (Game* game = Game::CurrentOrNull()) game->System<LayoutQueue>().Request(object);
}

void RebuildLayout(SceneObject& object) { LayoutQueue::Rebuild(object); }

void SettleLayout(SceneObject& object) {
    static bool isSettling = false;  // a handler of a layout may scroll
    if (isSettling) return;
    SceneObject* root = &object;
    // Unlike Request this doesn't stop at the first object without a layout, because sizes may
    // come down from any height.
    for (SceneObject* at = object.Parent(); at; at = at->Parent()) {
        if (IsLaidOut(*at)) root = at;
    }
    isSettling = true;
    Guard([&] { LayoutQueue::Rebuild(*root); });
    // Left at true, this would turn every later call into one that does nothing.
    isSettling = false;
}

}  // namespace Tavro::Engine
