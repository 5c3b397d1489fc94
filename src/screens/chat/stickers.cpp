/*
 * Tells sticker messages from text, turns them into picture paths and shows the pictures, both in
 * the chat and in the selector. A clicked sticker gives its path without extension; a message
 * carries that path behind a keyword, and StickerPicturePath takes the keyword off and adds
 * ".png".
 */
#include "screens/chat/stickers.h"

#include "assets/loading/asset_manager.h"
#include "engine/core/type_registry.h"
#include "services/chat/chat_managers.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

bool IsStickerMessage(std::string_view message) {
    return message.find(ChatManager::StickerKeyword) != std::string_view::npos;
}

std::string StickerPicturePath(std::string_view message) {
    constexpr size_t longest = 128;
    constexpr std::string_view plain = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-/";
    if (!IsStickerMessage(message)) return {};
    const std::string_view path = message.substr(ChatManager::StickerKeyword.size());
    // The dot is not among the allowed characters, so a path can neither climb with ".." nor bring
    // its own extension. After the keyword, "pets/cat_01" gives "pets/cat_01.png", while "../cat"
    // and "/cat" give an empty path.
    if (path.empty() || path.size() > longest || path.front() == '/' || path.find_first_not_of(plain) != path.npos)
        return {};
    return std::string(path) + ".png";
}

void ShowStickerPicture(const Engine::Ref<Engine::CanvasImage>& image, const std::string& path, bool isAsync) {
    Core::UI::SetPictureByPath(image, isAsync ? path : "");
    if (isAsync || !image || path.empty()) return;
    image->SetSprite(Framework::AssetManager::GetAsset<Engine::Sprite>(path, {}));
    // When no sprite was loaded, the image is switched off.
    image->SetEnabled(static_cast<bool>(image->Sprite()));
}

void StickerUnit::Show(const SpritePath& sticker) {
    _spriteResource = sticker;
    // An empty path must stay empty, or ".png" alone would be looked up as a picture.
    ShowStickerPicture(_sticker, sticker.Path.empty() ? "" : sticker.Path + ".png", _isLoadAsync);
}

void StickerUnit::Describe(Engine::Type<StickerUnit>& type) {
    using Self = StickerUnit;
    type.Fields(TAVRO_MEMBERS(Self, OnClick, _spriteResource, _sticker, _isLoadAsync));
    type.Operation("OnStickerClick", &Self::OnStickerClick);
}

void StickerSelector::StickerGroup::Describe(Engine::Type<StickerGroup>& type) {
    type.Fields(TAVRO_MEMBERS(StickerGroup, SpriteResource));
}

void StickerSelector::TurnPage() {
    // With three pages this goes 0, 1, 2 and back to 0; without any groups it stays 0.
    _page = _page + 1 < StickerGroupList.size() ? _page + 1 : 0;
    ShowPage();
}

void StickerSelector::ShowPage() {
    const auto stickers = StickerGroupList.empty() ? std::vector<SpritePath>() : StickerGroupList[_page].SpriteResource;
    for (size_t i = 0; i < _stickers.size(); ++i) {
        // Units beyond the page's stickers are hidden, and stickers beyond the units are not
        // shown: of eight stickers, six units show the first six.
        UISafeSet::SetActive(_stickers[i], i < stickers.size());
        if (i < stickers.size()) _stickers[i]->Show(stickers[i]);
    }
}

void StickerSelector::Describe(Engine::Type<StickerSelector>& type) {
    type.Fields(TAVRO_MEMBERS(StickerSelector, StickerGroupList, _stickers));
    type.Operation("TurnPage", &StickerSelector::TurnPage);
}

}  // namespace Tavro::Gameplay::Halvane
