/*
 * Adds the card detail's two component types to the engine's type registry in a single call.
 */
#include "engine/core/type_registry.h"
#include "screens/card_detail/card_detail.h"
#include "screens/card_detail/card_info_link.h"

namespace Tavro::Gameplay::Halvane {

void RegisterCardDetailTypes(Engine::TypeRegistry& types) { types.Add<UICardInfoHelper, UICardInfoMessageHelper>(); }

}  // namespace Tavro::Gameplay::Halvane
