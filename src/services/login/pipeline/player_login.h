#pragma once

#include <map>
#include <memory>
#include <vector>

#include "services/login/login_records.h"
#include "services/login/pipeline/state_process.h"

namespace Tavro::GameModel::LoginSystem {

/// The keys of the login's states, in the order of a whole sign-in.
enum class LoginStep : int32_t { WebConfig = 9, AccountService, LoginService, GameService, PlayerCreate, EnterGame };

/// A table of states over the saved records, and the runner that steps through some of them.
class PlayerLoginBase : public Foundation::Tracked {
public:
    using Finished = StateProcess::Finished;

    virtual ~PlayerLoginBase() = default;

    PlayerLoginInfo Info;
    void LoadRecord() { Info.LoadRecord(); }
    void ClearRecord() { Info.ClearRecord(); }

    /// Runs those states once the routine is started. With a key that the table lacks nothing runs, and nobody is told.
    Engine::Routine StartStatesProcess(Finished onFinish, const std::vector<LoginStep>& stateIndexs);

    /// The first state of that class, or null.
    template <class T>
    T* GetState() const {
        for (const auto& [key, state] : _states) {
            if (auto* found = dynamic_cast<T*>(state.get())) return found;
        }
        return nullptr;
    }

protected:
    std::map<LoginStep, std::shared_ptr<IState>> _states;

private:
    StateProcess _stateProcess;
};

/// The login driver: an entry for each way of signing in. An entry gives a routine, which its caller starts at once; a
/// newer one ends the last, and so does the driver's end.
class PlayerLogin final : public PlayerLoginBase {
public:
    struct Options {
        bool IsSkipCreatePlayer = false;        ///< a member without a player gets one unasked
        bool IsStopBeforeCreatePlayer = false;  ///< ends when the game server has taken the key
        bool IsCanShowUI = true;                ///< failures are told to the player
    };

    PlayerLogin();

    /// Made with the saved records when there is none. It ends with a relogin, or a login that was given up.
    static PlayerLogin& Instance();
    static bool IsInstanceExist();
    static void DestroyLogin();
    /// The same as Instance, with the records as they are saved now.
    static PlayerLogin& Reloaded();

    Engine::Routine FastLogin(Options options, Finished onFinish);
    Engine::Routine AccountLogin(Options options, Finished onFinish);
    Engine::Routine SkipAccountServiceLogin(Options options, Finished onFinish);
    Engine::Routine FacebookLogin(Options options, Finished onFinish);
    Engine::Routine VarskLogin(Options options, Finished onFinish);
    /// With the saved account and member id; without both it fails at once, with no state.
    Engine::Routine EnterGame(Options options, Finished onFinish);
    /// The same also for an account whose first login never ended. The member platform's is renewed like a guest's.
    Engine::Routine ResumeSavedAccount(Options options, Finished onFinish);

    Engine::Routine LoadWebConfig(bool isCanShowUI, Finished onFinish);
    Engine::Routine CreatePlayer(bool isCanShowUI, Finished onFinish);
    Engine::Routine StartLoginProcessFormGameService(bool isCanShowUI, Finished onFinish);
    Engine::Routine StartLoginProcess(Options options, Finished onFinish);

    LoginMessagesHelper Messages;

private:
    void InitializeStates();
    Engine::Routine SignIn(AccountServiceLoginWay loginWay, Options options, Finished onFinish);

    SettingsStoreHelper _store;
};

}  // namespace Tavro::GameModel::LoginSystem
