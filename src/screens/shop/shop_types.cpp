/*
 * Enters the shop's page, tiles, tab button and info helper in the engine's type registry with one
 * call.
 */
#include "engine/core/type_registry.h"
#include "screens/shop/pack_info.h"
#include "screens/shop/pack_unit.h"
#include "screens/shop/shop_page.h"

namespace Tavro::Gameplay::Halvane {

void RegisterShopTypes(Engine::TypeRegistry& types) {
    types.Add<UIPackUnit, UIShopHelper, ShopTabButton, UIToShopHelper, UIPackCardUnit, UIPackCurrencyUnit,
              UIPackInfoHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
