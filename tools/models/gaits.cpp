/*
 * Computes the movements that figures share, as functions from a moment between 0 and 1 to changes
 * of named bones. Ramp, Pulse and Wave shape the time, and the callbacks given to Figure::Clip
 * scale their results into angles, shifts and sizes. Clip runs these callbacks at once, so they
 * may hold the gait by reference. As a later clip replaces one of the same name, a figure's own
 * variant has to be added after these.
 */
#include "tools/models/gaits.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Tavro::Models {

namespace {

/// Ears, on figures that have them, lean backwards by the first angle; the left one turns aside by the second.
void MoveEars(Pose& pose, float lean, float twitch) { pose.Turn("EarL", {lean, 0, twitch}).Turn("EarR", {lean, 0, 0}); }

}  // namespace

// The three factors multiply to 1: a height of 0.64 gives sides of 1.25. by must be above zero.
Vec3 Stretched(float by) { return {1 / std::sqrt(by), by, 1 / std::sqrt(by)}; }

void Blink(Pose& pose, float moment, float when) {
    pose.Scale("Eyes", {1, 1 - 0.92f * Pulse(moment, when, when + 0.07f), 1});
}

void AddCommonClips(Figure& figure) {
    figure.Clip("Hurt", 0.4f, [](float t, Pose& pose) {
        const float hit = Pulse(t, 0, 1);
        pose.Turn("Body", {-16 * hit, 10 * hit, 0}).Scale("Base", Stretched(1 - 0.12f * hit));
        pose.Scale("Eyes", {1, 1 - 0.8f * hit, 1});
    });
    figure.Clip("Death", 0.9f, [](float t, Pose& pose) {
        // The fall ends at 0.6, before the shrinking starts at 0.65. Neither returns to 0, so the
        // figure stays down and tiny at the end.
        const float fall = Ramp(t, 0.1f, 0.6f), gone = Ramp(t, 0.65f, 1);
        pose.Turn("Base", {-82 * fall, 0, 8 * fall}).Shift("Base", {0, 0.1f * fall, 0});
        pose.Scale("Base", Vec3(std::max(0.01f, 1 - gone))).Scale("Eyes", {1, 1 - 0.92f * Ramp(t, 0, 0.2f), 1});
    });
    figure.Clip("TimeOut", 0.8f, [](float t, Pose& pose) {  // folds up like paper
        // The sides shrink first: halfway through they are at about 0.6, while the height is still
        // whole and only then starts to go.
        const float fold = Ramp(t, 0.1f, 1);
        pose.Turn("Base", {0, 200 * fold, 0})
            .Scale("Base", {1 - 0.97f * fold, 1 - 0.99f * Ramp(t, 0.5f, 1), 1 - 0.97f * fold});
        pose.Scale("Eyes", {1, 1 - 0.92f * Ramp(t, 0, 0.2f), 1});
    });
    figure.Clip("Skill", 1, [](float t, Pose& pose) {
        const float crouch = Pulse(t, 0, 0.4f), leap = Pulse(t, 0.3f, 0.9f);
        pose.Scale("Base", Stretched(1 - 0.18f * crouch + 0.14f * leap)).Shift("Base", {0, 0.32f * leap, 0});
        pose.Turn("Base", {0, 360 * Ramp(t, 0.3f, 0.85f), 0}).Turn("Head", {-14 * leap, 0, 0});
        pose.Scale("Eyes", {1 + 0.3f * leap, 1 + 0.3f * leap, 1});
    });
    figure.Clip("Deploy", 0.6f, [](float t, Pose& pose) {
        const float rise = Ramp(t, 0, 0.45f);
        // The sine swings around the full size while Pulse fades it in and out: at 0.475 it adds
        // 0.125 to the height, at 0.725 it takes about 0.22 away.
        const float spring = 0.25f * std::sin((t - 0.35f) * 4 * std::numbers::pi_v<float>) * Pulse(t, 0.3f, 1.0f);
        pose.Scale("Base", Stretched(1 + spring) * std::max(0.01f, rise))
            .Shift("Base", {0, 0.35f * Pulse(t, 0.1f, 0.7f), 0});
        pose.Turn("Base", {0, -180 * (1 - Ramp(t, 0, 0.6f)), 0});
    });
}

// Holds 0 before the stretch and 1 after it, and starts and ends without a jerk. A fifth of the
// way through gives 0.104. from and to must differ, as their distance is the divisor.
float Ramp(float moment, float from, float to) {
    const float t = std::clamp((moment - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

float Pulse(float moment, float from, float to) {
    const float middle = (from + to) / 2;
    return moment < middle ? Ramp(moment, from, middle) : 1 - Ramp(moment, middle, to);
}

// One whole of moment is one full swing, so loops must multiply it by whole numbers, as in Wave(t
// * 2), to end as they begin.
float Wave(float moment, float shift) { return std::sin((moment + shift) * 2 * std::numbers::pi_v<float>); }

void AddWalk(Figure& figure, const Gait& gait) {
    figure.Clip("Idle", gait.Idle, [&](float t, Pose& pose) {
        pose.Scale("Body", Stretched(1 + 0.025f * Wave(t * 2)));
        pose.Turn("Head", {2 * Wave(t * 2, 0.1f), 5 * Wave(t), 3 * Wave(t, 0.2f)});
        pose.Turn("ArmL", {4 * Wave(t * 2, 0.25f), 0, -3 * Wave(t * 2)});
        pose.Turn("ArmR", {4 * Wave(t * 2, 0.15f), 0, 3 * Wave(t * 2)});
        MoveEars(pose, 4 * Wave(t * 2, -0.1f), 14 * (Pulse(t, 0.55f, 0.62f) + Pulse(t, 0.64f, 0.7f)));
        Blink(pose, t, 0.3f);
        Blink(pose, t, 0.82f);
    });
    figure.Clip("Move", gait.Step, [&](float t, Pose& pose) {
        // lift peaks twice in a cycle, when step is 0 and the legs pass each other, and is 0 when
        // they are furthest apart.
        const float step = Wave(t), lift = std::abs(Wave(t, 0.25f));
        pose.Turn("LegL", {-gait.Stride * step, 0, 0}).Turn("LegR", {gait.Stride * step, 0, 0});
        pose.Turn("ArmL", {gait.Stride * step, 0, 0}).Turn("ArmR", {-gait.Stride * 0.6f * step, 0, 0});
        pose.Shift("Body", {0, gait.Bounce * lift, 0}).Turn("Body", {5, -gait.Sway * step, gait.Sway * step});
        pose.Turn("Head", {-3 + 3 * lift, gait.Sway * step, -gait.Sway * 0.6f * step});
        MoveEars(pose, -22 + 26 * std::abs(Wave(t, 0.12f)), 0);  // they come after the head
    });
}

void Animate(Figure& figure, const Gait& gait) {
    AddWalk(figure, gait);
    figure.Clip("Attack", gait.Strike, [&](float t, Pose& pose) {
        // The strike grows over the same stretch in which the drawing back fades. At 0.45 both are
        // 0.5, so the default arm stands at -85 degrees, on its way from -125 to -45.
        const float back = Ramp(t, 0, 0.35f) * (1 - Ramp(t, 0.38f, 0.52f)),
                    strike = Ramp(t, 0.38f, 0.52f) * (1 - Ramp(t, 0.6f, 1));
        const Vec3 arm(-gait.ArmBack * back - gait.ArmForward * strike, 0, 0);
        pose.Turn("ArmR", arm).Turn("ArmL", gait.StrikesWithBoth ? arm : Vec3(25 * back - 20 * strike, 0, 0));
        pose.Turn("Body", {-10 * back + 16 * strike, 22 * back - 26 * strike, 0})
            .Shift("Body", {0, 0.03f * back, 0.1f * strike});
        pose.Turn("Head", {4 * back - 8 * strike, -14 * back + 16 * strike, 0});
        pose.Turn("LegL", {-18 * strike, 0, 0}).Turn("LegR", {16 * strike, 0, 0});
        MoveEars(pose, 10 * back - 34 * strike, 6 * strike);
    });
    AddCommonClips(figure);
}

void AnimateRooted(Figure& figure) {
    figure.Clip("Idle", 3, [](float t, Pose& pose) {
        pose.Shift("Head", {0, 0.02f * Wave(t * 2), 0}).Turn("Head", {0, 14 * Wave(t), 0});
        pose.Turn("Body", {0, -4 * Wave(t, 0.1f), 0});
        Blink(pose, t, 0.4f);
    });
    figure.Clip("Attack", 0.8f, [](float t, Pose& pose) {
        // burst starts at 0.4, just as draw begins to fade, and both are back at 0 by the end.
        const float draw = Ramp(t, 0, 0.35f) * (1 - Ramp(t, 0.4f, 0.5f)), burst = Pulse(t, 0.4f, 0.9f);
        pose.Scale("Body", Stretched(1 - 0.12f * draw + 0.12f * burst))
            .Shift("Head", {0, -0.04f * draw + 0.12f * burst, 0});
        pose.Turn("Head", {8 * draw - 12 * burst, 0, 0}).Scale("Eyes", {1 + 0.35f * burst, 1 + 0.35f * burst, 1});
    });
    AddCommonClips(figure);
}

}  // namespace Tavro::Models
