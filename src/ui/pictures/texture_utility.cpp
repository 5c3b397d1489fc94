#include "ui/pictures/texture_utility.h"

#include "assets/loading/asset_manager.h"
#include "engine/canvas/canvas_image.h"
#include "engine/core/console.h"
#include "ui/pictures/newest_request.h"

namespace Tavro::Gameplay::Core::UI {

void TextureUtility::SetTexture(const std::string& path) {
    using Framework::AssetManager;
    AssetManager::EnsurePool(PoolName, Framework::AssetPoolType::Level);
    _currentTextureName = path;
    AssetManager::GetAssetAsync<Engine::Texture>(
        path + _textureExt, PoolName, NewestRequest(*this).Guard([this](Asset<Engine::Texture> texture) {
            Engine::Console::Current().Info("Load:{0}", texture ? _currentTextureName : std::string());
            if (!_rawImage) return;
            _rawImage->SetTexture(std::move(texture));
            _rawImage->SetColour(_changeColor);
        }));
}

void TextureUtility::Describe(Type<TextureUtility>& type) {
    type.Fields(TAVRO_MEMBERS(TextureUtility, _textureExt, _rawImage, _changeColor));
    type.Operation("SetTexture", &TextureUtility::SetTexture);
}

}  // namespace Tavro::Gameplay::Core::UI
