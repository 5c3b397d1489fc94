#include "assets/assets_types.h"

#include "assets/bundles/bundle_content_list.h"
#include "assets/bundles/kessarin_config.h"
#include "assets/factories/prefab_factory.h"
#include "assets/factories/sprite_factory.h"
#include "assets/factories/text_asset_factory.h"
#include "assets/loading/load_config.h"
#include "assets/patch/bundle_group_settings.h"
#include "assets/pools/game_object_manage_system.h"
#include "engine/core/type_registry.h"

namespace Tavro {

void RegisterAssetsTypes(Engine::TypeRegistry& types) {
    types.Add<Framework::LoadSystem::LoadConfig, Framework::KessarinConfig, Framework::LoadSystem::BundleContentLists,
              Gameplay::Halvane::Patch::BundleGroupSettings, Framework::GameObjectManagerConfig,
              Gameplay::PrefabSystem::PrefabConfig, Gameplay::SpriteSystem::SpriteConfig,
              Gameplay::TextAssetSystem::TextAssetConfig>();
}

}  // namespace Tavro
