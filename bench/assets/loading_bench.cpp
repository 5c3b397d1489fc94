#include <benchmark/benchmark.h>

#include <ctime>
#include <fstream>
#include <thread>

#include "app/game_types.h"
#include "assets/factories/preloaders.h"
#include "assets/loading/load_manager.h"
#include "assets/pools/game_object_manager.h"
#include "support/paths.h"

namespace Tavro::Gameplay {
namespace {

using Engine::Game;
using Framework::GameObjectManager;
using Framework::LoadSystem::LoadManager;
using Names = std::vector<std::string>;
using Stopwatch = std::chrono::steady_clock;

void SetUp(Game& game) {
    RegisterGameTypes(game.Types);
    game.Content.AddRoot(BinaryDir() / "content");
}

double MillisecondsOf(const std::function<void()>& work) {
    const auto start = Stopwatch::now();
    work();
    return std::chrono::duration<double, std::milli>(Stopwatch::now() - start).count();
}

/// What this thread alone has worked: unlike the whole, it hardly depends on what else the machine does.
double ThreadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

/// How long this thread has stood in line for a core that others held; 0 where the system doesn't say.
double QueuedMilliseconds() {
    double running = 0, queued = 0;
    std::ifstream("/proc/thread-self/schedstat") >> running >> queued;
    return queued * 1e-6;
}

/// The pictures of all cards, and then of puppets and heads.
Names HundredPictures(const Game& game) {
    Names paths;
    for (const std::string folder : {"sprites/cards/", "sprites/characters/", "sprites/heads/"}) {
        for (const auto& name : game.Content.List(folder, ".png"))
            paths.push_back(folder + name);
    }
    paths.resize(100);
    return paths;
}

Names TwentySevenModels(const Game& game) {
    Names names = game.Content.List("models", ".json");
    std::erase_if(names, [](const std::string& name) { return name.starts_with("symbol"); });
    names.resize(27);
    return names;
}

Engine::Routine ChangeScene(Names pictures, Names models) {
    co_await LoadManager::LoadSceneAsync("BattleArt_Meadow", /*isAdditive=*/false);
    co_await ResourceFactory::AsyncSpawnAsset<Engine::Sprite>(pictures, FileNameType::Png, ResourcePoolType::Scene);
    co_await PrefabSystem::PrefabPreloader::PreloadPrefabs(PrefabSystem::PrefabType::Model, 1, models);
}

/// An arena, 100 pictures and 27 models, at 60 frames a second and without drawing. "longest_ms" is the longest frame,
/// "longest_unqueued_ms" the same without its waits for a core, "longest_main_ms" the most that the main thread has
/// worked in one, "at_once_ms" the same loads in a single frame.
void SceneChange(benchmark::State& state) {
    double longest = 0, longestUnqueued = 0, longestMain = 0, atOnce = 0;
    for (auto _ : state) {
        Game game;
        SetUp(game);
        const Names pictures = HundredPictures(game), models = TwentySevenModels(game);
        const auto change = ChangeScene(pictures, models);
        while (!change.IsDone()) {
            const auto next = Stopwatch::now() + std::chrono::microseconds(16'667);
            const double before = ThreadMilliseconds(), queuedBefore = QueuedMilliseconds();
            const double frame = MillisecondsOf([&] {
                game.Routines.Start(change);
                game.Frame();
            });
            longest = std::max(longest, frame);
            longestUnqueued = std::max(longestUnqueued, frame - (QueuedMilliseconds() - queuedBefore));
            longestMain = std::max(longestMain, ThreadMilliseconds() - before);
            std::this_thread::sleep_until(next);
        }
    }
    Game game;
    SetUp(game);
    const Names pictures = HundredPictures(game), models = TwentySevenModels(game);
    atOnce = MillisecondsOf([&] {
        for (const auto& path : pictures)
            ResourceFactory::SpawnAsset<Engine::Sprite>(path, FileNameType::Png, ResourcePoolType::Scene);
        for (const auto& name : models)
            PrefabSystem::PrefabFactory::SpawnPrefab<Engine::SceneObject>("models/" + name);
    });
    state.counters = {{"longest_ms", longest},
                      {"longest_unqueued_ms", longestUnqueued},
                      {"longest_main_ms", longestMain},
                      {"at_once_ms", atOnce}};
}
BENCHMARK(SceneChange)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

/// Forty units' models from a warm pool, against forty clones; the way back is not counted. "of_a_clone" is the ratio.
void WarmSpawn(benchmark::State& state) {
    Game game;
    SetUp(game);
    const auto model = LoadManager::LoadAsset<Engine::Template>("models/lantern_guard");
    constexpr int count = 40;
    const std::string pool = "Bench";
    GameObjectManager::CreatePool(model, pool, {.Amount = count});
    double spawning = 0, cloning = 0;
    for (auto _ : state) {
        std::array<Engine::SceneObject*, count> made;
        const double start = ThreadMilliseconds();
        for (auto& instance : made)
            instance = GameObjectManager::Spawn(model, pool);
        const double spawned = ThreadMilliseconds();
        for (auto& instance : made)
            instance = model->Clone();
        cloning += ThreadMilliseconds() - spawned;
        spawning += spawned - start;

        GameObjectManager::DespawnAll(pool);
        for (auto* clone : made)
            clone->Destroy();
        game.Frame();
    }
    const double spawns = static_cast<double>(state.iterations()) * count;
    state.counters = {{"spawn_us", spawning * 1e3 / spawns},
                      {"clone_us", cloning * 1e3 / spawns},
                      {"of_a_clone", spawning / cloning}};
}
BENCHMARK(WarmSpawn)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tavro::Gameplay
