/*
 * Feeds the battle, observer and replay agents with messages from a fake server and checks which
 * ticks run, what is requested in return and in what state the field ends. A typical test fills
 * `_script`, opens a battle with `Match` or `Rejoin`, announces ticks and then lets frames or
 * seconds pass. `Announce` takes a tick's commands out of `_script` when it is called, so the
 * script has to be complete before that. The yardstick is `DigestAfter`, which plays the same
 * script on a separate field without interruption; a deploy that is lost, doubled or late shows up
 * as a different digest. The agents are reached through `Instance()`, so state can carry over from
 * one battle to the next, which several tests provoke on purpose.
 */
#include "battle/session/observer_agent.h"
#include "battle/session/replay_agent.h"
#include "scripted_battle.h"
#include "services/console/command_router.h"
#include "simulation/packed_records.h"
#include "simulation/unit_base.h"

namespace Tavro::Gameplay::Halvane::SessionTest {

using Foundation::LogLevel;
using LockStep = ScriptedBattle;

// The mode asked for is corrected by who fights: Battle without the player among the fighters
// becomes Observer, and Observer with the player as Player2 becomes Battle. Replay stays Replay,
// and its owner is the observer even when the player took part.
TEST_F(LockStep, ModeAndSideFollowFromWhoFights) {
    using enum GameplayMode;
    using enum HVCamp;
    const struct {
        GameplayMode Asked;
        HVCamp Fights;
        GameplayMode Mode;
        // `Owner` is the camp the agent acts for, `SeenFrom` the one it looks from. An observer
        // still needs a side to look from and gets Player1, while a replay of Player2's battle is
        // owned by the observer but seen from Player2.
        HVCamp Owner, SeenFrom;
    } cases[] = {{Battle, Player2, Battle, Player2, Player2},     {Battle, Obeserver, Observer, Obeserver, Player1},
                 {Reinit, Player1, Reinit, Player1, Player1},     {Reinit, Obeserver, Observer, Obeserver, Player1},
                 {Observer, Player2, Battle, Player2, Player2},   {Replay, Player2, Replay, Obeserver, Player2},
                 {Replay, Obeserver, Replay, Obeserver, Player1}, {Arcade, Player1, Arcade, Player1, Player1}};
    for (const auto& one : cases) {
        // The row's index in the table; this works because `one` is a reference into `cases` and
        // not a copy.
        SCOPED_TRACE(&one - cases);
        _agent.LaunchBattlefieldDirectly({}, {}, BothWith(EightMonsters()), FightersWithPlayerIn(one.Fights),
                                         one.Asked);
        EXPECT_EQ(std::tuple(_agent.Mode, _agent.OwnerCamp, _agent.PlayerCamp()),
                  std::tuple(one.Mode, one.Owner, one.SeenFrom));
        EXPECT_TRUE(BaseAdapter::Instance().CheckOwnSide(one.SeenFrom));
        EXPECT_FALSE(BaseAdapter::Instance().CheckOwnSide(_agent.EnemyCamp()));
    }
}

TEST_F(LockStep, ABattleOfOthersIsLeftAtOnceWhenNobodyWaitsForItAnyMore) {
    using enum HVObserverAck;
    struct Page : Foundation::Tracked {};
    constexpr int64_t fighter = 1, nobodyThere = 99;
    auto& observers = HVObserverAgent::Instance();
    // Counts up with each case, so that the uid of the agent's field tells whether the new battle
    // was entered or the one before goes on. The first case has to be one that is entered, because
    // the check below reads the field even when a battle is left.
    int64_t uid = 0;
    struct Case {
        const char* What;
        bool HasPage, IsPageOpen;
        // Empty when no join is sent in this case, so nothing from the case before may count as a
        // pending one.
        std::optional<HVObserverAck> Joined;
        // Only matters while observing: a battle with this fighter in it is left, but the last
        // case has the same id and stays, because the player fights in it.
        int64_t GivenUpId;
        HVCamp Own;
        bool IsLeft;
    };
    for (const auto& [what, hasPage, isPageOpen, joined, givenUpId, own, isLeft] :
         {Case{"watched from its page", true, true, Success, 0, HVCamp::Obeserver, false},
          {"its page has gone", true, false, Success, 0, HVCamp::Obeserver, true},
          {"of a room, after that one", false, false, {}, 0, HVCamp::Obeserver, false},
          {"of a room, after a refusal", true, false, Busy, 0, HVCamp::Obeserver, false},
          {"from the console", false, false, Success, 0, HVCamp::Obeserver, false},
          {"its reservation is being taken back", false, false, {}, fighter, HVCamp::Obeserver, true},
          {"another's reservation is", false, false, {}, nobodyThere, HVCamp::Obeserver, false},
          {"the player's own", true, false, Success, fighter, HVCamp::Player2, false}}) {
        SCOPED_TRACE(what);
        observers.GivenUpId = givenUpId;
        auto page = std::make_unique<Page>();
        if (joined) {
            observers.SendReqJoin(fighter, 99, "", hasPage ? page.get() : nullptr);
            _server.Send(SubsystemCategory::HVObserverSystem, ObserverCode::EventJoin, HVObserverPayloadResp{*joined});
            EXPECT_EQ(observers.IsAwaited(ObserverCode::ReqJoin), *joined == Success) << "until the battle comes";
        }
        // The page goes after the join was answered and before the battle arrives. After a refusal
        // this has no effect, since nothing waits for a battle any more.
        if (!isPageOpen) page.reset();
        // Requests pile up over all cases, so only the difference counts.
        const auto quitBefore = Requests(BattleCode::ReqQuitObserver).size();
        Send(BattleCode::EventReinit, HVReinitInfoData{FightersWithPlayerIn(own, ++uid), HVBattleMiscInfoData(),
                                                       BothWith(EightMonsters()), HVDeployCmdQueueInfoData()});
        EXPECT_EQ(Requests(BattleCode::ReqQuitObserver).size() - quitBefore, isLeft ? 1u : 0u);
        EXPECT_EQ(_agent.BattleField()->BattleFieldUid != uid, isLeft) << "The battle before goes on.";
        // The arrival of a battle ends the waiting, whether it is entered or left.
        EXPECT_FALSE(observers.IsAwaited(ObserverCode::ReqJoin));
    }
}

TEST_F(LockStep, WhatIsMissingOfAStartIsMadeUpOrRefused) {
    Send(BattleCode::EventInitCards, HVAllPlayerBattleStatusInfoData());
    EXPECT_FALSE(_agent.IsCardInfoReady);
    auto cards = BothWith(EightMonsters());
    auto init = FightersWithPlayerIn(HVCamp::Player1);
    // Takes one side out of both messages. The agent then has to make up an opponent with a
    // placeholder name and a full hand of eight cards, so that later code finds both sides.
    cards.PlayerStatusArray.pop_back(), init.Fighters.pop_back();
    Send(BattleCode::EventInitCards, cards), Send(BattleCode::EventInitInfo, init);
    EXPECT_EQ(_agent.EnemyInfoData()->PlayerName, "NeedNotToKnow");
    EXPECT_EQ(_agent.EnemyBattleInfoData()->PlayCards.size(), 8u);

    // One deploy with a camp of 9 and one with a valid camp but 77 as its other argument; each
    // must be refused with an error of its own.
    Send(BattleCode::EventDeploy, HVBattlePayload::EventDeploy::Create(HVCamp{9}, 0));
    Send(BattleCode::EventDeploy, HVBattlePayload::EventDeploy::Create(HVCamp::Player2, 77));
    EXPECT_EQ(_log.Count(LogLevel::Error, "UseCard failed @ camp"), 2);
}

TEST_F(LockStep, TicksRunOnlyOnceAnnouncedAndByTheClockUnlessTenBehind) {
    Match(HVCamp::Player1);
    Send(BattleCode::EventAllFightersReady), Send(BattleCode::EventAllFightersReady);  // still one loop
    AnnounceAll(0, 3);
    // A tick lasts 0.1 s, so 0.25 s gives two ticks; a second loop started by the repeated ready
    // message would have run more. At 0.45 s all four announced ticks are done and the field
    // waits.
    _game.Run(0.25);
    EXPECT_EQ(CurTick(), 2);
    _game.Run(0.2);
    EXPECT_TRUE(CurTick() == 4 && _agent.IsSync());

    // The last announced tick is now 16 - 4 = 12 ahead. Three frames run a tick each, at distances
    // of 12, 11 and 10; at tick 7 the distance is 9 and the clock decides again.
    AnnounceAll(4, 16);
    _game.Frame(4);
    EXPECT_EQ(CurTick(), 7) << "One a frame while ten or more are missing.";
    _game.Clock.AdvanceSeconds(5);  // a stall
    // Five seconds are worth fifty ticks, but the lag is worked off at one tick a frame: 7 + 6 =
    // 13, with ticks still left to run.
    _game.Frame(6);
    EXPECT_EQ(CurTick(), 13);
}

TEST_F(LockStep, ARejoinCatchesUpInFiveFramesAndThenKeepsUpWithTheServer) {
    WriteScript();
    HVDeployCmdQueueInfoData played;
    for (const auto& [tick, commands] : _script) {
        // The script deploys at ticks 2, 9, 16 and so on up to 51. The list carries only ticks
        // that have commands and come before 49, and the rejoining side must take the gaps between
        // them as empty ticks.
        if (tick < 49) played.TickInfoDataList.push_back(_script.GenTickInfoData(tick));
    }
    _agent.SendReqCheckBattling();
    // Only the successful answer may lead to a request for the battle, hence one request after two
    // answers.
    for (const auto ack : {HVBattleAck::NoBattleField, HVBattleAck::Success})
        Send(BattleCode::RespCheckBattling, HVBattlePayload::Resp::Create(ack));
    EXPECT_EQ(Requests(BattleCode::ReqReinit).size(), 1u);
    Send(BattleCode::EventReinit, HVReinitInfoData{FightersWithPlayerIn(HVCamp::Player2), HVBattleMiscInfoData(),
                                                   BothWith(EightMonsters()), played});
    Announce(49);

    _agent.StartBattleLoop();
    // The loop's start already runs the first tick, three frames add one each, and the next one
    // runs everything that is left, from 4 to 50.
    for (const int32_t ticksRun : {1, 2, 3, 4, 50}) {
        EXPECT_TRUE(CurTick() == ticksRun && _agent.IsFastForwarding()) << CurTick();
        _game.Frame();
    }
    EXPECT_FALSE(_agent.IsFastForwarding());
    EXPECT_EQ(_agent.BattleField()->Digest(), DigestAfter(50));
    for (int32_t tick = 50; tick < 60; ++tick) {
        Announce(tick);
        _game.Run(0.1);
    }
    EXPECT_EQ(CurTick(), 60) << "The ticks that were caught up have not put the pace into the future.";
}

TEST_F(LockStep, MissingTicksAreFetchedAndRepeatedOnesDropped) {
    WriteScript();
    Match(HVCamp::Player1);
    Send(BattleCode::EventAllFightersReady);
    AnnounceAll(0, 3);
    Announce(2);   // again, with its deploy
    Announce(12);  // after a gap
    // The request sent at tick 12 fails, so the next announcement after the gap may ask again.
    // Ticks 14 to 18 must not ask as well, which leaves two requests, both from tick 4.
    Send(BattleCode::RespTickComplement, HVBattlePayload::Resp::Create(HVBattleAck::UnknownError));
    AnnounceAll(13, 18);
    ASSERT_EQ(Requests(BattleCode::ReqTickComplement), std::vector(2, HVBattlePayload::ReqTickComplement::Create(4)));
    _game.Run(2);
    EXPECT_EQ(CurTick(), 4);

    // Tick 2 has already run, 9 fills the gap, and 16 was also announced directly. Each deploy
    // must still happen once, and the ticks of the gap that are not listed count as empty.
    Send(BattleCode::EventTickComplement,
         HVDeployCmdQueueInfoData{
             {_script.GenTickInfoData(2), _script.GenTickInfoData(9), _script.GenTickInfoData(16)}});
    AnnounceAll(19, 29);
    // From 4 to 30 there are 26 ticks, or 2.6 s at the normal pace.
    _game.Run(3);
    EXPECT_EQ(Requests(BattleCode::ReqTickComplement).size(), 2u);
    EXPECT_EQ(_agent.BattleField()->Digest(), DigestAfter(30));
}

TEST_F(LockStep, TheViewsHearOfAllThatHappensEvenBesideOneThatFails) {
    WriteScript();
    Rejoin(HVCamp::Player1);
    const auto& field = *_agent.BattleField();
    std::map<std::pair<int, int>, uint8_t> cells;
    std::set<int32_t> units;
    // Throws in the middle of the fast-forward. The exception must reach the console once, without
    // stopping the tick or keeping the other listeners from their events.
    _agent.OnManaRecoveryChangeEvent.Add([this](float) {
        if (CurTick() == 5) throw std::runtime_error("a broken view");
    });
    _agent.OnUnitDeployEvent.Add([&](int32_t uid, HVUnitBase&, float, int32_t) { units.insert(uid); });
    _agent.OnUnitDeadEvent.Add([&](int32_t uid, bool) { units.erase(uid); });
    _agent.OnUnitVanishEvent.Add([&](int32_t uid) { units.erase(uid); });
    _agent.OnUnitTouchDownEvent.Add([&](int32_t uid) { units.erase(uid); });
    // Keeps the latest value of each cell, so that the changes add up to the field's final grid if
    // none is missed or out of order.
    _agent.OnGridChangeEvent.Add([&](uint8_t x, uint8_t y, uint8_t value) { cells[{x, y}] = value; });
    AnnounceAll(0, 199);
    _agent.StartBattleLoop();
    _game.Frame(5);

    EXPECT_EQ(_game.Take(Engine::ConsoleEntryType::Exception, "a broken view"), 1);
    EXPECT_EQ(field.Digest(), DigestAfter(200));
    EXPECT_EQ(units.size(), field.UnitMap().size());
    EXPECT_FALSE(cells.empty());
    for (const auto& [cell, value] : cells)
        EXPECT_EQ(HVGridValue{value}, field.GetGridValue({cell.first, cell.second}));
}

TEST_F(LockStep, ACardIsShownWhereItLandsAndNotWhereItWasAskedFor) {
    std::vector<std::pair<float, float>> shown, landed;
    MessageSystem::MessageCmd::DisplayCard.AddListener(
        &_server, [&](const HVDeployInfoData& card) { shown.emplace_back(card.PosX, card.PosY); });
    // A card with exactly one monster makes one unit per deploy, so `shown` and `landed` can be
    // compared entry by entry.
    const int32_t single =
        CardsThat([](const HVCardData& card) {
            const auto* monsters = dynamic_cast<const HVMonsterCardData*>(&card);
            return monsters && card.UnitType == HVUnitType::Monster && monsters->MonsterIds.size() == 1;
        }).front();
    _agent.OnUnitDeployEvent.Add(&_server, [&](int32_t, const HVUnitBase& unit, float, int32_t) {
        landed.emplace_back(unit.GetPos().X, unit.GetPos().Y);
    });
    // Camp 2 owns the positive side of y, so the deploys at -2 and 0 have to be moved before
    // anything is shown.
    for (const float y : {7.0f, -2.0f, 0.0f})  // only the first is its own ground
        _script.Add(1, {2, HVBattleCardInfoData{single, 1}, 3, y});
    Match(HVCamp::Player1);
    Send(BattleCode::EventAllFightersReady);
    AnnounceAll(0, 2);
    _game.Run(0.4);
    ASSERT_EQ(landed.size(), 3u);
    EXPECT_GT(landed[2].second, 0) << "on its own side";
    EXPECT_EQ(shown, landed);
}

TEST_F(LockStep, TheBattleEndsWithTheServersWinnerOnceBothHaveEnded) {
    for (const int32_t lateBy : {0, 3}) {
        int results = 0;
        // Counts a notification only if the result can be read during it; afterwards the cache
        // must be empty again.
        const auto counter = _agent.OnBattleResultEvent.Add([&] { results += _agent.BattleResultCache().has_value(); });
        Rejoin(HVCamp::Player1);
        const int32_t end = BattleRules::Get().TickEnd + 1;
        // One announcement is enough, because a rejoin treats the ticks before it as known and
        // empty and fast-forwards through them.
        Announce(end);
        _agent.StartBattleLoop();
        _game.Frame(20);
        // The field has ended by itself, yet the agent stays in the battle until the server has
        // named the winner.
        ASSERT_TRUE(_agent.BattleField()->IsBattleEnd && _agent.IsBattleReady());
        Send(BattleCode::EventBattleResult, HVBattleResultInfoData{CurTick() + lateBy, HVCamp::Player2});
        _game.Frame(3);
        EXPECT_TRUE(results == 1 && !_agent.IsBattleReady() && !_agent.BattleResultCache());
        EXPECT_EQ(_agent.BattleField()->Winner, HVCamp::Player2);
        EXPECT_EQ(_log.Count(LogLevel::Warn, "Desync"), lateBy > 0 ? 1 : 0);
        // `results` lives only for this pass, so the listener must be gone before the next one.
        _agent.OnBattleResultEvent.Remove(counter);
    }
}

TEST_F(LockStep, WhoeverWasCutOffPastTheEndSeesItAtOnceAndAllOthersTheLastTicksInTheirTime) {
    for (const bool wasCutOff : {false, true}) {
        Match(HVCamp::Player1);
        Send(BattleCode::EventAllFightersReady);
        // Nine missing ticks are just under the ten from which the pace quickens, so they run by
        // the clock in 0.9 s. With 150 missing, two frames must be enough once the result is
        // there, far more than one tick a frame.
        const int32_t end = BattleRules::Get().TickEnd, lastSeen = end - (wasCutOff ? 150 : 9);
        AnnounceAll(0, lastSeen - 1);
        _game.Run(30);
        ASSERT_EQ(CurTick(), lastSeen);
        AnnounceAll(lastSeen, end - 1);
        Send(BattleCode::EventBattleResult, HVBattleResultInfoData{end, HVCamp::Player2});
        _game.Frame(2);
        EXPECT_EQ(_agent.IsBattleReady(), !wasCutOff);
        _game.Run(1);
        EXPECT_TRUE(!_agent.IsBattleReady() && CurTick() == end);
        EXPECT_EQ(_log.Count(LogLevel::Warn, "Desync"), 0);
    }
}

TEST_F(LockStep, ABattleThatWouldGoOnHereEndsOnceAllOfTheServersTicksArePlayed) {
    Match(HVCamp::Player1);
    _agent.StartBattleLoop();
    AnnounceAll(0, 8);
    // The server ended after ticks 0 to 8, but the local field sees no end there. The result waits
    // until all nine have been played, then its winner is taken over and one desync is logged.
    Send(BattleCode::EventBattleResult, HVBattleResultInfoData{9, HVCamp::Player2});
    _game.Run(0.5);
    EXPECT_TRUE(_agent.IsBattleReady() && CurTick() < 9);
    _game.Run(2);
    EXPECT_FALSE(_agent.IsBattleReady());
    EXPECT_EQ(_agent.BattleField()->Winner, HVCamp::Player2);
    EXPECT_EQ(_log.Count(LogLevel::Warn, "Desync"), 1);
}

TEST_F(LockStep, NothingOfAnAbandonedBattleReachesTheNext) {
    WriteScript();
    int results = 0;
    _agent.OnBattleResultEvent.Add([&] { ++results; });
    // An arcade battle that a relogin ends before it ran, and an observed one that is quit while its ticks still come.
    _agent.ArcadeStart(FightersWithPlayerIn(HVCamp::Player1, 0), 1, BothWith(EightMonsters()), _script);
    FakeGameServer::OnReLogin()();
    Match(HVCamp::Obeserver);
    _agent.StartBattleLoop();
    AnnounceAll(0, 5);
    _game.Run(0.3);
    // A replay command must not touch an observed battle; only the observer's own command ends it.
    _agent.OnReplayCommand({"SetBattleEnd"});
    EXPECT_TRUE(_agent.IsBattleReady());
    _agent.OnObserverCommand({"SetBattleEnd"});
    // These ticks carry the same uid as the next battle, 99, and some hold deploys. If they were
    // kept, the uid could not tell them apart and the digest below would differ.
    AnnounceAll(6, 40);
    Send(BattleCode::EventBattleResult, HVBattleResultInfoData{});
    FakeGameServer::OnReLogin()();
    // One for each of the two abandoned battles; the late ticks, the late result and the second
    // relogin add none.
    EXPECT_EQ(results, 2);

    _script.Clear();
    const auto spell = CardsThat([](const HVCardData& card) { return card.UnitType == HVUnitType::Spell; }).at(0);
    _script.Add(19, {2, HVBattleCardInfoData{spell, 1}, 1, 1});  // which a computer opponent would place itself
    Match(HVCamp::Player1);
    Send(BattleCode::EventAllFightersReady);
    AnnounceAll(0, 19);
    _game.Run(3);
    EXPECT_FALSE(_agent.BattleResultCache());
    EXPECT_EQ(_agent.BattleField()->Digest(), DigestAfter(20));
    EXPECT_EQ(_log.Count(LogLevel::Error), 0);
}

TEST_F(LockStep, ADeployTravelsInHundredthsOfSinglePrecision) {
    Match(HVCamp::Player1);
    _agent.SendReqDeploy(0, 0, 0, 0);  // too early
    Send(BattleCode::EventAllFightersReady);
    // 0.29f is slightly below 0.29: times 100 in double precision it would be cut to 28, while in
    // single precision the product rounds to 29. The same holds for 4.35f and 435.
    _agent.SendReqDeploy(1, 0.29f, 4.35f, 5);
    // Fractions are cut towards zero, so 123.9 becomes 123 and -55.5 becomes -55. The last number
    // of each request counts the deploys sent, and the one refused as too early has not used one
    // up.
    _agent.OnClientCommand({"HVBattle", "ReqDeploy", "2", "1.239", "-0.555"});
    using HVBattlePayload::ReqDeploy;
    EXPECT_EQ(Requests(BattleCode::ReqDeploy),
              (std::vector{ReqDeploy::Create(1, 29, 435, 5, 99, 1), ReqDeploy::Create(2, 123, -55, 0, 99, 2)}));
}

TEST_F(LockStep, ReplaysAreListedNewestFirstAndDumpedInPieces) {
    constexpr auto service = SubsystemCategory::HVReplaySystem;
    const auto at = [](int hour) { return HVReplayMetaInfoData{.ReplayId = hour, .CreateTime = {2026, 1, 1, hour}}; };
    auto& replays = HVReplayAgent::Instance();
    _log.SetLevel(LogLevel::Debug);  // only then are the results unpacked, and these have none
    _server.Send(service, ReplayCode::EventRetrieve, HVReplayMetaListInfoData{{at(10), at(12), at(11)}});
    _log.SetLevel(LogLevel::Warn);
    ASSERT_EQ(replays.ReplayList().size(), 3u);
    EXPECT_TRUE(replays.ReplayList()[0].ReplayId == 12 && replays.ReplayList()[2].ReplayId == 10);

    // Init data that cannot be parsed must not leave a half-started battle behind.
    _server.Send(service, ReplayCode::EventGetOneReplay, HVReplayInfoData{.InitData = "1, 2, x"});
    EXPECT_EQ(_agent.BattleField(), nullptr);

    WriteScript();
    HVSimpleCmdAgent::Init();
    _server.Send(service, ReplayCode::EventDump, HVReplayPayload::EventDump::Create(Pack(_script), ""));
    std::vector<Foundation::Params> sent;
    for (const auto& command : _server.Peer->Sent)
        sent.push_back(*command.Parameters);
    const std::string dump = HVBattleField::RunAndDump(Pack(_script)), prefix = "DumpClientReplayProcessing ";
    // A message before and one after the pieces of up to 1000 characters, rounded up: a dump of
    // 2500 makes (2500 + 999) / 1000 = 3 pieces and 5 messages. Nothing else may have been sent in
    // this test.
    ASSERT_EQ(sent.size(), 2 + (dump.size() + 999) / 1000);
    std::string joined;
    for (size_t i = 1; i + 1 < sent.size(); ++i)
        joined += sent[i].Find(0)->Get<std::string>()->substr(prefix.size());
    EXPECT_EQ(joined, dump);
    EXPECT_EQ(sent.back(), (Foundation::Params{{0, "DumpClientReplayEnd"}}));
}

}  // namespace Tavro::Gameplay::Halvane::SessionTest
