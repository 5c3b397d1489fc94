#pragma once

#include <string>

#include "assets/factories/continuation.h"
#include "engine/content/text_asset.h"
#include "framework/config.h"

namespace Tavro::Gameplay::TextAssetSystem {

TAVRO_ENUM(TextAssetType, int32_t, AI)

class TextAssetConfig : public Framework::Config<TextAssetConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    /// Of the units' behaviour trees, with its closing "/".
    std::string AIFolderPath;

    /// Empty for a type that there isn't.
    std::string GetPath(const std::string& name, TextAssetType type) const;

    static void Describe(Engine::Type<TextAssetConfig>& type);
};

class TextAssetFactory {
public:
    /// An XML file by a path of TextAssetConfig. The callback never runs when it is missing.
    static void GetTextAsset(const std::string& path, Continuation<Engine::Asset<Engine::TextAsset>> onFinish);
};

}  // namespace Tavro::Gameplay::TextAssetSystem
