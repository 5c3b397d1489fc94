#include "assets/pools/game_object_manage_system.h"

#include "assets/pools/basic_manager_wrapper.h"
#include "assets/pools/quorvel_wrapper.h"
#include "framework/singleton.h"

namespace Tavro::Framework {

void GameObjectManagerConfig::Describe(Engine::Type<GameObjectManagerConfig>& type) {
    type.Fields(TAVRO_MEMBERS(GameObjectManagerConfig, UseQuorvel));
}

void QuorvelSetup::Init() {
    if (GameObjectManagerConfig::Instance().UseQuorvel) GameObjectManageSystemFactory::Init(Creator, Destroyer);
}

std::shared_ptr<IGameObjectOperator> QuorvelSetup::Creator() {
    return std::make_shared<QuorvelWrapper>(SingletonHost::Helper());
}

void BasicManagerSetup::Init() {
    if (!GameObjectManagerConfig::Instance().UseQuorvel) GameObjectManageSystemFactory::Init(Creator, Destroyer);
}

std::shared_ptr<IGameObjectOperator> BasicManagerSetup::Creator() {
    return std::make_shared<BasicManagerWrapper>(SingletonHost::Helper());
}

}  // namespace Tavro::Framework
