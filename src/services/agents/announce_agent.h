#pragma once

#include <set>
#include <string>
#include <vector>

#include "records/announce_records.h"
#include "services/game_agent.h"
#include "services/read_history.h"

namespace Tavro::Gameplay::Halvane {

/// The announcements, and which of them the player has read. The server sends the articles only when they changed.
class HVAnnounceAgent : public GameAgent<HVAnnounceAgent> {
public:
    HVAnnounceAgent();

    void SendReqRetrieve(const std::string& languageCode);

    const std::vector<ArticleData>& ArticleDataList() const { return _articleDataList; }
    Halvane::ReadHistory& ReadHistory() { return _readHistory; }
    /// When the server last changed the articles that are held.
    Foundation::DateTime LastUpdateTime() const { return _lastUpdateTime; }
    /// There are fewer read marks than articles.
    bool HasAnyUnread() const { return std::cmp_less(_readHistory.Count(), _serialSet.size()); }

    /// After every answer, with the articles that are not archived yet.
    Foundation::Event<const std::vector<ArticleData>&> OnAnnouncementResp;

private:
    void ForgetPlayer() override {}  // the articles are for everybody, and the marks are kept for the device
    void OnRespRetrieve(bool isUpdate, const Foundation::DateTime& updateTime, const WireArray<ArticleData>& articles);

    std::vector<ArticleData> _articleDataList;
    std::set<int32_t> _serialSet;
    Halvane::ReadHistory _readHistory;
    Foundation::DateTime _lastUpdateTime;
};

}  // namespace Tavro::Gameplay::Halvane
