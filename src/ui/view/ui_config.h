#pragma once

#include <string>

#include "framework/config.h"

namespace Tavro::Gameplay::Core::UI {

/// Where the templates of the interface are.
class UIConfig : public Framework::Config<UIConfig> {
public:
    static constexpr std::string_view Folder = "Core";

    std::string UIPrefabPath = "UI/Prefabs/";
    std::string UIIconPath = "Icon/";
    std::string UIItemPath = "Item/";

    /// Empty, with an error in the log, for an empty name.
    std::string GetUIPrefabPath(std::string_view prefabName, bool hasExt = false) const;

    static void Describe(Engine::Type<UIConfig>& type);
};

}  // namespace Tavro::Gameplay::Core::UI
