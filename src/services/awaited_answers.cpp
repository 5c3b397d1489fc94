/*
 * Keeps one deadline per request on the monotonic clock, and locks controls until that deadline is
 * erased or has passed. Begin stores the deadline before it raises OnBegin, because the locks
 * check at once and must already find it. A reset of the peer drops all waits.
 */
#include "services/awaited_answers.h"

#include <algorithm>

#include "engine/core/game.h"
#include "net/session/service_agent.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

AwaitedAnswers::AwaitedAnswers() {
    Core::IGameServerConnection::GameServicePeer()->OnReset.Add(this, [this] { _deadlines.clear(); });
}

AwaitedAnswers& AwaitedAnswers::Current() { return Engine::Game::Current().System<AwaitedAnswers>(); }

void AwaitedAnswers::Begin(RequestId request) {
    _deadlines[request] = Foundation::Clock::Current().Monotonic() + Core::ServiceSystem::ServiceAgent::LongestPause;
    OnBegin();
}

bool AwaitedAnswers::Has(RequestId request) const {
    // An expired entry stays in the map but no longer counts; a new Begin overwrites it.
    const auto found = _deadlines.find(request);
    return found != _deadlines.end() && Foundation::Clock::Current().Monotonic() < found->second;
}

void AnswerLock::OnCreate() { AwaitedAnswers::Current().OnBegin.Add(this, &AnswerLock::Check); }

void AnswerLock::Add(RequestId request) {
    _requests.push_back(request);
    Check();
}

void AnswerLock::Check() {
    const bool isAwaited =
        std::ranges::any_of(_requests, [](RequestId request) { return AwaitedAnswers::Current().Has(request); });
    if (auto* control = Object().Get<Engine::Control>()) control->SetLocked(isAwaited);
}

}  // namespace Tavro::Gameplay::Halvane
