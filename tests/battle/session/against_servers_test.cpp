#include "bare_stage.h"
#include "battle/session/observer_agent.h"
#include "battle/session/replay_agent.h"
#include "devserver/services/entry/entry_service.h"
#include "flow/machine/game_flow.h"
#include "net/session/entry_agents.h"
#include "net/session/service_agent.h"
#include "records/chat_markup.h"
#include "services/agents/announce_agent.h"
#include "services/agents/billboard_agent.h"
#include "services/agents/card_agent.h"
#include "services/agents/guild_agent.h"
#include "services/agents/head_icon_agent.h"
#include "services/agents/mail_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/agents/player_activity_agent.h"
#include "services/agents/pvp_room_agent.h"
#include "services/agents/quest_agent.h"
#include "services/agents/shop_agents.h"
#include "services/chat/chat_managers.h"
#include "services/console/command_router.h"
#include "services/room_entries.h"
#include "support/servers/scripted_player.h"

namespace Tavro::Gameplay::Halvane::SessionTest {

using DevServer::ScriptedPlayer;

/// Ann's client, with a session over a socket to the local game server but none of the screens that lead there.
class AgainstServers : public testing::Test, public Foundation::Tracked {
protected:
    AgainstServers() {
        _ann = _game.Servers.AddPlayer("Ann").MemberId;
        _game.Servers.OnServed.Add(this, [this] {
            if (_session) _session->Update();
        });
        _game.StartAtScene("Empty");
        SignIn();
    }

    void SignIn() {
        using namespace Core;
        auto& servers = _game.Servers.Servers();
        const auto& peer = IGameServerConnection::GameServicePeer();
        _session.emplace("", ConnectionMode::TCP).OnStarted.Add([&peer](const auto& session) {
            peer->SetPeer(session);
        });
        _session->Start(servers.Sessions.AddressOf(ConnectionMode::TCP), std::nullopt, std::nullopt);
        ASSERT_TRUE(_game.RunUntil([&] { return peer->IsAlive(); }));
        bool isKnown = false;
        LoginSystem::GameAuthAgent authentication(peer, [&](int32_t result) { isKnown = result == 0; });
        authentication.SendRequest(servers.Entry().IssueKey(_ann));
        ASSERT_TRUE(_game.RunUntil([&] { return isKnown; }));
        DataDepositorySystem::DataDepositoryCenter::SetData(DataDepositorySystem::DataKeys::PlayerPlayerID,
                                                            _game.Servers.IdOf("Ann"));
        HVBattleAgent::Init();
        HVMiscDataAgent::Instance().SendReqRetrieve();
        ASSERT_TRUE(_game.RunUntil([] { return HVMiscDataAgent::Instance().MiscInfoData(); }));
    }

    /// Does it, and runs until the event has been raised.
    template <class... A>
    void Await(Foundation::Event<A...>& event, const std::function<void()>& action,
               WholeGame::Place place = WholeGame::Place::current()) {
        bool isRaised = false;
        const auto listener = event.Add([&isRaised](A...) { isRaised = true; });
        action();
        _game.RunUntil([&] { return isRaised; }, WholeGame::Patience, place);
        event.Remove(listener);
    }

    /// Every two seconds each of them tries the next slot; the client only if it fights. Until that tick or the end.
    void Fight(const std::vector<ScriptedPlayer*>& others, int32_t untilTick = 100'000) {
        auto& agent = HVBattleAgent::Instance();
        for (int32_t turn = 0; agent.IsBattleReady() && agent.BattleField()->CurTick < untilTick; ++turn) {
            ASSERT_LT(turn, 200) << "The battle doesn't end.";
            const float x = static_cast<float>(turn % 7) - 2.9f;
            if (agent.OwnerCamp != HVCamp::Obeserver) {
                auto& markers = BaseAdapter::Instance().GetMarkerPosition;
                markers.Clear();
                markers.Add(
                    [&, x](HVUnitType) { return Engine::Vec3(x, 0, agent.OwnerCamp == HVCamp::Player1 ? -5 : 5); });
                _played += Play(turn % 4) == ClickResult::Success;
            }
            for (auto* other : others)
                other->PlayCard(turn % 4, -x, 0.5f);
            _game.Run(2);
        }
        _game.TakeErrors("Mana not enough");  // the others try whether or not they can pay
    }

    static std::tuple<int32_t, int32_t, int32_t> OwnEnd() {
        const auto& field = *HVBattleAgent::Instance().BattleField();
        return {field.CurTick, field.GridP1(), field.GridP2()};
    }
    static std::tuple<int32_t, int32_t, int32_t> ServersEnd(const ScriptedPlayer& fighter) {
        const auto result =
            fighter.Last<HVBattleResultInfoData>(SubsystemCategory::HVBattleSystem, BattleCode::EventBattleResult);
        return {result.Tick, result.GridP1, result.GridP2};
    }

    BareStage _game;
    int64_t _ann = 0;
    std::optional<Core::ServiceSystem::GameServiceAgent> _session;
    int _played = 0;
};

TEST_F(AgainstServers, ARankedBattleSurvivesLostTicksAndARestartAndReplaysToTheSameEnd) {
    ScriptedPlayer bob(_game.Servers, "Bob");
    bob.Ask(SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchRank);
    HVMatchAgent::Instance().SendReqMatchRank();
    ASSERT_TRUE(_game.RunIntoBattle("Battle"));
    Fight({&bob}, 100);
    _game.Servers.Fail("tick=Drop");
    Fight({&bob}, 300);
    EXPECT_EQ(_game.TakeErrors("tick expect"), 1);

    _session.reset();
    _game.Restart("Empty");
    ASSERT_TRUE(_game.RunUntilSettled("DeveloperScene"));
    SignIn();
    auto& agent = HVBattleAgent::Instance();
    int corrections = 0;
    // A card that is played in the last moment comes too late, and is rightly taken back.
    const float lastSecond = (HVBattleField::GetTickEndTime() - 1) * 10;
    agent.OnHandCorrectedEvent.Add(
        [&] { corrections += static_cast<float>(agent.BattleField()->CurTick) < lastSecond; });
    agent.SendReqCheckBattling();
    ASSERT_TRUE(_game.RunIntoBattle("ReinitBattle"));
    EXPECT_GT(agent.BattleField()->CurTick, 300);
    _played = 0;
    Fight({&bob});
    EXPECT_GT(_played, 3);
    EXPECT_EQ(corrections, 0);
    EXPECT_EQ(OwnEnd(), ServersEnd(bob));
    EXPECT_TRUE(PlayedAdapter().PlayerBattleResultCache);
    const uint64_t digest = agent.BattleField()->Digest();
    const HVCamp side = agent.OwnerCamp;
    ASSERT_TRUE(_game.RunUntilSettled("Lobby"));

    auto& replays = HVReplayAgent::Instance();
    Await(replays.OnRetrieveData, [&] { replays.SendReqRetrieve(); });
    replays.SendReqGetOneReplay(replays.ReplayList().at(0).ReplayId);
    ASSERT_TRUE(_game.RunIntoBattle("ReplayBattle"));
    EXPECT_EQ(agent.PlayerCamp(), side);
    Fight({});
    EXPECT_EQ(OwnEnd(), ServersEnd(bob));
    EXPECT_EQ(agent.BattleField()->Digest(), digest);
}

TEST_F(AgainstServers, AnObserverComesInLateAndSeesTheSameEnd) {
    ScriptedPlayer bob(_game.Servers, "Bob"), cat(_game.Servers, "Cat");
    for (auto* fighter : {&bob, &cat})
        fighter->Ask(SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchFree);
    ASSERT_TRUE(_game.RunUntil([&] { return bob.TicksHeard > 0; }));
    bob.PlayCard(0, 1, 0.5f), cat.PlayCard(0, -1, 0.5f);
    _game.Run(5);

    auto& presence = HVPlayerActivityAgent::Instance();
    Await(presence.OnRespQueryPlayerActivityCallback, [&] { presence.SendReqPlayerSearch({bob.Id}, true); });
    const auto watched = presence.QueriedPlayerActivityCache().at(0).Player;
    HVObserverAgent::Instance().SendReqJoin(watched.PlayerId, watched.BattleFieldUid, watched.ServerName);
    ASSERT_TRUE(_game.RunIntoBattle("ObserverBattle"));
    Fight({&bob, &cat});
    EXPECT_EQ(OwnEnd(), ServersEnd(bob));
    EXPECT_TRUE(_game.RunUntilState("Lobby"));
}

TEST_F(AgainstServers, TheRoomsForWatchingShowEachBattleThatBegins) {
    ScriptedPlayer bob(_game.Servers, "Bob"), cat(_game.Servers, "Cat");
    HVSimpleCmdAgent::Init();
    Core::GameFlow::Controller()->SetTrigger(Core::GameFlow::IsFinished);
    ASSERT_TRUE(_game.RunUntilSettled("Lobby"));
    auto& switches = *Engine::SceneObject::Create("Switches");
    switches.KeepAcrossScenes();
    auto& television = *switches.AddComponent<EnterTVRoomHelper>();
    auto& broadcast = *switches.AddComponent<EnterBroadcastRoomHelper>();
    auto& queue = *switches.AddComponent<ObserverRegister>();

    for (const bool isTelevision : {true, false}) {
        const std::string room = isTelevision ? "TVRoom" : "BroadcastRoom";
        const auto enter = [&](bool enters) {
            isTelevision ? television.EnterTVRoom(enters) : broadcast.EnterBroadcastRoom(enters);
        };
        enter(true);
        ASSERT_TRUE(_game.RunUntilSettled(room));
        queue.RegisterObserver();
        _game.Run(0.5);
        for (auto* fighter : {&bob, &cat})
            fighter->Ask(SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchFree);
        ASSERT_TRUE(_game.RunIntoBattle(isTelevision ? "ObserverBattle" : "BroadcastBattle"));
        Fight({&bob, &cat});
        EXPECT_EQ(OwnEnd(), ServersEnd(bob));
        ASSERT_TRUE(_game.RunUntilSettled(room));

        _game.Build(R"([{"ObserverRegister": {"_eventEnable": {"on": "Waiting", "call": "SetActive"}}, "children": [
            {"name": "Waiting", "active": false}]}])");
        EXPECT_TRUE(_game.RunUntilShown("Waiting")) << "as long as nobody has taken it back";
        queue.UnregisterObserver();
        enter(false);
        ASSERT_TRUE(_game.RunUntilSettled("Lobby"));
    }
}

TEST_F(AgainstServers, EveryAgentOfTheLobbyUnderstandsItsService) {
    auto& cards = HVCardAgent::Instance();
    Await(cards.OnInitReadyEvent, [&] { cards.SendReqRetrive(), cards.SendReqRetriveSelectedDeckId(); });
    const HVDeckInfoData deck = *cards.FindDeck(cards.SelectedDeckID());
    Await(cards.OnChangeDeckEvent, [&] { cards.SendReqEditDeck(deck.DeckId, deck.Profession, "Mine", deck.CardList); });
    EXPECT_EQ(cards.FindDeck(deck.DeckId)->DeckName, "Mine");

    auto& progress = HVMiscDataAgent::Instance();
    auto& mail = Mail::MailAgent::Instance();
    const int64_t money = progress.MiscInfoData()->Money;
    _game.Servers.SendMail("Ann", {static_cast<int32_t>(HVCurrencyType::Money), 25});
    Await(mail.DelMailEvent, [&] {
        mail.SendGetMailListRequest(SubsystemCategory::MailSystem, 0, 20, [&](const auto& mails) {
            const auto gift = std::ranges::find(mails, "A gift", [](const auto& one) { return one.Content.Content; });
            if (gift != mails.end()) mail.StartGetAttachment(gift->Content.MailId);
        });
    });
    EXPECT_EQ(progress.MiscInfoData()->Money, money + 25);
    Await(progress.ChangeNameCallback, [&] { progress.SendReqChangeName("Anna"); });
    EXPECT_EQ(progress.PlayerName, "Anna");

    auto& icons = HVHeadIconAgent::Instance();
    Await(icons.OnUpdateHeadIcons, [&] { icons.SendReqRetrieve(); });
    EXPECT_FALSE(icons.HeadIconInfos().empty() || icons.CurrentIcon().empty());
    auto& quests = HVQuestAgent::Instance();
    Await(quests.OnChangeQuestTimeEvent, [&] { quests.SendReqRetrieve(), quests.SendReqGetChangeQuestPeriod(); });
    EXPECT_TRUE(!quests.QuestDataDict.empty() && quests.CanChangeQuest());
    auto& limits = HVShopCommonAgent::Instance();
    Await(limits.OnEventRetrieveNumLimitCallback, [&] { limits.SendReqRetrieveNumLimit(); });
    auto& boards = HVBillboardAgent::Instance();
    Await(boards.OnEventRetrieveRankScoreCallBack,
          [&] { boards.SendReqRetrieve(HVBillboardAgent::RankScoreKey, false); });
    EXPECT_FALSE(boards.TryGetRankScoreList(false)->empty());
    auto& news = HVAnnounceAgent::Instance();
    Await(news.OnAnnouncementResp, [&] { news.SendReqRetrieve("en"); });
    EXPECT_TRUE(news.HasAnyUnread());

    auto& guilds = HVGuildAgent::Instance();
    Await(guilds.OnGetList, [&] { guilds.SendReqGuildSearch("Paper Moons"); });
    Await(guilds.OnJoin, [&] { guilds.SendReqGuildJoin(guilds.GuildList().at(0).GuildId); });
    ASSERT_TRUE(guilds.SelfGuildInfo());
    auto& board = HVChatManager::Instance();
    Await(board.OnChannelHaveNewMessage, [&] { board.GetChannelRecentMessage(guilds.SelfGuildInfo()->GuildId); });
    const std::string greeting = HVMsgData::Pack({.Msg = "Welcome"});
    Await(board.OnChannelHaveNewMessage, [&] { board.SendMessage(greeting, 0); });
    EXPECT_EQ(board.GetNewestMessage()->Msg, greeting);

    auto& rooms = PvpRoomAgent::Instance();
    Await(rooms.OnCreateTournament, [&] { rooms.SendReqTournamentRoom({}); });
    EXPECT_TRUE(_game.RunUntil([&] { return rooms.IsOwner(); }));
    EXPECT_EQ(rooms.OwnRoom()->OwnKey, rooms.TournamentRoomKey);
}

}  // namespace Tavro::Gameplay::Halvane::SessionTest
