#pragma once

#include <map>
#include <string>
#include <vector>

#include "framework/config.h"

// What the game itself can do of the work of the authors' tools.

namespace Tavro::Gameplay::Core::LoadUISceneSystem {

/// The scenes of the screens that UIName lists.
class ScenesEnumGenerator : public Framework::Config<ScenesEnumGenerator> {
public:
    static constexpr std::string_view Folder = "Core";

    std::vector<std::string> UISceneDataList;

    static void Describe(Engine::Type<ScenesEnumGenerator>& type);
};

}  // namespace Tavro::Gameplay::Core::LoadUISceneSystem

namespace Tavro::Gameplay::Core::Utility::EnumGeneratorUtility {

/// A running game writes no code: this only tells the console so.
void GenEnumCode(const std::string& filePath, const std::string& fileName,
                 const std::map<std::string, std::vector<std::string>>& enumerations, bool isHashValue);
/// The dotted namespace of the code in that folder.
std::string GetNameSpace(const std::string& filePath);

}  // namespace Tavro::Gameplay::Core::Utility::EnumGeneratorUtility

namespace Tavro::Gameplay::Core::EditorUtilities::AssetUtility {

/// A running game has no index of its assets to search: false, with empty texts.
bool TryGetAssetPath(const std::string& filter, std::string& assetPath);
bool TryGetAssetPath(const std::string& filter, std::string& assetPath, std::string& missingReason);
/// Also of everything below the target, inactive objects included.
void SetLayer(Engine::SceneObject& target, int layer);

}  // namespace Tavro::Gameplay::Core::EditorUtilities::AssetUtility
