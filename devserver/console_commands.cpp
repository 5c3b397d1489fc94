/*
 * Answers the texts of the developer console: "Migrate" goes to Server::Migrate, and any other
 * text returns to its sender under message code 1.
 */
#include "devserver/commands.h"
#include "devserver/server.h"
#include "foundation/collection_extension.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

void RunText(Server& server, Session& session, const Params& parameters) {
    constexpr int16_t textMessage = 1;
    std::string text;
    TryGetAndCastValue(parameters, 0, text);
    // Leaves before the echo, so the word itself isn't sent back.
    if (text == "Migrate") return server.Migrate(session);
    session.Send(SubsystemCategory::SimpleCmdSystem, textMessage, Params{{0, text}});
}

}  // namespace

void AddConsoleCommands(CommandTable& commands) { commands.Add(SubsystemCategory::SimpleCmdSystem, 0, {RunText}); }

}  // namespace Tavro::DevServer
