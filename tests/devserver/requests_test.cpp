/*
 * Plays a shared list of sample requests to the services and compares the codes that come back
 * with those each sample says are due. The first test sends them as they should be, to a player
 * prepared for them; the second spoils the parameters or has the server refuse, and still expects
 * the first due code. Both go through Send, which keeps the acknowledgement of the last request in
 * _ack.
 */
#include <set>

#include "devserver/rules/ladder.h"
#include "devserver/services/game_service.h"
#include "devserver/store/accounts.h"
#include "service_world.h"
#include "support/servers/sample_requests.h"

namespace Tavro::DevServer {

class Requests : public ServiceWorld {
protected:
    /// The codes that came in the request's own category.
    std::vector<int16_t> Send(const SampleRequest& request, const std::optional<Params>& parameters) {
        // Drops what earlier requests caused, so that the codes belong to this one alone.
        _ann.Heard.clear();
        _ack = _ann.Ask(request.Category, request.Code, parameters);
        std::vector<int16_t> codes;
        for (const auto& message : _ann.Heard) {
            if (message.Category == request.Category) codes.push_back(message.Code);
        }
        return codes;
    }
    static std::string NameOf(const SampleRequest& request) {
        return Format("{0}/{1}", static_cast<int>(request.Category), request.Code);
    }

    ScriptedPlayer _bob{_world, "Bob"};
    int32_t _ack = 0;
};

TEST_F(Requests, EachGetsItsAnswerAndItsEvents) {
    _world.SetRank("Ann", 600);
    // Gives Ann finished progress and rewards that are still to be claimed, so that the requests
    // for them have something to grant.
    _world.ChangePlayer("Ann", [](Player& ann) {
        ann.Progress.GridRewardProgress = ann.Quests[0].QuestProgress = 1000;
        ann.Progress.NewbieRewardTime = {};
        ann.Progress.ArenaSeasonRewardState = RewardAvailable;
        ann.Progress.ArenaSeasonRewardRankStage = 3;
    });
    _world.With([](World& world) {
        Account account = *Accounts(world.Store).ById(1);
        account.Platform = 2;
        Accounts(world.Store).Save(account);
    });
    std::set<std::pair<SubsystemCategory, int16_t>> sent;
    for (const SampleRequest& request : SampleRequests()) {
        EXPECT_EQ(Send(request, request.Parameters), request.Due) << NameOf(request) << " with ack " << _ack;
        sent.emplace(request.Category, request.Code);
    }
    // Looks from the other side: a command that a service registers without a sample fails here,
    // except in PeerManager.
    for (const auto& service : _world.Servers().Services()) {
        for (const auto& [code, command] : service->Commands())
            EXPECT_TRUE(service->Category == PeerManager || sent.contains({service->Category, code}))
                << EnumName(service->Category) << " " << code
                << " has no sample in support/servers/sample_requests.cpp";
    }
}

TEST_F(Requests, ThatCannotBeReadOrAreRefusedByAFaultAreStillAnswered) {
    for (const SampleRequest& request : SampleRequests()) {
        // A post, the question for the time and the word that a battle has loaded have no answer that says no.
        const bool cannotRefuse = std::set<std::string>{"15/2", "7/0", "27/21"}.contains(NameOf(request));
        if (request.Due.empty() || cannotRefuse) continue;
        SCOPED_TRACE(NameOf(request));
        const auto codes = Send(request, Params{{0, 1.5f}});
        // Nothing received becomes -1, since an empty list has no first element to compare.
        EXPECT_EQ(codes.empty() ? -1 : codes[0], request.Due[0]);

        // Builds a fault such as "15/3=Refuse:5". The refusal must arrive under the same code as a
        // normal answer, and in the categories from PvpRoomSystem to HVObserverSystem it must
        // carry the 5.
        _world.Fail(NameOf(request) + "=Refuse:5");
        EXPECT_EQ(Send(request, request.Parameters).at(0), request.Due[0]);
        const bool hasAcks = request.Category >= PvpRoomSystem && request.Category <= HVObserverSystem;
        EXPECT_TRUE(!hasAcks || _ack == 5) << _ack;
    }
}

}  // namespace Tavro::DevServer
