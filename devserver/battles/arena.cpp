#include "devserver/battles/arena.h"

#include "devserver/battles/battle.h"
#include "foundation/error_text.h"

namespace Tavro::DevServer {

Arena::Arena(World& world, Faults& faults) : _world(world), _faults(faults) {}
Arena::~Arena() = default;

Battle& Arena::Start(MatchType type, std::array<int64_t, 2> playerIds) {
    for (const int64_t id : playerIds) {
        if (Battle* watched = WatchedBy(id)) watched->Dismiss(id);
    }
    Battle& battle = *_battles.emplace_back(std::make_unique<Battle>(_world, type, playerIds));
    _world.OnFailure([this] { _battles.pop_back(); });
    OnStarted(battle);
    return battle;
}

void Arena::Run() {
    for (const auto& battle : _battles)
        battle->Run(_faults);
    SettleNext();  // many that end together must not hold up the ticks of the others
}

void Arena::CallOff() {
    while (SettleNext()) {
    }
    _battles.clear();
}

bool Arena::SettleNext() {
    const auto ended = std::ranges::find_if(_battles, &Battle::HasEnded);
    if (ended == _battles.end()) return false;
    const auto battle = std::move(*ended);
    _battles.erase(ended);
    Settle(*battle);
    return true;
}

void Arena::Settle(Battle& battle) {
    try {
        _world.Transact([&] {
            OnEnded(battle.Report());
            battle.SendResults();
        });
    } catch (const std::exception&) {
        // The clients can't leave a battle without its result.
        Foundation::ShareLogger::Instance().Error("Battle {0} can't be counted: {1}", battle.Uid(),
                                                  Foundation::ErrorText());
        _world.Transact([&] { battle.SendResults(); });
    }
}

Battle* Arena::FoughtBy(int64_t playerId) const {
    const auto found =
        std::ranges::find_if(_battles, [playerId](const auto& battle) { return battle->HasFighter(playerId); });
    return found != _battles.end() ? found->get() : nullptr;
}

Battle* Arena::WatchedBy(int64_t playerId) const {
    const auto found = std::ranges::find_if(
        _battles, [playerId](const auto& battle) { return battle->Observers().contains(playerId); });
    return found != _battles.end() ? found->get() : nullptr;
}

void Arena::AddObserver(Battle& battle, int64_t playerId) {
    if (Battle* watched = WatchedBy(playerId)) watched->Dismiss(playerId);
    battle.Welcome(playerId);
}

}  // namespace Tavro::DevServer
