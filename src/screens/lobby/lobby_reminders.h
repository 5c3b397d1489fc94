#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

struct HVMiscDataInfoData;

/// The local notifications of the free rewards. One whose reward has no row in the table is not scheduled.
namespace RewardReminders {

/// The row of the parameter table with the territory's maximum and the delay of its reminder.
inline constexpr char GridRewardKey[] = "HVGridRewardConst";

/// For the moment when the record's next daily reward is ready.
void SendDailyRewardNoti(const HVMiscDataInfoData& record);
/// Some hours from now, if the territory reward is earned and none is pending.
void SendGridRewardNoti(const HVMiscDataInfoData& record, bool canGetGridReward);
void CancelGridRewardNoti();

}  // namespace RewardReminders

/// Puts the reminder of a long absence off whenever a scene change ends in the lobby.
class UILobbyEnterHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<UILobbyEnterHelper>& type);

private:
    void OnStart() override;
    void SendOfflineNoti();

    std::string _offlinePushTimeKey = "OffLinePushTime";  // the row with its delay in minutes
};

}  // namespace Tavro::Gameplay::Halvane
