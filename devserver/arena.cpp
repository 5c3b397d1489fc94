/*
 * Holds the players who wait for a battle and the battles that are running. Enter and Cancel only
 * change the waiting list; Run turns waiting players into battles, runs each battle and then drops
 * those that have ended. A player is in at most one place, waiting or fighting.
 */
#include "devserver/arena.h"

#include <algorithm>
#include <utility>

namespace Tavro::DevServer {

using namespace Foundation;

namespace {
constexpr auto LongestWait = std::chrono::seconds(3);
}

Arena::HVMatchAck Arena::Enter(const Battle::Fighter& player, bool isRanked) {
    if (std::ranges::count(_seekers, player, &Seeker::Player) > 0 || BattleOf(player)) return HVMatchAck::Busy;
    _seekers.push_back({player, isRanked, Clock::Current().Monotonic() + LongestWait});
    return HVMatchAck::Success;
}

Arena::HVMatchAck Arena::Cancel(const Battle::Fighter& player) {
    const bool wasSeeking = std::erase_if(_seekers, [&](const Seeker& seeker) { return seeker.Player == player; }) > 0;
    return wasSeeking ? HVMatchAck::Success : HVMatchAck::Busy;
}

Battle* Arena::BattleOf(const Battle::Fighter& player) const {
    for (const auto& battle : _battles) {
        if (battle->HasFighter(player)) return battle.get();
    }
    return nullptr;
}

void Arena::Match() {
    for (size_t i = 0; i < _seekers.size();) {
        const auto seeker = _seekers.begin() + static_cast<std::ptrdiff_t>(i);
        // Looking further on is enough, as those before were left waiting for want of a partner of
        // their kind. With A ranked, B unranked and C ranked, A meets C and B moves to index 0.
        const auto opponent = std::ranges::find(seeker + 1, _seekers.end(), seeker->IsRanked, &Seeker::IsRanked);
        const bool isAlone = opponent == _seekers.end();
        if (isAlone && Clock::Current().Monotonic() < seeker->Until) {
            ++i;
            continue;
        }
        std::vector<Battle::Fighter> fighters{seeker->Player};
        if (!isAlone) fighters.push_back(opponent->Player);
        _battles.push_back(std::make_unique<Battle>(++_lastUid, std::move(fighters), seeker->IsRanked));
        // The opponent stands behind the seeker, so it goes first; erasing the seeker first would
        // invalidate its iterator.
        if (!isAlone) _seekers.erase(opponent);
        _seekers.erase(seeker);
    }
}

void Arena::Run() {
    Match();
    for (const auto& battle : _battles)
        battle->Run();
    std::erase_if(_battles, [](const auto& battle) { return battle->HasEnded(); });
}

}  // namespace Tavro::DevServer
