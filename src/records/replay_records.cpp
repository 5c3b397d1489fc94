/*
 * Formats a replay's list entry as short text that names the replay and its two players.
 */
#include "records/replay_records.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

std::string ToText(const HVReplayMetaInfoData& replay) {
    return Foundation::Format("HVReplayMetaInfoData({0}/{1}vs{2})", replay.ReplayId, replay.PlayerId1,
                              replay.PlayerId2);
}

}  // namespace Tavro::Gameplay::Halvane
