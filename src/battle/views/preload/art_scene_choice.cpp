/*
 * Resolves a battle stage to a scene id, that to a scene path, and stores the path under one
 * shared key. Each step hands over to the next, so a caller can enter at whichever value it has.
 */
#include "battle/views/preload/art_scene_choice.h"

#include "framework/data_keys.h"
#include "tables/activity_rows.h"
#include "tables/economy_rows.h"

namespace Tavro::Gameplay::Halvane {

void BattleArtSceneUtility::AssignNextArtSceneByBattleStage(int32_t stage, bool isForce) {
    const auto* ranks = AttributeData::RankSettingSoParser::Instance();
    // Without the table or the row the chain ends here, and an earlier choice stays, even when
    // forced.
    if (const auto* rank = ranks ? ranks->TryGetData(stage) : nullptr)
        AssignNextArtSceneBySceneID(rank->FieldId, isForce);
}

void BattleArtSceneUtility::AssignNextArtSceneBySceneID(int32_t sceneID, bool isForce) {
    const auto* scenes = AttributeData::BattleArtSceneSoParser::Instance();
    if (const auto* scene = scenes ? scenes->TryGetData(sceneID) : nullptr)
        AssignNextArtSceneBySceneName(scene->ScenePath, isForce);
}

void BattleArtSceneUtility::AssignNextArtSceneBySceneName(const std::string& sceneName, bool isForce) {
    using namespace Core::DataDepositorySystem;
    // Force only overrides an existing choice; an empty name is refused either way.
    if (sceneName.empty() || (!isForce && DataDepositoryCenter::Contains(DataKeys::ArtSceneName.Name))) return;
    DataDepositoryCenter::SetData(DataKeys::ArtSceneName, sceneName);
}

}  // namespace Tavro::Gameplay::Halvane
