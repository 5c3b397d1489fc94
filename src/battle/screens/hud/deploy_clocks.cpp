/*
 * Puts a dial over the spot where a card is arriving and fills it during the card's deploy time.
 * Each displayed card that takes time gets its own copy of the template for its side, which runs
 * one routine and then destroys its object.
 */
#include "battle/screens/hud/deploy_clocks.h"

#include "battle/screens/sides.h"
#include "battle/session/battle_agent.h"
#include "engine/canvas/canvas_image.h"
#include "framework/message_cmd.h"
#include "simulation/catalogue/catalogue_records.h"

namespace Tavro::Gameplay::Halvane {

void UIDeployClock::Describe(Engine::Type<UIDeployClock>& type) {
    using Self = UIDeployClock;
    type.Required(TAVRO_MEMBERS(Self, _fadeAnimationController, _finishAnimationController, _clockImage));
    type.Fields(TAVRO_MEMBERS(Self, _finishTime, _fadeOutTime));
}

void UIDeployClock::Play(float deployTime) {
    // The exchange sets the flag and returns its old value, so a second call does nothing.
    if (!std::exchange(_isPlaying, true)) StartRoutine(Run(deployTime));
}

Engine::Routine UIDeployClock::Run(float deployTime) {
    _fadeAnimationController->DoPlayForward();
    // With a deploy time of 2 seconds, the dial is a quarter full after 0.5. A time of 0 skips the
    // loop, and with it the division.
    for (float elapsed = 0; elapsed < deployTime;) {
        elapsed += Foundation::Clock::Current().DeltaTime();
        _clockImage->SetFillAmount(elapsed / deployTime);
        co_await Engine::NextFrame();
    }
    _finishAnimationController->DoRestart();
    co_await Engine::Seconds(_finishTime);
    _fadeAnimationController->DoPlayBackwards();
    // The object has to outlast the fade, or the dial would vanish abruptly.
    co_await Engine::Seconds(_fadeOutTime);
    Object().Destroy();
}

void UIBattleDeployClock::Describe(Engine::Type<UIBattleDeployClock>& type) {
    type.Required(TAVRO_MEMBERS(UIBattleDeployClock, _playerDeployClock, _enemyDeployClock));
}

void UIBattleDeployClock::OnCreate() {
    MessageSystem::MessageCmd::DisplayCard.AddListener(this, &UIBattleDeployClock::DeployClockAction);
}

void UIBattleDeployClock::DeployClockAction(const HVDeployInfoData& deploy) {
    if (HVBattleAgent::Instance().IsFastForwarding()) return;  // those cards arrived long ago
    const HVCardData* card = CardOfDeploy(deploy);
    // The deploy's PosY is the field's depth, so it goes into the third coordinate, with height 0.
    const auto point = ScreenPointOfField({deploy.PosX, 0, deploy.PosY});
    if (!card || card->DeploySecs <= 0 || !point) return;
    const auto& model = IsOwnDeploy(deploy) ? _playerDeployClock : _enemyDeployClock;
    Engine::SceneObject& clock = *model->Object().Clone(&Object());
    clock.SetActive(true);
    clock.SetPosition(*point);
    clock.Get<UIDeployClock>()->Play(card->DeploySecs);
}

}  // namespace Tavro::Gameplay::Halvane
