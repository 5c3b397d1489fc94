#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "tables/so_parser.h"

namespace Tavro::Gameplay::AttributeData {

// The tables of shops, packs, ranks and rewards.

/// What the shops offer. The texts are a localisation term and names of pictures.
struct ProductAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "ProductAttrData";
    static const std::vector<Column<ProductAttrData>>& Columns();

    std::string Name;
    std::string Icon;
    int32_t MerchType = 0;  ///< an HVRewardType
    int32_t MerchArg = 0;   ///< the group of the pack
    std::vector<int32_t> ProductType;
    std::vector<int32_t> ProductArg;
    std::string Banner;
    std::string Package;
};

/// The offers of the shop that takes in-game currencies, each for one rank stage.
struct CurrencyShopAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "CurrencyShopAttrData";
    static const std::vector<Column<CurrencyShopAttrData>>& Columns();

    int32_t TicketId = 0;
    int32_t DiamondShowPrice = 0;
    int32_t DiamondActualPrice = 0;
    int32_t GoldShowPrice = 0;
    int32_t GoldActualPrice = 0;
    int32_t PruductId = 0;
    int32_t RankLv = 0;
    int32_t Limit = 0;
    int32_t RoutineIdLimitRefresh = 0;
    int32_t RoutineIdSell = 0;
};

/// What is in a booster pack: all rows of one group.
struct CardPackProbAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "CardPackProbAttrData";
    static const std::vector<Column<CardPackProbAttrData>>& Columns();

    int32_t GroupID = 0;
    std::string Icon;
    int32_t SecondaryGroupID = 0;
    int32_t RewardType = 0;  ///< an HVRewardType
    int32_t RewardID = 0;
    int32_t RewardRate = 0;
    int32_t RewardNumMin = 0;
    int32_t RewardNumMax = 0;
    int32_t Outfit = 0;  ///< the look of the opening
    int32_t Length = 0;  ///< of the opening
};

/// From which cards a pack draws. The lists of a draw slot run parallel, and so do those of a guarantee.
struct CardPoolProbAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "CardPoolProbAttrData";
    static const std::vector<Column<CardPoolProbAttrData>>& Columns();

    bool IsProbFlat = false;
    int32_t RankCond = 0;
    int32_t CardQuantity = 0;
    std::vector<int32_t> RarityCond;
    std::vector<int32_t> ElementCond;  ///< -1 for any element
    std::vector<int32_t> Rate;         ///< in ten-thousandths
    std::vector<int32_t> KindCount;
    std::vector<int32_t> MinCond;
    std::vector<int32_t> MinNum;
};

/// The stages of ranked play. The key is the stage, counted from 1.
struct RankSettingAttrData : Halvane::IRankSettingAttrData {
    static constexpr std::string_view XmlFileName = "RankSettingAttrData";
    static const std::vector<Column<RankSettingAttrData>>& Columns();

    int32_t WinK = 0;
    int32_t LoseK = 0;
    int32_t AIWinK = 0;
    int32_t AILoseK = 0;
    int32_t SettleRank = 0;
    int32_t SeasonPack = 0;
    std::string SesonPackName;
    int32_t FieldId = 0;  ///< of the art scene
    std::string RankName;
    int32_t RankBadgeId = 0;
    int32_t RankUpPack = 0;
    int32_t WinOrb = 0;
    std::string GuildDepiction;
    int32_t RankMatchAITime = 0;
    int32_t FreeMatchAITime = 0;
};

/// The steps of reward events at each rank stage.
struct EventRewardAttrData : Halvane::IEventRewardAttrData {
    static constexpr std::string_view XmlFileName = "EventRewardAttrData";
    static const std::vector<Column<EventRewardAttrData>>& Columns();

    std::string Name;  ///< a localisation term
    std::string Icon;
};

using ProductSoParser = BaseScriptableParser<ProductAttrData>;
using CurrencyShopSoParser = BaseScriptableParser<CurrencyShopAttrData>;
using CardPackProbSoParser = BaseScriptableParser<CardPackProbAttrData>;
using CardPoolProbSoParser = BaseScriptableParser<CardPoolProbAttrData>;
using RankSettingSoParser = BaseScriptableParser<RankSettingAttrData>;
using EventRewardSoParser = BaseScriptableParser<EventRewardAttrData>;

}  // namespace Tavro::Gameplay::AttributeData
