#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/routine.h"
#include "foundation/enum_names.h"
#include "foundation/tracked.h"
#include "net/session/login_service_agent.h"

namespace Tavro::GameModel::LoginSystem {

using Gameplay::Core::LoginSystem::LoginFinishedParam;

/// Where the records below are kept between runs. The one made last serves; without one nothing is saved or loaded.
class SettingsStoreUtility : public Foundation::Tracked {
public:
    SettingsStoreUtility() { _instance = this; }
    virtual ~SettingsStoreUtility() = default;

    static SettingsStoreUtility* Instance() { return _instance.Get(); }
    static bool IsNotNull() { return Instance() != nullptr; }

    virtual void DeleteKey(const std::string& key) = 0;
    virtual float GetFloat(const std::string& key, float defaultValue) = 0;
    virtual int32_t GetInt(const std::string& key, int32_t defaultValue) = 0;
    virtual std::string GetString(const std::string& key, const std::string& defaultValue) = 0;
    virtual void SetFloat(const std::string& key, float value) = 0;
    virtual void SetInt(const std::string& key, int32_t value) = 0;
    virtual void SetString(const std::string& key, const std::string& value) = 0;
    /// Makes all changes since the last time outlive the game, or none: what belongs together is never found apart.
    virtual void Flush() = 0;

private:
    static Foundation::Ref<SettingsStoreUtility> _instance;
};

/// The game's: the protected store.
class SettingsStoreHelper final : public SettingsStoreUtility {
public:
    void DeleteKey(const std::string& key) override;
    float GetFloat(const std::string& key, float defaultValue) override;
    int32_t GetInt(const std::string& key, int32_t defaultValue) override;
    std::string GetString(const std::string& key, const std::string& defaultValue) override;
    void SetFloat(const std::string& key, float value) override;
    void SetInt(const std::string& key, int32_t value) override;
    void SetString(const std::string& key, const std::string& value) override;
    void Flush() override;
};

TAVRO_ENUM(AccountServiceLoginWay, int32_t, Guest = 0, AccountPassword = 1, SkipAndInputAccount = 2, Skip = 3,
           Facebook = 4, Varsk = 5)

/// How the player signs in.
struct LoginInfo {
    AccountServiceLoginWay LoginWay = AccountServiceLoginWay::Guest;
    bool IsTestLogin = false;  ///< the login server itself checks a password

    static AccountServiceLoginWay LoadAccountServiceLoginWay();
    static bool LoadIsTestLogin();
    static void SaveSettingsStore(AccountServiceLoginWay loginWay, bool isCustomLogin);
    static void ClearSettingsStore();

    void LoadRecord() { *this = {LoadAccountServiceLoginWay(), LoadIsTestLogin()}; }
    void SaveRecord(AccountServiceLoginWay loginWay, bool isTestLogin);
    void ClearRecord();
};

/// What the account service gave. The token is a secret, and of a test login the password.
struct AccountInfo {
    static constexpr char AccountKey[] = "Tavro.WebService.AccountSystem.Account";

    std::string Account, Token;

    static std::string LoadAccount();
    static std::string LoadToken();
    static void SaveSettingsStore(const std::string& account, const std::string& token);
    static void ClearSettingsStore();
    /// Whether the next start of the game will find the account, if not its newest token.
    static bool IsWritten();

    void LoadRecord() { *this = {LoadAccount(), LoadToken()}; }
    void SaveRecord(std::string account, std::string token);
    void ClearRecord();
};

struct GameplayInfo {
    bool IsDirectLogin = false;  ///< the saved account is renewed, and the player isn't asked

    static bool LoadIsDirectLogin();
    static void SaveSettingsStore(bool isDirectLogin);
    static void ClearSettingsStore();

    void LoadRecord() { IsDirectLogin = LoadIsDirectLogin(); }
    void SaveRecord(bool isDirectLogin);
    void ClearRecord();
};

/// 0 for none. The player's id is saved, but only ever taken from the game server.
struct PlayerInfo {
    int64_t MemberId = 0, PlayerId = 0;

    static int64_t LoadMemberId();
    static void SaveSettingsStore(int64_t memberId, int64_t playerId);
    static void SaveSettingsStoreOfMemberId(int64_t memberId);
    static void ClearSettingsStore();

    void LoadRecord() { MemberId = LoadMemberId(); }
    void SaveRecord(int64_t memberId, int64_t playerId);
    void SaveMemberId(int64_t memberId);
    void ClearRecord();
};

/// All that the login's states know of the player. Another account takes the saved one's place only once it has entered
/// the game: whoever is refused, cut off or changes their mind before that finds the old one.
class PlayerLoginInfo {
public:
    bool IsSkipCreatePlayer = false;  ///< a member without a player gets one unasked
    LoginInfo Login;
    AccountInfo Account;
    GameplayInfo Gameplay;
    PlayerInfo Player;

    /// The login server's hand-off record. Setting it keeps its member id.
    const std::optional<LoginFinishedParam>& Param() const { return _param; }
    void SetParam(std::optional<LoginFinishedParam> param);

    bool IsExistAccountInfo() const { return !Account.Account.empty(); }
    bool IsExistMemberId() const { return Player.MemberId > 0; }

    void LoadRecord();
    void SaveRecord();
    /// Whether this account is to take another's place.
    bool IsAnotherSaved() const;
    /// Where nobody is saved, a new account is from the start: a guest whose first sign-in is cut off comes back to it.
    void SaveUnlessAnotherIs();
    void ClearRecord();

    /// Leaves the hand-off record and the ids that are known in the data store, for the rest of the game.
    void Publish() const;
    static void Unpublish();

private:
    std::optional<LoginFinishedParam> _param;
};

/// Without the token, and with the account masked.
std::string ToText(const PlayerLoginInfo& info);
/// What a log may tell of an account: its name alone gets a guest a new token, so only its first letters.
std::string MaskedAccount(const std::string& account);

/// As the player sees it: "123-456-789" from nine digits on.
std::string GetFormatMemberID(std::string memberId);

}  // namespace Tavro::GameModel::LoginSystem
