/*
 * Makes the leaderboard's data provider, its list and info helpers and its screen components known
 * to the engine's type registry in one call.
 */
#include "engine/core/type_registry.h"
#include "screens/leaderboard/leaderboard_screen.h"

namespace Tavro::Gameplay::Halvane {

void RegisterLeaderboardTypes(Engine::TypeRegistry& types) {
    types.Add<UILeaderBoardDataProvider, UILeaderUnit, UILeaderGroup, UIScrollRankScoreGroupHelper,
              UIScrollWinCountGroupHelper, UIRankScoreBoardInfoHelper, UIWinCountBoardInfoHelper, UILeaderBoardHelper,
              UILeaderBoardEventHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
