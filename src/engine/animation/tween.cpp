/*
 * Runs tweens: a Tween keeps a signed time, turns it into rounds and an eased ratio, and hands
 * that to its apply function. Go is the one way into playing; it lists the tween with the
 * TweenSystem, which advances it once a frame and drops it when it no longer plays. The start
 * value is taken by the begin function, once, when the delay is over. The functions at the end
 * build on StartTween and share that start value between their two callbacks.
 */
#include "engine/animation/tween.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/animation/interface_time.h"
#include "engine/core/game.h"
#include "engine/core/guard.h"

namespace Tavro::Engine {

/// Advances all tweens in their step of the frame, in the order in which they began to play.
class TweenSystem {
public:
    explicit TweenSystem(Game& game) { game.During(FrameStep::Tweens).Add(this, &TweenSystem::Advance); }

    void Add(const TweenHandle& tween) {
        // Waits for the next frame, since the time passed in this one lies partly before the
        // start.
        tween->_fromFrame = Foundation::Clock::Current().FrameCount() + 1;
        // The flag keeps a tween from being listed, and so advanced, twice.
        if (!std::exchange(tween->_isListed, true)) _tweens.push_back(tween);
    }

    // Only changes states and leaves the list alone, so a tween's callback may call it while
    // Advance loops.
    void KillOf(const Foundation::Tracked& owner) {
        const auto life = owner.Lifetime().lock();
        for (const TweenHandle& tween : _tweens) {
            if (tween->_isOwned && tween->_owner.lock() == life) tween->Kill();
        }
    }

private:
    void Advance() {
        const auto& clock = Foundation::Clock::Current();
        // Differences of the time itself: their sum is exact, so that a tween ends with a wait of the same length.
        const double passed = clock.Time() - std::exchange(_time, clock.Time());
        const double unscaled = clock.UnscaledTime() - std::exchange(_unscaledTime, clock.UnscaledTime());
        // Callbacks may start tweens, which are appended behind this end and wait for a later
        // pass.
        const size_t end = _tweens.size();
        for (size_t i = 0; i < end; ++i) {
            // A copy, not a reference: an append may move the vector's storage, and the tween must
            // outlive its own callbacks.
            const TweenHandle tween = _tweens[i];
            if (tween->_isOwned && tween->_owner.expired()) tween->Kill();
            if (tween->IsPlaying() && clock.FrameCount() >= tween->_fromFrame)
                Guard([&] { tween->Advance(tween->_isUnscaled ? unscaled : passed); });
        }
        // Paused tweens leave the list too. Clearing the flag lets Go list them again.
        std::erase_if(_tweens, [](const TweenHandle& tween) { return !(tween->_isListed = tween->IsPlaying()); });
    }

    std::vector<TweenHandle> _tweens;
    double _time = Foundation::Clock::Current().Time();
    double _unscaledTime = Foundation::Clock::Current().UnscaledTime();
};

// An empty weak_ptr counts as expired, so _isOwned tells a tween without an owner from one whose
// owner is gone. The initializers read _options because options has been moved from.
Tween::Tween(TweenOwner owner, TweenOptions options, std::function<void(float)> apply, std::function<void()> begin)
    : _options(std::move(options)),
      _apply(std::move(apply)),
      _begin(std::move(begin)),
      _isOwned(owner.Life != nullptr),
      _isUnscaled(RunsUnscaled(_options.UsesUnscaledTime, owner.Object)),
      _owner(owner.Life ? owner.Life->Lifetime() : std::weak_ptr<const void>()),
      _time(-static_cast<double>(_options.Delay)) {
    if (_options.OnComplete) OnComplete.Add(_options.OnComplete);
}

double Tween::Length() const {
    // Comes before the rounds, so that an endless tween of no length still ends. The delay is not
    // part of the length.
    if (_options.Seconds <= 0) return 0;
    return _options.Rounds < 0 ? std::numeric_limits<double>::infinity()
                               : static_cast<double>(_options.Seconds) * _options.Rounds;
}

void Tween::Advance(double seconds) {
    constexpr double rounding = 1e-5;
    _time += _isForward ? seconds : -seconds;
    // Still delayed: nothing is applied and no start value taken.
    if (_isForward && _time < 0) return;
    Begin();
    // The tolerance ends a tween whose summed steps fall a hair short of its length in this frame,
    // not the next.
    const bool isAtEnd = _isForward ? _time + rounding >= Length() : _time <= rounding;
    if (isAtEnd) {
        _time = _isForward ? Length() : 0;
        // Set before Apply, which needs it to tell the end of the last round from the start of
        // another.
        _state = State::Done;
    }
    Apply();
    if (isAtEnd) RaiseGuarded(_isForward ? OnComplete : OnRewound);
}

void Tween::Begin() {
    if (!std::exchange(_hasBegun, true) && _begin) _begin();
}

void Tween::Apply() {
    // With 0.5 seconds a round, a time of 0.8 gives 1.6: round 1, counted from 0, at a share of
    // 0.6. Back and forth, that odd round runs in reverse, at 0.4.
    const double rounds = _options.Seconds > 0 ? std::max(_time, 0.0) / static_cast<double>(_options.Seconds) : 0;
    double whole = std::floor(rounds);
    double share = rounds - whole;
    if (IsDone() && _isForward) {  // the end of the last round, not the start of another
        // Three rounds end in round 2 with a share of 1. Two rounds back and forth end in round 1,
        // which turns the share to 0, the start. An endless one counts as ending its first round.
        whole = std::max(_options.Rounds - 1, 0);
        share = 1;
    }
    if (_options.BackAndForth && std::fmod(whole, 2) == 1) share = 1 - share;
    // The ends bypass the curve, so they are hit exactly.
    _apply(share <= 0 ? 0 : share >= 1 ? 1 : EaseRatio(_options.Curve, static_cast<float>(share)));
}

void Tween::Go(bool forward) {
    if (IsDone() && _isForward == forward) return;  // it is there already
    _isForward = forward;
    _state = State::Playing;
    Game::Current().System<TweenSystem>().Add(shared_from_this());
}

void Tween::Play() { Go(_isForward); }
void Tween::PlayForward() { Go(true); }
void Tween::PlayBackwards() { Go(false); }

void Tween::Pause() {
    if (IsPlaying()) _state = State::Paused;
}

void Tween::Rewind() {
    // Apply would take a tween that is done and goes forwards to its end, so the state changes
    // first. Go would also refuse to start it again.
    _state = State::Paused;
    _isForward = true;
    _time = 0;
    // Before the beginning there is no start value to go back to.
    if (_hasBegun) Apply();
    _time = -static_cast<double>(_options.Delay);
}

void Tween::Restart(bool fromHere) {
    if (fromHere) {
        // Makes Begin take the start value again once the delay has passed; until then everything
        // stays where it is.
        _hasBegun = false;
        _time = -static_cast<double>(_options.Delay);
        _state = State::Paused;
    } else {
        Rewind();
    }
    Go(true);
}

void Tween::Complete() {
    if (IsDone()) return;
    // Completing during the delay still needs the start value.
    Begin();
    _isForward = true;
    // An endless tween stops after one round's time; from infinity it could never play back.
    _time = std::isinf(Length()) ? static_cast<double>(_options.Seconds) : Length();
    _state = State::Done;
    Apply();
    RaiseGuarded(OnComplete);
}

void Tween::Kill() { _state = State::Done; }

TweenHandle StartTween(TweenOwner owner, TweenOptions options, std::function<void(float)> apply,
                       std::function<void()> begin) {
    const auto tween = std::make_shared<Tween>(owner, std::move(options), std::move(apply), std::move(begin));
    // Not done in the constructor, because shared_from_this needs a shared_ptr that already owns
    // the tween.
    tween->Play();
    return tween;
}

void KillTweens(const Foundation::Tracked& owner) { Game::Current().System<TweenSystem>().KillOf(owner); }

TweenHandle TweenPosition(SceneObject& object, const Vec3& to, TweenOptions options) {
    return TweenTo(object, &SceneObject::Position, &SceneObject::SetPosition, to, std::move(options));
}

TweenHandle TweenLocalPosition(SceneObject& object, const Vec3& to, TweenOptions options) {
    return TweenTo(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, to, std::move(options));
}

TweenHandle TweenLocalScale(SceneObject& object, const Vec3& to, TweenOptions options) {
    return TweenTo(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, to, std::move(options));
}

TweenHandle TweenLocalRotation(SceneObject& object, const Vec3& to, TweenOptions options) {
    const auto from = std::make_shared<Quat>();
    return StartTween(
        &object, std::move(options),
        [&object, from, end = FromEuler(to)](float ratio) { object.SetLocalRotation(glm::slerp(*from, end, ratio)); },
        [&object, from] { *from = object.LocalRotation(); });
}

TweenHandle TweenTurn(SceneObject& object, const Vec3& by, TweenOptions options) {
    const auto from = std::make_shared<Quat>();
    return StartTween(
        &object, std::move(options),
        [&object, from, by](float ratio) { object.SetLocalRotation(*from * FromEuler(by * ratio)); },
        [&object, from] { *from = object.LocalRotation(); });
}

TweenHandle Shake(TweenOwner owner, const ShakeOptions& options, std::function<void(const Vec3&)> set) {
    // The farthest points of the swings; each goes roughly back where the last came from.
    auto& random = Game::Current().Random;
    // At least two, so that one point lies between the zeros at both ends. 10 a second for 0.5
    // seconds make 5 swings between 6 points.
    const int swings = std::max(2, static_cast<int>(static_cast<float>(options.Vibrato) * options.Seconds));
    std::vector<Vec3> points{Vec3(0)};
    float angle = random.Range(0.0f, 360.0f);
    for (int i = 1; i < swings; ++i) {
        // With 5 swings the reach falls from 1 over 0.8 and 0.6 to 0.4, before the closing zero.
        const float reach = options.FadesOut ? 1 - static_cast<float>(i - 1) / static_cast<float>(swings) : 1;
        const float aside = random.Range(-options.Randomness, options.Randomness);
        const Quat turn = FromEuler({0, aside, angle});
        points.push_back(turn * Vec3(1, 0, 0) * options.Strength * reach);
        angle += 180 + random.Range(-options.Randomness, options.Randomness);
    }
    points.emplace_back(0);
    // Linear overall, since each swing is eased by itself below.
    return StartTween(owner, {.Seconds = options.Seconds, .Curve = Ease::Linear}, [points, set](float ratio) {
        const float at = ratio * static_cast<float>(points.size() - 1);
        // At ratio 1 this stays on the last but one point, so that from + 1 exists. With 6 points,
        // ratio 0.5 gives 2.5: half way from point 2 to point 3.
        const size_t from = std::min(static_cast<size_t>(at), points.size() - 2);
        set(glm::mix(points[from], points[from + 1], EaseRatio(Ease::SineInOut, at - static_cast<float>(from))));
    });
}

}  // namespace Tavro::Engine
