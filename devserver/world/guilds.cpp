/*
 * Carries out the founding of guilds, and the joining, leaving and ranking of their members. The
 * guild's own data is a serialised record in the store, while membership is written into the
 * player's progress. Admit, Dismiss and SetPrivilege change that progress, notify the client and
 * post a system line on the guild's board through Announce. Find also brings the event scores up
 * to date, in the returned copy alone; Save makes them last.
 */
#include "devserver/world/guilds.h"

#include "devserver/store/json_fields.h"
#include "devserver/world/boards.h"

namespace Tavro::DevServer::Guilds {

using namespace Gameplay::Halvane;

namespace {

/// Above the ids of the channels, with which guilds share the boards.
constexpr int64_t FirstGuildId = 1000;
/// What a computer member brings to an event, so that a lone player's guild reaches a reward too.
constexpr int32_t CellsOfAComputer = 120;

// Starts the scores afresh when the calendar's event has another end than the guild's. With 300
// cells and two computer members, LastRewardScore becomes 300 and RewardScore 2 * 120 = 240. If
// another event lay between, or the guild had none before, the 300 don't count and both become
// 240.
void CatchUpWithEvent(World& world, Guild& guild) {
    const auto event = world.Calendar.From(Activity::GuildEvent, 1, World::Now());
    if (!event || guild.EventEnd == event->End) return;
    const auto computers = std::ranges::count(world.Players.InGuild(guild.Id), true, &PlayerSummary::IsComputer);
    const int32_t ofComputers = static_cast<int32_t>(computers) * CellsOfAComputer;
    const auto following = world.Calendar.From(Activity::GuildEvent, 1, guild.EventEnd);
    const bool wasLastEvent = guild.EventEnd != DateTime() && following && following->End == event->End;
    guild.LastRewardScore = wasLastEvent ? guild.RewardScore : ofComputers;
    guild.RewardScore = ofComputers;
    guild.EventEnd = event->End;
}

}  // namespace

std::optional<Guild> Find(World& world, int64_t id) {
    const auto row = world.Store.First("SELECT record FROM guilds WHERE id = ?", {id});
    if (!row) return std::nullopt;
    auto guild = FromStored<Guild>(row->Text(0));
    CatchUpWithEvent(world, guild);
    return guild;
}

int64_t IdOf(World& world, std::string_view name) {
    return world.Store.Number("SELECT id FROM guilds WHERE name = ?", {name});
}

void Save(World& world, const Guild& guild) {
    world.Store.Run("UPDATE guilds SET record = ? WHERE id = ?", {ToStored(guild), guild.Id});
}

Guild Found(World& world, Guild guild, Player& president) {
    // The id must be set before the record is serialised, which contains it. A next number of 1
    // gives guild 1001, well clear of the channels 1 to 5.
    guild.Id = FirstGuildId + world.NextNumber("guild");
    world.Store.Run("INSERT INTO guilds VALUES (?, ?, ?)", {guild.Id, guild.Name, ToStored(guild)});
    Admit(world, guild.Id, president, HVGuildPrivilege::President);
    return guild;
}

void Admit(World& world, int64_t guildId, Player& player, HVGuildPrivilege privilege) {
    // Applications to other guilds go as well, since the player now has one.
    world.Store.Run("DELETE FROM applications WHERE player = ?", {player.Id});
    player.Progress.GuildId = guildId;
    player.Progress.GuildPrivilege = static_cast<int32_t>(privilege);
    player.GuildJoinTime = World::Now();
    world.NotifyProgress(player);
    if (!player.IsComputer) Announce(world, guildId, player, HVMsgSubType::Join);
}

void Dismiss(World& world, Player& player, HVMsgSubType how) {
    // The old guild and rank are read before they are cleared; the steps below still need both.
    const int64_t guildId = std::exchange(player.Progress.GuildId, 0);
    const bool wasPresident = player.Privilege() == HVGuildPrivilege::President;
    player.Progress.GuildPrivilege = 0;
    player.GuildJoinTime = {};
    world.OnGuildLeft(player.Id);
    world.NotifyProgress(player);

    // Asked after the player's guild is cleared, because the list must hold just those who stay:
    // when it is empty, the guild ends along with its board and applications.
    const auto others = world.Players.InGuild(guildId);
    if (others.empty()) {
        world.Store.Run("DELETE FROM guilds WHERE id = ?", {guildId});
        world.Store.Run("DELETE FROM messages WHERE board = ?", {guildId});
        world.Store.Run("DELETE FROM applications WHERE guild = ?", {guildId});
        return;
    }
    Announce(world, guildId, player, how);
    // Takes the first as successor, so InGuild has to list the highest rank first.
    if (wasPresident) SetPrivilege(world, world.Players.Get(others.front().Id), HVGuildPrivilege::President);
}

void SetPrivilege(World& world, Player& player, HVGuildPrivilege privilege) {
    // Compared before the new privilege overwrites the old one.
    const bool isPromotion = privilege > player.Privilege();
    player.Progress.GuildPrivilege = static_cast<int32_t>(privilege);
    world.NotifyProgress(player);
    Announce(world, player.Progress.GuildId, player, HVMsgSubType::Privilege,
             Foundation::Format(",{0},{1}", isPromotion, player.Progress.GuildPrivilege));
}

// The rest brings its own leading comma: player 7 named Ann gives "7,Ann", and with a rest of ",x"
// it gives "7,Ann,x". The player counts as the sender, so these lines fall under the limit of
// messages for one player.
void Announce(World& world, int64_t guildId, const Player& player, HVMsgSubType what, std::string_view rest) {
    const HVMsgData line{HVMsgType::System, what, Foundation::Format("{0},{1}{2}", player.Id, player.Name, rest)};
    Boards::Post(world, guildId, Boards::Draft(player, HVMsgData::Pack(line)));
}

}  // namespace Tavro::DevServer::Guilds
