#pragma once

#include <string>

#include "devserver/store/accounts.h"
#include "devserver/web/web_listener.h"

namespace Tavro::DevServer {

class Passwords;

/// Where devices sign in as guests, and members register, bind and sign in. Its tokens are for the account service.
class MemberPlatform {
public:
    static constexpr const char* LoginPath = "/member-login";

    MemberPlatform(WebListener& web, Database& store, Passwords& passwords);

    /// With which clients sign their actions, and their plain logins by password.
    const std::string ActionKey, LoginKey;

private:
    using Json = Foundation::Json;

    void OnLogin(const Json& request, const WebReply& reply);
    void OnAction(const Json& request, const WebReply& reply);

    Json Boot(const Json& request);
    Json LogInAsGuest(const Json& request);
    void LogIn(const Json& request, const WebReply& reply);
    void Register(const Json& request, bool isBinding, const WebReply& reply);
    Json UseOutsideIdentity(const Json& request, bool isBinding);

    /// The account that last signed in on the request's device; at first its guest's.
    Account CurrentOf(const Json& request);
    Account GuestOf(const Json& request);
    /// Makes it the device's current account, and tells the client of it.
    Json Admit(const Json& request, const Account& account, int status);

    Database& _store;
    Accounts _accounts;
    Passwords& _passwords;
};

}  // namespace Tavro::DevServer
