/*
 * Builds a player's report as JSON, posts it and turns what comes back into a ReportResponse for
 * the agent's listeners. The constructor fills the shared Endpoint from a table and the game's
 * configuration, and SendReq reads it from there. An answer passes through ReadAndLog to
 * ReportResponse::Read, where unreadable JSON becomes a failure, so listeners deal with one kind
 * of result.
 */
#include "screens/report/report_agent.h"

#include <charconv>
#include <utility>

#include "engine/core/game.h"
#include "engine/device/device.h"
#include "flow/machine/game_flow_config.h"
#include "foundation/json.h"
#include "foundation/text.h"
#include "framework/debug_logger.h"
#include "framework/web_request_sender.h"
#include "services/game_agent.h"
#include "services/login/member/tavro_member.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// "+" is a blank. A percent sign without two hexadecimal digits stands for itself.
std::string UrlDecoded(std::string_view text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        const char* digits = text.data() + i + 1;
        // Both digits must lie inside the text and both must be read: "%41" becomes "A", while in
        // "%4x" the reading stops after one digit and the percent sign stays. A "%" at the very
        // end stays too.
        if (uint8_t byte = 0;
            text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            decoded += static_cast<char>(byte);
            // Skips the two digits; the loop's own step passes the percent sign.
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}

ReportResponse ReadAndLog(const std::string& body, const std::string& url, const std::string& json) {
    using Framework::DebugLogger;
    const ReportResponse response = ReportResponse::Read(body);
    if (response.Status == ReportResponse::Success)
        DebugLogger::Log("[FaqAgent][WaitForRequest] Response Success , Url {0} , Msg {1} , Json {2}", url,
                         response.Msg, json);
    if (response.Status == ReportResponse::Failure)
        DebugLogger::LogError("[FaqAgent][WaitForRequest] Response Failure Url {0} , Msg {1} , Json {2}", url,
                              response.Msg, json);
    return response;
}

}  // namespace

std::string ReportRequest::ToJson() const {
    const Foundation::Json::Object members{
        {"UserGuid", UserGuid},       {"GameGuid", GameGuid},
        {"GameAccount", GameAccount}, {"QuestionType", static_cast<int32_t>(QuestionType)},
        {"PlayerID", PlayerID},       {"Description", Description},
        {"OSVersion", OSVersion},     {"IP", IP}};
    return Foundation::Json(members).Dump();
}

ReportResponse ReportResponse::Read(std::string_view body) {
    try {
        const auto answer = Foundation::Json::Parse(body);
        // A status too large for 32 bits becomes Failure instead of being cut: 4294967297 would
        // otherwise turn into 1, which means Success.
        const int64_t status = answer["Status"].AsInteger(Failure);
        return {std::in_range<int32_t>(status) ? static_cast<int32_t>(status) : int32_t{Failure},
                UrlDecoded(answer["Msg"].AsString())};
    } catch (const Foundation::JsonError& error) {
        return {Failure, error.what()};
    }
}

ReportAgent::Endpoint& ReportAgent::Endpoint::Current() { return Engine::Game::Current().System<Endpoint>(); }

ReportAgent::ReportAgent() {
    using Framework::DebugLogger;
    Endpoint& endpoint = Endpoint::Current();
    // An address once found is kept for later agents. If the lookup fails it stays empty, so the
    // next agent to be built tries again.
    if (endpoint.Url.empty()) {
        const auto* table = AttributeData::ParameterSoParser::Instance();
        const auto isReporter = [](const AttributeData::ParameterAttrData& row) { return row.Key == PARAMETER_KEY; };
        if (const auto* row = table ? table->TryGetData(isReporter) : nullptr) {
            endpoint.Url = row->ParamString;
        } else {
            DebugLogger::LogError("[ReportAgent] Not Found Url Form SoParser.");
        }
    }
    // -1 marks a number not found yet. A code that can't be parsed leaves it so, and the next
    // agent reads the configuration anew.
    if (endpoint.GAME_GUID != -1) return;
    const std::string& code = Core::GameFlowConfig::Instance().VarskGameCode;
    if (int32_t number = 0; Foundation::ParseNumber(code, number)) {
        endpoint.GAME_GUID = number;
    } else {
        DebugLogger::LogError("[ReportAgent][ReportAgent] GameFlowConfig.Instance.VarskGameCode = {0} , Not Integer. ",
                              code);
    }
}

void ReportAgent::SendReq(QuestionType type, std::string description) const {
    const Endpoint& endpoint = Endpoint::Current();
    const auto& member = Brakk::Member::TavroMember::Current();
    const Engine::Device& device = Engine::Device::Current();
    ReportRequest request{.UserGuid = member.MemberGuid,
                          .GameGuid = endpoint.GAME_GUID,
                          .GameAccount = member.GameAccount,
                          .QuestionType = type,
                          .PlayerID = std::to_string(OwnPlayerId()),
                          .Description = std::move(description),
                          .OSVersion = device.Profile().OperatingSystem,
                          .IP = device.NetworkAddress()};
    // The body is made before the account is masked, so the server gets the real account and the
    // log the masked one.
    const std::string body = request.ToJson();
    request.GameAccount = "***";  // it would let a reader of the log sign in
    // Holds the event by shared pointer and copies the rest, so the answer can still be delivered
    // after the agent has gone. Listeners are called on both paths, once each.
    const auto onDone = [onResponse = _onResponse, url = endpoint.Url, logged = request.ToJson()](
                            int transportError, const std::string& text) {
        // Only a request that got through has a body worth parsing; otherwise the text describes
        // the transport error and is passed on as the failure's message.
        if (transportError == 0) return (*onResponse)(ReadAndLog(text, url, logged));
        Framework::DebugLogger::LogError("[FaqAgent][WaitForRequest]There was an error sending request: {0}", text);
        (*onResponse)({ReportResponse::Failure, text});
    };
    Framework::WebRequestSender::SendRequest(endpoint.Url, body, onDone);
}

}  // namespace Tavro::Gameplay::Halvane
