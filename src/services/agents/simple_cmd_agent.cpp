/*
 * Routes console texts either to the server or to the client's own router, and raises an event for
 * texts that the server sends. SendStringInput makes the choice; the two helpers turn a text into
 * a payload and back, with the text under key 0.
 */
#include "services/agents/simple_cmd_agent.h"

#include <utility>

#include "foundation/collection_extension.h"
#include "foundation/log.h"
#include "records/subsystem_category.h"

namespace Tavro::Gameplay {

using namespace Foundation;
using Framework::SendResult;

std::optional<Params> SimpleCmdStringInputCmdHelper::CreatePayload(const std::string& text) {
    if (!text.empty()) return Params{{0, text}};
    ShareLogger::Instance().Warn("[CmdStringInputCmdHelper.CreatePayload] Invalid account.");
    return std::nullopt;
}

bool SimpleCmdStringMsgCmdHelper::ParsePayload(const Params& payload, std::string& text) {
    // Cleared first, so that a payload of the wrong size leaves no old text with the caller.
    text.clear();
    if (payload.size() != 1) {
        ShareLogger::Instance().Warn(
            "[CmdStringInputCmdHelper.ParsePayload] The payload is null or payload count not equal to 1");
        return false;
    }
    if (TryGetAndCastValue(payload, 0, text)) return true;
    ShareLogger::Instance().Warn("[CmdStringInputCmdHelper.ParsePayload] Failed to get account.");
    return false;
}

namespace Core::Utility {

namespace {

/// Whether the text is for the client itself; the word that says so is then taken out wherever it stands.
bool CheckIsClientCommand(std::string& text) {
    ShareLogger::Instance().Info("[SimpleCmdAgent.CheckClientCommand] stringInput = {0}", text);
    // The space belongs to the mark: "ClientCmd" alone, or "ClientCmdX", is not taken for a client
    // command.
    const std::string mark = std::string(SimpleCmdAgent::ClientCmd) + " ";
    if (!text.starts_with(mark)) return false;
    // The search resumes at the place of the cut, so repeated marks go too: "ClientCmd ClientCmd
    // ReqShop 1 2" becomes "ReqShop 1 2".
    for (size_t at = 0; (at = text.find(mark, at)) != std::string::npos;)
        text.erase(at, mark.size());
    return true;
}

}  // namespace

SimpleCmdAgent::SimpleCmdAgent(std::shared_ptr<ServiceSystem::GameServicePeer> gameServicePeer)
    : GameServicePeerAgent(std::move(gameServicePeer), SubsystemCategory::SimpleCmdSystem) {
    Initialize({{SimpleCmdStringMsgCmdHelper::Code, {this, &SimpleCmdAgent::OnStringMsg}}});
}

SendResult SimpleCmdAgent::SendStringInput(std::string text) {
    // The mark is checked first, so it is stripped during an arcade battle as well. Unmarked texts
    // reach the router unchanged, and an unset IsArcadeMode counts as no arcade battle.
    if (CheckIsClientCommand(text) || (IsArcadeMode && IsArcadeMode())) {
        const auto router = SendCommandToClient;  // a command can end the session, and this agent with it
        return router ? router(text) : SendResult::Failed;
    }
    // An empty text still gets this far: the helper warns and the command is passed on without a
    // payload.
    const SendResult result =
        SendCommand(SimpleCmdStringInputCmdHelper::Code, SimpleCmdStringInputCmdHelper::CreatePayload(text));
    if (!IsSuccessful(result)) ShareLogger::Instance().Error("[SimpleCmdAgent.SendStringInput] result = {0}", result);
    return result;
}

void SimpleCmdAgent::OnStringMsg(Framework::IServerPeer&, const Params& parameters) {
    std::string text;
    if (!SimpleCmdStringMsgCmdHelper::ParsePayload(parameters, text)) {
        ShareLogger::Instance().Warn("[SimpleCmdAgent.OnStringMsg] ParsePayload Error");
    } else {
        UIGmCommandCallFunc(text);
    }
}

}  // namespace Core::Utility

}  // namespace Tavro::Gameplay
