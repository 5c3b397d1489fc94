/*
 * Runs the development servers inside the test's process and prepares accounts, players, mail and
 * guilds in them directly. Start builds a Server from the kept settings and store, and Stop
 * destroys only the Server, so both carry over to the next Start. What touches the world goes
 * through With, which wraps it in a transaction and needs running servers; AddAccount and
 * AddMember work on the store alone. The helpers at the top load the tables for the process and
 * pick ports that no other test holds.
 */
#include "support/servers/local_world.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <array>

#include "devserver/rules/ladder.h"
#include "devserver/store/accounts.h"
#include "devserver/world/guilds.h"
#include "devserver/world/inventory.h"
#include "devserver/world/mailbox.h"
#include "devserver/world/newcomers.h"
#include "foundation/format.h"
#include "simulation/catalogue/catalogue.h"
#include "support/paths.h"
#include "tables/battle_data.h"

namespace Tavro::DevServer {

namespace {

// The tables belong to the whole process: once there is card data, a later world keeps it,
// whatever content path it names. Of several load errors only the first is thrown.
void LoadTablesOnce(const std::filesystem::path& content) {
    if (!Gameplay::Halvane::HVUnitDataMgr::CardData().empty()) return;
    const auto errors = Gameplay::AttributeData::LoadGameData(content / "tables");
    if (!errors.empty()) throw std::runtime_error(errors.front());
}

// Free means that both a stream and a datagram socket can be bound on every local address. The
// probes are closed at once, so the answer holds only for that moment; Claim covers the time after
// it.
bool IsFree(uint16_t port) {
    const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {}, .sin_zero = {}};
    return std::ranges::all_of(std::array{SOCK_STREAM, SOCK_DGRAM}, [&](int kind) {
        const int socket = ::socket(AF_INET, kind, 0);
        const bool isFree = bind(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
        close(socket);
        return isFree;
    });
}

/// Keeps the port from other tests for as long as this process runs: a name that only one process can hold.
bool Claim(uint16_t port) {
    const std::string name = Foundation::Format("tavro-test-port-{0}", port);
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    std::ranges::copy(name, address.sun_path + 1);  // the null before it makes it a name without a file
    const int socket = ::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // On success the socket stays open on purpose, since the name lasts only as long as its
    // descriptor. A second claim in this same process fails too, so FreePort gives no port twice.
    if (bind(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return true;
    close(socket);
    return false;
}

/// One that the system gives to no client, so that servers find it free again when they come back.
uint16_t FreePort() {
    // Ports 16000 to 31999, below the range from which Linux by default takes the ports of
    // clients.
    constexpr int first = 16'000, count = 16'000;
    // Neighbouring processes begin 16 ports apart: process 1001 gives 16016, which modulo 16000 is
    // 16, so its first candidate is 16016. Later calls go on from there.
    static int next = getpid() * 16;
    while (true) {
        const auto port = static_cast<uint16_t>(first + next++ % count);
        // The claim comes first, because a port that another test has chosen but not yet opened
        // would still look free.
        if (Claim(port) && IsFree(port)) return port;
    }
}

}  // namespace

ServerSettings LocalWorld::TestSettings() {
    ServerSettings settings{
        .HttpPort = FreePort(), .Content = BinaryDir() / "content", .PasswordRounds = 10, .Seed = 1};
    // Each mode gets a port of its own in place of the default.
    for (auto& [mode, port] : settings.Ports)
        port = FreePort();
    return settings;
}

LocalWorld::LocalWorld(ServerSettings settings) : _settings(std::move(settings)) { Start(); }

LocalWorld::LocalWorld(Framework::LocalServers elsewhere) : _access(std::move(elsewhere)) {
    // Only the content path of these settings is used. _servers stays null, so Service does no
    // more than raise OnServed.
    LoadTablesOnce(TestSettings().Content);
}

void LocalWorld::Service() {
    if (_servers) _servers->Service();
    OnServed();
}

void LocalWorld::Fail(std::string_view fault) {
    const auto read = Fault::Parse(fault);
    if (!read) throw std::invalid_argument("No such fault: " + std::string(fault));
    // The fault is added to the running Server and not to the kept settings, so it doesn't survive
    // a restart.
    _servers->Faults.Add(*read);
}

// Each of those statements leaves something behind that the store finds wanting only at the end.
void LocalWorld::FillDisk() {
    // SQLite checks foreign keys only on connections that ask for it, and ignores this statement
    // inside a transaction.
    _store.Run("PRAGMA foreign_keys = ON");
    // Deferred means that the check waits for the commit: a row for player -1, who doesn't exist,
    // can be inserted, and then the whole transaction fails.
    _store.Run("CREATE TABLE unsaved (player INTEGER REFERENCES players (id) DEFERRABLE INITIALLY DEFERRED)");
    _store.Run("CREATE TRIGGER no_count AFTER INSERT ON counters BEGIN INSERT INTO unsaved VALUES (-1); END");
    _store.Run("CREATE TRIGGER no_player AFTER INSERT ON players BEGIN INSERT INTO unsaved VALUES (-1); END");
    _store.Run("CREATE TRIGGER no_message AFTER INSERT ON messages BEGIN INSERT INTO unsaved VALUES (-1); END");
}

void LocalWorld::ClearDisk() {
    // Needs a FillDisk before it, since DROP without IF EXISTS is an error for a name that isn't
    // there.
    for (const Sql statement : {Sql("DROP TRIGGER no_count"), Sql("DROP TRIGGER no_player"),
                                Sql("DROP TRIGGER no_message"), Sql("DROP TABLE unsaved")})
        _store.Run(statement);
}

void LocalWorld::Configure(const std::string& name, std::string value) {
    // Written to the running servers for now and to the kept settings for the next Start. The copy
    // has to come before the move.
    if (_servers) _servers->Settings.Configuration[name] = value;
    _settings.Configuration[name] = std::move(value);
}

void LocalWorld::Stop() { _servers.reset(); }

void LocalWorld::Start() {
    if (_servers) return;
    LoadTablesOnce(_settings.Content);
    _servers = std::make_unique<Server>(_settings, _store);
    // Taken back from the server, so that a restart uses the settings as it holds them after
    // construction.
    _settings = _servers->Settings;
    _access = _servers->Access();
}

void LocalWorld::Restart() {
    Stop();
    Start();
}

// --- Players ---

void LocalWorld::MakeRegular(Player& player) {
    auto& progress = player.Progress;
    progress.TutorialProgress = 999;
    progress.NewbieRewardLevel = 2;
    // The start of tomorrow by the world's clock: at 15:00 on the 5th this is midnight before the
    // 6th.
    progress.NewbieRewardTime = World::Now().Date() + Foundation::TimeSpan::FromDays(1);
    progress.Dust = progress.Money = 10'000;
    progress.Diamond = progress.FreeDiamond = 1'000;
}

void LocalWorld::OnNewPlayer(Change change) {
    if (_servers) _servers->Settings.PrepareNewPlayer = change;
    _settings.PrepareNewPlayer = std::move(change);
}

SignIn LocalWorld::AddAccount() {
    Accounts accounts(_store);
    const Account account = accounts.Create();
    return {account.Name, accounts.IssueToken(account, TokenKind::Login), account.Id};
}

SignIn LocalWorld::AddMember(const std::string& email, const std::string& password) {
    const SignIn signIn = AddAccount();
    Passwords passwords(_settings.PasswordRounds);
    bool isDone = false;
    // The result comes through the callback, which the loop below waits for by calling Service, so
    // the member is saved before this returns. No running server is needed for it.
    passwords.Stretch(password, [&](const std::string& stored) {
        isDone = true;
        Accounts(_store).Save({signIn.MemberId, signIn.Account, email, stored});
    });
    while (!isDone)
        passwords.Service();
    return signIn;
}

// A change given here replaces MakeRegular, and an empty one leaves the player as created. The
// change is made in the same transaction as the creation.
SignIn LocalWorld::AddPlayer(const std::string& name, const Change& change) {
    const SignIn signIn = AddAccount();
    With([&](World& world) {
        Player& player = CreatePlayer(world, signIn.MemberId, name);
        if (change) change(player);
    });
    return signIn;
}

SignIn LocalWorld::SignInOf(const std::string& name) {
    Accounts accounts(_store);
    // Player ids are member ids moved by a fixed offset, which is the id of member 0. Without an
    // account of that id, value() throws.
    const Account account = accounts.ById(IdOf(name) - Players::IdOfMember(0)).value();
    return {account.Name, accounts.IssueToken(account, TokenKind::Login), account.Id};
}

SignIn LocalWorld::SignInOrAdd(const std::string& name) { return IdOf(name) != 0 ? SignInOf(name) : AddPlayer(name); }

int64_t LocalWorld::IdOf(const std::string& name) { return _servers->World.Players.IdOf(name); }

// Returns a copy; use ChangePlayer to alter the record in the world.
Player LocalWorld::ReadPlayer(const std::string& name) {
    Player player;
    With([&](World& world) { player = world.Players.Get(IdOf(name)); });
    return player;
}

void LocalWorld::ChangePlayer(const std::string& name, const Change& change) {
    With([&](World& world) {
        Player& player = world.Players.Get(IdOf(name));
        change(player);
        world.NotifyProgress(player);
    });
}

void LocalWorld::SetRank(const std::string& name, int32_t score) {
    ChangePlayer(name, [&](Player& player) {
        SetRankScore(_servers->World.Tables, player.Progress, score);
        // Copied after the score is set, so that it takes in a maximum which the new score has
        // raised.
        player.Progress.RankStageMaxRead = player.Progress.RankStageMax;
    });
}

void LocalWorld::Give(const std::string& name, const Item& item) {
    With([&](World& world) {
        if (!Inventory::Give(world, world.Players.Get(IdOf(name)), item))
            throw std::invalid_argument("That can't be given.");
    });
}

void LocalWorld::SendMail(const std::string& name, const Item& item, const std::string& text) {
    With([&](World& world) { Mailbox(world, IdOf(name)).AddGifts(text, {item}); });
}

int64_t LocalWorld::JoinGuild(const std::string& name, const std::string& guild, HV::HVGuildPrivilege privilege) {
    int64_t id = 0;
    With([&](World& world) {
        Player& player = world.Players.Get(IdOf(name));
        id = Guilds::IdOf(world, guild);
        // The privilege counts only here, for a guild that exists; a player who founds one doesn't
        // get it from this argument. Both ways leave the id in the outer variable.
        if (id != 0) return Guilds::Admit(world, id, player, privilege);
        id = Guilds::Found(world, {.Name = guild}, player).Id;
    });
    return id;
}

void LocalWorld::With(const std::function<void(World&)>& work) {
    _servers->World.Transact([&] { work(_servers->World); });
}

}  // namespace Tavro::DevServer
