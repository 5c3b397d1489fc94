#include "devserver/store/players.h"

#include "devserver/store/database.h"
#include "devserver/store/json_fields.h"

namespace Tavro::DevServer {

Player* Players::Find(int64_t id) {
    if (const auto known = _loaded.find(id); known != _loaded.end()) return &known->second.Record;
    const auto row = _store.First("SELECT record FROM players WHERE id = ?", {id});
    if (!row) return nullptr;
    return &(_loaded[id] = {FromStored<Player>(row->Text(0)), row->Text(0)}).Record;
}

Player& Players::Get(int64_t id) {
    Player* player = Find(id);
    if (!player) throw StoreError(Foundation::Format("There is no player {0}.", id));
    return *player;
}

Player& Players::Add(Player player) {
    const int64_t id = player.Id;
    _store.Run("INSERT INTO players (id, name, record) VALUES (?, ?, '')", {id, player.Name});
    return (_loaded[id] = {std::move(player), ""}).Record;
}

int64_t Players::IdOf(std::string_view name) {
    Flush();
    return _store.Number("SELECT id FROM players WHERE name = ?", {name});
}

std::optional<PlayerSummary> Players::Summary(int64_t id) {
    if (_loaded.contains(id)) Flush();
    return StoredSummary(id);
}

std::optional<PlayerSummary> Players::StoredSummary(int64_t id) {
    const auto row = _store.First(
        "SELECT players.name, is_computer, icon, score, stage, guild, guilds.name, privilege, joined "
        "FROM players LEFT JOIN guilds ON guilds.id = guild WHERE players.id = ?",
        {id});
    if (!row) return std::nullopt;
    return PlayerSummary{id,
                         row->Text(0),
                         row->Number(1) != 0,
                         row->Number32(2),
                         row->Number32(3),
                         row->Number32(4),
                         row->Number(5),
                         row->Text(6),
                         static_cast<HV::HVGuildPrivilege>(row->Number(7)),
                         DateTime(row->Number(8))};
}

std::vector<PlayerSummary> Players::InGuild(int64_t guildId) {
    std::vector<PlayerSummary> members;
    if (guildId <= 0) return members;
    Flush();
    for (const int64_t id :
         _store.Numbers("SELECT id FROM players WHERE guild = ? ORDER BY privilege DESC, joined, id", {guildId}))
        members.push_back(*StoredSummary(id));
    return members;
}

void Players::Flush() {
    for (auto& [id, loaded] : _loaded) {
        std::string stored = ToStored(loaded.Record);
        if (stored == loaded.Stored) continue;
        const Player& player = loaded.Record;
        const auto& progress = player.Progress;
        _store.Run(
            "UPDATE players SET name = ?, is_computer = ?, icon = ?, score = ?, stage = ?, guild = ?, privilege = ?, "
            "joined = ?, record = ? WHERE id = ?",
            {player.Name, player.IsComputer, progress.SelectedHeadIconId, progress.RankScore, progress.RankStage,
             progress.GuildId, progress.GuildPrivilege, player.GuildJoinTime.Ticks(), stored, id});
        loaded.Stored = std::move(stored);
    }
}

}  // namespace Tavro::DevServer
