/*
 * Gives each room a component with one operation, which sets that room's own flag on the game
 * flow's controller. Describe registers the operation by name.
 */
#include "services/room_entries.h"

#include "engine/core/type_registry.h"
#include "flow/machine/game_flow.h"

namespace Tavro::Gameplay::Halvane {

void EnterBroadcastRoomHelper::EnterBroadcastRoom(bool enter) {
    // Without a controller the switch does nothing, and the wish isn't kept for later.
    if (const auto flow = GameFlow::Controller()) flow->SetBool(GameFlow::EnterBroadcastRoom, enter);
}

void EnterBroadcastRoomHelper::Describe(Engine::Type<EnterBroadcastRoomHelper>& type) {
    // What refers to the operation by this text has to change along with it.
    type.Operation("EnterBroadcastRoom", &EnterBroadcastRoomHelper::EnterBroadcastRoom);
}

void EnterMatchRoomHelper::EnterMatchRoom(bool enter) {
    if (const auto flow = GameFlow::Controller()) flow->SetBool(GameFlow::EnterMatchRoom, enter);
}

void EnterMatchRoomHelper::Describe(Engine::Type<EnterMatchRoomHelper>& type) {
    type.Operation("EnterMatchRoom", &EnterMatchRoomHelper::EnterMatchRoom);
}

void EnterTVRoomHelper::EnterTVRoom(bool enter) {
    if (const auto flow = GameFlow::Controller()) flow->SetBool(GameFlow::EnterTVRoom, enter);
}

void EnterTVRoomHelper::Describe(Engine::Type<EnterTVRoomHelper>& type) {
    type.Operation("EnterTVRoom", &EnterTVRoomHelper::EnterTVRoom);
}

}  // namespace Tavro::Gameplay::Halvane
