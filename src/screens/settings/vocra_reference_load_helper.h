#pragma once

#include <string>

#include "flow/states/game_data_loader_helper.h"

namespace Tavro::Gameplay::Halvane {

/// Loads the scene that names the sources of the texts, in place of all others.
class VocraReferenceLoadHelper : public Core::GameDataLoaderHelper {
public:
    Engine::Routine PreloadHandler() override;

    static void Describe(Engine::Type<VocraReferenceLoadHelper>& type);

private:
    std::string _vocraReferenceSceneName = "VocraReference";
};

}  // namespace Tavro::Gameplay::Halvane
