/*
 * Turns the name of a behaviour tree into a path below the configured folder, and loads such a
 * path as XML into the scene's pool.
 */
#include "assets/factories/text_asset_factory.h"

#include "assets/factories/resource_factory.h"

namespace Tavro::Gameplay::TextAssetSystem {

std::string TextAssetConfig::GetPath(const std::string& name, TextAssetType type) const {
    return type == TextAssetType::AI ? AIFolderPath + name : std::string();
}

void TextAssetConfig::Describe(Engine::Type<TextAssetConfig>& type) {
    type.Fields(TAVRO_MEMBERS(TextAssetConfig, AIFolderPath));
}

void TextAssetFactory::GetTextAsset(const std::string& path, Continuation<Engine::Asset<Engine::TextAsset>> onFinish) {
    // GetPath gives an empty path for types other than AI. It ends here with an error in the log,
    // and the callback isn't run.
    if (path.empty()) return Framework::DebugLogger::LogError("[TextAssetFactory.GetTextAsset] Path is Null or Empty.");
    ResourceFactory::AutoAsyncSpawnAsset<Engine::TextAsset>(path, FileNameType::Xml, ResourcePoolType::Scene,
                                                            std::move(onFinish));
}

}  // namespace Tavro::Gameplay::TextAssetSystem
