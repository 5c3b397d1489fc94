/*
 * Loads what a battle's scene needs in two passes: PrefetchBattle fires off requests and waits for
 * none of them, then the loader routines spawn or await the same assets step by step. Both passes
 * take their names from the same helpers and config singletons, so a name added there reaches
 * both. The lists of a card live in the BattlePreloadData singleton, which PreloadDataWith may
 * fill just before they are read. Builder and markers go back to the scene pool through the Unload
 * methods.
 */
#include "battle/views/preload/scene_loaders.h"

#include <algorithm>
#include <set>

#include "assets/factories/preloaders.h"
#include "assets/factories/resource_factory.h"
#include "assets/loading/asset_manager.h"
#include "battle/views/effects/effects_factory.h"
#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/field_config.h"
#include "battle/views/markers/unit_base_marker.h"
#include "battle/views/preload/battle_preload_data.h"
#include "media/audio/audio_preloader.h"
#include "records/battle_values.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Routine;

namespace {

// Runs on a freshly spawned instance. The parent goes first: with none left, the local position
// and angles set next are those in the world. The scale stays as it is.
void MoveToOrigin(Engine::Component* spawned) {
    Engine::SceneObject& object = spawned->Object();
    object.SetParent(nullptr);
    object.SetLocalPosition(Engine::Vec3(0));
    object.SetLocalEuler(Engine::Vec3(0));
}

Routine SpawnDeployMarker(std::string path) {
    return ResourceFactory::AsyncSpawnInstance<UnitBaseMarker>(std::move(path), FileNameType::Prefab,
                                                               ResourcePoolType::Scene, &MoveToOrigin);
}

// Entries may be empty: prefetchEffect in PrefetchBattle skips those.
std::vector<std::string> FieldEffectNames() {
    const auto& config = BattleFieldBuilderConfig::Instance();
    return {config.PlayerBlockEffectName,           config.EnemyBlockEffectName,
            config.PlayerTouchDownEffectName,       config.EnemyTouchDownEffectName,
            config.PlayerLockBlockEffectName,       config.EnemyLockBlockEffectName,
            config.PlayerPerfectWinBlockEffectName, config.EnemyPerfectWinBlockEffectName,
            config.PlayerPerfectWinFieldEffectName, config.EnemyPerfectWinFieldEffectName};
}

std::vector<std::string> MarkerPaths() {
    const auto& config = BattleMarkerConfig::Instance();
    return {config.SpellUnitPrefabPath, config.MonsterUnitPrefabPath, config.TotemUnitPrefabPath};
}

/// With the lists of that card, where they can be made.
const BattlePreloadData& PreloadDataWith(int32_t cardId, int32_t cardLv) {
    auto& data = BattlePreloadData::Instance();
    // The icon list stands for all lists of the card: once it is there, nothing is made again,
    // even if the card has no models or sounds. Without FillsOnDemand nothing is made here, and
    // callers must expect null lists.
    if (data.FillsOnDemand && !data.TryGetSpriteData(cardId, cardLv)) {
        data.PreloadMonsterCard(cardId, cardLv);
        data.PreloadSpellCard(cardId, cardLv);
    }
    return data;
}

// The kinds load one after the other, and a null list skips its kind. Each list is looked up only
// when its turn comes, so no pointer into the data is held while another kind loads.
Routine PreloadAllButModels(int32_t cardId, int32_t cardLv) {
    const auto& data = PreloadDataWith(cardId, cardLv);
    if (const auto* effects = data.TryGetEffectData(cardId, cardLv))
        co_await EffectSystem::EffectsPreloader::PreloadEffects(*effects);
    if (const auto* icons = data.TryGetSpriteData(cardId, cardLv))
        co_await SpriteSystem::SpritePreloader::PreloadSprites(SpriteSystem::SpriteType::CardIcon, *icons);
    if (const auto* sounds = data.TryGetAudioData(cardId, cardLv))
        co_await AudioSystem::AudioPreloader::PreloadAudios(*sounds);
}

}  // namespace

void PrefetchBattle(const std::vector<HVCard>& cards) {
    using namespace EffectSystem;
    using namespace PrefabSystem;
    using namespace SpriteSystem;
    const auto prefetch = [](const std::string& path, FileNameType kind, std::type_index type) {
        // Checked before the file name is added, which would turn an empty path into one that
        // looks filled.
        if (path.empty()) return;
        // The result is dropped, as nothing here waits for the load. The pool is the one that the
        // loaders below spawn into.
        Framework::AssetManager::GetAssetAsync(path + ResourceUtility::GetFileName(kind), type,
                                               ResourceUtility::GetPoolName(ResourcePoolType::Scene));
    };
    const auto prefetchTemplate = [&](const std::string& path) {
        prefetch(path, FileNameType::Prefab, typeid(Engine::Template));
    };
    const auto prefetchEffect = [&](const std::string& name) {
        // The name is checked here as well, since prefetch sees only the path that GetPath makes
        // of it.
        if (!name.empty())
            prefetch(EffectsConfig::Instance().GetPath(name, EffectType::FXPack), FileNameType::Asset,
                     typeid(Framework::EffectSystem::EffectPack));
    };
    const auto each = [](const BattlePreloadData::Names* names, const auto& action) {
        if (names) std::ranges::for_each(*names, action);
    };

    const auto& prefabs = PrefabConfig::Instance();
    for (const auto& name : prefabs.FixedPreloadUnits)
        prefetchTemplate(prefabs.GetPath(name, PrefabType::Unit));
    // Sounds are not requested here; they load in PreloadAllButModels. The lists made on demand in
    // this loop are already there when PreloadBattleCards asks for them.
    for (const HVCard& card : cards) {
        const auto id = static_cast<int32_t>(card.Id);
        const auto& data = PreloadDataWith(id, card.Level);
        each(data.TryGetModelData(id, card.Level),
             [&](const std::string& name) { prefetchTemplate(prefabs.GetPath(name, PrefabType::Model)); });
        each(data.TryGetEffectData(id, card.Level), prefetchEffect);
        each(data.TryGetSpriteData(id, card.Level), [&](const std::string& name) {
            prefetch(SpriteConfig::Instance().GetPath(name, SpriteType::CardIcon), FileNameType::Png,
                     typeid(Engine::Sprite));
        });
    }
    std::ranges::for_each(FieldEffectNames(), prefetchEffect);
    prefetchTemplate(BattleFieldBuilderConfig::Instance().BuilderPrefabPath);
    std::ranges::for_each(MarkerPaths(), prefetchTemplate);
}

// The cards are taken by value because the routine goes on after its caller has returned, and it
// reads them again after the first wait.
Routine BattleCardPreloader::PreloadBattleCards(std::vector<HVCard> cards) {
    // Each spawn waits for a frame, so the models of all cards share theirs.
    std::set<std::string> models;
    // The set drops models that cards share: {A, B} and {B, C} load as A, B, C.
    for (const HVCard& card : cards) {
        const auto id = static_cast<int32_t>(card.Id);
        if (const auto* own = PreloadDataWith(id, card.Level).TryGetModelData(id, card.Level))
            models.insert(own->begin(), own->end());
    }
    const BattlePreloadData::Names names(models.begin(), models.end());
    co_await PrefabSystem::PrefabPreloader::PreloadPrefabs(PrefabSystem::PrefabType::Model, 1, names);
    // Unlike the models, these lists are not merged: an effect that two cards share is asked for
    // once per card.
    for (const HVCard& card : cards)
        co_await PreloadAllButModels(static_cast<int32_t>(card.Id), card.Level);
}

// A list of one, so a single card takes the same path as a whole deck.
Routine BattleCardPreloader::PreloadBattleCard(int32_t cardId, int32_t cardLv) {
    return PreloadBattleCards({{.Id = static_cast<HVCardId>(cardId), .Level = cardLv}});
}

Routine BattleFieldEffectPreloader::PreloadBattleFieldEffect() {
    return EffectSystem::EffectsPreloader::PreloadEffects(FieldEffectNames());
}

Routine BattleFieldBuilderLoader::Load() {
    // Runs when the instance arrives, which may be after Load has returned; it captures nothing,
    // so no local of Load can be gone by then. Init comes before the move to the origin.
    const auto setUp = [](BattleFieldBuilder* builder) {
        builder->Init();
        MoveToOrigin(builder);
    };
    return ResourceFactory::AsyncSpawnInstance<BattleFieldBuilder>(
        BattleFieldBuilderConfig::Instance().BuilderPrefabPath, FileNameType::Prefab, ResourcePoolType::Scene, setUp);
}

void BattleFieldBuilderLoader::Unload() {
    BattleFieldBuilder* builder = BattleFieldBuilder::Instance();
    // Without a builder there is nothing to undo, so Unload may be called even if Load never
    // finished. Release runs while the builder is still out of the pool.
    if (!builder) return;
    builder->Release();
    ResourceFactory::DespawnInstance(builder, ResourcePoolType::Scene);
}

Routine BattleMarkerLoader::Load() {
    // The markers spawn one after the other. The list returned by MarkerPaths lives as long as the
    // loop, across its waits too.
    for (const auto& path : MarkerPaths())
        co_await SpawnDeployMarker(path);
}

void BattleMarkerLoader::Unload() {
    // These types must match the prefabs in MarkerPaths, or a marker would stay behind in the
    // scene. A type without a marker is skipped.
    for (const HVUnitType type : {HVUnitType::Spell, HVUnitType::Monster, HVUnitType::Totem}) {
        if (UnitBaseMarker* marker = UnitBaseMarker::Instance(type))
            ResourceFactory::DespawnInstance(marker, ResourcePoolType::Scene);
    }
}

}  // namespace Tavro::Gameplay::Halvane
