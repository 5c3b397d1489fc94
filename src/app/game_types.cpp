/*
 * Passes one type registry to the framework and then to eight rooms of the game, so that a single
 * call registers all their types; a further room needs its own line here.
 */
#include "app/game_types.h"

#include "art/art_types.h"
#include "assets/assets_types.h"
#include "battle/session/battle_types.h"
#include "flow/flow_types.h"
#include "framework/framework.h"
#include "media/media_types.h"
#include "screens/screens_types.h"
#include "services/services_types.h"
#include "ui/ui_types.h"

namespace Tavro {

void RegisterGameTypes(Engine::TypeRegistry& types) {
    Framework::RegisterFrameworkTypes(types);
    RegisterAssetsTypes(types);
    RegisterArtTypes(types);
    RegisterMediaTypes(types);
    RegisterUITypes(types);
    RegisterFlowTypes(types);
    RegisterServicesTypes(types);
    RegisterBattleTypes(types);
    RegisterScreensTypes(types);
}

}  // namespace Tavro
