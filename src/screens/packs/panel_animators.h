#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "framework/message_cmd.h"

namespace Tavro::Engine {

class Animator;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Brings a panel of the pack show in and out, and is ready once it has gone.
class PackPanelAnimator : public Engine::Component, public MessageSystem::ICheckReady {
public:
    bool IsReady() const override { return _isReady; }
    void PlayForwardAction();
    void PlayBackwardAction();
    /// At the end of the animation that takes it out.
    void OnGoOutTrigger() { _isReady = true; }

    static void Describe(Engine::Type<PackPanelAnimator>& type);

protected:
    void Join(const MessageSystem::ReadyCollector& collect, bool isReady);

    bool _isReady = false;

private:
    Engine::Ref<Engine::Animator> _animator;
    std::string _forwardTrigger = "GoIn", _backwardTrigger = "GoOut";
};

class UIRewardListAnimator : public PackPanelAnimator {
public:
    static void Describe(Engine::Type<UIRewardListAnimator>& type);

private:
    void OnStart() override;
};

/// Without a new head icon it is ready at once.
class UIHeadIconListAnimator : public PackPanelAnimator {
public:
    static void Describe(Engine::Type<UIHeadIconListAnimator>& type);

private:
    void OnStart() override;
};

/// Plays in, waits and plays out by itself, once.
class UIRewardInfoAnimator : public PackPanelAnimator {
public:
    void PlayAction();
    /// The same as a step of the pack show, which doesn't wait for it.
    void OnOpenBoosterPackEffect(const MessageSystem::ReadyCollector&) { PlayAction(); }

    static void Describe(Engine::Type<UIRewardInfoAnimator>& type);

private:
    Engine::Routine Play();

    float _forwardTime = 0, _waitTime = 5, _backwardTime = 1;
};

}  // namespace Tavro::Gameplay::Halvane
