/*
 * Gives a quest's text from its id and progress, such as HVQuestInfoData(12/3).
 */
#include "records/quest_records.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

std::string ToText(const HVQuestInfoData& quest) {
    return Foundation::Format("HVQuestInfoData({0}/{1})", quest.QuestId, quest.QuestProgress);
}

}  // namespace Tavro::Gameplay::Halvane
