#include "engine/core/type_registry.h"
#include "screens/shop/pack_info.h"
#include "screens/shop/pack_unit.h"
#include "screens/shop/shop_page.h"

namespace Tavro::Gameplay::Halvane {

void RegisterShopTypes(Engine::TypeRegistry& types) {
    types.Add<UIPackUnit>();
    types.Add<UIShopHelper>();
    types.Add<ShopTabButton>();
    types.Add<UIToShopHelper>();
    types.Add<UIPackCardUnit>();
    types.Add<UIPackCurrencyUnit>();
    types.Add<UIPackInfoHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
