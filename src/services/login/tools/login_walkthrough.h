#pragma once

#include "engine/core/component.h"
#include "services/login/pipeline/player_login.h"

namespace Tavro::GameModel::LoginSystem {

/// For developers: runs every way of signing in, one after another, and then shows every message of the login.
class PlayerLoginTest : public Engine::Component {
public:
    /// From the game server on, with the hand-off record of the last login.
    static Engine::Routine SecondHalfOfLoginProcess();

    static void Describe(Engine::Type<PlayerLoginTest>&) {}

private:
    using Entry = Engine::Routine (PlayerLogin::*)(PlayerLogin::Options, PlayerLogin::Finished);

    void OnEnable() override { StartRoutine(TestAll()); }
    Engine::Routine TestAll();
    Engine::Routine TestAllLoginProcess();
    Engine::Routine TestAllMessage();
    /// Logs the start of the step, and gives the callback that logs its end.
    static PlayerLogin::Finished Logged(std::string step);
    template <class Code>
    Engine::Routine ShowAllMessages(MessageTitle title, std::vector<int32_t> codes);

    bool _isContinue = false;
};

}  // namespace Tavro::GameModel::LoginSystem
