#pragma once

#include <optional>

#include "devserver/world/world.h"
#include "records/chat_markup.h"

namespace Tavro::DevServer {

/// A guild as the store keeps it. Who belongs to it stands with the players.
struct Guild {
    int64_t Id = 0;
    std::string Name, Announcement;
    int32_t Badge = 0, ScoreLimit = 0;
    HV::HVGuildLanguage Language{};
    HV::HVGuildValidateType ValidateType{};
    /// The cells that its members took in this event, and in the one before.
    int32_t RewardScore = 0, LastRewardScore = 0;
    DateTime EventEnd;

    TAVRO_FIELDS(Id, Name, Announcement, Badge, ScoreLimit, Language, ValidateType, RewardScore, LastRewardScore,
                 EventEnd)
};

/// What happens to guilds, whoever causes it. Who may do what is the service's to check.
namespace Guilds {

/// With the scores of the event that runs now.
std::optional<Guild> Find(World& world, int64_t id);
/// 0 when none has the name; letter case doesn't count.
int64_t IdOf(World& world, std::string_view name);
void Save(World& world, const Guild& guild);

/// With its id.
Guild Found(World& world, Guild guild, Player& president);
void Admit(World& world, int64_t guildId, Player& player,
           HV::HVGuildPrivilege privilege = HV::HVGuildPrivilege::Member);
/// By Quit or Expell. The highest of the others follows a president; the last to leave ends the guild.
void Dismiss(World& world, Player& player, HV::HVMsgSubType how);
void SetPrivilege(World& world, Player& player, HV::HVGuildPrivilege privilege);

/// A line of the guild's board about that player: id and name, and whatever follows them.
void Announce(World& world, int64_t guildId, const Player& player, HV::HVMsgSubType what, std::string_view rest = {});

}  // namespace Guilds
}  // namespace Tavro::DevServer
