#pragma once

#include "engine/core/game.h"
#include "foundation/tracked.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Core {

/// The game's one T, for what outlasts its screen but belongs to the player: for the next one it is made anew.
template <class T>
T& OfPlayer() {
    struct Keeper : Foundation::Tracked {
        Keeper() {
            IGameServerConnection::OnForgetPlayer().Add(this, [this] { Kept = T(); });
        }
        T Kept;
    };
    return Engine::Game::Current().System<Keeper>().Kept;
}

}  // namespace Tavro::Gameplay::Core
