#pragma once

#include <span>

#include "tools/models/attacks.h"
#include "tools/models/gaits.h"

namespace Tavro::Models {

/// How a unit gets about. Fliers beat their arms as wings; what stands swings its head.
enum class Travel { Walks, Flies, Swims, Rolls, Stands };

/// What a blow looks like. Breath and Swell grow the bone Prop.
enum class Blow { Swing, Thrust, Smash, Cast, Breath, Shot, Claws, Twirl, Bump, Swell, Peal };

struct Acting {
    Travel Travels = Travel::Walks;
    Blow First = Blow::Swing;
    Gait Walk;
    /// For the second attack pattern, where there is one.
    Blow Second = First;
};

/// Gives a unit all its clips: Deploy, Idle, Move, Attack, Attack2, Skill, Roar, Hurt, Death and TimeOut. An attack
/// lasts its period, and the figure is furthest forward at the moment of each blow.
void Rehearse(Figure& figure, const Acting& acting, std::span<const Attack> attacks);

}  // namespace Tavro::Models
