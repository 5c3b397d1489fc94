#pragma once

#include "flow/states/game_data_loader_helper.h"

namespace Tavro::Gameplay::Halvane {

/// The step of every way into the lobby: it preloads what all pages show, and asks for all that they read.
class LobbyLoaderHelper : public Core::GameDataLoaderHelper {
public:
    void PreReleaseDelegate() override;
    /// Waits for no answer.
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<LobbyLoaderHelper>&) {}
};

}  // namespace Tavro::Gameplay::Halvane
