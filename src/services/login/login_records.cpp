#include "services/login/login_records.h"

#include "engine/store/settings_store.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "framework/data_keys.h"
#include "framework/singleton.h"
#include "services/login/member/member_screens.h"

namespace Tavro::GameModel::LoginSystem {

using Engine::ProtectedStore;
using Gameplay::Core::DataDepositorySystem::DataDepositoryCenter;
using Gameplay::Core::DataDepositorySystem::DataKeyOf;
namespace DataKeys = Gameplay::Core::DataDepositorySystem::DataKeys;

namespace {

constexpr char LoginWayKey[] = "Tavro.GameModel.LoginSystem.LoginInfo.AccountServiceLoginWay";
constexpr char IsTestLoginKey[] = "Tavro.GameModel.LoginSystem.LoginInfo.IsTestLogin";
constexpr char IsDirectLoginKey[] = "Tavro.GameModel.LoginSystem.GameplayInfo.IsDirectLogin";
constexpr char TokenKey[] = "Tavro.GameModel.LoginSystem.AccountInfo.Token";
constexpr char MemberIdKey[] = "Tavro.GameModel.LoginSystem.PlayerInfo.MemberId";
constexpr char PlayerIdKey[] = "Tavro.GameModel.LoginSystem.PlayerInfo.PlayerId";

int32_t LoadInt(const char* key) {
    auto* store = SettingsStoreUtility::Instance();
    return store ? store->GetInt(key, 0) : 0;
}

std::string LoadText(const char* key) {
    auto* store = SettingsStoreUtility::Instance();
    return store ? store->GetString(key, "") : "";
}

void Save(const char* key, int32_t value) {
    if (auto* store = SettingsStoreUtility::Instance()) store->SetInt(key, value);
}

void Save(const char* key, const std::string& value) {
    if (auto* store = SettingsStoreUtility::Instance()) store->SetString(key, value);
}

void Delete(std::initializer_list<const char*> keys) {
    for (const char* key : keys) {
        if (auto* store = SettingsStoreUtility::Instance()) store->DeleteKey(key);
    }
}

void Flush() {
    if (auto* store = SettingsStoreUtility::Instance()) store->Flush();
}

/// Tries again until it can be written: the disk may have room later.
Engine::Routine WriteInTheEnd() {
    constexpr float secondsBetweenAttempts = 10;
    while (!ProtectedStore::Current().Flush())
        co_await Engine::Seconds(secondsBetweenAttempts);
}

int64_t IdOf(const std::string& text) {
    int64_t id = 0;
    return Foundation::ParseNumber(text, id) ? id : 0;
}

}  // namespace

Foundation::Ref<SettingsStoreUtility> SettingsStoreUtility::_instance;

void SettingsStoreHelper::DeleteKey(const std::string& key) { ProtectedStore::Current().Delete(key); }

float SettingsStoreHelper::GetFloat(const std::string& key, float defaultValue) {
    return ProtectedStore::Current().GetFloat(key, defaultValue);
}

int32_t SettingsStoreHelper::GetInt(const std::string& key, int32_t defaultValue) {
    return ProtectedStore::Current().GetInt(key, defaultValue);
}

std::string SettingsStoreHelper::GetString(const std::string& key, const std::string& defaultValue) {
    return ProtectedStore::Current().GetText(key, defaultValue);
}

void SettingsStoreHelper::SetFloat(const std::string& key, float value) {
    ProtectedStore::Current().SetFloat(key, value);
}

void SettingsStoreHelper::SetInt(const std::string& key, int32_t value) {
    ProtectedStore::Current().SetInt(key, value);
}

void SettingsStoreHelper::SetString(const std::string& key, const std::string& value) {
    ProtectedStore::Current().SetText(key, value);
}

void SettingsStoreHelper::Flush() { Framework::SingletonHost::StartRoutine(WriteInTheEnd()); }

AccountServiceLoginWay LoginInfo::LoadAccountServiceLoginWay() { return AccountServiceLoginWay{LoadInt(LoginWayKey)}; }

bool LoginInfo::LoadIsTestLogin() { return LoadInt(IsTestLoginKey) != 0; }

void LoginInfo::SaveSettingsStore(AccountServiceLoginWay loginWay, bool isCustomLogin) {
    Save(LoginWayKey, static_cast<int32_t>(loginWay));
    Save(IsTestLoginKey, isCustomLogin);
}

void LoginInfo::ClearSettingsStore() { Delete({LoginWayKey, IsTestLoginKey}); }

void LoginInfo::SaveRecord(AccountServiceLoginWay loginWay, bool isTestLogin) {
    *this = {loginWay, isTestLogin};
    SaveSettingsStore(loginWay, isTestLogin);
}

void LoginInfo::ClearRecord() {
    *this = {};
    ClearSettingsStore();
}

std::string AccountInfo::LoadAccount() { return LoadText(AccountKey); }

std::string AccountInfo::LoadToken() { return LoadText(TokenKey); }

void AccountInfo::SaveSettingsStore(const std::string& account, const std::string& token) {
    Save(AccountKey, account);
    Save(TokenKey, token);
}

void AccountInfo::ClearSettingsStore() { Delete({AccountKey, TokenKey}); }

bool AccountInfo::IsWritten() { return ProtectedStore().GetText(AccountKey) == LoadAccount(); }

void AccountInfo::SaveRecord(std::string account, std::string token) {
    *this = {std::move(account), std::move(token)};
    SaveSettingsStore(Account, Token);
}

void AccountInfo::ClearRecord() {
    *this = {};
    ClearSettingsStore();
}

bool GameplayInfo::LoadIsDirectLogin() { return LoadInt(IsDirectLoginKey) != 0; }

void GameplayInfo::SaveSettingsStore(bool isDirectLogin) { Save(IsDirectLoginKey, isDirectLogin); }

void GameplayInfo::ClearSettingsStore() { Delete({IsDirectLoginKey}); }

void GameplayInfo::SaveRecord(bool isDirectLogin) {
    IsDirectLogin = isDirectLogin;
    SaveSettingsStore(isDirectLogin);
}

void GameplayInfo::ClearRecord() {
    *this = {};
    ClearSettingsStore();
}

int64_t PlayerInfo::LoadMemberId() { return IdOf(LoadText(MemberIdKey)); }

void PlayerInfo::SaveSettingsStore(int64_t memberId, int64_t playerId) {
    SaveSettingsStoreOfMemberId(memberId);
    Save(PlayerIdKey, std::to_string(playerId));
}

void PlayerInfo::SaveSettingsStoreOfMemberId(int64_t memberId) { Save(MemberIdKey, std::to_string(memberId)); }

void PlayerInfo::ClearSettingsStore() { Delete({MemberIdKey, PlayerIdKey}); }

void PlayerInfo::SaveRecord(int64_t memberId, int64_t playerId) {
    *this = {memberId, playerId};
    SaveSettingsStore(memberId, playerId);
}

void PlayerInfo::SaveMemberId(int64_t memberId) {
    MemberId = memberId;
    SaveSettingsStoreOfMemberId(memberId);
}

void PlayerInfo::ClearRecord() {
    *this = {};
    ClearSettingsStore();
}

void PlayerLoginInfo::SetParam(std::optional<LoginFinishedParam> param) {
    _param = std::move(param);
    if (!_param) return;
    Player.MemberId = IdOf(_param->MemberId);
    SaveUnlessAnotherIs();
}

void PlayerLoginInfo::LoadRecord() {
    Login.LoadRecord();
    Account.LoadRecord();
    Gameplay.LoadRecord();
    Player.LoadRecord();
}

void PlayerLoginInfo::SaveRecord() {
    Login.SaveRecord(Login.LoginWay, Login.IsTestLogin);
    Account.SaveRecord(Account.Account, Account.Token);
    Gameplay.SaveRecord(Gameplay.IsDirectLogin);
    Player.SaveRecord(Player.MemberId, Player.PlayerId);
    if (Login.LoginWay == AccountServiceLoginWay::Varsk) Brakk::UI::MelkoLoginUIManager::RecordIsBind();
    Flush();
}

bool PlayerLoginInfo::IsAnotherSaved() const {
    const std::string saved = AccountInfo::LoadAccount();
    return !saved.empty() && saved != Account.Account;
}

void PlayerLoginInfo::SaveUnlessAnotherIs() {
    if (!IsAnotherSaved()) SaveRecord();
}

void PlayerLoginInfo::ClearRecord() {
    Login.ClearRecord();
    Account.ClearRecord();
    Gameplay.ClearRecord();
    Player.ClearRecord();
    Flush();
    // Nobody who wants an account gone may find it again after a restart, whatever else is lost with it.
    if (SettingsStoreUtility::IsNotNull() && !AccountInfo::IsWritten()) ProtectedStore::Current().RemoveFile();
}

void PlayerLoginInfo::Publish() const {
    if (_param) DataDepositoryCenter::SetData(DataKeyOf<LoginFinishedParam>(), *_param);
    if (Player.MemberId > 0) DataDepositoryCenter::SetData(DataKeys::PlayerMemberID, Player.MemberId);
    if (Player.PlayerId > 0) DataDepositoryCenter::SetData(DataKeys::PlayerPlayerID, Player.PlayerId);
}

void PlayerLoginInfo::Unpublish() {
    DataDepositoryCenter::Remove(DataKeyOf<LoginFinishedParam>().Name);
    DataDepositoryCenter::Remove(DataKeys::PlayerMemberID.Name);
    DataDepositoryCenter::Remove(DataKeys::PlayerPlayerID.Name);
}

std::string ToText(const PlayerLoginInfo& info) {
    return Foundation::Format(
        "[PlayerLoginInfo] following:\n"
        "[LoginInfo] AccountServiceLoginWay: {0}, IsTestLogin: {1}\n"
        "[AccountInfo] Account: {2}\n"
        "[GameplaySettings] IsDirectLogin: {3}\n"
        "[PlayerInfo] MemberId: {4}, PlayerId: {5}",
        info.Login.LoginWay, info.Login.IsTestLogin, MaskedAccount(info.Account.Account), info.Gameplay.IsDirectLogin,
        info.Player.MemberId, info.Player.PlayerId);
}

std::string MaskedAccount(const std::string& account) {
    constexpr size_t shown = 4;
    return account.empty() ? "" : Foundation::ToUtf8(Foundation::ToCodePoints(account).substr(0, shown)) + "***";
}

std::string GetFormatMemberID(std::string memberId) {
    if (memberId.size() >= 9) memberId.insert(6, "-").insert(3, "-");
    return memberId;
}

}  // namespace Tavro::GameModel::LoginSystem
