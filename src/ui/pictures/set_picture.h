#pragma once

#include <string>

#include "assets/factories/sprite_factory.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

using SpriteSystem::SpriteType;

// The one way to give an image a sprite that may have to be loaded. The image is switched off until the sprite is
// there, which for one that was loaded before is inside the call. The newest request of an image wins, and an image
// that is missing or destroyed is skipped.

/// An empty name only switches it off.
void SetPicture(const Ref<CanvasImage>& image, const std::string& name, SpriteType type, Action onShown = nullptr);
/// The same by a whole path with its extension, for what is of no SpriteType.
void SetPictureByPath(const Ref<CanvasImage>& image, const std::string& path, Action onShown = nullptr);

/// Empty for a value that is no element.
std::string ElementIconName(Halvane::HVElementType element);
void SetElementIcon(const Ref<CanvasImage>& image, Halvane::HVElementType element);
/// The half figure and the two elements of a deck's profession.
void SetProfessionPictures(int profession, const Ref<CanvasImage>& figure, const Ref<CanvasImage>& element1,
                           const Ref<CanvasImage>& element2);
void SetGuildBadge(const Ref<CanvasImage>& image, int badge);

}  // namespace Tavro::Gameplay::Core::UI
