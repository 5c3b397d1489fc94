#include "battle/screens/hud/sliding_widget.h"

#include "engine/core/type_registry.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

void SlidingWidget::Describe(Engine::Type<SlidingWidget>& type) {
    type.Required(TAVRO_MEMBERS(SlidingWidget, _tweenController));
    type.Fields(TAVRO_MEMBERS(SlidingWidget, _delayStartTime, _delayStopTime));
}

void SlidingWidget::OnCreate() {
    MessageSystem::MessageCmd::PreBattleFighting.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { StartRoutine(OpeningCoroutine()); });
    MessageSystem::MessageCmd::PostBattleFighting.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { StartRoutine(EndingCoroutine()); });
}

Engine::Routine SlidingWidget::OpeningCoroutine() {
    co_await Engine::Seconds(_delayStartTime);
    PlayForwardAction();
}

Engine::Routine SlidingWidget::EndingCoroutine() {
    co_await Engine::Seconds(_delayStopTime);
    PlayBackwardAction();
}

}  // namespace Tavro::Gameplay::Halvane
