#include "devserver/arena.h"

#include <utility>

namespace Tavro::DevServer {

using namespace Foundation;

namespace {
constexpr auto LongestWait = std::chrono::seconds(3);
}

Arena::HVMatchAck Arena::Enter(const Battle::Fighter& player) {
    if (player == _waiting || BattleOf(player)) return HVMatchAck::Busy;
    if (_waiting) {
        Begin({std::exchange(_waiting, nullptr), player});
    } else {
        _waiting = player;
        _waitingUntil = Clock::Current().Monotonic() + LongestWait;
    }
    return HVMatchAck::Success;
}

Arena::HVMatchAck Arena::Cancel(const Battle::Fighter& player) {
    if (player != _waiting) return HVMatchAck::Busy;
    _waiting = nullptr;
    return HVMatchAck::Success;
}

Battle* Arena::BattleOf(const Battle::Fighter& player) const {
    for (const auto& battle : _battles) {
        if (battle->HasFighter(player)) return battle.get();
    }
    return nullptr;
}

void Arena::Begin(std::vector<Battle::Fighter> fighters) {
    _battles.push_back(std::make_unique<Battle>(++_lastUid, std::move(fighters)));
}

void Arena::Run() {
    if (_waiting && Clock::Current().Monotonic() >= _waitingUntil) Begin({std::exchange(_waiting, nullptr)});
    for (const auto& battle : _battles)
        battle->Run();
    std::erase_if(_battles, [](const auto& battle) { return battle->HasEnded(); });
}

}  // namespace Tavro::DevServer
