#pragma once

#include <cstdint>
#include <vector>

#include "foundation/value.h"
#include "records/subsystem_category.h"

namespace Tavro::DevServer {

/// A request as a client's agent makes it, and the codes of what is due when it succeeds: its answer, then its events.
struct SampleRequest {
    Gameplay::SubsystemCategory Category;
    int16_t Code;
    std::vector<int16_t> Due;
    Foundation::Params Parameters;
};

/// One for every request that a player in the game can send, with ids that a new world has.
std::vector<SampleRequest> SampleRequests();

}  // namespace Tavro::DevServer
