#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/canvas/toggle.h"
#include "screens/leaderboard/leader_lists.h"
#include "screens/leaderboard/leaderboard_provider.h"

namespace Tavro::Gameplay::Halvane {

/// The leaderboard screen. Whatever the player chooses becomes tasks in a queue, which has one request out at a time.
class UILeaderBoardHelper : public Engine::Component {
public:
    void StartRetrieveRankScoreBoard(bool isLastSeason);
    void StartRetrieveWinCountBoard(bool isLastSeason, HVProfession profession);
    void StartQueryPlayerInfo(int64_t playerId, int32_t rank);
    size_t NumberOfTasks() const { return _dataProvider->Gate().NumberOfTasks(); }
    void ForceStopRetrieve() { _dataProvider->Gate().DropTasks(); }

    static void Describe(Engine::Type<UILeaderBoardHelper>& type);

private:
    void OnCreate() override;
    void OnDestroy() override;

    void ShowSeasonTime(UILeaderBoardInfoBase& panel, bool isLastSeason);
    void StartRetrieveMultiDataHandler(const std::vector<RequestGate::Task>& tasks);
    /// Shows what the provider holds once a request has ended in whichever way, unless the screen is going.
    RequestGate::Callback OnRetrieveDataCallBack(std::function<void()> show);

    Engine::Ref<UILeaderBoardDataProvider> _dataProvider;
    Engine::Ref<UIScrollRankScoreGroupHelper> _rankScoreScroll;
    Engine::Ref<UIScrollWinCountGroupHelper> _winCountScroll;
    Engine::Ref<UIRankScoreBoardInfoHelper> _rankScorePlayer;
    Engine::Ref<UIWinCountBoardInfoHelper> _winCountPlayer;
    std::string _playerInfoSceneName;
    // What the player has chosen last: whether it is the last season's, and whose wins. Only that is shown.
    bool _chosenScores = false;
    std::pair<bool, HVProfession> _chosenWins;
    bool _isGoing = false;
};

struct ProfessionToggleObject {
    Engine::Ref<Engine::Toggle> UIToggle;
    HVProfession Profession = HVProfession::SwordMan;

    static void Describe(Engine::Type<ProfessionToggleObject>& type);
};

/// Remembers the seasons and the profession that the player chose, and asks for their boards.
class UILeaderBoardEventHelper : public Engine::Component {
public:
    void RetrieveRankScoreBoard() { _uiHelper->StartRetrieveRankScoreBoard(_isLastSeasonRankScore); }
    void RetrieveWinCountBoard() { _uiHelper->StartRetrieveWinCountBoard(_isLastSeasonWinCount, _focusProfession); }
    void OnClickRankScoreSeasonButton(bool isLastSeason);
    void OnClickWinCountSeasonButton(bool isLastSeason);
    void OnClickWinCountProfessionButton(HVProfession profession);

    static void Describe(Engine::Type<UILeaderBoardEventHelper>& type);

private:
    void OnStart() override;
    void OnWinCountTab(bool isOn) { isOn ? RetrieveWinCountBoard() : RetrieveRankScoreBoard(); }

    std::vector<ProfessionToggleObject> _professionToggles;
    Engine::Ref<UILeaderBoardHelper> _uiHelper;
    bool _isLastSeasonRankScore = false, _isLastSeasonWinCount = false;
    HVProfession _focusProfession = HVProfession::SwordMan;
};

}  // namespace Tavro::Gameplay::Halvane
