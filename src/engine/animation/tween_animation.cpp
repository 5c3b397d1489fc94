/*
 * Builds a Tween from the settings of a scene component and passes the Do calls on to it. Rebuild
 * reads the present value as the start, works out the end and captures both in the tween's
 * callback, so later changes to the settings don't reach a tween that is already built. Built
 * makes the tween on first need, and its null result turns a call into nothing when the object
 * lacks the value.
 */
#include "engine/animation/tween_animation.h"

#include "engine/core/game.h"

namespace Tavro::Engine {

void TweenAnimation::Describe(Type<TweenAnimation>& type) {
    type.Field("id", &TweenAnimation::Id).Field("value", &TweenAnimation::Value).Field("to", &TweenAnimation::_end);
    type.Field("target", &TweenAnimation::EndTarget).Field("isFrom", &TweenAnimation::IsFrom);
    type.Field("isRelative", &TweenAnimation::IsRelative).Field("seconds", &TweenAnimation::Duration);
    type.Field("delay", &TweenAnimation::Delay).Field("ease", &TweenAnimation::Curve);
    type.Field("rounds", &TweenAnimation::Rounds).Field("backAndForth", &TweenAnimation::BackAndForth);
    type.Field("unscaledTime", &TweenAnimation::UsesUnscaledTime).Field("autoPlay", &TweenAnimation::AutoPlay);
    type.Field("onComplete", &TweenAnimation::OnComplete);
    type.Operation("DoPlay", &TweenAnimation::DoPlay).Operation("DoPlayForward", &TweenAnimation::DoPlayForward);
    type.Operation("DoPlayBackwards", &TweenAnimation::DoPlayBackwards).Operation("DoPause", &TweenAnimation::DoPause);
    type.Operation("DoTogglePause", &TweenAnimation::DoTogglePause).Operation("DoRewind", &TweenAnimation::DoRewind);
    type.Operation("DoRestart", &TweenAnimation::DoRestart).Operation("DoComplete", &TweenAnimation::DoComplete);
    type.Operation("DoKill", &TweenAnimation::DoKill);
}

std::vector<TweenAnimation*> TweenAnimation::Find(std::string_view id, const SceneObject* on) {
    auto found = on ? on->GetAll<TweenAnimation>() : Game::Current().Scenes.FindAll<TweenAnimation>(true);
    std::erase_if(found, [&](const TweenAnimation* tween) { return tween->Id != id; });
    return found;
}

void TweenAnimation::OnCreate() {
    // Built comes first, so that the start value is taken, and an IsFrom value put in place, even
    // without AutoPlay.
    if (Built() && AutoPlay) _tween->Play();
}

Tween* TweenAnimation::Built() {
    // After a failed build each further call tries again, and warns again.
    if (!_tween) Rebuild();
    return _tween.get();
}

void TweenAnimation::Rebuild() {
    // Letting go of the handle would not end it, since the TweenSystem holds a playing tween too.
    if (_tween) _tween->Kill();
    _tween = nullptr;
    const AnimatedValue value(Object(), Value);
    if (!value) {
        Console::Current().Warn("\"{0}\" lacks what its tween \"{1}\" moves.", Object().Name(), Id);
        return;
    }
    const Vec4 start = value.Get();
    Vec4 end = Value.FromWritten(_end.Numbers);
    const bool isTurn = IsRelative && Value.Of == ValueName::Kind::Rotation;
    // For a position the target wins over both the written end and IsRelative; for other kinds of
    // value it is ignored.
    if (EndTarget && Value.Of == ValueName::Kind::Position) {
        const Vec3 at = EndTarget->Position();
        // The target's position is brought into the space of this object's parent; without a
        // parent it is used as it is.
        end = Vec4(Object().Parent() ? Object().Parent()->ToLocal(at) : at, 0);
    } else if (IsRelative) {
        end = Value.Add(start, end);
    }
    const auto at = [start, end, isTurn, name = Value, by = _end.Numbers](float ratio) {
        // A turn may go all the way round, or several times, so it is taken by its angles.
        return isTurn ? name.Add(start, name.FromWritten(by * ratio)) : name.Blend(start, end, ratio);
    };
    // Jumps to the far end at once, not only when the delay is over.
    if (IsFrom) value.Set(at(1));
    const TweenOptions options{.Seconds = Duration,
                               .Curve = Curve,
                               .Delay = Delay,
                               .Rounds = Rounds,
                               .BackAndForth = BackAndForth,
                               .UsesUnscaledTime = UsesUnscaledTime};
    // Made directly rather than by StartTween, which would play it at once. It gets no begin
    // function, as the start is already captured.
    _tween = std::make_shared<Tween>(this, options, [value, at, isFrom = IsFrom](float ratio) {
        // IsFrom mirrors the way: a ratio of 0.25 shows the value at 0.75, and the tween ends at
        // the start value.
        if (value) value.Set(at(isFrom ? 1 - ratio : ratio));
    });
    _tween->OnComplete.Add(this, [this] { OnComplete(); });
}

void TweenAnimation::DoPlay() {
    if (Built()) _tween->Play();
}
void TweenAnimation::DoPlayForward() {
    if (Built()) _tween->PlayForward();
}
void TweenAnimation::DoPlayBackwards() {
    if (Built()) _tween->PlayBackwards();
}
void TweenAnimation::DoPause() {
    if (Built()) _tween->Pause();
}
void TweenAnimation::DoTogglePause() { IsPlaying() ? DoPause() : DoPlay(); }
void TweenAnimation::DoRewind() {
    if (Built()) _tween->Rewind();
}
void TweenAnimation::DoRestart(bool fromHere) {
    // The start is fixed in the callback, so only a new tween can take the present value.
    if (fromHere) Rebuild();
    if (Built()) _tween->Restart();
}
void TweenAnimation::DoComplete() {
    if (Built()) _tween->Complete();
}
void TweenAnimation::DoKill() {
    // The ended tween is kept: DoPlay no longer moves it, but DoRestart does.
    if (Built()) _tween->Kill();
}

}  // namespace Tavro::Engine
