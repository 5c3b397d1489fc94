#include "engine/core/life_cycle.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "engine/core/scene_object.h"

namespace Tavro::Engine {

namespace {

/// The components of a tree in tree and component order, of its active part only or of all.
void Collect(const SceneObject& tree, bool activeOnly, std::vector<Component*>& components) {
    if (activeOnly && !tree.IsActiveSelf()) return;
    for (const auto& component : tree.Components())
        components.push_back(component.get());
    for (const auto& child : tree.Children())
        Collect(*child, activeOnly, components);
}

}  // namespace

LifeCycle& LifeCycle::Current() { return Game::Current().Scenes.Life(); }

void LifeCycle::Activate(std::span<SceneObject* const> trees) {
    std::vector<Component*> components;
    for (const SceneObject* tree : trees) {
        if (tree->IsRunning()) Collect(*tree, true, components);
    }
    // A hook may switch, move or end what comes after it.
    for (Component* component : components) {
        if (!component->_created && !component->_destroyed && component->_object->IsActive()) Create(*component);
    }
    for (Component* component : components) {
        if (component->_created && !component->_running && component->IsActiveAndEnabled()) Enable(*component);
    }
}

void LifeCycle::Activate(SceneObject& tree) {
    SceneObject* const trees[] = {&tree};
    Activate(trees);
}

void LifeCycle::Deactivate(SceneObject& tree) {
    std::vector<Component*> components;
    Collect(tree, false, components);
    for (Component* component : components) {
        if (component->_hasRoutines && !component->_object->IsActive()) component->StopAllRoutines();
    }
    for (Component* component : components) {
        if (component->_running && !component->IsActiveAndEnabled()) Disable(*component);
    }
    for (Component* component : components) {
        if (component->_created && !component->_object->IsActive())
            Guard(component, [&] { component->OnDeactivated(); });
    }
}

void LifeCycle::Added(Component& component) {
    if (!component._object->IsRunning()) return;
    Create(component);
    if (!component._running && component.IsActiveAndEnabled()) Enable(component);
}

void LifeCycle::EnabledChanged(Component& component) {
    if (!component._created || component._destroyed) return;
    const bool runs = component.IsActiveAndEnabled();
    if (runs && !component._running) Enable(component);
    if (!runs && component._running) Disable(component);
}

void LifeCycle::Create(Component& component) {
    component._created = true;
    Guard(&component, [&] { component.OnCreate(); });
}

void LifeCycle::Enable(Component& component) {
    component._running = true;
    if (!component._started) Join(component, Component::StartHook);
    for (const auto hook :
         {Component::PhysicsStepHook, Component::UpdateHook, Component::LateUpdateHook, Component::GuiHook})
        Join(component, hook);
    Guard(&component, [&] { component.OnEnable(); });
}

void LifeCycle::Disable(Component& component) {
    component._running = false;
    for (uint8_t hook = 0; hook < Component::FrameHookCount; ++hook)
        Leave(component, static_cast<Component::FrameHook>(hook));
    Guard(&component, [&] { component.OnDisable(); });
}

void LifeCycle::End(SceneObject& tree) {
    if (tree._destroyed) return;
    tree._destroyed = true;
    std::vector<Component*> components;
    Collect(tree, false, components);
    std::erase_if(components, [](const Component* component) { return component->_destroyed; });
    EndComponents(components);
    if (auto owned = tree.TakeFromSiblings()) _ended.push_back(std::move(owned));
    tree.EndTree();
}

void LifeCycle::End(Component& component) {
    if (component._destroyed) return;
    SceneObject& object = *component._object;
    Component* const components[] = {&component};
    EndComponents(components);
    const auto at = std::find_if(object._components.begin(), object._components.end(),
                                 [&](const auto& owned) { return owned.get() == &component; });
    if (at == object._components.end()) return;  // ended by its own hook
    _ended.push_back(std::move(*at));
    object._components.erase(at);
    object.MarkChanged();
}

void LifeCycle::EndComponents(std::span<Component* const> components) {
    for (Component* component : components) {
        if (component->_hasRoutines) component->StopAllRoutines();
        if (component->_running) Disable(*component);
    }
    for (Component* component : components) {
        if (!std::exchange(component->_created, false)) continue;
        Guard(component, [&] { component->OnDestroy(); });
    }
    for (Component* component : components) {
        if (component->_running) Disable(*component);  // switched on again by a hook
        if (component->_hasRoutines) component->StopAllRoutines();
        component->_destroyed = true;
        component->EndLifetime();
    }
}

void LifeCycle::EndLater(Described* target, float seconds) {
    _dueEnds.push_back({target, Foundation::Clock::Current().Time() + static_cast<double>(seconds)});
}

void LifeCycle::RunEnds() {
    const double now = Foundation::Clock::Current().Time();
    for (size_t i = 0; i < _dueEnds.size(); ++i) {  // hooks may add more
        if (_dueEnds[i].At > now) continue;
        Described* target = std::exchange(_dueEnds[i].Target, nullptr).Get();
        if (auto* object = dynamic_cast<SceneObject*>(target)) End(*object);
        if (auto* component = dynamic_cast<Component*>(target)) End(*component);
    }
    std::erase_if(_dueEnds, [](const DueEnd& due) { return !due.Target; });
    FreeEnded();
}

void LifeCycle::FreeEnded() {
    const auto ended = std::exchange(_ended, {});  // a destructor may end something else
}

void LifeCycle::Join(Component& component, Component::FrameHook hook) {
    if (component._unusedHooks & (1 << hook)) return;
    component._turns[hook] = static_cast<int32_t>(_turns[hook].size());
    _turns[hook].push_back(&component);
}

void LifeCycle::Leave(Component& component, Component::FrameHook hook) {
    int32_t& turn = component._turns[hook];
    if (turn >= 0) _turns[hook][static_cast<size_t>(turn)] = nullptr;
    turn = -1;
}

template <class Call>
void LifeCycle::Run(Component::FrameHook hook, Call call) {
    auto& turns = _turns[hook];
    size_t gone = 0;
    const size_t end = turns.size();  // who joins now has its turn in the next frame
    for (size_t i = 0; i < end; ++i) {
        Component* component = turns[i];
        if (!component) {
            ++gone;
            continue;
        }
        if (!component->_started && hook != Component::StartHook) continue;
        Guard(component, [&] { call(*component); });
        if (component->_unusedHooks & (1 << hook)) Leave(*component, hook);
    }
    if (gone * 4 <= turns.size()) return;
    std::erase(turns, nullptr);
    for (size_t i = 0; i < turns.size(); ++i)
        turns[i]->_turns[hook] = static_cast<int32_t>(i);
}

void LifeCycle::RunStart() {
    Run(Component::StartHook, [this](Component& component) {
        Leave(component, Component::StartHook);
        component._started = true;
        component.OnStart();
    });
}

void LifeCycle::RunPhysicsStep() {
    Run(Component::PhysicsStepHook, [](Component& component) { component.OnPhysicsStep(); });
}
void LifeCycle::RunUpdate() {
    Run(Component::UpdateHook, [](Component& component) { component.OnUpdate(); });
}
void LifeCycle::RunLateUpdate() {
    Run(Component::LateUpdateHook, [](Component& component) { component.OnLateUpdate(); });
}
void LifeCycle::RunGui() {
    Run(Component::GuiHook, [](Component& component) { component.OnGui(); });
}

}  // namespace Tavro::Engine
