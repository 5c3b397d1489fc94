#include "engine/store/settings_store.h"
#include "net/session/service_agent.h"
#include "services/agents/announce_agent.h"
#include "services/agents/billboard_agent.h"
#include "services/agents/card_agent.h"
#include "services/agents/guild_agent.h"
#include "services/agents/head_icon_agent.h"
#include "services/agents/mail_agent.h"
#include "services/agents/match_search.h"
#include "services/agents/misc_data_agent.h"
#include "services/agents/player_activity_agent.h"
#include "services/agents/pvp_room_agent.h"
#include "services/agents/quest_agent.h"
#include "services/agents/shop_agents.h"
#include "services/chat/chat_managers.h"
#include "services/console/command_router.h"
#include "services/request_guard.h"
#include "services/story/scenario_system.h"
#include "simulation/catalogue/catalogue.h"
#include "support/headless_game.h"
#include "support/net/fake_game_server.h"
#include "support/paths.h"
#include "support/recording_logger.h"
#include "tables/account_rows.h"
#include "tables/battle_data.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane::AgentsTest {

using namespace Foundation;
using enum SubsystemCategory;
using Codes = std::vector<int>;
using Texts = std::vector<std::string>;

class GameAgents : public testing::Test {
protected:
    GameAgents() { ShareLogger::Instance().SetInner(&_log); }
    ~GameAgents() override { ShareLogger::Instance().SetInner(nullptr); }

    static void LoadTables() { ASSERT_TRUE(AttributeData::LoadGameData(BinaryDir() / "content/tables").empty()); }

    /// Notes each raise of the event as its name and arguments.
    template <class... A>
    void Watch(Event<A...>& event, std::string name) {
        event.Add([this, name](A... arguments) {
            _heard.push_back(name);
            ((_heard.back() += " " + Describe(arguments)), ...);
        });
    }
    template <class T>
    static std::string Describe(const T& value) {
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>) {
            return TextOf(value);
        } else {
            return "_";
        }
    }
    Texts Heard() { return std::exchange(_heard, {}); }

    RecordingLogger _log;
    Engine::HeadlessGame _game;
    FakeGameServer _server;
    Texts _heard;
};

// --- What all agents share ---

TEST_F(GameAgents, NoDamagedCommandOfAnyServiceGetsPastItsAgent) {
    HVCardAgent::Init(), HVMiscDataAgent::Init(), HVHeadIconAgent::Init(), HVMatchAgent::Init(), HVQuestAgent::Init();
    HVShopCommonAgent::Init(), HVCurrencyShopAgent::Init(), HVBillboardAgent::Init(), HVAnnounceAgent::Init();
    HVGuildAgent::Init(), HVPlayerActivityAgent::Init(), PvpRoomAgent::Init(), Mail::MailAgent::Init();
    const Params damaged[] = {{},
                              {{0, "text"}},
                              {{0, Bytes{}}},
                              {{0, Bytes{0}}},
                              {{0, Bytes{1, 255, 255}}},
                              {{0, Bytes(64, 1)}},
                              {{0,
                                [] {
                                    Bytes empty(400);
                                    empty[0] = 1;
                                    return empty;
                                }()}},
                              {{1, std::numeric_limits<int64_t>::max()}, {2, int64_t{-1}}, {3, int64_t{-1}}}};
    int taken = 0;
    for (const auto& service : EnumEntries<SubsystemCategory>()) {
        for (int16_t code = 0; code < 60; ++code) {
            for (const auto& parameters : damaged)
                taken += _server.Peer->Receive(static_cast<uint8_t>(service.Value), code, parameters);
        }
    }
    EXPECT_GT(taken, 100 * std::ssize(damaged));
    EXPECT_EQ(_log.Count(LogLevel::Error, "A handler of command"), 0) << "An error has left a handler.";
    EXPECT_GT(
        _log.Count(LogLevel::Error, "[HVCardAgent.OnEventInitCards] HVCardInitInfoDataPayloadPayloadHelper failed"), 0);
    EXPECT_GT(_log.Count(LogLevel::Debug, "[HVQuestAgent.OnRespGetReward] ackCode = ParseRespError"), 0);
}

TEST_F(GameAgents, AnAnswerIsAwaitedUntilItComesOrNoneCan) {
    const auto& agent = HVMiscDataAgent::Instance();
    const auto isAwaited = [&] { return agent.IsAwaited(MiscDataCode::ReqChangeName); };
    const auto ask = [&] {
        HVMiscDataAgent::Instance().SendReqChangeName("Ann");
        return isAwaited();
    };
    const float longest = Core::ServiceSystem::ServiceAgent::LongestPause;
    const auto wait = [&](float seconds) {
        _game.Clock.AdvanceSeconds(seconds);
        _game.Frame();
    };
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"an answer",
         [&] {
             _server.Send(HVMiscDataSystem, MiscDataCode::RespChangeName, {{0, 0}});
         }},
        {"an unreadable one",
         [&] {
             _server.Send(HVMiscDataSystem, MiscDataCode::RespChangeName, {{0, "?"}});
         }},
        {"another session", [&] { _server.StartSession(); }},
        {"no resumption any more", [&] { wait(1); }},
    };
    for (const auto& [name, end] : ends) {
        EXPECT_TRUE(ask()) << name;
        wait(longest - 1);
        EXPECT_TRUE(isAwaited()) << name;
        end();
        EXPECT_FALSE(isAwaited()) << name;
    }
    _server.Peer->Result = Framework::SendResult::Failed;
    EXPECT_FALSE(ask()) << "it wasn't sent";
    EXPECT_THROW((void)agent.IsAwaited(MiscDataCode::ReqRetrieve), std::logic_error) << "nothing would end the wait";
}

TEST_F(GameAgents, AGuardedRequestEndsTheSessionUnlessItsAnswerCanBeRead) {
    const auto roomAnswer = Payload::RecordPayload<HVPvpRoomRespInfoDataBase>::CreatePayload({{RoomAck::NoRoom}});
    const Params refusal{{0, int16_t{9}}};
    const struct {
        std::function<void()> Ask;
        SubsystemCategory Service;
        CommandCode Code;
        Params Answer;
        bool IsReadable = true;
    } cases[] = {
        {[] { HVCardAgent::Instance().SendReqEditDeck(1, 1, "A", {}); }, HVCardSystem, CardCode::RespEditDeck, refusal},
        {[] { HVCardAgent::Instance().SendReqDeleteDeck(1); }, HVCardSystem, CardCode::RespDeleteDeck, {}},
        {[] { HVCurrencyShopAgent::Instance().SendReqShop(1, 2); }, HVCurrencyShopSystem, CurrencyShopCode::RespShop,
         refusal},
        {[] { PvpRoomAgent::Instance().SendReqQueryTournament("ABCD"); }, PvpRoomSystem,
         HVPvpRoomProxyCommand::RespQueryTournament, roomAnswer},
        {[] { PvpRoomAgent::Instance().SendReqJoinTournament("ABCD"); }, PvpRoomSystem,
         HVPvpRoomProxyCommand::RespJoinTournament, refusal, false},
        {[] { HVMiscDataAgent::Instance().SendReqSetTutorialProgress(3); },
         HVMiscDataSystem,
         MiscDataCode::RespSetTutorialProgress,
         {{0, 0}}},
        {[] { HVMiscDataAgent::Instance().SendReqSetTutorialProgress(3); }, HVMiscDataSystem,
         MiscDataCode::RespSetTutorialProgress, refusal, false},
    };
    for (const auto& one : cases) {
        HVSendReqHelper::Clear();
        HVSendReqHelper::Start();
        _server.Disconnections = 0;
        one.Ask();
        _server.Send(one.Service, one.Code, one.Answer);
        _game.Run(7);
        EXPECT_EQ(_server.Disconnections, one.IsReadable ? 0 : 1) << "Case " << &one - cases;
    }
}

TEST_F(GameAgents, AMigrationKeepsWhatIsHeldAndTheNextPlayerIsWaitedForAnew) {
    auto& cards = HVCardAgent::Instance();
    HVQuestAgent::Init(), ChatManager::Instance().GetChannelRecentMessage(5);
    HVChatManager::Instance().GetChannelRecentMessage(6);
    Watch(cards.OnInitReadyEvent, "ready");
    const auto sendCards = [&] {
        _server.Send(HVCardSystem, CardCode::EventInitCards, HVCardInitInfoData{{{1, 1}}});
        _server.Send(HVQuestSystem, QuestCode::EventNewQuest, HVQuestInfoData{3});
        EXPECT_TRUE(Heard().empty());
        _server.Send(HVCardSystem, CardCode::EventSelectedDeckId, Params{{3, 1}});
        EXPECT_TRUE(Heard().empty());
    };
    const auto sendDecks = [&] {
        _server.Send(HVCardSystem, CardCode::EventInitDecks, HVDeckInitInfoData{{{1, "A", 1, {1}}}});
    };
    sendCards();
    sendDecks();
    EXPECT_EQ(Heard(), Texts{"ready"});
    _server.StartSession();
    EXPECT_TRUE(cards.IsReady());

    FakeGameServer::OnReLogin()();
    sendDecks();  // the old session isn't over yet
    _server.Send(HVQuestSystem, QuestCode::EventNewQuest, HVQuestInfoData{3});
    Heard();
    _server.StartSession(/*isAnotherPlayer=*/true);
    EXPECT_FALSE(cards.IsReady());
    EXPECT_EQ(cards.FindDeck(1), nullptr);
    EXPECT_TRUE(HVQuestAgent::Instance().QuestDataDict.empty());
    EXPECT_EQ(ChatManager::Instance().ChannelID() + HVChatManager::Instance().ChannelID(), 2);
    sendCards();
    sendDecks();
    EXPECT_EQ(Heard(), Texts{"ready"}) << "Who listened still does.";
}

TEST_F(GameAgents, ConsoleLinesReachTheirAgentsAndMalformedOnesSendNothing) {
    const auto mailBox = static_cast<uint8_t>(MailSystem);
    const auto deck =
        Payload::RecordPayload<HVDeckInfoData>::CreatePayload({{2, "A", 1, {5, 6, 7, 0, 0, 0, 0, 0, 0, 0}}});
    const struct {
        std::string Line;
        std::optional<std::tuple<SubsystemCategory, int16_t, Params>> Sent;
    } cases[] = {
        {"ClientCmd HVQuest ReqGetReward 4", {{HVQuestSystem, QuestCode::ReqGetReward, {{4, 4}}}}},
        {"HVQuest ReqRetrieve", {{SimpleCmdSystem, 0, {{0, "HVQuest ReqRetrieve"}}}}},
        {"ClientCmd HVCard ReqEditDeck 2 1 A 5 6 7", {{HVCardSystem, CardCode::ReqEditDeck, deck}}},
        {"ClientCmd HVMiscData ReqQueryPlayer -2",
         {{HVMiscDataSystem, MiscDataCode::ReqQueryPlayer, {{4, int64_t{-2}}}}}},
        {"ClientCmd HVBillboard ReqRetrieve 3 tRUE",
         {{HVBillboardSystem, BillboardCode::ReqRetrieve, {{1, 3}, {2, uint8_t{1}}}}}},
        {"ClientCmd Mail DelMailRequest MailSystem 9",
         {{MailSystem, Mail::MailCode::ReqDelMail, {{0, mailBox}, {1, int64_t{9}}}}}},
        {"ClientCmd HVCurrencyShop ReqShop 1 2", {{HVCurrencyShopSystem, CurrencyShopCode::ReqShop, {{1, 1}, {2, 2}}}}},
        {"ClientCmd HVQuest", {}},
        {"ClientCmd hvquest ReqRetrieve", {}},
        {"ClientCmd HVQuest ReqGetReward", {}},
        {"ClientCmd HVQuest ReqGetReward 99999999999", {}},
        {"ClientCmd HVCard ReqEditDeck 2 1 A 1 2 3 4 5 6 7 8 9 10 11", {}},
        {"ClientCmd Mail CheckMailRequest NoSuchBox", {}},
        {"ClientCmd CheckRoutineRunning 1", {}},
    };
    HVSimpleCmdAgent::Init();
    for (const auto& [line, expected] : cases) {
        SCOPED_TRACE(line);
        _server.Peer->Sent.clear();
        HVSimpleCmdAgent::Send(line);
        ASSERT_EQ(_server.Peer->Sent.size(), expected ? 1u : 0u);
        if (!expected) continue;
        const auto& [service, code, parameters] = *expected;
        EXPECT_EQ(_server.Peer->Sent[0].Category, static_cast<uint8_t>(service));
        EXPECT_EQ(_server.Peer->Sent[0].Code, code);
        EXPECT_EQ(_server.Peer->Sent[0].Parameters, parameters);
    }
    EXPECT_EQ(_log.Count(LogLevel::Error, "don't suit the command"), 5);
}

// --- Progress, cards and icons ---

TEST_F(GameAgents, ARewardCountsItsCurrenciesBeforeItIsToldAndChangesItsCardsAfterwards) {
    auto& agent = HVMiscDataAgent::Instance();
    agent.OnEventCurrencyCallback.Add([this](const auto& currency) {
        _heard.push_back(Format("{0}={1}", currency.CurrencyType, currency.CurrencyAmount));
    });
    Watch(agent.OnEventRewardCallback, "reward");
    Watch(HVCardAgent::Instance().OnChangeCardListEvent, "card");
    const HVCardPackRewardInfoDataList reward{.DataList = {{6, 10000004, 50}, {1, 77, 1}, {3, 10000001, 5}, {4, 3, 9}},
                                              .UpdatedCardList = {{HVCardInfoData{77, 2}}}};

    _server.Send(HVMiscDataSystem, MiscDataCode::EventReward, reward);
    EXPECT_EQ(Heard(), (Texts{"10000004=0", "10000001=0", "3=0", "reward _", "card 77"})) << "There is no record yet.";

    _server.Send(HVMiscDataSystem, MiscDataCode::EventRetrieve, HVMiscDataInfoData{.Dust = 10});
    _server.Send(HVMiscDataSystem, MiscDataCode::EventCurrency, HVCurrencyInfoData{10000003, 1LL << 32});
    _server.Send(HVMiscDataSystem, MiscDataCode::EventCurrency, HVCurrencyInfoData{10000005, 1});
    _server.Send(HVMiscDataSystem, MiscDataCode::EventReward, reward);
    EXPECT_EQ(Heard(), (Texts{"10000003=4294967296", "10000005=1", "10000004=4294967346", "10000001=15", "3=0",
                              "reward _", "card 77"}));
    EXPECT_EQ(agent.MiscInfoData()->Diamond, (1LL << 32) + 50);
}

TEST_F(GameAgents, TheProgressTakesOverOnlyWhatTheServerAccepted) {
    auto& agent = HVMiscDataAgent::Instance();
    agent.PlayerName = "Old";
    Watch(agent.ChangeNameCallback, "name");
    agent.SendReqChangeName("Taken");
    _server.Send(HVMiscDataSystem, MiscDataCode::RespChangeName, {{0, 11}});
    agent.SendReqChangeName("First"), agent.SendReqChangeName("Second");
    _server.Send(HVMiscDataSystem, MiscDataCode::RespChangeName, {{0, 0}});
    agent.SendReqChangeName("Third");
    _server.Peer->Result = Framework::SendResult::Failed;
    agent.SendReqChangeName("Unsent");
    _server.Send(HVMiscDataSystem, MiscDataCode::RespChangeName, {{0, 0}});
    EXPECT_EQ(Heard(), (Texts{"name UseNameFailed Old", "name Success Second", "name Success Third"}));
    _server.Peer->Result = Framework::SendResult::SucceededAsync;

    _server.Send(HVMiscDataSystem, MiscDataCode::EventRetrieveVoucher, HVVoucherInfoDataList{{{1, 5}, {2, 6}}});
    _server.Send(HVMiscDataSystem, MiscDataCode::EventOneVoucher, HVVoucherInfoData{1, 4});
    _server.Send(HVMiscDataSystem, MiscDataCode::EventOneVoucher, HVVoucherInfoData{3, 1});
    ASSERT_EQ(agent.VoucherInfoData().size(), 3u);
    EXPECT_EQ(agent.VoucherInfoData()[0].VoucherNum, 4);

    _server.TakeCodes();
    for (const int16_t priority : {int16_t{1}, int16_t{2}})
        _server.Send(HVMiscDataSystem, MiscDataCode::EventGetAccountPriority, {{3, priority}});
    EXPECT_EQ(_server.TakeCodes(), Codes{MiscDataCode::ReqExeLoginGmCmds});
}

TEST_F(GameAgents, TheServersClockKeepsItsLeadWhileTheDevicesRuns) {
    auto& agent = HVMiscDataAgent::Instance();
    EXPECT_EQ(agent.ServerLocalTime(), _game.Clock.Now());
    const DateTime now = _game.Clock.Now().WithKind(DateTimeKind::Unspecified);
    const auto lead = TimeSpan::FromSeconds(180), zone = TimeSpan::FromSeconds(8 * 3600);
    _server.Send(HVMiscDataSystem, MiscDataCode::EventRetrieveServerTime,
                 HVMiscDataPayload::EventRetrieveServerTime::Create(now + zone, now + lead));
    _game.Run(2);
    EXPECT_EQ(agent.ServerUtcTime() - _game.Clock.Now(), lead);
    EXPECT_EQ(agent.ServerTimeToClientTime(agent.ServerLocalTime()), _game.Clock.Now());
}

TEST_F(GameAgents, TheStoryTellsOfNewChaptersAndAnswersEachAskerOnce) {
    auto& story = ScenarioSystem::Instance();
    Watch(story.OnStateChanged, "state"), Watch(story.OnNewChapterUnlocked, "chapter");
    _server.Send(HVMiscDataSystem, MiscDataCode::EventRetrieve, HVMiscDataInfoData{.ScenarioProgressMain = 1});
    _server.Send(HVMiscDataSystem, MiscDataCode::EventScenarioState, HVScenarioInfoData{1, 2});
    _server.Send(HVMiscDataSystem, MiscDataCode::EventScenarioState, HVScenarioInfoData{2, 1});
    for (const std::string asker : {"a", "b"})
        story.SendGetReward([this, asker](HVMiscDataAck ack) { _heard.push_back(asker + TextOf(ack)); });
    for (const int ack : {0, 18})
        _server.Send(HVMiscDataSystem, MiscDataCode::RespGetScenarioLevelReward, {{0, ack}});
    EXPECT_EQ(Heard(), (Texts{"state", "state", "chapter", "aSuccess", "bSuccess"}));
}

TEST_F(GameAgents, CardsAreReadyAfterTheLastOfTheirThreeEventsInAnyOrder) {
    auto& agent = HVCardAgent::Instance();
    _server.Send(HVCardSystem, CardCode::EventSelectedDeckId, {{3, 0}});
    _server.Send(HVCardSystem, CardCode::EventInitDecks, HVDeckInitInfoData{});
    _server.Send(HVCardSystem, CardCode::EventInitCards, HVCardInitInfoData{{{5, 1}}});
    EXPECT_FALSE(agent.IsReady()) << "A player without a deck.";
    _server.Send(HVCardSystem, CardCode::EventInitDecks, HVDeckInitInfoData{{HVDeckInfoData()}});
    EXPECT_TRUE(agent.IsReady());

    Watch(agent.OnChangeCardEvent[5], "five"), Watch(agent.RespLevelUpCallback, "level");
    _server.Send(HVCardSystem, CardCode::EventAddCard, HVCardInfoDataWithExtraOrb{HVCardInfoData{5, 9}});
    EXPECT_EQ(agent.FindCard(5)->CardLevel, 1) << "A card that is owned already stays as it is.";
    _server.Send(HVCardSystem, CardCode::EventCardToExp, HVCardInfoDataWithExtraOrb{HVCardInfoData{5, 3, 1}});
    _server.Send(HVCardSystem, CardCode::RespLevelUpCardByDust, HVCardPayload::Resp::Create(HVCardAck::DustNotEnough));
    EXPECT_EQ(agent.FindCard(5)->CardLevelRead, 3);
    EXPECT_EQ(_server.TakeCodes(), Codes{CardCode::ReqReadCard});
    EXPECT_EQ(Heard(), (Texts{"five", "five", "level DustNotEnough"}));

    for (const auto& [set, expected] : {std::pair{3, 3}, {4, 3}, {-1, -1}, {4, 4}}) {
        agent.SetEditDeckID(set);
        EXPECT_EQ(agent.EditDeckID(), expected);
    }
}

TEST_F(GameAgents, TheAnswerToAnEarlierChoiceOfADeckDoesNotUndoTheLast) {
    auto& agent = HVCardAgent::Instance();
    const auto answer = [&](int32_t deckId) {
        _server.Send(HVCardSystem, CardCode::RespSelectDeck, HVCardPayload::Resp::Create(HVCardAck::Success));
        _server.Send(HVCardSystem, CardCode::EventSelectedDeckId, {{3, deckId}});
        return agent.SelectedDeckID();
    };
    agent.SendReqSelectDeck(1), agent.SendReqSelectDeck(2);
    EXPECT_EQ(answer(1), 2);
    EXPECT_EQ(answer(2), 2);
    agent.SendReqSelectDeck(1);
    _server.StartSession();  // its answer is lost
    _server.Send(HVCardSystem, CardCode::EventSelectedDeckId, {{3, 2}});
    EXPECT_EQ(agent.SelectedDeckID(), 2) << "The server knows better.";
}

TEST_F(GameAgents, AProfessionSeesOnlyTheCardsOfItsElements) {
    LoadTables();
    auto& agent = HVCardAgent::Instance();
    agent.UpdateCardInfo(HVCardInfoData{12345, 1});  // not in the catalogue
    for (const auto& [id, levels] : HVUnitDataMgr::CardData())
        agent.UpdateCardInfo(HVCardInfoData{id, 1});
    const auto all = agent.GetBattleCards(0), suiting = agent.GetBattleCards(1);
    EXPECT_EQ(all.size(), agent.CardList().size() - 1);
    EXPECT_TRUE(!suiting.empty() && suiting.size() < all.size());
    EXPECT_TRUE(agent.GetBattleCards(99).empty());
}

TEST_F(GameAgents, TheHeadIconFollowsTheRecordAndThePlayersChoice) {
    LoadTables();
    const auto& rows = AttributeData::IconAvatarSoParser::Instance()->Data();
    HVMiscDataAgent::Init();
    _server.Send(HVMiscDataSystem, MiscDataCode::EventRetrieve, HVMiscDataInfoData{.SelectedHeadIconId = rows[0].ID});
    auto& agent = HVHeadIconAgent::Instance();
    EXPECT_EQ(agent.CurrentIcon(), rows[0].IconId);
    Watch(agent.OnSelect, "icon");
    agent.SendReqSelect(rows[1].ID);
    _server.Send(HVHeadIconSystem, HeadIconCode::RespSelect,
                 HVHeadIconPayload::Resp::Create(HVHeadIconAck::InvalidIconId));
    EXPECT_EQ(agent.CurrentIconTableId(), 0);
    agent.SendReqSelect(987654);  // not in the table
    _server.Send(HVMiscDataSystem, MiscDataCode::EventRetrieve, HVMiscDataInfoData{.SelectedHeadIconId = rows[0].ID});
    EXPECT_EQ(Heard(), (Texts{"icon " + rows[1].IconId, "icon " + rows[0].IconId, "icon " + rows[0].IconId}));
}

// --- Matches and rooms ---

TEST_F(GameAgents, AMatchRequestWaitsForItsAnswerUnlessItsScreenIsGone) {
    auto& agent = HVMatchAgent::Instance();
    const auto note = [this](HVMatchAck ack) { _heard.push_back(TextOf(ack)); };
    agent.SendReqMatchFree(note), agent.SendReqMatchFree(note), agent.SendReqCancelMatch(note);
    _server.Send(HVMatchSystem, MatchCode::RespMatchFree);  // unreadable
    agent.SendReqMatchFree(note);
    EXPECT_EQ(_server.TakeCodes(), (Codes{MatchCode::ReqMatchFree, MatchCode::ReqCancelMatch}));
    for (int i = 0; i < 2; ++i)
        _server.Send(HVMatchSystem, MatchCode::RespMatchFree, HVMatchPayloadResp{HVMatchAck::Busy});
    EXPECT_EQ(Heard(), Texts{"Busy"});

    {
        struct : Tracked {
        } screen;
        agent.SendReqMatchRank({&screen, note});
    }
    agent.SendReqMatchRank(note);
    EXPECT_EQ(_server.TakeCodes().size(), 2u);
}

TEST_F(GameAgents, ASearchFollowsWhatIsWantedLastOneAnswerAtATime) {
    auto& search = MatchSearch::Current();
    const auto want = [&](MatchKind kind, std::string name) {
        search.SetWanted(kind, [=, this](HVMatchAck ack) { _heard.push_back(name + " " + TextOf(ack)); });
    };
    const auto answer = [&](CommandCode code, HVMatchAck ack) {
        _server.Send(HVMatchSystem, code, HVMatchPayloadResp{ack});
        return _server.TakeCodes();
    };
    using enum HVMatchAck;
    want(MatchKind::Free, "free"), want(MatchKind::None, "none"), want(MatchKind::Ranked, "ranked");
    EXPECT_EQ(_server.TakeCodes(), Codes{MatchCode::ReqMatchFree});
    EXPECT_EQ(answer(MatchCode::RespMatchFree, Success), Codes{MatchCode::ReqCancelMatch});
    EXPECT_EQ(answer(MatchCode::RespCancelMatch, Success), Codes{MatchCode::ReqMatchRank});
    EXPECT_EQ(answer(MatchCode::RespMatchRank, NotInSeason), Codes{});
    EXPECT_EQ(Heard(), Texts{"ranked NotInSeason"});

    want(MatchKind::Free, "free"), want(MatchKind::None, "none");
    answer(MatchCode::RespMatchFree, Busy);
    EXPECT_EQ(Heard(), Texts{"none Success"}) << "Whoever no longer wants it needn't hear that it was refused.";

    want(MatchKind::Free, "free");
    answer(MatchCode::RespMatchFree, Success);
    want(MatchKind::None, "none");
    answer(MatchCode::RespCancelMatch, Busy);
    want(MatchKind::Free, "free");
    EXPECT_EQ(Heard(), (Texts{"free Success", "none Busy", "free Success"})) << "The search has gone on.";

    _server.Send(HVMatchSystem, MatchCode::EventBattleStart);
    want(MatchKind::Free, "free");
    EXPECT_EQ(_server.TakeCodes(), Codes{MatchCode::ReqMatchFree}) << "after the battle";
    _server.StartSession();
    want(MatchKind::Free, "free");
    EXPECT_EQ(_server.TakeCodes(), Codes{MatchCode::ReqMatchFree}) << "in the next session";
}

TEST_F(GameAgents, TheOwnRoomFollowsItsMembersUntilItIsLeft) {
    using enum HVPvpRoomProxyCommand;
    auto& agent = PvpRoomAgent::Instance();
    Watch(agent.OnMemberListUpdate, "list"), Watch(agent.OnLeavePvPRoom, "left");
    const PvpRoomAgent::Member host{3, "Host"}, own{FakeGameServer::PlayerId, "Own"};
    _server.Send(PvpRoomSystem, EventSomeoneJoin, HVPvpRoomEventSomeoneJoinInfoData{.MemberInfo = own});
    _server.Send(
        PvpRoomSystem, EventInfo,
        HVPvpRoomEventInfoInfoData{.RoomInfo = MatchByRoom::PvpRoomInfoData{.Owner = host, .FighterList = {host}}});
    EXPECT_EQ(agent.GetOwnMemberInfoData(), nullptr);
    _server.Send(PvpRoomSystem, EventSomeoneJoin, HVPvpRoomEventSomeoneJoinInfoData{.MemberInfo = own});
    EXPECT_FALSE(agent.IsOwner());
    _server.Send(PvpRoomSystem, EventSomeoneLeave, HVPvpRoomEventSomeoneLeaveInfoData{.PlayerId = 3});
    EXPECT_TRUE(agent.IsOwner());
    EXPECT_EQ(agent.GetOwnMemberInfoData()->PlayerName, "Own");
    _server.Send(PvpRoomSystem, RespLeave, HVPvpRoomRespInfoDataBase{RoomAck::NotInRoom});
    EXPECT_EQ(agent.OwnRoom(), nullptr);
    EXPECT_EQ(Heard(), (Texts{"list", "list", "list", "left NotInRoom"}));
}

TEST_F(GameAgents, ARoomThatWasGivenUpIsNeverTakenForTheNextOne) {
    using enum HVPvpRoomProxyCommand;
    auto& agent = PvpRoomAgent::Instance();
    const auto answer = [this](auto code, RoomAck ack) {
        _server.Send(PvpRoomSystem, code, HVPvpRoomRespInfoDataBase{ack});
    };
    const auto bring = [this](const char* name) {
        _server.Send(PvpRoomSystem, EventInfo,
                     HVPvpRoomEventInfoInfoData{.RoomInfo = MatchByRoom::PvpRoomInfoData{.RoomName = name}});
    };
    Watch(agent.OnCreateRoom, "created"), Watch(agent.OnLeavePvPRoom, "left");
    constexpr std::optional<RoomAck> unreadable;
    for (const auto leave : {std::optional(RoomAck::Success), std::optional(RoomAck::NotInRoom), unreadable}) {
        const bool isRefused = leave == RoomAck::NotInRoom;
        agent.SendReqCreateRoom(PvpRoomType::Custom, "First", 0);
        EXPECT_FALSE(agent.QuitRoom());
        agent.SendReqCreateRoom(PvpRoomType::Custom, "Second", 0);
        EXPECT_TRUE(agent.IsRoomDue());
        _game.Run(20);  // the line was lost
        answer(RespCreate, isRefused ? RoomAck::NoRoom : RoomAck::Success);
        if (!isRefused) bring("First");
        if (leave) answer(RespLeave, *leave);
        if (leave == unreadable) _server.Send(PvpRoomSystem, RespLeave);
        EXPECT_TRUE(agent.IsRoomDue() && !agent.OwnRoom() && Heard().empty());

        answer(RespCreate, RoomAck::Success);
        bring("Second");
        ASSERT_TRUE(agent.OwnRoom() && !agent.IsRoomDue());
        EXPECT_EQ(agent.OwnRoom()->Name, "Second");
        EXPECT_TRUE(agent.QuitRoom());
        answer(RespLeave, RoomAck::Success);
        EXPECT_EQ(Heard(), (Texts{"created Success", "left Success"}));
    }
}

TEST_F(GameAgents, HostingATournamentEndsInOneCallbackOrInARelogIn) {
    using enum HVPvpRoomProxyCommand;
    using KeyAnswer = HVPvpRoomRespCreateTournamentKeyInfoDataBase;
    auto& agent = PvpRoomAgent::Instance();
    const auto note = [this](RoomAck ack, const std::string& key) { _heard.push_back(Format("{0}:{1}", ack, key)); };
    agent.SendReqTournamentRoom(note);
    _server.Send(PvpRoomSystem, RespCreateTournamentKey, KeyAnswer{RoomAck::UnknownError});
    agent.SendReqTournamentRoom(note);
    _server.Send(PvpRoomSystem, RespCreateTournamentKey, KeyAnswer{RoomAck::Success, "ABCD"});
    EXPECT_EQ(_server.LastRecord<HVPvpRoomReqCreateTournamentInfoData>(PvpRoomSystem, ReqCreateTournament).RoomKey,
              "ABCD");
    _server.Send(PvpRoomSystem, RespCreateTournament, HVPvpRoomRespInfoDataBase{});
    agent.SendReqTournamentRoom(note);
    FakeGameServer::OnReLogin()();
    _server.Send(PvpRoomSystem, RespCreateTournamentKey, KeyAnswer{RoomAck::Success, "WXYZ"});
    EXPECT_EQ(Heard(), (Texts{"UnknownError:", "Success:ABCD"}));
    EXPECT_EQ(_server.TakeCodes(), (Codes{7, 7, 8, 7}));
}

// --- Guilds, presence and chat ---

TEST_F(GameAgents, AGuildAnswerIsHeldBackOnlyForAFailureOfTheServerWhileItIsWaitedFor) {
    using enum HVGuildProxyCommand;
    auto& agent = HVGuildAgent::Instance();
    Watch(agent.OnGetList, "list");
    const WireArray<HVGuildInfoData> guilds{
        {.GuildId = 1, .MemberCount = 2}, {.GuildId = 2}, {.GuildId = 3, .MemberCount = 1, .IsExpired = true}};
    const HVGuildRespGetListInfoData failure{.AckCode = HVGuildProxyAck::DBConnectError, .GuildList = guilds};
    agent.UpdateGuildList(/*force=*/false);
    _server.Send(HVGuildSystem, RespGetList, failure);
    EXPECT_TRUE(Heard().empty() && agent.GuildList().empty() && !agent.IsWaiting());
    _server.Send(HVGuildSystem, RespGetList, failure);
    EXPECT_EQ(agent.GuildList().size(), 1u) << "Neither the empty guild nor the expired one.";
    agent.UpdateGuildList(/*force=*/false);
    EXPECT_EQ(Heard(), (Texts{"list DBConnectError _", "list Success _"}));
    EXPECT_EQ(_server.TakeCodes().size(), 1u);

    agent.SelfGuildId = 1;
    agent.SetQueryGuildInfoIdx(1);
    EXPECT_EQ(agent.IdxGuildInfo(), HVGuildAgent::OwnGuildIdx);
    _server.Send(HVGuildSystem, RespGetData, HVGuildRespGetDataInfoData{.GuildInfo = HVGuildInfoData{1, "Fresh"}});
    EXPECT_EQ(agent.GuildList()[0].GuildName + agent.SelfGuildInfo()->GuildName, "FreshFresh");
    EXPECT_FALSE(agent.CurrentQueryGuildInfo());
}

TEST_F(GameAgents, APromotionIsOneStepAndStopsAtTheEnds) {
    using enum HVGuildPrivilege;
    const auto sent = [this] {
        return _server.LastRecord<HVGuildReqSetPrivilegeInfoData>(HVGuildSystem, HVGuildProxyCommand::ReqSetPrivilege)
            .Privilege;
    };
    for (const auto& [from, up, down] : {std::tuple{Member, Manager, Member},
                                         {VicePresident, President, Manager},
                                         {President, President, VicePresident},
                                         {HVGuildPrivilege{3}, Member, Member}}) {
        HVGuildAgent::Instance().SendReqGuildPromote(1, from);
        EXPECT_EQ(sent(), up);
        HVGuildAgent::Instance().SendReqGuildDemote(1, from);
        EXPECT_EQ(sent(), down);
    }
}

TEST_F(GameAgents, PresenceIsAskedForOnceAndKeptWhileAScreenCountsForIt) {
    using enum HVPlayerActivityProxyCommand;
    auto& agent = HVPlayerActivityAgent::Instance();
    const auto cache = [&] {
        std::string text;
        for (const auto& [player, references] : agent.QueriedPlayerActivityCache())
            text += Format("{0}x{1} ", player.PlayerId, references);
        return text;
    };
    HVPlayerActivityRespSearchInfoData answer{.PlayerDatas = {{.PlayerId = 7}, {.PlayerId = 8}}};
    _server.Send(HVPlayerActivitySystem, RespSearch, answer);
    agent.ModifyReference({7, 9}, true);
    agent.SendReqPlayerSearch({7, 9}, /*imminent=*/false);
    EXPECT_EQ(_server.LastRecord<HVPlayerActivityReqSearchInfoData>(HVPlayerActivitySystem, ReqSearch).PlayerIds,
              std::vector<int64_t>{9});
    answer = {.AckCode = HVPlayerActivityProxyAck::NoPlayerData, .PlayerDatas = {{.PlayerId = 9}, {.PlayerId = 7}}};
    _server.Send(HVPlayerActivitySystem, RespSearch, answer);
    EXPECT_EQ(cache(), "7x2 8x1 ");
    _server.Send(HVPlayerActivitySystem, RespSearch, answer);
    agent.ModifyReference({7, 8}, false), agent.ModifyReference({8}, false);
    EXPECT_EQ(cache(), "8x0 9x1 7x1 ");
    agent.CheckPlayerActivityReference();
    EXPECT_EQ(cache(), "9x1 7x1 ");
}

TEST_F(GameAgents, TheTwoChatsShareASessionAndKeepTheirBoardsApart) {
    using namespace Core::MsgBoard;
    const auto message = [](int64_t id, int32_t time, const char* text) {
        return MessageData{.MsgId = id, .RecordTime = time, .Msg = text};
    };
    const auto texts = [](const std::vector<MessageData>& messages) {
        std::string all;
        for (const auto& one : messages)
            all += one.Msg;
        return all;
    };
    const auto recent = [this](int64_t board, std::vector<MessageData> messages) {
        _server.Send(MsgBoardSubsystem, MsgBoardCode::RespGetRecentMsg,
                     GetRecentMsgResponseCmdHelper::CreatePayload({board, std::move(messages)}));
    };
    auto& guild = HVChatManager::Instance();
    auto& channel = ChatManager::Instance();
    guild.GetChannelRecentMessage(42), channel.GetChannelRecentMessage(2);
    recent(42, {message(1, 5, "a"), message(2, 1, "b"), message(1, 5, "A"), message(0, 1, "c"), message(0, 1, "c")});
    recent(2, {message(3, 9, "z"), message(4, 2, "x")});
    _server.Send(MsgBoardSubsystem, MsgBoardCode::RespSendMsg,
                 SendMsgResponseCmdHelper::CreatePayload({"", 2, message(5, 4, "y")}));
    _server.Send(MsgBoardSubsystem, MsgBoardCode::EventModifyMsg,
                 ModifyMsgEventCmdHelper::CreatePayload({42, message(2, 1, "B")}));
    EXPECT_EQ(texts(guild.CurrentMessages()), "ABcc");
    EXPECT_EQ(texts(channel.GetChannelMessage()), "xyz");
    EXPECT_TRUE(channel.GetChannelMessage().empty());
}

// --- Quests, mail, boards and announcements ---

TEST_F(GameAgents, QuestsAreMergedExchangedAndClaimed) {
    auto& agent = HVQuestAgent::Instance();
    const auto ids = [&] {
        Codes all;
        for (const auto& [id, quest] : agent.QuestDataDict)
            all.push_back(id);
        return all;
    };
    Watch(agent.OnEventChangeQuestEvent, "changed"), Watch(agent.OnRespGetRewardEvent, "claimed");
    _server.Send(HVQuestSystem, QuestCode::EventRetrieve, HVQuestInfoDataList{{{3}, {4}}});
    _server.Send(HVQuestSystem, QuestCode::EventRetrieve, HVQuestInfoDataList{{{4}, {6}}});
    agent.SendReqChangeQuest(4), agent.SendReqChangeQuest(6);
    _server.Send(HVQuestSystem, QuestCode::EventChangeQuest, HVQuestInfoData{9});
    EXPECT_EQ(ids(), (Codes{3, 4, 9}));
    agent.SendReqGetReward(3);
    _server.Send(HVQuestSystem, QuestCode::RespGetReward, HVQuestPayload::Resp::Create(HVQuestAck::ProgressNotYet));
    EXPECT_EQ(ids(), (Codes{4, 9}));
    EXPECT_EQ(Heard(), (Texts{"changed 6 _", "claimed ProgressNotYet 3"}));

    const DateTime start(2026, 1, 1);
    for (const auto& [last, can] : {std::pair{start, false}, {DateTime(2025, 1, 1), true}}) {
        _server.Send(HVQuestSystem, QuestCode::EventGetChangeQuestPeriod,
                     HVQuestPayload::EventGetChangeQuestPeriod::Create(last, start, start.AddYears(1)));
        EXPECT_EQ(agent.CanChangeQuest(), can);
    }
}

TEST_F(GameAgents, AClaimDeletesOnlyTheMailsThatAreEmptyOrExpired) {
    using namespace Mail;
    constexpr auto box = static_cast<uint8_t>(MailSystem);
    const std::map<int64_t, Value> handedOut{
        {1, std::vector<bool>{true, true}}, {2, std::vector<bool>{true, false}}, {3, Value(nullptr)}};
    MailAgent::Instance().StartGetAttachment({1, 2, 3});
    std::string steps;
    for (size_t next = 0; next < _server.Peer->Sent.size(); ++next) {
        const auto request = _server.Peer->Sent[next];
        const int64_t id = *request.Parameters->Find(1)->Get<int64_t>();
        steps += Format("{0}:{1} ", request.Code, id);
        const Value result = request.Code == MailCode::ReqGetAttachment ? handedOut.at(id) : Value(id != 1);
        _server.Peer->Receive(box, static_cast<int16_t>(request.Code + 1), {{0, box}, {1, id}, {2, result}});
    }
    EXPECT_EQ(steps, "6:1 8:1 10:1 6:2 8:2 6:3 8:3 10:3 ");
}

TEST_F(GameAgents, EachMailListGoesToWhoAskedForItAndNoneOutlivesItsSession) {
    auto& agent = Mail::MailAgent::Instance();
    const auto note = [this](std::string name) { return [this, name](const auto&) { _heard.push_back(name); }; };
    agent.SendGetMailListRequest(MailSystem, 0, 20, note("first"));
    agent.SendGetMailListRequest(TextMailSystem, 0, 20, note("texts"));
    agent.SendGetMailListRequest(MailSystem, 0, 20);
    agent.SendGetMailListRequest(MailSystem, 0, 20, note("unreadable"));
    agent.SendGetMailListRequest(MailSystem, 0, 20, note("second"));
    agent.SendGetMailListRequest(MailSystem, 0, 20, note("lost"));
    const auto answer = [&](SubsystemCategory box, size_t mails = 0) {
        _server.Send(MailSystem, Mail::MailCode::RespGetMailList,
                     Mail::GetMailListRespCmdHelper::CreatePayload(static_cast<uint8_t>(box),
                                                                   std::vector<Mail::MailInfoData>(mails)));
    };
    answer(MailSystem), answer(TextMailSystem), answer(MailSystem);
    _server.Send(MailSystem, Mail::MailCode::RespGetMailList);
    answer(MailSystem);
    EXPECT_EQ(Heard(), (Texts{"first", "texts", "second"}));

    agent.SendCheckMailRequest(MailSystem);
    agent.SendGetMailListRequest(MailSystem, 0, 20, note("after a count"));
    _server.Send(MailSystem, Mail::MailCode::RespCheckMail);
    answer(MailSystem);
    EXPECT_EQ(Heard(), (Texts{"after a count"})) << "the lost one will have no answer any more";

    agent.SendGetMailListRequest(MailSystem, 998, 2, note("the oldest"));
    agent.SendGetMailListRequest(MailSystem, 0, 20, note("a page"));
    answer(MailSystem, 3);
    EXPECT_EQ(Heard(), (Texts{"a page"})) << "two were asked for before";

    agent.SendGetMailListRequest(MailSystem, 0, 20, note("of the last session"));
    _server.StartSession();
    agent.SendGetMailListRequest(MailSystem, 0, 20, note("next"));
    answer(MailSystem), answer(MailSystem);
    EXPECT_EQ(Heard(), (Texts{"next"}));
}

TEST_F(GameAgents, OneBoardIsAskedForAtATimeAndFiledUnderItsRequest) {
    auto& agent = HVBillboardAgent::Instance();
    Watch(agent.OnRespRetrieveCallBack, "answer"), Watch(agent.OnEventRetrieveRankScoreCallBack, "scores");
    Watch(agent.OnEventRetrieveWinCountCallBack, "wins");
    agent.SendReqRetrieve(HVBillboardAgent::RankScoreKey, true), agent.SendReqRetrieve(3, false);
    _server.Send(HVBillboardSystem, BillboardCode::RespRetrieve,
                 HVBillboardPayload::Resp::Create(HVBillboardAck::Success));
    _server.Send(HVBillboardSystem, BillboardCode::EventRetrieve, HVBillboardRankScoreInfoDataList{{{}, {}}});
    agent.SendReqRetrieve(3, false);
    _server.Send(HVBillboardSystem, BillboardCode::RespRetrieve,
                 HVBillboardPayload::Resp::Create(HVBillboardAck::NoData));
    agent.SendReqRetrieve(4, false);
    _server.Send(HVBillboardSystem, BillboardCode::EventRetrieve, {{0, Bytes{1, 1}}});
    agent.SendReqGetSelfWinCountBySeason(true);
    _server.Send(HVBillboardSystem, BillboardCode::EventGetSelfWinCountBySeason, HVWinCountInfoDataList{{{2, 11}}});

    EXPECT_EQ(_server.TakeCodes(), (Codes{0, 0, 0, 2}));
    EXPECT_EQ(Heard(), (Texts{"answer True True 1001", "scores True", "answer False False 3", "wins False 4"}));
    EXPECT_EQ(agent.TryGetRankScoreList(true)->size(), 2u);
    EXPECT_FALSE(agent.TryGetRankScoreList(false) || agent.TryGetWinCountList(false, 4) ||
                 agent.TryGetSelfWinCount(false, 2));
    EXPECT_EQ(agent.TryGetSelfWinCount(true, 2)->WinCount, 11);
    EXPECT_EQ(agent.TryGetSelfWinCount(true, 5)->WinCount, 0);
}

TEST_F(GameAgents, ABoardThatComesLateIsFiledUnderItsOwnRequest) {
    auto& agent = HVBillboardAgent::Instance();
    const auto answer = [&](size_t rows) {
        _server.Send(HVBillboardSystem, BillboardCode::RespRetrieve,
                     HVBillboardPayload::Resp::Create(HVBillboardAck::Success));
        _server.Send(HVBillboardSystem, BillboardCode::EventRetrieve,
                     HVBillboardRankScoreInfoDataList{std::vector<HVBillboardRankScoreInfoData>(rows)});
    };
    agent.SendReqRetrieve(HVBillboardAgent::RankScoreKey, false);
    agent.ResetConnectState();
    agent.SendReqRetrieve(HVBillboardAgent::RankScoreKey, true);
    answer(1), answer(2);
    EXPECT_EQ(agent.TryGetRankScoreList(false)->size(), 1u);
    EXPECT_EQ(agent.TryGetRankScoreList(true)->size(), 2u);

    agent.SendReqRetrieve(HVBillboardAgent::RankScoreKey, false);
    agent.ClearCachedInfo();
    answer(3);
    EXPECT_FALSE(agent.TryGetRankScoreList(false)) << "It is out of date when the page opens again.";
}

TEST_F(GameAgents, AnAnnouncementIsUnreadAgainWhenItChangedAndForgottenWhenItIsArchived) {
    auto& settings = Engine::SettingsStore::Current();
    const DateTime now = _game.Clock.Now(), never = now.AddYears(1);
    const auto hour = TimeSpan::FromSeconds(3600);
    settings.SetText(std::string(ReadHistory::PrefKey), Format("1_{0}/abc/9_x/2_{0}/3_{0}/4_-5", now.Ticks()));
    auto& agent = HVAnnounceAgent::Instance();
    EXPECT_EQ(agent.ReadHistory().Count(), 3);

    const auto answer = [this, now](bool isUpdate, const WireArray<ArticleData>& articles) {
        _server.Send(HVAnnounceSystem, AnnounceCode::RespRetrieve,
                     HVAnnounceInfoDataPayloadPayloadHelper::CreatePayload(isUpdate, now, articles));
    };
    answer(true, {{.Serial = 1, .ArchiveTime = never, .ModifiedTime = now - hour},
                  {.Serial = 2, .ArchiveTime = now + hour, .ModifiedTime = now + hour},
                  {.Serial = 3, .ArchiveTime = now - hour}});
    agent.ReadHistory().SaveReadingHistory();
    EXPECT_EQ(settings.GetText(ReadHistory::PrefKey), Format("1_{0}", now.Ticks()));
    EXPECT_TRUE(agent.HasAnyUnread());

    _game.Clock.AdvanceSeconds(7200);
    answer(false, {});
    EXPECT_EQ(agent.ArticleDataList().size(), 1u);
    EXPECT_EQ(agent.LastUpdateTime(), now);
    _server.Send(HVAnnounceSystem, AnnounceCode::RespRetrieve);
    EXPECT_EQ(agent.LastUpdateTime(), DateTime()) << "The next request gets the whole list.";
}

}  // namespace Tavro::Gameplay::Halvane::AgentsTest
