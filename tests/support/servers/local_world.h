#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "devserver/server.h"
#include "foundation/event.h"

namespace Tavro::DevServer {

/// What a client saves of its account.
struct SignIn {
    std::string Account, Token;
    int64_t MemberId = 0;
};

/// The local servers inside a test's own process: on free ports, with a store in memory, by whatever clock is current.
/// They do nothing but in Service, so call that in every frame.
class LocalWorld {
public:
    /// Free ports, the built content, cheap passwords, and the same chances in every run.
    static ServerSettings TestSettings();

    /// Loads the game's tables unless that was done.
    explicit LocalWorld(ServerSettings settings = TestSettings());

    /// Stands for servers that run in another process: it has nothing but their Access and OnServed.
    explicit LocalWorld(Framework::LocalServers elsewhere);

    /// Serves nobody while the servers are stopped.
    void Service();

    /// Addresses and keys, as the program leaves them for the client. They stay the same over a restart.
    const Framework::LocalServers& Access() const { return _access; }
    /// Only while they run.
    Server& Servers() { return *_servers; }

    /// As the program's --fault: "28/2=Refuse:14", "config=Silent*-1". Throws for a text that is none.
    void Fail(std::string_view fault);
    /// From now on no transaction that numbers a battle, or writes a player or a message, can be committed.
    void FillDisk();
    /// They can again.
    void ClearDisk();
    /// Sets a member of the remote configuration.
    void Configure(const std::string& name, std::string value);

    /// Ends the servers without a word to anybody. The store stays.
    void Stop();
    /// At the same ports.
    void Start();
    void Restart();

    // Setting players up. They are named by their player names; one who is online is sent the new record.

    using Change = std::function<void(Player&)>;
    /// Has been through the tutorial, has signed in today, and has 10,000 Orb, 10,000 Money and 1,000 diamonds.
    static void MakeRegular(Player& player);

    /// For every player made from now on, also through the creation screen.
    void OnNewPlayer(Change change);
    /// A guest without a player.
    SignIn AddAccount();
    /// A member without a player, for the logins by password.
    SignIn AddMember(const std::string& email, const std::string& password);
    /// With its account.
    SignIn AddPlayer(const std::string& name, const Change& change = MakeRegular);
    /// A fresh token for that player's account.
    SignIn SignInOf(const std::string& name);
    /// The same, for a player who is added first unless the name is known.
    SignIn SignInOrAdd(const std::string& name);

    /// 0 when there is no such player.
    int64_t IdOf(const std::string& name);
    Player ReadPlayer(const std::string& name);
    void ChangePlayer(const std::string& name, const Change& change);
    /// With its stage, which counts as seen.
    void SetRank(const std::string& name, int32_t score);
    /// A currency, vouchers or cards.
    void Give(const std::string& name, const Item& item);
    void SendMail(const std::string& name, const Item& item, const std::string& text = "A gift");
    /// Founds the guild if there is none of that name; "Paper Moons" is one of computer players. Its id.
    int64_t JoinGuild(const std::string& name, const std::string& guild,
                      HV::HVGuildPrivilege privilege = HV::HVGuildPrivilege::Member);
    /// For all else, in a transaction.
    void With(const std::function<void(World&)>& work);

    /// At the end of each Service.
    Foundation::Event<> OnServed;

private:
    ServerSettings _settings;
    Database _store;
    std::unique_ptr<Server> _servers;
    Framework::LocalServers _access;
};

}  // namespace Tavro::DevServer
