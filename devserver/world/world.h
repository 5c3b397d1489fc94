#pragma once

#include <functional>
#include <string_view>

#include "devserver/rules/calendar.h"
#include "devserver/rules/seed.h"
#include "devserver/rules/tables.h"
#include "devserver/server_settings.h"
#include "devserver/sessions/switchboard.h"
#include "devserver/store/database.h"
#include "devserver/store/players.h"
#include "foundation/event.h"
#include "foundation/random.h"
#include "records/payload.h"

namespace Tavro::DevServer {

using Foundation::Params;

/// The parameters of a command that carries one record.
template <class R>
Params PayloadOf(const R& record) {
    return Gameplay::Payload::RecordPayload<R>::CreatePayload(record);
}

/// What all services share: the rules, the store, the clock, chance, and the way to the players.
class World {
public:
    World(const ServerSettings& settings, Database& store);

    const ServerSettings& Settings;
    const DevServer::Tables Tables;
    const DevServer::Calendar Calendar;
    const DevServer::Seed Seed;
    const DevServer::Texts Texts;

    Database& Store;
    DevServer::Players Players;
    Switchboard Clients;
    Foundation::Random Chance;

    /// Somebody belongs to no guild any more. Raised inside the transaction.
    Foundation::Event<int64_t> OnGuildLeft;

    /// The server's local time, by which all schedules run.
    static DateTime Now();

    /// Store and players are used only in here. What `work` changes is committed as a whole, and only then is anybody
    /// told of it. When it throws, nothing has happened.
    void Transact(const std::function<void()>& work);
    /// The same, undone also when `work` says false. `first` runs between the commit and the telling.
    bool TryTransact(const std::function<bool()>& work, const std::function<void()>& first = {});

    /// For what is remembered beside the store: should the transaction fail, it is put back as it is now.
    template <class... T>
    void RestoreOnFailure(T&... memory) {
        (OnFailure([&memory, before = memory]() mutable { memory = std::move(before); }), ...);
    }
    /// Does the same for what can't be copied. The last comes first.
    void OnFailure(std::function<void()> undo) { _undo.push_back(std::move(undo)); }

    /// A number that lasts; 0 at first.
    int64_t Counter(std::string_view name);
    void SetCounter(std::string_view name, int64_t value);
    /// Raises it by one.
    int64_t NextNumber(std::string_view name);

    /// Sends the player's own record.
    void TellProgress(const Player& player);
    /// The same for a change that the player didn't ask for.
    void NotifyProgress(const Player& player);

private:
    Params ProgressPayload(const Player& player) const;

    std::vector<std::function<void()>> _undo;
};

}  // namespace Tavro::DevServer
