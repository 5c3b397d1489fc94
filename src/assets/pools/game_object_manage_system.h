#pragma once

#include "assets/pools/game_object_operator.h"
#include "assets/registered_factory.h"
#include "framework/config.h"

namespace Tavro::Framework {

class GameObjectManagerConfig : public Config<GameObjectManagerConfig> {
public:
    static constexpr std::string_view Folder = "Framework";

    /// Whether instances are pooled.
    bool UseQuorvel = true;

    static void Describe(Engine::Type<GameObjectManagerConfig>& type);
};

struct GameObjectManageSystemFactory : RegisteredFactory<GameObjectManageSystemFactory, IGameObjectOperator> {
    static constexpr std::string_view Name = "GameObjectManageSystemFactory", Product = "Manage system";
};

/// Registers the back-end with pools, if the configuration chooses it.
struct QuorvelSetup {
    static void Init();
    static std::shared_ptr<IGameObjectOperator> Creator();
    static void Destroyer(IGameObjectOperator& operateSystem) { operateSystem.Dispose(); }
};

/// Registers the back-end without, if the configuration chooses it.
struct BasicManagerSetup {
    static void Init();
    static std::shared_ptr<IGameObjectOperator> Creator();
    static void Destroyer(IGameObjectOperator& operateSystem) { operateSystem.Dispose(); }
};

}  // namespace Tavro::Framework
