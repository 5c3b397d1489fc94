#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/enum_names.h"
#include "tables/so_parser.h"

namespace Tavro::Gameplay::AttributeData {

// The tables of quests, schedules, the story, help and developer commands.

/// What a quest counts: its QuestType.
TAVRO_ENUM(QuestKind, int32_t, Played = 1, Won, Monsters, Totems, Spells, Cells, TouchDowns, ToldByClient)

/// What quests and story sections give.
TAVRO_ENUM(HVQuestRewardType, int32_t, Orb = 1, Money = 2, Diamond = 3, CardNormal = 11, CardRare = 12,
           CardSuperRare = 13, CardUltimateRare = 14)

/// The tabs of the help screen.
TAVRO_ENUM(FAQTab, int32_t, None, First, Second, Three, Four)

/// Quests. The rewards' lists run parallel.
struct QuestAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "QuestAttrData";
    static const std::vector<Column<QuestAttrData>>& Columns();

    bool IsRemove = false;
    int32_t QuestRank = 0;
    int32_t QuestLevel = 0;
    int32_t QuestWeight = 0;
    std::string QuestDescription;  ///< a localisation term
    bool CanChange = false;
    int32_t QuestType = 0;
    int32_t QuestArg = 0;
    int32_t Requirement = 0;  ///< the progress that completes it
    int32_t ConditionMode = 0;
    int32_t ConditionJob = 0;
    std::vector<int32_t> QuestRewardType;
    std::vector<int32_t> QuestRewardNum;
};

struct QuestFeedAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "QuestFeedAttrData";
    static const std::vector<Column<QuestFeedAttrData>>& Columns();

    int32_t Rank = 0;
    int32_t Sequence = 0;
    int32_t QuestLevel = 0;
};

/// The calendar of timed activities. Lengths are in minutes, times texts such as "2026-01-31 08:00:00".
struct RoutineAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "RoutineAttrData";
    static const std::vector<Column<RoutineAttrData>>& Columns();

    int32_t Id = 0;
    int32_t SubId = 0;
    int32_t SystemCategory = 0;
    int32_t RepeatType = 0;
    int32_t Period = 0;
    std::string InitiateTime;
    std::string TerminateTime;
    std::string ExecutionStartTime;
    int32_t Duration = 0;
    std::vector<std::string> Param;
};

/// The sections of the story mode. The rewards' lists run parallel.
struct ScenarioAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "ScenarioAttrData";
    static const std::vector<Column<ScenarioAttrData>>& Columns();

    std::string Title;
    int32_t Character = 0;  ///< the chapter
    int32_t SubLevel = 0;
    std::string Description;
    int32_t AiID = 0;  ///< of the recorded opponent
    std::string BattlefieldConcept;
    int32_t Battlefield = 0;  ///< the art scene
    std::string Scene;
    std::vector<int32_t> RewardType;
    std::vector<int32_t> RewardNum;
};

/// Commands with a button of their own in the developer panel.
struct TestCommandAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "TestCommandAttrData";
    static const std::vector<Column<TestCommandAttrData>>& Columns();

    std::string Name;
    std::string Command;
};

/// Questions and answers of the help screen, as localisation terms.
struct FAQAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "FAQAttrData";
    static const std::vector<Column<FAQAttrData>>& Columns();

    int32_t Tab = 0;
    std::string Name;
    std::string Content;
};

/// The scenes that dress the battlefield.
struct BattleArtSceneAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "BattleArtSceneAttrData";
    static const std::vector<Column<BattleArtSceneAttrData>>& Columns();

    std::string ScenePath;
};

using QuestSoParser = BaseScriptableParser<QuestAttrData>;
using QuestFeedSoParser = BaseScriptableParser<QuestFeedAttrData>;
using RoutineSoParser = BaseScriptableParser<RoutineAttrData>;
using ScenarioSoParser = BaseScriptableParser<ScenarioAttrData>;
using TestCommandSoParser = BaseScriptableParser<TestCommandAttrData>;
using FAQSoParser = BaseScriptableParser<FAQAttrData>;
using BattleArtSceneSoParser = BaseScriptableParser<BattleArtSceneAttrData>;

}  // namespace Tavro::Gameplay::AttributeData
