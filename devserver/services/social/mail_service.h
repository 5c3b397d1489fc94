#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// Both mail boxes of a player.
class MailService final : public GameService {
public:
    explicit MailService(World& world);

private:
    Answer Send(const Request& request);
    Answer Check(const Request& request);
    Answer GetList(const Request& request);
    Answer Read(const Request& request);
    Answer TakeAttachments(const Request& request);
    Answer Delete(const Request& request);
};

}  // namespace Tavro::DevServer
