#pragma once

#include <functional>
#include <string>

#include "flow/states/game_data_loader_helper.h"
#include "foundation/xml.h"

namespace Tavro::Gameplay::Halvane {

/// The loader step that turns the loaded tables into the battle's catalogue, the game's rules and its calendar, and
/// starts to load the units' behaviour trees. The first row that doesn't fit is its error.
class BattleDataLoaderHelper : public Core::GameDataLoaderHelper {
public:
    Engine::Routine PreloadHandler() override;

    /// Calls back with the tree of that name when its text has arrived.
    static void LoadAi(const std::string& aiName, std::function<void(Foundation::XmlElement)> onPattern);

    static void Describe(Engine::Type<BattleDataLoaderHelper>&) {}
};

}  // namespace Tavro::Gameplay::Halvane
