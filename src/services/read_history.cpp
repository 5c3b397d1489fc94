/*
 * Keeps a table from an article's serial to the time it was first read, and turns it into one text
 * for the settings and back. Marks change in memory until SaveReadingHistory is called, while
 * ClearHistoryFromSettings empties table and settings together. Loading replaces the table without
 * raising OnChanged.
 */
#include "services/read_history.h"

#include "engine/store/settings_store.h"
#include "foundation/clock.h"
#include "foundation/text.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Halvane {

using Engine::SettingsStore;
using Foundation::DateTime;
using Framework::DebugLogger;

std::optional<DateTime> ReadHistory::GetRead(int32_t serial) const {
    const auto mark = _table.find(serial);
    if (mark == _table.end()) return std::nullopt;
    return mark->second;
}

void ReadHistory::SetRead(int32_t serial) {
    // emplace leaves an existing mark alone and reports false, so a repeated reading raises
    // nothing.
    if (_table.emplace(serial, Foundation::Clock::Current().Now()).second) OnChanged();
}

void ReadHistory::SetModifiedArticlesUnread(const std::vector<ArticleData>& articles) {
    // Marks are only erased below, so comparing sizes is enough, and OnChanged comes once for the
    // whole batch.
    const size_t before = _table.size();
    for (const auto& article : articles) {
        // An article modified at the very moment it was read stays read.
        if (const auto read = GetRead(article.Serial); read && article.ModifiedTime > *read)
            _table.erase(article.Serial);
    }
    if (_table.size() != before) OnChanged();
}

void ReadHistory::RemoveExpiryHistories(const std::set<int32_t>& serials) {
    // An empty set forgets every mark.
    if (std::erase_if(_table, [&](const auto& mark) { return !serials.contains(mark.first); }) > 0) OnChanged();
}

std::string ReadHistory::ConcatenateString() const {
    std::string text;
    // Serials 3 and 7 with ticks 100 and 200 give "3_100/7_200", in order of serial.
    for (const auto& [serial, time] : _table)
        text += Foundation::Format("{0}{1}_{2}", text.empty() ? "" : "/", serial, time.Ticks());
    DebugLogger::Log(text);
    return text;
}

void ReadHistory::SaveReadingHistory() const {
    SettingsStore::Current().SetText(std::string(PrefKey), ConcatenateString());
    SettingsStore::Current().Flush();
}

void ReadHistory::LoadReadingHistory() {
    _table.clear();
    const std::string text = SettingsStore::Current().GetText(PrefKey);
    if (text.empty()) return;
    for (const auto& mark : Foundation::Split(text, '/')) {
        const auto pieces = Foundation::Split(mark, '_');
        int32_t serial = 0;
        int64_t ticks = 0;
        // A mark that doesn't fit is logged and skipped, and the others still load.
        if (pieces.size() == 2 && Foundation::ParseNumber(pieces[0], serial) &&
            Foundation::ParseNumber(pieces[1], ticks) && ticks >= 0 && ticks <= DateTime::MaxTicks) {
            _table.emplace(serial, DateTime(ticks));
        } else {
            DebugLogger::LogWarning("[ReadHistory][LoadReadingHistory] Invalid pairStr: {0}", mark);
        }
    }
}

void ReadHistory::ClearHistoryFromSettings() {
    _table.clear();
    SettingsStore::Current().Delete(PrefKey);
    SettingsStore::Current().Flush();
    DebugLogger::Log("Clear History from Prefs");
    OnChanged();
}

}  // namespace Tavro::Gameplay::Halvane
