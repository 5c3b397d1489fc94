/*
 * Ties the row types of the account and first-screen tables to their columns, one TABLE_COLUMNS
 * block for each type. The names given are those of the struct's fields, so a field that is
 * renamed or added has to be changed here as well. LIST entries belong to vector fields and carry
 * a count, such as ten for a starting deck's CardId.
 */
#include "tables/account_rows.h"

#include "tables/column_macros.h"

namespace Tavro::Gameplay::AttributeData {

// ID isn't among the struct's own fields; it comes with BaseScriptable, and each block here names
// it first.
TABLE_COLUMNS(AccountAttrData, COLUMN(ID), COLUMN(Lv), COLUMN(RequiredExp), COLUMN(MaxAP), COLUMN(LevelUpGiveAP))

TABLE_COLUMNS(VoucherAttrData, COLUMN(ID), COLUMN(IconID), COLUMN(Name))

TABLE_COLUMNS(IconAvatarAttrData, COLUMN(ID), COLUMN(ConditionType), COLUMN(ConditionID), COLUMN(IconId),
              COLUMN(LayoutOrder), COLUMN(UnlockHint))

TABLE_COLUMNS(InitCardsAttrData, COLUMN(ID), COLUMN(Name), COLUMN(Class), LIST(CardId, 10))

TABLE_COLUMNS(RandomNameAttrData, COLUMN(ID), LIST(Name, 4), LIST(Position, 4), LIST(Type, 4))

TABLE_COLUMNS(LoginErrorMsgAttrData, COLUMN(ID), COLUMN(Msg))

TABLE_COLUMNS(LadderFakerAttrData, COLUMN(ID), AUTHORING_COLUMN(Name), AUTHORING_COLUMN(InitScore),
              AUTHORING_COLUMN(WinCount), AUTHORING_COLUMN(LoseCount), AUTHORING_COLUMN(DrawCount),
              AUTHORING_COLUMN(AiId), AUTHORING_LIST(CardIdMod, 10), AUTHORING_LIST(CardLvMod, 10))

TABLE_COLUMNS(CharacterAttrData, COLUMN(ID), COLUMN(Name), COLUMN(NumberQuality), COLUMN(Tip), COLUMN(Show),
              COLUMN(Icon), COLUMN(Card), COLUMN(Drama), COLUMN(Model), COLUMN(ExpType), COLUMN(RankUpID),
              COLUMN(DefaultHP), COLUMN(GrowingHP), COLUMN(DefaultATK), COLUMN(GrowingATK), COLUMN(DefaultDEF),
              COLUMN(GrowingDEF), COLUMN(FiveElement), COLUMN(NormalAttack), COLUMN(NormalSkill), COLUMN(SuperSkill),
              COLUMN(PassiveSkill1), COLUMN(PassiveSkill2), COLUMN(PassiveSkill2LearnLv), COLUMN(Innate),
              COLUMN(GroundOffSetX), COLUMN(GroundOffSetY), COLUMN(GroundOffSetZ), COLUMN(Feed), COLUMN(Feedup),
              COLUMN(FragmentID), COLUMN(FragmentCount))

}  // namespace Tavro::Gameplay::AttributeData
