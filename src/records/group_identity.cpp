#include "records/group_identity.h"

#include <utility>

#include "foundation/log.h"

namespace Tavro::Gameplay::Common {

using namespace Foundation;
using Payload::BinaryReader;
using Payload::BinaryWriter;

namespace {

std::string_view PrefixOf(GroupDefinition type) {
    switch (type) {
        case GroupDefinition::System: return GroupPrefix::System;
        case GroupDefinition::Guild: return GroupPrefix::Guild;
        case GroupDefinition::Player: return GroupPrefix::Player;
        case GroupDefinition::Server: return GroupPrefix::Server;
        case GroupDefinition::GroupServer: return GroupPrefix::GroupServer;
        case GroupDefinition::MsgBoard: return GroupPrefix::MsgBoard;
        case GroupDefinition::PlayerMailGroup: return GroupPrefix::PlayerMailGroup;
    }
    return {};
}

std::string KeyOf(GroupDefinition type, int64_t id) {
    const auto prefix = PrefixOf(type);
    if (prefix.empty()) {
        ShareLogger::Instance().Error("[GroupIdentity.ctor] GroupDefinition(long) not defined. type {0}", type);
        return std::string(GroupPrefix::Invalid);
    }
    return std::string(prefix) + std::to_string(id);
}

template <NamedEnum E>
std::map<E, GroupIdentity> IdentitiesOf(GroupDefinition type) {
    std::map<E, GroupIdentity> identities;
    for (const auto& entry : EnumEntries<E>())
        identities.emplace(static_cast<E>(entry.Value), GroupIdentity(type, entry.Value));
    return identities;
}

}  // namespace

GroupIdentity::GroupIdentity(GroupDefinition type, int64_t id, std::optional<std::string> displayName)
    : Type(type), Id(id), KeyString(KeyOf(type, id)) {
    DisplayName = displayName ? std::move(*displayName) : KeyString;
}

std::string ToText(const GroupIdentity& identity) { return identity.KeyString; }

const std::map<SystemGroupDefinition, GroupIdentity>& GlobalGroupIdentity::SystemIdentities() {
    static const auto identities = IdentitiesOf<SystemGroupDefinition>(GroupDefinition::System);
    return identities;
}

const std::map<ServerIdDefinition, GroupIdentity>& GlobalGroupIdentity::ServerIdentities() {
    static const auto identities = IdentitiesOf<ServerIdDefinition>(GroupDefinition::Server);
    return identities;
}

void Write(BinaryWriter& writer, const GroupIdentity& identity) {
    writer.Write(static_cast<int32_t>(identity.Type));
    writer.Write(identity.Id);
    writer.Write(identity.DisplayName);
}

GroupIdentity ReadGroupIdentity(BinaryReader& reader) {
    int32_t type = 0;
    int64_t id = 0;
    std::string displayName;
    reader.Read(type);
    reader.Read(id);
    reader.Read(displayName);
    return {static_cast<GroupDefinition>(type), id, std::move(displayName)};
}

Bytes CustomSerializer::GroupIdentitySerializer(const GroupIdentity& identity) {
    BinaryWriter writer;
    Write(writer, identity);
    return writer.Take();
}

GroupIdentity CustomSerializer::GroupIdentityDeserializer(std::span<const uint8_t> bytes) {
    BinaryReader reader(bytes);
    return ReadGroupIdentity(reader);
}

}  // namespace Tavro::Gameplay::Common
