#pragma once

#include <vector>

#include "ui/view/engine_names.h"

namespace Tavro::Engine {

class TweenAnimation;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {

/// Drives many tween animations with one call: those of its own object, or with IsCustomPlayTween those it is given.
class TweenAnimationController : public Component {
public:
    using Animations = std::vector<Ref<Engine::TweenAnimation>>;

    bool IsCustomPlayTween = false;

    const Animations& TweenAnimations() const { return _tweenAnimations; }
    void SetTweenAnimations(Animations animations) { _tweenAnimations = std::move(animations); }
    /// Takes those of its object's children in place of what it had.
    void GetComponentsInChildren();

    virtual void DoTogglePause();
    virtual void DoRewind();
    virtual void DoRestart(bool fromHere = false);
    virtual void DoPlayToggle(bool isForward) { isForward ? DoPlayForward() : DoPlayBackwards(); }
    virtual void DoPlayForward();
    /// From the last to the first.
    virtual void DoPlayBackwards();
    virtual void DoPlay();
    virtual void DoPause();
    virtual void DoComplete();
    virtual void DoKill();

    static void Describe(Type<TweenAnimationController>& type);

protected:
    void OnCreate() override;

private:
    void Collect(const SceneObject& object);
    void CallEach(void (Engine::TweenAnimation::*operation)());

    Animations _tweenAnimations;
};

/// Plays them as a stagger, group after group. It turns round wherever it stands.
class TweenAnimationDelayController : public TweenAnimationController {
public:
    /// Animations in a group.
    int UnitCount = 1;
    /// Seconds between the starts of two groups.
    float DelayTime = 1;

    /// The number of groups.
    int MaxIndex() const;
    void DoPlayForward() override;
    void DoPlayBackwards() override;

    static void Describe(Type<TweenAnimationDelayController>& type);

private:
    void OnUpdate() override;
    Animations Group(int index) const;

    int _indexCache = 0;  // groups that were started and not reversed
    float _timeCache = 0;
    bool _isActive = false, _isInverse = false;
};

}  // namespace Tavro::Gameplay::Core::UI
