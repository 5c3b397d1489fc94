#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>

#include "devserver/session.h"

namespace Tavro::DevServer {

class Server;

/// One kind of request, and the answer that belongs to it.
struct Command {
    std::function<void(Server& server, Session& session, const Foundation::Params& parameters)> Handle;
    /// The code of the answer; below 0 there is none.
    int16_t AnswerCode = -1;
    /// The answer that refuses a request with a code.
    std::function<Foundation::Params(int32_t code, const Foundation::Params& request)> Refuse;
};

/// The requests that a server understands, by category and code.
class CommandTable {
public:
    void Add(SubsystemCategory category, int16_t code, Command command) {
        _commands[{static_cast<uint8_t>(category), code}] = std::move(command);
    }
    const Command* Find(uint8_t category, int16_t code) const {
        const auto found = _commands.find({category, code});
        return found != _commands.end() ? &found->second : nullptr;
    }

private:
    std::map<std::pair<uint8_t, int16_t>, Command> _commands;
};

/// The login server: takes the account, hands out the way to the game server.
void AddLoginCommands(CommandTable& commands);
/// The game server's entry: the login's key, the player, into the game.
void AddEntryCommands(CommandTable& commands);
/// The texts of the developer console: "Migrate" moves the player, everything else comes back.
void AddConsoleCommands(CommandTable& commands);
/// Finding an opponent, and the battle itself.
void AddBattleCommands(CommandTable& commands);
/// What the lobby asks for when it opens, and what players change there.
void AddLobbyCommands(CommandTable& commands);

}  // namespace Tavro::DevServer
