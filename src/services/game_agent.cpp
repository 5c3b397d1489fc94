/*
 * Does the work that all service agents share, driven by their tables. Handle turns each row into
 * a handler that calls Take, which ends the wait for the answered request, reads the parameters
 * and carries out the effect or the fallback. Send begins a wait only for requests whose answer
 * the table names, so Handle has to come first.
 */
#include "services/game_agent.h"

#include <stdexcept>

#include "foundation/format.h"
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

AgentCommand AgentCommand::Answering(CommandCode request) && {
    AnsweredRequest = request;
    return std::move(*this);
}

AgentCommand AgentCommand::Unlocking(CommandCode request) && {
    // Take reads AnsweredRequest without a check when this is set, so the two must be set
    // together.
    IsGuarded = true;
    return std::move(*this).Answering(request);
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
        // Copied out because the row moves into the handler before the code is used.
        const int16_t code = row.Code.Value;
        if (row.AnsweredRequest) _answeredRequests.insert(row.AnsweredRequest->Value);
        auto take = [this, row = std::move(row)](Framework::IServerPeer&, const Params& parameters) {
            Take(row, parameters);
        };
        handlers.push_back({code, {this, std::move(take)}});
    }
    Initialize(std::move(handlers));
}

void HVGameServicePeerAgent::Take(const AgentCommand& command, const Params& parameters) const {
    // Ended before reading, so that an unreadable answer frees the controls as well. It must also
    // precede the effect, which may call KeepAwaiting for the same request.
    if (command.AnsweredRequest) AwaitedAnswers::Current().End(IdOf(*command.AnsweredRequest));
    // Stays empty both when Read gives no effect and when it throws a DecodeError, so both
    // failures take the same path below.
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
    // Unlocked before the effect, which may send and lock the same request again.
    if (command.IsGuarded) HVSendReqHelper::Unlock(static_cast<uint8_t>(_service), command.AnsweredRequest->Value);
    effect();
}

bool HVGameServicePeerAgent::Send(CommandCode code, std::optional<Params> parameters) {
    const bool isSent = IsSuccessful(SendCommand(code.Value, std::move(parameters)));
    // A request that the session didn't take gets no answer, and a wait for it would lock controls
    // until the deadline.
    if (isSent && _answeredRequests.contains(code.Value)) AwaitedAnswers::Current().Begin(IdOf(code));
    return isSent;
}

bool HVGameServicePeerAgent::IsAwaited(CommandCode request) const {
    // Send never begins a wait for such a request, so a plain false would hide the missing row.
    if (!_answeredRequests.contains(request.Value))
        throw std::logic_error(Foundation::Format("{0} doesn't know the answer to {1}", _name, request.Value));
    return AwaitedAnswers::Current().Has(IdOf(request));
}

void HVGameServicePeerAgent::LockWhileAwaited(Engine::Control& control,
                                              std::initializer_list<CommandCode> requests) const {
    // One lock per object gathers the requests of several calls; two would overwrite each other's
    // state on the same control.
    auto* lock = control.Object().Get<AnswerLock>();
    if (!lock) lock = control.Object().AddComponent<AnswerLock>();
    for (const CommandCode request : requests) {
        IsAwaited(request);  // throws if nobody would ever unlock it
        lock->Add(IdOf(request));
    }
}

void HVGameServicePeerAgent::Lock(CommandCode request) const {
    HVSendReqHelper::Lock(static_cast<uint8_t>(_service), request.Value);
}

}  // namespace Tavro::Gameplay::Halvane
