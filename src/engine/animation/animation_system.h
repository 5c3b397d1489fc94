#pragma once

#include <vector>

namespace Tavro::Engine {

class Game;

/// What has a turn in the animation step of each frame.
class IAnimated {
public:
    virtual ~IAnimated() = default;
    virtual void Animate() = 0;
};

/// Gives animated components their turns, in the order in which they were enabled.
class AnimationSystem {
public:
    explicit AnimationSystem(Game& game);

    void Add(IAnimated& animated) { _animated.push_back(&animated); }
    void Remove(const IAnimated& animated);

private:
    void Run();

    std::vector<IAnimated*> _animated;  // null where one left
};

}  // namespace Tavro::Engine
