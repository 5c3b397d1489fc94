/*
 * Runs scene-wired callbacks when their occasion comes. Both helpers keep a list of entries and
 * pass it with an occasion to RunEntries, which calls the matching ones in list order.
 */
#include "ui/input/trigger_helpers.h"

#include "engine/canvas/toggle.h"

namespace Tavro::Gameplay::Halvane {

namespace {

template <class Occasion>
void RunEntries(const std::vector<TriggerEntry<Occasion>>& entries, Occasion type) {
    for (const auto& entry : entries) {
        if (entry.Type == type) entry.Callback();
    }
}

}  // namespace

void UIEventTriggerHelper::TriggerEvent(UIEventType type) { RunEntries(_uiEvents, type); }

void UIEventTriggerHelper::OnCreate() {
    // Goes before the toggle is hooked, so a toggle value that an Awake callback sets raises no
    // toggle event here.
    TriggerEvent(UIEventType::Awake);
    if (auto* toggle = Object().Get<Engine::Toggle>())
        toggle->OnValueChanged.Add(
            this, [this](bool on) { TriggerEvent(on ? UIEventType::OnToggleOn : UIEventType::OnToggleOff); });
}

void UIEventTriggerHelper::OnEnable() {
    // The first enable only sets the flag, as OnStart raises that event; from the second on it is
    // raised here. Without the flag the first would count twice.
    if (std::exchange(_hasInit, true)) TriggerEvent(UIEventType::OnEnable);
}

void UIEventTriggerHelper::Describe(Engine::Type<UIEventTriggerHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UIEventTriggerHelper, _uiEvents));
    type.Operation("CallNoneEvent", &UIEventTriggerHelper::CallNoneEvent);
    type.Operation("TriggerEvent", &UIEventTriggerHelper::TriggerEvent);
}

void ColliderTriggerHelper::TriggerEvent(TriggerEventType type) { RunEntries(TriggerEvents, type); }

void ColliderTriggerHelper::Describe(Engine::Type<ColliderTriggerHelper>& type) {
    type.Fields(TAVRO_MEMBERS(ColliderTriggerHelper, TriggerEvents));
    type.Operation("TriggerEvent", &ColliderTriggerHelper::TriggerEvent);
}

}  // namespace Tavro::Gameplay::Halvane
