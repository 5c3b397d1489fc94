#include "engine/core/type_registry.h"
#include "screens/rooms/room_panels.h"

namespace Tavro::Gameplay::Halvane {

void RegisterRoomTypes(Engine::TypeRegistry& types) {
    types.Add<ConfirmMsgUIController, RoomItemUI, MemberItemUI, RoomItemGroup, MemberItemGroup, RoomListUIController,
              WaitingRoomUIController, PvpRoomLobbyUIManager>();
}

}  // namespace Tavro::Gameplay::Halvane
