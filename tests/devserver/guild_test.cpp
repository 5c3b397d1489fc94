#include "devserver/world/boards.h"
#include "records/board_records.h"
#include "records/chat_markup.h"
#include "service_world.h"

namespace Tavro::DevServer {

using namespace Gameplay::Core::MsgBoard;

class GuildLife : public ServiceWorld {
protected:
    using Ack = HVGuildProxyAck;
    using Rank = HVGuildPrivilege;

    static std::vector<std::string> Board(ScriptedPlayer& reader, int64_t id) {
        reader.Ask(MsgBoardSubsystem, MsgBoardCode::ReqGetRecentMsg, GetRecentMsgRequestCmdHelper::Create(id));
        GetRecentMsgResponseCmdHelper::PayloadData data;
        GetRecentMsgResponseCmdHelper::ParsePayload(*reader.Last(MsgBoardSubsystem, MsgBoardCode::RespGetRecentMsg),
                                                    data);
        std::vector<std::string> texts;
        for (const MessageData& message : data.Msgs)
            texts.push_back(message.Msg);
        return texts;
    }

    /// A hundred messages of ten members.
    void Chatter(int64_t id) {
        _world.With([id](World& world) {
            for (int64_t i = 0; i < 100; ++i)
                Boards::Post(world, id, Boards::Draft(Player{.Id = 1 + i % 10}, "Chatter"));
        });
    }

    ScriptedPlayer _bob{_world, "Bob"}, _cat{_world, "Cat"};
};

TEST_F(GuildLife, FoundingNeedsRankMoneyAndAGoodName) {
    const auto found = [this](const char* name) {
        return _ann.Ask(HVGuildReqCreateInfoData{.GuildName = name, .ScoreLimit = 100});
    };
    EXPECT_ACK(found("Mine"), Ack::NotReachLevelLimit);
    _world.SetRank("Ann", 500);
    _world.ChangePlayer("Ann", [](Player& ann) { ann.Progress.Money = 999; });
    const std::pair<const char*, Ack> cases[] = {
        {"", Ack::InvalidGuildNameLength},        {"Thirteen long", Ack::InvalidGuildNameLength},
        {"a,b", Ack::InvalidGuildName},           {"idiots", Ack::HasDirtyWord},
        {"paper moons", Ack::DuplicateGuildName}, {"Mine", Ack::NoEnoughMoney}};
    for (const auto& [name, expected] : cases)
        EXPECT_ACK(found(name), expected) << name;
    _world.Give("Ann", {HVCurrencyType::Money, 1});
    EXPECT_ACK(found("Mine'); --"), Ack::Success);
    EXPECT_EQ(Progress().Money, 0);
    EXPECT_ACK(found("Second"), Ack::AlreadyInGuild);

    const int64_t id = Progress().GuildId;
    _bob.Ask(HVGuildReqSearchInfoData{.GuildName = "INE'"});
    EXPECT_EQ(
        _bob.Last<HVGuildRespSearchInfoData>(HVGuildSystem, HVGuildProxyCommand::RespSearch).GuildList.at(0).GuildId,
        id);
    EXPECT_ACK(_bob.Ask(HVGuildReqJoinInfoData{.GuildId = id}), Ack::NotReachScoreLimit);
    EXPECT_ACK(_ann.Ask(HVGuildReqQuitInfoData{.GuildId = id}), Ack::Success);
    EXPECT_ACK(_bob.Ask(HVGuildReqGetDataInfoData{.GuildId = id}), Ack::NoGuild);
}

TEST_F(GuildLife, NobodyActsWithoutThePrivilege) {
    using enum HVGuildPrivilege;
    _world.JoinGuild("Ann", "Mine");
    _world.JoinGuild("Bob", "Mine");
    _world.JoinGuild("Cat", "Paper Moons", VicePresident);
    struct Case {
        Rank Own, Other;
        std::optional<Rank> Wanted;  // none: expel
        bool IsAllowed;
    };
    const Case cases[] = {{Member, Member, Manager, false},
                          {Manager, Member, Manager, false},
                          {Manager, Member, Member, true},  // as he is already
                          {VicePresident, Member, Manager, true},
                          {VicePresident, Manager, VicePresident, true},
                          {VicePresident, VicePresident, Manager, false},
                          {VicePresident, Manager, President, false},
                          {VicePresident, President, Member, false},
                          {President, Manager, President, false},
                          {President, Member, static_cast<Rank>(200), false},
                          {President, VicePresident, President, true},
                          {Member, Member, {}, false},
                          {President, Manager, {}, false},
                          {Manager, Member, {}, true}};
    for (const auto& [own, other, wanted, isAllowed] : cases) {
        SCOPED_TRACE(Format("{0} on {1}", own, other));
        _world.ChangePlayer(
            "Ann", [rank = own](Player& player) { player.Progress.GuildPrivilege = static_cast<int32_t>(rank); });
        _world.ChangePlayer(
            "Bob", [rank = other](Player& player) { player.Progress.GuildPrivilege = static_cast<int32_t>(rank); });
        EXPECT_ACK(_cat.Ask(HVGuildReqKickMemberInfoData{.PlayerId = _bob.Id}), Ack::NotInGuild);
        EXPECT_ACK(_ann.Ask(HVGuildReqSetConfigInfoData{}), own == Member ? Ack::IllegalGuildPrivilege : Ack::Success);
        EXPECT_ACK(wanted ? _ann.Ask(HVGuildReqSetPrivilegeInfoData{.PlayerId = _bob.Id, .Privilege = *wanted})
                          : _ann.Ask(HVGuildReqKickMemberInfoData{.PlayerId = _bob.Id}),
                   isAllowed ? Ack::Success : Ack::IllegalGuildPrivilege);
        EXPECT_EQ(_world.ReadPlayer("Bob").Privilege(), isAllowed ? wanted.value_or(Member) : other);
        EXPECT_EQ(_world.ReadPlayer("Ann").Privilege(), isAllowed && wanted == President ? VicePresident : own);
    }
    EXPECT_EQ(Progress("Bob").GuildId, 0);
}

TEST_F(GuildLife, TheBoardTellsWhatHappensToItsMembersAlone) {
    const int64_t id = _world.JoinGuild("Ann", "Mine");
    _ann.Ask(HVGuildReqSetConfigInfoData{.ValidateType = HVGuildValidateType::Approval});
    _bob.Ask(HVMiscDataSystem, MiscDataCode::ReqRetrieve);
    for (int times = 0; times < 2; ++times)
        EXPECT_ACK(_bob.Ask(HVGuildReqJoinInfoData{.GuildId = id}), Ack::Success);
    EXPECT_TRUE(Board(_bob, id).empty());
    _ann.Ask(HVGuildReqSetPrivilegeInfoData{.PlayerId = _bob.Id});
    EXPECT_EQ(_bob.Last<HVMiscDataInfoData>(HVMiscDataSystem, MiscDataCode::EventRetrieve).GuildId, id);

    _cat.Say(id, "Let me in");
    _ann.Ask(MsgBoardSubsystem, MsgBoardCode::ReqSendMsg,
             SendMsgRequestCmdHelper::Create("", id,
                                             HVMsgData::Pack({HVMsgType::System, HVMsgSubType::Expell, "1,Bob"}), 0));
    _bob.Heard.clear();
    _ann.Say(id, " \u3000\u200B");
    _ann.Say(id, "You idiot");
    EXPECT_TRUE(_bob.Last(MsgBoardSubsystem, MsgBoardCode::RespSendMsg));
    _ann.Ask(HVGuildReqQuitInfoData{.GuildId = id});
    _world.Restart();
    ScriptedPlayer bob(_world, "Bob");
    const std::vector<std::string> expected{"[System][Join]1100000001,Ann[/Join][/System]",
                                            "[System][Apply]1100000002,Bob[/Apply][/System]",
                                            "[System][Join]1100000002,Bob[/Join][/System]",
                                            "[Normal][Text]You *****[/Text][/Normal]",
                                            "[System][Quit]1100000001,Ann[/Quit][/System]",
                                            "[System][Privilege]1100000002,Bob,True,9[/Privilege][/System]"};
    EXPECT_EQ(Board(bob, id), expected);
}

TEST_F(GuildLife, AnApplicationIsAnnouncedAgainOnceTheBoardHasLostItsNotice) {
    const int64_t id = _world.JoinGuild("Ann", "Mine");
    _ann.Ask(HVGuildReqSetConfigInfoData{.ValidateType = HVGuildValidateType::Approval});
    const auto applications = [&] {
        return std::ranges::count(Board(_ann, id), "[System][Apply]1100000002,Bob[/Apply][/System]");
    };
    for (const bool isLively : {false, false, true, false}) {
        if (isLively) Chatter(id);
        EXPECT_ACK(_bob.Ask(HVGuildReqJoinInfoData{.GuildId = id}), Ack::Success);
        EXPECT_EQ(applications(), 1);
    }
}

TEST_F(GuildLife, NobodyFloodsABoardOrComesAndGoesWithoutAPause) {
    const int64_t id = _world.JoinGuild("Ann", "Mine");
    _world.JoinGuild("Bob", "Mine");
    Chatter(id);
    const auto spam = [&] { return std::ranges::count(Board(_ann, id), "[Normal][Text]Spam[/Text][/Normal]"); };
    for (int i = 0; i < 50; ++i)
        _bob.Say(id, "Spam");
    EXPECT_EQ(spam(), 20);
    for (int i = 0; i < 50; ++i) {
        Run(1);
        _bob.Say(id, "Spam");
    }
    EXPECT_EQ(spam(), 40);
    EXPECT_EQ(std::ranges::count(Board(_ann, id), "Chatter"), 60);

    int visits = 0;
    while (visits < 50 && _cat.Ask(HVGuildReqJoinInfoData{.GuildId = id}) == 0) {
        EXPECT_ACK(_cat.Ask(HVGuildReqQuitInfoData{.GuildId = id}), Ack::Success);
        ++visits;
    }
    EXPECT_EQ(visits, 5);
    Run(61);
    EXPECT_ACK(_cat.Ask(HVGuildReqJoinInfoData{.GuildId = id}), Ack::Success);
}

TEST_F(GuildLife, WhoIsExpelledTakesHisChallengeWithHim) {
    const int64_t id = _world.JoinGuild("Ann", "Mine", Rank::President);
    _world.JoinGuild("Bob", "Mine");
    _world.JoinGuild("Cat", "Mine");
    _bob.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild, .RoomName = "Come"});
    const std::string key = Split(HVMsgData::Unpack(Board(_cat, id).back()).Msg, ',').at(1);
    EXPECT_ACK(_ann.Ask(HVGuildReqKickMemberInfoData{.PlayerId = _bob.Id}), Ack::Success);
    EXPECT_ACK(_cat.Ask(HVPvpRoomReqJoinInfoData{.RoomType = PvpRoomType::Guild, .CustomKey = key}), RoomAck::NoRoom);
    EXPECT_TRUE(_bob.Last(PvpRoomSystem, HVPvpRoomProxyCommand::RespLeave));
    EXPECT_ACK(_bob.Ask(HVMatchSystem, MatchCode::ReqMatchFree), HVMatchAck::Success);
}

TEST_F(GuildLife, AComputerPresidentLetsApplicantsInAndTheRewardComesOnceAWeek) {
    _world.SetRank("Ann", 300);
    _ann.Ask(HVGuildReqJoinInfoData{.GuildId = 1002});
    EXPECT_ACK(_ann.Ask(HVGuildReqGetRewardInfoData{}), Ack::NotInGuild);
    Run(11);
    EXPECT_ACK(_ann.Ask(HVGuildReqGetRewardInfoData{}), Ack::Success);
    EXPECT_TRUE(_ann.Last(HVMiscDataSystem, MiscDataCode::RespGetGuildReward));

    _ann.Ask(HVGuildReqQuitInfoData{.GuildId = 1002});
    const int64_t id = _world.JoinGuild("Ann", "Paper Moons");
    EXPECT_ACK(_ann.Ask(HVGuildReqGetRewardInfoData{}), Ack::GetRewardCoolingDown);
    const auto info = [&] {
        _ann.Ask(HVGuildReqGetDataInfoData{.GuildId = id});
        return *_ann.Last<HVGuildRespGetDataInfoData>(HVGuildSystem, HVGuildProxyCommand::RespGetData).GuildInfo;
    };
    const int32_t before = info().RewardScore;
    _ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree);
    const int32_t cells = Finish(_ann).GridP1;
    SkipHours(7 * 24);
    EXPECT_EQ(info().LastRewardScore, before + cells);
    EXPECT_ACK(_ann.Ask(HVGuildReqGetRewardInfoData{}), Ack::Success);
}

TEST_F(GuildLife, AChallengeIsForItsRivalAloneAndExpiresWithItsRoom) {
    const int64_t id = _world.JoinGuild("Ann", "Paper Moons");
    _world.JoinGuild("Bob", "Paper Moons");
    _world.JoinGuild("Cat", "Paper Moons");
    EXPECT_ACK(_ann.Ask(HVPvpRoomReqCreateInfoData{
                   .RoomType = PvpRoomType::Guild, .RoomName = "Come, now", .PlayerId = _bob.Id}),
               RoomAck::Success);
    const HVMsgData challenge = HVMsgData::Unpack(Board(_bob, id).back());
    EXPECT_EQ(Board(_cat, id).size() + 1, Board(_bob, id).size());
    const auto parts = Split(challenge.Msg, ',');
    ASSERT_EQ(parts.size(), 4u);
    EXPECT_EQ(parts[2] + parts[3], "Ann1100000001");

    const HVPvpRoomReqJoinInfoData join{.RoomType = PvpRoomType::Guild, .CustomKey = parts[1]};
    EXPECT_ACK(_cat.Ask(join), RoomAck::RoomLocked);
    _ann.Leave();
    Run(0.1);
    EXPECT_TRUE(_bob.Last(MsgBoardSubsystem, MsgBoardCode::EventModifyMsg));
    EXPECT_EQ(HVMsgData::Unpack(Board(_bob, id).back()).SubType, HVMsgSubType::Expired);
    EXPECT_ACK(_bob.Ask(join), RoomAck::NoRoom);

    _cat.Leave();
    _bob.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild});
    _bob.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    Run(4);
    EXPECT_ACK(_bob.Ask(HVPvpRoomReqStartMatchInfoData{}), RoomAck::Success)
        << "With nobody else there, a computer has come.";
}

TEST_F(GuildLife, MembersWhoEachWaitForTheOtherMeet) {
    for (const char* name : {"Ann", "Bob", "Cat"})
        _world.JoinGuild(name, "Mine");
    const int64_t nobody = 0;
    const struct {
        const char *AnnsRoom, *BobsRoom;  // a call from the guild's board has no name
        int64_t AnnWants, BobWants;
        bool Meet;
    } cases[] = {{"", "", nobody, nobody, true},
                 {"Come", "Come", _bob.Id, _ann.Id, true},
                 {"", "Come", nobody, _ann.Id, true},
                 {"Come", "", _bob.Id, nobody, true},
                 {"Come", "", _cat.Id, nobody, false},
                 {"Come", "Come", nobody, nobody, false},
                 {"Come", "Come", _cat.Id, _ann.Id, false},
                 {"", "Come", nobody, _cat.Id, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(Format("{0}/{1} {2}/{3}", c.AnnsRoom, c.AnnWants, c.BobsRoom, c.BobWants));
        Run(5);
        const auto create = [](ScriptedPlayer& player, const char* name, int64_t wanted) {
            const HVPvpRoomReqCreateInfoData wish{.RoomType = PvpRoomType::Guild, .RoomName = name, .PlayerId = wanted};
            EXPECT_ACK(player.Ask(wish), RoomAck::Success);
            player.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
        };
        create(_ann, c.AnnsRoom, c.AnnWants);
        create(_bob, c.BobsRoom, c.BobWants);
        const auto room = _bob.Last<HVPvpRoomEventInfoInfoData>(PvpRoomSystem, HVPvpRoomProxyCommand::EventInfo);
        EXPECT_EQ(room.RoomInfo->Owner->PlayerId == _ann.Id, c.Meet);
        for (ScriptedPlayer* player : {&_bob, &_ann})
            player->Ask(HVPvpRoomReqLeaveInfoData{});
    }
}

TEST_F(GuildLife, AComputerTakesUpTheCallThatNoPlayerDoesButNeverAChallengeOrAPlayersPlace) {
    for (const char* name : {"Ann", "Bob", "Cat"})
        _world.JoinGuild(name, "Paper Moons");
    const auto fighters = [this] {
        _ann.Ask(HVPvpRoomReqCheckOwnRoomInfoData{});
        return _ann.Last<HVPvpRoomEventInfoInfoData>(PvpRoomSystem, HVPvpRoomProxyCommand::EventInfo)
            .RoomInfo->FighterList;
    };
    _ann.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild, .PlayerId = _bob.Id});
    Run(60);
    EXPECT_EQ(fighters().size(), 1u) << "Bob is online, and may still come.";
    _bob.Ask(HVGuildReqQuitInfoData{.GuildId = _world.ReadPlayer("Bob").Progress.GuildId});
    EXPECT_EQ(_ann.Last<HVPvpRoomRespInfoDataBase>(PvpRoomSystem, HVPvpRoomProxyCommand::RespLeave).AckCode,
              RoomAck::NoRoom);
    _world.JoinGuild("Bob", "Paper Moons");

    _ann.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild});
    Run(25);
    EXPECT_EQ(fighters().size(), 1u);
    Run(10);
    ASSERT_EQ(fighters().size(), 2u);
    const HVPvpRoomReqJoinInfoData join{
        .RoomType = PvpRoomType::Guild,
        .CustomKey =
            _ann.Last<HVPvpRoomEventInfoInfoData>(PvpRoomSystem, HVPvpRoomProxyCommand::EventInfo).RoomInfo->RoomKey};
    EXPECT_ACK(_bob.Ask(join), RoomAck::Success);
    ASSERT_EQ(fighters().size(), 2u);
    EXPECT_EQ(fighters()[1].PlayerId, _bob.Id);
    EXPECT_ACK(_cat.Ask(join), RoomAck::RoomLocked);
}

TEST_F(GuildLife, AComputerKeepsNoRoomToItself) {
    const int64_t id = _world.JoinGuild("Ann", "Paper Moons");
    _ann.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild});
    Run(4);
    const auto invitation = Split(HVMsgData::Unpack(Board(_ann, id).back()).Msg, ',');
    _world.JoinGuild("Bob", "Paper Moons");
    EXPECT_ACK(
        _bob.Ask(HVPvpRoomReqJoinInfoData{
            .RoomType = PvpRoomType::Guild, .CustomKey = invitation.at(1), .JoinType = PvpRoomJoinType::Observer}),
        RoomAck::Success);
    _ann.Ask(HVPvpRoomReqLeaveInfoData{});
    EXPECT_EQ(_bob.Last<HVPvpRoomRespInfoDataBase>(PvpRoomSystem, HVPvpRoomProxyCommand::RespLeave).AckCode,
              RoomAck::NoRoom);
    EXPECT_ACK(_bob.Ask(HVMatchSystem, MatchCode::ReqMatchFree), HVMatchAck::Success);

    _ann.Ask(HVPvpRoomReqGetListInfoData{.RoomType = PvpRoomType::Guild});
    EXPECT_TRUE(_ann.Last<HVPvpRoomEventGetListInfoData>(PvpRoomSystem, HVPvpRoomProxyCommand::EventGetList)
                    .RoomList->RoomList.empty());
    const auto board = Board(_ann, id);
    EXPECT_TRUE(std::ranges::none_of(board, [](const std::string& text) {
        return HVMsgData::Unpack(text).SubType == HVMsgSubType::Public;
    })) << "The invitation has expired.";
}

}  // namespace Tavro::DevServer
