#include "services/game_agent.h"

#include "framework/data_keys.h"
#include "services/request_guard.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

int64_t OwnPlayerId() {
    using namespace Core::DataDepositorySystem;
    return DataDepositoryCenter::TryGetData(DataKeys::PlayerPlayerID).value_or(0);
}

AgentCommand AgentCommand::Complaining(std::string text) && {
    Complaint = std::move(text);
    return std::move(*this);
}

AgentCommand AgentCommand::Unlocking(CommandCode request) && {
    GuardedRequest = request;
    return std::move(*this);
}

AgentCommand AgentCommand::Otherwise(Effect fallback) && {
    Fallback = std::move(fallback);
    return std::move(*this);
}

HVGameServicePeerAgent::HVGameServicePeerAgent(SubsystemCategory category, std::string name)
    : GameServicePeerAgent(Core::IGameServerConnection::GameServicePeer(), category),
      _service(category),
      _name(std::move(name)) {
    Core::IGameServerConnection::OnForgetPlayer().Add(this, &HVGameServicePeerAgent::ForgetPlayer);
}

void HVGameServicePeerAgent::OnInit() { Log().Debug("[{0}.Init]", _name); }

void HVGameServicePeerAgent::Handle(std::vector<AgentCommand> table) {
    std::vector<CommandHandler> handlers;
    for (auto& row : table) {
        const int16_t code = row.Code.Value;
        auto take = [this, row = std::move(row)](Framework::IServerPeer&, const Params& parameters) {
            Take(row, parameters);
        };
        handlers.push_back({code, {this, std::move(take)}});
    }
    Initialize(std::move(handlers));
}

void HVGameServicePeerAgent::Take(const AgentCommand& command, const Params& parameters) const {
    AgentCommand::Effect effect;
    try {
        effect = command.Read(parameters);
    } catch (const Payload::DecodeError& error) {
        Log().Warn("[{0}.{1}] {2}", _name, command.Handler, error.what());
    }
    if (!effect) {
        Log().Error("[{0}.{1}] {2}", _name, command.Handler, command.Complaint);
        if (command.Fallback) command.Fallback();
        return;
    }
    if (command.GuardedRequest) HVSendReqHelper::Unlock(static_cast<uint8_t>(_service), command.GuardedRequest->Value);
    effect();
}

bool HVGameServicePeerAgent::Send(CommandCode code, std::optional<Params> parameters) {
    return IsSuccessful(SendCommand(code.Value, std::move(parameters)));
}

void HVGameServicePeerAgent::Lock(CommandCode request) const {
    HVSendReqHelper::Lock(static_cast<uint8_t>(_service), request.Value);
}

}  // namespace Tavro::Gameplay::Halvane
