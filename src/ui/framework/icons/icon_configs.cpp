/*
 * Looks up two kinds of icon data: the units that make up an icon type, and the sprites of a
 * chest, open or closed. Icon settings are searched by type, while chests are found by position,
 * and both sprite methods go through NamesOf. The Describe methods bind the fields to the names
 * under which the engine knows them.
 */
#include "ui/framework/icons/icon_configs.h"

#include <algorithm>

#include "engine/render/sprite.h"

namespace Tavro::Gameplay::Core::UI {

auto UIIconConfig::GetIconSetting(IconTypeEnum iconType) const -> const IconSetting* {
    const auto found = std::ranges::find(_iconSettings, iconType, &IconSetting::IconType);
    // The pointer leads into the vector, so adding or clearing settings may invalidate it. Don't
    // keep it across such calls.
    return found == _iconSettings.end() ? nullptr : &*found;
}

bool UIIconConfig::AddIconSetting(IconTypeEnum iconType, std::vector<IconUnitTypeEnum> contentUnit) {
    // Types stay unique here, because GetIconSetting would never reach a second entry.
    if (GetIconSetting(iconType)) {
        Framework::DebugLogger::LogError("[UIIconConfig.AddIconSetting]Duplicate IconType. iconType: {0}", iconType);
        return false;
    }
    _iconSettings.push_back({iconType, std::move(contentUnit)});
    return true;
}

void UIIconConfig::ClearupUIIconConfig() {
    // Drops the entries whose type is a number without a named enum value.
    std::erase_if(_iconSettings, [](const IconSetting& setting) { return !Foundation::IsDefined(setting.IconType); });
}

void UIIconConfig::IconSetting::Describe(Type<IconSetting>& type) {
    type.Field("IconType", &IconSetting::IconType).Field("ContentUnit", &IconSetting::ContentUnit);
}

void UIIconConfig::Describe(Type<UIIconConfig>& type) { type.Field("_iconSettings", &UIIconConfig::_iconSettings); }

void UIIconTypeConfig::Describe(Type<UIIconTypeConfig>& type) {
    type.Field("IconType", &UIIconTypeConfig::IconType).Field("IconUnitType", &UIIconTypeConfig::IconUnitType);
    type.Field("IconCustomDataType", &UIIconTypeConfig::IconCustomDataType);
    type.Field("IconQualityColor", &UIIconTypeConfig::IconQualityColor);
}

auto IconResourcesConfig::NamesOf(ChestSpriteEnum chest, bool isOpen) const -> const AtlasAndSpriteName& {
    // The enum's value is the index, so the list must stand in the order of the enum; EnumName
    // isn't consulted. A chest beyond the list makes at() throw std::out_of_range.
    const ChestSpriteFileName& entry = ChestSpriteTypeEnum.at(static_cast<size_t>(chest));
    return isOpen ? entry.OpenChest : entry.CloseChest;
}

std::string IconResourcesConfig::GetChestSpritePath(ChestSpriteEnum chest, bool isOpen) const {
    return ChestSpriteFolderPath + "/" + NamesOf(chest, isOpen).SpriteName;
}

Asset<Sprite> IconResourcesConfig::LoadChestSprite(ChestSpriteEnum chest, bool isOpen) {
    const auto& [atlas, sprite] = Instance().NamesOf(chest, isOpen);
    // The atlas is a folder level of its own: folder "Chests", atlas "Main" and sprite "Gold" give
    // "Chests/Main/Gold", and without an atlas "Chests/Gold".
    const std::string path = Instance().ChestSpriteFolderPath + "/" + (atlas.empty() ? sprite : atlas + "/" + sprite);
    if (auto loaded = Engine::AssetTable::Current().Load<Sprite>(path)) return loaded;
    // A missing sprite throws, with the path in the message, so callers needn't test the result
    // for null.
    throw Engine::ContentError("There is no sprite \"" + path + "\".");
}

void IconResourcesConfig::AtlasAndSpriteName::Describe(Type<AtlasAndSpriteName>& type) {
    type.Field("AtlasName", &AtlasAndSpriteName::AtlasName).Field("SpriteName", &AtlasAndSpriteName::SpriteName);
}

void IconResourcesConfig::ChestSpriteFileName::Describe(Type<ChestSpriteFileName>& type) {
    type.Field("EnumName", &ChestSpriteFileName::EnumName);
    type.Field("OpenChest", &ChestSpriteFileName::OpenChest).Field("CloseChest", &ChestSpriteFileName::CloseChest);
}

void IconResourcesConfig::Describe(Type<IconResourcesConfig>& type) {
    type.Field("ChestSpriteFolderPath", &IconResourcesConfig::ChestSpriteFolderPath);
    type.Field("ChestSpriteTypeEnum", &IconResourcesConfig::ChestSpriteTypeEnum);
}

}  // namespace Tavro::Gameplay::Core::UI
