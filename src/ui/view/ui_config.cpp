/*
 * Joins the configured prefix, a name and an optional extension into the path of a template.
 */
#include "ui/view/ui_config.h"

namespace Tavro::Gameplay::Core::UI {

std::string UIConfig::GetUIPrefabPath(std::string_view prefabName, bool hasExt) const {
    if (prefabName.empty()) {
        Framework::DebugLogger::LogError(
            "[UIConfig.GetUIPrefabPath]Get UI prefab path failed, prefab name is missing. prefabName: {0}", prefabName);
        return {};
    }
    // With the default prefix, "Button" gives "UI/Prefabs/Button", and "UI/Prefabs/Button.json"
    // with hasExt.
    return Foundation::Format("{0}{1}{2}", UIPrefabPath, prefabName, hasExt ? ".json" : "");
}

void UIConfig::Describe(Engine::Type<UIConfig>& type) {
    type.Fields(TAVRO_MEMBERS(UIConfig, UIPrefabPath, UIIconPath, UIItemPath));
}

}  // namespace Tavro::Gameplay::Core::UI
