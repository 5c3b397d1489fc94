#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "foundation/text.h"
#include "records/connection_mode.h"

namespace Tavro::DevServer {

using Gameplay::ConnectionMode;

struct Player;

/// What the one game server is called.
constexpr const char* ServerName = "Local";

struct ServerSettings {
    std::string Address = "127.0.0.1";
    /// By the way in which clients connect; 0 takes any free port.
    std::map<ConnectionMode, uint16_t> Ports = {{ConnectionMode::UDP, 15000},
                                                {ConnectionMode::TCP, 15100},
                                                {ConnectionMode::WebSocket, 15200},
                                                {ConnectionMode::WebSocketSecure, 15300}};
    uint16_t HttpPort = 15080;

    /// The game's content: its tables and texts, and what a new world begins with.
    std::filesystem::path Content;
    /// What clients download as a patch; without one they play their built-in content.
    std::filesystem::path Bundles;
    /// The tables by which the servers rule; those of the content, unless this is set.
    std::filesystem::path PatchedTables;
    /// Members of the remote configuration, in place of the servers' own or beside them.
    std::map<std::string, std::string> Configuration;

    int32_t PasswordRounds = 600'000;
    /// With a seed, packs, quests and shuffles come out the same in every run.
    std::optional<uint64_t> Seed;
    /// For tests: has the last word on what a new player begins with.
    std::function<void(Player&)> PrepareNewPlayer;

    std::filesystem::path Tables() const { return PatchedTables.empty() ? Content / "tables" : PatchedTables; }

    /// Then nobody can sign in, and players read when that ends.
    bool IsClosed() const {
        const auto found = Configuration.find("MaintainMsg");
        return found != Configuration.end() && !found->second.empty();
    }

    /// Then neither test logins nor the console's commands are taken.
    bool IsRelease() const {
        const auto found = Configuration.find("ReleaseVersion");
        return found != Configuration.end() && Foundation::ToLowerAscii(Foundation::Trim(found->second)) == "true";
    }
};

}  // namespace Tavro::DevServer
