/*
 * Animates a canvas group's pose so that an object enters the screen when it is enabled and can
 * fade out again. Entrance, waiting time and fade-out share one tween handle, so Play and FadeOut
 * first call Stop, which kills what still runs. Hide goes through FadeOut and then deactivates the
 * object; disabling leads back to Stop, which restores the resting pose and the hits for the next
 * entrance.
 */
#include "engine/canvas/appear.h"

#include <algorithm>

#include "engine/canvas/interface_sound.h"
#include "engine/canvas/scroll_view.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

namespace {

struct Entrance {
    GroupPose From;
    float Seconds;
    Ease Curve = Ease::CubicOut;
};

Entrance EntranceOf(AppearMotion motion) {
    switch (motion) {
        case AppearMotion::Slide: return {{.Shift = {160, 0}, .Alpha = 0}, 0.25f};
        case AppearMotion::Pop: return {{.Scale = 0.9f, .Alpha = 0}, 0.22f, Ease::BackOut};
        case AppearMotion::Rise: return {{.Shift = {0, -24}, .Alpha = 0}, 0.2f};
        case AppearMotion::Drop: return {{.Shift = {0, 48}, .Alpha = 0}, 0.22f, Ease::BackOut};
        case AppearMotion::Fade: break;
    }
    return {{.Alpha = 0}, 0.12f};
}

constexpr float FadeOutSeconds = 0.12f;
constexpr float RowsApart = 0.03f;
// The eleventh row and later ones share a turn of 10, so their extra delay is 0.3 s at the most.
constexpr int LastRowWithATurn = 10;  // those after it are out of sight

}  // namespace

void Appear::Describe(Type<Appear>& type) {
    type.Field("motion", &Appear::_motion).Field("delay", &Appear::_delay).Field("sound", &Appear::_sound);
    type.Field("staysFor", &Appear::_staysFor).Field("isPart", &Appear::_isPart);
    type.Operation("Play", &Appear::Play).Operation("Hide", &Appear::Hide);
}

CanvasGroup& Appear::Group() const {
    auto* group = Object().Get<CanvasGroup>();
    return group ? *group : *Object().AddComponent<CanvasGroup>();
}

int Appear::Turn() const {
    int turn = 0;
    if (!Object().Parent()) return turn;
    for (const auto& sibling : Object().Parent()->Children()) {
        if (sibling.get() == &Object() || turn == LastRowWithATurn) break;
        const auto* other = sibling->Get<Appear>();
        // Siblings that began in an earlier frame don't count, so a row added later doesn't wait
        // for the old ones.
        if (other && other->_beganInFrame == _beganInFrame) ++turn;
    }
    return turn;
}

void Appear::Play() {
    Stop();
    float delay = _delay;
    if (_motion == AppearMotion::Rise) {
        const auto* list = Object().GetInParents<ScrollView>();
        if (list && (list->IsDragged() || list->Velocity() != Vec2(0))) return;  // it is scrolled into sight
        _beganInFrame = Foundation::Clock::Current().FrameCount();
        delay += RowsApart * static_cast<float>(Turn());
    }
    const Entrance entrance = EntranceOf(_motion);
    // Set at once, or the object would stand at rest during the delay and then jump back.
    Group().SetPose(entrance.From);
    const TweenOptions options{
        .Seconds = entrance.Seconds, .Curve = entrance.Curve, .Delay = delay, .UsesUnscaledTime = true};
    _tween = StartTween(
        this, options,
        [this, from = entrance.From](float ratio) {
            // BackOut takes the ratio past 1 and back: at 1.05 a Pop stands at scale 1.005, while
            // alpha is held at 1.
            Group().SetPose({from.Shift * (1 - ratio), glm::mix(from.Scale, 1.0f, ratio), std::min(1.0f, ratio)});
        },
        [this] { PlayInterfaceSound(_sound); });
    if (_staysFor > 0) _tween->OnComplete.Add(this, &Appear::Stay);
}

void Appear::Stay() {
    // The empty step makes this a plain timer; kept in _tween, it ends with Stop.
    _tween = StartTween(this, {.Seconds = _staysFor, .UsesUnscaledTime = true}, [](float) {});
    _tween->OnComplete.Add(this, &Appear::Hide);
}

TweenHandle Appear::FadeOut() {
    // Stop comes first because it gives back the hits that an earlier fade took; otherwise
    // TakesHits would read false here and they would stay off.
    Stop();
    _tookHitsAway = Group().TakesHits();
    Group().SetTakesHits(false);
    return _tween = StartTween(this, {.Seconds = FadeOutSeconds, .UsesUnscaledTime = true},
                               [this](float ratio) { Group().SetPose({.Alpha = 1 - ratio}); });
}

void Appear::Hide() {
    if (auto* whole = _isPart ? Object().Parent()->GetInParents<Appear>() : nullptr) return whole->Hide();
    if (IsActiveAndEnabled()) {
        FadeOut()->OnComplete.Add(this, [this] { Object().SetActive(false); });
    } else {
        Object().SetActive(false);
    }
}

void Appear::Stop() {
    if (const TweenHandle tween = std::exchange(_tween, nullptr)) tween->Kill();
    auto* group = Object().Get<CanvasGroup>();
    if (!group) return;
    group->SetPose({});
    if (std::exchange(_tookHitsAway, false)) group->SetTakesHits(true);
}

}  // namespace Tavro::Engine
