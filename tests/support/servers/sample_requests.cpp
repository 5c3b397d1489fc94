/*
 * Builds a flat list of requests, each with its subsystem, its code, its parameters and the codes
 * that are due in return. The current category is a local variable that the two helpers share: add
 * takes code and parameters as given, while addRecord reads both from a record. Each block opens
 * the names of one command set only, because sets reuse names such as ReqRetrieve and
 * RespRetrieve. Within a block the order can matter, as where a deck is written, then deleted.
 */
#include "support/servers/sample_requests.h"

#include "devserver/world/world.h"
#include "records/account_payloads.h"
#include "records/battle_payloads.h"
#include "records/billboard_records.h"
#include "records/board_records.h"
#include "records/mail_records.h"
#include "records/match_records.h"
#include "records/presence_records.h"
#include "records/random_name_payloads.h"
#include "records/replay_records.h"
#include "records/room_records.h"

namespace Tavro::DevServer {

// An empty list of due codes means that the request is sent without an answer being expected.
// Otherwise the codes stand in the order in which they are due.
std::vector<SampleRequest> SampleRequests() {
    using namespace Gameplay::Common;
    using namespace Gameplay::Core::MsgBoard;
    using namespace Gameplay::Halvane;
    using namespace Gameplay::Mail;
    using enum SubsystemCategory;
    // Requests that concern another player or a guild name these two, so both have to exist in the
    // world they are sent to.
    const int64_t somebody = Players::IdOfMember(2), guild = 1004;
    // Mail requests name their box by a subsystem number in a single byte, hence the casts: one
    // box for mail with gifts, one for plain texts.
    const auto gifts = static_cast<uint8_t>(MailSystem), texts = static_cast<uint8_t>(TextMailSystem);

    std::vector<SampleRequest> samples;
    // Captured by reference, so an assignment counts for all samples added after it until the next
    // one. A block that didn't set it would file its requests under the subsystem before.
    SubsystemCategory category{};
    const auto add = [&](int16_t code, std::vector<int16_t> due, Params parameters = {}) {
        samples.push_back({category, code, std::move(due), std::move(parameters)});
    };
    // The code comes from the record itself and so can't disagree with the payload. The due codes
    // are enumerators of a command set and are narrowed one by one: RespGetList, EventGetList
    // becomes a list of two.
    const auto addRecord = [&](const auto& record, auto... due) {
        add(static_cast<int16_t>(record.OpCode), {static_cast<int16_t>(due)...}, PayloadOf(record));
    };

    category = SimpleCmdSystem;
    // These parameters are written by hand, with the text under key 0. What is due is an event,
    // not an answer code.
    add(SimpleCmdCode::ReqStringInput, {SimpleCmdCode::EventStringMsg}, {{0, "Echo hello"}});
    category = PlayerManager;
    // This helper holds the codes of both directions: RequestCode goes out and Code comes back.
    add(CheckServerTimeRespCmdHelper::RequestCode, {CheckServerTimeRespCmdHelper::Code});
    add(ChangePresentHeroReqCmdHelper::Code, {ChangePresentHeroRespCmdHelper::Code},
        ChangePresentHeroReqCmdHelper::CreatePayload(1));
    add(GetPlayerInfoRequestReqCmdHelper::Code, {GetPlayerInfoRequestRespCmdHelper::Code},
        GetPlayerInfoRequestReqCmdHelper::CreatePayload({0}, {0}));
    category = RandomNameSystem;
    add(Gameplay::RandomNameCode::ReqNames, {Gameplay::RandomNameCode::RespNames});
    category = MsgBoardSubsystem;
    add(MsgBoardCode::ReqGetRecentMsg, {MsgBoardCode::RespGetRecentMsg}, GetRecentMsgRequestCmdHelper::Create(1));
    // The text goes out bare, as ScriptedPlayer::Say sends it to a channel; for other boards Say
    // packs it into a record first.
    add(MsgBoardCode::ReqSendMsg, {MsgBoardCode::RespSendMsg}, SendMsgRequestCmdHelper::Create("", 1, "Hello", 0));
    category = HVAnnounceSystem;
    add(AnnounceCode::ReqRetrieve, {AnnounceCode::RespRetrieve}, SendAnnoucementReqCmdHelper::CreatePayload({}, "en"));
    category = HVShopCommonSystem;
    // Here, as in many requests below, the answer only confirms and an event of its own follows
    // it.
    add(ShopCommonCode::ReqRetrieveNumLimit,
        {ShopCommonCode::RespRetrieveNumLimit, ShopCommonCode::EventRetrieveNumLimit});
    category = HVCurrencyShopSystem;
    add(CurrencyShopCode::ReqShop, {CurrencyShopCode::RespShop}, HVCurrencyShopPayload::ReqShop::Create(2, 301));
    category = HVPlayerActivitySystem;
    // The search takes a list of ids; one known player is enough for it.
    addRecord(HVPlayerActivityReqSearchInfoData{.PlayerIds = {somebody}}, HVPlayerActivityProxyCommand::RespSearch);
    {
        using namespace CardCode;
        category = HVCardSystem;
        // Deck 7 with ten different cards. The first of them, 100010100, is also the one that is
        // levelled up and read below.
        const HVDeckInfoData deck{7,
                                  "Mine",
                                  1,
                                  {100010100, 100010200, 100010300, 100010400, 100010500, 100030100, 100030300,
                                   100030600, 100030500, 200030400}};
        add(ReqRetrive, {RespRetrive, EventInitCards, EventInitDecks});
        add(ReqRetriveSelectedDeckId, {RespRetriveSelectedDeckId, EventSelectedDeckId});
        // Editing and deleting both bring EventInitDecks, the event that also comes with the first
        // retrieval.
        add(ReqEditDeck, {RespEditDeck, EventInitDecks}, PayloadOf(deck));
        add(ReqDeleteDeck, {RespDeleteDeck, EventInitDecks}, HVCardPayload::PayloadDeckId::Create(7));
        // Deck 1, since deck 7 has been deleted by the request before.
        add(ReqSelectDeck, {RespSelectDeck, EventSelectedDeckId}, HVCardPayload::PayloadDeckId::Create(1));
        add(ReqLevelUpCardByDust, {RespLevelUpCardByDust, EventCardToExp},
            HVCardPayload::PayloadCardId::Create(100010100));
        // Nothing is due for this one, so a test can't wait for an answer to it.
        add(ReqReadCard, {}, HVCardPayload::PayloadCardId::Create(100010100));
    }
    {
        using namespace MiscDataCode;
        category = HVMiscDataSystem;
        add(ReqGetSeasonReward, {RespGetSeasonReward, EventReward, EventRetrieve});  // which Retrieve sends by mail
        add(ReqRetrieve, {RespRetrieve, EventRetrieve});
        add(ReqPing, {RespPing});
        add(ReqRetrieveWinCount, {RespRetrieveWinCount, EventRetrieveWinCount});
        add(ReqChangeName, {RespChangeName}, HVMiscDataPayload::ChangeName::Create("Anna"));
        add(ReqRetrieveVoucher, {RespRetrieveVoucher, EventRetrieveVoucher});
        add(ReqRetrieveServerTime, {RespRetrieveServerTime, EventRetrieveServerTime});
        add(ReqGetAccountPriority, {RespGetAccountPriority, EventGetAccountPriority});
        add(ReqQueryPlayer, {RespQueryPlayer, EventQueryPlayer}, HVMiscDataPayload::PlayerId::Create(somebody));
        // The three rewards from here on share one pattern: the answer, then the reward, then the
        // player's data anew.
        add(ReqGetDailyReward, {RespGetDailyReward, EventReward, EventRetrieve});
        add(ReqGetGridReward, {RespGetGridReward, EventReward, EventRetrieve});
        add(ReqGetNewbieReward, {RespGetNewbieReward, EventReward, EventRetrieve});
        add(ReqSetTutorialProgress, {RespSetTutorialProgress}, HVMiscDataPayload::TutorialProgress::Create(10));
        // Passing a level brings the new state alone; claiming its reward brings the reward before
        // the state.
        add(ReqPassScenarioLevel, {RespPassScenarioLevel, EventScenarioState});
        add(ReqGetScenarioLevelReward, {RespGetScenarioLevelReward, EventReward, EventScenarioState});
        add(ReqSetVarskBound, {RespSetVarskBound, EventRetrieve});
        add(ReqExeLoginGmCmds, {RespExeLoginGmCmds});
        add(ReqReadRankStageMax, {RespReadRankStageMax});
        // Like ReqReadCard, this is sent without anything being due.
        add(ReqSetValidPlayer, {});
    }
    {
        using namespace HeadIconCode;
        category = HVHeadIconSystem;
        add(ReqRetrieve, {RespRetrieve, EventRetrieve});
        add(ReqRead, {RespRead});
        add(ReqSelect, {RespSelect}, HVHeadIconPayload::HeadIconId::Create(2));
    }
    {
        using namespace QuestCode;
        category = HVQuestSystem;
        add(ReqRetrieve, {RespRetrieve, EventRetrieve});
        // The reward and the change that follows name different quests, 1001 and 1002, so that the
        // two requests don't meet on the same one.
        add(ReqGetReward, {RespGetReward}, HVQuestPayload::QuestId::Create(1001));
        add(ReqChangeQuest, {RespChangeQuest, EventChangeQuest}, HVQuestPayload::QuestId::Create(1002));
        add(ReqNextQuestTime, {RespNextQuestTime, EventNextQuestTime});
        add(ReqGetChangeQuestPeriod, {RespGetChangeQuestPeriod, EventGetChangeQuestPeriod});
        add(ReqBuyQuest, {RespBuyQuest, EventNewQuest});
        add(ReqProgressByClient, {RespProgressByClient}, HVQuestPayload::QuestArg::Create(1));
    }
    {
        using namespace MailCode;
        category = MailSystem;
        // The only request here for the text box, and the only one addressed to another player;
        // the others look into the gift box.
        add(ReqSendMail, {RespSendMail}, SendMailReqCmdHelper::CreatePayload(texts, somebody, "Hello", "How are you?"));
        add(ReqCheckMail, {RespCheckMail}, CheckMailReqCmdHelper::CreatePayload(gifts));
        add(ReqGetMailList, {RespGetMailList}, GetMailListReqCmdHelper::CreatePayload(gifts, 0, 20));
        // Mail 1 is read, then its attachment is taken, and only then is it deleted, since the
        // first two need it to be there.
        add(ReqReadMail, {RespReadMail}, ReadMailReqCmdHelper::CreatePayload(gifts, 1));
        add(ReqGetAttachment, {RespGetAttachment}, GetAttachmentReqCmdHelper::CreatePayload(gifts, 1));
        // Uses the payload of the attachment request, as both consist of a box and the number of a
        // mail.
        add(ReqDelMail, {RespDelMail}, GetAttachmentReqCmdHelper::CreatePayload(gifts, 1));
    }
    {
        using namespace BillboardCode;
        category = HVBillboardSystem;
        add(ReqRetrieve, {RespRetrieve, EventRetrieve}, HVBillboardPayload::ReqRetrieve::Create(1001, false));
        // True here and false in the next request, so that between them both values of the flag
        // are sent.
        add(ReqGetSelfRankScoreBySeason, {RespGetSelfRankScoreBySeason, EventGetSelfRankScoreBySeason},
            HVBillboardPayload::ReqIsLastSeason::Create(true));
        add(ReqGetSelfWinCountBySeason, {RespGetSelfWinCountBySeason, EventGetSelfWinCountBySeason},
            HVBillboardPayload::ReqIsLastSeason::Create(false));
        add(ReqGetSelfRankThisSeason, {RespGetSelfRankThisSeason, EventGetSelfRankThisSeason});
    }
    {
        using namespace ReplayCode;
        category = HVReplaySystem;
        add(ReqRetrieve, {RespRetrieve, EventRetrieve});
        add(ReqRetrieveRecommanded, {RespRetrieveRecommanded, EventRetrieveRecommanded});
        add(ReqGetOneReplay, {RespGetOneReplay, EventGetOneReplay}, HVReplayPayload::ReqReplayId::Create(1));
    }
    {
        using enum HVGuildProxyCommand;
        category = HVGuildSystem;
        // A record without fields set is enough where the request needs nothing but its code.
        addRecord(HVGuildReqGetListInfoData{}, RespGetList);
        // Apart from its case, this is a piece of "Paper Moons", the guild of computer players
        // that LocalWorld::JoinGuild knows.
        addRecord(HVGuildReqSearchInfoData{.GuildName = "moon"}, RespSearch);
        addRecord(HVGuildReqGetDataInfoData{.GuildId = guild}, RespGetData);
        // In this order a player joins guild 1004 and quits it before founding a guild.
        addRecord(HVGuildReqJoinInfoData{.GuildId = guild}, RespJoin);
        addRecord(HVGuildReqGetRewardInfoData{}, RespGetReward);
        addRecord(HVGuildReqQuitInfoData{.GuildId = guild}, RespQuit);
        addRecord(HVGuildReqCreateInfoData{.GuildName = "Mine"}, RespCreate);
        addRecord(HVGuildReqSetConfigInfoData{.Announcement = "Hello"}, RespSetConfig);
        // The same player is made a manager here and removed by the request after.
        addRecord(HVGuildReqSetPrivilegeInfoData{.PlayerId = somebody, .Privilege = HVGuildPrivilege::Manager},
                  RespSetPrivilege);
        addRecord(HVGuildReqKickMemberInfoData{.PlayerId = somebody}, RespKickMember);
    }
    {
        using enum HVPvpRoomProxyCommand;
        category = PvpRoomSystem;
        addRecord(HVPvpRoomReqCreateTournamentKeyInfoData{}, RespCreateTournamentKey);
        // The key is a fixed text, not one from the request before, because the whole list is
        // built before any answer can come. The tournament requests below repeat it and so mean
        // the same room.
        addRecord(HVPvpRoomReqCreateTournamentInfoData{.RoomKey = "abcd"}, RespCreateTournament, EventInfo);
        addRecord(HVPvpRoomReqQueryTournamentInfoData{.RoomKey = "abcd"}, RespQueryTournament);
        addRecord(HVPvpRoomReqJoinTournamentInfoData{.RoomKey = "abcd"}, RespJoinTournament);
        // The same key again, but in the field that the general join request has for it.
        addRecord(HVPvpRoomReqJoinInfoData{.RoomType = PvpRoomType::Tournament, .CustomKey = "abcd"}, RespJoin);
        addRecord(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild, .RoomName = "Mine"}, RespCreate);
        addRecord(HVPvpRoomReqGetListInfoData{}, RespGetList, EventGetList);
        // The answer goes with the event that tells of the changed member.
        addRecord(HVPvpRoomReqSetReadyInfoData{.IsReady = true}, RespSetReady, EventMemberUpdate);
        addRecord(HVPvpRoomReqCheckOwnRoomInfoData{}, RespCheckOwnRoom, EventInfo);
        addRecord(HVPvpRoomReqStartMatchInfoData{}, RespStartMatch);
        addRecord(HVPvpRoomReqLeaveInfoData{}, RespLeave);
    }
    {
        using namespace ObserverCode;
        category = HVObserverSystem;
        add(ReqRegister, {RespRegister}, HVObserverPayload::PlayerId::Create(somebody));
        add(ReqUnregister, {RespUnregister});
        add(ReqJoin, {RespJoin, EventJoin}, HVObserverPayload::ReqJoin::Create(somebody, 1, ServerName));
    }
    {
        using namespace MatchCode;
        category = HVMatchSystem;
        // Only the answers are due. Whatever follows once an opponent turns up depends on other
        // players and isn't listed.
        add(ReqMatchFree, {RespMatchFree});
        add(ReqMatchRank, {RespMatchRank});
        add(ReqCancelMatch, {RespCancelMatch});
    }
    {
        using namespace BattleCode;
        category = HVBattleSystem;
        // The arguments are those that ScriptedPlayer::PlayCard fills in: hand index 1, the place
        // in hundredths, so 50 and -300 stand for 0.5 and -3 field units, then 0, battle 1 and
        // request number 1.
        add(ReqDeploy, {RespDeploy}, HVBattlePayload::ReqDeploy::Create(1, 50, -300, 0, 1, 1));
        add(ReqReinit, {RespReinit});
        add(ReqCheckBattling, {RespCheckBattling});
        add(ReqEmoji, {RespEmoji}, HVBattlePayload::EmojiId::Create(1));
        add(ReqTickComplement, {RespTickComplement}, HVBattlePayload::ReqTickComplement::Create(0));
        add(ReqQuitObserver, {RespQuitObserver, EventQuitObserver});
        // No answer code is listed for this request; the event takes its place.
        add(ReqClientLoadDone, {EventAllFightersReady});
    }
    return samples;
}

}  // namespace Tavro::DevServer
