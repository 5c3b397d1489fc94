#include "devserver/web/account_service.h"

#include "devserver/store/database.h"
#include "devserver/store/secrets.h"
#include "foundation/crypto_helper.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

enum RequestNumber { GuestLogin = 1, ThirdPartyLogin = 3 };
enum LoginWay { ByPassword = 2, ByMemberPlatform = 4 };
enum AccountStatus { UnknownRequest = 21010001, WrongCheckCode = 21010002, NotVerified = 21020006 };

Json AccountRefusal(AccountStatus status) { return Json::Object{{"Status", static_cast<int>(status)}}; }

/// A sign-in's data as the check code covers it: its values, one after the other.
std::string SignedText(const Json& data) {
    std::string text;
    for (const auto& [name, value] : data.Members())
        text += value.IsString() ? value.AsString() : value.Dump();
    return text;
}

}  // namespace

AccountService::AccountService(WebListener& web, Database& store)
    : Key(LastingSecret(store, "account service")), _store(store), _accounts(store) {
    web.Route("account", Path,
              [this](const WebRequest& request, const WebReply& reply) { reply(Answer(request.Body)); });
}

Json AccountService::Answer(const Json& request) {
    const int64_t number = request["RequestNumber"].AsInteger();
    const std::string& name = request["Account"].AsString();
    if (number != GuestLogin && number != ThirdPartyLogin) return AccountRefusal(UnknownRequest);
    const std::string checkCode = CryptoHelper::GetSHA1(request["GameCode"].AsInteger(), number, name,
                                                        SignedText(request["Data"]), request["Time"].AsInteger(), Key);
    if (!IsSameSecret(checkCode, request["CheckCode"].AsString())) return AccountRefusal(WrongCheckCode);

    Database::Transaction transaction(_store);
    std::optional<Account> account;
    if (number == ThirdPartyLogin) {
        account = MemberOf(request["Data"]);
        if (account) TakeGuestAlong(name, request["Data"]["DeviceID"].AsString(), *account);
    } else {
        account = name.empty() ? _accounts.Create() : _accounts.ByName(name);
    }
    if (!account) return AccountRefusal(NotVerified);
    const std::string token = _accounts.IssueToken(*account, TokenKind::Login);
    transaction.Commit();
    return Json::Object{{"Status", 0}, {"Account", account->Name}, {"Token", token}};
}

std::optional<Account> AccountService::MemberOf(const Json& data) const {
    const int64_t way = data["LoginWay"].AsInteger();
    const std::string& name = data["Account"].AsString();
    if (way != ByPassword && way != ByMemberPlatform) return std::nullopt;
    auto account = way == ByPassword ? _accounts.ByEmail(name) : _accounts.ByName(name);
    if (account && !_accounts.IsTokenValid(*account, TokenKind::Member, data["Token"].AsString())) account.reset();
    return account;
}

void AccountService::TakeGuestAlong(const std::string& saved, const std::string& device, Account& account) {
    const auto guest = _accounts.ByName(saved);
    if (!guest || guest->IsBound() || device.empty()) return;
    _accounts.SetGuest(device, *guest);
    if (account.IsBound()) return;
    account = *guest;
    _accounts.SetIdentity(LastOfDevice, device, account);
}

}  // namespace Tavro::DevServer
