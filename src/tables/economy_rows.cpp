/*
 * Describes the columns of the shop, pack, rank and reward tables for their parsers, in the same
 * way for each row type. Field names double as column names, so spellings such as PruductId and
 * SesonPackName must match the tables. AUTHORING_COLUMN sets an extra flag on its entry, as for
 * IsProbFlat and the four K values of a rank stage. In the card pools, the lists of a draw slot
 * share the bound 4 and those of a guarantee the bound 3, and each group must stay equal.
 */
#include "tables/economy_rows.h"

#include "tables/column_macros.h"

namespace Tavro::Gameplay::AttributeData {

// ProductType and ProductArg both number their elements from 1 to 3, so one product has three
// places in each.
TABLE_COLUMNS(ProductAttrData, COLUMN(ID), COLUMN(Name), COLUMN(Icon), COLUMN(MerchType), COLUMN(MerchArg),
              LIST(ProductType, 3), LIST(ProductArg, 3), COLUMN(Banner), COLUMN(Package))

TABLE_COLUMNS(CurrencyShopAttrData, COLUMN(ID), COLUMN(TicketId), COLUMN(DiamondShowPrice), COLUMN(DiamondActualPrice),
              COLUMN(GoldShowPrice), COLUMN(GoldActualPrice), COLUMN(PruductId), COLUMN(RankLv), COLUMN(Limit),
              COLUMN(RoutineIdLimitRefresh), COLUMN(RoutineIdSell))

TABLE_COLUMNS(CardPackProbAttrData, COLUMN(ID), COLUMN(GroupID), COLUMN(Icon), COLUMN(SecondaryGroupID),
              COLUMN(RewardType), COLUMN(RewardID), COLUMN(RewardRate), COLUMN(RewardNumMin), COLUMN(RewardNumMax),
              COLUMN(Outfit), COLUMN(Length))

TABLE_COLUMNS(CardPoolProbAttrData, COLUMN(ID), AUTHORING_COLUMN(IsProbFlat), COLUMN(RankCond), COLUMN(CardQuantity),
              LIST(RarityCond, 4), LIST(ElementCond, 4), LIST(Rate, 4), LIST(KindCount, 4), LIST(MinCond, 3),
              LIST(MinNum, 3))

TABLE_COLUMNS(RankSettingAttrData, COLUMN(ID), COLUMN(RankMin), AUTHORING_COLUMN(WinK), AUTHORING_COLUMN(LoseK),
              AUTHORING_COLUMN(AIWinK), AUTHORING_COLUMN(AILoseK), COLUMN(SettleRank), COLUMN(SeasonPack),
              COLUMN(SesonPackName), COLUMN(FieldId), COLUMN(RankName), COLUMN(RankBadgeId), COLUMN(RankUpPack),
              COLUMN(RankUpCashPack), COLUMN(WinOrb), COLUMN(GuildDepiction), COLUMN(RankMatchAITime),
              COLUMN(FreeMatchAITime))

TABLE_COLUMNS(EventRewardAttrData, COLUMN(ID), COLUMN(EventID), COLUMN(EventSubID), COLUMN(Rank), COLUMN(Arg),
              COLUMN(Name), COLUMN(Icon), COLUMN(RewardType), COLUMN(RewardArg))

}  // namespace Tavro::Gameplay::AttributeData
