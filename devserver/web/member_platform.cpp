#include "devserver/web/member_platform.h"

#include <map>

#include "devserver/store/database.h"
#include "devserver/store/passwords.h"
#include "devserver/store/secrets.h"
#include "foundation/clock.h"
#include "foundation/crypto_helper.h"
#include "foundation/digest.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

/// Logins without a password succeed with SignedIn, all other actions with Done.
enum MemberStatus { Done = 0, SignedIn = 1, BadRequest = -1, WrongPassword = -4, EmailTaken = -5, BoundElsewhere = -8 };

constexpr size_t LongestEmail = 254;

Json MemberRefusal(MemberStatus status, const char* message) {
    return Json::Object{{"Status", static_cast<int>(status)}, {"Msg", message}};
}

/// The token covers these fields in this order; each action has only some of them.
std::string TokenOf(const Json& request, std::string text) {
    for (const char* field : {"device_id", "user_account", "user_passwd", "openid_list", "business_token", "openid",
                              "platform", "game_guid", "time"})
        text += request[field].AsString();
    return Hex(Md5(AsBytes(text)));
}

template <class Work>
Json Committed(Database& store, Work work) {
    Database::Transaction transaction(store);
    Json answer = work();
    transaction.Commit();
    return answer;
}

}  // namespace

MemberPlatform::MemberPlatform(WebListener& web, Database& store, Passwords& passwords)
    : ActionKey(LastingSecret(store, "member platform")),
      LoginKey(LastingSecret(store, "member login")),
      _store(store),
      _accounts(store),
      _passwords(passwords) {
    web.Route("member-login", LoginPath,
              [this](const WebRequest& request, const WebReply& reply) { OnLogin(request.Body, reply); });
    web.Route("member", "/member/V1/MemberAction.php",
              [this](const WebRequest& request, const WebReply& reply) { OnAction(request.Body, reply); });
}

void MemberPlatform::OnLogin(const Json& request, const WebReply& reply) {
    const std::string &email = request["Account"].AsString(), &password = request["Password"].AsString();
    const auto checkCode = CryptoHelper::GetSHA1(email, password, request["RequestNumber"].AsInteger(), LoginKey);
    if (!IsSameSecret(checkCode, request["CheckCode"].AsString()))
        return reply(MemberRefusal(BadRequest, "The check code is wrong."));
    const Account account = _accounts.ByEmail(email).value_or(Account());
    _passwords.Check(password, account.Password, [this, account, reply](bool isRight) {
        if (!isRight) return reply(MemberRefusal(WrongPassword, "The address or the password is wrong."));
        reply(Json(Json::Object{{"Status", 0}, {"Token", _accounts.IssueToken(account, TokenKind::Member)}}));
    });
}

void MemberPlatform::OnAction(const Json& request, const WebReply& reply) {
    if (!IsSameSecret(TokenOf(request, ActionKey), request["token"].AsString()))
        return reply(MemberRefusal(BadRequest, "The token is wrong."));
    if (request["device_id"].AsString().empty()) return reply(MemberRefusal(BadRequest, "The device has no id."));

    const std::string& action = request["EventName"].AsString();
    if (action == "Login") return LogIn(request, reply);
    if (action == "Reg" || action == "Bind") return Register(request, action == "Bind", reply);
    reply(Committed(_store, [&] {
        if (action == "AppBoot") return Boot(request);
        if (action == "DeviceLogin") return LogInAsGuest(request);
        if (action == "OpenidLogin" || action == "FacebookLogin") return UseOutsideIdentity(request, false);
        if (action == "OpenidBind" || action == "FacebookBind") return UseOutsideIdentity(request, true);
        return MemberRefusal(BadRequest, "There is no such action.");
    }));
}

Json MemberPlatform::Boot(const Json& request) { return Admit(request, CurrentOf(request), Done); }

Json MemberPlatform::LogInAsGuest(const Json& request) { return Admit(request, GuestOf(request), SignedIn); }

void MemberPlatform::LogIn(const Json& request, const WebReply& reply) {
    const Account account = _accounts.ByEmail(request["user_account"].AsString()).value_or(Account());
    _passwords.Check(request["user_passwd"].AsString(), account.Password, [=, this](bool isRight) {
        if (!isRight) return reply(MemberRefusal(WrongPassword, "The address or the password is wrong."));
        reply(Committed(_store, [&] { return Admit(request, account, Done); }));
    });
}

void MemberPlatform::Register(const Json& request, bool isBinding, const WebReply& reply) {
    const std::string &email = request["user_account"].AsString(), &password = request["user_passwd"].AsString();
    if (email.find('@') == std::string::npos || email.size() > LongestEmail || password.empty())
        return reply(MemberRefusal(BadRequest, "A member needs an address and a password."));
    _passwords.Stretch(password, [=, this](const std::string& stored) {
        reply(Committed(_store, [&] {
            if (_accounts.ByEmail(email)) return MemberRefusal(EmailTaken, "The address has an account.");
            Account account = isBinding ? CurrentOf(request) : _accounts.Create();
            if (!account.Email.empty()) return MemberRefusal(BadRequest, "The account has an address.");
            account.Email = email;
            account.Password = stored;
            _accounts.Save(account);
            return Admit(request, account, Done);
        }));
    });
}

/// No outside platform can be asked from here: an identity is as good as the request's signature.
Json MemberPlatform::UseOutsideIdentity(const Json& request, bool isBinding) {
    static const std::map<std::string, int32_t> numbers = {
        {"Facebook", 1}, {"Google", 2}, {"GameCenter", 3}, {"Dize", 5}};
    const bool isOpenId = request.Find("openid") != nullptr;
    const auto platform = numbers.find(isOpenId ? request["platform"].AsString() : "Facebook");
    std::string identity = request[isOpenId ? "openid" : "business_token"].AsString();
    if (identity.empty()) identity = request["openid_list"].AsString();
    if (platform == numbers.end() || identity.empty()) return MemberRefusal(BadRequest, "There is no identity.");

    auto account = _accounts.ByIdentity(platform->first, identity);
    if (account && isBinding && account->Id != CurrentOf(request).Id) {
        Json refusal = MemberRefusal(BoundElsewhere, "The identity belongs to another account.");
        refusal.Set("UserInfo", Json::Object{{"game_account", account->Name}});
        return refusal;
    }
    if (!account) {
        account = isBinding ? CurrentOf(request) : _accounts.Create();
        account->Platform = platform->second;
        _accounts.Save(*account);
        _accounts.SetIdentity(platform->first, identity, *account);
    }
    return Admit(request, *account, isBinding ? Done : SignedIn);
}

Account MemberPlatform::CurrentOf(const Json& request) {
    const auto last = _accounts.ByIdentity(LastOfDevice, request["device_id"].AsString());
    return last ? *last : GuestOf(request);
}

Account MemberPlatform::GuestOf(const Json& request) {
    const std::string& device = request["device_id"].AsString();
    if (const auto known = _accounts.GuestOf(device)) return *known;
    const Account guest = _accounts.Create();
    _accounts.SetGuest(device, guest);
    return guest;
}

Json MemberPlatform::Admit(const Json& request, const Account& account, int status) {
    _accounts.SetIdentity(LastOfDevice, request["device_id"].AsString(), account);
    const int64_t time = (Clock::Current().UtcNow().Ticks() - DateTime::UnixEpochTicks) / TimeSpan::PerSecond;
    const Json::Object user{{"user_guid", account.Id},
                            {"user_account", account.Email.empty() ? Format("guest{0}", account.Id) : account.Email},
                            {"game_account", account.Name},
                            {"time", time},
                            {"token", _accounts.IssueToken(account, TokenKind::Member)},
                            {"is_bind", account.IsBound() ? 1 : 0},
                            {"platform", account.Platform}};
    return Json::Object{{"Status", status}, {"Msg", "OK"}, {"UserInfo", user}};
}

}  // namespace Tavro::DevServer
