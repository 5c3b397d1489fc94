/*
 * Turns key presses into callbacks and lets helpers on the Escape key take turns. Enabling
 * announces a helper to the escape stack, or creates the stack when nobody listens, and disabling
 * takes it off. A shared flag, EscapeButtonInactive, silences the key for them all.
 */
#include "ui/input/ui_input_event_helper.h"

#include "engine/canvas/button.h"
#include "foundation/clock.h"
#include "framework/message_cmd.h"
#include "ui/input/escape_button_controller.h"

namespace Tavro::Gameplay::Halvane {

void UIInputEventHelper::OnEnable() {
    using namespace MessageSystem::MessageCmd;
    _enabledInFrame = Foundation::Clock::Current().FrameCount();
    if (InputKey != Engine::Key::Escape) return;
    // A blocking helper never joins the stack.
    if (EscapeDelaySecs < 0) return EscapeButtonInactive.Set();
    _escapeButton = Object().Get<Engine::Button>();
    if (EscapeButtonOpen.HaveListener()) {
        EscapeButtonOpen.Broadcast(this);
    } else {
        EscapeButtonController::Create(*this);
    }
}

void UIInputEventHelper::OnDisable() {
    using namespace MessageSystem::MessageCmd;
    if (InputKey != Engine::Key::Escape) return;
    // If the block is already gone, the close message goes out instead, with a delay below 0 so
    // that the helper leaves the stack for good.
    if (EscapeDelaySecs < 0 && EscapeButtonInactive.IsSet()) return EscapeButtonInactive.Clear();
    EscapeButtonClose.BroadcastIfHeard(this, -1);
}

void UIInputEventHelper::OnStart() {
    // SetEscapeActive still works on a helper that is switched off here.
    if (InputKey == Engine::Key::None) SetEnabled(false);
}

void UIInputEventHelper::OnUpdate() {
    using namespace MessageSystem::MessageCmd;
    // The press was meant for the page before, and that one may yet be hidden in this frame: nothing would be left.
    if (Foundation::Clock::Current().FrameCount() == _enabledInFrame) return;
    const auto& input = Engine::Input::Current();
    if (InputKey != Engine::Key::Escape && input.WentDown(InputKey)) return Callback();
    if (!IsEscapeActive || !input.WentDown(Engine::Key::Escape) || EscapeButtonInactive.IsSet()) return;
    // The stack is told first, with this helper's own delay; the button's click and the callback
    // then both run.
    EscapeButtonClose.BroadcastIfHeard(this, EscapeDelaySecs);
    if (_escapeButton) _escapeButton->Click();
    Callback();
}

void UIInputEventHelper::SetEscapeActive(bool active) {
    const auto& block = MessageSystem::MessageCmd::EscapeButtonInactive;
    if (active) {
        if (std::exchange(_lastActive, std::nullopt).value_or(false)) block.Clear();
    } else if (!_lastActive) {
        // Remembers whether the block was free before. If another had set it, this holds false and
        // the release leaves it standing. A second call with false changes nothing, or the helper
        // would take its own block for a foreign one.
        _lastActive = !block.IsSet();
        block.Set();
    }
}

void UIInputEventHelper::Describe(Engine::Type<UIInputEventHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UIInputEventHelper, InputKey, EscapeDelaySecs, Callback));
    type.Operation("SetEscapeActive", &UIInputEventHelper::SetEscapeActive);
}

}  // namespace Tavro::Gameplay::Halvane
