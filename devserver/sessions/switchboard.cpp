#include "devserver/sessions/switchboard.h"

#include <utility>

namespace Tavro::DevServer {

std::shared_ptr<Session> Switchboard::SessionOf(int64_t playerId) const {
    const auto found = _online.find(playerId);
    return found != _online.end() ? found->second : nullptr;
}

std::vector<int64_t> Switchboard::Online() const {
    std::vector<int64_t> ids;
    for (const auto& [id, session] : _online)
        ids.push_back(id);
    return ids;
}

bool Switchboard::HasLink(int64_t playerId) const {
    const auto session = SessionOf(playerId);
    return session && session->Link();
}

void Switchboard::Tell(int64_t playerId, SubsystemCategory category, int16_t code, Parameters parameters) {
    auto session = SessionOf(playerId);
    if (!session) return;
    if (!_isHolding) return session->Send(category, code, std::move(parameters));
    _held.push_back({std::move(session), category, code, std::move(parameters)});
}

void Switchboard::Notify(int64_t playerId, SubsystemCategory category, int16_t code, Parameters parameters) {
    const auto session = SessionOf(playerId);
    if (session && session->HasSpoken(category) && !session->IsFarBehind())
        Tell(playerId, category, code, std::move(parameters));
}

void Switchboard::Release() {
    _isHolding = false;
    for (Message& message : std::exchange(_held, {}))
        message.To->Send(message.Category, message.Code, std::move(message.Content));
}

void Switchboard::Discard() {
    _isHolding = false;
    _held.clear();
}

}  // namespace Tavro::DevServer
