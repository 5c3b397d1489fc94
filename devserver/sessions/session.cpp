#include "devserver/sessions/session.h"

#include <algorithm>
#include <utility>

#include "net/realtime/value_codec.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Framework;

namespace {

constexpr int64_t CommandsPerAcknowledgement = 5;
/// Bytes that may wait for a client's acknowledgement: a whole battle fits several times.
constexpr size_t MostWaitingForPlayer = 2 * 1024 * 1024, MostWaitingForStranger = 16 * 1024;

/// About what a command takes while it waits; none when it can't travel.
std::optional<size_t> SizeOf(const std::optional<Params>& parameters) {
    constexpr size_t overhead = 200;
    Gameplay::Payload::BinaryWriter writer;
    if (parameters && !WriteParams(writer, *parameters)) return std::nullopt;
    return overhead + writer.Take().size();
}

/// A record loses its second half; a dictionary without one loses its first value.
Params Distort(Params parameters) {
    Params distorted;
    bool isDistorted = false;
    for (const auto& [key, value] : parameters) {
        const Bytes* bytes = value.Get<Bytes>();
        distorted.Set(key, bytes ? Value(Bytes(bytes->begin(), bytes->begin() + bytes->size() / 2)) : value);
        isDistorted |= bytes != nullptr;
    }
    if (!isDistorted) distorted.Remove(0);
    return distorted;
}

}  // namespace

Session::Session(Connection connection, Gameplay::ConnectionMode mode, int64_t pauseTimeout)
    : Application(connection->ApplicationName()),
      Mode(mode),
      PauseTimeout(pauseTimeout),
      _connection(std::move(connection)) {}

void Session::SignIn(int64_t memberId) {
    _memberId = memberId;
    if (_connection) _connection->Admit();
}

void Session::Send(SubsystemCategory category, int16_t code, std::optional<Params> parameters) {
    if (parameters && IsDistorting) parameters = Distort(std::move(*parameters));
    const auto size = SizeOf(parameters);
    if (!size) ShareLogger::Instance().Error("Command {0}/{1} holds what can't travel.", category, code);
    _isOverrun |= !size || _waitingSize + *size > (_memberId != 0 ? MostWaitingForPlayer : MostWaitingForStranger);
    if (_isOverrun) return;
    _waitingSize += *size;
    _waiting.push_back({{++_lastSent, static_cast<uint8_t>(category), code, std::move(parameters)}, *size});
    if (!IsHeldBack(_waiting.back()))
        SendControl(ExternalCommandCmdHelper::Code, _waiting.back().Command.CreatePayload());
}

bool Session::IsFarBehind() const { return _waitingSize > MostWaitingForPlayer / 2; }

void Session::SendControl(int16_t code, const std::optional<Params>& parameters) {
    if (!_connection) return;
    const Params event{{0, code}, {1, parameters ? Value(*parameters) : Value()}};
    // The client would not notice a gap. Without its link it comes back, and gets all that it hasn't acknowledged.
    if (!_connection->SendEvent(static_cast<uint8_t>(SubsystemCategory::PeerManager), event)) _connection->Drop();
}

void Session::OnReceived(int64_t number) {
    _lastReceived = number;
    if (number % CommandsPerAcknowledgement != 0) return;
    const AcknowledgementCmdHelper acknowledgement{number};
    SendControl(acknowledgement.Code, acknowledgement.CreatePayload());
}

void Session::OnAcknowledged(int64_t number) {
    while (!_waiting.empty() && _waiting.front().Command.SN <= number && !IsHeldBack(_waiting.front())) {
        _waitingSize -= _waiting.front().Size;
        _waiting.pop_front();
    }
}

void Session::Resume(Connection connection, const ResumeSessionRequestCmdHelper& request) {
    _connection = std::move(connection);
    if (_memberId != 0) _connection->Admit();
    ShownKey = request.SessionKey;
    SessionKey = Guid::NewRandom();
    OnAcknowledged(request.LastReceived);
    const ResumeSessionResponseCmdHelper answer{true, SessionKey, _lastReceived};
    SendControl(answer.Code, answer.CreatePayload());
    for (const Waiting& waiting : _waiting) {
        if (!IsHeldBack(waiting)) SendControl(ExternalCommandCmdHelper::Code, waiting.Command.CreatePayload());
    }
}

void Session::TakeOver(Session& former) {
    _spoken |= former._spoken;
    _isOverrun |= former._isOverrun;
    for (Waiting& waiting : std::exchange(former._waiting, {})) {
        auto& command = waiting.Command;
        if (former.IsHeldBack(waiting))
            Send(static_cast<SubsystemCategory>(command.SubsystemCategory), command.CommandCode,
                 std::move(command.CommandParams));
    }
}

}  // namespace Tavro::DevServer
