#include "ui/input/escape_button_controller.h"

#include <algorithm>
#include <memory>

#include "engine/core/game.h"
#include "framework/delay_do_helper.h"
#include "framework/message_cmd.h"
#include "ui/input/ui_input_event_helper.h"

namespace Tavro::Gameplay::Halvane {

void EscapeButtonController::Create(UIInputEventHelper& first) {
    Engine::Game::Current().System<std::unique_ptr<EscapeButtonController>>() =
        std::make_unique<EscapeButtonController>(first);
}

EscapeButtonController::EscapeButtonController(UIInputEventHelper& first) {
    AddEscapeButton(&first);
    MessageSystem::MessageCmd::EscapeButtonOpen.AddListener(this, &EscapeButtonController::AddEscapeButton);
    MessageSystem::MessageCmd::EscapeButtonClose.AddListener(this, &EscapeButtonController::RemoveEscapeButton);
}

void EscapeButtonController::AddEscapeButton(UIInputEventHelper* helper) {
    if (!helper) return;
    if (!_escapeButtonList.empty() && _escapeButtonList.back()) _escapeButtonList.back()->IsEscapeActive = false;
    _escapeButtonList.push_back(helper);
    helper->IsEscapeActive = !_isWaiting;
}

void EscapeButtonController::RemoveEscapeButton(UIInputEventHelper* helper, float delay) {
    const auto found = std::ranges::find(_escapeButtonList, helper, &Foundation::Ref<UIInputEventHelper>::Get);
    if (!helper || found == _escapeButtonList.end()) return;
    const bool wasTop = found + 1 == _escapeButtonList.end();
    helper->IsEscapeActive = false;
    if (delay < 0) _escapeButtonList.erase(found);
    if (!wasTop || _isWaiting || Engine::Game::Current().IsQuitting()) return;
    _isWaiting = true;
    Framework::DelayDoHelper::DelayDoAction({this, &EscapeButtonController::ActiveLast}, std::max(delay, 0.0f));
}

void EscapeButtonController::ActiveLast() {
    while (!_escapeButtonList.empty() && !_escapeButtonList.back())
        _escapeButtonList.pop_back();
    if (_escapeButtonList.empty()) return Dispose();
    _escapeButtonList.back()->IsEscapeActive = true;
    _isWaiting = false;
}

void EscapeButtonController::Dispose() {
    _escapeButtonList.clear();
    EndLifetime();  // and with it both subscriptions
}

}  // namespace Tavro::Gameplay::Halvane
