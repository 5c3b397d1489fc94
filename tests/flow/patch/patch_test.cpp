/*
 * Takes a client from the offer of a patch to its use, against development servers that serve
 * bundles from a temporary folder. PatchRoad builds those bundles with Publish, and its tests then
 * damage, replace or remove the served files before they answer the dialogs. ExpectPatched is the
 * usual last step: it waits for the login and checks that a card's cost and picture come from the
 * patch. The last two tests do without servers' bundles and try the download helper with a
 * provider of their own, and the warming up of shaders.
 */
#include "assets/bundles/bundle_cache.h"
#include "assets/factories/sprite_factory.h"
#include "devserver/rules/patched_tables.h"
#include "engine/store/settings_store.h"
#include "flow/config/project_config.h"
#include "flow/machine/game_flow.h"
#include "flow/patch/patch_helper.h"
#include "flow/patch/preload_shader_helper.h"
#include "flow/tables/calendar_checker.h"
#include "simulation/catalogue/catalogue.h"
#include "support/game/whole_game.h"
#include "support/paths.h"
#include "tools/bundles/bundle_builder.h"

namespace Tavro::Gameplay::Halvane::Patch {
namespace PatchTest {

namespace fs = std::filesystem;
using Engine::Routine;
using Foundation::ReadFile;
using Foundation::WriteFile;
using Framework::LoadSystem::BundleCache;

// The card that the patches change. Publish searches the table's text for this number, and
// ExpectPatched asks the catalogue for it.
constexpr int32_t InkMoths = 100050100;
// Relative to the built content as well as to the folder that Publish fills, so that a patched
// table keeps its place.
constexpr char Table[] = "tables/AttributeData/MonsterCardAttrData.xml";

/// Confirms the dialog that says so.
void Answer(WholeGame& game, std::string_view textOrTerm, WholeGame::Place place = WholeGame::Place::current()) {
    // Confirms only once the text has been seen, so a dialog that fails to come does not lead to a
    // press on whatever else is shown.
    if (game.RunUntilText(textOrTerm, WholeGame::Patience, place)) game.Confirm(place);
}

/// A client that is set to load from bundles, and servers that hold a patch: one card costs 9 and has another picture.
class PatchRoad : public testing::Test {
protected:
    // Starts from the built table each time, so a second patch does not depend on the first. Six
    // characters are skipped for the tag <Cost> that follows the card's number, and exactly one is
    // replaced, so the built cost must have a single digit.
    void Publish(int cost, int pictureWidth, size_t noiseSize = 300'000) {
        std::string table = *ReadFile(BinaryDir() / "content" / Table);
        table.replace(table.find("<Cost>", table.find(std::to_string(InkMoths))) + 6, 1, std::to_string(cost));
        WriteFile(Newer.Path() / Table, table);
        Engine::Image(pictureWidth, 30, {200, 0, 0}).WritePng(Newer.Path() / "sprites/cards/ink_moths.png");
        std::string noise;  // so that there is a size to show
        // The fixed seed gives the same bytes on each run, and random bytes hardly shrink when
        // packed. So 300,000 of them can be expected to show as 0.30 MB.
        for (Foundation::Random random(1); noise.size() < noiseSize;)
            noise += static_cast<char>(random.Range(0, 256));
        WriteFile(Newer.Path() / "lesson.txt", "for beginners");
        WriteFile(Newer.Path() / "noise.txt", noise);
        // The groups decide what is fetched: lessons belongs to Tutorial alone, while cards is
        // also in Common and so is wanted after the tutorial as well.
        Tools::BuildBundles(Foundation::Json::Parse(R"({"version": 2, "bundles": {
            "tables": {"groups": ["Base"], "content": ["tables/AttributeData/*.xml"]},
            "lessons": {"groups": ["Tutorial"], "content": ["lesson.txt"]},
            "cards": {"groups": ["Tutorial", "Common"], "content": ["sprites/cards/*.png", "noise.txt"]}}})"),
                            Newer.Path(), Output.Path());
    }

    PatchRoad() {
        Publish(9, 24);
        Game.ReadsOwnTables = Game.LoadsBundles = true;
    }
    ~PatchRoad() override { Game.TakeErrors("Failed to get the bundle name for path"); }  // all that is built in

    DevServer::ServerSettings Settings() const {
        auto settings = DevServer::LocalWorld::TestSettings();
        settings.Bundles = Output.Path();
        return settings;
    }
    // The manifest lies in the folder Android under that same name, so Served("Android") is the
    // manifest and other names are bundles.
    fs::path Served(const std::string& name) const { return Output.Path() / "Android" / name; }

    // A failed ASSERT leaves only this function, and the calling test goes on. The sprite arrives
    // through a callback, so frames must pass before its width can tell the patched picture from
    // the built-in one.
    void ExpectPatched(int cost = 9, int pictureWidth = 24) {
        ASSERT_TRUE(Game.RunUntilState("Login"));
        EXPECT_TRUE(GameFlow::Controller()->GetBool(GameFlow::IsPatched));
        EXPECT_EQ(HVUnitDataMgr::GetCardData(InkMoths, 1)->Cost, cost);
        Engine::Asset<Engine::Sprite> picture;
        SpriteSystem::SpriteFactory::GetSprite("sprites/cards/ink_moths", [&](auto sprite) { picture = sprite; });
        ASSERT_TRUE(Game.RunUntil([&] { return picture != nullptr; }));
        EXPECT_EQ(picture->Size.x, pictureWidth);
    }

    // The order of these members matters. Game is built with Settings(), which reads the path of
    // Output, so Output must exist before it; and as members go in reverse order, the folders
    // outlast the game that uses them.
    TemporaryFolder Newer, Output;
    WholeGame Game{Settings()};
};

TEST_F(PatchRoad, IsOfferedDownloadedCheckedAndUsedAndNotFetchedAgain) {
    const std::string cards = *ReadFile(Served("cards"));
    std::string changed = cards;
    // One flipped bit leaves the length as it was, so only a check of the content can notice it.
    changed[1000] ^= 1;
    WriteFile(Served("cards"), changed);

    Game.Start();
    ASSERT_TRUE(Game.RunUntilText("0.30 MB"));
    Game.Run(0.5);
    Game.Screenshot("screens/patch_question");
    Game.Confirm();
    ASSERT_TRUE(Game.RunUntilText("\"cards\" could not be loaded"));
    // The bundle that arrived whole is kept although the next one failed, and the failed one
    // leaves nothing in the cache.
    EXPECT_TRUE(BundleCache().HasAnyVersion("tables"));
    EXPECT_FALSE(BundleCache().HasAnyVersion("cards"));

    WriteFile(Served("cards"), cards);
    Game.Confirm();
    ExpectPatched();
    // The tutorial counts as finished at status 8, so the bundle that is only in its group is not
    // fetched.
    EXPECT_FALSE(BundleCache().HasAnyVersion("lessons"));
    EXPECT_EQ(Engine::SettingsStore::Current().GetInt("TutorialStatus"), 8);

    // With both files gone from the server, the restarted game can only be patched from its own
    // cache.
    fs::remove(Served("cards"));
    fs::remove(Served("tables"));
    Game.Restart();
    ExpectPatched();
}

TEST_F(PatchRoad, ASecondOneIsUsedAfterAReloginThoughItFirstArrivesCut) {
    Game.Start();
    Answer(Game, "HV2/UI/Messages/DLCheck");
    ExpectPatched();
    const auto isOnSale = [] {
        return CalendarChecker::Checker().IsActivityRunning(101, 1, Foundation::DateTime(2026, 1, 1, 0, 0, 0));
    };
    EXPECT_EQ(isOnSale(), true);

    std::string calendar = *ReadFile(BinaryDir() / "content/tables/AttributeData/RoutineAttrData.xml");
    // 614,880 minutes are 427 days. Cut to 60 minutes, the sale is over by the first of January
    // 2026 at which isOnSale asks.
    calendar.replace(calendar.find("614880"), 6, "60");  // the sale's minutes
    WriteFile(Newer.Path() / "tables/AttributeData/RoutineAttrData.xml", calendar);
    // Must follow the writing of the calendar, since Publish packs all the tables that lie in the
    // folder at that moment.
    Publish(7, 20);
    const std::string cards = *ReadFile(Served("cards"));
    // Half a file stands for a transfer that broke off; the whole one is put back before the
    // player confirms the second try.
    WriteFile(Served("cards"), cards.substr(0, cards.size() / 2));
    Core::GameFlow::Controller()->SetTrigger(Core::GameFlow::Relogin);
    Answer(Game, "HV2/UI/Messages/DLCheck");
    ASSERT_TRUE(Game.RunUntilText("\"cards\" could not be loaded"));
    WriteFile(Served("cards"), cards);
    Game.Confirm();
    ExpectPatched(7, 20);
    // CalendarChecker keeps the first row it is given for an activity, so this also shows that the
    // old rows are dropped on a relogin. Both false and no answer will do.
    EXPECT_NE(isOnSale(), true);
}

TEST_F(PatchRoad, ThatIsReplacedWhileThePlayerStandsAtTheQuestionIsOfferedAnewWithItsSize) {
    Game.Start();
    ASSERT_TRUE(Game.RunUntilText("0.30 MB"));
    // The question on the screen now speaks of a patch that is no longer served. Confirming it
    // must lead to a new question with the new size, 500,000 bytes or 0.50 MB, and not to a
    // download by the old list.
    Publish(7, 20, /*noiseSize=*/500'000);
    Game.Confirm();
    ASSERT_TRUE(Game.RunUntilText("0.50 MB"));
    Game.Confirm();
    ExpectPatched(7, 20);
}

TEST_F(PatchRoad, RulesTheServersToo) {
    const TemporaryFolder tables;
    DevServer::CopyPatchedTables(BinaryDir() / "content/tables", Output.Path(), tables.Path());
    // The table in the patch wins and one that the patch lacks comes from the built content, so
    // that servers and clients play by the same numbers. A folder without bundles throws and does
    // not quietly give the built tables.
    EXPECT_EQ(ReadFile(tables.Path() / "AttributeData/MonsterCardAttrData.xml"), ReadFile(Newer.Path() / Table));
    EXPECT_EQ(ReadFile(tables.Path() / "AttributeData/QuestAttrData.xml"),
              ReadFile(BinaryDir() / "content/tables/AttributeData/QuestAttrData.xml"));
    EXPECT_THROW(DevServer::CopyPatchedTables(BinaryDir() / "content/tables", "/nowhere", tables.Path()),
                 std::runtime_error);
}

TEST_F(PatchRoad, FetchesTheTutorialsBundlesWhileThatIsUnfinished) {
    Game.Start();
    // Set before the question is confirmed, so that the choice of bundles sees an unfinished
    // tutorial. Status 2 brings lessons along, where 8 left it out.
    Engine::SettingsStore::Current().SetInt("TutorialStatus", 2);
    Answer(Game, "HV2/UI/Messages/DLCheck");
    ExpectPatched();
    EXPECT_TRUE(BundleCache().HasAnyVersion("lessons"));
}

TEST_F(PatchRoad, WithAManifestThatNamesAnotherFolderEndsInMessagesAndStartsOver) {
    const std::string manifest = *ReadFile(Served("Android"));
    Game.Start();
    ASSERT_TRUE(Game.RunUntilState("Start"));
    Framework::LoadSystem::BundleManifest unsafe;
    // A bundle's name becomes part of a path, and this one would climb out of the bundles' folder.
    // The manifest must be refused as a whole.
    unsafe.Bundles["../settings.json"] = {std::string(64, 'a'), 1};
    WriteFile(Served("Android"), unsafe.Write().Pack());
    for (int attempt = 0; attempt < 6; ++attempt)
        Answer(Game, "Error/BundleLoading/CantLoadBundleList");

    ASSERT_TRUE(Game.RunUntilText("HV2/UI/Messages/Maintain"));
    // The good manifest has to be back before Cancel sends the flow round again, or the next check
    // would fail like the six before it.
    WriteFile(Served("Android"), manifest);
    Game.Cancel();
    ASSERT_TRUE(Game.RunUntilState("WebConfig"));
    EXPECT_EQ(Game.TakeErrors("The manifest has an unsafe name."), 6);
    EXPECT_EQ(Game.TakeErrors("[PatchCheckHelper.OnFailedHandler] Failed to initilize PatchHelper."), 1);
    Answer(Game, "HV2/UI/Messages/DLCheck");
    ExpectPatched();
}

/// Takes a few frames over each bundle, and loses the third once.
class FlakyProvider : public IBundleDataProvider {
public:
    // The index of each request in order, repeats included.
    std::vector<int> Asked;
    bool IsStalled = false;

    Routine Init(SuccessCallback onFinish) override {
        onFinish(true);
        co_return;
    }
    void Release() override {}
    DownloadList TryGetDownloadList(const std::vector<std::string>&) override { return {}; }
    DownloadList TryGetAllDownloadList() override { return {}; }
    DownloadList TryGetDownloadList(BundleGroupType) override { return {}; }
    Routine DownloadAssetBundle(std::string, int index, int total, SuccessCallback onFinish) override {
        Asked.push_back(index);
        co_await Engine::Seconds(0.2f);
        co_await Engine::Until([this] { return !IsStalled; });
        // Counts requests, not bundles: the third request is index 2 and fails, the fourth is
        // index 2 again and arrives. A failure leaves the progress at 2 / 5.
        const bool arrives = Asked.size() != 3;
        if (arrives) _progress = static_cast<float>(index + 1) / static_cast<float>(total);
        onFinish(arrives);
    }
    float GetDownloadProgress() const override { return _progress; }
    Routine CheckManifest(bool*) override { return {}; }

private:
    float _progress = 0;
};

TEST(PatchHelper, ShowsHowFarItIsAndAsksAgainForWhatDidNotArrive) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    // The handler takes thousands of bytes: 1536.4 of them are 1.5364 million, shown as 1.54 MB.
    EXPECT_TRUE(PatchHelper::GetDownloadHintHandler(1000 + 536.4f).ends_with("\n1.54 MB"));
    EXPECT_TRUE(PatchHelper::GetDownloadHintHandler(1234567).ends_with("\n1,234.57 MB"));
    const auto provider = std::make_shared<FlakyProvider>();
    const auto patch = std::make_shared<PatchHelper>();
    game.Game.Routines.Start(patch->Init(provider, nullptr));
    const auto download =
        game.Game.Routines.Start(patch->DownloadAssetBundles("UI_PatchDownloading", {"a", "b", "c", "d", "e"}));

    ASSERT_TRUE(game.RunUntilText("\"c\" could not be loaded"));
    EXPECT_EQ(game.TextOf("Finished") + "/" + game.TextOf("Total"), "2/5");
    // Stalls the provider before the retry begins, so that the screen stands still at two of five,
    // 40.0%, while it is looked at.
    provider->IsStalled = true;
    game.Confirm();
    ScreenshotScreen(game, "patch_download");
    EXPECT_EQ(game.TextOf("DownloadBar"), "40.0%");
    EXPECT_FALSE(GameFlow::Controller()->GetBool(GameFlow::IsPatched));

    provider->IsStalled = false;
    ASSERT_TRUE(game.RunUntil([&] { return download.IsDone(); }));
    // Only the bundle that was lost is asked for twice; those before it are not fetched again.
    EXPECT_EQ(provider->Asked, (std::vector{0, 1, 2, 2, 3, 4}));
    EXPECT_EQ(game.TextOf("Finished"), "5");
    EXPECT_TRUE(GameFlow::Controller()->GetBool(GameFlow::IsPatched));
    EXPECT_TRUE(game.RunUntilGone("Download", 1));
}

TEST(PreloadShaderHelper, WarmsTheShadersUpInABuildThatLoadsFromBundlesOnly) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    // The same component runs under both load types, and its closing message must come once for
    // bundles and not at all for resources.
    for (const auto type : {Core::BuildLoadType::resources, Core::BuildLoadType::assetBundle}) {
        Core::ProjectConfig::Instance().LoadType.Set(type);
        Engine::SceneObject::Create("Shaders")->AddComponent<PreloadShaderHelper>();
        game.Frame(2);
        EXPECT_EQ(game.TakeErrors("Shader warm up finish"), type == Core::BuildLoadType::assetBundle ? 1 : 0);
    }
}

}  // namespace PatchTest
}  // namespace Tavro::Gameplay::Halvane::Patch
