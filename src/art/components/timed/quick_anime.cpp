/*
 * The base class notes the children's local poses on enabling and picks its motions by animeType.
 * In each update it asks the subclass for one Phase and applies the motions to each child,
 * starting from the noted pose, so that rounding errors don't pile up. QuickAnimeAdvance takes the
 * phase from curves, QuickAnimeSimple from constant speeds.
 */
#include "art/components/timed/quick_anime.h"

#include <algorithm>
#include <cmath>

#include "art/phase_clock.h"
#include "foundation/clock.h"

namespace Tavro::TechArt {

void QuickAnime::Describe(Engine::Type<QuickAnime>& type) {
    type.Fields(
        TAVRO_MEMBERS(QuickAnime, animeType, RotationAxis, RevolutionAxis, RevolutionRadiusScale, MoveDirection));
}

void QuickAnime::OnEnable() {
    using enum ObjectSpace;
    const auto is = [&](auto... types) { return ((animeType == types) || ...); };
    _timeCount = 0;
    delegateAnimeFunction.clear();
    // No type both revolves and slides, so at most one motion writes a child's position.
    if (is(Rotation, RotationAndRevolution, RotationAndMovePosition))
        delegateAnimeFunction.push_back(&QuickAnime::ObjectRotate);
    if (is(Revolution, RotationAndRevolution)) delegateAnimeFunction.push_back(&QuickAnime::ObjectRevolve);
    if (is(MovePosition, RotationAndMovePosition)) delegateAnimeFunction.push_back(&QuickAnime::LoopPosition);

    _children.clear();
    for (const auto& child : Object().Children())
        _children.push_back({child.get(), child->LocalPosition(), child->LocalRotation()});
}

// Asks the list, not animeType, so the answer holds for the last enabling even if animeType has
// changed since.
bool QuickAnime::Slides() const { return std::ranges::count(delegateAnimeFunction, &QuickAnime::LoopPosition) > 0; }

void QuickAnime::OnUpdate() {
    const float seconds = Foundation::Clock::Current().DeltaTime();
    // Called once for all children, since it may move state on or switch the component off.
    const Phase phase = Advance(_timeCount += seconds, seconds);
    for (const Child& child : _children) {
        if (!child.Object) continue;
        for (const auto motion : delegateAnimeFunction)
            (this->*motion)(child, phase);
    }
}

void QuickAnime::ObjectRotate(const Child& child, const Phase& phase) const {
    // The noted rotation stands on the left, so the spin is about the child's own axis. A spin of
    // 725 degrees becomes 5.
    child.Object->SetLocalRotation(child.Rotation *
                                   Engine::AngleAxis(Engine::Repeat(phase.SpinDegrees, 360), RotationAxis));
}

void QuickAnime::ObjectRevolve(const Child& child, const Phase& phase) const {
    const Engine::Quat turn = Engine::AngleAxis(Engine::Repeat(phase.OrbitDegrees, 360), RevolutionAxis);
    // A child at (2, 0, 0) with an OrbitRadius of 0.5 and a scale of 3 circles at distance 3. Its
    // own rotation stays as it is.
    child.Object->SetLocalPosition(turn * child.Position * phase.OrbitRadius * RevolutionRadiusScale);
}

void QuickAnime::LoopPosition(const Child& child, const Phase& phase) const {
    child.Object->SetLocalPosition(child.Position + MoveDirection * phase.Slide);
}

void QuickAnimeAdvance::Describe(Engine::Type<QuickAnimeAdvance>& type) {
    using T = QuickAnimeAdvance;
    type.Inherit<QuickAnime>();
    type.Fields(TAVRO_MEMBERS(T, AnimeDuration, AnimeLoop, RotationDegreeOverTime, RotationDegreeScale,
                              RevolutionRadiusOverTime, RevolutionDegreeOverTime, RevolutionDegreeScale,
                              MoveDistanceOverTime, MoveDistanceScale));
}

void QuickAnimeAdvance::OnEnable() {
    QuickAnime::OnEnable();
    _loops = AnimeLoop;
}

QuickAnime::Phase QuickAnimeAdvance::Advance(float time, float) {
    // Also a single pass wraps, so its last frame shows the start again.
    const float ratio = AnimeDuration > 0 || _loops ? LoopRatio(time, AnimeDuration) : 1;
    // The phase of this last frame is still returned and applied.
    if (!_loops && time > AnimeDuration) SetEnabled(false);
    return {.SpinDegrees = RotationDegreeOverTime.Evaluate(ratio) * RotationDegreeScale,
            .OrbitDegrees = RevolutionDegreeOverTime.Evaluate(ratio) * RevolutionDegreeScale,
            .OrbitRadius = RevolutionRadiusOverTime.Evaluate(ratio),
            .Slide = MoveDistanceOverTime.Evaluate(ratio) * MoveDistanceScale};
}

void QuickAnimeSimple::Describe(Engine::Type<QuickAnimeSimple>& type) {
    using T = QuickAnimeSimple;
    type.Inherit<QuickAnime>();
    type.Fields(TAVRO_MEMBERS(T, RotationSpeed, RevolutionSpeed, MoveDistance, MoveSpeed));
}

QuickAnime::Phase QuickAnimeSimple::Advance(float time, float seconds) {
    // Summed up by frames, so a new MoveSpeed doesn't make the slide jump, as a new RotationSpeed
    // does the spin.
    if (Slides()) _MoveSpeedValue += seconds * MoveSpeed;
    return {.SpinDegrees = RotationSpeed * time,
            .OrbitDegrees = RevolutionSpeed * time,
            .OrbitRadius = 1,
            .Slide = std::sin(_MoveSpeedValue) * MoveDistance};
}

}  // namespace Tavro::TechArt
