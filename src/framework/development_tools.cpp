#include "framework/development_tools.h"

#include <sstream>

#include "engine/core/game.h"
#include "framework/object_extension.h"

namespace Tavro::Gameplay::Core {

void LoadUISceneSystem::ScenesEnumGenerator::Describe(Engine::Type<ScenesEnumGenerator>& type) {
    type.Fields(TAVRO_MEMBERS(ScenesEnumGenerator, UISceneDataList));
}

namespace Utility::EnumGeneratorUtility {

void GenEnumCode(const std::string&, const std::string&, const std::map<std::string, std::vector<std::string>>&, bool) {
    Engine::Game::Current().Console.Error(
        "[EnumGeneratorUtility.GenEnumCode]GenEnumCode fail. Only work on Editor Mode.");
}

std::string GetNameSpace(const std::string& filePath) {
    auto& console = Engine::Game::Current().Console;
    console.Info("[EnumGeneratorUtility.GetNameSpace] path {0}", filePath);
    std::string name = "Tavro";
    std::istringstream folders(filePath);
    for (std::string folder; std::getline(folders, folder, '/');) {
        if (!folder.empty() && folder != "Assets" && folder != "Scripts") name += "." + folder;
    }
    console.Info("[EnumGeneratorUtility.GetNameSpace] return Namespace: {0}", name);
    return name;
}

}  // namespace Utility::EnumGeneratorUtility

namespace EditorUtilities::AssetUtility {

bool TryGetAssetPath(const std::string&, std::string& assetPath) {
    assetPath.clear();
    return false;
}

bool TryGetAssetPath(const std::string& filter, std::string& assetPath, std::string& missingReason) {
    missingReason.clear();
    return TryGetAssetPath(filter, assetPath);
}

void SetLayer(Engine::SceneObject& target, int layer) {
    Framework::GameObjectExtension::SetLayerRecursively(target, layer);
}

}  // namespace EditorUtilities::AssetUtility

}  // namespace Tavro::Gameplay::Core
