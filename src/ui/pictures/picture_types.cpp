#include "engine/core/type_registry.h"
#include "ui/pictures/random_sprite_and_text.h"
#include "ui/pictures/texture_utility.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterPictureTypes(Engine::TypeRegistry& types) { types.Add<RandomSpriteAndText, TextureUtility>(); }

}  // namespace Tavro::Gameplay::Core::UI
