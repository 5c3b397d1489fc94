#pragma once

#include "tools/models/figure.h"

namespace Tavro::Models {

/// How a two-legged figure carries itself.
struct Gait {
    float Idle = 2.4f, Step = 0.7f, Strike = 0.7f;  // seconds for each
    float Stride = 34;                              // degrees that a leg swings to each side
    float Bounce = 0.05f;
    float Sway = 5;
    /// From where to where the striking arm goes, in degrees about the figure's side.
    float ArmBack = 125, ArmForward = 45;
    bool StrikesWithBoth = false;
};

/// Idle and Move, on two legs.
void AddWalk(Figure& figure, const Gait& gait);

/// Gives a figure with the bones Body, Head, Eyes, ArmL, ArmR, LegL and LegR everything that units do: Idle, Move,
/// Attack, Hurt, Death and Deploy.
void Animate(Figure& figure, const Gait& gait);

/// For figures without limbs, which have only a Body, Head and Eyes.
void AnimateRooted(Figure& figure);

/// What all figures with a Body, Head and Eyes do alike: Hurt, Death, TimeOut, Skill and Deploy.
void AddCommonClips(Figure& figure);

/// Squashes and stretches without a change of volume.
Vec3 Stretched(float by);
/// Shuts the eyes for an instant.
void Blink(Pose& pose, float moment, float when);

/// 0 outside, 1 in the middle of a stretch of time, softly in between.
float Pulse(float moment, float from, float to);
/// From 0 to 1 over a stretch of time, softly.
float Ramp(float moment, float from, float to);
/// A sine that comes back to where it was after each whole.
float Wave(float moment, float shift = 0);

}  // namespace Tavro::Models
