/*
 * Moves an alpha towards a target frame by frame. A request stores the target and enables the
 * modifier; late updates take one step each, hand the result to OnSetAlpha and disable the
 * component once nothing is left to do. FadeInOut sends one request to a group and remembers it,
 * which drops repeats and lets a new search pass it on.
 */
#include "media/fades/alpha_modifier.h"

#include "foundation/clock.h"

namespace Tavro::Framework {

void AlphaModifier::Describe(Engine::Type<AlphaModifier>& type) {
    type.Fields(TAVRO_MEMBERS(AlphaModifier, MaxDuration));
    type.Operation("SetAlpha", &AlphaModifier::SetAlpha).Operation("ForcedSet", &AlphaModifier::ForcedSet);
}

void AlphaModifier::SetAlpha(float alpha) {
    _targetAlpha = alpha;
    SetEnabled(true);
}

// Target and current value become equal, so a running fade ends here.
void AlphaModifier::ForcedSet(float alpha) { OnSetAlpha(_targetAlpha = _currentAlpha = alpha); }

void AlphaModifier::OnLateUpdate() {
    if (!Step()) SetEnabled(false);
}

bool AlphaModifier::Step() {
    // The exact comparison needs MoveTowards to land on the target itself, or the modifier would
    // never rest.
    if (_targetAlpha == _currentAlpha) return false;
    const float seconds = Foundation::Clock::Current().DeltaTime();
    // With a MaxDuration of 0.5 and a frame of 0.1 seconds a step is at most 0.2, so 0 to 1 takes
    // about five frames. A duration of 0 jumps and avoids the division.
    _currentAlpha =
        MaxDuration > 0 ? Engine::MoveTowards(_currentAlpha, _targetAlpha, seconds / MaxDuration) : _targetAlpha;
    OnSetAlpha(_currentAlpha);
    return true;
}

void FadeInOut::Describe(Engine::Type<FadeInOut>& type) {
    type.Fields(TAVRO_MEMBERS(FadeInOut, FadeTime));
    type.Operation("OnReset", &FadeInOut::OnReset);
    type.Operation("FadeIn", &FadeInOut::FadeIn).Operation("FadeOut", &FadeInOut::FadeOut);
}

void FadeInOut::FadeIn() {
    // An empty optional differs from any number, so the first request passes.
    if (_alpha != 1.0f) Ask(1);
}

void FadeInOut::FadeOut() {
    if (_alpha != 0.0f) Ask(0);
}

void FadeInOut::OnReset() {
    const auto found = Object().GetAllInChildren<AlphaModifier>();
    _alphaModifiers.assign(found.begin(), found.end());
    // Asks whether a value is stored, so a remembered 0 is applied as well.
    if (_alpha) Ask(*_alpha);
}

void FadeInOut::Ask(float alpha) {
    for (const auto& modifier : _alphaModifiers) {
        if (!modifier) continue;
        modifier->MaxDuration = FadeTime;
        modifier->SetAlpha(alpha);
    }
    _alpha = alpha;
}

void AlphaTester::Describe(Engine::Type<AlphaTester>& type) {
    type.Fields(TAVRO_MEMBERS(AlphaTester, Modifier, Alpha));
}

void AlphaTester::OnEnable() {
    if (!Modifier) Modifier = Object().Get<AlphaModifier>();
    if (!Modifier) return SetEnabled(false);
    Modifier->SetEnabled(false);
    // Starting from the modifier's target, the first update sees no difference and asks for
    // nothing.
    Alpha = Modifier->Alpha();
}

void AlphaTester::OnUpdate() {
    if (Modifier && Modifier->Alpha() != Alpha) Modifier->SetAlpha(Alpha);
}

}  // namespace Tavro::Framework
