#include "devserver/store/accounts.h"

#include "devserver/store/database.h"
#include "devserver/store/secrets.h"
#include "foundation/clock.h"
#include "foundation/digest.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

constexpr int TokensPerAccount = 8;
constexpr TimeSpan TokenLife = TimeSpan::FromDays(30);

std::string DigestOf(std::string_view token) { return Hex(Sha256(AsBytes(token))); }

/// A device's guests stand in a row, the latest in front.
std::string PlaceOfGuest(std::string_view device, int place) {
    return place == 0 ? std::string(device) : Format("{0} {1}", device, place);
}

}  // namespace

Account Accounts::Create() {
    Account account{.Name = NewSecret()};
    account.Id = _store.Insert("INSERT INTO accounts (name) VALUES (?)", {account.Name});
    return account;
}

std::optional<Account> Accounts::ById(int64_t id) const {
    const auto row = _store.First("SELECT name, email, password, platform FROM accounts WHERE id = ?", {id});
    if (!row) return std::nullopt;
    return Account{id, row->Text(0), row->Text(1), row->Text(2), row->Number32(3)};
}

std::optional<Account> Accounts::ByName(std::string_view name) const {
    return ById(_store.Number("SELECT id FROM accounts WHERE name = ?", {name}));
}

std::optional<Account> Accounts::ByEmail(std::string_view email) const {
    return ById(_store.Number("SELECT id FROM accounts WHERE email = ?", {email}));
}

void Accounts::Save(const Account& account) {
    _store.Run("UPDATE accounts SET email = NULLIF(?, ''), password = ?, platform = ? WHERE id = ?",
               {account.Email, account.Password, account.Platform, account.Id});
}

std::optional<Account> Accounts::ByIdentity(std::string_view kind, std::string_view identity) const {
    return ById(
        _store.Number("SELECT account FROM identities WHERE kind = ? AND identity = ?", {kind, DigestOf(identity)}));
}

void Accounts::SetIdentity(std::string_view kind, std::string_view identity, const Account& account) {
    _store.Run("INSERT OR REPLACE INTO identities VALUES (?, ?, ?)", {kind, DigestOf(identity), account.Id});
}

std::optional<Account> Accounts::GuestOf(std::string_view device) const {
    for (int place = 0;; ++place) {
        auto guest = ByIdentity(GuestOfDevice, PlaceOfGuest(device, place));
        if (!guest || !guest->IsBound()) return guest;
    }
}

void Accounts::SetGuest(std::string_view device, const Account& guest) {
    Account next = guest;
    for (int place = 0;; ++place) {
        const std::string here = PlaceOfGuest(device, place);
        const auto known = ByIdentity(GuestOfDevice, here);
        SetIdentity(GuestOfDevice, here, next);
        if (!known || known->Id == guest.Id) return;
        next = *known;
    }
}

std::string Accounts::IssueToken(const Account& account, TokenKind kind) {
    std::string token = NewSecret();
    const DateTime end = Clock::Current().UtcNow() + TokenLife;
    _store.Run("INSERT INTO tokens (digest, account, kind, expires) VALUES (?, ?, ?, ?)",
               {DigestOf(token), account.Id, static_cast<int>(kind), end.Ticks()});
    _store.Run(
        "DELETE FROM tokens WHERE id IN "
        "(SELECT id FROM tokens WHERE account = ? AND kind = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
        {account.Id, static_cast<int>(kind), TokensPerAccount});
    return token;
}

bool Accounts::IsTokenValid(const Account& account, TokenKind kind, std::string_view token) const {
    return _store.Number("SELECT 1 FROM tokens WHERE digest = ? AND account = ? AND kind = ? AND expires > ?",
                         {DigestOf(token), account.Id, static_cast<int>(kind), Clock::Current().UtcNow().Ticks()}) != 0;
}

}  // namespace Tavro::DevServer
