/*
 * Tests the factories for sprites, prefabs and texts, which stand on the load manager and the
 * pools, together with their preloaders and the helper that joins them. Configured folders turn a
 * short name into a path, the factory adds the extension, and the result reaches a callback or a
 * routine that may belong to a scene object. The cases follow what happens when that object is
 * gone, when the asset is missing or when it has the wrong type. The exact error texts are
 * compared, as they tell these failures apart.
 */
#include "assets/factories/preloaders.h"
#include "assets/frame_waits.h"
#include "assets/loading/load_manager.h"
#include "assets/pools/game_object_manager.h"
#include "assets/resource_system/resource_factory_helper.h"
#include "assets_game.h"

namespace Tavro::Gameplay {
namespace ResourceFactoryTest {

using Engine::Asset;
using Engine::SceneObject;
using Engine::Sprite;
using Framework::AssetsGame;
using Framework::GameObjectManager;
using Framework::Pawn;
using PrefabSystem::PrefabFactory;
using namespace SpriteSystem;

// Gives each kind of asset a folder of its own, so that a path shows which setting it was built
// from.
const AssetsGame::Files Folders{
    {"HV/Config/SpriteConfig.json", R"({"CardIconPath": "cards/", "TempPath": "other/"})"},
    {"HV/Config/PrefabConfig.json", R"({"ModelFolderPath": "things/"})"},
    {"HV/Config/TextAssetConfig.json", R"({"AIFolderPath": "ai/"})"},
};

/// Takes a frame over what it is given.
class Receiver : public Engine::Component {
public:
    Engine::Ref<Pawn> Received;

    // Stores the pawn only after a frame, so Received shows whether the spawn waited for this
    // routine to end. The gap also leaves time for the receiver to be destroyed first.
    Engine::Routine OnPawn(Pawn* pawn) {
        co_await Engine::NextFrame();
        Received = pawn;
    }
};

TEST(SpriteFactory, CallsBackOnlyWithASpriteAndOnlyWhoIsStillThere) {
    AssetsGame game(Folders);
    Framework::WritePicture(game.Content.Path() / "cards/7.png", 7);
    // A type without a folder in this configuration falls back on TempPath.
    EXPECT_EQ(SpriteConfig::Instance().GetPath("x", SpriteType(15)), "other/x");
    const std::string path = SpriteConfig::Instance().GetPath("7", SpriteType::CardIcon);
    std::vector<float> widths;
    // Reads the sprite without a check for null, and so relies on the factory to call back only
    // when it has one.
    const auto note = [&](Asset<Sprite> sprite) { widths.push_back(sprite->Size.x); };
    SceneObject* gone = SceneObject::Create("Gone");
    // The callback is tied to an object that is destroyed before the load ends, so it must not
    // run; the request for the same path without an owner still gets its sprite.
    SpriteFactory::GetSprite(path, {gone, note});
    SpriteFactory::GetSprite(path, note);
    SpriteFactory::GetSprite("cards/8", note);
    SpriteFactory::GetSprite("", note);
    gone->DestroyNow();
    game.Frame();
    EXPECT_EQ(widths, std::vector<float>{7});
    EXPECT_EQ(game.Errors("[AsyncResourceFactory.AsyncSpawnAsset] Get cards/8.png Is Null..."), 1);
    EXPECT_EQ(game.Errors("[SpriteFactory.GetSprite] Path is Null or Empty."), 1);

    SpriteFactory::GetSprite(path, note);
    EXPECT_EQ(widths.size(), 2u) << "from the pool, at once";
    // Unlike the factory, this one calls back with null when the picture is missing, and does so
    // before it returns.
    Core::Utility::SpriteLoadUtility::LoadSprite("cards/8.png", [&](auto sprite) { widths.push_back(sprite ? 1 : 0); });
    EXPECT_EQ(widths.back(), 0);
}

TEST(PrefabFactory, ParksAnInstanceAndRunsTheCallersRoutineAsAPartOfTheSpawn) {
    AssetsGame game(Folders);
    auto* receiver = SceneObject::Create("Receiver")->AddComponent<Receiver>();
    // Returns once OnPawn has ended too, which is why Received can be read on the next line.
    EXPECT_EQ(game.Finish(PrefabFactory::AsyncSpawnPrefab<Pawn>("things/pawn", {receiver, &Receiver::OnPawn})), 3);
    EXPECT_EQ(receiver->Received->Object().Position(), ResourceUtility::FarRootPosition);
    Pawn* pawn = receiver->Received.Get();
    PrefabFactory::DespawnPrefab(pawn);
    EXPECT_EQ(PrefabFactory::SpawnPrefab<Pawn>("things/pawn"), pawn);
    // Async spawns are parked far away until the caller places them, while this direct spawn of
    // the same instance puts it at the origin.
    EXPECT_EQ(pawn->Object().Position(), Engine::Vec3(0));

    PrefabFactory::AutoAsyncSpawnPrefab<Pawn>("things/pawn", {receiver, &Receiver::OnPawn});
    // Nobody is left to take the second pawn, so it must return to the pool; the one that remains
    // spawned is the pawn from the direct spawn above.
    receiver->Object().DestroyNow();
    game.Frame(2);
    EXPECT_EQ(GameObjectManager::CountSpawned("Scene"), 1) << "what nobody takes goes back";
    EXPECT_EQ(game.Errors(), 0);

    // The rock exists but has no Pawn, which counts as a failure: an error is logged and the
    // callback is left out. A prefab that does not exist gets a different message.
    game.Finish(PrefabFactory::AsyncSpawnPrefab<Pawn>("things/rock", [](Pawn*) { ADD_FAILURE(); }));
    EXPECT_EQ(game.Errors("[AsyncResourceFactory.AsyncSpawnAsset] Get things/rock.prefab Asset Fail!"), 1);
    EXPECT_EQ(PrefabFactory::SpawnPrefab<Pawn>("things/rock"), nullptr);
    EXPECT_EQ(game.Errors("[ResourceFactory.SpawnAsset] Get things/rock.prefab Asset Fail!"), 1);
    EXPECT_EQ(PrefabFactory::SpawnPrefab<SceneObject>("things/none"), nullptr);
    EXPECT_EQ(game.Errors("[ResourceFactory.SpawnAsset] Get things/none.prefab Asset Is Null..."), 1);
    // The failed spawns must leave no rock behind among the spawned.
    EXPECT_EQ(GameObjectManager::CountSpawned("Scene"), 1);
}

TEST(Preloaders, FillThePoolsAndPassOverWhatIsMissing) {
    AssetsGame game(Folders);
    // The amount holds for each entry of the list, so the pawn that is named twice gets 2 + 2 = 4
    // instances. The empty and the missing name are reported and passed over, and the entries
    // after them are still filled.
    game.Finish(PrefabSystem::PrefabPreloader::PreloadPrefabs(PrefabSystem::PrefabType::Model, 2,
                                                              {"pawn", "", "none", "rock", "pawn"}));
    EXPECT_EQ(GameObjectManager::CountDespawned("Pawn", "Scene"), 4);
    EXPECT_EQ(GameObjectManager::CountDespawned("Rock", "Scene"), 2);
    EXPECT_EQ(game.Warnings("[PrefabPreloader.PreloadPrefabs] Skip null or empty prefab name at the index: 1"), 1);
    EXPECT_EQ(game.Errors("[AsyncResourceFactory.AsyncSpawnAssetInternal] Get things/none.prefab Is Null..."), 1);

    Framework::WritePicture(game.Content.Path() / "cards/7.png", 7);
    game.Write("ai/Healer.xml", "<tree/>");
    game.Finish(SpritePreloader::PreloadSprites(SpriteType::CardIcon, {"7"}));
    game.Finish(
        TextAssetSystem::TextAssetPreloader::PreloadTextAssets(TextAssetSystem::TextAssetType::AI, {"", "Healer"}));
    // Counts callbacks without running a frame in between, so 2 proves that both assets came from
    // the pools.
    int atOnce = 0;
    SpriteFactory::GetSprite("cards/7", [&](auto) { ++atOnce; });
    TextAssetSystem::TextAssetFactory::GetTextAsset("ai/Healer", [&](auto) { ++atOnce; });
    EXPECT_EQ(atOnce, 2);
}

TEST(ResourceFactory, ComplainsOfALongWaitButNotOfOneThatWasStopped) {
    AssetsGame game(Folders);
    Framework::WritePicture(game.Content.Path() / "cards/7.png", 7);
    SpriteFactory::GetSprite("cards/7", [](auto) { ADD_FAILURE(); });
    // Ends the load for good. The factory's wait for it must then end quietly; if it went on, its
    // complaints would add to those counted below.
    Framework::LoadSystem::LoadManager::StopAll();
    // Waits for something that never comes true: quiet for 99 frames, then a warning in each of
    // the next 400, and at frame 500 an error. The braces in the text show that it is printed as
    // it stands and not read as a format.
    game.Game.Routines.Start(Framework::WaitAndComplain([] { return false; }, "Waiting {for} it"));
    game.Frame(99);
    EXPECT_EQ(game.Warnings(), 0);
    game.Frame(400);
    EXPECT_EQ(game.Warnings(), 400);
    EXPECT_EQ(game.Errors(), 0);
    game.Frame();
    EXPECT_EQ(game.Errors("Waiting {for} it"), 1);
}

TEST(ResourceFactoryHelper, ParksAndAnnouncesWhatItSpawnsAndCallsBackAlsoOnFailure) {
    using namespace Core::ResourceSystem;
    AssetsGame game;
    auto& helper = ResourceFactoryHelper::Instance();
    EXPECT_EQ(helper.GetFileName(FileType::RenderTexture), ".rendertexture");
    EXPECT_TRUE(helper.IsAssetAndInstancePoolExist(PoolType::KeepAcrossScenes));
    // Notes where an instance stands at the moment it is announced, which shows that it is parked
    // before the callback runs.
    std::vector<float> announcedAt;
    const ResourceFactoryHelper::InstanceCallback note = [&](SceneObject& made) {
        announcedAt.push_back(made.Position().x);
    };
    helper.SetCallbackOnAfterSpawnInstance(note, true);
    helper.SetCallbackOnAfterAsyncSpawnInstance(note, true);
    EXPECT_NE(helper.SpawnInstance<Pawn>("things/pawn", FileType::Prefab, PoolType::Scene), nullptr);

    std::string heard;
    // One path that works, one prefab without the wanted component and one that is missing. This
    // callback also runs on failure, with null, so that a caller is not left waiting.
    for (const char* path : {"things/pawn", "things/rock", "things/none"}) {
        helper.StartAsyncSpawnInstance<Pawn>(path, FileType::Prefab, PoolType::Scene,
                                             [&](Pawn* pawn) { heard += pawn ? '+' : '-'; });
        game.Frame(2);
    }
    EXPECT_EQ(heard, "+--");
    // Two entries: the direct spawn and the one async spawn that succeeded. The failures announce
    // nothing.
    EXPECT_EQ(announcedAt, (std::vector<float>{10000, 10000}));
    EXPECT_EQ(game.Errors("Get things/rock.prefab Asset Fail! Type : Tavro.Framework.Pawn"), 1);
    EXPECT_EQ(game.Errors("Get things/none.prefab Asset Fail!"), 1);
    EXPECT_EQ(helper.ResourceFactory().SpawnInstance<SceneObject>("things/pawn.prefab", ""), nullptr);
    EXPECT_EQ(game.Errors("[ResourceFactory.IsValidPool] Is Invalid Pool()!!"), 1);
    helper.ClearAllPool();
    EXPECT_FALSE(helper.IsInstancePoolExist(PoolType::Scene));
}

}  // namespace ResourceFactoryTest
}  // namespace Tavro::Gameplay
