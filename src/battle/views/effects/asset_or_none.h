#pragma once

#include <string>

#include "assets/factories/resource_factory.h"

namespace Tavro::Gameplay::EffectSystem {

/// Loads an asset through the scene's pool. Unlike the resource factory it also calls back for one that is missing.
template <class T>
Engine::Routine LoadAssetOrNone(std::string path, Foundation::Handler<void(Engine::Asset<T>)> onLoaded) {
    Engine::Asset<T> asset;
    const auto load = ResourceFactory::AsyncSpawnAsset<T>(path, FileNameType::Asset, ResourcePoolType::Scene,
                                                          [&asset](Engine::Asset<T> loaded) { asset = loaded; });
    co_await load;
    onLoaded.Notify(asset);
}

}  // namespace Tavro::Gameplay::EffectSystem
