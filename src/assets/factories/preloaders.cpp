/*
 * Fills the scene's pools ahead of use by running ordinary loads and spawns whose results nobody
 * keeps. Prefabs and sprites are requested as a batch, text assets one at a time.
 */
#include "assets/factories/preloaders.h"

namespace Tavro::Gameplay {

using Engine::Routine;
using Framework::DebugLogger;

namespace {

template <class Config, class Type>
std::vector<std::string> PathsOf(const std::vector<std::string>& names, Type type, std::string_view skipWarning) {
    std::vector<std::string> paths;
    // The index counts the names as given, so the warning points into the caller's list even after
    // earlier ones were skipped.
    for (size_t i = 0; i < names.size(); ++i) {
        if (names[i].empty()) {
            DebugLogger::LogWarning("{0} at the index: {1}", skipWarning, i);
        } else {
            paths.push_back(Config::Instance().GetPath(names[i], type));
        }
    }
    return paths;
}

void DespawnPreloadedPrefabs(Engine::SceneObject* instance) {
    ResourceFactory::DespawnInstance(instance, ResourcePoolType::Scene);
}

void OnTextAssetLoaded(const Engine::Asset<Engine::TextAsset>& textAsset) {
    DebugLogger::Log("[TextAssetPreloader.OnTextAssetLoaded] Preload {0} Finish.", textAsset->Name);
}

}  // namespace

Routine PrefabSystem::PrefabPreloader::PreloadPrefabs(PrefabType type, int count, std::vector<std::string> names) {
    // Paths are built, and skipped names logged, at the call itself; only the returned routine
    // waits to be started.
    auto paths = PathsOf<PrefabConfig>(names, type, "[PrefabPreloader.PreloadPrefabs] Skip null or empty prefab name");
    // Two names with a count of 20 give 40 instances. They are despawned only once all have been
    // spawned; returning them sooner could let the pool reuse one for a later request and end up
    // with fewer.
    return ResourceFactory::AsyncSpawnInstance<Engine::SceneObject>(std::move(paths), count, FileNameType::Prefab,
                                                                    ResourcePoolType::Scene, DespawnPreloadedPrefabs);
}

Routine SpriteSystem::SpritePreloader::PreloadSprites(SpriteType type, std::vector<std::string> names) {
    auto paths = PathsOf<SpriteConfig>(names, type, "[SpritePreloader.PreloadSprites] Skip null or empty sprite name");
    return ResourceFactory::AsyncSpawnAsset<Engine::Sprite>(std::move(paths), FileNameType::Png,
                                                            ResourcePoolType::Scene);
}

Routine TextAssetSystem::TextAssetPreloader::PreloadTextAssets(TextAssetType type, std::vector<std::string> names) {
    for (const auto& name : names) {
        if (name.empty()) continue;
        // Each load is awaited before the next is requested. A failed one is logged and its
        // callback skipped, so OnTextAssetLoaded can use its asset without a null check.
        co_await ResourceFactory::AsyncSpawnAsset<Engine::TextAsset>(TextAssetConfig::Instance().GetPath(name, type),
                                                                     FileNameType::Xml, ResourcePoolType::Scene,
                                                                     OnTextAssetLoaded);
    }
}

}  // namespace Tavro::Gameplay
