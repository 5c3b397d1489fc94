/*
 * Plays the bundle steps of the game flow against a scripted bundle system. A test sets which
 * downloads fail, the reported size and whether the patch was replaced, then starts a flow with
 * the steps in question. Attempts are written to the diary, so its text shows order, repetition
 * and what was not asked for. The tests answer the dialogs by confirming or cancelling and watch
 * which state the flow reaches.
 */
#include <map>

#include "assets/loading/load_manager.h"
#include "flow/bundles/bundle_check.h"
#include "flow/machine/game_flow_config.h"
#include "tests/flow/flow_rig.h"

namespace Tavro {
namespace {

using namespace Framework::LoadSystem;
using Engine::Routine;
using Gameplay::Core::GameFlow;

/// Everything is out of date until it has been downloaded; downloads go into the diary, and can be told to fail.
struct ScriptedBundles : IBundleSystem {
    // Kept as a system of the running game, so a test can fill it before the bundle system is
    // created, and the next game starts with a fresh one.
    struct Script {
        // Holds how many more attempts fail for a name. A name not listed is inserted with 0 and
        // succeeds: with 1 the first attempt finds 1 and fails, the second finds 0 and succeeds.
        std::map<std::string, int> Failures;  // "" is the refresh
        float Size = 0;
        bool IsReplaced = false;  // by another patch
    };
    static Script& Told() { return Engine::Game::Current().System<Script>(); }

    Routine DownloadAssetBundleAsync(std::string name, bool, BundleCallback onFinish) override {
        // Noted before the wait and the verdict, so failed attempts show up in the diary as well.
        Diary::Current().push_back(name);
        co_await Engine::Seconds(0.1f);
        // Stays null on failure. On success it shares ownership of a dummy int but points at this
        // object, so it is merely non-null and must not be dereferenced.
        std::shared_ptr<const AssetBundle> bundle;
        // The steps only ask whether there is one.
        if (Told().Failures[name]-- <= 0) bundle = {std::make_shared<int>(), reinterpret_cast<AssetBundle*>(this)};
        // Awaited, so the download does not count as over until its callback has run to the end.
        if (onFinish) co_await onFinish(name, bundle);
    }
    Routine RefreshSystem(ActiveCallback onFinish) override {
        Diary::Current().push_back("refresh");
        onFinish(Told().Failures[""]-- <= 0);
        co_return;
    }
    Routine CheckManifest(bool* isOutdated) override {
        *isOutdated = Told().IsReplaced;
        co_return;
    }
    // Reports all the names asked about as outdated, with the scripted size whatever they are.
    DownloadList NeedDownloadNewVersion(const std::vector<std::string>& names) override { return {names, Told().Size}; }

    bool IsInitialized() const override { return true; }
    bool IsAssetBundleActive() const override { return true; }
    bool IsSystemVersionChanged() const override { return false; }
    Routine LoadAssetAsync(std::string, std::type_index, Framework::AsyncAssetHandle) override { co_return; }
    Routine LoadSceneAsync(std::string, bool, SceneProgressCallback) override { co_return; }
    void UpdateSystemVersionCache() override {}
    void UnloadAssetBundle(const std::string&) override {}
    void UnloadAllAssetBundles() override {}
    std::optional<std::string> TryGetBundleName(const std::string&) const override { return std::nullopt; }
    std::optional<BundlesInfo> TryGetBundlesInfo() const override { return std::nullopt; }
    DownloadList NeedDownloadNewVersion(const std::string&) override { return {}; }
    DownloadList NeedDownloadNewVersionExcept(const std::vector<std::string>&) override { return {}; }
    void Dispose() override {}
};

struct BundleStepsTest : testing::Test {
    FlowRig Game;

    // The lists and the factory are in place before StartFlow, which already runs the first frame
    // of the flow. The argument is the inside of the flow's "states" object, without its braces.
    void Start(const std::string& states) {
        Game.Game.Content.Provide("AssetBundles/Config/FirstBundleListConfig.json",
                                  R"({"BundleList": ["a", "b", "c"]})");
        Game.Game.Content.Provide("Framework/Config/LoadConfig.json", R"({"LoadSequence": ["Resources"]})");
        BundleSystemFactory::Init([](bool, ActiveCallback) { return std::make_shared<ScriptedBundles>(); },
                                  [](IBundleSystem&) {});
        Game.StartFlow(states);
        Gameplay::Core::GameFlowConfig::Instance().SkipAssetBundle = false;
    }
    // Wraps the helpers, given as the elements of a JSON array, into one state called "Steps";
    // they run in the order written.
    void StartWithSteps(const std::string& steps) {
        Start(R"("Steps": {"GameDataLoadEvent": {"_gameDataLoaderHelpers": [)" + steps + "]}}");
    }
};

TEST_F(BundleStepsTest, ADeclinedDownloadCutsThePassAndStartsOver) {
    ScriptedBundles::Told().Size = 1234567;
    StartWithSteps(R"({"PreloadBundleCheckHelper": {}}, {"PreloadBundleLoaderHelper": {}})");
    FlowRig::Flow().SetBool(GameFlow::SkipBundlePreload, true);
    // The size is divided by 1000 and shown with two decimals and a thousands separator: 1234567
    // becomes 1,234.57.
    ASSERT_TRUE(Game.RunUntilText("1,234.57"));
    Game.Cancel();
    ASSERT_TRUE(Game.RunUntilState("Again"));
    // The flag was set before the check ran and must still be set after the player has declined.
    EXPECT_TRUE(FlowRig::Flow().GetBool(GameFlow::SkipBundlePreload));
    // Nothing was fetched: the decline also kept the loader step behind the check from running.
    EXPECT_EQ(Diary::Take(), "");
}

TEST_F(BundleStepsTest, ABundleThatFailsIsToldOfAndAskedForAgainAndNeverCounted) {
    // "own" fails once and "b" twice; the other names succeed at the first attempt.
    ScriptedBundles::Told() = {.Failures = {{"own", 1}, {"b", 2}}, .Size = 2500};
    StartWithSteps(R"({"BundleSystemInitialHelper": {}}, {"ConfigBundleLoaderHelper": {"DownloadList": ["own"]}},
                      {"PreloadBundleCheckHelper": {}}, {"PreloadBundleLoaderHelper": {}})");
    // A failure in the configuration list has its own message, and confirming it fetches "own" a
    // second time.
    ASSERT_TRUE(Game.RunUntilText("Error/BundleLoading/CantLoadBundleList"));
    Game.Confirm();
    ASSERT_TRUE(Game.RunUntilText("2.50"));
    Game.Confirm();
    for (int failure = 0; failure < 2; ++failure) {
        ASSERT_TRUE(Game.RunUntilText("\"b\""));
        // "a" is the one bundle counted so far. The count must stay at 1 through both failures of
        // "b", or progress would run ahead of what has arrived.
        EXPECT_EQ(LoadManager::CurrentBundle(), 1);
        Game.Confirm();
    }
    ASSERT_TRUE(Game.RunUntilSettled("Steps"));
    // Each confirmation repeats just the failed bundle: "a" is not fetched again, and "c" waits
    // until the third attempt at "b" succeeds.
    EXPECT_EQ(Diary::Take(), "own own a b b b c");
    EXPECT_FALSE(FlowRig::Flow().GetBool(GameFlow::SkipBundlePreload));
}

TEST_F(BundleStepsTest, APatchThatIsReplacedWhileItIsFetchedStartsOver) {
    ScriptedBundles::Told() = {.Failures = {{"b", 1}}, .IsReplaced = true};
    StartWithSteps(R"({"BundleSystemInitialHelper": {}}, {"PreloadBundleLoaderHelper": {}})");
    // With the manifest outdated, the failure of "b" leads back to the start instead of to a
    // question about trying again, and "c" is no longer asked for.
    ASSERT_TRUE(Game.RunUntilState("Again"));
    EXPECT_EQ(Diary::Take(), "a b");
}

TEST_F(BundleStepsTest, AnAgentDownloadsItsListInOrderWhateverFails) {
    ScriptedBundles::Told().Failures = {{"a", 1}};
    Start(R"("Idle": {})");
    Game.Build(R"([{"DownloadAgent": {"LoadObjects": ["a", "b"]}}])");
    const auto* agent = Game.Game.Scenes.FindFirst<Gameplay::Core::DownloadAgent>();
    // The agent reaches full progress although "a" failed; unlike the steps it neither repeats the
    // download nor stops there.
    ASSERT_TRUE(Game.RunUntil([&] { return agent->Progress() == 1; }));
    EXPECT_EQ(Diary::Take(), "a b");
}

TEST_F(BundleStepsTest, TheSilentCheckPausesBetweenItsAttempts) {
    // The refresh and the bundle "scene_0" fail once each, so both kinds of attempt have to be
    // repeated.
    ScriptedBundles::Told().Failures = {{"", 1}, {"scene_0", 1}};
    Start(R"("Check": {"BundleCheckEvent": {}, "transitions": [{"to": "Again", "when": "IsFinished"}]})");
    // The refresh fails at the start and is not repeated within these 0.9 s.
    Game.Run(0.9);
    EXPECT_EQ(Diary::Take(), "refresh");
    Game.Run(1);
    // Taking the diary empties it, so this holds only the second refresh, now successful, and the
    // first, failing attempt at the bundle. Its repetition comes after another pause.
    EXPECT_EQ(Diary::Take(), "refresh scene_0");
    ASSERT_TRUE(Game.RunUntilState("Again"));
    EXPECT_EQ(Diary::Take(), "scene_0");
}

}  // namespace
}  // namespace Tavro
