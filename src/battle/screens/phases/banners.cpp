#include "battle/screens/phases/banners.h"

#include "engine/core/type_registry.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void BattleBanner::Describe(Engine::Type<BattleBanner>& type) {
    using Self = BattleBanner;
    type.Fields(TAVRO_MEMBERS(Self, _activeObjects, _delayStartTime));
    type.Required(TAVRO_MEMBERS(Self, _startAnimationController, _stopAnimationController));
    type.Fields(TAVRO_MEMBERS(Self, _delayWaitTime, _delayStopTime));
}

void BattleBanner::SetActiveObjects(bool active) {
    for (const auto& object : _activeObjects)
        UISafeSet::SetActive(object, active);
}

Engine::Routine BattleBanner::TweenActionCoroutine() {
    _hasPlayed = false;
    co_await Engine::Seconds(_delayStartTime);
    SetActiveObjects(true);
    _startAnimationController->DoRestart();
    co_await Engine::Seconds(_delayWaitTime);
    _stopAnimationController->DoRestart();
    co_await Engine::Seconds(_delayStopTime);
    SetActiveObjects(false);
    _hasPlayed = true;
}

void UIBattleStart::OnCreate() {
    BattleBanner::OnCreate();
    MessageSystem::MessageCmd::PostBattleOpening.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { StartRoutine(TweenActionCoroutine()); });
}

void UIBattleStop::OnCreate() {
    BattleBanner::OnCreate();
    MessageSystem::MessageCmd::PreBattleEnding.AddListener(this,
                                                           [this](const MessageSystem::ReadyCollector& collector) {
                                                               collector(this);
                                                               StartRoutine(TweenActionCoroutine());
                                                           });
}

}  // namespace Tavro::Gameplay::Halvane
