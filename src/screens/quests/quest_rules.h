#pragma once

#include <vector>

#include "foundation/date_time.h"
#include "services/agents/quest_agent.h"

namespace Tavro::Gameplay::Halvane {

/// The quests of a new account lead, in their own order; the others keep theirs.
std::vector<HVQuestAgent::Quest> InDisplayOrder(std::vector<HVQuestAgent::Quest> quests,
                                                const std::vector<int32_t>& initialIds);

/// When the last free slot will have been filled, with a quest at every multiple of the interval after midnight.
Foundation::DateTime WhenQuestsAreFull(const Foundation::DateTime& now, int32_t freeSlots, int32_t intervalMinutes);

}  // namespace Tavro::Gameplay::Halvane
