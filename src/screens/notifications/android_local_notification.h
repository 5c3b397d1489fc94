#pragma once

#include <map>
#include <set>

#include "screens/notifications/local_notifications.h"

namespace Tavro::Gameplay::Halvane {

/// Hands reminders to the device, and keeps a table of them, as the device can't be asked. The table is saved when the
/// game goes to the background and read when it runs again.
class AndroidLocalNotification final : public ILocalNotification {
public:
    /// It must outlive the pauses that it hears of.
    explicit AndroidLocalNotification(IAppPause& appPause);

    bool IsPendingNoti(LocalNotiKey key) const override { return IsPendingNoti(static_cast<int32_t>(key)); }
    void SetActive(LocalNotiKey key, bool isActive) override { SetActive(static_cast<int32_t>(key), isActive); }
    void Send(LocalNotiKey key, const LocalNotiParams& params) override { Send(params, static_cast<int32_t>(key)); }
    void Cancel(LocalNotiKey key) override { Cancel(static_cast<int32_t>(key)); }

    bool IsPendingNoti(int32_t id) const override;
    void SetActive(int32_t id, bool isEnable) override;
    int32_t Send(const LocalNotiParams& params) override;
    void Cancel(int32_t id) override { Cancel(id, /*remove=*/true); }
    void CancelAll() override;

private:
    /// By value: it may be the table's own entry, which goes.
    int32_t Send(LocalNotiParams params, int32_t id);
    void Cancel(int32_t id, bool remove);

    void OnAppPause(bool isPaused);
    void SaveNotis() const;
    void SaveDisabledIds() const;
    void LoadNotis();
    void LoadDisabledIds();

    std::map<int32_t, LocalNotiParams> _reminders;
    std::set<int32_t> _disabledIds;
};

}  // namespace Tavro::Gameplay::Halvane
