#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

class EntryService;
class Passwords;

/// The login server: takes a token of the account service, or a test login's password, and shows the way to the game
/// server.
class LoginService final : public GameService {
public:
    LoginService(World& world, EntryService& entry, Passwords& passwords);

private:
    Answer LogIn(const Request& request);

    Params HandOver(const Session& session, int64_t memberId);

    EntryService& _entry;
    Passwords& _passwords;
};

}  // namespace Tavro::DevServer
