#include "services/login/older/random_naming.h"

#include "foundation/log.h"
#include "records/random_name_payloads.h"
#include "tables/account_rows.h"
#include "ui/random_name_system.h"

namespace Tavro::Gameplay {

using Foundation::ShareLogger;

bool RandomNameResponsePayload::Parse(const Foundation::Params& payload, std::vector<int32_t>& initialIds,
                                      std::vector<int32_t>& suffixIds) {
    if (RandomNameIds::Parse(payload, initialIds, suffixIds)) return true;
    initialIds.clear();
    ShareLogger::Instance().Error("[RandomNamesResponsePayload.Parse] initialIds parse failed");
    return false;
}

namespace Core::PlayerCreate {

RandomNamingProtocolAgent::RandomNamingProtocolAgent(SubsystemCategory category) : ServerAgentBase(category) {
    _handlerDict[RandomNameCode::RespNames] = {this, &RandomNamingProtocolAgent::OnRandomNamesResponse};
}

void RandomNamingProtocolAgent::RandomNamesRequest(Callback callback) {
    _callback = std::move(callback);
    SendCommand(RandomNameCode::ReqNames, std::nullopt);
}

void RandomNamingProtocolAgent::OnRandomNamesResponse(Framework::IServerPeer&, const Foundation::Params& parameters) {
    std::vector<int32_t> initialIds, suffixIds;
    if (!RandomNameResponsePayload::Parse(parameters, initialIds, suffixIds))
        return ShareLogger::Instance().Error("[GameServerAgent.OnRandomNamesResponse] Parse Failed");
    std::exchange(_callback, nullptr).Notify(initialIds, suffixIds);
}

std::string RandomNamingHelper::GetRNGName(RandomNameType) {
    return NameSystem::RandomNameSystem().GenerateName(NameSystem::NameLocalization::ChineseTraditional,
                                                       NameSystem::NameType::All);
}

std::string RandomNamingHelper::GetRandomNamingData(const std::vector<int32_t>& ids, int32_t index) {
    if (index < 0 || index >= std::ssize(ids)) {
        ShareLogger::Instance().Error("ID index [{0}] is out of range.", index);
        return {};
    }
    const auto* table = AttributeData::RandomNameSoParser::Instance();
    const auto* row = table ? table->TryGetData(ids[index]) : nullptr;
    if (row && !row->Name.empty()) return row->Name.front();
    ShareLogger::Instance().Error("RandomNamingData of key [{0}] is missing.", ids[index]);
    return {};
}

}  // namespace Core::PlayerCreate
}  // namespace Tavro::Gameplay
