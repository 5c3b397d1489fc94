#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// The articles of the world's content, in the player's language.
class AnnouncementService final : public GameService {
public:
    /// The banners lie below that address.
    AnnouncementService(World& world, std::string bannerUrl);

private:
    Answer Retrieve(const Request& request);

    const std::string _bannerUrl;
};

}  // namespace Tavro::DevServer
