#include "engine/core/type_registry.h"
#include "screens/leaderboard/leaderboard_screen.h"

namespace Tavro::Gameplay::Halvane {

void RegisterLeaderboardTypes(Engine::TypeRegistry& types) {
    types.Add<UILeaderBoardDataProvider>();
    types.Add<UILeaderUnit>();
    types.Add<UILeaderGroup>();
    types.Add<UIScrollRankScoreGroupHelper>();
    types.Add<UIScrollWinCountGroupHelper>();
    types.Add<UIRankScoreBoardInfoHelper>();
    types.Add<UIWinCountBoardInfoHelper>();
    types.Add<UILeaderBoardHelper>();
    types.Add<UILeaderBoardEventHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
