/*
 * Lists a player's head icons, marks them as read and stores which one is selected, all on the
 * record behind request.Me().
 */
#include "devserver/services/lobby/head_icon_service.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

HeadIconService::HeadIconService(World& world)
    : GameService(world, SubsystemCategory::HVHeadIconSystem, Acks::Plain<HVHeadIconAck>()) {
    using namespace HeadIconCode;
    On(ReqRetrieve, RespRetrieve, &HeadIconService::Retrieve);
    On(ReqRead, RespRead, &HeadIconService::Read);
    On(ReqSelect, RespSelect, &HeadIconService::Select);
}

Answer HeadIconService::Retrieve(const Request& request) {
    request.Then(HeadIconCode::EventRetrieve, PayloadOf(HVHeadIconListInfoData{request.Me().HeadIcons}));
    return {};
}

Answer HeadIconService::Read(const Request& request) {
    // Reading takes no id: one request marks the whole list.
    for (auto& icon : request.Me().HeadIcons)
        icon.Read = true;
    return {};
}

Answer HeadIconService::Select(const Request& request) {
    const auto id = request.Read<HVHeadIconPayload::HeadIconId, int32_t>();
    // An icon missing from the player's list is refused, so the stored selection is one the player
    // held when choosing.
    if (!FindEntry(request.Me().HeadIcons, &HVHeadIconInfoData::HeadIconId, id)) return HVHeadIconAck::InvalidIconId;
    request.Me().Progress.SelectedHeadIconId = id;
    return {};
}

}  // namespace Tavro::DevServer
