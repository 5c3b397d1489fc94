#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "foundation/enum_names.h"
#include "foundation/json.h"
#include "services/login/account/credential_post.h"

namespace Tavro::WebService {

/// The numbers of the sign-in plug-ins. They are not those of the saved login way.
TAVRO_ENUM(LoginWay, int32_t, None = 0, Guest = 1, AccountPassword = 2, Facebook = 3, Varsk = 4)
TAVRO_ENUM(ServiceError, int32_t, Others = 0, ConnectionFailed = 1, VerificationFailed = 2, Timeout = 3, UserCancel = 4)

/// What a request to the account service carries; a guest's carries nothing.
class PluginBase {
public:
    virtual ~PluginBase() = default;
    /// What enters the check code. It may hold a password: never for a log.
    virtual std::string ToString() const { return {}; }
    virtual Foundation::Json ToJson() const { return ""; }
};

namespace AccountSystem {

TAVRO_ENUM(RequestCode, int32_t, GuestLogin = 1, LoginVerification = 2, ThirdPartyLogin = 3, ThirdPartyBind = 4,
           ThirdPartyUnbind = 5, ThirdPartyInfo = 6)

/// The statuses that the client itself gives; all others are the service's.
namespace AccountStatus {
enum : int32_t {
    Unreadable = 11000001,
    NoSuchPlugin = 11000002,
    NetworkError = 11001000,
    MemberCancelled = 11010001,
    MemberUnreadable = 11010002,
    MemberRefused = 11010003,
    MemberNetworkError = 11011000,  ///< plus the status of the post
    PluginCancelled = 11020005,
};
}

/// A sign-in plug-in: finds out who the player is elsewhere, and is then the data of the request.
class LoginBase : public PluginBase, public Foundation::Tracked {
public:
    /// 0 for success.
    using Callback = Foundation::Handler<void(int32_t status)>;

    virtual LoginWay LoginWayNumber() const = 0;
    virtual void Login(Callback callback) = 0;
};

/// The client of the account web service, which gives out the account and token for the login server.
class AccountServiceAgent : public Foundation::Tracked {
public:
    /// Account and token are empty when the client itself has failed.
    using Callback = Foundation::Handler<void(int32_t status, const std::string& account, const std::string& token)>;
    using Plugins = std::vector<std::unique_ptr<LoginBase>>;

    /// With the game's settings and plug-ins. `getAccount` names the account that each request is for.
    explicit AccountServiceAgent(std::function<std::string()> getAccount);
    AccountServiceAgent(Plugins plugins, int32_t gameCode, std::string serviceUrl, std::string hashKey,
                        WebService::SendWebRequest sendWebRequest, std::function<std::string()> getAccount);

    /// The one that was made last, while it lives.
    static Foundation::Ref<AccountServiceAgent> Instance;

    std::string ServiceUrl, HashKey;
    WebService::SendWebRequest SendWebRequest;

    /// Makes an account, or renews the token of the one there is.
    void GuestLogin(Callback callback);
    void ThirdPartyLogin(LoginWay loginWay, Callback callback);

private:
    std::string PackRequest(RequestCode request, const PluginBase& data) const;
    void Send(RequestCode request, const PluginBase& data, Callback callback);

    Plugins _loginPlugins;
    int32_t _gameCode;
    std::function<std::string()> _getAccountHandler;
};

/// A client that keeps its account in the protected store, as the older login does. The first one is saved at once: a
/// guest whose first login is cut off comes back to it. Another one takes its place only when its owner says so.
class AccountManager : public Foundation::Tracked {
public:
    AccountManager();

    void GuestLogin(AccountServiceAgent::Callback callback);
    void ThirdPartyLogin(LoginWay loginWay, AccountServiceAgent::Callback callback);

    const std::string& GetAccount() const { return _account; }
    void SetAccount(std::string account);
    void ResetAccount();

    static ServiceError StatusParser(int32_t status);

private:
    AccountServiceAgent::Callback SavingTheAccount(AccountServiceAgent::Callback callback);

    std::string _account;
    AccountServiceAgent _agent;
};

}  // namespace AccountSystem
}  // namespace Tavro::WebService
