/*
 * Holds the quest rules that need no scene: the order of display, the picture for a quest and the
 * time when the slots will be full. The functions depend only on their arguments, and the current
 * time is passed in as well.
 */
#include "screens/quests/quest_rules.h"

#include <algorithm>
#include <vector>

#include "foundation/date_time.h"
#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

std::vector<HVQuestAgent::Quest> InDisplayOrder(std::vector<HVQuestAgent::Quest> quests,
                                                const std::vector<int32_t>& initialIds) {
    // Sorts by the place of each id in the initial list. An unlisted id yields the end, which
    // ranks last, and ties keep their order: with initial ids 3, 1 the quests 7, 1, 9, 3 become 3,
    // 1, 7, 9.
    std::ranges::stable_sort(quests, {},
                             [&](const auto& quest) { return std::ranges::find(initialIds, quest->QuestId); });
    return quests;
}

std::string QuestPicturePath(const AttributeData::QuestAttrData& quest) {
    // The argument is an element only for this kind of quest, so other kinds get no suffix.
    const bool isOfElement =
        quest.QuestType == static_cast<int32_t>(AttributeData::QuestKind::Monsters) && quest.QuestArg > 0;
    const std::string element = isOfElement ? Foundation::Format("_{0}", quest.QuestArg) : "";
    return Foundation::Format("sprites/quests/quest_{0}{1}.png", quest.QuestType, element);
}

Foundation::DateTime WhenQuestsAreFull(const Foundation::DateTime& now, int32_t freeSlots, int32_t intervalMinutes) {
    // Minutes since the last multiple of the interval, which must not be zero. At 10:50 with an
    // interval of 240 this is 650 % 240 = 170, so one free slot is filled in 70 minutes, at 12:00,
    // and two at 16:00.
    const int64_t sinceLast = (now.Hour() * 60 + now.Minute()) % intervalMinutes;
    return now +
           Foundation::TimeSpan{(int64_t{intervalMinutes} * freeSlots - sinceLast) * Foundation::TimeSpan::PerMinute};
}

}  // namespace Tavro::Gameplay::Halvane
