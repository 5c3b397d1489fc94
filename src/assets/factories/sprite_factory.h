#pragma once

#include <string>
#include <vector>

#include "assets/factories/continuation.h"
#include "engine/render/material.h"
#include "engine/render/sprite.h"
#include "framework/config.h"

namespace Tavro::Gameplay::SpriteSystem {

TAVRO_ENUM(SpriteType, int32_t, Character, CardIcon, CardQuality, ElementIcon, CurrencyIcon, HeadIcon, BannerShop,
           Merchants, GuildBadge, CardFrameMaterial, CardBack, Ladder, EmotionIcon, SkillIcon, Background, Temp = 99)

/// The folder of each type of sprite, with its closing "/", and the names that code knows by their place in a list.
class SpriteConfig : public Framework::Config<SpriteConfig> {
public:
    static constexpr std::string_view Folder = "HV";
    using Names = std::vector<std::string>;

    std::string CharacterPath;
    Names FixedPreloadCharacter;
    std::string CardIconPath;
    std::string CardQualityPath;
    Names FixedPreloadCardQuality;
    std::string CardFrameMaterialPath;
    Names FixedFrameMaterial;
    std::string ElementIconPath;
    Names FixedElementIcon;  // of element 1 first
    std::string CurrencyIconPath;
    Names FixedCurrencyIcon;  // orb, money, diamond
    std::string HeadIconPath;
    Names FixedHeadIcon;
    std::string BannerShopIconPath;
    std::string MerchantsIconPath;
    std::string GuildBadgeIconPath;
    Names FixedGuildBadgeIcon;  // by the number of the badge
    std::string CardBackIconPath;
    Names FixedCardBackIcon;  // by rarity
    std::string LadderIconPath;
    std::string EmotionIconPath;
    std::string SkillIconPath;
    std::string BackgroundIconPath;
    std::string RankBackgroundPrefix;  // with the id of a rank's field, the name of its background
    std::string TempPath;              // of every other type

    std::string GetPath(const std::string& name, SpriteType type) const;

    static void Describe(Engine::Type<SpriteConfig>& type);
};

/// Loads by a path of SpriteConfig. The callback runs inside the call when the sprite was loaded before, and never when
/// it is missing.
class SpriteFactory {
public:
    static void GetSprite(const std::string& path, Continuation<Engine::Asset<Engine::Sprite>> onFinish);
    static void GetMaterial(const std::string& path, Continuation<Engine::Asset<Engine::Material>> onFinish);
};

}  // namespace Tavro::Gameplay::SpriteSystem

namespace Tavro::Gameplay::Core::Utility {

/// Loads sprites by their whole path, extension included, into a pool of its own.
class SpriteLoadUtility {
public:
    /// Of a pool that exists from then on.
    static std::string SpriteLoadUtilityPoolName();
    /// The callback gets none when the sprite is missing.
    static void LoadSprite(const std::string& texturePath,
                           Foundation::Handler<void(Engine::Asset<Engine::Sprite>)> onLoadTexture);
};

}  // namespace Tavro::Gameplay::Core::Utility
