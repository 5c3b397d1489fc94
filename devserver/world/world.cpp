/*
 * Carries the server's work through transactions that span the store, the players in memory, the
 * messages to clients and what services remember beside the store. TryTransact ties the four
 * together; the counters and the progress messages are tools for the work inside it.
 */
#include "devserver/world/world.h"

#include "foundation/clock.h"

namespace Tavro::DevServer {

using namespace Foundation;

// Members are built in the order of the class, and Calendar reads Tables, so Tables must stay
// declared before it. A seed in the settings makes chance repeatable.
World::World(const ServerSettings& settings, Database& store)
    : Settings(settings),
      Tables(settings.Tables()),
      Calendar(Tables),
      Seed(DevServer::Seed::Load(settings.Content)),
      Texts(settings.Content),
      Store(store),
      Players(store),
      Chance(settings.Seed ? Random(*settings.Seed) : Random()) {}

DateTime World::Now() { return Clock::Current().Now().WithKind(DateTimeKind::Unspecified); }

void World::Transact(const std::function<void()>& work) {
    TryTransact([&work] {
        work();
        return true;
    });
}

bool World::TryTransact(const std::function<bool()>& work, const std::function<void()>& first) {
    Database::Transaction transaction(Store);
    // Declared after the transaction and so destroyed before it: memory is put back first, then
    // the store is rolled back. This also runs on success, when no undo steps are left.
    struct Cleaner {
        World& Of;
        ~Cleaner() {
            // Backwards, so that something remembered twice ends with its earliest value.
            for (; !Of._undo.empty(); Of._undo.pop_back())
                Of._undo.back()();
            Of.Players.Forget();
            Of.Clients.Discard();
        }
    } const cleaner{*this};

    Clients.Hold();
    if (!work()) return false;
    // Changed players must reach the store before the commit, or they wouldn't be part of it.
    Players.Flush();
    transaction.Commit();
    // From here on the work stands; an exception from `first` must no longer undo anything in
    // memory.
    _undo.clear();
    if (first) first();
    Clients.Release();
    return true;
}

int64_t World::Counter(std::string_view name) {
    return Store.Number("SELECT value FROM counters WHERE name = ?", {name});
}

void World::SetCounter(std::string_view name, int64_t value) {
    Store.Run("INSERT OR REPLACE INTO counters VALUES (?, ?)", {name, value});
}

int64_t World::NextNumber(std::string_view name) {
    const int64_t number = Counter(name) + 1;
    SetCounter(name, number);
    return number;
}

void World::TellProgress(const Player& player) {
    Clients.Tell(player.Id, SubsystemCategory::HVMiscDataSystem, HV::MiscDataCode::EventRetrieve,
                 ProgressPayload(player));
}

void World::NotifyProgress(const Player& player) {
    Clients.Notify(player.Id, SubsystemCategory::HVMiscDataSystem, HV::MiscDataCode::EventRetrieve,
                   ProgressPayload(player));
}

Params World::ProgressPayload(const Player& player) const {
    // A copy, so that the season's end goes to the client without being written into the player's
    // record.
    HV::HVMiscDataInfoData progress = player.Progress;
    if (const auto season = Calendar.SeasonAt(Now())) progress.RankScoreNextRefreshTime = season->End;
    return PayloadOf(progress);
}

}  // namespace Tavro::DevServer
