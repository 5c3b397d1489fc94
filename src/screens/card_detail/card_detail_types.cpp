#include "screens/card_detail/card_detail_types.h"

#include "engine/core/type_registry.h"
#include "screens/card_detail/card_detail.h"
#include "screens/card_detail/card_info_link.h"

namespace Tavro {

void RegisterCardDetailTypes(Engine::TypeRegistry& types) {
    types.Add<Gameplay::Halvane::UICardInfoHelper>();
    types.Add<Gameplay::Halvane::UICardInfoMessageHelper>();
}

}  // namespace Tavro
