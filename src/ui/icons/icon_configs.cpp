#include "ui/icons/icon_configs.h"

#include <algorithm>

#include "engine/render/sprite.h"

namespace Tavro::Gameplay::Core::UI {

auto UIIconConfig::GetIconSetting(IconTypeEnum iconType) const -> const IconSetting* {
    const auto found = std::ranges::find(_iconSettings, iconType, &IconSetting::IconType);
    return found == _iconSettings.end() ? nullptr : &*found;
}

bool UIIconConfig::AddIconSetting(IconTypeEnum iconType, std::vector<IconUnitTypeEnum> contentUnit) {
    if (GetIconSetting(iconType)) {
        Framework::DebugLogger::LogError("[UIIconConfig.AddIconSetting]Duplicate IconType. iconType: {0}", iconType);
        return false;
    }
    _iconSettings.push_back({iconType, std::move(contentUnit)});
    return true;
}

void UIIconConfig::ClearupUIIconConfig() {
    std::erase_if(_iconSettings, [](const IconSetting& setting) { return !Foundation::IsDefined(setting.IconType); });
}

void UIIconConfig::IconSetting::Describe(Type<IconSetting>& type) {
    type.Fields(TAVRO_MEMBERS(IconSetting, IconType, ContentUnit));
}

void UIIconConfig::Describe(Type<UIIconConfig>& type) { type.Fields(TAVRO_MEMBERS(UIIconConfig, _iconSettings)); }

void UIIconTypeConfig::Describe(Type<UIIconTypeConfig>& type) {
    type.Fields(TAVRO_MEMBERS(UIIconTypeConfig, IconType, IconUnitType, IconCustomDataType, IconQualityColor));
}

auto IconResourcesConfig::NamesOf(ChestSpriteEnum chest, bool isOpen) const -> const AtlasAndSpriteName& {
    const ChestSpriteFileName& entry = ChestSpriteTypeEnum.at(static_cast<size_t>(chest));
    return isOpen ? entry.OpenChest : entry.CloseChest;
}

std::string IconResourcesConfig::GetChestSpritePath(ChestSpriteEnum chest, bool isOpen) const {
    return ChestSpriteFolderPath + "/" + NamesOf(chest, isOpen).SpriteName;
}

Asset<Sprite> IconResourcesConfig::LoadChestSprite(ChestSpriteEnum chest, bool isOpen) {
    const auto& [atlas, sprite] = Instance().NamesOf(chest, isOpen);
    const std::string path = Instance().ChestSpriteFolderPath + "/" + (atlas.empty() ? sprite : atlas + "/" + sprite);
    if (auto loaded = Engine::AssetTable::Current().Load<Sprite>(path)) return loaded;
    throw Engine::ContentError("There is no sprite \"" + path + "\".");
}

void IconResourcesConfig::AtlasAndSpriteName::Describe(Type<AtlasAndSpriteName>& type) {
    type.Fields(TAVRO_MEMBERS(AtlasAndSpriteName, AtlasName, SpriteName));
}

void IconResourcesConfig::ChestSpriteFileName::Describe(Type<ChestSpriteFileName>& type) {
    type.Fields(TAVRO_MEMBERS(ChestSpriteFileName, EnumName, OpenChest, CloseChest));
}

void IconResourcesConfig::Describe(Type<IconResourcesConfig>& type) {
    type.Fields(TAVRO_MEMBERS(IconResourcesConfig, ChestSpriteFolderPath, ChestSpriteTypeEnum));
}

}  // namespace Tavro::Gameplay::Core::UI
