/*
 * Checks how assets are loaded and kept: the load manager with its ordered sources and shared
 * loads, the helper for screens, the registration of a bundle system, and the asset pools. A
 * request returns a handle, and frames of the game bring it to its end, so the tests look at
 * handles before and after a Frame. Files are written into the content of the AssetsGame, often
 * with telling texts such as "old" and "new", so that the text received shows which source or
 * which moment it came from.
 */
#include "assets/loading/load_manager.h"

#include <latch>

#include "assets/loading/asset_manager.h"
#include "assets_game.h"
#include "engine/content/text_asset.h"
#include "engine/content/workers.h"
#include "engine/render/renderer.h"
#include "framework/load_ui_scene_helper.h"
#include "framework/singleton.h"

namespace Tavro::Framework::LoadSystem {
namespace LoadManagerTest {

using Engine::Sprite;
using Engine::TextAsset;

// Answers "none" both for a handle without an asset and for an asset of another type, so a
// comparison fails readably instead of reading through null.
std::string TextOf(const AsyncAssetHandle& handle) {
    const auto text = handle->Asset.As<TextAsset>();
    return text ? text->Text : "none";
}

TEST(LoadManager, TriesItsSourcesInOrderAndNeverEndsInTheFrameThatAsks) {
    // The same name exists in two places with different texts, which shows the source that won.
    // The third file is there for the first source to miss, and has dots in both folder and name
    // that must not be taken for the start of an extension.
    AssetsGame game({{"both.xml", "plain"}, {"Resources/ResourcesAB/both.xml", "second"}, {"a.b/one.x.bytes", "one"}});
    const auto both = LoadManager::LoadAssetAsync<TextAsset>("both.xml");
    // Backslashes are accepted in place of slashes.
    const auto one = LoadManager::LoadAssetAsync<TextAsset>("a.b\\one.x.bytes");
    EXPECT_FALSE(both->IsDone() || one->IsDone());
    game.Frame();
    EXPECT_EQ(TextOf(both), "second");
    EXPECT_EQ(TextOf(one), "one");
    EXPECT_EQ(LoadManager::LoadAsset<TextAsset>("both.xml")->Text, "plain") << "knows the built-in content only";

    // From here bundles come first. There is no bundle system, so that source warns once and the
    // load passes on to the next.
    LoadManager::ChangeLoadAssetDelegate({LoadSequenceType::AssetBundle, LoadSequenceType::Resources});
    const auto again = LoadManager::LoadAssetAsync<TextAsset>("both.xml");
    game.Frame();
    EXPECT_EQ(TextOf(again), "plain");
    EXPECT_EQ(game.Warnings("[LoadManager.LoadAssetFromAssetBundle] Using null bundle system."), 1);

    LoadManager::ChangeLoadAssetDelegate({LoadSequenceType::None});
    int nones = 0;
    // With no source to ask there is nothing to wait for: the handle is done on return, and the
    // callback still runs once, with an empty asset.
    EXPECT_TRUE(LoadManager::LoadAssetAsync<TextAsset>("both.xml", [&](const AnyAsset& a) { nones += !a; })->IsDone());
    EXPECT_EQ(nones, 1);
}

TEST(LoadManager, SharesOneLoadAmongThoseWhoStillWaitForIt) {
    AssetsGame game({{"a.xml", "text"}});
    std::string heard;
    const auto ask = [&](char who, std::type_index type = typeid(TextAsset)) {
        // The letter is captured by value because the parameter is gone by the time the load ends.
        return LoadManager::LoadAssetAsync("a.xml", type, [&heard, who](const AnyAsset&) { heard += who; });
    };
    const auto first = ask('1'), withdrawn = ask('2');
    // Stands between two other listeners: its exception must reach the console without keeping the
    // later one from being called.
    LoadManager::LoadAssetAsync<TextAsset>("a.xml", [](const AnyAsset&) { throw std::runtime_error("careless"); });
    // Loads are shared by path, so a request for another type joins the one under way and receives
    // the same text asset.
    const auto ofOtherType = ask('3', typeid(Sprite));
    withdrawn->Dispose();
    game.Frame();
    EXPECT_EQ(heard, "13");
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Exception, "careless"), 1);
    EXPECT_EQ(first->Asset, ofOtherType->Asset);
    EXPECT_FALSE(withdrawn->IsDone());

    // The only one waiting withdraws, which pauses the load. Its callback must stay silent, and
    // request 5 finds the load far enough along to end at once, without a frame in between.
    ask('4')->Dispose();
    game.Frame(3);
    EXPECT_EQ(TextOf(ask('5')), "text") << "a paused load goes on where it stood";
    EXPECT_EQ(heard, "135");
}

TEST(LoadManager, StopAllEndsTheLoadsAndNothingElse) {
    AssetsGame game({{"a.xml", "text"}});
    const auto dropped = LoadManager::LoadAssetAsync<TextAsset>("a.xml");
    const auto other = SingletonHost::StartRoutine([]() -> Engine::Routine { co_await Engine::NextFrame(); }());
    LoadManager::StopAll();
    // Must start a load of its own; joining the dropped one of the same path would leave it
    // waiting for good.
    const auto fresh = LoadManager::LoadAssetAsync<TextAsset>("a.xml");
    game.Frame(2);
    EXPECT_FALSE(dropped->IsDone());
    EXPECT_EQ(TextOf(fresh), "text");
    EXPECT_TRUE(other.IsDone());
    // Withdrawing from a load that StopAll has already dropped must be tolerated.
    dropped->Dispose();
}

TEST(LoadManager, DecodesWhatATemplateOrSceneNamesBeforeTheFrameThatBuildsIt) {
    // The tent's picture is two steps away: the scene names a template, and the template names the
    // picture. Both steps have to be followed before the scene is built.
    AssetsGame game({{"things/flag.json", R"({"SpriteRenderer": {"sprite": "art/flag"}})"},
                     {"Scenes/Camp.json", R"([{"template": "things/tent", "name": "Tent"}])"},
                     {"things/tent.json", R"({"SpriteRenderer": {"sprite": "art/tent"}})"}});
    WritePicture(game.Content.Path() / "art/flag.png", 8);
    WritePicture(game.Content.Path() / "art/tent.png", 8);
    const auto flag = LoadManager::LoadAssetAsync<Engine::Template>("things/flag.prefab");
    std::vector<float> progress;
    game.Game.Routines.Start(
        LoadManager::LoadSceneAsync("Camp", false, [&](const std::string&, float part) { progress.push_back(part); }));

    // The workers take their jobs in order, so once each stands at a later one, the pictures have been read.
    std::latch allThere(Engine::Workers::Current().Count());
    std::vector<std::shared_ptr<const Engine::Job>> jobs;
    // One job for each worker. A job blocks in the latch until all have arrived, so no worker can
    // take two of them and leave another still busy with a picture.
    for (int i = 0; i < Engine::Workers::Current().Count(); ++i)
        jobs.push_back(Engine::Workers::Current().Start([&] { allThere.arrive_and_wait(); }));
    for (const auto& job : jobs)
        ASSERT_TRUE(job->IsDone());
    // With the files gone, the coming frame has to build from what the workers have already read.
    std::filesystem::remove_all(game.Content.Path() / "art");

    game.Frame();
    EXPECT_TRUE(flag->Asset);
    EXPECT_NE(game.Find("Tent"), nullptr);
    // The callback hears the start and the end once each, and nothing in between.
    EXPECT_EQ(progress, (std::vector<float>{0, 1}));
}

TEST(LoadManager, ReportsABrokenPictureAndGoesOn) {
    AssetsGame game({{"torn.png", "no picture"}});
    const auto torn = LoadManager::LoadAssetAsync<Sprite>("torn.png");
    game.Frame();
    EXPECT_TRUE(torn->IsDone());
    EXPECT_FALSE(torn->Asset);
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Exception, "torn.png is no picture"), 1);
}

// Tries both ways to fail: a scene that exists but cannot be built, and one that is missing. After
// either, the helper must forget the attempt, or the second request would be taken for one that is
// still loading.
TEST(LoadUISceneHelper, LoadsAScreenAgainThatFailedToLoad) {
    using namespace Gameplay::Core::LoadUISceneSystem;
    for (const bool isMissing : {false, true}) {
        AssetsGame game;
        if (!isMissing) game.Write("Scenes/Shop.json", R"([{"Nonsense": {}}])");
        std::string heard;
        LoadUISceneHelper::GetUISceneInstance<IUIScene>("Shop", [&](IUIScene*) { heard += "first"; });
        game.Frame(2);
        // The first kind of failure raises an exception and the second logs an error, so the sum
        // is 1 in both rounds.
        EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Exception) + game.Errors("There is no scene"), 1);

        game.Write("Scenes/Shop.json", R"([{"UIScene": {}}])");
        LoadUISceneHelper::GetUISceneInstance<IUIScene>("Shop", [&](IUIScene*) { heard += "second"; });
        game.Frame(2);
        // The callback of the failed request is dropped; it does not run when the later one
        // succeeds.
        EXPECT_EQ(heard, "second");
        EXPECT_EQ(game.Warnings("is loading"), 0);
    }
}

TEST(BundleSystemFactory, TakesOneWholeRegistration) {
    Engine::HeadlessGame game;
    const auto creator = [](bool, ActiveCallback) { return nullptr; };
    const auto releasor = [](IBundleSystem&) {};
    EXPECT_FALSE(BundleSystemFactory::Init(nullptr, releasor));
    EXPECT_FALSE(BundleSystemFactory::Init(creator, nullptr));
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Error, "Given null creator for BundleSystemFactory"), 1);
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Error, "Given null releasor for BundleSystemFactory"), 1);
    // The two half registrations above must have left nothing behind, so there is still no creator
    // to call.
    EXPECT_FALSE(LoadManager::InitBundleSystem(true));
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Warning, "Bundle system create delegate is null."), 1);
    EXPECT_TRUE(BundleSystemFactory::Init(creator, releasor));
    EXPECT_FALSE(BundleSystemFactory::Init(creator, releasor));
}

TEST(AssetManager, KeepsWhatWasLoadedAndWhatWasMissing) {
    AssetsGame game({{"a.xml", "old"}});
    AssetManager::CreatePool("Level", AssetPoolType::Level);
    AssetManager::CreatePool("Kept", AssetPoolType::Custom);
    // The name alone decides; asking for another type does not make it free.
    EXPECT_THROW(AssetManager::CreatePool("Kept", AssetPoolType::Level), std::logic_error);
    EXPECT_THROW(AssetManager::GetAsset<TextAsset>("a.xml", "Nowhere"), std::logic_error);

    AssetManager::GetAssetAsync<TextAsset>("a.xml", "Level");
    // The miss is remembered as well, which the check after the file has been written relies on.
    EXPECT_FALSE(AssetManager::GetAsset<TextAsset>("b.xml", "Level"));
    game.Frame();
    // Changes the files behind the pool's back: a.xml must go on giving "old", and b.xml must go
    // on missing.
    game.Write("a.xml", "new");
    game.Write("b.xml", "late");
    std::string heard;
    EXPECT_TRUE(AssetManager::GetAssetAsync<TextAsset>("a.xml", "Level", [&](auto a) { heard = a->Text; })->IsDone());
    EXPECT_EQ(heard, "old");
    EXPECT_FALSE(AssetManager::GetAsset<TextAsset>("b.xml", "Level"));

    EXPECT_FALSE(AssetManager::MoveTo("c.xml", "Level", "Kept"));
    EXPECT_TRUE(AssetManager::MoveTo("a.xml", "Level", "Kept"));
    // Clearing also forgets the remembered miss, so b.xml is now found, while a.xml has been moved
    // out in time and survives.
    AssetManager::ClearLevelPool();
    EXPECT_EQ(AssetManager::GetAsset<TextAsset>("b.xml", "Level")->Text, "late");
    EXPECT_EQ(AssetManager::GetPath(AssetManager::GetAsset<TextAsset>("a.xml", "Kept"), "Kept"), "a.xml");
    EXPECT_TRUE(AssetManager::Remove("a.xml", "Kept"));
    EXPECT_EQ(AssetManager::GetAsset<TextAsset>("a.xml", "")->Text, "new");
}

TEST(AssetManager, DropsWhatNobodyAskedForWithinTheCacheTime) {
    AssetsGame game({{"used.xml", ""}, {"idle.xml", ""}});
    AssetManager::CreatePool("Short", AssetPoolType::Custom, 10);
    AssetManager::GetAsset<TextAsset>("used.xml", "Short");
    // Held weakly, since a shared pointer in the test would keep the asset alive whatever the pool
    // does.
    const std::weak_ptr idle = AssetManager::GetAsset<TextAsset>("idle.xml", "Short");
    game.Run(9.5);
    AssetManager::GetAsset<TextAsset>("used.xml", "Short");
    EXPECT_FALSE(idle.expired());
    // At 11.5 seconds idle.xml has gone unasked for 11.5, over its 10, but used.xml for only 2.
    game.Run(2);
    EXPECT_TRUE(idle.expired());
    EXPECT_TRUE(AssetManager::Contains("used.xml", "Short"));
    // Now at 21 seconds, used.xml was last asked for at 9.5 and is dropped. Had the Contains call
    // at 11.5 counted as asking, it would be only 9.5 seconds old and still there.
    game.Run(9.5);
    EXPECT_FALSE(AssetManager::Contains("used.xml", "Short"));
}

}  // namespace LoadManagerTest
}  // namespace Tavro::Framework::LoadSystem
