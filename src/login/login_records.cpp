#include "login/login_records.h"

#include "engine/store/settings_store.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "framework/data_keys.h"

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

void Delete(const char* key) {
    if (auto* store = SettingsStoreUtility::Instance()) store->DeleteKey(key);
}

int64_t IdOf(const std::string& text) {
    int64_t id = 0;
    return Foundation::ParseNumber(text, id) ? id : 0;
}

}  // namespace

Foundation::Ref<SettingsStoreUtility> SettingsStoreUtility::_instance;

void SettingsStoreHelper::DeleteKey(const std::string& key) {
    ProtectedStore::Current().Delete(key);
    ProtectedStore::Current().Flush();
}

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
    ProtectedStore::Current().Flush();
}

void SettingsStoreHelper::SetInt(const std::string& key, int32_t value) {
    ProtectedStore::Current().SetInt(key, value);
    ProtectedStore::Current().Flush();
}

void SettingsStoreHelper::SetString(const std::string& key, const std::string& value) {
    ProtectedStore::Current().SetText(key, value);
    ProtectedStore::Current().Flush();
}

void LoginInfo::LoadRecord() {
    LoginWay = static_cast<AccountServiceLoginWay>(LoadInt(LoginWayKey));
    IsTestLogin = LoadInt(IsTestLoginKey) != 0;
}

void LoginInfo::SaveRecord(AccountServiceLoginWay loginWay, bool isTestLogin) {
    *this = {loginWay, isTestLogin};
    Save(LoginWayKey, static_cast<int32_t>(loginWay));
    Save(IsTestLoginKey, isTestLogin);
}

void LoginInfo::ClearRecord() {
    *this = {};
    Delete(LoginWayKey);
    Delete(IsTestLoginKey);
}

void AccountInfo::LoadRecord() { *this = {LoadText(AccountKey), LoadText(TokenKey)}; }

void AccountInfo::SaveRecord(std::string account, std::string token) {
    *this = {std::move(account), std::move(token)};
    Save(AccountKey, Account);
    Save(TokenKey, Token);
}

void AccountInfo::ClearRecord() {
    *this = {};
    Delete(AccountKey);
    Delete(TokenKey);
}

void GameplayInfo::LoadRecord() { IsDirectLogin = LoadInt(IsDirectLoginKey) != 0; }

void GameplayInfo::SaveRecord(bool isDirectLogin) {
    IsDirectLogin = isDirectLogin;
    Save(IsDirectLoginKey, isDirectLogin);
}

void GameplayInfo::ClearRecord() {
    *this = {};
    Delete(IsDirectLoginKey);
}

int64_t PlayerInfo::LoadMemberId() { return IdOf(LoadText(MemberIdKey)); }

void PlayerInfo::SaveRecord(int64_t memberId, int64_t playerId) {
    SaveMemberId(memberId);
    PlayerId = playerId;
    Save(PlayerIdKey, std::to_string(playerId));
}

void PlayerInfo::SaveMemberId(int64_t memberId) {
    MemberId = memberId;
    Save(MemberIdKey, std::to_string(memberId));
}

void PlayerInfo::ClearRecord() {
    *this = {};
    Delete(MemberIdKey);
    Delete(PlayerIdKey);
}

void PlayerLoginInfo::SetParam(std::optional<LoginFinishedParam> param) {
    _param = std::move(param);
    if (_param) Player.SaveMemberId(IdOf(_param->MemberId));
}

void PlayerLoginInfo::LoadRecord() {
    Login.LoadRecord();
    Account.LoadRecord();
    Gameplay.LoadRecord();
    Player.LoadRecord();
}

void PlayerLoginInfo::ClearRecord() {
    Login.ClearRecord();
    Account.ClearRecord();
    Gameplay.ClearRecord();
    Player.ClearRecord();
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
        info.Login.LoginWay, info.Login.IsTestLogin, info.Account.Account, info.Gameplay.IsDirectLogin,
        info.Player.MemberId, info.Player.PlayerId);
}

std::string GetFormatMemberID(std::string memberId) {
    if (memberId.size() >= 9) memberId.insert(6, "-").insert(3, "-");
    return memberId;
}

}  // namespace Tavro::GameModel::LoginSystem
