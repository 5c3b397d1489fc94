/*
 * Prepares the data and assets that the lobby needs. PostloadHandler first asks for the cards and
 * the selected deck, then preloads sprites and models, and last sends the remaining requests to
 * the agents. Answers reach the agents in their own time.
 */
#include "screens/lobby/lobby_loader_helper.h"

#include "assets/factories/preloaders.h"
#include "battle/session/battle_agent.h"
#include "framework/debug_logger.h"
#include "framework/scene_object_pool.h"
#include "services/agents/card_agent.h"
#include "services/agents/head_icon_agent.h"
#include "services/agents/match_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/agents/quest_agent.h"
#include "services/agents/shop_agents.h"
#include "services/request_guard.h"
#include "services/story/scenario_system.h"

namespace Tavro::Gameplay::Halvane {

void LobbyLoaderHelper::PreReleaseDelegate() {
    // The pool is cleared through a static call, so this empties it for everyone who uses it, not
    // just for the lobby.
    Framework::SceneObjectPool::Clear();
    Framework::DebugLogger::Log("[LobbyLoaderHelper.PreReleaseDelegate] Done @ {0}.",
                                Foundation::Clock::Current().Now());
}

Engine::Routine LobbyLoaderHelper::PostloadHandler() {
    using SpriteSystem::SpritePreloader;
    using SpriteSystem::SpriteType;
    // Sent ahead of the preloading, so that the answers can be on their way while the assets load.
    HVCardAgent::Instance().SendReqRetrive();
    SelectKeptDeck();
    HVCardAgent::Instance().SendReqRetriveSelectedDeckId();

    const auto& sprites = SpriteSystem::SpriteConfig::Instance();
    const auto& prefabs = PrefabSystem::PrefabConfig::Instance();
    // The preloads run one after the other, and each co_await holds back all that follows. A slow
    // one therefore also delays the requests below.
    co_await SpritePreloader::PreloadSprites(SpriteType::Character, sprites.FixedPreloadCharacter);
    co_await SpritePreloader::PreloadSprites(SpriteType::CardQuality, sprites.FixedPreloadCardQuality);
    co_await PrefabSystem::PrefabPreloader::PreloadPrefabs(PrefabSystem::PrefabType::Model, prefabs.FixedModelCount,
                                                           prefabs.FixedPreloadModels);

    auto& progress = HVMiscDataAgent::Instance();
    HVMatchAgent::Init();
    HVSendReqHelper::Start();
    progress.SendReqRetrieveServerTime();
    HVBattleAgent::Instance().SendReqCheckBattling();
    progress.SendReqRetrieve();
    progress.SendReqGetAccountPriority();
    progress.SendReqRetrieveVoucher();
    HVShopCommonAgent::Instance().SendReqRetrieveNumLimit();
    HVHeadIconAgent::Instance().SendReqRetrieve();
    HVQuestAgent::Instance().SendReqRetrieve();
    HVQuestAgent::Instance().SendReqGetChangeQuestPeriod();
    // Means that the requests have been sent, not that they have been answered.
    Framework::DebugLogger::Log("[LobbyLoaderHelper.PostloadHandler] Done");
}

}  // namespace Tavro::Gameplay::Halvane
