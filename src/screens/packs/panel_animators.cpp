/*
 * Drives the entrance and exit of the show's panels through animator triggers and reports when a
 * panel has gone. The two list animators join their step on its broadcast and become ready through
 * OnGoOutTrigger. UIRewardInfoAnimator instead runs on a timer and sets the flag itself.
 */
#include "screens/packs/panel_animators.h"

#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"
#include "framework/message_cmd.h"
#include "screens/rewards/booster_pack_data.h"

namespace Tavro::Gameplay::Halvane {

void PackPanelAnimator::PlayForwardAction() { _animator->SetTrigger(_forwardTrigger); }
void PackPanelAnimator::PlayBackwardAction() { _animator->SetTrigger(_backwardTrigger); }

// The flag is set before the collector gets this object, so a flag left from an earlier pack is
// not seen.
void PackPanelAnimator::Join(const MessageSystem::ReadyCollector& collect, bool isReady) {
    _isReady = isReady;
    collect(this);
}

void PackPanelAnimator::Describe(Engine::Type<PackPanelAnimator>& type) {
    type.Required(TAVRO_MEMBERS(PackPanelAnimator, _animator));
    type.Fields(TAVRO_MEMBERS(PackPanelAnimator, _forwardTrigger, _backwardTrigger));
    type.Operation("PlayForwardAction", &PackPanelAnimator::PlayForwardAction);
    type.Operation("PlayBackwardAction", &PackPanelAnimator::PlayBackwardAction);
    type.Operation("OnGoOutTrigger", &PackPanelAnimator::OnGoOutTrigger);
}

// UIRewardList joins on the same message, so the step waits both for the player's click and for
// the panel to leave.
void UIRewardListAnimator::OnStart() {
    MessageSystem::MessageCmd::BoosterPackRewardList.AddListener(
        this, [this](const MessageSystem::ReadyCollector& collect) { Join(collect, /*isReady=*/false); });
}

void UIRewardListAnimator::Describe(Engine::Type<UIRewardListAnimator>& type) { type.Inherit<PackPanelAnimator>(); }

void UIHeadIconListAnimator::OnStart() {
    MessageSystem::MessageCmd::BoosterPackHeadIconList.AddListener(
        this, [this](const MessageSystem::ReadyCollector& collect) {
            // Without icons UIHeadIconList doesn't show its panel, so no exit would come to make
            // this animator ready; it joins as ready instead.
            Join(collect, BoosterPackDataHelper::HeadIcons().empty());
        });
}

void UIHeadIconListAnimator::Describe(Engine::Type<UIHeadIconListAnimator>& type) { type.Inherit<PackPanelAnimator>(); }

void UIRewardInfoAnimator::PlayAction() {
    if (!_isReady) StartRoutine(Play());
}

// A time of zero skips its wait altogether. With the defaults of 0, 5 and 1 the panel comes in at
// once, leaves after 5 seconds and is ready after 6.
Engine::Routine UIRewardInfoAnimator::Play() {
    if (_forwardTime > 0) co_await Engine::Seconds(_forwardTime);
    PlayForwardAction();
    if (_waitTime > 0) co_await Engine::Seconds(_waitTime);
    PlayBackwardAction();
    if (_backwardTime > 0) co_await Engine::Seconds(_backwardTime);
    _isReady = true;
}

void UIRewardInfoAnimator::Describe(Engine::Type<UIRewardInfoAnimator>& type) {
    type.Inherit<PackPanelAnimator>();
    type.Fields(TAVRO_MEMBERS(UIRewardInfoAnimator, _forwardTime, _waitTime, _backwardTime));
    type.Operation("PlayAction", &UIRewardInfoAnimator::PlayAction);
}

}  // namespace Tavro::Gameplay::Halvane
