#include "devserver/battles/arena.h"

#include "foundation/files.h"
#include "records/account_payloads.h"
#include "records/billboard_records.h"
#include "records/replay_records.h"
#include "service_world.h"
#include "simulation/battle_field.h"
#include "simulation/packed_records.h"
#include "support/paths.h"
#include "support/temporary_folder.h"

namespace Tavro::DevServer {

class Meetings : public ServiceWorld {
protected:
    static HVInitInfoData BattleOf(const ScriptedPlayer& player) {
        return player.Last<HVInitInfoData>(HVBattleSystem, BattleCode::EventInitInfo);
    }
    static int32_t Watch(ScriptedPlayer& observer, int64_t target, int64_t uid) {
        return observer.Ask(HVObserverSystem, ObserverCode::ReqJoin,
                            HVObserverPayload::ReqJoin::Create(target, uid, ServerName));
    }
    std::string Type(const std::string& line) {
        using namespace Gameplay::Common::SimpleCmdCode;
        _ann.Ask(SimpleCmdSystem, ReqStringInput, Params{{0, line}});
        return *_ann.Last(SimpleCmdSystem, EventStringMsg)->Find(0)->Get<std::string>();
    }
};

TEST_F(Meetings, ANewcomerBeatsTheFirstOpponentsAndClimbs) {
    _world.SetRank("Ann", 150);
    _ann.Ask(PlayerManager, Gameplay::Common::CheckServerTimeRespCmdHelper::RequestCode);
    for (int battle = 0; battle < 3; ++battle) {
        _ann.Ask(HVMatchSystem, MatchCode::ReqMatchRank);
        Run(15);
        EXPECT_EQ(std::to_string(BattleOf(_ann).Fighters[1].PlayerId).size(), 10u);
        for (const int x : {-4, -2, 0, 2, 4})
            EXPECT_EQ(Type(Format("UnitDeploy 1 100030200 3 {0} -3", x)), "Deployed.");
        EXPECT_EQ(Finish(_ann).Winner, HVCamp::Player1) << "With such help anybody wins.";
    }
    EXPECT_EQ(Progress().RankStage, 2);
    EXPECT_GT(Progress().Dust, 10'000);
    EXPECT_FALSE(_ann.Last(PlayerManager, Gameplay::Common::PlayerInfoDataPropLongCmdHelper::Code))
        << "No header is open in a battle.";
    const auto rankUpMails = [this] {
        int64_t count = 0;
        _world.With([&count](World& world) {
            count = world.Store.Number("SELECT count(*) FROM mails WHERE instr(record, 'RankUp')");
        });
        return count;
    };
    EXPECT_EQ(rankUpMails(), 1);
    _ann.Ask(HVBillboardSystem, BillboardCode::ReqGetSelfWinCountBySeason,
             HVBillboardPayload::ReqIsLastSeason::Create(false));
    EXPECT_EQ(_ann.Last<HVWinCountInfoDataList>(HVBillboardSystem, BillboardCode::EventGetSelfWinCountBySeason)
                  .DataList.at(0)
                  .WinCount,
              3);

    const int32_t score = Progress().RankScore;
    _ann.Ask(HVMatchSystem, MatchCode::ReqMatchRank);
    EXPECT_LT(Finish(_ann, /*isPlaying=*/false).RankScore, score) << "Who does nothing loses.";
    EXPECT_EQ(Type("SetRank 600"), "Stage 3.");
    EXPECT_EQ(rankUpMails(), 2);
}

TEST_F(Meetings, NoComputerComesBackWithinThreeBattles) {
    std::vector<int64_t> met;
    for (size_t battle = 0; battle < 7; ++battle) {
        _ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree);
        Finish(_ann, /*isPlaying=*/false);
        const int64_t opponent = BattleOf(_ann).Fighters[1].PlayerId;
        EXPECT_EQ(std::count(met.end() - std::min<ptrdiff_t>(3, std::ssize(met)), met.end(), opponent), 0);
        met.push_back(opponent);
    }
}

TEST_F(Meetings, ComputersShowTheHeroWhoPlaysOrOneOfTheirCreaturesInOlderWorldsToo) {
    const auto forEachComputer = [this](const std::function<void(World&, Player&)>& look) {
        _world.With([&look](World& world) {
            for (const auto& row : world.Tables.Computers.Data())
                look(world, world.Players.Get(Players::IdOfComputer(row.ID)));
        });
    };
    forEachComputer([](World&, Player& computer) { computer.Progress.SelectedHeadIconId = 0; });
    _world.Restart();
    std::set<int32_t> faces;
    forEachComputer([&faces](World& world, Player& computer) {
        const auto* face = world.Tables.HeadIcons.TryGetData(computer.Progress.SelectedHeadIconId);
        ASSERT_TRUE(face) << computer.Name;
        const HVDeckInfoData& deck = computer.SelectedDeck();
        EXPECT_TRUE(face->IconId == Format("head_profession_{0}", deck.Profession) ||
                    std::ranges::count(deck.CardList, face->ConditionID) == 1)
            << computer.Name;
        faces.insert(face->ID);
    });
    EXPECT_GT(faces.size(), 10u);
}

TEST_F(Meetings, ASearchCanBeCancelledOrTimeOut) {
    EXPECT_ACK(_ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree), HVMatchAck::Success);
    EXPECT_ACK(_ann.Ask(HVMatchSystem, MatchCode::ReqMatchRank), HVMatchAck::Busy);
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqCreateInfoData{}), RoomAck::HVPvpIng);
    EXPECT_ACK(_ann.Ask(HVMatchSystem, MatchCode::ReqCancelMatch), HVMatchAck::Success);
    _world.Fail("opponent=Silent:8000");
    _ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree);
    Run(9);
    EXPECT_TRUE(_ann.Last(HVMatchSystem, MatchCode::EventBattleCanceled));
    EXPECT_FALSE(_ann.Last(HVBattleSystem, BattleCode::EventInitInfo));
    EXPECT_ACK(_ann.Ask(HVMatchSystem, MatchCode::ReqCancelMatch), HVMatchAck::Success);
}

TEST_F(Meetings, WhoeverIsAwayIsNobodysOpponent) {
    ScriptedPlayer bob(_world, "Bob");
    bob.Ask(HVMatchSystem, MatchCode::ReqMatchFree);
    _world.Servers().World.Clients.SessionOf(bob.Id)->OnLinkLost();
    _ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree);
    Run(4);
    EXPECT_NE(BattleOf(_ann).Fighters.at(0).PlayerId, bob.Id);
    Run(17);
    EXPECT_FALSE(_world.Servers().Battles().FoughtBy(bob.Id)) << "unseen by him";
    EXPECT_TRUE(_world.Servers().Battles().IsEngaged(bob.Id)) << "He may come back, and goes on searching.";
}

TEST_F(Meetings, ACallToTheGuildIsLeftToAFriendWhoseLinkIsDownForAMoment) {
    const ScriptedPlayer bob(_world, "Bob");
    for (const char* name : {"Ann", "Bob"})
        _world.JoinGuild(name, "Paper Moons");
    _world.Servers().World.Clients.SessionOf(bob.Id)->OnLinkLost();
    _ann.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild});
    Run(25);
    EXPECT_FALSE(_ann.Last(PvpRoomSystem, HVPvpRoomProxyCommand::EventSomeoneJoin));
    Run(10);
    EXPECT_TRUE(_ann.Last(PvpRoomSystem, HVPvpRoomProxyCommand::EventSomeoneJoin)) << "a computer, in the end";
}

class FullDisk : public Meetings {
protected:
    FullDisk() {
        _world.JoinGuild("Ann", "Paper Moons");
        _world.FillDisk();
    }
    void TearDown() override { EXPECT_GT(_world.Servers().Failures(), 0); }

    bool IsFighting(const ScriptedPlayer& player) { return _world.Servers().Battles().FoughtBy(player.Id); }

    ScriptedPlayer _bob{_world, "Bob"}, _cat{_world, "Cat"};
};

TEST_F(FullDisk, LetsPlayersSearchOnUntilThereIsRoomOrTimeIsUp) {
    _cat.Ask(HVObserverSystem, ObserverCode::ReqRegister, HVObserverPayload::PlayerId::Create(_ann.Id));
    for (ScriptedPlayer* player : {&_ann, &_bob})
        player->Ask(HVMatchSystem, MatchCode::ReqMatchFree);
    Run(5);
    EXPECT_FALSE(IsFighting(_ann) || IsFighting(_bob) || _ann.Last(HVMatchSystem, MatchCode::EventBattleStart));
    EXPECT_ACK(_ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree), HVMatchAck::Busy) << "still searching";
    _world.ClearDisk();
    Run(1);
    EXPECT_TRUE(IsFighting(_ann) && _bob.Last(HVMatchSystem, MatchCode::EventBattleStart));
    EXPECT_TRUE(_cat.Last(HVBattleSystem, BattleCode::EventReinit)) << "The spectator, too, has waited on.";

    Finish(_ann, /*isPlaying=*/false);
    _world.FillDisk();
    for (ScriptedPlayer* player : {&_ann, &_bob})
        player->Ask(HVMatchSystem, MatchCode::ReqMatchFree);
    Run(121);
    for (const ScriptedPlayer* player : {&_ann, &_bob})
        EXPECT_TRUE(player->Last(HVMatchSystem, MatchCode::EventBattleCanceled));
}

TEST_F(FullDisk, LeavesRoomsAsTheyWere) {
    const auto isInRoom = [](ScriptedPlayer& player) {
        return static_cast<RoomAck>(player.Ask(HVPvpRoomReqCheckOwnRoomInfoData{})) == RoomAck::Success;
    };
    const std::string key = "abcd";
    _ann.Ask(HVPvpRoomReqCreateTournamentInfoData{.RoomKey = key});
    EXPECT_ACK(_bob.Ask(HVPvpRoomReqJoinTournamentInfoData{.RoomKey = key}), RoomAck::UnknownError);
    EXPECT_TRUE(isInRoom(_ann) && !isInRoom(_bob));
    _ann.Ask(HVPvpRoomReqLeaveInfoData{});

    EXPECT_ACK(_ann.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild}), RoomAck::UnknownError);
    EXPECT_FALSE(isInRoom(_ann));

    _ann.Ask(HVPvpRoomReqCreateInfoData{.RoomName = "Ann"});
    const auto room = _ann.Last<HVPvpRoomEventInfoInfoData>(PvpRoomSystem, HVPvpRoomProxyCommand::EventInfo).RoomInfo;
    _bob.Ask(HVPvpRoomReqJoinInfoData{.CustomKey = room->RoomKey});
    for (ScriptedPlayer* player : {&_ann, &_bob})
        player->Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqStartMatchInfoData{}), RoomAck::UnknownError);
    EXPECT_TRUE(isInRoom(_ann) && isInRoom(_bob) && !IsFighting(_ann));
    _world.ClearDisk();
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqStartMatchInfoData{}), RoomAck::Success);
    EXPECT_TRUE(IsFighting(_ann) && IsFighting(_bob));
}

TEST_F(Meetings, NobodySearchesForLongAlsoWhileOthersAreOnline) {
    const ScriptedPlayer bob(_world, "Bob");  // who doesn't search
    for (const int32_t score : {300, 1500, 2100}) {
        _world.SetRank("Ann", score);
        _ann.Heard.clear();
        _ann.Ask(HVMatchSystem, MatchCode::ReqMatchRank);
        Run(21);
        EXPECT_TRUE(_ann.Last(HVMatchSystem, MatchCode::EventBattleStart)) << score;
        Finish(_ann, /*isPlaying=*/false);
    }
}

TEST_F(Meetings, AReplayPlaysToTheSameEndAlsoAfterARestart) {
    _ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree);
    Run(15);
    EXPECT_EQ(Type("UnitDeploy 1 100030200 1 0 -3"), "Deployed.");
    const HVBattleResultInfoData result = Finish(_ann);
    _world.Restart();
    ScriptedPlayer ann(_world, "Ann");
    ann.Ask(HVReplaySystem, ReplayCode::ReqRetrieve);
    const auto own = ann.Last<HVReplayMetaListInfoData>(HVReplaySystem, ReplayCode::EventRetrieve).DataList;
    ASSERT_EQ(own.size(), 1u);
    EXPECT_FALSE(own[0].IsExpired);
    EXPECT_EQ(Unpack<HVBattleResult>(own[0].ResultData).GridP2, result.GridP2);
    ann.Ask(HVReplaySystem, ReplayCode::ReqGetOneReplay, HVReplayPayload::ReqReplayId::Create(own[0].ReplayId));

    const auto played =
        Unpack<HVDeployCmdQueue>(ann.Last<HVReplayInfoData>(HVReplaySystem, ReplayCode::EventGetOneReplay).ReplayData);
    HVBattleField field;
    while (!field.IsBattleEnd) {
        for (const auto& deploy : played.GenTickInfoData(field.CurTick).DeployList)
            field.DeployByQueue(deploy);
        field.Step();
    }
    EXPECT_EQ(std::tuple(field.CurTick, field.GridP1(), field.GridP2()),
              std::tuple(result.Tick, result.GridP1, result.GridP2));

    for (const auto& [tables, isExpired] : {std::pair("those of another day", true), {"", false}}) {
        _world.With([&](World& world) { world.Store.Run("UPDATE replays SET tables = ?", {tables}); });
        ann.Ask(HVReplaySystem, ReplayCode::ReqRetrieve);
        EXPECT_EQ(ann.Last<HVReplayMetaListInfoData>(HVReplaySystem, ReplayCode::EventRetrieve).DataList[0].IsExpired,
                  isExpired);
    }
}

TEST_F(Meetings, ClosingDropsTheBattlesThatHaveNotEnded) {
    const auto counted = [this] {
        int64_t count = 0;
        _world.With([&count](World& world) {
            count = world.Store.Number(
                "SELECT count(*) FROM replays WHERE player1 IN (SELECT id FROM players WHERE NOT "
                "is_computer)");
        });
        return count;
    };
    {
        ScriptedPlayer bob(_world, "Bob"), cat(_world, "Cat"), dan(_world, "Dan");
        for (ScriptedPlayer* player : {&_ann, &bob, &cat, &dan})
            player->Ask(HVMatchSystem, MatchCode::ReqMatchFree);
        for (int step = 0; step < 3000 && counted() == 0; ++step)
            Run(0.1);
        ASSERT_EQ(counted(), 1) << "Two have ended, and are settled one by one.";
        _world.Servers().Close("Back at noon");
        EXPECT_EQ(counted(), 2);
    }
    _world.Servers().Close("");

    ScriptedPlayer ann(_world, "Ann");
    ann.Ask(HVMatchSystem, MatchCode::ReqMatchRank);
    Run(15);
    _world.Servers().Close("");
    EXPECT_TRUE(_world.Servers().Battles().FoughtBy(ann.Id)) << "Opening is for those outside.";
    const int32_t score = Progress().RankScore;
    _world.Servers().Close("Back at noon");
    Run(300);
    EXPECT_EQ(Progress().RankScore, score);
    EXPECT_FALSE(_world.Servers().Battles().FoughtBy(ann.Id));
}

TEST(BattleTables, OnlyWhatTheBattleReadsMarksOlderReplays) {
    const TemporaryFolder folder;
    std::filesystem::copy(BinaryDir() / "content/tables", folder.Path(), std::filesystem::copy_options::recursive);
    const auto file = folder.Path() / "AttributeData/MonsterAttrData.xml";
    const std::string table = *ReadFile(file), digest = Tables(folder.Path()).BattleDigest;
    for (const auto& [column, isRead] : {std::pair("<ModelScale>", false), {"<HpMax>", true}}) {
        std::string changed = table;
        changed.insert(changed.find(column) + std::string_view(column).size(), "9");
        WriteFile(file, changed);
        EXPECT_EQ(Tables(folder.Path()).BattleDigest != digest, isRead) << column;
    }
}

TEST_F(Meetings, TheConsoleComparesAClientsDumpOfARecommendedReplay) {
    _ann.Ask(HVReplaySystem, ReplayCode::ReqRetrieveRecommanded);
    const auto best =
        _ann.Last<HVReplayMetaListInfoData>(HVReplaySystem, ReplayCode::EventRetrieveRecommanded).DataList;
    ASSERT_EQ(best.size(), 4u);
    for (const bool isHonest : {true, false}) {
        Type(Format("DumpReplay {0}", best[0].ReplayId));
        std::string pack, digest;
        ASSERT_TRUE(HVReplayPayload::EventDump::Parse(*_ann.Last(HVReplaySystem, ReplayCode::EventDump), pack, digest));
        std::string dump = HVBattleField::RunAndDump(pack);
        dump.at(1500) += !isHonest;
        for (size_t at = 0; at < dump.size(); at += 1000)
            Type("DumpClientReplayProcessing " + dump.substr(at, 1000));
        EXPECT_EQ(Type("DumpClientReplayEnd"),
                  isHonest ? "The dumps are the same." : "The dumps differ from byte 1500 on.");
    }
}

TEST_F(Meetings, OnlyBattlesThatStillEndAlikeAreRecommended) {
    const auto recommended = [this] {
        _ann.Ask(HVReplaySystem, ReplayCode::ReqRetrieveRecommanded);
        return _ann.Last<HVReplayMetaListInfoData>(HVReplaySystem, ReplayCode::EventRetrieveRecommanded).DataList;
    };
    const int64_t before = recommended().at(0).ReplayId;
    _world.With([](World& world) { world.Store.Run("UPDATE replays SET tables = 'those of another day'"); });
    ASSERT_EQ(recommended().size(), 4u);
    for (const auto& replay : recommended())
        EXPECT_TRUE(!replay.IsExpired && replay.ReplayId > before);
}

TEST_F(Meetings, ARoomsOwnerStartsOnceBothFightersAreReady) {
    using enum RoomAck;
    ScriptedPlayer bob(_world, "Bob"), cat(_world, "Cat"), dan(_world, "Dan");
    dan.Ask(HVPvpRoomReqCreateInfoData{.RoomName = "  "});
    bob.Ask(HVPvpRoomReqGetListInfoData{});
    const auto room = bob.Last<HVPvpRoomEventGetListInfoData>(PvpRoomSystem, HVPvpRoomProxyCommand::EventGetList)
                          .RoomList->RoomList.at(0);
    EXPECT_EQ(room.RoomName, "Dan") << "instead of a name that nobody could see";
    const std::string key = room.RoomKey;
    EXPECT_ACK(cat.Ask(HVPvpRoomReqJoinInfoData{.CustomKey = key, .JoinType = PvpRoomJoinType::Observer}), Success);
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqJoinInfoData{.CustomKey = key}), Success);
    EXPECT_ACK(bob.Ask(HVPvpRoomReqJoinInfoData{.CustomKey = key}), RoomLocked);
    EXPECT_ACK(dan.Ask(HVPvpRoomReqLeaveInfoData{}), Success);
    EXPECT_EQ(
        cat.Last<HVPvpRoomEventInfoInfoData>(PvpRoomSystem, HVPvpRoomProxyCommand::EventInfo).RoomInfo->Owner->PlayerId,
        _ann.Id)
        << "a fighter, though the spectator was there first";
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqLeaveInfoData{}), Success);
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqJoinInfoData{.CustomKey = key}), Success);
    EXPECT_ACK(bob.Ask(HVPvpRoomReqJoinInfoData{.CustomKey = key}), Success);

    _ann.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqStartMatchInfoData{}), NotAllReady);
    bob.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    EXPECT_ACK(bob.Ask(HVPvpRoomReqStartMatchInfoData{}), NotOwner);
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqStartMatchInfoData{}), Success);
    EXPECT_TRUE(cat.Last(PvpRoomSystem, HVPvpRoomProxyCommand::EventBattleStarted));
    EXPECT_EQ(Finish(_ann).Winner, HVCamp::Player1);
    EXPECT_EQ(cat.TicksHeard, bob.TicksHeard);
    EXPECT_EQ(Progress().GridRewardProgress, 0) << "Friends can't earn from each other.";
}

TEST_F(Meetings, ANewRoomMovesNoneOfThoseInTheList) {
    std::vector<std::unique_ptr<ScriptedPlayer>> owners;
    std::string names;
    for (const char* name : {"Hal", "Bob", "Zoe", "Cat", "Ida", "Dan", "Eve"}) {
        owners.push_back(std::make_unique<ScriptedPlayer>(_world, name));
        owners.back()->Ask(HVPvpRoomReqCreateInfoData{.RoomName = name});
        Run(0.1);
        names += name;
    }
    _ann.Ask(HVPvpRoomReqGetListInfoData{});
    const auto answer = _ann.Last<HVPvpRoomEventGetListInfoData>(PvpRoomSystem, HVPvpRoomProxyCommand::EventGetList);
    std::string listed;
    for (const auto& room : answer.RoomList->RoomList)
        listed += room.RoomName;
    EXPECT_EQ(listed, names);
}

TEST_F(Meetings, ATournamentBeginsWhenTheGuestComesWithAllCardsAtOneLevel) {
    ScriptedPlayer bob(_world, "Bob");
    _ann.Ask(HVPvpRoomReqCreateTournamentKeyInfoData{});
    const std::string key = _ann.Last<HVPvpRoomRespCreateTournamentKeyInfoDataBase>(
                                    PvpRoomSystem, HVPvpRoomProxyCommand::RespCreateTournamentKey)
                                .RoomKey;
    EXPECT_ACK(bob.Ask(HVPvpRoomReqQueryTournamentInfoData{.RoomKey = key}), RoomAck::TournamentNoRoom);
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqCreateTournamentInfoData{.RoomKey = key}), RoomAck::Success);
    EXPECT_ACK(bob.Ask(HVPvpRoomReqCreateTournamentInfoData{.RoomKey = key}), RoomAck::TournamentHasSameRoomKey);
    EXPECT_ACK(bob.Ask(HVPvpRoomReqJoinTournamentInfoData{.RoomKey = "a b"}), RoomAck::InvalidTournamentRoomKey);
    EXPECT_ACK(bob.Ask(HVPvpRoomReqJoinTournamentInfoData{.RoomKey = key}), RoomAck::Success);
    EXPECT_EQ(_ann.Last<HVAllPlayerBattleStatusInfoData>(HVBattleSystem, BattleCode::EventInitCards)
                  .PlayerStatusArray[1]
                  .CardList.at(9)
                  .CardLevel,
              3);
}

TEST_F(Meetings, ObserversComeAndGoAndPlayNoCards) {
    using enum HVObserverAck;
    ScriptedPlayer early(_world, "Bob"), late(_world, "Cat");
    EXPECT_ACK(early.Ask(HVObserverSystem, ObserverCode::ReqRegister, HVObserverPayload::PlayerId::Create(5)),
               NoTarPlayer);
    EXPECT_ACK(early.Ask(HVObserverSystem, ObserverCode::ReqRegister, HVObserverPayload::PlayerId::Create(_ann.Id)),
               Success);
    EXPECT_ACK(Watch(late, _ann.Id, 1), NoBattlefieldOnPlayer);
    EXPECT_EQ(late.Last<HVObserverPayloadResp>(HVObserverSystem, ObserverCode::EventJoin).AckCode,
              NoBattlefieldOnPlayer);
    _ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree);
    Run(35);
    const auto dealt =
        _ann.Last<HVAllPlayerBattleStatusInfoData>(HVBattleSystem, BattleCode::EventInitCards).PlayerStatusArray[0];
    _ann.PlayCard(4, 0, -6);
    Run(0.1);
    EXPECT_EQ(HVBattlePayload::Resp::Parse(*_ann.Last(HVBattleSystem, BattleCode::RespDeploy)),
              HVBattleAck::UseCardFailed)
        << "It is not in the hand.";
    _ann.PlayCard(0, 0, -6);
    _world.Fail("tick=Drop");
    Run(1);

    late.Ask(HVPlayerActivityReqSearchInfoData{.PlayerIds = {_ann.Id}});
    const auto ann =
        late.Last<HVPlayerActivityRespSearchInfoData>(HVPlayerActivitySystem, HVPlayerActivityProxyCommand::RespSearch)
            .PlayerDatas.at(0);
    EXPECT_ACK(Watch(late, _ann.Id, ann.BattleFieldUid + 1), BattlefieldUidCheckFailed);
    EXPECT_ACK(Watch(late, _ann.Id, ann.BattleFieldUid), Success);
    const auto past = late.Last<HVReinitInfoData>(HVBattleSystem, BattleCode::EventReinit);
    EXPECT_EQ(past.CardData->PlayerStatusArray[0].CardList[0].CardId, dealt.CardList[0].CardId)
        << "The hands are as they were dealt: the client plays the past on them too.";
    _ann.Ask(HVBattleSystem, BattleCode::ReqTickComplement, HVBattlePayload::ReqTickComplement::Create(0));
    EXPECT_EQ(
        _ann.Last<HVDeployCmdQueueInfoData>(HVBattleSystem, BattleCode::EventTickComplement).TickInfoDataList.size(),
        past.CmdQueue->TickInfoDataList.size());

    late.PlayCard(0, 0, 0);
    EXPECT_EQ(HVBattlePayload::Resp::Parse(*late.Last(HVBattleSystem, BattleCode::RespDeploy)),
              HVBattleAck::NoPermission);
    Run(1);
    late.Ask(HVBattleSystem, BattleCode::ReqQuitObserver);
    const int32_t end = Finish(_ann).Tick;
    EXPECT_EQ(_ann.TicksHeard, end - 1) << "One was dropped.";
    EXPECT_EQ(late.TicksHeard, 10);
    EXPECT_EQ(early.TicksHeard, _ann.TicksHeard);
    EXPECT_TRUE(early.Last(HVBattleSystem, BattleCode::EventBattleResult));
    EXPECT_FALSE(early.Last(HVBattleSystem, BattleCode::EventAllFightersReady)) << "An observer's loop runs already.";
}

}  // namespace Tavro::DevServer
