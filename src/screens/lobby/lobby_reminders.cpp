#include "screens/lobby/lobby_reminders.h"

#include "flow/scenes/multi_scene_manager.h"
#include "framework/debug_logger.h"
#include "framework/script_localization.h"
#include "screens/notifications/local_notifications.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/event_rewards.h"
#include "tables/economy_rows.h"
#include "tables/parameters.h"

namespace Tavro::Gameplay::Halvane {

namespace {

using Framework::DebugLogger;
using Framework::ScriptLocalization::Term;

/// The reward's name stands between the two halves of its text.
struct ReminderWording {
    LocalNotiKey Key = LocalNotiKey::None;
    Term Title, First, Second;

    std::string Around(const std::string& reward) const {
        return Foundation::Format("{0}{1}{2}", First, reward, Second);
    }
};

constexpr ReminderWording DailyWordings[] = {
    {LocalNotiKey::DailyReward1, {"HV2/Push/FreeOne/Title"}, {"HV2/Push/FreeOneFirst"}, {"HV2/Push/FreeOneSecond"}},
    {LocalNotiKey::DailyReward2, {"HV2/Push/FreeTwo/Title"}, {"HV2/Push/FreeTwoFirst"}, {"HV2/Push/FreeTwoSecond"}},
    {LocalNotiKey::DailyReward3,
     {"HV2/Push/FreeThree/Title"},
     {"HV2/Push/FreeThreeFirst"},
     {"HV2/Push/FreeThreeSecond"}},
};
constexpr ReminderWording GridWording = {
    LocalNotiKey::GridReward, {"HV2/Push/Territory/Title"}, {"HV2/Push/TerritoryFirst"}, {"HV2/Push/TerritorySecond"}};

std::optional<std::string> RewardName(int32_t rankStage, HVEventRewardType type, int32_t subId) {
    const auto* reward = HVEventRewardDataMgr::TryGetRewardData(rankStage, type, subId, /*isStrictMode=*/true);
    const auto* table = AttributeData::EventRewardSoParser::Instance();
    const auto* row = reward && table ? table->TryGetData(reward->ID) : nullptr;
    if (!row) return std::nullopt;
    return Framework::ScriptLocalization::Get(row->Name);
}

Foundation::DateTime InMinutes(int32_t minutes) {
    return Foundation::Clock::Current().Now() + Foundation::TimeSpan{minutes * Foundation::TimeSpan::PerMinute};
}

bool IsGridReminderPending() {
    auto* service = NotificationSettingHelper::LocalNotification();
    return service && service->IsPendingNoti(LocalNotiKey::GridReward);
}

}  // namespace

void RewardReminders::SendDailyRewardNoti(const HVMiscDataInfoData& record) {
    const int32_t level = record.DailyRewardLevel;
    const auto reward = RewardName(record.RankStage, HVEventRewardType::DailyReward, level);
    if (!reward) return;
    const auto wording =
        level >= 1 && level <= std::ssize(DailyWordings) ? DailyWordings[level - 1] : ReminderWording();
    const auto fireDate = HVMiscDataAgent::Instance().ServerTimeToClientTime(record.DailyRewardTime);
    const std::string text = wording.Around(*reward);
    Remind(wording.Key, fireDate, wording.Title, text);
    DebugLogger::Log("[UILobbyHelper][SendDailyRewardNoti] int level {0} ,FireDate {1}, context {2}", level, fireDate,
                     text);
}

void RewardReminders::SendGridRewardNoti(const HVMiscDataInfoData& record, bool canGetGridReward) {
    const bool isPending = IsGridReminderPending();
    DebugLogger::Log("[UILobbyHelper][OnMiscInfoCallback] canGetGridReward {0} isPendingNoti {1}", canGetGridReward,
                     isPending);
    if (isPending || !canGetGridReward) return;
    const auto reward = RewardName(record.RankStage, HVEventRewardType::GridReward, 1);
    if (!reward) return;
    const auto fireDate = InMinutes(AttributeData::FindParameter(GridRewardKey, 3).value_or(0));
    const std::string text = GridWording.Around(*reward);
    Remind(GridWording.Key, fireDate, GridWording.Title, text);
    DebugLogger::Log("[UILobbyHelper][SendGridRewardNoti] Title {0} Context {1} FireDate {2}.", GridWording.Title, text,
                     fireDate);
}

void RewardReminders::CancelGridRewardNoti() {
    if (!IsGridReminderPending()) return DebugLogger::Log("[UILobbyHelper][OnRespGridReward] Not Any PendingNoti");
    NotificationSettingHelper::LocalNotification()->Cancel(LocalNotiKey::GridReward);
    DebugLogger::Log("[UILobbyHelper][OnRespGridReward] Is PendingNoti , And Cancel it");
}

void UILobbyEnterHelper::OnStart() {
    Framework::MultiSceneManager::Instance()->AddOnLoadEndDelegates({this, &UILobbyEnterHelper::SendOfflineNoti});
}

void UILobbyEnterHelper::SendOfflineNoti() {
    if (const auto minutes = AttributeData::FindParameter(_offlinePushTimeKey, 0))
        Remind(LocalNotiKey::OfflineTooLong, InMinutes(*minutes), Term{"HV2/Push/LoginPush"}, Term{"HV2/Push/LTNS"});
}

void UILobbyEnterHelper::Describe(Engine::Type<UILobbyEnterHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UILobbyEnterHelper, _offlinePushTimeKey));
}

}  // namespace Tavro::Gameplay::Halvane
