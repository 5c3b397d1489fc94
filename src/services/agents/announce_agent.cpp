/*
 * Fetches announcements, holds those not yet archived, and keeps the read marks in step with them.
 * A request sends the time of the last answer, and the answer says whether its articles replace
 * the held ones. Listeners are told after either outcome.
 */
#include "services/agents/announce_agent.h"

#include "foundation/clock.h"
#include "net/realtime/payload_packing_system.h"
#include "records/subsystem_category.h"

namespace Tavro::Gameplay::Halvane {

HVAnnounceAgent::HVAnnounceAgent() : GameAgent(SubsystemCategory::HVAnnounceSystem) {
    Common::PayloadPackingSystem::TransitionToNewSystem();  // the answer carries a date-time
    // An answer that can't be read is treated as one without an update, with a default date, so
    // listeners still get the held articles.
    Handle({Values(AnnounceCode::RespRetrieve, "OnRespRetrieve", &HVAnnounceInfoDataPayloadPayloadHelper::ParsePayload,
                   &HVAnnounceAgent::OnRespRetrieve)
                .Otherwise([this] { OnRespRetrieve(false, {}, {}); })});
    _readHistory.LoadReadingHistory();
}

void HVAnnounceAgent::SendReqRetrieve(const std::string& languageCode) {
    Request(AnnounceCode::ReqRetrieve, SendAnnoucementReqCmdHelper::CreatePayload(_lastUpdateTime, languageCode),
            "[HVAnnounceAgent.SendReqRetrieve] : {0}", _lastUpdateTime);
}

void HVAnnounceAgent::OnRespRetrieve(bool isUpdate, const Foundation::DateTime& updateTime,
                                     const WireArray<ArticleData>& articles) {
    _lastUpdateTime = updateTime;
    Log().Debug("[HVAnnounceAgent.OnRespRetrieve] isUpdate:{0}, _lastUpdateTime {1}, dataArray {2}", isUpdate,
                updateTime, articles.size());
    if (isUpdate) _articleDataList = articles;
    const auto now = Foundation::Clock::Current().Now();
    // This runs without an update too, since articles held from an earlier answer may have passed
    // their archive time.
    std::erase_if(_articleDataList, [now](const ArticleData& article) { return article.ArchiveTime < now; });
    if (isUpdate) {
        // The serials are gathered after the archived articles are gone, so the read history is
        // matched against the remaining ones.
        _serialSet.clear();
        for (const auto& article : _articleDataList)
            _serialSet.insert(article.Serial);
        _readHistory.SetModifiedArticlesUnread(_articleDataList);
        _readHistory.RemoveExpiryHistories(_serialSet);
    }
    OnAnnouncementResp(_articleDataList);
}

}  // namespace Tavro::Gameplay::Halvane
