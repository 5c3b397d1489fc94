/*
 * Drives the static pool manager through reuse, scene changes, queued spawns, preloading, culling,
 * limits and the mode without pools. The tests build an AssetsGame first, load templates through
 * the load manager and then address the manager by pool name. Queued and delayed work moves on in
 * the game's frames, so a check before a Frame or Run and one after it tell what happens at once
 * from what has to wait. The Pawn component notes how often and where it was enabled, which shows
 * the order of placing and enabling.
 */
#include "assets/pools/game_object_manager.h"

#include "assets/loading/load_manager.h"
#include "assets_game.h"
#include "framework/singleton.h"

namespace Tavro::Framework {
namespace GameObjectManagerTest {

using Engine::Ref;
using Engine::SceneObject;
using Engine::Vec3;
using Pools = GameObjectManager;

Prefab Load(const std::string& path) { return LoadSystem::LoadManager::LoadAsset<Engine::Template>(path); }

// Runs a frame after asking for the scene, so that callers can check the effects of the change
// right after the call.
void ChangeScene(AssetsGame& game) {
    game.Game.Scenes.Load("Empty");
    game.Frame();
}

TEST(GameObjectManager, ReusesAnInstanceAndPlacesItBeforeItIsEnabled) {
    AssetsGame game({{"things/twin.json", R"({"name": "Pawn"})"}});
    SceneObject* holder = SceneObject::Create("Holder");
    holder->SetPosition({5, 0, 0});
    const Prefab pawn = Load("things/pawn");
    // The position counts in the world: the holder stands at x = 5, yet the pawn is enabled at (1,
    // 2, 3) and not at (6, 2, 3).
    SceneObject* first = Pools::Spawn(pawn, "Field", Vec3(1, 2, 3), {1, 0, 0, 0}, holder);
    EXPECT_EQ(first->Parent(), holder);
    EXPECT_EQ(first->Get<Pawn>()->EnabledAt, Vec3(1, 2, 3));
    EXPECT_EQ(Pools::GetPrefab(first, "Field"), pawn);

    Pools::Despawn(first, "Other");
    EXPECT_TRUE(first->IsActive());
    Pools::Despawn(first, "Field");
    // Handing the same instance back twice must not enter it twice, or two later spawns could
    // share it; the count below stays 1.
    Pools::Despawn(first, "Field");
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(first->Parent(), Pools::GetPoolObject("Field"));
    EXPECT_EQ(Pools::CountDespawned(pawn, "Field"), 1);

    // Both templates are named Pawn, but the twin has no Pawn component. A pool that matched by
    // name alone would hand out the idle first instance here.
    EXPECT_EQ(Pools::Spawn(Load("things/twin"), "Field")->Get<Pawn>(), nullptr) << "another template of the same name";
    EXPECT_EQ(Pools::Spawn("Pawn", "Field"), first);
    EXPECT_EQ(first->Get<Pawn>()->Enabled, 2);
    // A spawn without a position puts the instance at the origin and does not leave it where it
    // last stood.
    EXPECT_EQ(first->Get<Pawn>()->EnabledAt, Vec3(0));
    first->DestroyNow();
    EXPECT_EQ(Pools::CountTotal(pawn, "Field"), 0);

    EXPECT_EQ(Pools::Spawn("Unknown", "Field"), nullptr);
    EXPECT_EQ(game.Errors("Unable to Spawn by a null Prefab."), 1);
    // The space separates two names, so this one call makes two pools.
    Pools::CreatePool("Sky Props");
    EXPECT_EQ(Pools::ListOfSpawnPools(), (Pools::Names{"Application", "Field", "Sky", "Props"}));
}

/// Hands an instance back when it ends, as a unit does with its model.
class Borrower : public Engine::Component {
public:
    Ref<SceneObject> Borrowed;

private:
    // Runs when the scene change destroys the unit, while the Field pool is going as well; the
    // error count of 0 at the end of the test covers this call.
    void OnDestroy() override { Pools::Despawn(Borrowed.Get(), "Field"); }
};

TEST(GameObjectManager, LetsAPoolGoWithItsSceneUnlessItIsKept) {
    AssetsGame game;
    ChangeScene(game);
    const Prefab pawn = Load("things/pawn"), rock = Load("things/rock");
    SceneObject* unit = SceneObject::Create("Unit");
    unit->AddComponent<Borrower>()->Borrowed = Pools::Spawn(pawn, "Field", unit);
    Pools::CreatePool(pawn, "Kept", {.Amount = 2}, true, true);
    // The list narrows what is taken back at the change: the rock is despawned, while the pawn
    // stays out.
    Pools::KeepAcrossScenes("Kept", true, true, Pools::Names{"Rock"});
    const Ref<SceneObject> keptPawn = Pools::Spawn(pawn, "Kept"), keptRock = Pools::Spawn(rock, "Kept");
    ChangeScene(game);
    EXPECT_FALSE(Pools::ContainsPool("Field"));
    EXPECT_TRUE(keptPawn->IsActive());
    EXPECT_FALSE(keptRock->IsActive());
    EXPECT_EQ(Pools::CountTotal(pawn, "Kept"), 2);

    Pools::KeepAcrossScenes("Kept", true, false);
    // Takes the idle rock out again, so that keptRock shows whether the next change leaves it
    // active.
    Pools::Spawn(rock, "Kept");
    ChangeScene(game);
    EXPECT_TRUE(keptRock->IsActive());
    Pools::DespawnAll();
    EXPECT_EQ(Pools::CountSpawned("Kept"), 0);
    Pools::DestroyAllPools();
    game.Frame();
    EXPECT_FALSE(keptPawn);
    EXPECT_EQ(game.Errors(), 0);
}

TEST(GameObjectManager, SpreadsQueuedSpawnsOverFrames) {
    AssetsGame game({{"things/slow.json", R"({"name": "Slow", "Pawn": {"Milliseconds": 4}})"}});
    const Prefab slow = Load("things/slow");
    for (int i = 0; i < 5; ++i)
        Pools::AsyncSpawn(slow, "Field");
    EXPECT_EQ(Pools::CountSpawned("Field"), 0);
    // A slow pawn costs 4 ms, so two take 8 and three take 12. That the third is begun and the
    // fourth is not puts the frame's limit above 8 ms and at most at 12.
    game.Frame();
    EXPECT_EQ(Pools::CountSpawned("Field"), 3);

    LoadSystem::LoadManager::StopAll();
    SingletonHost::Helper()->StopAllRoutines();
    // Stopping the routines leaves two requests in the queue. A new request sets it going again,
    // and the old ones are served too: 3 + 2 + 1 = 6.
    const auto last = Pools::AsyncSpawn(slow, "Field");
    game.Frame();
    EXPECT_EQ(Pools::CountSpawned("Field"), 6);
    EXPECT_TRUE(last->IsDone() && last->Instance);

    SceneObject* doomed = SceneObject::Create("Doomed");
    const auto failed = Pools::AsyncSpawn(doomed, "Field");
    // The source is gone before its turn comes, so the request has to end without an instance
    // instead of waiting on.
    doomed->DestroyNow();
    game.Frame();
    EXPECT_TRUE(failed->IsDone() && !failed->Instance);
    EXPECT_EQ(Pools::AsyncSpawn(slow, ""), nullptr);
    EXPECT_EQ(game.Errors(), 2);
}

TEST(GameObjectManager, PreloadsTopsUpAndCullsInPasses) {
    AssetsGame game;
    const Prefab pawn = Load("things/pawn");
    const auto total = [&] { return Pools::CountTotal(pawn, "Field"); };
    // Two instances over two frames make one a frame, starting after the delay of one second.
    Pools::CreatePool(pawn, "Field", {.Amount = 2, .OverTime = true, .Frames = 2, .Delay = 1});
    // The pool already has this prefab, so the 9 is ignored and preloading ends at 2.
    Pools::AssignPrefabToPool(pawn, "Field", {.Amount = 9});
    EXPECT_EQ(total(), 0);
    game.Run(1);
    EXPECT_EQ(total(), 1);
    game.Frame();
    EXPECT_EQ(total(), 2);

    Pools::SetAmountOfGameObject(pawn, "Field", 9, 0, 0);
    // Replaces the request for 9 before that adds anything. Two are added at once, 2 + 2 = 4, and
    // the pass a second later adds the one that is left.
    Pools::SetAmountOfGameObject(pawn, "Field", 5, 1, 2);
    EXPECT_EQ(total(), 4);
    game.Run(3);
    EXPECT_EQ(Pools::CountDespawned(pawn, "Field"), 5);

    SceneObject* out = Pools::Spawn(pawn, "Field");
    Pools::SetAmountOfGameObject(pawn, "Field", 0);
    game.Frame(2);
    EXPECT_EQ(total(), 1) << "what is out is never culled";
    Pools::SetPrefabPoolCullDespawned(pawn, "Field", true, 0, 2);
    // Goes back after 1 second and is culled 2 seconds later, at about 3: still there at 2.5, gone
    // at 3.5.
    Pools::Despawn(out, "Field", 1);
    game.Run(2.5);
    EXPECT_EQ(Pools::CountDespawned(pawn, "Field"), 1);
    game.Run(1);
    EXPECT_EQ(total(), 0);
}

TEST(GameObjectManager, AtItsLimitRefusesOrTakesTheOldestBack) {
    AssetsGame game;
    const Prefab pawn = Load("things/pawn");
    SceneObject* oldest = Pools::Spawn(pawn, "Field");
    Pools::Spawn(pawn, "Field");
    Pools::SetPrefabPoolLimitAmount(pawn, "Field", true, 2);
    EXPECT_EQ(Pools::Spawn(pawn, "Field"), nullptr);
    // With FIFO the limit no longer refuses: the instance that has been out longest is taken back
    // and spawned anew, so the total stays 2.
    Pools::SetPrefabPoolLimitAmount(pawn, "Field", true, 2, /*limitFIFO=*/true);
    EXPECT_EQ(Pools::Spawn(pawn, "Field"), oldest);
    EXPECT_EQ(Pools::CountTotal(pawn, "Field"), 2);
}

TEST(GameObjectManager, WithoutPoolsCopiesAndDestroys) {
    AssetsGame game({{"Framework/Config/GameObjectManagerConfig.json", R"({"UseQuorvel": false})"}});
    SceneObject* holder = SceneObject::Create("Holder");
    holder->SetLocalScale(Vec3(2));
    // The position is in the world here too; under a holder scaled by 2, x = 4 becomes the local
    // 2.
    const Ref<SceneObject> copy = Pools::Spawn(Load("things/pawn"), "Field", Vec3(4, 0, 0), {1, 0, 0, 0}, holder);
    EXPECT_EQ(copy->LocalPosition(), Vec3(2, 0, 0));
    EXPECT_EQ(copy->Get<Pawn>()->Enabled, 1);
    EXPECT_FALSE(Pools::IsQuorvelActive() || Pools::ContainsPool("Field"));
    Pools::Despawn(copy.Get(), "Any");
    game.Frame();
    EXPECT_FALSE(copy);
}

}  // namespace GameObjectManagerTest
}  // namespace Tavro::Framework
