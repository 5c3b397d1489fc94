#pragma once

#include <map>
#include <optional>
#include <string_view>

#include "devserver/store/player.h"

namespace Tavro::DevServer {

class Database;

/// What lists show of a player; cheap to read.
struct PlayerSummary {
    int64_t Id = 0;
    std::string Name;
    bool IsComputer = false;
    int32_t HeadIconId = 0, RankScore = 0, RankStage = 0;
    int64_t GuildId = 0;
    std::string GuildName;
    HV::HVGuildPrivilege Privilege{};
    DateTime GuildJoinTime;
};

/// The players in the store. One that is asked for stays in memory until the transaction ends, and what was changed
/// about it is then written.
class Players {
public:
    /// Ids have ten digits, and fit into the 32 bits in which the console reads them.
    static int64_t IdOfMember(int64_t memberId) { return 1'100'000'000 + memberId; }
    static int64_t IdOfComputer(int32_t number) { return 1'000'000'000 + number; }

    explicit Players(Database& store) : _store(store) {}

    Player* Find(int64_t id);
    /// Throws a StoreError when there is none.
    Player& Get(int64_t id);
    Player& Add(Player player);

    /// 0 when nobody has the name; letter case doesn't count.
    int64_t IdOf(std::string_view name);
    std::optional<PlayerSummary> Summary(int64_t id);
    /// The highest privilege first, then the longest in it.
    std::vector<PlayerSummary> InGuild(int64_t guildId);

    /// Writes the changes so far, for the statements that follow.
    void Flush();
    /// The same, and ends all references to players: each one in memory makes every flush longer.
    void PutBack() {
        Flush();
        Forget();
    }
    /// Without writing.
    void Forget() { _loaded.clear(); }

private:
    struct Loaded {
        Player Record;
        std::string Stored;
    };

    std::optional<PlayerSummary> StoredSummary(int64_t id);

    Database& _store;
    std::map<int64_t, Loaded> _loaded;
};

}  // namespace Tavro::DevServer
