/*
 * Starts the devserver as a process of its own and checks what shows only across that boundary:
 * the types on the wire, the changes that outlive a kill, the operator's commands, the size of the
 * log and the options it refuses. The data folder is the sole link between one server process and
 * the next, and the operator's command finds the running servers by it. The tests at the end work
 * without a second process: they open the database file directly, or let a transaction fail inside
 * a ServiceWorld.
 */
#include <thread>

#include "devserver/store/json_fields.h"
#include "foundation/files.h"
#include "net/realtime/payload_packing_system.h"
#include "net/realtime/serialize_helper.h"
#include "records/account_payloads.h"
#include "records/mail_records.h"
#include "service_world.h"
#include "support/paths.h"
#include "support/servers/server_process.h"
#include "support/temporary_folder.h"

namespace Tavro::DevServer {

namespace {

// Sends the request, waits for the event and parses its payload. A payload that can't be read
// leaves the optional empty, and value() then throws, so that a test never goes on with a record
// of defaults.
template <class R>
R AskFor(RemotePlayer& player, SubsystemCategory category, int16_t request, int16_t event) {
    std::optional<R> record;
    Gameplay::Payload::RecordPayload<R>::ParsePayload(player.Ask(category, request, event), record);
    return record.value();
}

}  // namespace

TEST(TwoProcesses, AgreeOnTheWireTypesOfMailsAndAnnouncements) {
    using namespace Gameplay::Mail;
    namespace Wire = Gameplay::Mail::CustomSerializer;
    // Declared before the server, so that the folder is destroyed after it; the server never loses
    // the files it has open.
    const TemporaryFolder data;
    const ServerProcess servers(data.Path());
    RemotePlayer ann(servers, "Ann");
    Gameplay::Common::PayloadPackingSystem::TransitionToNewSystem();
    // What the server registers lives in the other process. The test must register the mail type
    // itself before it can read a list of mails.
    Framework::SerializeHelper::RegisterCustomTypeHandler(Wire::MailInfoDataCode, Wire::MailInfoDataSerializer,
                                                          Wire::MailInfoDataDeserializer);

    bool isNew = false;
    DateTime updated;
    WireArray<ArticleData> articles;
    ASSERT_TRUE(HVAnnounceInfoDataPayloadPayloadHelper::ParsePayload(
        ann.Ask(HVAnnounceSystem, AnnounceCode::ReqRetrieve, AnnounceCode::RespRetrieve,
                SendAnnoucementReqCmdHelper::CreatePayload({}, "ja")),
        isNew, updated, articles));
    EXPECT_EQ(articles.at(0).Title, "いよいよ開演！");
    EXPECT_TRUE(Fetch(articles.at(0).BannerUrl).Body.starts_with("\x89PNG"));

    uint8_t box = static_cast<uint8_t>(MailSystem);
    std::vector<MailInfoData> mails;
    ASSERT_TRUE(
        GetMailListRespCmdHelper::ParsePayload(ann.Ask(MailSystem, MailCode::ReqGetMailList, MailCode::RespGetMailList,
                                                       GetMailListReqCmdHelper::CreatePayload(box, 0, 20)),
                                               box, mails));
    EXPECT_TRUE(mails.at(0).Content.Content.starts_with("劇場へようこそ"));
    EXPECT_EQ(mails.at(0).Content.Receiver.DisplayName, "Ann");
    EXPECT_THROW(ServerProcess second(data.Path()), std::runtime_error) << "The store is in use.";
}

TEST(TwoProcesses, AKilledServerKeepsEveryAnsweredChangeAndNoneTwice) {
    constexpr int32_t orbOffer = 103, byDiamonds = 3, price = 20, orbOfOffer = 200, burst = 8;
    const TemporaryFolder data;
    const Tables tables(BinaryDir() / "content/tables");
    Random chance;
    std::string account;
    HVMiscDataInfoData start;
    // Of purchases, story rewards and saved decks: how many are known to have happened, and how many may have.
    std::array<int64_t, 3> least{}, most{};

    // Each life starts a server on the data that the last one left, compares it with the bounds
    // kept from before, sends a burst and kills the server in the middle of it. In the first life
    // both bounds are 0, so nothing may have happened yet.
    for (int life = 0; life < 10; ++life) {
        ServerProcess servers(data.Path());
        RemotePlayer ann(servers, "Ann", account);
        // Given once, and before the state is read, so that the gift is part of the start that
        // later lives are measured against.
        if (life == 0)
            ann.Ask(SimpleCmdSystem, Gameplay::Common::SimpleCmdCode::ReqStringInput,
                    Gameplay::Common::SimpleCmdCode::EventStringMsg, Params{{0, "Give 10000003 5000"}});
        const auto now =
            AskFor<HVMiscDataInfoData>(ann, HVMiscDataSystem, MiscDataCode::ReqRetrieve, MiscDataCode::EventRetrieve);
        HVDeckInfoData deck =
            AskFor<HVDeckInitInfoData>(ann, HVCardSystem, CardCode::ReqRetrive, CardCode::EventInitDecks).Decks.at(0);
        if (life == 0) start = now;
        // Empty for the first life; afterwards it lets Ann return to the same player.
        account = ann.Account;

        // Counts purchases by what was paid: 100 diamonds fewer at 20 each are 5 purchases, and
        // the dust must then have grown by 5 * 200 = 1000. The other two counts begin at 0.
        std::array<int64_t, 3> found{(start.Diamond - now.Diamond) / price};
        int64_t earned = 0;
        for (const auto& section : tables.Story.Data()) {
            // Pairs compare by their first part and then by their second. With progress at (2, 1),
            // the sections (1, 5) and (2, 0) count as rewarded and (2, 1) ends the loop, which
            // relies on the table being in ascending order.
            if (std::pair(section.Character, section.SubLevel) >=
                std::pair(now.ScenarioProgressMain, now.ScenarioProgressSub))
                break;
            ++found[1];
            earned += section.RewardNum[0];
        }
        // Each edit below names the deck one number higher, so the stored name tells how many
        // edits have taken effect.
        ParseNumber(deck.DeckName, found[2]);
        EXPECT_EQ(now.Dust - start.Dust, found[0] * orbOfOffer) << "Paid and delivered go together.";
        EXPECT_EQ(now.Money - start.Money, earned) << "So do claimed and granted.";
        // If eight purchases were sent and three were confirmed, between 3 and 8 more than before
        // may be found. Fewer means that an answered change was lost, more that one ran twice.
        for (size_t kind = 0; kind < found.size(); ++kind)
            EXPECT_TRUE(least[kind] <= found[kind] && found[kind] <= most[kind])
                << kind << ": " << least[kind] << " " << found[kind] << " " << most[kind];

        // What was found is certain now, so both bounds start again from there.
        least = most = found;
        int answers = 0;
        // Makes a handler for one kind. The kind is captured by value because the parameter is
        // gone by the time an answer comes. Each answer counts towards the kill, but only a code
        // of zero, which may arrive as either of two integer types, confirms a change.
        const auto count = [&](size_t kind) {
            return [&, kind](const Params& answer) {
                ++answers;
                least[kind] += answer == Params{{0, 0}} || answer == Params{{0, int16_t{0}}};
            };
        };
        ann.On(HVCurrencyShopSystem, CurrencyShopCode::RespShop, count(0));
        ann.On(HVMiscDataSystem, MiscDataCode::RespGetScenarioLevelReward, count(1));
        ann.On(HVCardSystem, CardCode::RespEditDeck, count(2));
        for (int i = 0; i < burst; ++i) {
            ann.Send(HVCurrencyShopSystem, CurrencyShopCode::ReqShop,
                     HVCurrencyShopPayload::ReqShop::Create(byDiamonds, orbOffer));
            // Raised on sending, not on the answer: the server may save the change and be killed
            // before it can say so.
            ++most[0];
            deck.DeckName = std::to_string(++most[2]);
            ann.Send(HVCardSystem, CardCode::ReqEditDeck, PayloadOf(deck));
            // Only i = 0 and i = 4 get past this, so a burst holds two story rewards. The level
            // has to be passed before its reward is claimed.
            if (i % 4 != 0) continue;
            ann.Send(HVMiscDataSystem, MiscDataCode::ReqPassScenarioLevel);
            ann.Send(HVMiscDataSystem, MiscDataCode::ReqGetScenarioLevelReward);
            ++most[1];
        }
        // The burst asks for 8 + 8 + 2 = 18 answers, and at most 16 are awaited, so the kill can
        // fall while requests are still open. The number is drawn once, when the lambda is made,
        // and not at each check.
        ann.Until([&answers, awaited = chance.Range(1, 2 * burst)] { return answers >= awaited; });
        // Moves the kill by less than half a millisecond, so that it can hit the server between
        // any two steps of its work.
        std::this_thread::sleep_for(std::chrono::microseconds(chance.Below(500)));
        servers.Kill();
        // Takes in answers that had left the server before it died. They were given, so they must
        // raise the lower bound too.
        ann.Update();
    }
    // Keeps the test from passing on bursts of which nothing was ever confirmed.
    EXPECT_GE(least[0], 10);
}

TEST(TwoProcesses, AnOperatorAsksServersThatRun) {
    const TemporaryFolder data;
    const ServerProcess servers(data.Path());
    // Runs the server's own program with the given words, for example "close" and a message,
    // followed by --data and the folder of the running servers.
    const auto ask = [&data](std::vector<std::string> words) {
        words.insert(words.begin(), BinaryDir() / "bin/devserver");
        words.insert(words.end(), {"--data", data.Path()});
        return ChildProcess(words, {.ErrorFile = data.Path() / "errors"});
    };
    const auto notice = [&servers] {
        return Json::Parse(Fetch(servers.Access.ConfigUrl + "?version=1&groupTag=test").Body)["MaintainMsg"].AsString();
    };
    Fetch(servers.Access.ReportUrl, Json(Json::Object{{"Description", "It\x1b[2J flickers"}}).Dump());
    const std::string report = ask({"reports"}).ReadLine().value();
    // The report is printed as one line of JSON. Parsing restores the escape character, while the
    // line itself may hold it only in escaped form.
    EXPECT_EQ(Json::Parse(report)["Description"].AsString(), "It\x1b[2J flickers");
    EXPECT_EQ(report.find('\x1b'), report.npos) << "What players write must not move the operator's terminal.";

    EXPECT_EQ(ask({"close", "休息中"}).End(0), 0);
    EXPECT_EQ(notice(), "休息中");
    EXPECT_EQ(ask({"open"}).End(0), 0);
    EXPECT_EQ(notice(), "");
    EXPECT_NE(ask({"sell"}).End(0), 0);
    // The same command that worked through the program is answered with an error when it is merely
    // posted to the operator's address.
    EXPECT_NE(Json::Parse(Fetch(servers.Access.OperatorUrl, R"({"Command": "reports"})").Body).Find("Error"), nullptr);
}

TEST(TwoProcesses, AClientsNonsenseFillsNoLog) {
    const TemporaryFolder data;
    const ServerProcess servers(data.Path(), data.Path() / "errors");
    RemotePlayer ann(servers, "Ann");
    for (int16_t code = 10'000; code < 12'000; ++code)
        ann.Send(HVCardSystem, code);
    // Sent after the 2,000 unknown codes, so its answer shows that the server has got past them
    // before the log is measured.
    ann.Ask(HVCardSystem, CardCode::ReqRetrive, CardCode::EventInitDecks);
    const auto size = std::filesystem::file_size(data.Path() / "errors");
    // Something must be logged, but 20,000 bytes for 2,000 messages leave less than 10 bytes for
    // each, too little for a line apiece.
    EXPECT_TRUE(0 < size && size < 20'000) << size;
}

TEST(TwoProcesses, ServersRefuseWhatNoClientWouldTake) {
    const TemporaryFolder data;
    for (const std::vector<std::string>& words : {std::vector<std::string>{"--set", "ShowReporter=yes"},
                                                  {"--set", "NoSuchThing=1"},
                                                  {"--bundles", "/nowhere"},
                                                  {"--content", "/nowhere"}}) {
        std::vector<std::string> command{BinaryDir() / "bin/devserver", "--data", data.Path()};
        command.insert(command.end(), words.begin(), words.end());
        EXPECT_NE(ChildProcess(command, {.ErrorFile = data.Path() / "errors"}).End(0), 0);
        // The error must repeat the argument that was refused, so that whoever started the server
        // can see which one it was.
        EXPECT_NE(ReadFile(data.Path() / "errors")->find(words.back()), std::string::npos);
    }
}

TEST(Store, ThatIsDamagedOrNewerIsLeftAsItIs) {
    const TemporaryFolder folder;
    const auto file = folder.Path() / "world.db";
    // The temporary Database is closed at the end of the statement, so the file is complete when
    // it is read next.
    Database(file).Run("INSERT INTO counters VALUES ('kept', 7)");
    const std::string sound = *ReadFile(file);
    EXPECT_EQ(Database(file).Number("SELECT value FROM counters"), 7);

    std::string newer = sound, torn = sound;
    newer[63] = 99;  // the lowest byte of the version
    // Overwrites 4096 bytes in the middle with as many others. The length stays the same, so size
    // alone can't give the damage away.
    torn.replace(sound.size() / 2, 4096, 4096, '\x5a');
    for (const std::string& content : {newer, torn, sound.substr(0, sound.size() / 2), std::string(500, 'x')}) {
        ASSERT_TRUE(WriteFile(file, content));
        // Opening has to fail for a newer version, a damaged middle, a file cut in half and one
        // that is no database at all, and must not write to the file before it fails.
        EXPECT_THROW(Database{file}, StoreError);
        EXPECT_TRUE(ReadFile(file) == content);
    }
}

TEST(Store, ReadsRecordsWhoseFieldsHaveComeAndGone) {
    const auto player =
        FromStored<Player>(R"({"Gone": 1, "Name": "Ann", "Progress": {"Money": 5}, "Cards": [{"CardId": 3}]})");
    // "Ann" comes from the record and "en" is the default for the language that the record lacks;
    // the unknown field "Gone" is ignored.
    EXPECT_EQ(player.Name + player.Language, "Annen");
    EXPECT_EQ(player.Progress.Money + player.Cards.at(0).CardId, 8);
}

using Transactions = ServiceWorld;

TEST_F(Transactions, ThatFailChangeNothingAndTellNobody) {
    const int64_t money = Progress().Money;
    EXPECT_THROW(_world.With([this](World& world) {
        Player& ann = world.Players.Get(_ann.Id);
        ann.Progress.Money = 1;
        world.TellProgress(ann);
        // Writes Ann's changed record before the insert fails on a row that is already there. The
        // transaction therefore has to undo a finished write, and also hold back the message that
        // TellProgress has prepared.
        world.Players.Flush();
        world.Store.Run("INSERT INTO players (id, name, record) VALUES (1, 'Ann', '')");
    }),
                 StoreError);
    EXPECT_EQ(Progress().Money, money);
    EXPECT_TRUE(_ann.Heard.empty());
}

}  // namespace Tavro::DevServer
