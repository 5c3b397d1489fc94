#pragma once

#include <vector>

#include "engine/core/scene_event.h"
#include "engine/input/pointer_event.h"
#include "engine/physics/collider.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(UIEventType, int32_t, None = -1, OnEnable = 0, OnDisable = 1, Awake = 2, OnToggleOn = 10, OnToggleOff = 11,
           OnClick = 20)
TAVRO_ENUM(TriggerEventType, int32_t, OnTriggerEnter, OnTriggerExit)

/// What a scene wants done at one kind of occasion.
template <class Occasion>
struct TriggerEntry {
    Occasion Type{};
    Engine::SceneEvent<> Callback;

    static void Describe(Engine::Type<TriggerEntry>& type) { type.Fields(TAVRO_MEMBERS(TriggerEntry, Type, Callback)); }
};

/// Runs what a scene has wired to the life, the toggle and the clicks of its object.
class UIEventTriggerHelper : public Engine::Component, public Engine::IClickHandler {
public:
    using UIEvent = TriggerEntry<UIEventType>;

    void CallNoneEvent() { TriggerEvent(UIEventType::None); }
    void TriggerEvent(UIEventType type);
    void OnPointerClick(const Engine::Pointer&) override { TriggerEvent(UIEventType::OnClick); }

    static void Describe(Engine::Type<UIEventTriggerHelper>& type);

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { TriggerEvent(UIEventType::OnEnable); }  // the turn of the first enable
    void OnDisable() override { TriggerEvent(UIEventType::OnDisable); }

    std::vector<UIEvent> _uiEvents;
    bool _hasInit = false;
};

/// The same for colliders that enter and leave its object's trigger volume.
class ColliderTriggerHelper : public Engine::Component, public Engine::ITriggerListener {
public:
    using Entry = TriggerEntry<TriggerEventType>;
    std::vector<Entry> TriggerEvents;

    void TriggerEvent(TriggerEventType type);
    void OnTriggerEnter(Engine::Collider&) override { TriggerEvent(TriggerEventType::OnTriggerEnter); }
    void OnTriggerExit(Engine::Collider&) override { TriggerEvent(TriggerEventType::OnTriggerExit); }

    static void Describe(Engine::Type<ColliderTriggerHelper>& type);
};

/// Passes on what a pointer does on its object, for code.
class UIEventListener : public Engine::Component,
                        public Engine::IClickHandler,
                        public Engine::IPressHandler,
                        public Engine::IHoverHandler {
public:
    Engine::Event<const Engine::Pointer&> OnClickEvent, OnDownEvent, OnExitEvent;

    void OnPointerClick(const Engine::Pointer& pointer) override { OnClickEvent(pointer); }
    void OnPointerDown(const Engine::Pointer& pointer) override { OnDownEvent(pointer); }
    void OnPointerExit(const Engine::Pointer& pointer) override { OnExitEvent(pointer); }

    static void Describe(Engine::Type<UIEventListener>&) {}
};

}  // namespace Tavro::Gameplay::Halvane
