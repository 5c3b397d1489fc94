#pragma once

#include <cstdint>
#include <string>

#include "foundation/event.h"
#include "foundation/json.h"
#include "services/login/plugins/login_plugins.h"
#include "services/login/telemetry/device_info.h"

namespace Tavro::Brakk::Member {

using Foundation::Satellite::LoginSociety;

/// The device's identity, which goes with every request.
struct TavroMemberClientInfo {
    TavroMemberClientInfo();
    void SetSuffix(std::string suffix);

    std::string DeviceID;
    int32_t GameGuid = 10;
    std::string DeviceInfo;  ///< as a JSON text

private:
    Varsk::AndroidDeviceInfo _androidDeviceInfo;
};

/// What a request came to, with the identity as it is after it.
struct MemberAnswer {
    /// The service's own, or a number of the client or the transport. Which mean success differs by request.
    int32_t Status = 0;
    /// The service gave no answer that can be read: whatever the status is, it is no success.
    bool HasFailed = false;
    std::string Message;
    int32_t MemberGuid = 0;
    std::string MemberAccount, GameAccount;
    int64_t Time = 0;
    std::string Token;
};
using MemberActionResult = Foundation::Handler<void(const MemberAnswer&)>;

/// The client of the member platform. One request is waited for at a time: the first answer goes to the newest
/// callback.
class TavroMember : public Foundation::Tracked {
public:
    /// The running game's.
    static TavroMember& Current();
    TavroMember();

    TavroMemberClientInfo ClientInfo;
    std::string HashKey, MemberUrl;

    // From the last login.
    int32_t MemberGuid = 0;
    std::string MemberAccount, GameAccount;
    bool IsBind = false;
    int32_t Platform = 0;  ///< the LoginSociety to which the account is bound
    /// The account that already has the identity which was to be bound.
    std::string BindedgameAccount;
    std::string LoginUrl;

    void SetGameInfo(int32_t gameCode, std::string hashKey, bool isDebug);

    void AppBoot(MemberActionResult callback);
    /// As a guest.
    void DeviceLogin(MemberActionResult callback);
    void AccPassLogin(const std::string& account, const std::string& password, MemberActionResult callback);
    void RegAccPass(const std::string& account, const std::string& password, MemberActionResult callback);
    void BindAccPass(const std::string& account, const std::string& password, MemberActionResult callback);
    void OpenidLogin(LoginSociety platform, MemberActionResult callback);
    void OpenidBind(LoginSociety platform, MemberActionResult callback);

private:
    enum class Reader { Login, Bind };

    void AskPlatform(LoginSociety platform, Reader reader, MemberActionResult callback);
    /// `fields` are the request's own, which stand between the device's id and the game's.
    void Send(const std::string& eventName, Foundation::Json::Object fields, Reader reader,
              MemberActionResult callback);
    void OnAnswer(Reader reader, int32_t transportStatus, const std::string& text);
    void ParseReceiveData(Reader reader, const std::string& body, MemberAnswer& answer);

    MemberActionResult _loginCallbackCache;
    int64_t _time = 0;
    std::string _token;
};

}  // namespace Tavro::Brakk::Member
