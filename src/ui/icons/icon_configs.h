#pragma once

#include <string>
#include <vector>

#include "framework/config.h"
#include "ui/icons/icon_data.h"

namespace Tavro::Gameplay::Core::UI {

/// Which parts of the template each kind of icon shows.
class UIIconConfig : public Framework::Config<UIIconConfig> {
public:
    static constexpr std::string_view Folder = "Core";

    struct IconSetting {
        IconTypeEnum IconType{};
        std::vector<IconUnitTypeEnum> ContentUnit;
        static void Describe(Type<IconSetting>& type);
    };

    /// Null for a kind without one.
    const IconSetting* GetIconSetting(IconTypeEnum iconType) const;
    /// False for a kind that has one.
    bool AddIconSetting(IconTypeEnum iconType, std::vector<IconUnitTypeEnum> contentUnit);
    /// Drops the settings of kinds that no longer exist.
    void ClearupUIIconConfig();

    static void Describe(Type<UIIconConfig>& type);

private:
    std::vector<IconSetting> _iconSettings;
};

class UIIconTypeConfig : public Framework::Config<UIIconTypeConfig> {
public:
    static constexpr std::string_view Folder = "Core";

    /// The names of the three enumerations, for authors.
    std::vector<std::string> IconType, IconUnitType, IconCustomDataType;
    /// By quality level.
    std::vector<Colour> IconQualityColor;

    static void Describe(Type<UIIconTypeConfig>& type);
};

/// The pictures of chests.
class IconResourcesConfig : public Framework::Config<IconResourcesConfig> {
public:
    static constexpr std::string_view Folder = "Core";

    struct AtlasAndSpriteName {
        std::string AtlasName;  ///< a folder of sprites below that of the chests; empty for that itself
        std::string SpriteName;
        static void Describe(Type<AtlasAndSpriteName>& type);
    };
    struct ChestSpriteFileName {
        std::string EnumName;
        AtlasAndSpriteName OpenChest, CloseChest;
        static void Describe(Type<ChestSpriteFileName>& type);
    };

    std::string ChestSpriteFolderPath;
    /// By ChestSpriteEnum.
    std::vector<ChestSpriteFileName> ChestSpriteTypeEnum;

    std::string GetChestSpritePath(ChestSpriteEnum chest, bool isOpen) const;
    /// At once, from the built-in content. Throws a ContentError when it isn't there.
    static Asset<Sprite> LoadChestSprite(ChestSpriteEnum chest, bool isOpen);

    static void Describe(Type<IconResourcesConfig>& type);

private:
    const AtlasAndSpriteName& NamesOf(ChestSpriteEnum chest, bool isOpen) const;
};

}  // namespace Tavro::Gameplay::Core::UI
