#include "ui/pictures/random_sprite_and_text.h"

#include <algorithm>

#include "assets/loading/asset_manager.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "framework/script_localization.h"
#include "ui/pictures/newest_request.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

size_t RandomSpriteAndText::MinCount() const {
    size_t count = _randomImage.empty() && _randomText.empty() ? 0 : SIZE_MAX;
    for (const auto& image : _randomImage)
        count = std::min(count, image.SpriteResource.size());
    for (const auto& text : _randomText)
        count = std::min(count, text.TextKey.size());
    return count;
}

void RandomSpriteAndText::OnStart() {
    const auto draw = [](size_t count) {
        return static_cast<size_t>(Engine::Game::Current().Random.Below(static_cast<int32_t>(count)));
    };
    const size_t shared = _syncIndex ? draw(MinCount()) : 0;
    const auto pick = [&](const auto& list) { return list[_syncIndex ? shared : draw(list.size())]; };

    for (const auto& image : _randomImage) {
        if (image.TaegetImage && !image.SpriteResource.empty())
            Show(*image.TaegetImage, pick(image.SpriteResource).Path);
    }
    for (const auto& text : _randomText) {
        if (text.TextKey.empty()) continue;
        const std::string translation = Framework::ScriptLocalization::Get(pick(text.TextKey));
        Halvane::UISafeSet::SetText(text.TargetText, translation);
        Halvane::UISafeSet::SetText(text.TargetRichText, translation);
    }
}

void RandomSpriteAndText::Show(CanvasImage& image, const std::string& path) const {
    using Framework::AssetManager;
    if (!_loadAsync) return image.SetSprite(AssetManager::GetAsset<Sprite>(path, {}));
    Halvane::UISafeSet::SetParentActive(&image, false);
    AssetManager::GetAssetAsync<Sprite>(path, {}, NewestRequest(image).Guard([&image](Asset<Sprite> sprite) {
        image.SetSprite(std::move(sprite));
        Halvane::UISafeSet::SetParentActive(&image, true);
    }));
}

void RandomSpriteAndText::SpritePath::Describe(Type<SpritePath>& type) { type.Fields(TAVRO_MEMBERS(SpritePath, Path)); }

void RandomSpriteAndText::RandomImage::Describe(Type<RandomImage>& type) {
    type.Fields(TAVRO_MEMBERS(RandomImage, TaegetImage, SpriteResource));
}

void RandomSpriteAndText::RandomText::Describe(Type<RandomText>& type) {
    type.Fields(TAVRO_MEMBERS(RandomText, TargetText, TargetRichText, TextKey));
}

void RandomSpriteAndText::Describe(Type<RandomSpriteAndText>& type) {
    type.Fields(TAVRO_MEMBERS(RandomSpriteAndText, _syncIndex, _loadAsync, _randomImage, _randomText));
}

}  // namespace Tavro::Gameplay::Core::UI
