#include "engine/core/type_registry.h"
#include "screens/rooms/room_panels.h"

namespace Tavro::Gameplay::Halvane {

void RegisterRoomTypes(Engine::TypeRegistry& types) {
    types.Add<ConfirmMsgUIController>();
    types.Add<RoomItemUI>();
    types.Add<MemberItemUI>();
    types.Add<RoomItemGroup>();
    types.Add<MemberItemGroup>();
    types.Add<RoomListUIController>();
    types.Add<WaitingRoomUIController>();
    types.Add<PvpRoomLobbyUIManager>();
}

}  // namespace Tavro::Gameplay::Halvane
