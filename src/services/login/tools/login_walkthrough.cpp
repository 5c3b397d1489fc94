/*
 * Runs the login pipeline as one chain of routines: first the sign-in steps, each after a fresh
 * load of the web config, then the login messages one by one. Each pipeline call is given a
 * callback from Logged, which brackets it in the log with a Start and a Finish line. The message
 * part is paced by _isContinue, which the confirm callback of a message sets.
 * SecondHalfOfLoginProcess stands apart and isn't reached from TestAll.
 */
#include "services/login/tools/login_walkthrough.h"

#include "framework/debug_logger.h"
#include "services/login/game_server_connection.h"

namespace Tavro::GameModel::LoginSystem {

using Engine::Routine;
using Framework::DebugLogger;

Routine PlayerLoginTest::TestAll() {
    co_await TestAllLoginProcess();
    co_await TestAllMessage();
}

PlayerLogin::Finished PlayerLoginTest::Logged(std::string step) {
    DebugLogger::LogWarning("[PlayerLoginTest.{0}] Start", step);
    // The step's name is captured by copy, since the callback runs after this call has returned.
    return [step](bool isSuccess, IState* state) {
        // A null state is printed as "null", and the login Info is left out for LoadWebConfig.
        DebugLogger::LogWarning("[PlayerLoginTest.{0}] Finish, isProcessSuccess: {1}, currentState: {2}{3}", step,
                                isSuccess, state ? state->Name() : "null",
                                step == "LoadWebConfig" ? "" : ", Info: " + ToText(PlayerLogin::Instance().Info));
    };
}

Routine PlayerLoginTest::TestAllLoginProcess() {
    // EnterGame follows each of the three ways of signing in, so the order of the table matters.
    static constexpr std::pair<const char*, Entry> steps[] = {
        {"FastLogin", &PlayerLogin::FastLogin},
        {"EnterGame", &PlayerLogin::EnterGame},
        {"AccountLogin", &PlayerLogin::AccountLogin},
        {"EnterGame", &PlayerLogin::EnterGame},
        {"SkipAccountServiceLogin", &PlayerLogin::SkipAccountServiceLogin},
        {"EnterGame", &PlayerLogin::EnterGame},
    };
    constexpr PlayerLogin::Options options{.IsSkipCreatePlayer = true};
    PlayerLogin::Instance().ClearRecord();
    for (const auto& step : steps) {
        // The EnterGame before may have left a live session, which is told to relogin before the
        // next step.
        if (auto* connection = GameServerConnection::Instance(); connection->IsAlive()) connection->Relogin();
        const Routine configuring = PlayerLogin::Instance().LoadWebConfig(true, Logged("LoadWebConfig"));
        co_await configuring;
        const Routine signingIn = (PlayerLogin::Instance().*step.second)(options, Logged(step.first));
        co_await signingIn;
    }
}

// Not a coroutine itself: the caller gets the pipeline's own routine to await.
Routine PlayerLoginTest::SecondHalfOfLoginProcess() {
    return PlayerLogin::Instance().StartLoginProcessFormGameService(true, Logged("SecondHalfOfLoginProcess"));
}

// The codes are taken by value because the coroutine keeps its own copy across waits, while the
// caller's braced list is gone by then.
template <class Code>
Routine PlayerLoginTest::ShowAllMessages(MessageTitle title, std::vector<int32_t> codes) {
    const Engine::Wait confirmed = Engine::Until([this] { return _isContinue; });
    for (const int32_t code : codes) {
        auto& messages = LoginMessages::Instance();
        // Lowered before the message is shown. Done afterwards, it would wipe out a confirmation
        // given during the call, and the wait would not end.
        _isContinue = false;
        messages.IfCanShowMessages(messages.GetMessageTitle(title), messages.GetMessageContent(static_cast<Code>(code)),
                                   {this, [this] { _isContinue = true; }});
        co_await confirmed;
    }
}

Routine PlayerLoginTest::TestAllMessage() {
    using enum MessageTitle;
    DebugLogger::LogWarning("[PlayerLoginTest.TestAllMessage] Start");
    PlayerLogin::Instance().Messages.IsCanShowUI = true;
    const Routine shows[] = {
        ShowAllMessages<LoaderStatus>(ServerError, {1, 2, 3, 4, 0}),
        ShowAllMessages<LoadStatus>(VersionError, {-2, -3, 0, 99999999}),
        ShowAllMessages<int32_t>(
            Login, {0,        11001000, 11001999, 11011000, 11011999, 11001408, 11011408, 11010003, 11010001,
                    11020005, 21020006, 21010001, 21010008, 31000001, 31000005, 41040001, 41010001, 43020001,
                    50000000, 50000001, 50000002, 50000003, 50000004, 62010001, 99999999}),
        ShowAllMessages<Framework::StatusCode>(Login, {1024, 1040, 1025, 1049}),
        ShowAllMessages<Gameplay::Common::CreatePlayerRespCmdHelper::Result>(CreatePlayer, {0, 5, 6, 10, 7, 9}),
        ShowAllMessages<Gameplay::Common::EnterGameRespCmdHelper::EnterGameResult>(Login, {0, 1, 2, 50}),
    };
    for (const Routine& show : shows)
        co_await show;
    DebugLogger::LogWarning("[PlayerLoginTest.TestAllMessage] Finish");
    auto& last = LoginMessages::Instance();
    // Shown without a callback, so nothing waits for this last one.
    last.IfCanShowMessages(last.GetMessageTitle(Login), last.GetTimeOutMessage(), nullptr);
}

}  // namespace Tavro::GameModel::LoginSystem
