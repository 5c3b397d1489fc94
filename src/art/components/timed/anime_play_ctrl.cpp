/*
 * Enabling hides the target if there is a delay and starts the clock, whose callback shows and
 * poses it and resets the count. Once Duration has passed, OnUpdate replays the target or stops
 * the clock, by the play type.
 */
#include "art/components/timed/anime_play_ctrl.h"

namespace Tavro::TechArt {

void AnimePlayCtrl::Describe(Engine::Type<AnimePlayCtrl>& type) {
    using T = AnimePlayCtrl;
    type.Inherit<RandomPose>();
    type.Fields(TAVRO_MEMBERS(T, DelayTime, Duration, UserPlayType, PlayCount, TargetObj, UseRandomPosition,
                              UseRandomRotation, UseRandomScale));
}

void AnimePlayCtrl::OnEnable() {
    if (!TargetObj) return SetEnabled(false);
    _randomisers = CheckTransformType(UseRandomPosition, UseRandomRotation, UseRandomScale);
    const bool waits = DelayTime > 0;
    if (waits) TargetObj->SetActive(false);
    _clock.Start(*this, DelayTime, [this, waits] {
        if (!TargetObj) return;
        if (waits) TargetObj->SetActive(true);
        ApplyRandomTransform();
        _playCount = 0;
        _playType = UserPlayType;
    });
}

void AnimePlayCtrl::ApplyRandomTransform() {
    for (const Step step : _randomisers)
        (this->*step)(*TargetObj);
}

void AnimePlayCtrl::OnUpdate() {
    if (!_clock.Advance() || _clock.Time() <= Duration) return;
    // With a PlayCount of 3, the first two ends count to 1 and 2 and replay; the third counts to 3
    // and stops.
    const bool again =
        _playType == PlayType::ForceLoop || (_playType == PlayType::CustomCount && ++_playCount < PlayCount);
    if (!again || !TargetObj) return _clock.Stop(*this);
    TargetObj->SetActive(false);
    TargetObj->SetActive(true);
    ApplyRandomTransform();
    _clock.Rewind();
}

}  // namespace Tavro::TechArt
