#include "battle/session/modes/loading_steps.h"

#include "assets/factories/preloaders.h"
#include "assets/frame_waits.h"
#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/views/preload/scene_loaders.h"
#include "battle/views/units/unit_managers.h"
#include "flow/scenes/additive_scenes.h"
#include "foundation/clock.h"
#include "framework/data_keys.h"
#include "framework/scene_object_pool.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/story/scenario_system.h"
#include "tables/activity_rows.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Routine;
using Framework::DebugLogger;
using PrefabSystem::PrefabConfig;
using PrefabSystem::PrefabPreloader;
using PrefabSystem::PrefabType;
using SpriteSystem::SpriteConfig;
using SpriteSystem::SpritePreloader;
using SpriteSystem::SpriteType;

namespace {

Routine PreloadCardFrames() {
    return SpritePreloader::PreloadSprites(SpriteType::CardQuality, SpriteConfig::Instance().FixedPreloadCardQuality);
}

Routine PreloadModels() {
    const auto& config = PrefabConfig::Instance();
    return PrefabPreloader::PreloadPrefabs(PrefabType::Model, config.FixedModelCount, config.FixedPreloadModels);
}

Routine PreloadCardsOf(const HVPlayerBattleStatus* fighter) {
    return BattleCardPreloader::PreloadBattleCards(fighter ? fighter->PlayCards : std::vector<HVCard>());
}

}  // namespace

// --- Battles ---

Routine BaseModeLoaderHelper::PreloadHandler() {
    auto& agent = HVBattleAgent::Instance();
    const std::function<bool()> isInformed = [this, &agent] {
        return _isLeft || (agent.IsMiscInfoReady && agent.IsFighterInfoReady && agent.IsCardInfoReady);
    };
    co_await Framework::WaitUntil(isInformed);
    for (const auto* fighter : {agent.PlayerBattleInfoData(), agent.EnemyBattleInfoData()}) {
        if (fighter) PrefetchBattle(fighter->PlayCards);  // while the scenes load
    }
}

Routine BaseModeLoaderHelper::PostloadHandler() {
    auto& agent = HVBattleAgent::Instance();
    const auto& prefabs = PrefabConfig::Instance();
    co_await PreloadCardFrames();
    co_await PrefabPreloader::PreloadPrefabs(PrefabType::Unit, prefabs.FixUnitCount, prefabs.FixedPreloadUnits);
    co_await PreloadModels();
    co_await UnitBaseManager::Preload();
    co_await PreloadCardsOf(agent.PlayerBattleInfoData());
    co_await PreloadCardsOf(agent.EnemyBattleInfoData());
    co_await BattleFieldEffectPreloader::PreloadBattleFieldEffect();
    co_await BattleFieldBuilderLoader::Load();
    co_await BattleMarkerLoader::Load();

    if (_isLeft) co_return;  // the next battle may have come already, and is not to be fought here
    _adapter = &BaseAdapter::Instance();
    co_await _adapter->Init();
    const auto isStillToCome = [&agent] {  // to who loads for long it may be over already
        return agent.IsFighterInfoReady && (!agent.IsBattleReady() || agent.IsFastForwarding());
    };
    while (!_isLeft && isStillToCome())
        co_await Framework::LaterFrame();
    DebugLogger::Log("[{0}.PostloadHandler] Done @ {1}.", _name, Foundation::Clock::Current().Now());
}

void BaseModeLoaderHelper::PreReleaseDelegate() {
    if (const auto adapter = std::exchange(_adapter, nullptr)) adapter->Release();
    auto& agent = HVBattleAgent::Instance();
    if (agent.IsBattleReady()) agent.OnBattleResult();  // its player has left early; nobody hears of it any more
    BattleMarkerLoader::Unload();
    BattleFieldBuilderLoader::Unload();
    Framework::SceneObjectPool::Clear();
    DebugLogger::Log("[{0}.PreReleaseDelegate] Done @ {1}.", _name, Foundation::Clock::Current().Now());
}

void GameplayDataLoadEvent::ChangeScene() {
    using namespace Core::DataDepositorySystem;
    RestoreFirstScene();
    const auto artScene = DataDepositoryCenter::TryGetData(DataKeys::ArtSceneName, /*remove=*/true).value_or("");
    if (!artScene.empty() && !LoadScenes.empty()) _cachedArtSceneName = std::exchange(LoadScenes.front(), artScene);
    GameDataLoadEvent::ChangeScene();
}

void GameplayDataLoadEvent::OnStateExit(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    GameDataLoadEvent::OnStateExit(machine, state, layer);
    RestoreFirstScene();
}

void GameplayDataLoadEvent::RestoreFirstScene() {
    if (!_cachedArtSceneName.empty()) LoadScenes.front() = std::exchange(_cachedArtSceneName, {});
}

// --- Rooms ---

Routine RoomLoaderHelper::PostloadHandler() {
    HVCardAgent::Instance().SendReqRetrive();
    HVCardAgent::Instance().SendReqRetriveSelectedDeckId();
    co_await SpritePreloader::PreloadSprites(SpriteType::Character, SpriteConfig::Instance().FixedPreloadCharacter);
    co_await PreloadCardFrames();
    co_await PreloadModels();

    auto& progress = HVMiscDataAgent::Instance();
    HVMatchAgent::Init();
    progress.SendReqRetrieveServerTime();
    HVBattleAgent::Instance().SendReqCheckBattling();
    progress.SendReqRetrieve();
    progress.SendReqGetAccountPriority();
    DebugLogger::Log("[{0}.PostloadHandler] Done", _name);
}

void RoomLoaderHelper::PreReleaseDelegate() {
    Framework::SceneObjectPool::Clear();
    DebugLogger::Log("[{0}.PreReleaseDelegate] Done @ {1}.", _name, Foundation::Clock::Current().Now());
}

// --- The story ---

Routine DynamicSceneLoader::PostloadHandler() {
    return Framework::LoadSceneAdditiveUtility::ILoadSceneAdditive(DynamicSceneList());
}

void DynamicSceneLoader::PreReleaseDelegate() { Framework::LoadSceneAdditiveUtility::UnloadScenes(DynamicSceneList()); }

std::vector<std::string> ScenarioBattleSceneLoader::DynamicSceneList() const {
    if (const auto* section = ScenarioSystem::Instance().CacheScenarioAttr) return {section->Scene};
    return {};
}

}  // namespace Tavro::Gameplay::Halvane
