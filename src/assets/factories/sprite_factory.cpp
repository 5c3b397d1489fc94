/*
 * Finds the folder for each type of sprite and starts loads of sprites and materials. GetSprite
 * and GetMaterial go through ResourceFactory into the scene's pool, where the extension is added
 * and failures are logged. SpriteLoadUtility is a separate route: it asks the asset manager
 * directly and keeps its assets in a pool of its own.
 */
#include "assets/factories/sprite_factory.h"

#include "assets/factories/resource_factory.h"
#include "assets/loading/asset_manager.h"

namespace Tavro::Gameplay::SpriteSystem {

using Framework::DebugLogger;

// Folder and name are joined as they stand, so a folder needs its closing "/". The result has no
// extension, and the loading method decides it: "Cards/gold" becomes "Cards/gold.png" in GetSprite
// and "Cards/gold.mat" in GetMaterial.
std::string SpriteConfig::GetPath(const std::string& name, SpriteType type) const {
    switch (type) {
        case SpriteType::Character: return CharacterPath + name;
        case SpriteType::CardIcon: return CardIconPath + name;
        case SpriteType::CardQuality: return CardQualityPath + name;
        case SpriteType::ElementIcon: return ElementIconPath + name;
        case SpriteType::CurrencyIcon: return CurrencyIconPath + name;
        case SpriteType::HeadIcon: return HeadIconPath + name;
        case SpriteType::BannerShop: return BannerShopIconPath + name;
        case SpriteType::Merchants: return MerchantsIconPath + name;
        case SpriteType::GuildBadge: return GuildBadgeIconPath + name;
        case SpriteType::CardFrameMaterial: return CardFrameMaterialPath + name;
        case SpriteType::CardBack: return CardBackIconPath + name;
        case SpriteType::Ladder: return LadderIconPath + name;
        case SpriteType::EmotionIcon: return EmotionIconPath + name;
        case SpriteType::SkillIcon: return SkillIconPath + name;
        case SpriteType::Background: return BackgroundIconPath + name;
        // A type without a case of its own falls back to the TempPath folder, whereas PrefabConfig
        // answers an unknown type with an empty path.
        default: return TempPath + name;
    }
}

void SpriteConfig::Describe(Engine::Type<SpriteConfig>& type) {
    type.Fields(TAVRO_MEMBERS(SpriteConfig, CharacterPath, FixedPreloadCharacter, CardIconPath, CardQualityPath,
                              FixedPreloadCardQuality, CardFrameMaterialPath, FixedFrameMaterial, ElementIconPath,
                              FixedElementIcon, CurrencyIconPath, FixedCurrencyIcon, HeadIconPath, FixedHeadIcon,
                              BannerShopIconPath, MerchantsIconPath, GuildBadgeIconPath, FixedGuildBadgeIcon,
                              CardBackIconPath, FixedCardBackIcon, LadderIconPath, EmotionIconPath, SkillIconPath,
                              BackgroundIconPath, RankBackgroundPrefix, TempPath));
}

void SpriteFactory::GetSprite(const std::string& path, Continuation<Engine::Asset<Engine::Sprite>> onFinish) {
    // Nothing is started for an empty path and onFinish is never called, so a caller can't count
    // on it to learn of the failure.
    if (path.empty()) return DebugLogger::LogError("[SpriteFactory.GetSprite] Path is Null or Empty.");
    // The Auto form starts the load itself, so there is no routine for the caller to run or await.
    ResourceFactory::AutoAsyncSpawnAsset<Engine::Sprite>(path, FileNameType::Png, ResourcePoolType::Scene,
                                                         std::move(onFinish));
}

void SpriteFactory::GetMaterial(const std::string& path, Continuation<Engine::Asset<Engine::Material>> onFinish) {
    if (path.empty()) return DebugLogger::LogError("[SpriteFactory.GetMaterial] Path is Null or Empty.");
    ResourceFactory::AutoAsyncSpawnAsset<Engine::Material>(path, FileNameType::Material, ResourcePoolType::Scene,
                                                           std::move(onFinish));
}

}  // namespace Tavro::Gameplay::SpriteSystem

namespace Tavro::Gameplay::Core::Utility {

using Framework::AssetManager;

std::string SpriteLoadUtility::SpriteLoadUtilityPoolName() {
    // The pool is ensured on each use, so LoadSprite needs no setup beforehand.
    return AssetManager::EnsurePool("SpriteLoadUtility", Framework::AssetPoolType::Level);
}

void SpriteLoadUtility::LoadSprite(const std::string& texturePath,
                                   Foundation::Handler<void(Engine::Asset<Engine::Sprite>)> onLoadTexture) {
    // The path goes on unchanged, so it must already carry its extension, unlike the one for
    // GetSprite. Neither an empty path nor a failed load is logged here.
    AssetManager::GetAssetAsync<Engine::Sprite>(texturePath, SpriteLoadUtilityPoolName(), std::move(onLoadTexture));
}

}  // namespace Tavro::Gameplay::Core::Utility
