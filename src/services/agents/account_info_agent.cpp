/*
 * Exchanges account values with the server and passes them on through events, without keeping a
 * copy. Requests go out as commands; the answers are routed by command code to handlers that parse
 * the payload and raise the matching event. Bulk answers, single changes and a changed hero all
 * end in the same refresh events, so a listener needs one path for them. A payload that can't be
 * parsed is logged and raises nothing.
 */
#include "services/agents/account_info_agent.h"

#include <utility>

#include "foundation/log.h"
#include "records/subsystem_category.h"

namespace Tavro::Gameplay::Core::PlayerAccount {

using namespace Foundation;
using namespace Common;
using Framework::IServerPeer;

AccountInfoAgent::AccountInfoAgent(std::shared_ptr<ServiceSystem::GameServicePeer> gameServicePeer)
    : GameServicePeerAgent(std::move(gameServicePeer), SubsystemCategory::PlayerManager) {
    // Maps each command code to its handler. A new answer needs an entry here besides its method.
    Initialize({{PlayerInfoDataPropLongCmdHelper::Code, {this, &AccountInfoAgent::OnPlayerInfoLong}},
                {PlayerInfoDataPropStringCmdHelper::Code, {this, &AccountInfoAgent::OnPlayerInfoString}},
                {GetPlayerInfoRequestRespCmdHelper::Code, {this, &AccountInfoAgent::OnGetPlayerInfoResponse}},
                {ChangePresentHeroRespCmdHelper::Code, {this, &AccountInfoAgent::OnChangeHero}},
                {CheckServerTimeRespCmdHelper::Code, {this, &AccountInfoAgent::OnCheckTime}}});
}

void AccountInfoAgent::SendPlayerInfoRequest() {
    // The list is built from the enumeration, so a property added there is requested without a
    // change here. The payload takes the ids as 16-bit numbers.
    std::vector<int16_t> everyLong;
    for (const auto& property : EnumEntries<PlayerInfoDataPropertyLongType>())
        everyLong.push_back(static_cast<int16_t>(property.Value));
    const auto name = static_cast<int16_t>(PlayerInfoDataPropertyStringType::PlayerName);
    SendCommand(GetPlayerInfoRequestReqCmdHelper::Code,
                GetPlayerInfoRequestReqCmdHelper::CreatePayload(everyLong, {name}));
    // The time has a command of its own and comes back through OnCheckTime, apart from the values.
    SendTimeRequest();
}

// This request has no payload, and its code is kept with the helper of the response.
void AccountInfoAgent::SendTimeRequest() { SendCommand(CheckServerTimeRespCmdHelper::RequestCode, std::nullopt); }

void AccountInfoAgent::SendChangeHeroRequest(int32_t heroID) {
    SendCommand(ChangePresentHeroReqCmdHelper::Code, ChangePresentHeroReqCmdHelper::CreatePayload(heroID));
}

void AccountInfoAgent::OnPlayerInfoLong(IServerPeer&, const Params& parameters) {
    PlayerInfoDataPropertyLongType property{};
    int16_t subIndex = 0;
    int64_t value = 0;
    if (PlayerInfoDataPropLongCmdHelper::ParsePayload(parameters, property, subIndex, value)) {
        // The sub-index is parsed but not passed on, so listeners can't tell values of one
        // property apart by it.
        LongInfoRefresh(property, value);
    } else {
        ShareLogger::Instance().Error("[AccountAgent.OnPlayerInfoLong] ParsePayload Fail, Please Check...");
    }
}

void AccountInfoAgent::OnPlayerInfoString(IServerPeer&, const Params& parameters) {
    PlayerInfoDataPropertyStringType property{};
    int16_t subIndex = 0;
    std::string value;
    if (PlayerInfoDataPropStringCmdHelper::ParsePayload(parameters, property, subIndex, value)) {
        StringInfoRefresh(property, value);
    } else {
        ShareLogger::Instance().Error("[AccountAgent.OnPlayerInfoString] ParsePayload Fail, Please Check...");
    }
}

void AccountInfoAgent::OnGetPlayerInfoResponse(IServerPeer&, const Params& parameters) {
    std::optional<LongInfoTable> longs;
    std::optional<StringInfoTable> strings;
    if (!GetPlayerInfoRequestRespCmdHelper::ParsePayload(parameters, longs, strings)) {
        ShareLogger::Instance().Error("[AccountAgent.OnGetPlayerInfoResponse] ParsePayload Fail, Please Check...");
        return;
    }
    // The reference turns null when a listener destroys this agent during a refresh. It is tested
    // after each long value, before the loop or the name below touches a member again.
    const Ref<AccountInfoAgent> self(this);  // whoever hears of a value may have no more use for this agent
    // Either table may be absent from a valid answer, and is then skipped without an error.
    if (longs) {
        for (const auto& entry : EnumEntries<PlayerInfoDataPropertyLongType>()) {
            const auto property = static_cast<PlayerInfoDataPropertyLongType>(entry.Value);
            LongInfoRefresh(property, (*longs)[property]);
            if (!self) return;
        }
    }
    if (strings) {
        const auto name = PlayerInfoDataPropertyStringType::PlayerName;
        StringInfoRefresh(name, (*strings)[name]);
    }
}

void AccountInfoAgent::OnChangeHero(IServerPeer&, const Params& parameters) {
    bool isSuccessful = false;
    int32_t heroId = 0;
    if (!ChangePresentHeroRespCmdHelper::ParsePayload(parameters, isSuccessful, heroId)) {
        ShareLogger::Instance().Error("[AccountAgent.OnChangeHero] ParsePayload Fail, Please Check...");
    } else if (isSuccessful) {
        // An accepted change is announced like any other long value. A refusal raises no event, so
        // listeners keep the hero they had.
        LongInfoRefresh(PlayerInfoDataPropertyLongType::PresentHeroID, heroId);
    }
}

void AccountInfoAgent::OnCheckTime(IServerPeer&, const Params& parameters) {
    int64_t time = 0;
    if (CheckServerTimeRespCmdHelper::ParsePayload(parameters, time)) {
        CheckTimeResponse(time);
    } else {
        ShareLogger::Instance().Error("[AccountAgent.OnCheckTime] ParsePayload Fail, Please Check...");
    }
}

}  // namespace Tavro::Gameplay::Core::PlayerAccount
