#pragma once

#include <string>
#include <vector>

#include "assets/factories/prefab_factory.h"
#include "assets/factories/sprite_factory.h"
#include "assets/factories/text_asset_factory.h"
#include "framework/singleton.h"

// Routines for loading steps, which fill the pools of the scene ahead of time. Empty names are skipped, and what can't
// be loaded is logged: the routine ends all the same.

namespace Tavro::Gameplay::PrefabSystem {

class PrefabPreloader : public Framework::Singleton<PrefabPreloader> {
public:
    /// Leaves so many instances of each waiting in the pool.
    static Engine::Routine PreloadPrefabs(PrefabType type, int count, std::vector<std::string> names);
};

}  // namespace Tavro::Gameplay::PrefabSystem

namespace Tavro::Gameplay::SpriteSystem {

class SpritePreloader : public Framework::Singleton<SpritePreloader> {
public:
    static Engine::Routine PreloadSprites(SpriteType type, std::vector<std::string> names);
};

}  // namespace Tavro::Gameplay::SpriteSystem

namespace Tavro::Gameplay::TextAssetSystem {

class TextAssetPreloader : public Framework::Singleton<TextAssetPreloader> {
public:
    /// One after the other.
    static Engine::Routine PreloadTextAssets(TextAssetType type, std::vector<std::string> names);
};

}  // namespace Tavro::Gameplay::TextAssetSystem
