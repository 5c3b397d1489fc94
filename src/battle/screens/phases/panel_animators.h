#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"
#include "framework/message_cmd.h"

namespace Tavro::Engine {
class Animator;
}

namespace Tavro::Gameplay::Halvane {

struct GameplayResultInfo;

/// What the battle did to the player's rank score and Orb, if it changed either.
std::optional<GameplayResultInfo> ChangedResult();

/// Brings a panel in and takes it out through two triggers of its machine. A phase waits for it while it isn't ready.
class PhaseAnimator : public Engine::Component, public MessageSystem::ICheckReady {
public:
    bool IsReady() const override { return _isReady; }
    Engine::Animator& Animator() const;
    void PlayForwardAction();
    void PlayBackwardAction();

    static void Describe(Engine::Type<PhaseAnimator>& type);

protected:
    bool _isReady = false;

private:
    Engine::Ref<Engine::Animator> _animator;
    std::string _forwardName = "GoIn", _backwardName = "GoOut";
};

/// Holds the fight's beginning until the hand is in, and its end until it is out.
class UIHandCardAnimator : public PhaseAnimator {
public:
    static void Describe(Engine::Type<UIHandCardAnimator>& type);

private:
    void OnCreate() override;
    Engine::Routine Move(bool isForward);

    float _delayStartTime = 0, _waitingStartTime = 0, _delayStopTime = 0, _waitingStopTime = 0;
};

/// A panel that comes, stays for a while and goes, all within one phase.
class PanelAnimator : public PhaseAnimator {
public:
    /// Plays it, unless it has played already.
    virtual void PlayAction();

    static void Describe(Engine::Type<PanelAnimator>& type);

protected:
    void Join(const MessageSystem::Message<MessageSystem::ReadyCollector>& phase);
    Engine::Routine PlayCoroutine();

private:
    virtual bool ComesIn() const { return true; }
    virtual bool GoesOut() const { return true; }

    float _forwardTime = 0, _waitTime = 5, _backwardTime = 1;  // before it comes, while it stays, after it goes
};

class UIBattleOpeningAnimator : public PanelAnimator {
public:
    static void Describe(Engine::Type<UIBattleOpeningAnimator>& type);

private:
    void OnCreate() override { Join(MessageSystem::MessageCmd::OnBattleOpening); }
};

/// It makes way only for a result.
class UIBattleEndingAnimator : public PanelAnimator {
public:
    static void Describe(Engine::Type<UIBattleEndingAnimator>& type);

private:
    void OnCreate() override { Join(MessageSystem::MessageCmd::OnBattleEnding); }
    bool GoesOut() const override;
};

/// It plays only when there is a result, but then every time.
class UIBattleResultAnimator : public PanelAnimator {
public:
    void PlayAction() override { StartRoutine(PlayCoroutine()); }

    static void Describe(Engine::Type<UIBattleResultAnimator>& type);

private:
    void OnCreate() override { Join(MessageSystem::MessageCmd::PostBattleEnding); }
    bool ComesIn() const override;
};

}  // namespace Tavro::Gameplay::Halvane
