/*
 * Keeps a list of module templates and finds the first entry of a kind, so there should be one
 * entry per kind; UpdateOrAddConfig sees to that by overwriting a match before it appends.
 */
#include "ui/popup/ui_pop_up_middle_module_config.h"

#include <algorithm>

#include "foundation/message_manager.h"

namespace Tavro::Gameplay::Core::UI {

auto UIPopUpMiddleModuleConfig::GetModuleConfig(PopUpEnum::PopUp kind) const -> const MiddleModuleConfig* {
    // The pointer leads into the vector, so it mustn't be kept across an UpdateOrAddConfig that
    // appends.
    const auto found = std::ranges::find(MiddleModuleConfigs, kind, &MiddleModuleConfig::Type);
    return found == MiddleModuleConfigs.end() ? nullptr : &*found;
}

std::string UIPopUpMiddleModuleConfig::GetModulePrefabPath(PopUpEnum::PopUp kind) const {
    const MiddleModuleConfig* config = GetModuleConfig(kind);
    return config ? config->PrefabPath : std::string();
}

void UIPopUpMiddleModuleConfig::UpdateOrAddConfig(const std::string& enumString, const std::string& path) {
    // The hash of a kind's name is its enum value, so "LevelUp" finds PopUp::LevelUp without a
    // table. A name outside the enum still gets an entry, under its own hash.
    const auto kind = static_cast<PopUpEnum::PopUp>(MessageSystem::StringToHash(enumString));
    const auto found = std::ranges::find(MiddleModuleConfigs, kind, &MiddleModuleConfig::Type);
    (found == MiddleModuleConfigs.end() ? MiddleModuleConfigs.emplace_back() : *found) = {kind, enumString, path};
}

void UIPopUpMiddleModuleConfig::MiddleModuleConfig::Describe(Engine::Type<MiddleModuleConfig>& type) {
    type.Fields(TAVRO_MEMBERS(MiddleModuleConfig, Type, EnumString, PrefabPath));
}

void UIPopUpMiddleModuleConfig::Describe(Engine::Type<UIPopUpMiddleModuleConfig>& type) {
    type.Fields(TAVRO_MEMBERS(UIPopUpMiddleModuleConfig, MiddleModuleConfigs));
}

}  // namespace Tavro::Gameplay::Core::UI
