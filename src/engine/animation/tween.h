#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/animation/animated_value.h"
#include "engine/animation/ease.h"
#include "foundation/event.h"

namespace Tavro::Engine {

/// How a tween runs. Only the length has no default: {0.3f}, or {.Seconds = 0.3f, .Curve = Ease::BackOut}.
struct TweenOptions {
    float Seconds;
    Ease Curve = Ease::QuadOut;
    float Delay = 0;
    /// -1 goes on for ever.
    int Rounds = 1;
    bool BackAndForth = false;
    /// Runs on while the game stands still. Unless it is said, that of an owner on the screen's canvases does.
    std::optional<bool> UsesUnscaledTime = std::nullopt;
    std::function<void()> OnComplete = nullptr;
};

/// With whom a tween ends, if with anybody, and the object that this is or stands on.
struct TweenOwner {
    TweenOwner(std::nullptr_t) {}
    TweenOwner(const Foundation::Tracked* owner) : Life(owner) {}
    TweenOwner(const SceneObject* owner) : Life(owner), Object(owner) {}
    TweenOwner(const Component* owner) : Life(owner), Object(owner ? &owner->Object() : nullptr) {}

    const Foundation::Tracked* Life = nullptr;
    const SceneObject* Object = nullptr;
};

/// Moves something over time. It runs by itself and ends silently with its owner; whoever keeps it can hold, turn or
/// end it, and a routine can wait for it. Also one of length 0 is complete, and says so, in the next frame.
class Tween : public std::enable_shared_from_this<Tween> {
public:
    /// `apply` gets the eased ratio, from 0 to 1. `begin`, if any, is called when the delay has passed for the first
    /// time, to take the value that it starts from.
    Tween(TweenOwner owner, TweenOptions options, std::function<void(float)> apply,
          std::function<void()> begin = nullptr);

    /// Raised at its end, going forwards, and back at its start.
    Event<> OnComplete, OnRewound;

    bool IsPlaying() const { return _state == State::Playing; }
    /// Complete, played back to its start, or ended.
    bool IsDone() const { return _state == State::Done; }

    // One that has come to its end goes no further that way, and doesn't tell of it again.
    void Play();  // on, the way it went
    void Pause();
    void PlayForward();
    void PlayBackwards();
    /// To its start, where it stands still, ready to go forwards.
    void Rewind();
    /// From its start; with the value that it starts from taken anew, on request.
    void Restart(bool fromHere = false);
    /// To its end, at once.
    void Complete();
    /// Leaves everything as it stands, and tells nobody.
    void Kill();

private:
    friend class TweenSystem;
    enum class State : uint8_t { Playing, Paused, Done };

    void Advance(double seconds);
    void Go(bool forward);
    void Begin();
    void Apply();
    double Length() const;

    const TweenOptions _options;
    const std::function<void(float)> _apply;
    const std::function<void()> _begin;
    const bool _isOwned, _isUnscaled;
    std::weak_ptr<const void> _owner;
    double _time;  // below 0 while it is delayed
    int64_t _fromFrame = 0;
    State _state = State::Paused;
    bool _hasBegun = false;
    bool _isForward = true;
    bool _isListed = false;
};

using TweenHandle = std::shared_ptr<Tween>;

/// Starts a tween; see Tween. Without an owner it runs to its end.
TweenHandle StartTween(TweenOwner owner, TweenOptions options, std::function<void(float)> apply,
                       std::function<void()> begin = nullptr);

/// Ends all that play for an owner, where they stand.
void KillTweens(const Foundation::Tracked& owner);

/// From whatever `get` says when it begins to `to`; for floats and vectors.
template <class T, class Get, class Set>
TweenHandle TweenTo(TweenOwner owner, Get get, Set set, T to, TweenOptions options) {
    const auto from = std::make_shared<T>(to);
    return StartTween(
        owner, std::move(options),
        [from, to, set](float ratio) { set(ratio == 1 ? to : *from + (to - *from) * ratio); },
        [from, get] { *from = get(); });
}

/// The same for a value of the owner itself: TweenTo(*group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, {0.3f})
template <class Owner, class Base, class R, class P>
TweenHandle TweenTo(Owner& owner, R (Base::*get)() const, void (Base::*set)(P),
                    std::type_identity_t<std::remove_cvref_t<R>> to, TweenOptions options) {
    return TweenTo(
        &owner, [&owner, get] { return (owner.*get)(); }, [&owner, set](const auto& value) { (owner.*set)(value); }, to,
        std::move(options));
}

TweenHandle TweenPosition(SceneObject& object, const Vec3& to, TweenOptions options);
TweenHandle TweenLocalPosition(SceneObject& object, const Vec3& to, TweenOptions options);
TweenHandle TweenLocalScale(SceneObject& object, const Vec3& to, TweenOptions options);
/// In degrees, about the shorter way.
TweenHandle TweenLocalRotation(SceneObject& object, const Vec3& to, TweenOptions options);
/// By that many degrees about the object's own axes, all the way round if need be.
TweenHandle TweenTurn(SceneObject& object, const Vec3& by, TweenOptions options);

struct ShakeOptions {
    float Seconds;
    Vec3 Strength{1};       // the farthest that it goes along each axis
    int Vibrato = 10;       // swings a second
    float Randomness = 90;  // degrees by which a swing may leave its line
    bool FadesOut = true;
};
/// Swings about zero, and ends there.
TweenHandle Shake(TweenOwner owner, const ShakeOptions& options, std::function<void(const Vec3&)> set);

}  // namespace Tavro::Engine
