#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Tavro::DevServer {

class Database;

/// Somebody who may sign in: a guest, until an address or an outside identity is bound to it.
struct Account {
    int64_t Id = 0;  ///< the member id
    /// Random, as whoever knows it can have its token renewed.
    std::string Name;
    std::string Email;
    std::string Password;  ///< salted and stretched
    int32_t Platform = 0;  ///< of the outside identity

    bool IsBound() const { return !Email.empty() || Platform != 0; }
};

/// Who gave a token out: the account service, for the login server; or the member platform, for the account service.
enum class TokenKind { Login = 0, Member = 1 };

/// The kinds of identities that a device has at the member platform: its guests, and who signed in on it last.
constexpr std::string_view GuestOfDevice = "guest", LastOfDevice = "device";

/// The accounts in the store, the ways to them, and their tokens.
class Accounts {
public:
    explicit Accounts(Database& store) : _store(store) {}

    Account Create();
    std::optional<Account> ById(int64_t id) const;
    std::optional<Account> ByName(std::string_view name) const;
    std::optional<Account> ByEmail(std::string_view email) const;
    void Save(const Account& account);

    /// Identities are a device's id, or what an outside platform calls its user.
    std::optional<Account> ByIdentity(std::string_view kind, std::string_view identity) const;
    void SetIdentity(std::string_view kind, std::string_view identity, const Account& account);

    /// The device's guest. Once it is bound, whoever was the guest before is again.
    std::optional<Account> GuestOf(std::string_view device) const;
    void SetGuest(std::string_view device, const Account& guest);

    /// Only its digest is kept. An account's oldest tokens become void as new ones come.
    std::string IssueToken(const Account& account, TokenKind kind);
    bool IsTokenValid(const Account& account, TokenKind kind, std::string_view token) const;

private:
    Database& _store;
};

}  // namespace Tavro::DevServer
