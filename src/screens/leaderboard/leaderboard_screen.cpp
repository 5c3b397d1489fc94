/*
 * Turns the choices of season and profession into requests to the data provider and shows what
 * comes back. UILeaderBoardEventHelper keeps the current choices and reacts to toggles and
 * buttons; UILeaderBoardHelper shows what is already known and queues the rest on the provider's
 * gate. The callbacks carry no data: they read the provider when they run. Those for boards first
 * compare the choice they were made for with the latest one, so a late answer does not cover a
 * newer board.
 */
#include "screens/leaderboard/leaderboard_screen.h"

#include <utility>

#include "engine/core/game.h"
#include "foundation/log.h"
#include "screens/social/player_info_link.h"

namespace Tavro::Gameplay::Halvane {

void UILeaderBoardHelper::OnCreate() {
    _dataProvider->Init();
    _rankScoreScroll->OnClickUnit.Add(this, &UILeaderBoardHelper::StartQueryPlayerInfo);
    _winCountScroll->OnClickUnit.Add(this, &UILeaderBoardHelper::StartQueryPlayerInfo);
}

void UILeaderBoardHelper::OnDestroy() {
    // Must be set before Release, which fails the request under way and so runs its callback while
    // the widgets are being torn down.
    _isGoing = true;
    if (_dataProvider && !Engine::Game::Current().IsQuitting()) _dataProvider->Release();
}

void UILeaderBoardHelper::ShowSeasonTime(UILeaderBoardInfoBase& panel, bool isLastSeason) {
    // The text is worked out once per season and then reused. After a failed lookup it is still
    // empty, so the next visit tries again.
    if (_dataProvider->GetArenaSeasonTimeInfo(isLastSeason).empty()) _dataProvider->QueryArenaSeasonTime(isLastSeason);
    panel.SetSeasonTimeInfo(_dataProvider->GetArenaSeasonTimeInfo(isLastSeason));
}

void UILeaderBoardHelper::StartRetrieveRankScoreBoard(bool isLastSeason) {
    // Set before anything is queued, because showBoard and showOwn check it when they run. If the
    // player goes from this season to the last one, the callbacks of the first choice then do
    // nothing.
    _chosenScores = isLastSeason;
    ShowSeasonTime(*_rankScorePlayer, isLastSeason);
    const auto showBoard = [=, this] {
        if (_chosenScores == isLastSeason) _rankScoreScroll->Show(_dataProvider->GetRankScoreList(isLastSeason));
    };
    const auto showOwn = [=, this] {
        if (_chosenScores != isLastSeason) return;
        _rankScorePlayer->SetPlayerInfoData(_dataProvider->GetPlayerRankScore(isLastSeason, /*alwaysNoneNull=*/true),
                                            _dataProvider->GetRankScoreList(isLastSeason));
    };
    const auto askBoard = [=, this] {
        _dataProvider->RetrieveRankScoreList(isLastSeason, OnRetrieveDataCallBack(showBoard));
    };
    const auto askOwn = [=, this] {
        // A score already known costs no request. The lookup here leaves alwaysNoneNull off, as it
        // would otherwise never report the score as missing.
        if (_dataProvider->GetPlayerRankScore(isLastSeason)) return showOwn();
        _dataProvider->RetrieveRankScorePlayerData(isLastSeason, OnRetrieveDataCallBack(showOwn));
    };
    showOwn();  // as far as it is known
    _rankScoreScroll->Wait->Begin();
    // The board is listed first because showOwn takes the player's place from it; asked the other
    // way round, the own row could be filled before the board is there.
    StartRetrieveMultiDataHandler({askBoard, askOwn});
}

void UILeaderBoardHelper::StartRetrieveWinCountBoard(bool isLastSeason, HVProfession profession) {
    // Season and profession count together: a change of either one makes the callbacks of the
    // earlier choice stale.
    const std::pair choice(isLastSeason, profession);
    _chosenWins = choice;
    ShowSeasonTime(*_winCountPlayer, isLastSeason);
    const auto showBoard = [=, this] {
        if (_chosenWins == choice) _winCountScroll->Show(_dataProvider->GetWinCountList(isLastSeason, profession));
    };
    const auto showOwn = [=, this] {
        if (_chosenWins != choice) return;
        _winCountPlayer->SetPlayerInfoData(
            _dataProvider->GetPlayerWinCount(isLastSeason, profession, /*alwaysNoneNull=*/true),
            _dataProvider->GetWinCountList(isLastSeason, profession));
    };
    const auto askBoard = [=, this] {
        _dataProvider->RetrieveWinCountList(isLastSeason, profession, OnRetrieveDataCallBack(showBoard));
    };
    const auto askOwn = [=, this] {
        if (_dataProvider->GetPlayerWinCount(isLastSeason, profession)) return showOwn();
        // One answer covers all professions, so after it a switch of profession within the same
        // season can be served without asking again.
        _dataProvider->RetrieveWinCountPlayerData(isLastSeason, OnRetrieveDataCallBack(showOwn));
    };
    showOwn();  // as far as it is known
    _winCountScroll->Wait->Begin();
    StartRetrieveMultiDataHandler({askBoard, askOwn});
}

void UILeaderBoardHelper::StartQueryPlayerInfo(int64_t playerId, int32_t rank) {
    const auto show = [=, this] {
        if (const auto* profile = _dataProvider->GetPlayerOnQueryInfoData(playerId))
            ShowPlayerInfo(_playerInfoSceneName, *profile, rank, /*guildId=*/0);
    };
    // A profile fetched earlier is shown at once. After a failed query show finds no profile and
    // opens nothing.
    if (_dataProvider->GetPlayerOnQueryInfoData(playerId)) return show();
    StartRetrieveMultiDataHandler(
        {[=, this] { _dataProvider->QueryPlayerInfo(playerId, OnRetrieveDataCallBack(show)); }});
}

void UILeaderBoardHelper::StartRetrieveMultiDataHandler(const std::vector<RequestGate::Task>& tasks) {
    // Only a note in the log: the new tasks are queued behind the unfinished ones all the same.
    if (NumberOfTasks() > 0)
        Foundation::ShareLogger::Instance().Warn("[UILeaderBoardHelper.StartRetrieveData] Unfinished works: {0}",
                                                 NumberOfTasks());
    _dataProvider->Gate().Enqueue(tasks);
}

RequestGate::Callback UILeaderBoardHelper::OnRetrieveDataCallBack(std::function<void()> show) {
    // The outcome is ignored on purpose: after a failure show still runs, and a board that has not
    // come reaches the list as null, which ends its waiting state.
    return {this, [this, show = std::move(show)](bool) {
                if (!_isGoing) show();
            }};
}

void UILeaderBoardHelper::Describe(Engine::Type<UILeaderBoardHelper>& type) {
    using Self = UILeaderBoardHelper;
    type.Required(
        TAVRO_MEMBERS(Self, _dataProvider, _rankScoreScroll, _winCountScroll, _rankScorePlayer, _winCountPlayer));
    type.Fields(TAVRO_MEMBERS(UILeaderBoardHelper, _playerInfoSceneName));
}

void ProfessionToggleObject::Describe(Engine::Type<ProfessionToggleObject>& type) {
    type.Fields(TAVRO_MEMBERS(ProfessionToggleObject, UIToggle, Profession));
}

void UILeaderBoardEventHelper::OnStart() {
    for (const ProfessionToggleObject& choice : _professionToggles) {
        if (!choice.UIToggle) continue;
        // A switch also reports the toggle that goes off, so only the one going on loads a board.
        // The profession is copied into the handler, which outlives the loop variable.
        choice.UIToggle->OnValueChanged.Add(this, [this, profession = choice.Profession](bool isOn) {
            if (isOn) OnClickWinCountProfessionButton(profession);
        });
    }
    RetrieveRankScoreBoard();
}

void UILeaderBoardEventHelper::OnClickRankScoreSeasonButton(bool isLastSeason) {
    // Each board remembers its own season, so changing it here leaves the win count board's choice
    // alone.
    _isLastSeasonRankScore = isLastSeason;
    RetrieveRankScoreBoard();
}

void UILeaderBoardEventHelper::OnClickWinCountSeasonButton(bool isLastSeason) {
    _isLastSeasonWinCount = isLastSeason;
    RetrieveWinCountBoard();
}

void UILeaderBoardEventHelper::OnClickWinCountProfessionButton(HVProfession profession) {
    _focusProfession = profession;
    RetrieveWinCountBoard();
}

void UILeaderBoardEventHelper::Describe(Engine::Type<UILeaderBoardEventHelper>& type) {
    using Self = UILeaderBoardEventHelper;
    type.Required(TAVRO_MEMBERS(Self, _uiHelper));
    type.Fields(TAVRO_MEMBERS(Self, _professionToggles));
    // These operations can be called by name. The profession handler is not among them, as OnStart
    // connects it to the toggles directly.
    type.Operation("RetrieveRankScoreBoard", &Self::RetrieveRankScoreBoard);
    type.Operation("RetrieveWinCountBoard", &Self::RetrieveWinCountBoard);
    type.Operation("OnWinCountTab", &Self::OnWinCountTab);
    type.Operation("OnClickRankScoreSeasonButton", &Self::OnClickRankScoreSeasonButton);
    type.Operation("OnClickWinCountSeasonButton", &Self::OnClickWinCountSeasonButton);
}

}  // namespace Tavro::Gameplay::Halvane
