/*
 * Signs a player in through two servers in turn. The login server takes the third-party account
 * and token, and its answer, a LoginFinishedParam kept in the data store, tells where the game
 * server is and which key it expects. ServerLogin drives the two steps, each under an input lock
 * with a time-out, and reports a code to its caller: 0 from the first step starts the second, and
 * any other code ends the run. Since the store carries the record between the steps, it must be
 * written before the game server connection starts.
 */
#include "services/login/older/older_connection.h"

#include "engine/store/settings_store.h"
#include "flow/config/service_configs.h"
#include "foundation/log.h"
#include "foundation/messenger.h"
#include "framework/data_keys.h"
#include "framework/input_constraint.h"
#include "services/agents/migration_agent.h"
#include "services/login/game_server_connection.h"
#include "services/login/login_records.h"

namespace Tavro::Gameplay::Core::Login {

using DataDepositorySystem::DataDepositoryCenter;
using DataDepositorySystem::DataKeyOf;
using Foundation::ShareLogger;
using InputConstrainSystem::InputConstraint;
using LoginSystem::LoginFinishedParam;
using SessionOwner = GameModel::LoginSystem::GameServerConnection;
namespace DataKeys = DataDepositorySystem::DataKeys;

namespace {

// Each step gets this time for itself: a login server that answers after 14 seconds still leaves
// the game server its full 15.
constexpr float StepTimeoutSeconds = 15;

// Logs which entry is absent and passes the empty optional on, so the caller has to test the
// result before using it.
template <class T>
std::optional<T> HandedOver(const DataDepositorySystem::DataKey<T>& key, std::string_view what) {
    auto value = DataDepositoryCenter::TryGetData(key);
    if (!value) ShareLogger::Instance().Error("{0} is missing.", what);
    return value;
}

}  // namespace

GameServerConnection& GameServerConnection::Instance() {
    return Engine::Game::Current().System<GameServerConnection>();
}

// This accessor and the two below pass straight through to the shared session owner; the auth
// agent is the one thing this class holds itself.
const std::shared_ptr<ServiceSystem::GameServicePeer>& GameServerConnection::GameServicePeer() {
    return SessionOwner::GameServicePeer();
}

bool GameServerConnection::IsAlive() { return SessionOwner::Instance()->IsAlive(); }

Foundation::Event<>& GameServerConnection::OnRelogin() { return SessionOwner::OnReLogin(); }

// Without a migration request the target comes from the data store, which a successful login
// server step has filled; with one, it is parsed from the request. If neither yields a target, the
// call ends without raising OnFinishedGameServerConnection, and a waiting ServerLogin hears of it
// through its time-out.
void GameServerConnection::ConnectionStart(const std::optional<Foundation::Params>& migration) {
    std::optional<LoginFinishedParam> target;
    if (!migration) {
        target = HandedOver(DataKeyOf<LoginFinishedParam>(), "LoginFinishedParam data");
    } else if (LoginFinishedParam named; Application::MigrationCmdHelper::Parse(*migration, named.ServerName,
                                                                                named.ServerAddress, named.AuthKey)) {
        target = named;
    }
    if (!target) return;
    ShareLogger::Instance().Debug(
        "[GameServerConnection.ConnectionStart] isMigration = {0}, serverAddress = <color=red>{1}</color>",
        migration.has_value(), target->ServerAddress);

    auto& owner = *SessionOwner::Instance();
    // Has to come before the calls to GameServiceAgent() below, so that the handler and the start
    // go to the new session and not to the one being dropped.
    owner.DestroyAgent();
    _authAgent = std::make_unique<LoginSystem::GameAuthAgent>(
        GameServicePeer(), CodeCallback(this, [this](int32_t code) { OnFinishedGameServerConnection(code); }));
    // The key can be sent only after the session has started, so the handler is added before
    // Start. It captures its own copy of the key because target is gone once this method returns.
    owner.GameServiceAgent().OnStarted.Add(this, [this, key = target->AuthKey](const auto&) {
        ShareLogger::Instance().Debug("[GameServerListener.OnSessionStarted] start");
        _authAgent->SendRequest(key);
    });
    owner.GameServiceAgent().Start(target->ServerAddress, std::nullopt, std::nullopt);
}

LoginServerConnection::LoginServerConnection() {
    const auto& config = LoginServiceConfig::Instance();
    ShareLogger::Instance().Debug("[LoginServerConnection.~ctor] <color=red>{0}:{1}</color>", config.Ip, config.UDP);
    _agent = std::make_shared<LoginSystem::LoginServiceAgent>(config.Ip, config.UDP, config.ConnectionMode());
    _agent->OnFinishedLoginEvent.Add(this, &LoginServerConnection::OnFinished);
    // The agent is pumped from the host's update. Update() works on its own shared copy of the
    // pointer, so the agent outlives the call even if a handler destroys this connection
    // meanwhile.
    Framework::SingletonHost::Current().OnUpdate.Add(this, &LoginServerConnection::Update);
}

void LoginServerConnection::LoginStart() {
    // All four are read before the check, so the log names each missing entry and not just the
    // first. The device ID isn't sent here, but PlayerInfoManager needs it later to enter the
    // game.
    const auto isCustom = HandedOver(DataKeys::IsCustomLogin, "Custom Login flag");
    const auto device = HandedOver(DataKeys::ThirdPartyDeviceID, "Device ID");
    const auto account = HandedOver(DataKeys::ThirdPartyAccountUID, "Account UID");
    const auto token = HandedOver(DataKeys::ThirdPartyLoginToken, "Third party login token");
    if (!isCustom || !device || !account || !token)
        return ShareLogger::Instance().Error("Login with third party info failed.");
    _agent->Start(*isCustom, *account, *token, nullptr);
}

void LoginServerConnection::OnFinished(int32_t code, const std::optional<LoginFinishedParam>& param) {
    // A success without a record is of no use, as the next step needs its address and key, so it
    // is turned into a failure with code 50000003.
    if (code == 0 && !param) code = static_cast<int32_t>(GameClientError::LoginServerParseFailed);
    // Stored before the event is raised, because ServerLogin answers a 0 by calling
    // ConnectionStart, which reads this record at once.
    if (code == 0) DataDepositoryCenter::SetData(DataKeyOf<LoginFinishedParam>(), *param);
    OnFinishedLoginEvent(code);
    Foundation::Utilities::MessageManager::Broadcast<int32_t, std::optional<LoginFinishedParam>>("LoginFinishedEvent",
                                                                                                 code, param);
}

// The game server connection is one shared instance, so a single subscription here covers all
// runs. The login server connection is new for each run and is therefore subscribed to in Login.
ServerLogin::ServerLogin() {
    GameServerConnection::Instance().OnFinishedGameServerConnection.Add(this, &ServerLogin::OnGameServerEnd);
}

void ServerLogin::Login(CodeCallback callback) {
    _isCancelled = false;
    _callback = std::move(callback);
    _loginServer = std::make_unique<LoginServerConnection>();
    _loginServer->OnFinishedLoginEvent.Add(this, &ServerLogin::OnLoginServerEnd);
    // The time-out ends in the same method as a real answer, so both release the input and report
    // in one place. The lock is taken before LoginStart, so an answer finds it in place.
    InputConstraint::LockWithTimeout(
        {this, [this] { OnLoginServerEnd(static_cast<int32_t>(GameClientError::LoginServerTimeout)); }},
        StepTimeoutSeconds);
    _loginServer->LoginStart();
}

void ServerLogin::OnLoginServerEnd(int32_t code) {
    // Done before the cancel check, so that a cancelled run still gives the input back.
    InputConstraint::UnlockWithTimeout();
    if (_isCancelled) return;
    if (code != 0) return _callback.Notify(code);
    InputConstraint::LockWithTimeout(
        {this, [this] { OnGameServerEnd(static_cast<int32_t>(GameClientError::GameServerTimeout)); }},
        StepTimeoutSeconds);
    GameServerConnection::Instance().ConnectionStart();
}

void ServerLogin::OnGameServerEnd(int32_t code) {
    InputConstraint::UnlockWithTimeout();
    if (_isCancelled) return;
    if (code == 0) {
        // Takes the record out of the store, so a later login can't pick up this one's server and
        // key by mistake.
        const auto param = DataDepositoryCenter::GetData(DataKeyOf<LoginFinishedParam>(), /*remove=*/true);
        auto& store = Engine::ProtectedStore::Current();
        // The member ID is saved only when this login used the account that the protected store
        // remembers; with another account, the saved ID stays as it was.
        const bool isSaved = DataDepositoryCenter::TryGetData(DataKeys::ThirdPartyAccountUID) ==
                             store.GetText(GameModel::LoginSystem::AccountInfo::AccountKey);
        if (isSaved) store.SetText(MemberIDKey, param.MemberId);
    }
    _callback.Notify(code);
}

}  // namespace Tavro::Gameplay::Core::Login
