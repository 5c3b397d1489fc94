#pragma once

#include <vector>

#include "engine/core/described.h"

namespace Tavro::Engine {

class Animator;
class Game;

/// Evaluates the animation machines in their step of the frame, in the order in which they were enabled.
class AnimationSystem {
public:
    explicit AnimationSystem(Game& game);

    void Add(Animator& animator);
    void Remove(const Animator& animator);

private:
    void Evaluate();

    std::vector<Animator*> _animators;  // null where one left
};

}  // namespace Tavro::Engine
