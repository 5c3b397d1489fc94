/*
 * Runs a sign-in through the member platform's screens and keeps the device id, account and token
 * that they return. Login first hands the game's settings to TavroMember, then opens the screens,
 * whose result comes back to LoginResult and from there to the stored callback. ToString and
 * ToJson write out the same six values, so they carry a usable identity only after a successful
 * result.
 */
#include "services/login/member/varsk_login.h"

#include "flow/machine/game_flow_config.h"
#include "foundation/text.h"
#include "services/login/game_server_connection.h"
#include "services/login/member/member_config.h"
#include "services/login/member/member_screens.h"

namespace Tavro::GameModel::LoginSystem {

void VarskLogin::Login(Callback callback) {
    const auto& flow = Gameplay::Core::GameFlowConfig::Instance();
    _isDebug = flow.IsVarskDebug;
    // A game code that isn't a number leaves the one from before, which is 60 at first.
    if (int32_t gameCode = 0; Foundation::ParseNumber(flow.VarskGameCode, gameCode)) _gameCode = gameCode;
    Brakk::Member::TavroMember::Current().SetGameInfo(_gameCode, Brakk::MemberConfig::Instance().HashKey, _isDebug);

    const auto screens =
        Gameplay::Core::DataDepositorySystem::DataDepositoryCenter::TryGetData(Brakk::UI::MelkoLoginUIManager::Key);
    if (!screens) return callback.Notify(static_cast<int32_t>(VarskLoginErrorCode::PluginNotFound));
    // Clearing the handler first leaves this object as its one listener, so a second Login doesn't
    // bring each result twice.
    _loginCallback = std::move(callback);
    (*screens)->LoginResultHandler.Clear();
    (*screens)->LoginResultHandler.Add(this, &VarskLogin::LoginResult);

    using Brakk::UI::UIFlag;
    constexpr int32_t secondsToChoose = 3;
    const auto& connection = *GameServerConnection::Instance();
    // A relogin for linking opens BindAccount with 3 seconds, any other relogin opens Wait with 0,
    // and a first login opens Wait with 3.
    const bool isLinking = connection.ReloginPurpose() == ReloginFor::Linking;
    (*screens)->OpenLoginUI(/*skipAppBoot=*/false, connection.IsRelogin() && !isLinking ? 0 : secondsToChoose,
                            isLinking ? UIFlag::BindAccount : UIFlag::Wait);
}

void VarskLogin::LoginResult(int32_t status, const std::string& deviceId, const std::string& account,
                             const std::string& token) {
    // Whatever the screens' status was, the caller sees PluginNotFound. The callback is taken out
    // before it is called, so a Login started from within it can store a new one.
    if (status != 0)
        return std::exchange(_loginCallback, nullptr).Notify(static_cast<int32_t>(VarskLoginErrorCode::PluginNotFound));
    _deviceID = deviceId;
    _account = account;
    _token = token;
    _loginCallback.Notify(0);
}

std::string VarskLogin::ToString() const {
    // The values stand side by side without separators, and _isDebug prints as a number: a game
    // code of 60 with debug 1 reads 601.
    return Foundation::Format("{0}{1}{2}{3}{4}{5}", static_cast<int32_t>(LoginWayNumber()), _gameCode, _isDebug,
                              _deviceID, _account, _token);
}

Foundation::Json VarskLogin::ToJson() const {
    return Foundation::Json::Object{{"LoginWay", static_cast<int32_t>(LoginWayNumber())},
                                    {"GameCode", _gameCode},
                                    {"IsDebug", _isDebug},
                                    {"DeviceID", _deviceID},
                                    {"Account", _account},
                                    {"Token", _token}};
}

}  // namespace Tavro::GameModel::LoginSystem
