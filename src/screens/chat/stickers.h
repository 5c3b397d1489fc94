#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/canvas_image.h"
#include "engine/core/scene_event.h"
#include "ui/pictures/random_sprite_and_text.h"

namespace Tavro::Gameplay::Halvane {

bool IsStickerMessage(std::string_view message);
/// The picture that a sticker message names; empty unless that is a plain path inside the game's content.
std::string StickerPicturePath(std::string_view message);
/// In the background or at once. The image stays empty when there is no such picture.
void ShowStickerPicture(const Engine::Ref<Engine::CanvasImage>& image, const std::string& path, bool isAsync);

using SpritePath = Core::UI::RandomSpriteAndText::SpritePath;

/// A sticker to pick.
class StickerUnit : public Engine::Component {
public:
    /// With the picture's path, without its extension.
    Engine::SceneEvent<std::string> OnClick;

    void Show(const SpritePath& sticker);
    void OnStickerClick() { OnClick(_spriteResource.Path); }

    static void Describe(Engine::Type<StickerUnit>& type);

private:
    void OnCreate() override { Show(_spriteResource); }

    SpritePath _spriteResource;
    Engine::Ref<Engine::CanvasImage> _sticker;
    bool _isLoadAsync = false;
};

/// A row of stickers with several pages.
class StickerSelector : public Engine::Component {
public:
    struct StickerGroup {
        std::vector<SpritePath> SpriteResource;

        static void Describe(Engine::Type<StickerGroup>& type);
    };

    std::vector<StickerGroup> StickerGroupList;

    /// After the last page comes the first.
    void TurnPage();

    static void Describe(Engine::Type<StickerSelector>& type);

private:
    void OnStart() override { ShowPage(); }
    void ShowPage();

    std::vector<Engine::Ref<StickerUnit>> _stickers;
    size_t _page = 0;
};

}  // namespace Tavro::Gameplay::Halvane
