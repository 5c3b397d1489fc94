#include "devserver/services/entry/name_service.h"

#include "records/random_name_payloads.h"

namespace Tavro::DevServer {

using Gameplay::RandomNameIds;

NameService::NameService(World& world)
    : GameService(world, SubsystemCategory::RandomNameSystem,
                  {[](int32_t, const Params&) { return RandomNameIds::Create({}, {}); }}) {
    using namespace Gameplay::RandomNameCode;
    On(ReqNames, RespNames, &NameService::Suggest).NeedsPlayer = false;
}

/// By where a part may stand in the table's first language, which is the one that the client reads for these ids.
Answer NameService::Suggest(const Request&) {
    enum Position { Anywhere, Prefix, Suffix };
    std::vector<int32_t> initials, suffixes;
    for (const auto& part : _world.Tables.NameParts.Data()) {
        if (part.Position.empty()) continue;
        if (part.Position.front() != Suffix) initials.push_back(part.ID);
        if (part.Position.front() != Prefix) suffixes.push_back(part.ID);
    }
    _world.Chance.Shuffle(initials);
    _world.Chance.Shuffle(suffixes);
    return RandomNameIds::Create(initials, suffixes);
}

}  // namespace Tavro::DevServer
