#pragma once

#include <optional>
#include <string>

#include "devserver/store/accounts.h"
#include "devserver/web/web_listener.h"

namespace Tavro::DevServer {

/// Turns a guest's request, or a member's token, into an account and a token for the login server.
class AccountService {
public:
    static constexpr const char* Path = "/account";

    AccountService(WebListener& web, Database& store);

    /// With which clients sign their requests.
    const std::string Key;

private:
    Foundation::Json Answer(const Foundation::Json& request);
    std::optional<Account> MemberOf(const Foundation::Json& data) const;
    /// A guest who was saved before the device came to the member platform, or while that was off, is the device's
    /// guest there from now on: also at once, if it signs in as a guest.
    void TakeGuestAlong(const std::string& saved, const std::string& device, Account& account);

    Database& _store;
    Accounts _accounts;
};

}  // namespace Tavro::DevServer
