/*
 * Names the columns of the quest, routine, scenario, test command, FAQ and battle scene tables,
 * one block for each row type. Rewards are kept as two lists of equal length, types and numbers,
 * so a change to one count has to be made to the other.
 */
#include "tables/activity_rows.h"

#include "tables/column_macros.h"

namespace Tavro::Gameplay::AttributeData {

// QuestLevel is an authoring column here but a plain one in QuestFeedAttrData, so the two can't be
// treated alike.
TABLE_COLUMNS(QuestAttrData, COLUMN(ID), COLUMN(IsRemove), COLUMN(QuestRank), AUTHORING_COLUMN(QuestLevel),
              AUTHORING_COLUMN(QuestWeight), COLUMN(QuestDescription), COLUMN(CanChange), COLUMN(QuestType),
              COLUMN(QuestArg), COLUMN(Requirement), COLUMN(ConditionMode), COLUMN(ConditionJob),
              LIST(QuestRewardType, 2), LIST(QuestRewardNum, 2))

TABLE_COLUMNS(QuestFeedAttrData, COLUMN(ID), COLUMN(Rank), COLUMN(Sequence), COLUMN(QuestLevel))

TABLE_COLUMNS(RoutineAttrData, COLUMN(ID), COLUMN(Id), COLUMN(SubId), COLUMN(SystemCategory), COLUMN(RepeatType),
              COLUMN(Period), COLUMN(InitiateTime), COLUMN(TerminateTime), COLUMN(ExecutionStartTime), COLUMN(Duration),
              LIST(Param, 3))

TABLE_COLUMNS(ScenarioAttrData, COLUMN(ID), COLUMN(Title), COLUMN(Character), COLUMN(SubLevel), COLUMN(Description),
              COLUMN(AiID), COLUMN(BattlefieldConcept), COLUMN(Battlefield), COLUMN(Scene), LIST(RewardType, 2),
              LIST(RewardNum, 2))

TABLE_COLUMNS(TestCommandAttrData, COLUMN(ID), COLUMN(Name), COLUMN(Command))

TABLE_COLUMNS(FAQAttrData, COLUMN(ID), COLUMN(Tab), COLUMN(Name), COLUMN(Content))

TABLE_COLUMNS(BattleArtSceneAttrData, COLUMN(ID), COLUMN(ScenePath))

}  // namespace Tavro::Gameplay::AttributeData
