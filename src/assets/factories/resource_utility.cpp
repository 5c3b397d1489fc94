/*
 * Maps asset kinds to file extensions and pool types to pool names, and sets up the pools the
 * first time a name is asked for.
 */
#include "assets/factories/resource_utility.h"

#include "assets/loading/asset_manager.h"
#include "assets/pools/game_object_manager.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay {

using Framework::AssetManager;
using Framework::GameObjectManager;

void ResourceUtility::InitializeOnLoadMethod() {
    const std::string application = Foundation::EnumName(ResourcePoolType::Application);
    // The Application asset pool stands as the mark for the whole setup: once it exists, nothing
    // below runs again, which makes repeated calls harmless.
    if (AssetManager::IsPoolExist(application)) return;
    AssetManager::CreatePool(application, Framework::AssetPoolType::Custom);
    GameObjectManager::CreatePool(application);
    GameObjectManager::KeepAcrossScenes(application, /*dontDestroyOnLoad=*/true, /*autoDespawn=*/false);
    // Its pool of instances is made by the first spawn in each scene.
    AssetManager::CreatePool(Foundation::EnumName(ResourcePoolType::Scene), Framework::AssetPoolType::Custom);
}

std::string ResourceUtility::GetFileName(FileNameType type) {
    switch (type) {
        // None leaves a path as it is, for paths that need no extension.
        case FileNameType::None: return "";
        case FileNameType::Asset: return ".asset";
        case FileNameType::Prefab: return ".prefab";
        case FileNameType::Xml: return ".xml";
        case FileNameType::Png: return ".png";
        case FileNameType::RenderTexture: return ".renderTexture";
        case FileNameType::Material: return ".mat";
        case FileNameType::Texture: return ".tga";
    }
    Framework::DebugLogger::LogError("[ResourceUtility.GetFileName] Can't find {0} file name.", type);
    return "";
}

std::string ResourceUtility::GetPoolName(ResourcePoolType type) {
    // Every pool name used by the factories comes through here, so no separate setup call has to
    // run before the first load or spawn.
    InitializeOnLoadMethod();
    return Foundation::EnumName(type);
}

}  // namespace Tavro::Gameplay
