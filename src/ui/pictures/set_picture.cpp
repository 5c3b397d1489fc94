#include "ui/pictures/set_picture.h"

#include <vector>

#include "engine/canvas/canvas_image.h"
#include "ui/game_system_config.h"
#include "ui/pictures/newest_request.h"

namespace Tavro::Gameplay::Core::UI {

using SpriteSystem::SpriteConfig;

namespace {

/// Begins a request, and gives what takes its sprite.
auto Receiver(CanvasImage& image, Action onShown) {
    image.SetEnabled(false);
    return NewestRequest(image).Guard([&image, onShown = std::move(onShown)](Asset<Sprite> sprite) {
        if (!sprite) return;
        image.SetSprite(std::move(sprite));
        image.SetEnabled(true);
        onShown.Notify();
    });
}

std::string NameAt(const std::vector<std::string>& names, int index) {
    return index >= 0 && std::cmp_less(index, names.size()) ? names[static_cast<size_t>(index)] : std::string();
}

}  // namespace

void SetPicture(const Ref<CanvasImage>& image, const std::string& name, SpriteType type, Action onShown) {
    if (!image) return;
    const auto receiver = Receiver(*image, std::move(onShown));
    if (!name.empty()) SpriteSystem::SpriteFactory::GetSprite(SpriteConfig::Instance().GetPath(name, type), receiver);
}

void SetPictureByPath(const Ref<CanvasImage>& image, const std::string& path, Action onShown) {
    if (!image) return;
    const auto receiver = Receiver(*image, std::move(onShown));
    if (!path.empty()) Utility::SpriteLoadUtility::LoadSprite(path, receiver);
}

std::string ElementIconName(Halvane::HVElementType element) {
    return NameAt(SpriteConfig::Instance().FixedElementIcon, static_cast<int>(element) - 1);
}

void SetElementIcon(const Ref<CanvasImage>& image, Halvane::HVElementType element) {
    SetPicture(image, ElementIconName(element), SpriteType::ElementIcon);
}

void SetProfessionPictures(int profession, const Ref<CanvasImage>& figure, const Ref<CanvasImage>& element1,
                           const Ref<CanvasImage>& element2) {
    const auto* known =
        Halvane::GameSystemConfig::Instance().GetProfessionElement(static_cast<Halvane::HVProfession>(profession));
    const Halvane::ProfessionElement shown = known ? *known : Halvane::ProfessionElement();
    SetPicture(figure, shown.HalfImage, SpriteType::Character);
    SetElementIcon(element1, shown.Element1);
    SetElementIcon(element2, shown.Element2);
}

void SetGuildBadge(const Ref<CanvasImage>& image, int badge) {
    SetPicture(image, NameAt(SpriteConfig::Instance().FixedGuildBadgeIcon, badge), SpriteType::GuildBadge);
}

}  // namespace Tavro::Gameplay::Core::UI
