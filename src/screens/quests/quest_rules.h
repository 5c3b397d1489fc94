#pragma once

#include <string>
#include <vector>

#include "foundation/date_time.h"
#include "services/agents/quest_agent.h"
#include "tables/activity_rows.h"

namespace Tavro::Gameplay::Halvane {

/// The quests of a new account lead, in their own order; the others keep theirs.
std::vector<HVQuestAgent::Quest> InDisplayOrder(std::vector<HVQuestAgent::Quest> quests,
                                                const std::vector<int32_t>& initialIds);

/// There is one for each kind of quest, and for creatures of each element.
std::string QuestPicturePath(const AttributeData::QuestAttrData& quest);

/// When the last free slot will have been filled, with a quest at every multiple of the interval after midnight.
Foundation::DateTime WhenQuestsAreFull(const Foundation::DateTime& now, int32_t freeSlots, int32_t intervalMinutes);

}  // namespace Tavro::Gameplay::Halvane
