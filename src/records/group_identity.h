#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "foundation/enum_names.h"
#include "records/binary_stream.h"

/// Whom messages and mails come from, and whom they are for.
namespace Tavro::Gameplay::Common {

TAVRO_ENUM(GroupDefinition, int32_t, System = 0, Guild = 1, Player = 2, Server = 3, GroupServer = 4, MsgBoard = 5,
           PlayerMailGroup = 6)

TAVRO_ENUM(SystemGroupDefinition, int32_t, All = 0, AllOnline = 1, PVP = 116005, GMTool = 116006,
           HVBattleSystem = 116007, HVGuildSystem = 116008, HVPlayerActivitySystem = 116009, HVObserverSystem = 116010)

TAVRO_ENUM(ServerIdDefinition, int64_t, Master = 0, Exchange = 1, Login = 2, Account = 3, Match = 201, Guild = 202,
           Observer = 203, Game = 10000)

/// What the key text of an identity begins with.
namespace GroupPrefix {
inline constexpr std::string_view Invalid = "i", System = "s", Guild = "g", Player = "p", PlayerByPlayerId = "pp",
                                  Server = "v", GroupServer = "rv", MsgBoard = "msg", PlayerMailGroup = "pm";
}

/// A party: the system, a guild, a player, a server, a message board or a player's mail group. Kind and id decide who
/// it is; names and key texts don't.
struct GroupIdentity {
    GroupIdentity() : GroupIdentity(GroupDefinition::System, 0) {}
    /// Without a display name the key text, such as "g42", is shown.
    GroupIdentity(GroupDefinition type, int64_t id, std::optional<std::string> displayName = std::nullopt);

    std::string DisplayName;
    GroupDefinition Type;
    int64_t Id;
    std::string KeyString;

    friend bool operator==(const GroupIdentity& a, const GroupIdentity& b) { return a.Type == b.Type && a.Id == b.Id; }
};
std::string ToText(const GroupIdentity& identity);

/// The identities of the system's own groups and servers.
struct GlobalGroupIdentity {
    static const std::map<SystemGroupDefinition, GroupIdentity>& SystemIdentities();
    static const std::map<ServerIdDefinition, GroupIdentity>& ServerIdentities();
};

void Write(Payload::BinaryWriter& writer, const GroupIdentity& identity);
GroupIdentity ReadGroupIdentity(Payload::BinaryReader& reader);

namespace CustomSerializer {
/// The code under which parameter dictionaries carry identities.
inline constexpr uint8_t GroupIdentityCode = 35;
Foundation::Bytes GroupIdentitySerializer(const GroupIdentity& identity);
GroupIdentity GroupIdentityDeserializer(std::span<const uint8_t> bytes);
}  // namespace CustomSerializer

}  // namespace Tavro::Gameplay::Common
