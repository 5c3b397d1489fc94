#pragma once

#include <cstdint>
#include <string>

namespace Tavro::Gameplay::Halvane {

/// Chooses the arena of the next battle. Unless it is forced, the first choice stands until the scene change takes it;
/// what the tables don't know chooses nothing.
struct BattleArtSceneUtility {
    static void AssignNextArtSceneByBattleStage(int32_t stage, bool isForce);
    static void AssignNextArtSceneBySceneID(int32_t sceneID, bool isForce);
    static void AssignNextArtSceneBySceneName(const std::string& sceneName, bool isForce);
};

}  // namespace Tavro::Gameplay::Halvane
