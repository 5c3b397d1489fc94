#pragma once

#include "flow/states/game_data_loader_helper.h"

namespace Tavro::Gameplay::AR {

/// The loader step of the flow's AR state.
class ARLoaderHelper : public Core::GameDataLoaderHelper {
public:
    /// Empties the shared pool of scene objects.
    void PreReleaseDelegate() override;
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<ARLoaderHelper>&) {}
};

}  // namespace Tavro::Gameplay::AR
