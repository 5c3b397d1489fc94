#include "devserver/session.h"

#include <algorithm>
#include <utility>

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Framework;

namespace {

constexpr int64_t CommandsPerAcknowledgement = 5;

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

void Session::Send(SubsystemCategory category, int16_t code, std::optional<Params> parameters) {
    if (parameters && IsDistorting) parameters = Distort(std::move(*parameters));
    _waiting.push_back({++_lastSent, static_cast<uint8_t>(category), code, std::move(parameters)});
    SendControl(ExternalCommandCmdHelper::Code, _waiting.back().CreatePayload());
}

void Session::SendControl(int16_t code, const std::optional<Params>& parameters) {
    if (!_connection) return;
    _connection->SendEvent(static_cast<uint8_t>(SubsystemCategory::PeerManager),
                           {{0, code}, {1, parameters ? Value(*parameters) : Value()}});
}

void Session::OnReceived(int64_t number) {
    _lastReceived = number;
    if (number % CommandsPerAcknowledgement != 0) return;
    const AcknowledgementCmdHelper acknowledgement{number};
    SendControl(acknowledgement.Code, acknowledgement.CreatePayload());
}

void Session::OnAcknowledged(int64_t number) {
    while (!_waiting.empty() && _waiting.front().SN <= number)
        _waiting.pop_front();
}

void Session::Resume(Connection connection, const ResumeSessionRequestCmdHelper& request) {
    _connection = std::move(connection);
    ShownKey = request.SessionKey;
    SessionKey = Guid::NewRandom();
    OnAcknowledged(request.LastReceived);
    const ResumeSessionResponseCmdHelper answer{true, SessionKey, _lastReceived};
    SendControl(answer.Code, answer.CreatePayload());
    for (const auto& command : _waiting)
        SendControl(command.Code, command.CreatePayload());
}

}  // namespace Tavro::DevServer
