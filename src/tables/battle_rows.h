#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "simulation/catalogue/attribute_rows.h"
#include "tables/so_parser.h"

namespace Tavro::Gameplay::AttributeData {

// The tables that fill the battle's catalogue. What only screens and views read of them stands in records of its own,
// which the client's catalogue records take over.

/// The attribute lines of a card's details; the lists run parallel.
struct TipColumns {
    std::vector<std::string> TipAttrIcon;
    std::vector<std::string> TipAttrName;
    std::vector<float> TipAttrParam;
};

/// How a unit looks.
struct UnitViewColumns : TipColumns {
    std::string ModelId;
    float ModelScale = 0;
    std::string EffectBegin;
};

/// How a card looks; the texts are localisation terms.
struct CardViewColumns : TipColumns {
    std::string Name;
    std::string Desc;
    std::string DescMore;
    std::string IconId;
};

struct MonsterAttrData : Halvane::IMonsterAttrData, UnitViewColumns {
    static constexpr std::string_view XmlFileName = "MonsterAttrData";
    static const std::vector<Column<MonsterAttrData>>& Columns();
};

/// A second description of totems, which nothing reads: the units come from the monster table.
struct TotemAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "TotemAttrData";
    static const std::vector<Column<TotemAttrData>>& Columns();

    int32_t ElementType = 0;
    int32_t Rarity = 0;
    std::string Name;
    std::string Desc;
    std::string DescMore;
    std::string IconId;
    int32_t Cost = 0;
    float DeploySecs = 0;
    std::string AiName;
    std::string ModelId;
    int32_t HpMax = 0;
    float Radius = 0;
    float Radius2 = 0;
    float ExistTime = 0;
    float AffectRadius = 0;
};

struct MonsterCardAttrData : Halvane::IMonsterCardAttrData, CardViewColumns {
    static constexpr std::string_view XmlFileName = "MonsterCardAttrData";
    static const std::vector<Column<MonsterCardAttrData>>& Columns();

    float DeployRadius = 0;
};

struct SkillAttrData : Halvane::ISkillAttrData {
    static constexpr std::string_view XmlFileName = "SkillAttrData";
    static const std::vector<Column<SkillAttrData>>& Columns();
};

struct SkillTriggerAttrData : Halvane::ISkillTriggerAttrData {
    static constexpr std::string_view XmlFileName = "SkillTriggerAttrData";
    static const std::vector<Column<SkillTriggerAttrData>>& Columns();
};

struct SpellAttrData : Halvane::ISpellAttrData, CardViewColumns {
    static constexpr std::string_view XmlFileName = "SpellAttrData";
    static const std::vector<Column<SpellAttrData>>& Columns();
};

struct SpellAffectAttrData : Halvane::ISpellAffectAttrData {
    static constexpr std::string_view XmlFileName = "SpellAffectAttrData";
    static const std::vector<Column<SpellAffectAttrData>>& Columns();
};

struct AttackPatternAttrData : Halvane::IAttackPatternAttrData {
    static constexpr std::string_view XmlFileName = "AttackPatternAttrData";
    static const std::vector<Column<AttackPatternAttrData>>& Columns();
};

struct AutoDeployAttrData : Halvane::IAutoDeployAttrData {
    static constexpr std::string_view XmlFileName = "AutoDeployAttrData";
    static const std::vector<Column<AutoDeployAttrData>>& Columns();
};

struct BuffAttrData : Halvane::IBuffAttrData {
    static constexpr std::string_view XmlFileName = "BuffAttrData";
    static const std::vector<Column<BuffAttrData>>& Columns();
};

struct ParameterAttrData : Halvane::IParameterAttrData {
    static constexpr std::string_view XmlFileName = "ParameterAttrData";
    static const std::vector<Column<ParameterAttrData>>& Columns();
};

/// Words that chat messages may not hold.
struct DirtyCharAttrData : Halvane::IDirtyCharAttrData {
    static constexpr std::string_view XmlFileName = "DirtyCharAttrData";
    static const std::vector<Column<DirtyCharAttrData>>& Columns();
};

/// A recorded opponent of arcade battles.
struct ReplayAiAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "ReplayAiAttrData";
    static const std::vector<Column<ReplayAiAttrData>>& Columns();

    int32_t Camp = 0;  ///< the HVCamp whose deploys are replayed
    std::string PlayerName;
    int32_t AvatarIcon = 0;
    std::string CardData;    ///< both players' packed status; the first is the opponent's
    std::string ReplayData;  ///< the packed deploy commands of the battle
};

using MonsterSoParser = BaseScriptableParser<MonsterAttrData>;
using TotemSoParser = BaseScriptableParser<TotemAttrData>;
using MonsterCardSoParser = BaseScriptableParser<MonsterCardAttrData>;
using SkillSoParser = BaseScriptableParser<SkillAttrData>;
using SkillTriggerSoParser = BaseScriptableParser<SkillTriggerAttrData>;
using SpellSoParser = BaseScriptableParser<SpellAttrData>;
using SpellAffectSoParser = BaseScriptableParser<SpellAffectAttrData>;
using AttackPatternSoParser = BaseScriptableParser<AttackPatternAttrData>;
using AutoDeploySoParser = BaseScriptableParser<AutoDeployAttrData>;
using BuffSoParser = BaseScriptableParser<BuffAttrData>;
using ParameterSoParser = BaseScriptableParser<ParameterAttrData>;
using DirtyCharSoParser = BaseScriptableParser<DirtyCharAttrData>;
using ReplayAiSoParser = BaseScriptableParser<ReplayAiAttrData>;

}  // namespace Tavro::Gameplay::AttributeData
