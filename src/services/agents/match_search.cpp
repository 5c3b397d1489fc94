/*
 * Brings the search the servers run into line with the one the player wants. SetWanted notes the
 * wish, Follow sends the next request if none is under way, and End records the outcome and calls
 * Follow again until _wanted and _kept agree. The single _request is what keeps two requests from
 * overlapping.
 */
#include "services/agents/match_search.h"

#include <utility>

#include "framework/delay_do_helper.h"
#include "framework/extension_tools.h"
#include "net/session/service_agent.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

MatchSearch::MatchSearch() {
    const auto forget = [this] {
        _wanted = _kept = MatchKind::None;
        _onAnswer = nullptr;
        _request.reset();
    };
    Core::IGameServerConnection::GameServicePeer()->OnReset.Add(this, forget);  // the search has ended with its session
    HVMatchAgent::Instance().OnEventBattleStartCallback.Add(this, forget);
    // Unlike the start of a battle, this keeps _kept as it is. If it still names a search, Follow
    // takes that back with a cancel request.
    HVMatchAgent::Instance().OnEventBattleCanceledCallback.Add(
        this, [this](HVMatchAck) { SetWanted(MatchKind::None, nullptr); });
}

MatchSearch& MatchSearch::Current() { return Engine::Game::Current().System<MatchSearch>(); }

void MatchSearch::SetWanted(MatchKind kind, HVMatchAgent::Callback onAnswer) {
    // With a request under way, Follow returns at once, and End picks up the new wish later.
    _wanted = kind;
    _onAnswer = std::move(onAnswer);
    Follow();
}

void MatchSearch::Follow() {
    if (_request) return;
    if (_wanted == _kept) return Core::Extensions::DoOnce(_onAnswer, HVMatchAck::Success);
    Request& request = _request.emplace();
    // A running search must be cancelled before another can start. From Free to Ranked, the first
    // request is None; once that succeeds _kept is None, and the next round asks for Ranked.
    request.Kind = _kept == MatchKind::None ? _wanted : MatchKind::None;
    const HVMatchAgent::Callback onAnswer(&request, [this](HVMatchAck ack) { End(ack); });
    // Silence for LongestPause counts as success, so a lost answer can't block the search for
    // good.
    Framework::DelayDoHelper::DelayDoAction({&request, [this] { End(HVMatchAck::Success); }},
                                            Core::ServiceSystem::ServiceAgent::LongestPause);
    HVMatchAgent& agent = HVMatchAgent::Instance();
    switch (request.Kind) {
        case MatchKind::None: return agent.SendReqCancelMatch(onAnswer);
        case MatchKind::Free: return agent.SendReqMatchFree(onAnswer);
        case MatchKind::Ranked: return agent.SendReqMatchRank(onAnswer);
    }
}

void MatchSearch::End(HVMatchAck ack) {
    // The kind is copied first because the reset destroys the request, and the reset has to come
    // before Follow, which does nothing while a request exists.
    const MatchKind asked = _request->Kind;
    _request.reset();
    // A refusal ends the matter only if the player still wants what was refused. If Free fails
    // after the wish has changed to Ranked, Follow asks for Ranked. If a cancellation fails but
    // the player wants the running search again, both agree and Follow reports success.
    if (ack == HVMatchAck::Success) {
        _kept = asked;
    } else if (asked == MatchKind::None ? _wanted != _kept : _wanted == asked) {
        _wanted = _kept;  // the player has to decide anew
        return Core::Extensions::DoOnce(_onAnswer, ack);
    }
    Follow();
}

}  // namespace Tavro::Gameplay::Halvane
