/*
 * Drives the lobby's daily and grid rewards: their icons, countdowns, tips and claims.
 * OnMiscInfoCallback is the hub, which copies end times and counts from the agent's record, works
 * out what is ready, and redraws both rewards. It runs when the parameters have loaded, when the
 * record or the server's clock arrives, and when a countdown reaches zero. A click goes through
 * Press, which either lets the claim be sent or opens a tip; the answer comes back to
 * OnRespReward. A separate listener shows the pack when no lobby panel exists to do it.
 */
#include "screens/lobby/home_panel.h"

#include "engine/input/input.h"
#include "flow/scenes/additive_scenes.h"
#include "framework/debug_logger.h"
#include "framework/delay_do_helper.h"
#include "screens/lobby/entry_checks.h"
#include "screens/lobby/lobby_reminders.h"
#include "screens/rewards/reward_show.h"
#include "services/agents/misc_data_agent.h"
#include "tables/battle_rows.h"
#include "tables/parameters.h"
#include "ui/dialog/ask.h"
#include "ui/view/ui_message_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// Opens a pack whose answer comes when the player has left the lobby, as for the story.
struct FreePackOnTheWay : Foundation::Tracked {
    FreePackOnTheWay() {
        auto& agent = HVMiscDataAgent::Instance();
        for (auto* answer : {&agent.DailyRewardCallback, &agent.GridRewardCallback}) {
            answer->Add(this, [](HVMiscDataAck ack) {
                // While a UILobbyHelper exists, its own OnRespReward reacts to the answer, so this
                // listener stays out of the way and the reward isn't shown twice.
                const bool isInLobby = Engine::Game::Current().Scenes.FindFirst<UILobbyHelper>() != nullptr;
                if (ack == HVMiscDataAck::Success && !isInLobby) RewardShow::Play({.Pack = true});
            });
        }
    }
};

}  // namespace

// Rounds up to whole minutes: 59 s gives (59 + 59) / 60 = 1, so "00:01", and 60 s gives the same.
// Hours wrap at 24, so exactly one day reads "00:00".
std::string CountdownText(Foundation::TimeSpan remaining) {
    const int64_t minutes = (remaining.Ticks / Foundation::TimeSpan::PerSecond + 59) / 60;
    return Foundation::Format("{0:D2}:{1:D2}", minutes / 60 % 24, minutes % 60);
}

void UILobbyHelper::OnStart() {
    for (const Part& animation : {_dailyResetTween, _dailyReadyTween, _gridResetTween, _gridReadyTween})
        UISafeSet::SetActive(animation, false);
    // Loading may finish after the panel has been destroyed, so the callback holds a reference
    // that it can test, not a bare this. It redraws because the grid's fullness and its fill
    // depend on _gridMax.
    AttributeData::ParameterSoParser::LoadSO([self = Engine::Ref<UILobbyHelper>(this)] {
        if (!self) return;
        self->TryGetGridRewardParams();
        self->OnMiscInfoCallback();
    });
    auto& agent = HVMiscDataAgent::Instance();
    agent.MiscInfoDataCallback.Add(this, &UILobbyHelper::OnMiscInfoCallback);
    agent.OnServerClock.Add(this, &UILobbyHelper::OnMiscInfoCallback);
    agent.DailyRewardCallback.Add(this, &UILobbyHelper::OnRespReward);
    agent.GridRewardCallback.Add(this, &UILobbyHelper::OnRespGridReward);
    Engine::Game::Current().System<FreePackOnTheWay>();
    for (const auto& button : {_dailyButton, _gridButton}) {  // an answer of either opens the same show
        if (button) agent.LockWhileAwaited(*button, {MiscDataCode::ReqGetDailyReward, MiscDataCode::ReqGetGridReward});
    }
}

void UILobbyHelper::TryGetGridRewardParams() {
    const auto most = AttributeData::FindParameter(RewardReminders::GridRewardKey, 0);
    if (!most) return Framework::DebugLogger::LogError("[UILobbyHelper][TryGetGridRewardParams] Not Found Paramters");
    _gridMax = *most;
}

// Does nothing until the agent has a record. _hasInit then lets OnLateUpdate run the countdowns,
// which would otherwise work on empty end times.
void UILobbyHelper::OnMiscInfoCallback() {
    const auto& agent = HVMiscDataAgent::Instance();
    const auto* record = agent.MiscInfoData();
    if (!record) return;
    _hasInit = true;
    // The same limit as in the sign-in check: level 7 keeps the button, level 8 hides it.
    if (record->NewbieRewardLevel > UIWeeklyLoginChecker::WeeklyCount) UISafeSet::SetActive(_weeklyLoginBtn, false);
    if (!_isTest) {
        _daily.EndTime = record->DailyRewardTime;
        _grid.EndTime = record->GridRewardTime;
        _gridCount = record->GridRewardProgress;
        for (TimedReward* reward : {&_daily, &_grid})
            reward->IsReady = reward->EndTime <= agent.ServerLocalTime();
        Framework::DebugLogger::Log("[UILobbyHelper][OnMiscInfoCallback] level int level {0} _dailyEndTime {1}",
                                    record->DailyRewardLevel, _daily.EndTime);
        // A daily reward that can be taken already needs no reminder. The grid's call is made
        // either way and is told whether the grid is full, so _gridCount has to be set before it.
        if (!_daily.IsReady) RewardReminders::SendDailyRewardNoti(*record);
        RewardReminders::SendGridRewardNoti(*record, IsGridFull());
    }
    ShowDailyReward(record->DailyRewardLevel);
    ShowGridReward();
}

// Level 1 has a look of its own: while it waits it shows the "off" icon and the centred time,
// whereas higher levels show the other time label. At level 2, not ready, that leaves _dailyIcon1
// and _dailyTimeText; at level 3, ready, _dailyIcon2 and the ready animation.
void UILobbyHelper::ShowDailyReward(int32_t level) {
    const bool ready = _daily.IsReady;
    if (_dailyToggle) _dailyToggle->SetIsOn(ready);
    UISafeSet::SetActive(_dailyIcon1, level == 1 || level == 2);
    UISafeSet::SetActive(_dailyIcon2, level == 3);
    UISafeSet::SetActive(_dailyIconOff, level == 1 && !ready);
    UISafeSet::SetActive(_dailyTimeText, level > 1 && !ready);
    UISafeSet::SetActive(_dailyTimeCenterText, level == 1 && !ready);
    UISafeSet::SetActive(_dailyReadyTween, ready);
    if (ready && level == 1) Replay(_dailyResetTween);
}

// There are three states. Before the end time only the "off" icon and the countdown show; after
// it, the progress shows together with the maximum; once the count reaches the maximum, the "get"
// icon and its animation take the maximum's place.
void UILobbyHelper::ShowGridReward() {
    const bool ready = _grid.IsReady;
    UISafeSet::SetActive(_gridIconGet, ready && IsGridFull());
    UISafeSet::SetActive(_gridReadyTween, ready && IsGridFull());
    UISafeSet::SetActive(_gridIconOn, ready);
    UISafeSet::SetActive(_gridIconOff, !ready);
    UISafeSet::SetActive(_gridTimeText, !ready);
    UISafeSet::SetParentActive(_gridMaxText, ready && !IsGridFull());
    UISafeSet::SetText(_gridCountText, _gridCount);
    UISafeSet::SetText(_gridMaxText, _gridMax);
    UISafeSet::SetActive(_gridProgressImage, ready);
    // _gridMax is 0 until the parameters have loaded, and the test keeps the division from that. A
    // count of 3 out of 12 fills 0.25.
    if (_gridProgressImage && _gridMax > 0)
        _gridProgressImage->SetFillAmount(static_cast<float>(_gridCount) / static_cast<float>(_gridMax));
    if (ready && _gridCount < 1) Replay(_gridResetTween);
}

void UILobbyHelper::Replay(const Part& animation) {
    UISafeSet::SetActive(animation, false);
    // Switching on waits a frame, so that the object really goes through an inactive state. The
    // lambda copies the reference, as it runs after this method has returned.
    UISafeSet::DoNextFrame([animation] { UISafeSet::SetActive(animation, true); });
}

void UILobbyHelper::OnLateUpdate() {
    if (!_hasInit) return;
    if (const auto text = CountDown(_daily)) {
        UISafeSet::SetText(_dailyTimeText, *text);
        UISafeSet::SetText(_dailyTimeCenterText, *text);
    }
    if (const auto text = CountDown(_grid)) UISafeSet::SetText(_gridTimeText, *text);
}

// Called every frame for both rewards, but gives a text only when the whole minute differs from
// the last one written. MinuteWritten starts at -1, which no remaining time yields, so the first
// call always writes.
std::optional<std::string> UILobbyHelper::CountDown(TimedReward& reward) {
    if (reward.IsReady) return std::nullopt;
    const Foundation::TimeSpan remaining = reward.EndTime - HVMiscDataAgent::Instance().ServerLocalTime();
    if (remaining.Ticks <= 0) {
        // The time is up: the hub compares the end time with the clock again and redraws, so there
        // is no text left to write.
        OnMiscInfoCallback();
        return std::nullopt;
    }
    const int64_t minute = remaining.Ticks / Foundation::TimeSpan::PerMinute;
    if (std::exchange(reward.MinuteWritten, minute) == minute) return std::nullopt;
    return CountdownText(remaining);
}

void UILobbyHelper::OnClickDailyReward() {
    if (Press(_daily, _tipDailyReward, _daily.IsReady)) HVMiscDataAgent::Instance().SendReqGetDailyReward();
}

void UILobbyHelper::OnClickGridReward() {
    if (Press(_grid, _tipGridReward, _grid.IsReady && IsGridFull())) HVMiscDataAgent::Instance().SendReqGetGridReward();
}

// A tip that is open, or has just closed, swallows the click, even if the reward could be claimed.
// The waiting display goes up before the claim is sent, and OnRespReward takes it down.
bool UILobbyHelper::Press(TimedReward& reward, const Part& tip, bool canClaim) {
    if (reward.IsTipOn) return false;
    if (canClaim) {
        if (_msgActivateWaitingUI) _msgActivateWaitingUI->SendMessage();
    } else if (tip) {
        tip->SetActive(true);
        reward.IsTipOn = true;
    }
    return canClaim;
}

void UILobbyHelper::OnUpdate() {
    if (!Engine::Input::Current().PointerWentDown()) return;
    CloseTip(_daily, _tipDailyReward);
    CloseTip(_grid, _tipGridReward);
}

// The flag outlasts the press that closes the tip, which would open it again.
void UILobbyHelper::CloseTip(TimedReward& reward, const Part& tip) {
    if (!tip || !tip->IsActiveSelf()) return;
    tip->SetActive(false);
    Framework::DelayDoHelper::DelayDoAction({this, [&reward] { reward.IsTipOn = false; }}, 0.5f);
}

void UILobbyHelper::OnRespGridReward(HVMiscDataAck ack) {
    RewardReminders::CancelGridRewardNoti();
    OnRespReward(ack);
}

void UILobbyHelper::OnRespReward(HVMiscDataAck ack) {
    // Comes before the result is looked at, since a refusal must end the waiting display too.
    if (_msgInactivateWaitingUI) _msgInactivateWaitingUI->SendMessage();
    if (ack != HVMiscDataAck::Success) return Core::UI::ShowError(ack);
    if (_toOpenPack) _toOpenPack->DoForward();
}

void UILobbyHelper::Describe(Engine::Type<UILobbyHelper>& type) {
    using Self = UILobbyHelper;
    // Only references and the test switch are listed. The timed rewards, the counts and _hasInit
    // are state that the callbacks fill in while the panel runs.
    type.Fields(TAVRO_MEMBERS(Self, _tipDailyReward, _tipGridReward, _dailyToggle, _dailyTimeText, _dailyTimeCenterText,
                              _dailyIcon1, _dailyIcon2, _dailyIconOff, _dailyResetTween, _dailyReadyTween, _gridIconGet,
                              _gridIconOn, _gridIconOff, _gridTimeText, _gridCountText, _gridMaxText,
                              _gridProgressImage, _gridResetTween, _gridReadyTween, _msgActivateWaitingUI,
                              _msgInactivateWaitingUI, _toOpenPack, _weeklyLoginBtn, _dailyButton, _gridButton,
                              _isTest));
    type.Operation("OnClickDailyReward", &Self::OnClickDailyReward);
    type.Operation("OnClickGridReward", &Self::OnClickGridReward);
}

}  // namespace Tavro::Gameplay::Halvane
