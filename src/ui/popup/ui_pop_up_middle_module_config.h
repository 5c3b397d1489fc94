#pragma once

#include <string>
#include <vector>

#include "framework/config.h"

namespace Tavro::Gameplay::Core::UI {

namespace PopUpEnum {

/// The kinds of middle modules. Each value is the StringToHash of its name.
TAVRO_ENUM(PopUp, int32_t, SimpleMessage = -424498731, LevelReward = -887764045, StageReward = 1635643309,
           RaidReward = 1148392313, LevelUp = 1734438175, DD_Lobby_Guild = -2116804405, LevelUpWindow = -1540513297)

}  // namespace PopUpEnum

/// The template of each kind of middle module.
class UIPopUpMiddleModuleConfig : public Framework::Config<UIPopUpMiddleModuleConfig> {
public:
    static constexpr std::string_view Folder = "Core";

    struct MiddleModuleConfig {
        PopUpEnum::PopUp Type{};
        std::string EnumString;
        std::string PrefabPath;
        static void Describe(Engine::Type<MiddleModuleConfig>& type);
    };
    std::vector<MiddleModuleConfig> MiddleModuleConfigs;

    /// Null, and empty, for a kind without one.
    const MiddleModuleConfig* GetModuleConfig(PopUpEnum::PopUp kind) const;
    std::string GetModulePrefabPath(PopUpEnum::PopUp kind) const;
    /// For authors: by the name of the kind.
    void UpdateOrAddConfig(const std::string& enumString, const std::string& path);

    static void Describe(Engine::Type<UIPopUpMiddleModuleConfig>& type);
};

}  // namespace Tavro::Gameplay::Core::UI
