#pragma once

#include <string>

#include "engine/core/game.h"

namespace Tavro {

/// Lets a script that moves a real mouse see the screen. For each line of the standard input, an object's name, it
/// writes one: "absent", "covered", or where a finger reaches the object, as parts of the picture from its top left.
class Probe : public Foundation::Tracked {
public:
    explicit Probe(Engine::Game& game);

private:
    void Listen();
    std::string Locate(const std::string& name) const;

    Engine::Game& _game;
    std::string _heard;
};

}  // namespace Tavro
