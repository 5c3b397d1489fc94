#pragma once

namespace Tavro::Engine {
class Game;
}

namespace Tavro {

/// Runs frames, no more a second than the game's target frame rate, until it is asked to quit.
void RunMainLoop(Engine::Game& game);

}  // namespace Tavro
