/*
 * Checks the path of newer content from a recipe to the screen: bundles are built into a folder,
 * listed and fetched by the provider, kept in a cache and preferred to built-in assets when
 * loaded. The Bundles fixture holds both sides, with different text, names and picture widths
 * telling them apart. Init has to succeed before anything can be listed or fetched, and has to be
 * run again to notice a newer build. The last tests cover start-up without bundles and the
 * tutorial's stored status.
 */
#include <atomic>

#include "assets/bundles/bundle_cache.h"
#include "assets/bundles/kessarin_wrapper.h"
#include "assets/frame_waits.h"
#include "assets/loading/load_manager.h"
#include "assets/patch/bundle_data_provider.h"
#include "assets/patch/tutorial_data_provider.h"
#include "assets_game.h"
#include "engine/content/text_asset.h"
#include "engine/render/sprite.h"
#include "engine/store/settings_store.h"
#include "support/local_http_server.h"
#include "tools/bundles/bundle_builder.h"

namespace Tavro::Framework::LoadSystem {
namespace BundleTest {

namespace fs = std::filesystem;
using Engine::Routine;
using Engine::Sprite;
using Engine::TextAsset;
using Gameplay::Halvane::Patch::BundleDataProvider;
using Gameplay::Halvane::Patch::BundleGroupType;
using Names = std::vector<std::string>;

// Names are written in capitals here but come back in lower case. D has no group and can be
// reached only by name. C doesn't list B as needed, although its flag shows a sprite from B.
constexpr char Recipe[] = R"({"version": 7, "bundles": {
    "A": {"groups": ["Base"], "content": ["tables/*.xml"]},
    "B": {"groups": ["Tutorial"], "content": ["cards/*.png", "ranks/*.png"]},
    "C": {"groups": ["Tutorial", "Common"], "content": ["Scenes/Camp.vexo", "things/flag.prefab"]},
    "D": {"content": ["more/note.txt"], "needs": ["B"]}
}})";

/// A game with built-in content, and newer content in bundles in a folder.
class Bundles : public testing::Test {
protected:
    void SetUp() override {
        for (const auto& [path, text] :
             AssetsGame::Files{{"tables/cards.xml", "patched"},
                               {"more/note.txt", "note"},
                               {"things/flag.json", R"({"name": "NewFlag", "SpriteRenderer": {"sprite": "cards/1"}})"},
                               {"Scenes/Camp.json", R"([{"template": "things/flag"}, {"template": "things/rock"}])"}})
            Foundation::WriteFile(Newer.Path() / path, text);
        // Widths mark the origin: 10 is built in, 20 and 30 are from bundles. The two newer files
        // share the name 1.png within one bundle.
        WritePicture(Newer.Path() / "cards/1.png", 20);
        WritePicture(Newer.Path() / "ranks/1.png", 30);
        WritePicture(Game.Content.Path() / "cards/1.png", 10);
        Build();
    }

    void Build(const char* recipe = Recipe) {
        Tools::BuildBundles(Foundation::Json::Parse(recipe), Newer.Path(), Output.Path());
    }
    fs::path Served(const std::string& name) const { return Output.Path() / "Android" / name; }

    bool Init() {
        // A test that has set a download address keeps it. Otherwise bundles come straight from
        // the build folder.
        if (KessarinConfig::Instance().DownloadUrl.empty()) KessarinConfig::Instance().SetOutputPath(Output.Path());
        bool success = false;
        Game.Finish(Provider.Init([&](bool result) { success = result; }));
        return success;
    }
    // Fetches the bundle as number 0 of 4, so success leaves the progress at (0 + 1) / 4 = 0.25.
    bool Download(const std::string& name) {
        bool success = false;
        Game.Finish(Provider.DownloadAssetBundle(name, 0, 4, [&](bool result) { success = result; }));
        return success;
    }
    template <class T>
    Engine::Asset<T> Load(const std::string& path) {
        const auto handle = LoadManager::LoadAssetAsync<T>(path);
        // The handle is returned before its asset is there, so frames must run until it is done.
        Game.Finish(WaitUntil([&] { return handle->IsDone(); }));
        return handle->Asset.template As<T>();
    }
    Names Missing() { return Provider.TryGetAllDownloadList().Names; }

    TemporaryFolder Newer, Output;
    AssetsGame Game{{"Framework/Config/LoadConfig.json", R"({"LoadSequence": ["AssetBundle", "Resources"]})"},
                    {"tables/cards.xml", "built in"},
                    {"tables/other/unpatched.xml", "built in"},
                    {"things/flag.json", R"({"name": "OldFlag"})"},
                    {"Scenes/Camp.json", R"([{"template": "things/flag"}])"}};
    BundleDataProvider Provider;
};

TEST_F(Bundles, AreAskedForByGroupWithTheirDependenciesUntilTheyAreCached) {
    // Before Init there is no manifest, so even a group that exists gives nothing to fetch.
    EXPECT_FALSE(Provider.TryGetDownloadList(BundleGroupType::Base));
    ASSERT_TRUE(Init());
    EXPECT_EQ(Provider.TryGetDownloadList(BundleGroupType::Base | BundleGroupType::Tutorial).Names,
              (Names{"a", "b", "c"}));
    // C belongs to two groups and is found through either. B isn't added, since C doesn't declare
    // that it needs it.
    const auto list = Provider.TryGetDownloadList(BundleGroupType::Base | BundleGroupType::Common);
    EXPECT_EQ(list.Names, (Names{"a", "c"}));
    // The size is in thousands of bytes, not in units of 1024.
    EXPECT_FLOAT_EQ(list.Size, static_cast<float>(fs::file_size(Served("a")) + fs::file_size(Served("c"))) / 1000);
    EXPECT_FALSE(Provider.TryGetDownloadList(BundleGroupType::Chapter003));
    // "D" and "d" are one bundle and are listed once. What D needs comes after the names that were
    // asked for.
    EXPECT_EQ(Provider.TryGetDownloadList(Names{"D", "a", "d"}).Names, (Names{"d", "a", "b"}));
    // Leaving out B doesn't leave out D, although D needs it.
    EXPECT_EQ(LoadManager::NeedDownloadNewVersionExcept({"B", ""}).Names, (Names{"a", "c", "d"}));

    EXPECT_TRUE(Download("A"));
    EXPECT_EQ(Provider.GetDownloadProgress(), 0.25f);
    // Fetching only fills the cache. The bundle is opened when an asset from it is first wanted.
    EXPECT_FALSE(BundleManager::Current().IsLoaded("a"));
    EXPECT_EQ(Missing(), (Names{"b", "c", "d"}));
    // With the served file gone, the load below can succeed only from the cache.
    fs::remove(Served("a"));
    EXPECT_EQ(Load<TextAsset>("tables/cards.xml")->Text, "patched");
}

TEST_F(Bundles, HoldAnAssetByTheWholeNamesAtTheEndOfItsPath) {
    ASSERT_TRUE(Init());
    // A path matches from its end and in whole parts: "cards.xml" fits "tables/cards.xml", but
    // "ards.xml" and "ables/cards.xml" cut a part in two. Upper and lower case differ, and the
    // extension is needed.
    const std::pair<const char*, const char*> cases[] = {
        {"cards.xml", "a"}, {"tables/cards.xml", "a"}, {"Assets/ResourcesAB/tables/cards.xml", "a"},
        {"ards.xml", ""},   {"ables/cards.xml", ""},   {"Cards.xml", ""},
        {"cards", ""},      {"Camp.vexo", "c"},        {"", ""}};
    for (const auto& [path, bundle] : cases)
        EXPECT_EQ(LoadManager::TryGetBundleName(path).value_or(""), bundle) << path;
}

TEST_F(Bundles, ReplaceAssetsAndOncePatchedScenesButHideNothingThatIsBuiltIn) {
    const auto before = LoadManager::LoadAsset<Sprite>("cards/1.png");
    ASSERT_TRUE(Init());
    EXPECT_EQ(Load<Sprite>("cards/1.png")->Size.x, 20);
    EXPECT_EQ(Load<Sprite>("ranks/1.png")->Size.x, 30) << "a file of the same name in the same bundle";
    // The load that doesn't wait still gives the sprite it gave before Init, though the waiting
    // load has already brought the newer one.
    EXPECT_EQ(LoadManager::LoadAsset<Sprite>("cards/1.png"), before);
    EXPECT_EQ(Load<TextAsset>("tables/other/unpatched.xml")->Text, "built in");

    bool isPatched = false;
    // Scenes are taken from bundles only once this query says so, unlike the assets above, which
    // are replaced right after Init.
    LoadManager::SetPatchedQuery([&] { return isPatched; });
    Game.Finish(LoadManager::LoadSceneAsync("Camp", false));
    EXPECT_NE(Game.Find("OldFlag"), nullptr);
    isPatched = true;
    Game.Finish(LoadManager::LoadSceneAsync("Camp", false));
    EXPECT_NE(Game.Find("NewFlag"), nullptr);
    EXPECT_NE(Game.Find("Rock"), nullptr) << "what no bundle has is built in";

    // The bundle has to go from memory, from the cache and from the served folder, or one of them
    // would still supply the scene. A patched scene that can't be had then fails and isn't swapped
    // for the built-in one.
    LoadManager::UnloadAllAssetBundles();
    BundleCache().Remove("c");
    fs::remove(Served("c"));
    std::string failed;
    Game.Game.Scenes.OnFailed.Add([&](const std::string& name) { failed = name; });
    Game.Finish(LoadManager::LoadSceneAsync("Camp", false));
    EXPECT_EQ(failed, "Camp");
}

// A bundle's version follows its content, so a rebuild that changes one table makes one bundle due
// again.
TEST_F(Bundles, OfANewerBuildAreFetchedOnlyWhereTheyChanged) {
    ASSERT_TRUE(Init());
    const auto old = Load<TextAsset>("tables/cards.xml");
    for (const auto& name : Missing())
        EXPECT_TRUE(Download(name));
    Foundation::WriteFile(Newer.Path() / "tables/cards.xml", "patched again");
    Build();
    ASSERT_TRUE(Init());
    EXPECT_EQ(Missing(), Names{"a"});
    // The newer text arrives although the asset from the older bundle is still held.
    EXPECT_EQ(Load<TextAsset>("tables/cards.xml")->Text, "patched again");
    // The cache keeps one folder entry per version, so a count of 1 shows that the older one was
    // removed.
    EXPECT_EQ(std::distance(fs::directory_iterator(Game.Data.Path() / "bundle-cache/a"), {}), 1);
}

TEST_F(Bundles, CheckedByCrcAreRecordedAndDroppedWhenItChanges) {
    Game.Write("Framework/Config/KessarinConfig.json", R"({"_useCRC": true})");
    ASSERT_TRUE(Init());
    const std::string archive = *Foundation::ReadFile(Served("a"));
    // The archive of D is well formed in itself, so only a comparison with what the manifest says
    // about A can refuse it.
    Foundation::WriteFile(Served("a"), *Foundation::ReadFile(Served("d")));
    EXPECT_FALSE(Download("a"));
    EXPECT_FALSE(Engine::SettingsStore::Current().Has("a"));
    Foundation::WriteFile(Served("a"), archive);
    EXPECT_TRUE(Download("a"));
    // The CRC is stored as decimal text under the bundle's own name, and only after a download
    // that passed.
    EXPECT_EQ(Engine::SettingsStore::Current().GetText("a"), std::to_string(AssetBundle::CrcOf(archive)));
    EXPECT_EQ(Missing(), (Names{"b", "c", "d"}));

    Foundation::WriteFile(Newer.Path() / "tables/cards.xml", "patched again");
    Build();
    ASSERT_TRUE(Init());
    // A is due again beside the three that were never fetched, and its cached copy is already gone
    // after Init, before any new download.
    EXPECT_EQ(Missing(), (Names{"a", "b", "c", "d"}));
    EXPECT_FALSE(BundleCache().HasAnyVersion("a"));
}

// Both variants answer to the plain name "n". With no preference set hd is chosen. "tiny" comes
// first in the preferences but has no bundle, so the choice falls to sd.
TEST_F(Bundles, ComeInTheVariantThatIsPreferred) {
    Foundation::WriteFile(Newer.Path() / "more/note_hd.txt", "");
    Build(R"({"bundles": {"n.hd": {"content": ["more/*.txt"]}, "n.sd": {"content": ["more/note.txt"]}}})");
    ASSERT_TRUE(Init());
    EXPECT_EQ(LoadManager::NeedDownloadNewVersion("N").Names, Names{"n.hd"});
    KessarinConfig::Instance().SetActiveVariants({"tiny", "sd"});
    EXPECT_EQ(LoadManager::NeedDownloadNewVersion("N").Names, Names{"n.sd"});
}

TEST_F(Bundles, ThatArriveCutOrChangedLeaveTheCacheSoundAndCanBeFetchedAgain) {
    using Damage = std::string (*)(std::string archive);
    // Four kinds of damage: an answer cut short after its headers were made for the full length,
    // one flipped bit at an unchanged length, the archive sent twice, and a complete archive under
    // status 404.
    const Damage damages[] = {
        [](std::string archive) {
            const std::string answer = LocalHttpServer::Ok(archive);
            return answer.substr(0, answer.size() - archive.size() / 2);
        },
        [](std::string archive) { return LocalHttpServer::Ok(archive.replace(60, 1, 1, archive[60] ^ 1)); },
        [](std::string archive) { return LocalHttpServer::Ok(archive + archive); },
        [](std::string archive) { return LocalHttpServer::Ok(archive, 404); },
    };
    // Atomic, because the test changes it while the server's handler may be reading it.
    std::atomic<Damage> damage = nullptr;
    LocalHttpServer server([&](const std::string& request) {
        // "/Android/" is nine characters long, so the name starts right behind it and ends at the
        // next space of the request line.
        const size_t from = request.find("/Android/") + 9;
        const auto archive = Foundation::ReadFile(Served(request.substr(from, request.find(' ', from) - from)));
        return damage ? damage.load()(*archive) : LocalHttpServer::Ok(*archive);
    });
    KessarinConfig::Instance().DownloadMode = AssetBundleDownloadMode::FromDownloadUrl;
    KessarinConfig::Instance().DownloadUrl = server.Address();
    Game.FrameTime = 0;  // the server's time is real
    // Runs while no damage is set, so the manifest arrives whole and just the bundle is spoiled.
    ASSERT_TRUE(Init());
    for (const Damage one : damages) {
        damage = one;
        EXPECT_FALSE(Download("a"));
        // A failed download must leave nothing behind, or the next try would find a broken copy
        // and take it for a finished one.
        EXPECT_FALSE(BundleCache().HasAnyVersion("a"));
        EXPECT_EQ(Provider.GetDownloadProgress(), 0);
    }
    damage = nullptr;
    EXPECT_TRUE(Download("a"));

    // One version of A has been fetched, so the first entry in its folder is the cached archive.
    const fs::path cached = fs::directory_iterator(Game.Data.Path() / "bundle-cache/a")->path();
    Foundation::WriteFile(cached, "rotten");
    // Loading notices that the cached file no longer fits, fetches the bundle again and puts the
    // good copy in its place.
    EXPECT_EQ(Load<TextAsset>("tables/cards.xml")->Text, "patched");
    EXPECT_EQ(Foundation::ReadFile(cached), Foundation::ReadFile(Served("a")));
}

TEST_F(Bundles, WithUnsafeNamesOrWithCodeAreRefused) {
    // Bundle names become paths in the cache, so a name may not climb out of it, start at the root
    // or hold a backslash or a control character.
    for (const char* name : {"../up", "a/../../up", "/root", "back\\slash", "bell\a", ".", ""}) {
        BundleManifest manifest;
        manifest.Bundles[name] = {std::string(64, 'a'), 1};
        Foundation::WriteFile(Served("Android"), manifest.Write().Pack());
        EXPECT_FALSE(Init()) << name;
        EXPECT_EQ(Game.Errors("unsafe name"), 1) << name;
        EXPECT_EQ(Game.Warnings("[KessarinWrapper] Kessarin is not active."), 1);
    }
    // Refusal comes before anything is written, so not even the cache folder has been made.
    EXPECT_FALSE(fs::exists(Game.Data.Path() / "bundle-cache"));

    for (const std::string path : {"../x/y.xml", "x/y.shader"}) {
        std::string archive = AssetBundle{{{"aa/x/y.xml", ""}}}.Pack();
        // Both replacements have ten characters, like "aa/x/y.xml", so lengths noted in the
        // archive still fit and the path alone is what Unpack can object to.
        for (size_t at; (at = archive.find("aa/x/y.xml")) != archive.npos;)
            archive.replace(at, path.size(), path);
        EXPECT_THROW(AssetBundle::Unpack(archive), BundleError) << path;
    }

    Build();
    auto manifest = BundleManifest::Read(AssetBundle::Unpack(*Foundation::ReadFile(Served("Android"))));
    const std::string outside = AssetBundle{{{"tables/cards.xml", "smuggled"}}}.Pack();
    // Hash and size are made to agree with the changed archive, so the download itself raises no
    // objection. Its entry lacks the "Assets/ResourcesAB/" folder, and the load falls back to the
    // built-in table.
    manifest.Bundles["a"] = {AssetBundle::HashOf(outside), outside.size()};
    Foundation::WriteFile(Served("a"), outside);
    Foundation::WriteFile(Served("Android"), manifest.Write().Pack());
    ASSERT_TRUE(Init());
    EXPECT_EQ(Load<TextAsset>("tables/cards.xml")->Text, "built in");
    EXPECT_FALSE(Download("../a"));
}

TEST_F(Bundles, AreNotBuiltFromARecipeThatDoesNotFit) {
    // In order: a pattern that matches no file, a needed bundle that doesn't exist, an unknown
    // group, a name that leaves the folder, and one file claimed by two bundles.
    for (const char* recipe : {R"({"bundles": {"a": {"content": ["nothing/*.xml"]}}})",
                               R"({"bundles": {"a": {"content": ["more/*.txt"], "needs": ["b"]}}})",
                               R"({"bundles": {"a": {"content": ["more/*.txt"], "groups": ["Best"]}}})",
                               R"({"bundles": {"../a": {"content": ["more/*.txt"]}}})",
                               R"({"bundles": {"a": {"content": ["more/*.txt"]}, "b": {"content": ["more/*.txt"]}}})"})
        EXPECT_THROW(Build(recipe), BundleError) << recipe;
}

TEST_F(Bundles, SystemEndsItsInitialisationWhateverBecomesOfThoseWhoAsked) {
    KessarinConfig::Instance().SetOutputPath(Output.Path());
    std::string heard;
    // Without bundles the wrapper counts as initialised at once and reports "-" from its
    // constructor.
    KessarinWrapper idle(false, [&](bool isActive) { heard += isActive ? '+' : '-'; });
    EXPECT_TRUE(idle.IsInitialized());
    KessarinWrapper system(true, [&](bool isActive) { heard += isActive ? '+' : '-'; });
    EXPECT_FALSE(system.IsInitialized() || system.IsSystemVersionChanged());
    Game.Finish(system.RefreshSystem([&](bool isActive) { heard += isActive ? 'R' : 'r'; }));
    // The constructor's listener hears the result before the one passed to RefreshSystem.
    EXPECT_EQ(heard, "-+R");
    EXPECT_TRUE(system.IsSystemVersionChanged());
    system.UpdateSystemVersionCache();
    // The 7 is the recipe's version. Once it is stored, a later refresh of the same build no
    // longer counts as a change.
    EXPECT_EQ(Engine::SettingsStore::Current().GetInt("AssetBundleManifestHashCode"), 7);

    LoadManager::StartRoutine(system.RefreshSystem([](bool) { ADD_FAILURE(); }));
    // Stops the routine that asked, so its callback must not run, yet the initialisation it
    // started still has to finish within the frames below.
    LoadManager::StopAll();
    Game.Frame(5);
    EXPECT_TRUE(system.IsInitialized() && system.IsAssetBundleActive());
    EXPECT_FALSE(system.IsSystemVersionChanged());
}

TEST(BundleDataProvider, FailsAtOnceWithoutABundleSystem) {
    AssetsGame game({{"Framework/Config/LoadConfig.json", R"({"BundleMode": "BundleManager"})"}});
    BundleDataProvider provider;
    // Left empty until the callback runs, so the comparison with false also fails if nobody was
    // told.
    std::optional<bool> result;
    // Zero frames: the answer comes while the routine is being started, and nobody waits for a
    // system that isn't there.
    EXPECT_EQ(game.Finish(provider.Init([&](bool success) { result = success; })), 0);
    EXPECT_EQ(result, false);
}

TEST(TutorialDataProvider, TakesAFreshInstallationAsFinishedButNotALostStatus) {
    using namespace Gameplay::Halvane::Tutorial;
    AssetsGame game;
    TutorialDataProvider provider;
    std::pair<bool, TutorialStep> answer;
    const auto query = [&] { return game.Finish(provider.QueryStepStatus([&](auto... told) { answer = {told...}; })); };
    // The first query finds no status, takes one frame and stores Finish as 8. With a status
    // stored, the later query answers within the start.
    EXPECT_EQ(query(), 1);
    EXPECT_EQ(answer, std::pair(true, TutorialStep::Finish));
    EXPECT_EQ(Engine::SettingsStore::Current().GetInt("TutorialStatus"), 8);
    game.Finish(provider.UpdateStepStatus(TutorialStep::Step02, nullptr));
    EXPECT_EQ(query(), 0);
    EXPECT_EQ(answer, std::pair(true, TutorialStep::Step02));
    // A status that vanishes after it was once stored isn't taken for a fresh installation, so the
    // query fails instead of skipping the tutorial.
    Engine::SettingsStore::Current().Delete("TutorialStatus");
    query();
    EXPECT_EQ(answer, std::pair(false, TutorialStep::Invalid));
}

}  // namespace BundleTest
}  // namespace Tavro::Framework::LoadSystem
