#include "services/login/member/tavro_member.h"

#include "engine/core/game.h"
#include "services/login/login_utility.h"
#include "services/login/member/json_reader.h"
#include "services/login/member/member_config.h"
#include "services/login/member/transceiver.h"
#include "services/login/telemetry/operation_support.h"

namespace Tavro::Brakk::Member {

using Foundation::Json;
using Utility::Transceiver;
using Varsk::OperationSupportInterface;

namespace {

constexpr int32_t NoObject = -2, NoOpenId = -3, BoundElsewhere = -8;

const Json& Need(const Json& object, const char* name, bool (Json::*isOfKind)() const) {
    const Json& member = object[name];
    if (!(member.*isOfKind)()) throw Foundation::JsonError(std::string(name) + " is missing or of another kind.");
    return member;
}
int64_t NeedInteger(const Json& object, const char* name) { return Need(object, name, &Json::IsInteger).AsInteger(); }
std::string NeedText(const Json& object, const char* name) { return Need(object, name, &Json::IsString).AsString(); }

Json::Object AccountFields(const std::string& account, const std::string& password) {
    return {{"user_account", account}, {"user_passwd", password}};
}

/// "id,app,id,app"
std::string OpenIdList(const Json& idsByApp) {
    std::string list;
    for (const auto& [app, id] : idsByApp.Members())
        list += (list.empty() ? "" : ",") + id.AsString() + "," + app;
    return list;
}

}  // namespace

TavroMemberClientInfo::TavroMemberClientInfo() : DeviceID(Utility::AndroidDeviceInfoHandler::DeviceId()) {
    DeviceInfo = _androidDeviceInfo.ToJson();
}

void TavroMemberClientInfo::SetSuffix(std::string suffix) {
    _androidDeviceInfo.SetSuffix(std::move(suffix));
    DeviceInfo = _androidDeviceInfo.ToJson();
}

TavroMember& TavroMember::Current() { return Engine::Game::Current().System<TavroMember>(); }

TavroMember::TavroMember() : HashKey(MemberConfig::Instance().HashKey), MemberUrl(MemberConfig::Instance().MemberUrl) {}

void TavroMember::SetGameInfo(int32_t gameCode, std::string hashKey, bool isDebug) {
    OperationSupportInterface::SetGame(gameCode);
    ClientInfo.GameGuid = gameCode;
    HashKey = std::move(hashKey);
    MemberUrl = isDebug ? MemberConfig::Instance().MemberUrl : MemberConfig::Instance().AlternateMemberUrl;
}

void TavroMember::AppBoot(MemberActionResult callback) { Send("AppBoot", {}, Reader::Login, std::move(callback)); }

void TavroMember::DeviceLogin(MemberActionResult callback) {
    Send("DeviceLogin", {}, Reader::Login, std::move(callback));
}

void TavroMember::AccPassLogin(const std::string& account, const std::string& password, MemberActionResult callback) {
    Send("Login", AccountFields(account, password), Reader::Login, std::move(callback));
}

void TavroMember::RegAccPass(const std::string& account, const std::string& password, MemberActionResult callback) {
    Send("Reg", AccountFields(account, password), Reader::Login, std::move(callback));
}

void TavroMember::BindAccPass(const std::string& account, const std::string& password, MemberActionResult callback) {
    Send("Bind", AccountFields(account, password), Reader::Login, std::move(callback));
}

void TavroMember::OpenidLogin(LoginSociety platform, MemberActionResult callback) {
    AskPlatform(platform, Reader::Login, std::move(callback));
}

void TavroMember::OpenidBind(LoginSociety platform, MemberActionResult callback) {
    AskPlatform(platform, Reader::Bind, std::move(callback));
}

void TavroMember::AskPlatform(LoginSociety platform, Reader reader, MemberActionResult callback) {
    const auto plugin = Foundation::Satellite::LoginPlugins::GetInstance(platform);
    const auto onResult = [=, this](const Json& result) {
        using enum LoginSociety;
        const bool isLogin = reader == Reader::Login;
        const bool givesOpenId =
            platform == Facebook || platform == Google || platform == GameCenter || (platform == Dize && isLogin);
        const std::string openId = givesOpenId ? result["UID"].AsString() : "";
        if (openId.empty())
            return callback.Notify({.Status = NoOpenId, .HasFailed = true, .Message = "openid is empty"});
        if (platform != Facebook) {
            return Send(isLogin ? "OpenidLogin" : "OpenidBind",
                        {{"openid", openId}, {"platform", Foundation::EnumName(platform)}}, reader, callback);
        }
        Json ids, token;
        plugin->GetProperty("IDsForBusiness", ids);
        plugin->GetProperty("TokenForBusiness", token);
        Send(isLogin ? "FacebookLogin" : "FacebookBind",
             {{"openid_list", OpenIdList(ids)}, {"business_token", token.AsString()}}, reader, callback);
    };
    plugin->Login({this, onResult});
}

void TavroMember::Send(const std::string& eventName, Json::Object fields, Reader reader, MemberActionResult callback) {
    fields.insert(fields.begin(), {"device_id", ClientInfo.DeviceID});
    fields.emplace_back("game_guid", std::to_string(ClientInfo.GameGuid));
    fields.emplace_back("time", std::to_string(Transceiver::GetUnixTimeStep()));
    std::string signedText = HashKey;
    for (const auto& [name, value] : fields)
        signedText += value.AsString();
    fields.insert(fields.begin(), {"EventName", eventName});
    fields.emplace_back("token", Gameplay::Core::Login::LoginUtility::GetMD5(signedText));
    fields.emplace_back("DeviceInfo", ClientInfo.DeviceInfo);

    LoginUrl = MemberUrl + "member/V1/MemberAction.php";
    _loginCallbackCache = std::move(callback);
    Transceiver::ConnectAsync(
        LoginUrl, Json(std::move(fields)).Dump(),
        {this, [this, reader](int32_t status, const std::string& text) { OnAnswer(reader, status, text); }});
}

void TavroMember::OnAnswer(Reader reader, int32_t transportStatus, const std::string& text) {
    MemberAnswer answer{.Status = transportStatus, .HasFailed = true, .Message = text};
    try {
        if (transportStatus == 0) ParseReceiveData(reader, text, answer);
    } catch (const Foundation::JsonError& error) {
        answer.Status = static_cast<int32_t>(Foundation::Satellite::ClientStatus::JsonError);
        answer.Message = error.what();
    }
    answer.MemberGuid = MemberGuid;
    answer.MemberAccount = MemberAccount;
    answer.GameAccount = GameAccount;
    answer.Time = _time;
    answer.Token = _token;
    std::exchange(_loginCallbackCache, nullptr).Notify(answer);
}

/// Reads all that it needs before it changes anything.
void TavroMember::ParseReceiveData(Reader reader, const std::string& body, MemberAnswer& answer) {
    const Json json = Foundation::JsonReader::Deserialize(body);
    if (!json.IsObject()) {
        answer.Status = NoObject;
        return;
    }
    answer.Status = static_cast<int32_t>(NeedInteger(json, "Status"));
    answer.Message = json.Find("Msg") ? NeedText(json, "Msg") : "";
    const Json& user = json["UserInfo"];
    if (answer.Status == BoundElsewhere) BindedgameAccount = NeedText(user, "game_account");
    if (answer.Status >= 0) {
        const bool isBind = NeedInteger(user, "is_bind") != 0;
        const int32_t platform = isBind ? static_cast<int32_t>(NeedInteger(user, "platform")) : Platform;
        if (reader == Reader::Login) {
            std::tie(MemberGuid, MemberAccount, GameAccount, _time, _token) =
                std::tuple(static_cast<int32_t>(NeedInteger(user, "user_guid")), NeedText(user, "user_account"),
                           NeedText(user, "game_account"), NeedInteger(user, "time"), NeedText(user, "token"));
            OperationSupportInterface::SetMemberGuid(MemberGuid);
            OperationSupportInterface::SetMemberAccount(MemberAccount);
            OperationSupportInterface::SetGameAccount(GameAccount);
        }
        if (isBind || reader == Reader::Login) IsBind = isBind;
        Platform = platform;
    }
    answer.HasFailed = false;
}

}  // namespace Tavro::Brakk::Member
