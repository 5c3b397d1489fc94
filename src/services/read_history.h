#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/event.h"
#include "records/announce_records.h"

namespace Tavro::Gameplay::Halvane {

/// Which announcements the player has read, and when. It is kept in the settings as "serial_ticks/serial_ticks".
class ReadHistory {
public:
    static constexpr std::string_view PrefKey = "AnnouncementReadingHistory";

    int32_t Count() const { return static_cast<int32_t>(_table.size()); }
    bool IsRead(int32_t serial) const { return _table.contains(serial); }
    std::optional<Foundation::DateTime> GetRead(int32_t serial) const;
    /// An article that is read again keeps its first time. Nothing is saved.
    void SetRead(int32_t serial);

    /// Articles that changed after they were read count as unread again.
    void SetModifiedArticlesUnread(const std::vector<ArticleData>& articles);
    /// Forgets all articles but these.
    void RemoveExpiryHistories(const std::set<int32_t>& serials);

    void SaveReadingHistory() const;
    void LoadReadingHistory();
    void ClearHistoryFromSettings();

    Foundation::Event<> OnChanged;

private:
    std::string ConcatenateString() const;

    std::map<int32_t, Foundation::DateTime> _table;
};

}  // namespace Tavro::Gameplay::Halvane
